/*
 * Turns a sound into its own reverberation, in place. Run first sends both sides through their
 * chains of AllPass filters, block by block, then RunLines feeds the result into eight delay lines
 * and overwrites the samples with what comes out of them, and a high-pass at the end removes the
 * rumble. The filters keep their state between blocks, so blocks must be run in order. Left and
 * Right must be separate arrays, because the sides are filtered and written independently.
 */
using System.Numerics;
using System.Runtime.Intrinsics;

namespace Zomvara.Content;

/// <summary>
/// A reverb: four all-pass filters a side diffuse the sound, then it runs through eight delay lines that feed each other.
/// </summary>
public static class Reverb
{
    private const float Blur = .6f;
    private const float Level = .35f;
    private const double DampHertz = 5500;
    private const double LowCut = 180;
    /// <summary>
    /// A power of two, since RunLines wraps positions with a bit mask, and greater than the longest
    /// delay, or a line would read what was just written.
    /// </summary>
    private const int Ring = 4096;

    private static readonly (int Left, int Right)[] blurs = [(142, 151), (379, 367), (107, 113), (557, 541)];
    private static readonly int[] delays = [1423, 1693, 1949, 2237, 2549, 2843, 3121, 3449];

    /// <summary>
    /// The signs with which the delay lines are summed. Mixed signs avoid resonances. Even lines carry the left side, odd ones the right.
    /// </summary>
    private static readonly Vector256<float> signs = Vector256.Create(1f, 1, -1, 1, 1, -1, -1, -1);

    /// <summary>Replaces the sound by its reverb, without the dry sound.</summary>
    public static void Run(StereoSound room, double seconds)
    {
        var left = blurs.Select(b => new AllPass(b.Left)).ToArray();
        var right = blurs.Select(b => new AllPass(b.Right)).ToArray();
        for (var start = 0; start < room.Length; start += Ring)
        {
            var count = Math.Min(Ring, room.Length - start);
            for (var i = 0; i < blurs.Length; i++)
            {
                left[i].Run(room.Left.AsSpan(start, count));
                right[i].Run(room.Right.AsSpan(start, count));
            }
        }
        RunLines(room, seconds);
        Biquad.HighPass(LowCut).Run(room);
    }

    /// <summary>Each output depends on input and output one delay earlier, so a whole delay's length can be computed at once.</summary>
    private sealed class AllPass(int delay)
    {
        private readonly float[] heard = new float[delay];
        private readonly float[] answered = new float[delay];
        private int at;

        public void Run(Span<float> samples)
        {
            while (samples.Length > 0)
            {
                // A part ends where the ring buffer wraps, and it is never longer than the delay.
                // So nothing computed in it depends on another sample of the same part, which is
                // what allows vectors.
                var count = Math.Min(samples.Length, delay - at);
                Run(samples[..count], heard.AsSpan(at, count), answered.AsSpan(at, count));
                samples = samples[count..];
                at = (at + count) % delay;
            }
        }

        private static void Run(Span<float> now, Span<float> heard, Span<float> answered)
        {
            var i = 0;
            for (; i <= now.Length - Vector<float>.Count; i += Vector<float>.Count)
            {
                var x = new Vector<float>(now[i..]);
                // The old input and output must be read before the new ones take their places
                // below.
                var y = new Vector<float>(heard[i..]) + (new Vector<float>(answered[i..]) - x) * Blur;
                x.CopyTo(heard[i..]);
                y.CopyTo(answered[i..]);
                y.CopyTo(now[i..]);
            }
            for (; i < now.Length; i++)
            {
                var x = now[i];
                now[i] = heard[i] + (answered[i] - x) * Blur;
                heard[i] = x;
                answered[i] = now[i];
            }
        }
    }

    private static void RunLines(StereoSound room, double seconds)
    {
        var lines = new float[Ring * 8];
        var fades = new float[8];
        // The loss for one trip through a line, chosen so that the level falls by 60 dB in the
        // given seconds. A delay of 1423 samples and 2 s give about .903.
        for (var i = 0; i < 8; i++)
            fades[i] = (float)Math.Pow(10, -3 * delays[i] / (StereoSound.Rate * seconds));
        var fade = Vector256.Create(fades);
        var keep = (float)Math.Exp(-Math.Tau * DampHertz / StereoSound.Rate);
        var dark = Vector256.Create(keep);
        var fresh = Vector256.Create(1 - keep);
        var memory = Vector256<float>.Zero;
        var l = room.Left;
        var r = room.Right;
        for (var i = 0; i < l.Length; i++)
        {
            var late = Vector256.Create(Old(0), Old(1), Old(2), Old(3), Old(4), Old(5), Old(6), Old(7));
            memory = fresh * late + dark * memory;
            var heard = memory * signs;
            var fed = memory * fade;
            // Subtracting a quarter of the sum from all eight lines mixes each into the others but
            // keeps their total energy, so the decay is left to fade and damping.
            fed -= Vector256.Create(Vector256.Sum(fed) / 4);
            fed += Vector256.Create(l[i], r[i], l[i], r[i], l[i], r[i], l[i], r[i]);
            fed.CopyTo(lines, (i & (Ring - 1)) * 8);
            // The input was taken into the lines above, so its samples can be overwritten now.
            // Only delayed sound is written, hence no dry part.
            l[i] = Level * (heard[0] + heard[2] + heard[4] + heard[6]);
            r[i] = Level * (heard[1] + heard[3] + heard[5] + heard[7]);

            // Before a line has run for its full delay the masked index hits slots not yet
            // written, which are still zero.
            float Old(int line) => lines[((i - delays[line]) & (Ring - 1)) * 8 + line];
        }
    }
}
