/*
 * Compares each file of lyric times in the built content with the words it belongs to, split the
 * way LyricsGame splits them.
 */
using Xunit;

namespace Zomvara.Game.Tests.Vfx;

/// <summary>Words that are sung appear syllable by syllable: each slash and each line needs a time in the song.</summary>
public sealed class LyricsTimesTests : IDisposable
{
    private readonly Headless game = new(GameStart.Options with { resourceFolder = BuiltContent.Folder }, false, AudioMode.NotesOnly, []);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_syllable_has_its_time()
    {
        var files = Directory.GetFiles(Path.Combine(BuiltContent.Folder, "Lyrics"), "*lyrics*.txt", SearchOption.AllDirectories);
        Assert.NotEmpty(files);
        foreach (var file in files)
        {
            var parts = Path.GetFileNameWithoutExtension(file).Split('_');
            // The second part of the file name chooses the section and the last part the key: a
            // name like lyrics_dog_one would lead to "level.ZomvaDog.one".
            var words = ZVString.Get((parts[1] == "dog" ? "level.ZomvaDog." : "level.Diduza.") + parts[^1]);
            var times = File.ReadLines(file).Select(double.Parse).ToArray();
            // The file name stands on both sides so that a failure tells which file is wrong.
            Assert.Equal((file, LyricsGame.SplitLyricsLines(words, useLinebreak: true).Count), (file, times.Length));
            Assert.Equal(times.Order(), times);
        }
    }
}
