/*
 * Plays a click song and the game's own bar sounds offline and compares in the recorded samples
 * where both fall. Clicks makes the two sounds, each on a channel of its own, so that Onsets can
 * find them apart in the interleaved recording. Pauses of uneven length come in between, to show
 * any drift between song and beats.
 */
using Xunit;
using Zomvara.Game.Tests.Rhythm;

namespace Zomvara.Game.Tests;

/// <summary>
/// Checks that beats match the song: the left channel has a song with a click on every beat, the right one the game's beat sounds.
/// </summary>
public class SongInTimeTests
{
    private const int Rate = Audio.SampleRate;

    [Theory]
    [InlineData(1f)]
    [InlineData(0.75f)]
    [InlineData(1.5f)]
    public void Beats_fall_on_the_songs_beats_at_every_speed_and_after_pauses(float speed)
    {
        using var played = new PlayedRows(sound: AudioMode.Offline);
        ZVTime.speed = speed;
        // 120 beats a minute are one every half second, the distance at which Clicks sets its
        // clicks.
        played.Clock.SetBPM(120);
        var library = AudioManager.Instance!.audioLib;
        library["song*external"] = Clicks(Rate * 40, side: 0);
        library["tick*external"] = Clicks(Rate / 4, side: 1);
        foreach (var name in new[] { "song*external", "tick*external" })
            played.Clock.externalSoundData[name] = new SongOffset { name = name };
        played.Game.PreBar = _ => played.Clock.PlayBeat("tick*external", 0);

        played.Clock.PlaySong("song*external", null);
        for (var i = 0; i < 4; i++)
        {
            // The odd numbers keep pauses from falling on beats or whole frames. The pauses differ
            // too: 40 frames of 0.0173 s are 0.692 s, and each later one is a frame longer.
            played.RunTo(played.Now + 5.0123);
            played.Clock.Pause(isPause: true);
            for (var frame = 0; frame < 40 + i; frame++)
                played.Frame(0.0173);
            played.Clock.Pause(isPause: false);
        }

        var song = Onsets(played.Sound, 0);
        var ticks = Onsets(played.Sound, 1);
        // Without this, the check below would pass for an empty list.
        Assert.True(ticks.Count >= 4, $"only {ticks.Count} bars were heard");
        Assert.All(
            ticks,
            tick =>
                Assert.True(
                    song.Min(beat => Math.Abs(beat - tick)) <= 2,
                    $"a beat at {tick} is {song.Min(beat => Math.Abs(beat - tick))} samples off"
                )
        );
    }

    /// <summary>A song with a click every half second, on one side.</summary>
    private static AudioClip Clicks(int samples, int side)
    {
        var data = new float[samples * 2];
        // Each click is 200 frames long, so a click must begin at least 200 frames before the end
        // or the write leaves the array.
        for (var at = 0; at < samples; at += Rate / 2)
        for (var i = 0; i < 200; i++)
            data[(at + i) * 2 + side] = 0.5f;
        return AudioClip.Create("clicks", samples, 2, Rate, data);
    }

    /// <summary>
    /// Gives the frames at which clicks begin: the first sample that reaches half the channel's
    /// loudest one.
    /// </summary>
    private static List<int> Onsets(IReadOnlyList<float> sound, int side)
    {
        var found = new List<int>();
        float loudest = 0;
        for (var i = side; i < sound.Count; i += 2)
            loudest = Math.Max(loudest, sound[i]);
        for (var i = side; i < sound.Count; i += 2)
        {
            if (sound[i] < loudest / 2)
                continue;
            found.Add(i / 2);
            // Skips the rest of the click. The index counts samples of both channels, so this is a
            // tenth of a second, and it must be even to stay on the same side.
            i += Rate / 5;
        }
        return found;
    }
}
