/*
 * Encodes the last part of a made-up clip to an Ogg file in a headless game and checks the length,
 * the reported progress and what is left on disk. The encoder runs as a routine of a component, so
 * the test keeps the game going until the routine is done, and only then reads the file.
 */
using Xunit;

namespace Zomvara.Game.Tests;

public sealed class OggEncodingTests : IDisposable
{
    private readonly Headless game = Headless.Empty();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_stretch_is_cut_at_the_clips_end_gets_silence_and_replaces_the_old_file()
    {
        // One second of stereo at 48000 Hz. The integer division i / 2 gives both samples of a
        // frame the same value.
        var clip = AudioClip.Create("song", 48000, 2, 48000, [.. Enumerable.Range(0, 96000).Select(i => 0.5f * MathF.Sin(i / 2 * 0.05f))]);
        var path = Path.Combine(App.dataFolder, "preview.ogg");
        File.WriteAllText(path, "old");
        var percents = new List<float>();
        byte[] bytes = [];
        var encoder = new GameObject("encoder").AddComponent<AudioclipToOggEncoder>();

        var routine = encoder.StartRoutine(
            encoder.EncodeToOgg(
                clip,
                0.5f,
                20,
                path,
                (percent, output) =>
                {
                    percents.Add(percent);
                    bytes = output.ToArray();
                }
            )
        );
        Assert.True(
            game.Until(
                () =>
                {
                    // Leaves real time for the encoding between two looks at the routine.
                    Thread.Sleep(1);
                    return routine.isDone;
                },
                600
            )
        );

        Assert.Null(routine.error);
        Assert.Equal(100, percents[^1]);
        Assert.Equal(percents.Order(), percents);
        Assert.Equal(bytes, File.ReadAllBytes(path));
        using var file = SoundFile.Open(path);
        // Starting at 0.5 s leaves 24000 of the 48000 frames, however much more is asked for. The
        // other 14400 are 0.3 s of silence.
        Assert.Equal((24000 + 14400, 2, 48000), (file.Frames, file.Channels, file.Frequency));
        // No half-written file may stay beside the finished one.
        Assert.Equal([Path.GetFileName(path)], Directory.GetFiles(App.dataFolder, "preview*").Select(Path.GetFileName));
    }
}
