using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Content;

/// <summary>Samples at 48 kHz. Both sides of a sound in mono are the same array.</summary>
public readonly record struct StereoSound(float[] Left, float[] Right)
{
    public const int Rate = 48000;

    public StereoSound(int length)
        : this(new float[length], new float[length]) { }

    public int Length => Left.Length;
    public bool IsMono => ReferenceEquals(Left, Right);

    /// <summary>Adds another sound from a sample on; what goes beyond the end is dropped.</summary>
    public void Add(StereoSound other, int at, float left = 1, float right = 1)
    {
        var count = Math.Min(other.Length, Length - at);
        if (count <= 0)
            return;
        AddScaled(other.Left.AsSpan(0, count), Left.AsSpan(at, count), left);
        if (!IsMono)
            AddScaled(other.Right.AsSpan(0, count), Right.AsSpan(at, count), right);
    }

    public void Scale(float gain)
    {
        Scale(Left, gain);
        if (!IsMono)
            Scale(Right, gain);
    }

    public StereoSound Slice(int start, int length)
    {
        var left = Left.AsSpan(start, length).ToArray();
        return new(left, IsMono ? left : Right.AsSpan(start, length).ToArray());
    }

    /// <summary>Fades out the last samples, so that the end doesn't click.</summary>
    public void FadeOut(int samples, double power = 1)
    {
        var count = Math.Min(samples, Length);
        for (var i = 0; i < count; i++)
        {
            var gain = (float)Math.Pow(count == 1 ? 0 : 1 - (double)i / (count - 1), power);
            Left[Length - count + i] *= gain;
            if (!IsMono)
                Right[Length - count + i] *= gain;
        }
    }

    public float Peak()
    {
        var top = 0f;
        foreach (var v in Left)
            top = Math.Max(top, Math.Abs(v));
        if (!IsMono)
            foreach (var v in Right)
                top = Math.Max(top, Math.Abs(v));
        return top;
    }

    public static float Gain(double decibels) => (float)Math.Pow(10, decibels / 20);

    /// <summary>The factor of one sample that makes a level fall to 1/e in so many seconds.</summary>
    public static double Fall(double seconds) => Math.Exp(-1 / (seconds * Rate));

    public static void AddScaled(ReadOnlySpan<float> from, Span<float> to, float gain)
    {
        var wideFrom = MemoryMarshal.Cast<float, Vector<float>>(from);
        var wideTo = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (var i = 0; i < wideTo.Length; i++)
            wideTo[i] += wideFrom[i] * gain;
        for (var i = wideTo.Length * Vector<float>.Count; i < to.Length; i++)
            to[i] += from[i] * gain;
    }

    private static void Scale(Span<float> samples, float gain)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] *= gain;
    }
}
