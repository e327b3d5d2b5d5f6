/*
 * Checks how many milliseconds of near silence are found at the start of a song.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public sealed class LeadingSilenceTests
{
    /// <summary>Compressed songs begin with noise that nobody hears.</summary>
    [Fact]
    public void The_silence_before_a_song_ends_with_its_first_tone()
    {
        // One second of stereo with 48000 samples per channel. Faint noise fills the first 24000,
        // so the tone starts after 500 ms; its negative value shows that the sign doesn't count.
        var samples = new float[2 * 48000];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = i < 2 * 24000 ? 0.0005f : -0.1f;
        Assert.Equal(500, EditorSounds.LeadingSilence(AudioClip.Create("song", 48000, 2, 48000, samples)));
    }
}
