/*
 * Checks that the audio clock keeps to what is heard while a device drifts, stalls, vanishes or
 * returns. Most tests start Audio on a simulated device and move its time with Run, which lets the
 * device play and then begins a frame, as a game would. Ramp makes a song whose loudness tells its
 * position, so the sample heard can be compared with Audio.Time. Audio is static and shared, so it
 * is stopped after each test.
 */
using Xunit;
using Zomvara.Bench;

namespace Zomvara.Engine.Tests;

public sealed class LiveOutputTests : IDisposable
{
    public void Dispose() => Audio.Stop();

    [Theory]
    [InlineData(1.0005, 1.5f)]
    [InlineData(0.9995, 0.5f)]
    public void The_clock_stays_where_the_sound_is(double deviceSpeed, float pitch)
    {
        // A device that is off by 0.0005 drifts 30 ms in 60 seconds, far beyond the 1 ms allowed,
        // so the clock has to follow the device.
        var (worst, back) = SoundClockTrial.Play(60, deviceSpeed, pitch, seed: 1);
        Assert.True(worst < 0.001, $"clock and sound are {worst * 1000:0.00} ms apart");
        Assert.Equal(0, back);
    }

    [Fact]
    public void A_clock_with_a_lead_is_ahead_of_the_ear_by_just_that()
    {
        var device = new SimulatedAudioDevice(480, 1, 0.008, 1);
        Audio.Start(AudioMode.Device, device);
        Audio.Lead = 0.07;
        var song = Ramp(5);
        Run(device, 0, 2);
        var start = Audio.Time;
        song.PlayScheduled(start);
        Run(device, 2, 3);
        // The ramp is 5 seconds long, so its level times 5 is the place heard. The clock runs 0.07
        // ahead, which is taken off before comparing.
        Assert.Equal(Audio.Time - 0.07 - start, device.Heard().Left * 5, 0.001);

        // After a jump and after a pause, the sound must match the clock too.
        song.time = 2;
        // The moment at which the song would have begun to be at 2 seconds now, so the same
        // formula holds after the jump.
        start = Audio.Time - 2;
        Run(device, 3, 3.5);
        Assert.Equal(Audio.Time - 0.07 - start, device.Heard().Left * 5, 0.001);
        Audio.Paused = true;
        Run(device, 3.5, 4.2);
        Audio.Paused = false;
        Run(device, 4.2, 4.8);
        // The start is the one from before the pause. This holds only if clock and song stood
        // still together for those 0.7 seconds.
        Assert.Equal(Audio.Time - 0.07 - start, device.Heard().Left * 5, 0.001);
    }

    [Fact]
    public void Without_a_device_time_goes_on_and_sound_returns_with_one()
    {
        var lines = new List<string>();
        void Listen(LogKind kind, string text, string stack) => lines.Add(text);
        Log.Written += Listen;
        try
        {
            var device = new SimulatedAudioDevice(480, 1, 0, 1) { Present = false };
            Audio.Start(AudioMode.Device, device);
            var source = Ramp(20);
            source.PlayScheduled(1);
            Run(device, 0, 3);
            Assert.True(Audio.NoDevice);
            Assert.Equal(3, Audio.Time, 1);
            // The song began at 1 and moved on unheard. When the device comes, it joins at that
            // place and doesn't start over.
            Assert.Equal(2, source.time, 1);

            device.Present = true;
            Run(device, 3, 6);
            Assert.False(Audio.NoDevice);
            Assert.Equal((Audio.Time - 1) / 20, device.Heard().Left, 0.001);

            // The device stops without an error, as if it was unplugged.
            device.Stalled = true;
            device.Present = false;
            Run(device, 6, 9);
            Assert.True(Audio.NoDevice);
            // The sound that the device didn't play before it was closed is played later.
            Assert.InRange(Audio.Time, 7.3, 8);
            device.Stalled = false;
            device.Present = true;
            Run(device, 9, 11.5);
            Assert.Equal((Audio.Time - 1) / 20, device.Heard().Left, 0.001);
            // Four changes, one line each: no device, found, lost, found again. Failed tries in
            // between must not fill the log.
            Assert.Equal(4, lines.Count);
        }
        finally
        {
            Log.Written -= Listen;
        }
    }

