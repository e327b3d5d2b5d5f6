/*
 * Builds a tiny set of songs and sounds, edits one source and looks at which files were written
 * again. Sources and output lie in two temporary folders, filled by the constructor and deleted by
 * Dispose. The other test asks CodeIndex which code files a type depends on, since what is
 * rendered also depends on the code that makes it.
 */
using Xunit;
using Zomvara.Content;

namespace Zomvara.Game.Tests.Content;

/// <summary>Songs and sounds are rendered again when something that they play changed, and only then.</summary>
public sealed class SoundStepTests : IDisposable
{
    /// <summary>
    /// VOICE is no instrument; it is replaced by "low" or "high" to get two songs that differ in
    /// nothing else.
    /// </summary>
    private const string Song = "tempo 240\ntail .1\ntrack t VOICE\nbeat b 1\n t x.......\nsection A 1\n t b\norder A\n";

    private readonly string sources = Directory.CreateTempSubdirectory("content").FullName;
    private readonly string output = Directory.CreateTempSubdirectory("resources").FullName;

    public SoundStepTests()
    {
        Directory.CreateDirectory(Path.Combine(sources, "songs"));
        Directory.CreateDirectory(Path.Combine(sources, "sounds"));
        Put("songs/sndLow.txt", Song.Replace("VOICE", "low"));
        Put("songs/sndHigh.txt", Song.Replace("VOICE", "high"));
        // "higher" builds on "high" and changes its tone, just as sndTwo below builds on sndOne.
        // An edit to a base has to reach what is built on it.
        Put("sounds/instruments.txt", "[low]\nkind=drum len=.05 tone=100\n[high]\nkind=drum len=.05 tone=900\n[higher high]\ntone=1200\n");
        Put("sounds/Beats.txt", "[sndOne]\n0 low c4 .1 1\n[sndTwo of=sndOne]\n.1 low c4 .1 1\n[sndThree]\n0 higher c4 .1 1\n");
        Put("sounds/game-sounds.txt", "Clap sndOne\n");
    }

    public void Dispose()
    {
        Directory.Delete(sources, recursive: true);
        Directory.Delete(output, recursive: true);
    }

    /// <summary>
    /// Each row gives a file, a text, its replacement and the files expected to be new. "tone=900 "
    /// with its space is not in the file, so that row adds just an empty line at the end, and
    /// nothing may be rendered.
    /// </summary>
    [Theory]
    [InlineData("songs/sndLow.txt", "tempo 240", "tempo 200", "sndLow.ogg")]
    [InlineData("sounds/Beats.txt", "0 higher c4", "0 higher d4", "sndThree.wav")]
    [InlineData("sounds/Beats.txt", "0 low c4", "0 low d4", "sndOne.wav sndTwo.wav")]
    [InlineData("sounds/instruments.txt", "tone=100", "tone=120", "sndLow.ogg sndOne.wav sndTwo.wav")]
    [InlineData("sounds/instruments.txt", "tone=900 ", "tone=900", "")]
    [InlineData("sounds/instruments.txt", "tone=1200", "tone=1300", "sndThree.wav")]
    public void An_edit_renders_what_it_is_heard_in(string file, string old, string now, string rendered)
    {
        Assert.Equal(0, Build());
        // All output is dated back, so whatever the second build writes stands out however quickly
        // it follows the first.
        var before = new DateTime(2020, 1, 1);
        foreach (var built in Directory.GetFiles(output, "*", SearchOption.AllDirectories))
            File.SetLastWriteTimeUtc(built, before);

        Put(file, File.ReadAllText(Path.Combine(sources, file)).Replace(old, now) + "\n");
        Assert.Equal(0, Build());
        // Tables without "snd" at the start of their name are not counted here.
        var names = Directory
            .GetFiles(output, "snd*", SearchOption.AllDirectories)
            .Where(f => File.GetLastWriteTimeUtc(f) > before)
            .Select(Path.GetFileName);
        Assert.Equal(rendered, string.Join(' ', names.Order(StringComparer.Ordinal)));
        var index = SoundIndex.Parse(File.ReadAllText(Path.Combine(output, SoundIndex.FileName)));
        // Two songs and three sounds: the index must stay complete even when the build rendered
        // few of them or none.
        Assert.Equal(5, index.Entries.Count);
    }

    [Fact]
    public void Code_counts_for_what_it_makes()
    {
        var code = new CodeIndex();
        var song = code.FilesOf(typeof(SongSteps)).ToArray();
        // Code that a song needs only indirectly must be found too, while that for pictures and
        // effects must not be, or an edit there would render songs for nothing.
        foreach (var file in (string[])["Sounds/WaveVoice.cs", "Sounds/Limiter.cs", "Songs/Chord.cs", "Engine/VorbisWriter.cs"])
            Assert.Contains(file, song);
        Assert.DoesNotContain(song, f => f.StartsWith("Pictures/") || f.StartsWith("Figures/") || f.Contains("Effect"));
        Assert.DoesNotContain("Songs/Chord.cs", code.FilesOf(typeof(LevelText)));
    }

    /// <summary>
    /// Makes a new Builder with no cache folder for each run. 0 is the result the test expects of a
    /// good build.
    /// </summary>
    private int Build() =>
        new Builder(sources, output, cacheFolder: null).Run(source =>
            [.. SongSteps.List(source), .. EffectSteps.List(source), .. SoundTables.List(source)]
        );

    private void Put(string name, string text) => File.WriteAllText(Path.Combine(sources, name), text);
}
