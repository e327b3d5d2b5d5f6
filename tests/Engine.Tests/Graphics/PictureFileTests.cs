/*
 * Loads picture files of several kinds, whole and damaged, and checks their size, some pixels and
 * what was reported. Each test writes its bytes through Write into a temporary folder and hands
 * the path to PictureFile.Load; Noise makes a valid file that the tests of damage then cut or
 * overwrite. The game has to exist before loading, since its Lines collect the reports.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public sealed class PictureFileTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new object for each test, so each has a folder of its own, which Dispose
    /// deletes afterwards.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("zomvara").FullName;

    public void Dispose() => Headless.DeleteFolder(folder);

    [Theory]
    [InlineData(
        "palette.png",
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAMAAADD/I+4AAAAA1BMVEX/AAAZ4gk3AAAAC0lEQVQI12NgYAAAAAMAASDVlMcAAAAASUVORK5CYII="
    )]
    [InlineData("16bit.png", "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABEAIAAAAr0DSeAAAADUlEQVQI12P8/58BDgAXAwIALbqu9QAAAABJRU5ErkJggg==")]
    [InlineData(
        "moving.gif",
        "R0lGODlhAgABAPAAAP8AAAAAACH5BAAAAAAAIf8LTkVUU0NBUEUyLjADAQAAACwAAAAAAgABAAACAgQKACH5BAAAAAAALAAAAAACAAEAgAAA/wAAAAICBAoAOw=="
    )]
    public void Players_bring_pictures_of_many_kinds(string name, string bytes)
    {
        using var game = Headless.Empty();
        var picture = PictureFile.Load(Write(name, Convert.FromBase64String(bytes)));
        Assert.Equal((2, 1), (picture.width, picture.height));
        Assert.Equal((Color.red, Color.red), (picture.GetPixel(0, 0), picture.GetPixel(1, 0)));
        Assert.Empty(game.Lines);
    }

    [Fact]
    public void Comments_of_a_picture_are_left_out_and_its_clear_colour_is_not()
    {
        using var game = Headless.Empty();
        const string bytes =
            "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAMAAADD/I+4AAAABHpUWHRhAAA/VlvuWwAAAAZQTFRF/wAAAP8A0ofvcQAAAAJ0Uk5T/wDltzBKAAAAC0lEQVR4nGNgYAQAAAQA"
            + "Ar96P0oAAAAASUVORK5CYII=";
        var picture = PictureFile.Load(Write("comment.png", Convert.FromBase64String(bytes)));
        // The second pixel must still be clear after the comment is dropped.
        Assert.Equal((Color.red, 0f), (picture.GetPixel(0, 0), picture.GetPixel(1, 0).a));
        Assert.Empty(game.Lines);
    }

    [Fact]
    public void Comments_before_and_between_the_pixels_of_a_photo_are_left_out()
    {
        using var game = Headless.Empty();
        const string bytes =
            "/9j//gAGbm90Zf/iAAL//9sAQwABAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEB/8IACwgACAAI"
            + "AQERAP/EABQAAQAAAAAAAAAAAAAAAAAAAAD/xAAVEAEBAAAAAAAAAAAAAAAAAADgAP/aAAgBAQAAAAH//gAGbm90Zf/iAAL/2gAIAQEAAT8Bv//Z";
        var picture = PictureFile.Load(Write("comments.jpg", Convert.FromBase64String(bytes)));
        Assert.Equal((8, 8), (picture.width, picture.height));
        // Looks at the last pixel, which is only right if the data was followed to its end. The
        // tolerance allows for rounding in the JPEG format.
        Assert.Equal(0.5f, picture.GetPixel(7, 7).r, 0.01f);
        Assert.Empty(game.Lines);
    }

    [Fact]
    public void What_is_damaged_is_named_once_and_seen()
    {
        using var game = Headless.Empty();
        var whole = Noise(64);
        var huge = (byte[])whole.Clone();
        // A PNG keeps its width in bytes 16 to 19 and its height in bytes 20 to 23, highest byte
        // first. Setting bytes 18 and 22 to 100 makes each side 100 x 256 + 64 = 25664, far more
        // than the file has pixels for.
        huge[18] = huge[22] = 100;
        var spoilt = (byte[])whole.Clone();
        // The header ends at byte 33 and stays whole, so the damage is met only after the size was
        // read.
        spoilt.AsSpan(41, 100).Fill(7);
        var bad = new[] { ("empty", []), ("text", "hello"u8.ToArray()), ("header", whole[..30]), ("spoilt", spoilt), ("huge", huge) };
        foreach (var (name, bytes) in bad)
        {
            // Only lines added by this file are counted, so each damaged file must give exactly
            // one, and it must contain the file's name.
            var before = game.Lines.Count;
            var picture = PictureFile.Load(Write(name + ".png", bytes));
            Assert.Equal(1, picture.GetPixel(0, 0).a);
            Assert.Contains(name, Assert.Single(game.Lines.Skip(before)));
        }
    }

    [Fact]
    public void A_picture_that_ends_too_early_shows_its_beginning()
    {
        using var game = Headless.Empty();
        var whole = Noise(64);
        var picture = PictureFile.Load(Write("cut.png", whole[..(whole.Length / 2)]));
        // Noise is opaque everywhere, so alpha 0 in the last pixel means that it was never filled,
        // while the first was read before the cut.
        Assert.Equal((1, 0), (picture.GetPixel(0, 0).a, picture.GetPixel(63, 63).a));
        Assert.Contains("cut.png", Assert.Single(game.Lines));
    }

    private string Write(string name, byte[] bytes)
    {
        var file = Path.Combine(folder, name);
        File.WriteAllBytes(file, bytes);
        return file;
    }

    private static byte[] Noise(int side)
    {
        var pixels = new byte[side * side * 4];
        // The fixed seed gives the same file in every run. Random bytes hardly compress, so the
        // file stays long enough to be overwritten in the middle, and half of it holds about half
        // the rows.
        new Random(1).NextBytes(pixels);
        for (var i = 3; i < pixels.Length; i += 4)
            pixels[i] = 255;
        return PictureFile.EncodePng(pixels, side, side);
    }

    /// <summary>The file is 16 x 8, red on the left and blue on the right, and is to be turned clockwise.</summary>
    [Fact]
    public void A_photo_stands_upright_however_the_camera_was_held()
    {
        using var game = Headless.Empty();
        const string bytes =
            "/9j/4QAiRXhpZgAASUkqAAgAAAABABIBAwABAAAABgAAAAAAAAD/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4p"
            + "LSwzOko+MzZGNywtQFdBRkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09P"
            + "T09PT09PT09PT0//wAARCAAIABADAREAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAABQb/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QAFQEBAQAAAAAAAAAAAAAA"
            + "AAAABwX/xAAUEQEAAAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwCfRiSCMQqf/9k=";
        var photo = PictureFile.Load(Write("photo.jpg", Convert.FromBase64String(bytes)));
        // Turned clockwise, 16 x 8 becomes 8 x 16 and the left side becomes the top, so red is
        // expected in row 2 and blue in row 13, counted from the top.
        Assert.Equal((8, 16), (photo.width, photo.height));
        Assert.True(photo.GetPixel(4, 2).r > 0.9f && photo.GetPixel(4, 13).b > 0.9f);
    }
}
