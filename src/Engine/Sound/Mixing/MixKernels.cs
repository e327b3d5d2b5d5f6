using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Zomvara.Engine;

/// <summary>The inner loops of the mixer. They multiply stereo samples by a volume that may change, and add them to the target.</summary>
internal static class MixKernels
{
    /// <summary>Interpolation at a position uses this many samples before it, and <see cref="Reach"/> samples in all.</summary>
    public const int Before = 7;
    public const int Reach = 16;

    // The weights of the neighbouring samples, for each of 512 positions between two samples
    private const int PhaseBits = 9;
    private static readonly float[] weights = MakeWeights();

    public static void Add(ReadOnlySpan<float> source, Span<float> target, float left0, float right0, float left1, float right1)
    {
        var frames = Math.Min(source.Length, target.Length) / 2;
        if (frames == 0)
            return;
        var (gain, step) = Glide(frames, left0, right0, left1, right1);
        ref var from = ref MemoryMarshal.GetReference(source);
        ref var to = ref MemoryMarshal.GetReference(target);
        var i = 0;
        for (; i + 2 <= frames; i += 2, gain += step)
        {
            var at = (nuint)(i * 2);
            (Vector128.LoadUnsafe(ref from, at) * gain + Vector128.LoadUnsafe(ref to, at)).StoreUnsafe(ref to, at);
        }
        if (i == frames)
            return;
        target[i * 2] += source[i * 2] * gain[0];
        target[i * 2 + 1] += source[i * 2 + 1] * gain[1];
    }

    /// <summary>
    /// Adds samples at a pitch. The source begins <see cref="Before"/> samples before the position, of which only the fraction is given.
    /// </summary>
    public static void AddPitched(
        ReadOnlySpan<float> source,
        uint fraction,
        long step,
        Span<float> target,
        float left0,
        float right0,
        float left1,
        float right1
    )
    {
        var frames = target.Length / 2;
        if (frames == 0)
            return;
        var (gain, gainStep) = Glide(frames, left0, right0, left1, right1);
        ref var from = ref MemoryMarshal.GetReference(source);
        ref var to = ref MemoryMarshal.GetReference(target);
        ref var table = ref MemoryMarshal.GetArrayDataReference(weights);
        // Half a step is added, so that truncation rounds to the nearest position.
        var position = fraction + (1L << 31 - PhaseBits);
        var i = 0;
        for (; i + 2 <= frames; i += 2, gain += gainStep)
        {
            var first = At(ref from, ref table, position);
            var second = At(ref from, ref table, position + step);
            position += 2 * step;
            var at = (nuint)(i * 2);
            (Join(first, second) * gain + Vector128.LoadUnsafe(ref to, at)).StoreUnsafe(ref to, at);
        }
        if (i == frames)
            return;
        var last = At(ref from, ref table, position);
        target[i * 2] += (last[0] + last[2]) * gain[0];
        target[i * 2 + 1] += (last[1] + last[3]) * gain[1];
    }

    /// <summary>The interpolated samples at a position, in two halves that must be added: left, right, left, right.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector128<float> At(ref float from, ref float table, long position)
    {
        var at = (nuint)(position >> 32) * 2;
        var share = (nuint)((uint)position >> 32 - PhaseBits) * Reach;
        var near = Vector256.LoadUnsafe(ref table, share);
        var far = Vector256.LoadUnsafe(ref table, share + 8);
        // Each weight applies to the left and the right sample.
        var low = Vector256.Create(0, 0, 1, 1, 2, 2, 3, 3);
        var high = Vector256.Create(4, 4, 5, 5, 6, 6, 7, 7);
        var sum = Vector256.LoadUnsafe(ref from, at) * Vector256.Shuffle(near, low);
        var other = Vector256.LoadUnsafe(ref from, at + 8) * Vector256.Shuffle(near, high);
        sum = Vector256.MultiplyAddEstimate(Vector256.LoadUnsafe(ref from, at + 16), Vector256.Shuffle(far, low), sum);
        other = Vector256.MultiplyAddEstimate(Vector256.LoadUnsafe(ref from, at + 24), Vector256.Shuffle(far, high), other);
        sum += other;
        return sum.GetLower() + sum.GetUpper();
    }

    /// <summary>Adds the halves of two positions, and puts the results side by side.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector128<float> Join(Vector128<float> a, Vector128<float> b) =>
        Sse.IsSupported
            ? Sse.MoveLowToHigh(a, b) + Sse.MoveHighToLow(b, a)
            : Vector128.Create(a.GetLower(), b.GetLower()) + Vector128.Create(a.GetUpper(), b.GetUpper());

    /// <summary>
    /// The weights of a windowed low-pass filter. It keeps all frequencies up to 18 kHz, and its errors are below -60 dB.
    /// </summary>
    private static float[] MakeWeights()
    {
        var table = new float[Reach << PhaseBits];
        for (var phase = 0; phase < 1 << PhaseBits; phase++)
        {
            var row = table.AsSpan(phase * Reach, Reach);
            double sum = 0;
            for (var k = 0; k < Reach; k++)
            {
                var x = k - Before - (double)phase / (1 << PhaseBits);
                var wave = x == 0 ? 1 : Math.Sin(Math.PI * x) / (Math.PI * x);
                row[k] = (float)(wave * (0.5 + 0.5 * Math.Cos(Math.PI * x / (Reach / 2))));
                sum += row[k];
            }
            foreach (ref var share in row)
                share = (float)(share / sum);
        }
        return table;
    }

    /// <summary>
    /// The volumes of two neighbouring samples. Each is taken in the middle of the sample, so that a fade includes its first and last one.
    /// </summary>
    private static (Vector128<float> Gain, Vector128<float> Step) Glide(int frames, float left0, float right0, float left1, float right1)
    {
        var left = (left1 - left0) / frames;
        var right = (right1 - right0) / frames;
        var gain = Vector128.Create(left0 + left * .5f, right0 + right * .5f, left0 + left * 1.5f, right0 + right * 1.5f);
        return (gain, Vector128.Create(left, right, left, right) * 2);
    }
}
