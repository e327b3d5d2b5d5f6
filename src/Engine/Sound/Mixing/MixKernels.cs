using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Zomvara.Engine;

/// <summary>The inner loops: stereo samples times a gain that may glide, added to what is there.</summary>
internal static class MixKernels
{
    // Four neighbours and a cubic through them, for left and right side by side: ((a f + b) f + c) f + d.
    private static readonly Vector256<float> A = Vector256.Create(-.5f, -.5f, 1.5f, 1.5f, -1.5f, -1.5f, .5f, .5f);
    private static readonly Vector256<float> B = Vector256.Create(1f, 1f, -2.5f, -2.5f, 2f, 2f, -.5f, -.5f);
    private static readonly Vector256<float> C = Vector256.Create(-.5f, -.5f, 0f, 0f, .5f, .5f, 0f, 0f);
    private static readonly Vector256<float> D = Vector256.Create(0f, 0f, 1f, 1f, 0f, 0f, 0f, 0f);

    public static void Add(ReadOnlySpan<float> source, Span<float> target, float left0, float right0, float left1, float right1)
    {
        var frames = Math.Min(source.Length, target.Length) / 2;
        if (frames == 0) return;
        var (gain, step) = Glide(frames, left0, right0, left1, right1);
        ref var from = ref MemoryMarshal.GetReference(source);
        ref var to = ref MemoryMarshal.GetReference(target);
        var i = 0;
        for (; i + 2 <= frames; i += 2, gain += step)
        {
            var at = (nuint)(i * 2);
            (Vector128.LoadUnsafe(ref from, at) * gain + Vector128.LoadUnsafe(ref to, at)).StoreUnsafe(ref to, at);
        }
        if (i == frames) return;
        target[i * 2] += source[i * 2] * gain[0];
        target[i * 2 + 1] += source[i * 2 + 1] * gain[1];
    }

    /// <summary>Reads at a pitch. The source begins one sample before the position, whose fraction is given.</summary>
    public static void AddPitched(ReadOnlySpan<float> source, uint fraction, long step, Span<float> target,
        float left0, float right0, float left1, float right1)
    {
        var frames = target.Length / 2;
        if (frames == 0) return;
        var (gain, gainStep) = Glide(frames, left0, right0, left1, right1);
        ref var from = ref MemoryMarshal.GetReference(source);
        ref var to = ref MemoryMarshal.GetReference(target);
        long position = fraction;
        var i = 0;
        for (; i + 2 <= frames; i += 2, gain += gainStep)
        {
            var first = At(ref from, position);
            var second = At(ref from, position + step);
            position += 2 * step;
            // Each half holds two of the four neighbours: left, right, left, right.
            var both = Vector128.Create(first.GetLower(), second.GetLower()) + Vector128.Create(first.GetUpper(), second.GetUpper());
            var at = (nuint)(i * 2);
            (both * gain + Vector128.LoadUnsafe(ref to, at)).StoreUnsafe(ref to, at);
        }
        if (i == frames) return;
        var last = At(ref from, position);
        target[i * 2] += (last[0] + last[2]) * gain[0];
        target[i * 2 + 1] += (last[1] + last[3]) * gain[1];
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector128<float> At(ref float from, long position)
    {
        var f = Vector256.Create((uint)position * (1f / 4294967296f));
        var weights = Vector256.FusedMultiplyAdd(Vector256.FusedMultiplyAdd(Vector256.FusedMultiplyAdd(A, f, B), f, C), f, D);
        var four = Vector256.LoadUnsafe(ref from, (nuint)(position >> 32) * 2) * weights;
        return four.GetLower() + four.GetUpper();
    }

    /// <summary>Gains of two neighbouring samples, taken in the middle of each, so that a fade's first and last aren't lost.</summary>
    private static (Vector128<float> Gain, Vector128<float> Step) Glide(int frames, float left0, float right0, float left1, float right1)
    {
        var left = (left1 - left0) / frames;
        var right = (right1 - right0) / frames;
        var gain = Vector128.Create(left0 + left * .5f, right0 + right * .5f, left0 + left * 1.5f, right0 + right * 1.5f);
        return (gain, Vector128.Create(left, right, left, right) * 2);
    }
}