    [Fact]
    public void A_device_that_requests_nothing_for_a_second_stays_open_and_the_song_waits_for_it()
    {
        var device = PlayThreeSeconds();
        device.Stalled = true;
        Run(device, 3, 4);
        Assert.False(Audio.NoDevice);
        // The clock stops with the sound, and Standstill holds the second that it lacks.
        Assert.Equal(3, Audio.Time, 1);
        // A press that comes now is meant for where the song would be.
        Assert.Equal(4, Audio.Time + Audio.Standstill, 1);
        device.Stalled = false;
        Run(device, 4, 6);
        Assert.False(Audio.NoDevice);
        Assert.Equal(0, Audio.Standstill);
    }

    [Theory]
    [InlineData(0.15, false)]
    [InlineData(0.15, true)]
    [InlineData(0.6, false)]
    [InlineData(0.6, true)]
    public void Right_after_a_gap_presses_still_count_as_if_there_had_been_none(double gap, bool withinOneFrame)
    {
        // With a gap of 0.6, the clock is near 3.2 at 3.8 and Standstill is still 0.6, so a press
        // counts for 3.8. At 4.0 Standstill is 0 and the clock stays 0.6 behind.
        var device = PlayThreeSeconds();
        device.Stalled = true;
        var end = 3 + gap;
        if (withinOneFrame)
            device.RunTo(end);
        else
            Run(device, 3, end);
        device.Stalled = false;
        device.SkipMissed();
        Run(device, end, end + 0.2);
        Assert.Equal(device.Now, Audio.Time + Audio.Standstill, 0.03);
        Assert.Equal(gap, Audio.Standstill, 0.05);
        Run(device, end + 0.2, end + 0.4);
        Assert.Equal(0, Audio.Standstill);
        Assert.Equal(gap, device.Now - Audio.Time, 0.05);
    }

    [Fact]
    public void In_long_frames_the_time_after_a_gap_begins_with_its_end()
    {
        const double frame = 0.1;
        var device = PlayThreeSeconds();
        // One long frame holds 0.2 seconds of sound and then a gap of 0.15. Only the gap may count
        // as standstill.
        device.RunTo(3.2);
        device.Stalled = true;
        device.RunTo(3.35);
        device.Stalled = false;
        device.SkipMissed();
        // Two and a half frames make three passes, at 3.35, 3.45 and 3.55, and keep rounding from
        // adding another.
        Run(device, 3.35, 3.35 + 2.5 * frame, frame);
        Assert.Equal(0.15, Audio.Standstill, 0.03);
    }

    [Fact]
    public void A_device_that_has_gone_but_still_takes_samples_is_opened_again()
    {
        var device = PlayThreeSeconds();
        // Not stalled, so samples are still taken and a look at requests alone would notice
        // nothing.
        device.IsLost = true;
        Run(device, 3, 4);
        Assert.True(Audio.NoDevice);
        device.IsLost = false;
        Run(device, 4, 6);
        Assert.False(Audio.NoDevice);
        Assert.Equal(6, Audio.Time, 1);
    }

    [Theory]
    [InlineData(480)]
    [InlineData(960)]
    public void The_song_comes_back_where_it_would_be_had_the_device_never_gone(int bufferFrames)
    {
        var device = PlayThreeSeconds(bufferFrames);
        device.Stalled = device.IsLost = true;
        Run(device, 3, 4);
        // Taken while there is no device. The clock's distance from real time must be the same
        // once the device is back, whatever its buffer size.
        var before = Audio.Time - device.Now;
        device.Stalled = device.IsLost = false;
        Run(device, 4, 6);
        Assert.False(Audio.NoDevice);
        Assert.Equal(before, Audio.Time - device.Now, 0.002);
    }

    [Theory]
    [InlineData(0.9, 0.9)]
    [InlineData(30, 1)]
    public void Without_a_device_a_standstill_of_the_game_counts_up_to_a_second(double seconds, double counted)
    {
        var device = new SimulatedAudioDevice(480, 1, 0, 1) { Present = false };
        Audio.Start(AudioMode.Device, device);
        Run(device, 0, 2);
        var before = (Audio.Time, device.Now);
        // The device's time moves on without a frame, as when the game hangs.
        device.RunTo(device.Now + seconds);
        // A pause in the middle of the long frame asks for the time too.
        Audio.Paused = true;
        Audio.Paused = false;
        Run(device, device.Now, device.Now + 1);
        // After 30 seconds the clock gains 1 for the hang plus what the last Run took. The hang is
        // counted once, though both the pause and the next frame ask for the time.
        Assert.Equal(before.Time + counted + device.Now - before.Now - seconds, Audio.Time, 0.001);
    }

