/*
 * Estimates beats per minute by cutting the left channel into windows of 3600 samples, about 0.08
 * seconds, and counting those much louder than their surroundings. The constructor does all the
 * work: Detect fills trackLength and BPM before it returns. Given a file name, Left first decodes
 * the clip and brings it to 44100 samples a second, the rate that Detect assumes.
 */
namespace Zomvara;

/// <summary>Guesses the tempo of a song from the distances between its loudest moments.</summary>
public sealed class BPMDetector
{
    private const double SampleRate = 44100;
    private const int WindowStep = 3600;
    private const int NearWindows = 5;
    private const int FarWindows = 10;

    private readonly short[] leftChn;

    public BPMDetector(short[] left, short[] right)
    {
        _ = right;
        leftChn = left;
        Detect();
    }

    public double trackLength { get; private set; }
    public double BPM { get; private set; }
    public double getBPM => BPM;

    /// <summary>Reads the left channel of a sound file, and waits until the file is decoded.</summary>
    public BPMDetector(string filename)
        : this(Left(filename), []) { }

    private static short[] Left(string filename)
    {
        var clip = AudioClip.FromFile(filename);
        clip.Load().Wait();
        var data = new float[clip.Samples * clip.Channels];
        clip.GetData(data, 0);
        var left = new short[(int)(clip.Length * SampleRate)];
        // Picks the nearest earlier frame, then its first channel. With 48000 stereo frames for
        // one second, i = 22050 gives frame 24000 and index 48000. The long keeps the product from
        // overflowing, and the clamp keeps the result within a short.
        for (var i = 0; i < left.Length; i++)
            left[i] = (short)(Math.Clamp(data[(int)((long)i * clip.Samples / left.Length) * clip.Channels], -1, 1) * short.MaxValue);
        return left;
    }

    private void Detect()
    {
        trackLength = leftChn.Length / SampleRate;
        // BPM stays 0 for an empty track, which avoids dividing by a length of zero below.
        if (leftChn.Length == 0)
            return;
        var energies = new List<double>();
        for (var start = 0; start < leftChn.Length - WindowStep - 1; start += WindowStep)
        {
            var sum = 0.0;
            for (var i = start; i <= start + WindowStep; i++)
                sum += (double)leftChn[i] * leftChn[i];
            energies.Add(sum);
        }
        var peaks = 0;
        // IsPeak looks ten windows to both sides, so fewer than 21 windows yield no peaks.
        for (var i = FarWindows; i < energies.Count - FarWindows; i++)
            if (IsPeak(energies, i))
                peaks++;
        BPM = peaks / (trackLength / 60);
    }

    private static bool IsPeak(List<double> energies, int at)
    {
        var around = 0.0;
        for (var i = at - FarWindows; i <= at + FarWindows; i++)
            around += energies[i];
        around /= 2 * FarWindows + 1;

        double mean = 0,
            variance = 0;
        for (var i = at - NearWindows; i <= at + NearWindows; i++)
            if (i != at)
                mean += energies[i] / (2 * NearWindows);
        for (var i = at - NearWindows; i <= at + NearWindows; i++)
            if (i != at)
                variance += (energies[i] - mean) * (energies[i] - mean) / (2 * NearWindows);
        // Even surroundings demand 1.385 times the average; a variance of 1e22 raises that to
        // 1.394.
        return energies[at] > around * (variance / 1e22 * 0.009 + 1.385);
    }
}
