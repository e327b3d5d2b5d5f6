/*
 * Runs three measurements of the audio mixer one after the other. Starts renders offline, buffer
 * by buffer, and looks for the first sample that isn't silent; Load and Press drive a simulated
 * device to chosen times instead. They share the static Audio state, so each starts it in the mode
 * it needs and stops it at its end. The fixed seeds repeat the same sequence of times, pitches and
 * noise in each run.
 */
using System.Diagnostics;

namespace Zomvara.Bench;

/// <summary>
/// Measures the mixer: the precision of starts, its speed, its delay, and the memory that it allocates on the audio thread.
/// </summary>
public static class SoundMixer
{
    private const int Rate = Audio.SampleRate;
    private const int Voices = 512;
    private const int BufferFrames = 480;

    public static void Run()
    {
        Starts();
        Load();
        Press();
    }

    /// <summary>
    /// Measures how many samples scheduled starts are off. They are scheduled at least a buffer ahead, and some are moved.
    /// </summary>
    private static void Starts()
    {
        var random = new Random(3);
        // The click is constant, so its very first sample can be told from silence. A wave that
        // rises from 0 would be found too late.
        var click = AudioClip.Create("click", 100, 1, Rate, [.. Enumerable.Repeat(0.5f, 100)]);
        var buffer = new float[BufferFrames * 2];
        foreach (var pitch in new[] { 1f, 1.37f })
        {
            Audio.Start(AudioMode.Offline);
            var source = new GameObject("click").AddComponent<AudioSource>();
            source.clip = click;
            source.pitch = pitch;
            long worst = 0;
            for (var i = 0; i < 2000; i++)
            {
                // The start lies 480 to 1919 whole samples ahead, plus a fraction of one, so that
                // rounding to the nearest sample is measured too.
                var at = Audio.Time + (BufferFrames + random.Next(3 * BufferFrames)) / (double)Rate + random.NextDouble() / Rate;
                // Odd starts are first scheduled up to 50 ms too late and then moved forward to
                // the wanted time. If the move had no effect, the click would be found late.
                source.PlayScheduled(i % 2 == 0 ? at : at + random.NextDouble() * 0.05);
                if (i % 2 == 1)
                    source.SetScheduledStartTime(at);
                // The position is the sample frame at which the next rendered buffer begins. It is
                // rounded because the time is a floating-point number.
                long position = (long)Math.Round(Audio.Time * Rate);
                long found = -1;
                while (found < 0)
                {
                    Audio.Render(buffer);
                    var first = Array.FindIndex(buffer, s => s != 0);
                    // The buffer alternates left and right, so two entries make one frame: with
                    // position 960 and first entry 6, the click begins at frame 963.
                    if (first >= 0)
                        found = position + first / 2;
                    position += BufferFrames;
                }
                worst = Math.Max(worst, Math.Abs(found - (long)Math.Round(at * Rate)));
                // The rest of the click must be over before the next round, or it would be taken
                // for the next start.
                while (source.isPlaying)
                    Audio.Render(buffer);
            }
            Figure.AtMost(FormattableString.Invariant($"sound start, 2000 starts at pitch {pitch}"), worst, 0, "samples");
        }
        Audio.Stop();
    }

