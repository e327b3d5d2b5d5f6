/*
 * Builds a short stereo sine song in memory and feeds damaged copies of it, and a few crafted
 * songs, to the Vorbis decoder. Run first reports time and memory for each prepared case through
 * Try, then decodes thousands of randomly damaged copies and reports only the slowest and the
 * largest. Both ways go through Decode, which turns a hang into a result far above the limits
 * instead of waiting for ever.
 */
using System.Diagnostics;
using Zomvara.Engine.Tests;

namespace Zomvara.Bench;

/// <summary>
/// Decodes songs with random damage and correct checksums, so that all of it reaches the decoder. Each must end soon and need little memory.
/// </summary>
public static class SoundDamage
{
    private const int Tries = 5_000;
    private const int Samples = 6_000;
    private const int Frequency = 44_100;
    private const double MaxSeconds = 1;
    private const double MaxMegabytes = 100;

    /// <summary>A decoder that needs longer hangs, and the measurement ends.</summary>
    private const double PatienceSeconds = 20;

    public static void Run()
    {
        using var file = new MemoryStream();
        float[] tone = [.. Enumerable.Range(0, Samples).Select(static i => MathF.Sin(i * 0.05f) / 2)];
        VorbisWriter.Write(file, [tone, tone], Frequency);
        var whole = file.ToArray();
        // Each case changes its own copy, since the random damage below needs the whole song
        // again.
        Try("its end is far away", OggPages.MoveEnd([.. whole], 1L << 39));
        Try("its end is at its start", OggPages.MoveEnd([.. whole], 1));
        Try("200 million comments", OggPages.ClaimComments([.. whole], 200_000_000));
        Try("16 million codes", OggPages.ClaimCodes([.. whole]));
        Try("millions of words, 64 times", CraftedSong.WithWords(letters: 31, length: 4));
        Try("as many words as are allowed, 64 times", CraftedSong.WithWords(letters: 25, length: 3));

        var random = new Random(67);
        var (longest, largest) = (0.0, 0.0);
        for (var i = 0; i < Tries; i++)
        {
            var (seconds, megabytes) = Decode(OggPages.Seal(Damage(whole, random)));
            longest = Math.Max(longest, seconds);
            largest = Math.Max(largest, megabytes);
            // A decoder that ran out of patience still runs on its thread and would disturb later
            // tries. The longest time is already over the limit, so stopping here can't hide the
            // failure.
            if (seconds >= PatienceSeconds)
                break;
        }
        Figure.AtMost($"{Tries} damaged songs: the slowest", longest, MaxSeconds, "s");
        Figure.AtMost($"{Tries} damaged songs: the largest", largest, MaxMegabytes, "MB");
    }

    private static void Try(string name, byte[] song)
    {
        var (seconds, megabytes) = Decode(song);
        Figure.AtMost($"damaged song, {name}: time", seconds, MaxSeconds, "s");
        Figure.AtMost($"damaged song, {name}: memory", megabytes, MaxMegabytes, "MB");
    }

    /// <summary>Half of the damage hits the headers, where a changed bit does most.</summary>
    private static byte[] Damage(byte[] whole, Random random)
    {
        byte[] bytes = [.. whole];
        // One to five bytes are replaced. A coin toss picks the range of each place, the first 400
        // bytes or the whole song, so the song must be longer than 400 bytes.
        for (var places = random.Next(1, 6); places > 0; places--)
            bytes[random.Next(random.Next(2) == 0 ? 400 : bytes.Length)] = (byte)random.Next(256);
        return bytes;
    }

    private static (double Seconds, double Megabytes) Decode(byte[] song)
    {
        var watch = Stopwatch.StartNew();
        var decoding = Task.Run(() =>
        {
            // This counts all bytes that the thread allocates, even those already collected, so it
            // must be read on the thread that decodes, before and after.
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            try
            {
                using var file = new VorbisFile(new MemoryStream(song));
                var samples = new float[4096 * file.Channels];
                while (file.Read(samples) > 0) { }
            }
            catch (Exception)
            {
                // The game says that the song is damaged.
            }
            return System.GC.GetAllocatedBytesForCurrentThread() - before;
        });
        // Wait returns false when the time is up. The result is only read after the task has
        // ended, since reading it earlier would block.
        return decoding.Wait(TimeSpan.FromSeconds(PatienceSeconds))
            ? (watch.Elapsed.TotalSeconds, decoding.Result / 1e6)
            : (PatienceSeconds, double.PositiveInfinity);
    }
}
