/*
 * Checks that a sheet survives being written and parsed, and that the message for damaged text
 * says what is wrong.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class SheetFileTests
{
    [Fact]
    public void What_is_written_reads_back_the_same()
    {
        var file = new SheetFile { Picture = "Row/Pieces" };
        file.Frames.Add(new SheetFrame("lit", 0, 0, 24, 29, 12, 14.5f));
        file.Frames.Add(new SheetFrame("frame", 24, 0, 9, 9, 0, 0, 3, 3, 3, 3));
        file.Frames.Add(new SheetFrame("cloud", 34, 0, 352, 198, 0, 0) { ClearTop = 4, ClearBottom = 160 });
        file.Clips.Add(new SheetClip("die", [0, 1], [6, 1], ClipEnd.Next, "flat"));

        var again = SheetFile.Parse(file.Write());

        Assert.Equal(file.Picture, again.Picture);
        Assert.Equal(file.Frames, again.Frames);
        Assert.Equal("flat", again.Clips[0].Next);
        // The second text covers what the lines above don't compare, such as the clip's frames and
        // its end.
        Assert.Equal(file.Write(), again.Write());
    }

    /// <summary>
    /// In turn: too few numbers, empty text, a clip without frames, an unknown clip end, and a
    /// frame number out of range. The last sheet has one frame, so 0 is its only valid number.
    /// </summary>
    [Theory]
    [InlineData("frame a 0 0", "line 1")]
    [InlineData("", "no frames")]
    [InlineData("frame a 0 0 1 1 0 0\nclip b Loop", "has no frames")]
    [InlineData("frame a 0 0 1 1 0 0\nclip b Lop 0:1", "line 2")]
    [InlineData("frame a 0 0 1 1 0 0\nclip b Loop 3:1", "no frame 3")]
    public void A_damaged_line_is_named(string text, string says) =>
        Assert.Contains(says, Assert.Throws<FormatException>(() => SheetFile.Parse(text)).Message);
}