    /// <summary>
    /// Mixes a minute of 512 voices through three levels of groups, and compares it to a plain loop over as many samples.
    /// </summary>
    private static void Load()
    {
        var random = new Random(5);
        var clips = Enumerable
            .Range(0, 16)
            .Select(n =>
                AudioClip.Create("noise", Rate / 4, 2, Rate, [.. Enumerable.Range(0, Rate / 2).Select(_ => random.NextSingle() * 0.01f)])
            )
            .ToArray();
        var device = new SimulatedAudioDevice(BufferFrames, 1, 0, 1);
        Audio.Start(AudioMode.Device, device);
        // Only the lowest groups are collected, 4 * 4 * 2 = 32 of them, so each gets 16 of the 512
        // voices and their sound passes through all levels.
        var groups = new List<AudioGroup>();
        for (var a = 0; a < 4; a++)
        {
            var top = Audio.Mixer.AddGroup($"top {a}");
            for (var b = 0; b < 4; b++)
            {
                var middle = Audio.Mixer.AddGroup($"middle {a}{b}", top);
                for (var c = 0; c < 2; c++)
                    groups.Add(Audio.Mixer.AddGroup($"low {a}{b}{c}", middle));
            }
        }
        for (var i = 0; i < Voices; i++)
        {
            var source = new GameObject("voice").AddComponent<AudioSource>();
            source.clip = clips[i % clips.Length];
            source.loop = true;
            source.outputGroup = groups[i % groups.Count];
            source.pitch = 0.5f + random.NextSingle();
            source.volume = 0.1f;
            source.Play();
        }
        // The first seconds compile the loops.
        device.RunTo(3);
        Audio.BeginFrame();

        var target = new float[BufferFrames * 2];
        double mixing = double.MaxValue;
        double plain = double.MaxValue;
        // The count is taken after the warm-up, so only what the steady minute allocates is held
        // against the limit of 0.
        var allocated = device.Allocated;
        // Each round mixes one second of sound. The fastest round counts, since other programs can
        // only add time. The plain loop runs in every sixth round, ten times in all, so both are
        // measured under similar conditions.
        for (var second = 3; second < 63; second++)
        {
            var watch = Stopwatch.StartNew();
            device.RunTo(second + 1);
            mixing = Math.Min(mixing, watch.Elapsed.TotalSeconds);
            Audio.BeginFrame();
            if (second % 6 == 0)
                plain = Math.Min(plain, Plain(clips[0], target));
        }
        // The limit is four times the plain loop, in milliseconds: if that takes 0.002 s, the
        // mixer may take 8 ms.
        Figure.AtMost("sound mixer, 512 voices, 1 s of sound", mixing * 1000, plain * 4000, "ms");
        Figure.AtMost("sound mixer, against a plain loop", mixing / plain, 4, "times");
        Figure.AtMost("sound mixer, a minute on the audio thread", device.Allocated - allocated, 0, "bytes");
        Audio.Stop();
    }

    /// <summary>
    /// Returns the seconds that adding one second of stereo sound takes for 512 voices, without
    /// pitch or groups. The length of the samples must be a multiple of the target's, or the last
    /// buffer would read past their end.
    /// </summary>
    private static double Plain(AudioClip clip, float[] target)
    {
        var samples = new float[Rate * 2];
        clip.GetData(samples, 0);
        var watch = Stopwatch.StartNew();
        for (var at = 0; at < samples.Length; at += target.Length)
        for (var v = 0; v < Voices; v++)
            AddPlainly(samples, at, target, 0.1f);
        return watch.Elapsed.TotalSeconds;
    }

    private static void AddPlainly(float[] source, int at, float[] target, float gain)
    {
        for (var i = 0; i < target.Length; i += 2)
        {
            target[i] += source[at + i] * gain;
            target[i + 1] += source[at + i + 1] * gain;
        }
    }

    /// <summary>Measures the time from the frame that sees a press to the buffer with the first sample of its sound.</summary>
    private static void Press()
    {
        var random = new Random(9);
        var device = new SimulatedAudioDevice(BufferFrames, 1, 0, 1);
        Audio.Start(AudioMode.Device, device);
        var source = new GameObject("clap").AddComponent<AudioSource>();
        source.clip = AudioClip.Create("clap", 2000, 1, Rate, [.. Enumerable.Repeat(0.5f, 2000)]);
        double worst = 0;
        double now = 1;
        for (var i = 0; i < 500; i++)
        {
            // The random part shifts each press against the device's buffers, so that presses fall
            // early and late in them.
            now += 0.1 + random.NextDouble() * 0.01;
            device.RunTo(now);
            Audio.BeginFrame();
            source.Play();
            var recent = new float[1];
            // The first step raises this to 0, so the output is checked at the time of the press
            // itself. Each further step is 0.1 ms: 37 steps are 3.7 ms. Without any sound, the
            // search ends at 100 ms.
            var tenths = -1;
            while (recent[0] == 0 && tenths < 1000)
            {
                device.RunTo(now + ++tenths * 0.0001);
                Audio.GetOutputData(recent, 0);
            }
            worst = Math.Max(worst, tenths * 0.1);
            // The device has already run this far, so the next press must be counted from here.
            now += tenths * 0.0001;
        }
        Figure.AtMost("sound, from a press to the mixer's output", worst, BufferFrames * 1000.0 / Rate, "ms");
        Audio.Stop();
    }
}
