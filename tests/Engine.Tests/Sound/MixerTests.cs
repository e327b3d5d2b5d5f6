/*
 * Renders sounds offline and checks the numbers that come out: where a sound starts and ends, how
 * pitch, volume, pan and fades shape it, and what the clocks do in a pause. The constructor starts
 * the static engine and Dispose stops it; a test that needs another mode or a fresh mixer starts
 * it again. Flat and Source build what is played. Time moves only when a test calls Render or
 * Audio.Advance, so a clock time in a test is the sum of what was rendered before it.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

/// <summary>Checks the output of the mixer, sample by sample.</summary>
public sealed class MixerTests : IDisposable
{
    private const int Rate = Audio.SampleRate;

    public MixerTests() => Audio.Start(AudioMode.Offline);

    public void Dispose() => Audio.Stop();

    /// <summary>A clip with a constant value, so that its first and last sample are easy to find.</summary>
    private static AudioClip Flat(int samples, float value = 0.25f, int frequency = Rate) =>
        AudioClip.Create("flat", samples, 1, frequency, [.. Enumerable.Repeat(value, samples)]);

    private static AudioSource Source(AudioClip clip, float pitch = 1)
    {
        var source = new GameObject("source").AddComponent<AudioSource>();
        source.clip = clip;
        source.pitch = pitch;
        return source;
    }

    /// <summary>
    /// Returns the left channel, which has the even places of the stereo data. Each call moves the
    /// clock on, so index 0 is the moment at which the call before ended.
    /// </summary>
    private static float[] Render(double seconds)
    {
        var stereo = new float[(int)Math.Round(seconds * Rate) * 2];
        Audio.Render(stereo);
        return [.. stereo.Where((_, i) => i % 2 == 0)];
    }

    /// <summary>
    /// Gives -1 for silence, as Last does, so a check for a start at 0 or later also fails when
    /// nothing is heard.
    /// </summary>
    private static int First(float[] samples) => Array.FindIndex(samples, s => s != 0);

    private static int Last(float[] samples) => Array.FindLastIndex(samples, s => s != 0);

    [Theory]
    [InlineData(1f, 0.0)]
    [InlineData(1f, 0.123456)]
    [InlineData(1.37f, 0.123456)]
    [InlineData(0.5f, 0.5)]
    public void A_sound_starts_and_ends_at_its_very_sample(float pitch, double at)
    {
        Source(Flat(4800), pitch).PlayScheduled(at);

        var heard = Render(1);

        // At 48,000 samples a second, 0.123456 s is 5925.888, so the sound starts at sample 5926.
        // With a pitch of 1.37 its 4800 samples last 3503.6, rounded up to 3504, and the last one
        // is at 9429.
        var start = (int)Math.Round(at * Rate);
        Assert.Equal(start, First(heard));
        Assert.Equal(start + (int)Math.Ceiling(4800 / (double)pitch) - 1, Last(heard));
    }

    [Fact]
    public void A_start_can_be_moved_and_cancelled_before_it_comes()
    {
        var moved = Source(Flat(480), 1.37f);
        moved.PlayScheduled(0.1);
        var cancelled = Source(Flat(480));
        cancelled.PlayScheduled(0.05);
        // This moves the clock to 0.02 s, before both starts. A source that waits for its time
        // already counts as playing, but its position stays at 0.
        Render(0.02);
        Assert.True(moved.isPlaying);
        Assert.Equal(0, moved.time);

        moved.SetScheduledStartTime(0.2004);
        cancelled.Stop();

        // The render begins at 0.02 s, which is sample 960, so the start at 9619 is found at 8659.
        // If the cancelled sound still came, it would be found first, at 1440.
        Assert.Equal((int)Math.Round(0.2004 * Rate) - Rate / 50, First(Render(0.5)));
        Assert.False(moved.isPlaying);
    }

    [Fact]
    public void Another_clip_ends_the_one_that_was_held()
    {
        var source = Source(Flat(Rate));
        source.Play();
        Render(0.1);
        source.Pause();
        Render(0.1);
        // A new clip drops the position that Pause held, so UnPause has nothing to go on with and
        // only Play starts the new one.
        source.clip = Flat(Rate, 0.5f);
        source.UnPause();
        Assert.All(Render(0.1)[1..], s => Assert.Equal(0, s));
        source.Play();
        Assert.Equal(0.5f, Render(0.1)[^1], 2);
    }

    [Fact]
    public void An_end_at_a_clock_time_is_exact_and_a_late_start_comes_at_once()
    {
        Render(0.1);
        var source = Source(Flat(Rate));
        // The clock is at 0.1 already, so the sound starts with the next sample. The end at 0.15
        // keeps its clock time and leaves 0.05 s, or 2400 samples, the last at index 2399.
        source.PlayScheduled(0.05);
        source.SetScheduledEndTime(0.15);

        var heard = Render(0.2);

        Assert.Equal(0, First(heard));
        Assert.Equal((int)(0.05 * Rate) - 1, Last(heard));
        Assert.False(source.isPlaying);
    }

    [Fact]
    public void While_paused_the_clock_and_the_game_stand_and_others_play_on()
    {
        // The value of a sample is its position in seconds, which shows below where the song goes
        // on.
        var song = Source(AudioClip.Create("ramp", Rate, 1, Rate, [.. Enumerable.Range(0, Rate).Select(i => i / (float)Rate)]));
        song.Play();
        Render(0.25);
        Audio.Paused = true;
        Assert.All(Render(0.5), s => Assert.Equal(0, s));
        // The pause holds the game's clock at 0.25 s, while the device's clock counts the silent
        // half second too.
        Assert.Equal(0.25, Audio.Time, 9);
        Assert.Equal(0.75, Audio.DeviceTime, 9);
        Assert.True(song.isPlaying);

        var menu = Source(Flat(480));
        // Without this flag the source would be held silent like the song.
        menu.ignoreListenerPause = true;
        menu.Play();
        Assert.Equal(0, First(Render(0.1)));
        // A time in the past means now, also in a pause.
        menu.PlayScheduled(0);
        Assert.Equal(0, First(Render(0.1)));

        Audio.Paused = false;
        var after = Render(0.1);
        // The song goes on from 0.25 s, where it was held, and not from where it would be without
        // the pause.
        Assert.Equal(0.25f + 1000f / Rate, after[1000], 4);
        Assert.Equal(0.35, Audio.Time, 9);
    }

    [Fact]
    public void Pitch_resamples_without_a_wobble()
    {
        // 44,100 samples a second at 1.5 times the speed: a sine of 600 Hz becomes one of 900.
        var sine = AudioClip.Create(
            "sine",
            44100,
            2,
            44100,
            [.. Enumerable.Range(0, 88200).Select(i => 0.5f * MathF.Sin(2 * MathF.PI * 600 * (i / 2) / 44100))]
        );
        Source(sine, 1.5f).Play();

        var heard = Render(0.5);

        for (var i = 10; i < heard.Length; i++)
            Assert.Equal(0.5f * Math.Sin(2 * Math.PI * 900 * i / Rate), heard[i], 0.0005);
    }

    [Fact]
    public void Volume_pan_groups_and_loops_shape_a_sound()
    {
        var parent = Audio.Mixer.AddGroup("Parent");
        var child = Audio.Mixer.AddGroup("Child", parent);
        Audio.Mixer.Expose("ParentVolume", parent);
        // The child plays through its parent, so -20 dB there is a factor of 0.1 on the source.
        Assert.True(Audio.Mixer.SetFloat("ParentVolume", -20));
        Assert.False(Audio.Mixer.SetFloat("Nothing", 1));
        var source = Source(Flat(100, 0.5f));
        source.loop = true;
        source.volume = 0.5f;
        source.panStereo = 0.25f;
        source.outputGroup = child;
        // Gives the new group volume time to take effect before the sound starts.
        Render(0.01);
        source.Play();

        var stereo = new float[2000];
        Audio.Render(stereo);

        // Index 1800 is the left side of frame 900, nine loops of the clip in. A pan of 0.25 to
        // the right takes a quarter from the left, which gives 0.01875, and leaves the right at
        // 0.025.
        Assert.Equal(0.5f * 0.5f * 0.1f * 0.75f, stereo[1800], 5);
        Assert.Equal(0.5f * 0.5f * 0.1f, stereo[1801], 5);

        // As a plain factor, -80 dB would leave 0.0001 of the sound. The check wants exact zeros,
        // so this level must mean silence. The first 0.02 s may still fade.
        Audio.Mixer.SetFloat("ParentVolume", -80);
        Render(0.02);
        Assert.All(Render(0.02), s => Assert.Equal(0, s));
    }

    [Fact]
    public void Nothing_that_is_changed_while_it_sounds_clicks()
    {
        // The names also choose the setup further down: "echo off", "bright", "end, put off" and
        // those that begin with "thin" must keep their spelling there. The jump goes to three
        // quarters of a wave, its lowest point, while the tone is at its highest.
        var changes = new Dictionary<string, Action<AudioSource>>
        {
            ["jump"] = s => s.time = 0.5f + 0.75f / 200,
            ["start again"] = s => s.Play(),
            ["stand"] = s => s.pitch = 0,
            ["silence"] = s => s.volume = 0,
            ["dull"] = s => s.lowPassCutoff = 700,
            ["bright"] = s => s.lowPassCutoff = 0,
            ["side"] = s => s.panStereo = 1,
            ["stop"] = s => s.Stop(),
            ["echo off"] = _ => Audio.Mixer.SetFloat("Wet", -80),
            ["end, late"] = s => s.SetScheduledEndTime(Audio.Time - 0.01),
            ["end, put off"] = s => s.SetScheduledEndTime(1),
            ["thin, start again"] = s => s.Play(),
            ["thin, stop"] = s => s.Stop(),
        };
        var tone = AudioClip.Create(
            "sine",
            Rate,
            1,
            Rate,
            [.. Enumerable.Range(0, Rate).Select(i => 0.5f * MathF.Sin(2 * MathF.PI * 200 * i / Rate))]
        );
        foreach (var (what, change) in changes)
        {
            // A fresh engine sets the clock back to 0 and drops the groups and sources of the case
            // before.
            Audio.Start(AudioMode.Offline);
            var group = Audio.Mixer.AddGroup("Echoes");
            var echo = group.AddEffect(new Echo(0.0125f, 0));
            Audio.Mixer.Expose("Wet", -80, v => echo.WetDecibels = v);
            if (what == "echo off")
                Audio.Mixer.SetFloat("Wet", -6);
            var source = Source(tone);
            source.outputGroup = group;
            // To switch a filter off there must be one first, so this case starts with it.
            source.lowPassCutoff = what == "bright" ? 700 : 0;
            source.highPassCutoff = what.StartsWith("thin") ? 1000 : 0;
            source.Play();
            // This position is in the middle of the fade at the end.
            if (what == "end, put off")
                source.SetScheduledEndTime(0.20125 + 32.0 / Rate);
            // This position is at a peak of the wave.
            var heard = Render(0.20125).ToList();
            // 0.20125 s is 40.25 waves of 200 Hz, so the tone stands at 0.5 and a hard cut would
            // be a step of that size.
            change(source);
            heard.AddRange(Render(0.1));
            // Both renders are joined first, so the step across the change itself is measured too.
            var step = heard.Zip(heard.Skip(1), (a, b) => MathF.Abs(b - a)).Max();
            Assert.True(step < 0.03f, $"{what}: from one sample to the next {step}, where the tone itself moves by 0.013");
        }
    }

    [Fact]
    public void A_destroyed_or_switched_off_source_falls_silent_at_once()
    {
        var destroyed = Source(Flat(Rate));
        var off = Source(Flat(Rate));
        destroyed.Play();
        off.Play();
        Render(0.1);

        destroyed.gameObject.Destroy();
        off.enabled = false;

        // A short fade of up to 96 samples is allowed, so that the cut doesn't click.
        Assert.True(Last(Render(0.1)) < Rate / 500, "it rings on for longer than 2 ms");
        Assert.False(off.isPlaying);
    }

    [Fact]
    public void Many_loud_sounds_never_clip()
    {
        // The last sound starts at 0.39 s. From then on all 40 overlap and would add up to 24
        // without a limit.
        for (var i = 0; i < 40; i++)
            Source(Flat(Rate, 0.6f)).PlayScheduled(0.01 * i);
        Assert.All(Render(0.6), s => Assert.InRange(s, -1, 0.9801f));
    }

    [Fact]
    public void A_seek_in_a_late_start_lands_where_the_song_would_be()
    {
        var song = Source(AudioClip.Create("ramp", Rate, 1, Rate, [.. Enumerable.Range(0, Rate).Select(i => i / (float)Rate)]), 1.5f);
        Render(0.1);
        // As after a jump in a song, the start is scheduled for a time that has just passed.
        song.PlayScheduled(0.09);
        song.time = 0.2f;

        // The new position counts from the scheduled start, which is 0.01 s ago. After 0.05 s more
        // at 1.5 times the speed the song is at 0.29 s.
        Assert.Equal(0.2 + (0.01 + 0.05) * 1.5, Render(0.1)[Rate / 20], 4);
    }

    [Fact]
    public void A_sound_that_starts_again_is_no_longer_where_it_was()
    {
        var source = Source(Flat(Rate));
        source.Play();
        Render(0.1);
        source.Stop();
        source.Play();
        // The position is back at 0 before anything is rendered. If the old one were still
        // counted, the check below would find 0.3.
        Assert.Equal(0, source.time);
        Render(0.2);
        Assert.Equal(0.2f, source.time, 4);
    }

    [Fact]
    public void A_callback_feeds_a_streamed_clip_without_a_gap()
    {
        // Counts values across all calls, two for each frame. A block that is asked for twice or
        // left out would shift all that follow.
        var next = 0;
        var clip = AudioClip.CreateStreaming(
            "stream",
            100_000,
            2,
            Rate,
            data =>
            {
                for (var i = 0; i < data.Length; i++)
                    data[i] = next++ / 2 / 100_000f;
            }
        );
        Source(clip).Play();
        var heard = Render(0.5);
        for (var i = 0; i < heard.Length; i++)
            Assert.Equal(i / 100_000f, heard[i], 6);
    }

    [Fact]
    public void A_callback_that_fails_is_silent()
    {
        Source(AudioClip.CreateStreaming("bad", 100_000, 2, Rate, _ => throw new InvalidOperationException("oh"))).Play();
        // The exception stays inside the engine: Render returns, and what it gives is zeros.
        Assert.All(Render(0.1), s => Assert.Equal(0, s));
    }

    [Fact]
    public void Output_data_and_spectrum_show_what_is_heard()
    {
        var source = Source(
            AudioClip.Create(
                "sine",
                Rate,
                1,
                Rate,
                [.. Enumerable.Range(0, Rate).Select(i => 0.5f * MathF.Sin(2 * MathF.PI * 3000 * i / Rate))]
            )
        );
        source.Play();
        var heard = Render(0.3);
        var recent = new float[1024];
        Audio.GetOutputData(recent, 0);
        Assert.Equal(heard[^1024..], recent);

        var spectrum = new float[512];
        Audio.GetSpectrumData(spectrum);
        // Each band is 46.875 Hz wide, so 3000 Hz is in number 64.
        Assert.Equal(64, Array.IndexOf(spectrum, spectrum.Max()));
        // The tone lies exactly on a band, so that band shows the sine's own height of 0.5.
        Assert.Equal(0.5f, spectrum[64], 2);
    }

    [Fact]
    public void Without_decoding_each_start_is_noted()
    {
        Audio.Start(AudioMode.NotesOnly);
        var source = Source(Flat(4800), 1.5f);
        source.volume = 0.5f;
        source.outputGroup = Audio.Mixer.AddGroup("Beats");
        source.PlayScheduled(0.123);
        // The clock is now at 0.1 s, before the start, so nothing may be noted yet.
        Audio.Advance(0.1);
        Assert.Empty(Audio.Notes);
        Audio.Advance(0.1);
        // The note has the scheduled time and not that of the step that passed it. The sound lasts
        // 4800 / 1.5 samples, about 0.067 s, so it is over at 0.19 s.
        Assert.Equal([new AudioNote("flat", 0.123, 0.5f, 1.5f, 0, "Beats")], Audio.Notes);
        Assert.False(source.isPlaying);
    }

    [Fact]
    public void A_sound_that_is_much_too_loud_is_no_louder_than_the_player_allows()
    {
        Audio.Mixer.Expose("MasterVolume", Audio.Mixer.Master);
        Audio.Mixer.SetFloat("MasterVolume", -20);
        Render(0.02);
        var source = Source(Flat(Rate, 0.5f));
        source.volume = 1e6f;
        source.Play();
        // The master's factor of 0.1 would still leave 50,000. A limit that came only after the
        // master would let that out near full level, so the bound of 0.2 shows that the player's
        // volume still counts.
        Assert.All(Render(0.5), static s => Assert.InRange(s, 0, 0.2f));
    }
}
