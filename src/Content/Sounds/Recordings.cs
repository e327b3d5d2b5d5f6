/*
 * Turns a recorded word into a StereoSound at a wanted pitch and tells on which sample its vowel
 * falls. Load decodes a file the first time its name is asked for, mixes it to one channel at 48
 * kHz and keeps the array in a dictionary. Play then resamples that array with Stretch. The
 * dictionary is used under its own lock, so several threads may call Play at once.
 */
namespace Zomvara.Content;

/// <summary>Loads the recorded words. The vowel, which lies on the beat, begins after the same time in each of them.</summary>
public sealed class Recordings(Source source)
{
    private const string Folder = SoundPlaces.SoundFolder + "voice/";

    private const double VowelSeconds = .2;
    private const int Reach = 16;

    private readonly Dictionary<string, float[]> loaded = [];

    public static string PathOf(string name) => $"{Folder}{name}.wav";

    /// <summary>Plays a recording at another pitch. As on tape, a higher pitch is faster too.</summary>
    public (StereoSound Sound, int Beat) Play(string name, double semitones)
    {
        var speed = Math.Pow(2, semitones / 12);
        var samples = Load(name);
        // The array from Load stays in the dictionary, so it is copied even at speed 1; otherwise
        // scaling the returned sound would change later plays too.
        var spoken = speed == 1 ? [.. samples] : Stretch(samples, speed);
        // Twelve semitones up give speed 2, so the vowel comes after .1 s, at sample 4800.
        return (new StereoSound(spoken, spoken), (int)Math.Round(VowelSeconds / speed * StereoSound.Rate));
    }

    /// <summary>All channels as one, at 48 kHz.</summary>
    private float[] Load(string name)
    {
        lock (loaded)
        {
            if (loaded.TryGetValue(name, out var known))
                return known;
            var path = PathOf(name);
            if (!source.Has(path))
                throw new FormatException($"there is no recording \"{name}\"");
            using var file = SoundFile.Open(source.Full(path));
            var read = new float[file.Frames * file.Channels];
            // A read may return fewer samples than asked for, so it repeats until the buffer is
            // full or nothing more comes.
            for (int at = 0, count; at < read.Length && (count = file.Read(read.AsSpan(at))) > 0; at += count) { }
            var mono = new float[file.Frames];
            for (var i = 0; i < read.Length; i++)
                mono[i / file.Channels] += read[i] / file.Channels;
            return loaded[name] = file.Frequency == StereoSound.Rate ? mono : Stretch(mono, (double)file.Frequency / StereoSound.Rate);
        }
    }

    /// <summary>Resamples with a windowed sinc filter.</summary>
    private static float[] Stretch(float[] samples, double speed)
    {
        var result = new float[(int)(samples.Length / speed)];
        // Above speed 1 the filter's cutoff sinks by the same factor, or high tones would fold
        // back as aliases.
        var band = Math.Min(1, 1 / speed);
        for (var i = 0; i < result.Length; i++)
        {
            var at = i * speed;
            var middle = (int)at;
            double sum = 0;
            for (var k = Math.Max(0, middle - Reach + 1); k <= Math.Min(samples.Length - 1, middle + Reach); k++)
            {
                var x = k - at;
                var window = Math.Cos(Math.PI * x / (2 * (Reach + 1)));
                // At x = 0 the quotient would be 0 / 0; its limit is the band itself.
                sum += samples[k] * window * window * (x == 0 ? band : Math.Sin(Math.PI * x * band) / (Math.PI * x));
            }
            result[i] = (float)sum;
        }
        return result;
    }
}