    [Fact]
    public void The_systems_own_device_plays()
    {
        // Set before Audio opens a device, so that the test needs no sound hardware.
        SDL.SDL3.SDL_SetHint(SDL.SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
        Audio.Start(AudioMode.Device);
        Assert.False(Audio.NoDevice);
        var source = new GameObject("flat").AddComponent<AudioSource>();
        source.clip = AudioClip.Create("flat", 48000, 1, 48000, [.. Enumerable.Repeat(0.5f, 48000)]);
        source.Play();
        var newest = new float[1];
        // This device runs in real time. The loop waits at most about 3 seconds for a sample and a
        // moving clock, and the assertions report a timeout.
        for (var i = 0; i < 300 && (newest[0] == 0 || Audio.Time < 0.01); i++)
        {
            Thread.Sleep(10);
            Audio.BeginFrame();
            Audio.GetOutputData(newest, 0);
        }
        Assert.Equal(0.5f, newest[0]);
        Assert.InRange(Audio.Time, 0.001, 10);
    }

    /// <summary>A song that rises evenly from 0 to 1, so that each sample tells its place.</summary>
    private static AudioSource Ramp(int seconds)
    {
        // Sample i has the value i / length, so the level times the seconds is the position. In a
        // ramp of 20 seconds, 0.25 means second 5.
        var song = new GameObject("song").AddComponent<AudioSource>();
        var length = seconds * Audio.SampleRate;
        song.clip = AudioClip.Create("ramp", length, 1, Audio.SampleRate, [.. Enumerable.Range(0, length).Select(i => i / (float)length)]);
        return song;
    }

    private static SimulatedAudioDevice PlayThreeSeconds(int bufferFrames = 480)
    {
        var device = new SimulatedAudioDevice(bufferFrames, 1, 0, 1);
        Audio.Start(AudioMode.Device, device);
        Run(device, 0, 3);
        return device;
    }

    private static void Run(SimulatedAudioDevice device, double from, double to, double frame = 1 / 60.0)
    {
        // The end is left out, so a following Run can start there without repeating a moment. The
        // device moves first, because BeginFrame reads what it has played. The clock may stand but
        // never go back, which is checked in every frame.
        for (var now = from; now < to; now += frame)
        {
            device.RunTo(now);
            var before = Audio.Time;
            Audio.BeginFrame();
            Assert.True(Audio.Time >= before);
        }
    }

    [Fact]
    public void Headphones_that_are_connected_after_minutes_are_heard_soon()
    {
        var device = new SimulatedAudioDevice(480, 1, 0, 1) { Present = false };
        Audio.Start(AudioMode.Device, device);
        Run(device, 0, 130);
        device.Present = true;
        // However long there was none, the search must go on often enough to find a device within
        // 11 seconds.
        Run(device, 130, 141);
        Assert.False(Audio.NoDevice);
    }

    [Fact]
    public void A_device_that_comes_in_a_pause_plays_in_time_after_it()
    {
        var device = new SimulatedAudioDevice(480, 1, 0, 1) { Present = false };
        Audio.Start(AudioMode.Device, device);
        var song = Ramp(20);
        song.PlayScheduled(1);
        Run(device, 0, 3);
        Audio.Paused = true;
        device.Present = true;
        Run(device, 3, 6);
        // Found during the pause already. The song must then go on from its paused place, in step
        // with the clock.
        Assert.False(Audio.NoDevice);
        Audio.Paused = false;
        Run(device, 6, 7);
        Assert.Equal((Audio.Time - 1) / 20, device.Heard().Left, 0.001);
    }

    [Fact]
    public void The_end_of_a_pause_finds_a_device_at_once_however_long_there_was_none()
    {
        var device = new SimulatedAudioDevice(480, 1, 0, 1) { Present = false };
        Audio.Start(AudioMode.Device, device);
        Run(device, 0, 70);
        Audio.Paused = true;
        device.Present = true;
        Run(device, 70, 72);
        Audio.Paused = false;
        // One second has to do here, much less than the 11 allowed without a pause, so the end of
        // a pause must itself lead to a search.
        Run(device, 72, 73);
        Assert.False(Audio.NoDevice);
    }
}
