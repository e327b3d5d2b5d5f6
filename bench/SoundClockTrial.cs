namespace Zomvara.Bench;

/// <summary>
/// Plays a song with pauses on a device with delays and an inexact clock. The measurement runs it for an hour, a test for a minute.
/// </summary>
public static class SoundClockTrial
{
    /// <summary>
    /// Returns the largest difference between the clock and the sound after the first second, and how often the clock went back.
    /// </summary>
    public static (double Worst, int Back) Play(double seconds, double deviceSpeed, float pitch, int seed)
    {
        // The left channel rises from 0 to 1 in each second of the song. The right one is constant, so that the volume can be divided out.
        var samples = new float[Audio.SampleRate * 2];
        for (var i = 0; i < Audio.SampleRate; i++)
        {
            samples[i * 2] = (float)i / Audio.SampleRate;
            samples[i * 2 + 1] = 1;
        }
        var device = new SimulatedAudioDevice(480, deviceSpeed, 0.008, seed);
        var random = new Random(seed);
        Audio.Start(AudioMode.Device, device);
        var song = new GameObject("song").AddComponent<AudioSource>();
        song.clip = AudioClip.Create("song", Audio.SampleRate, 2, Audio.SampleRate, samples);
        song.loop = true;
        song.pitch = pitch;
        song.volume = 0.5f;
        const double start = 0.5;
        song.PlayScheduled(start);

        double worst = 0;
        double last = 0;
        double toggle = 10;
        var back = 0;
        for (double now = 0; now < seconds; now += 1 / 60.0 + (random.NextDouble() - 0.5) * 0.004)
        {
            device.RunTo(now);
            Audio.BeginFrame();
            if (Audio.Time < last)
                back++;
            last = Audio.Time;
            if (now > toggle)
            {
                Audio.Paused = !Audio.Paused;
                toggle = now + 0.1 + (Audio.Paused ? 3 : 20) * random.NextDouble();
            }
            var (left, right) = device.Heard();
            if (now < 1 || Audio.Paused || right == 0)
                continue;
            var expected = (Audio.Time - start) * pitch;
            var apart = left / right - (expected - Math.Floor(expected));
            // Each second, the left channel falls back to 0 within one or two samples, where it can't be compared.
            if (Math.Abs(expected - Math.Round(expected)) < 0.003)
                continue;
            apart -= Math.Round(apart);
            worst = Math.Max(worst, Math.Abs(apart) / pitch);
        }
        Audio.Stop();
        return (worst, back);
    }
}
