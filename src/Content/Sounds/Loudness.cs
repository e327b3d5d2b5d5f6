/*
 * Measures loudness by running samples through two filters, summing their power in blocks of 0.1 s
 * and averaging overlapping windows of four blocks, with quiet windows left out. Add may be called
 * with pieces of any length, because the filter memories, the open block and its fill level live
 * in the instance. Value works on a copy of the powers, so measuring can go on after it is read.
 */
namespace Zomvara.Content;

/// <summary>Measures loudness in LUFS. Samples can be added piece by piece.</summary>
public sealed class Loudness
{
    private const int Block = 4800;
    private const double Silence = -99;
    private const double Gate = -70;

    /// <summary>
    /// Both filters are shared and hold fixed coefficients for 48000 samples a second, the rate at
    /// which Block is 0.1 s. What changes is kept in the four memories, one per filter and channel.
    /// </summary>
    private static readonly Biquad head = new(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, .73248077421585);
    private static readonly Biquad low = new(1, -2, 1, -1.99004745483398, .99007225036621);

    /// <summary>The power of each 0.1 s.</summary>
    private readonly List<double> powers = [0];

    private readonly float[] left = new float[Block];
    private readonly float[] right = new float[Block];
    private Biquad.Memory leftHead;
    private Biquad.Memory rightHead;
    private Biquad.Memory leftLow;
    private Biquad.Memory rightLow;

    /// <summary>How many samples of the last block were heard.</summary>
    private int heard;

    public static double Of(StereoSound sound)
    {
        var meter = new Loudness();
        meter.Add(sound.Left, sound.Right);
        return meter.Value;
    }

    /// <summary>The loudest 0.4 s of a short sound.</summary>
    public static double Loudest(StereoSound sound)
    {
        const int window = 4 * Block;
        if (sound.Length <= window)
        {
            // Value merges the last two blocks, so five blocks leave four, exactly one window.
            var longer = new StereoSound(5 * Block);
            longer.Add(sound, 0);
            return Of(longer);
        }
        var top = Silence;
        for (var start = 0; start < sound.Length - window; start += Block)
            top = Math.Max(top, Of(sound.Slice(start, window)));
        return top;
    }

    public void Add(ReadOnlySpan<float> newLeft, ReadOnlySpan<float> newRight)
    {
        while (newLeft.Length > 0)
        {
            if (heard == Block)
            {
                // A block is opened only when more samples arrive, so a full last block leaves no
                // empty one behind it.
                powers.Add(0);
                heard = 0;
            }
            var count = Math.Min(Block - heard, newLeft.Length);
            var l = left.AsSpan(0, count);
            var r = right.AsSpan(0, count);
            // Filtering happens in these buffers, so the caller's samples stay as they are.
            newLeft[..count].CopyTo(l);
            newRight[..count].CopyTo(r);
            head.Run(l, r, ref leftHead, ref rightHead);
            low.Run(l, r, ref leftLow, ref rightLow);
            double sum = 0;
            for (var i = 0; i < count; i++)
                sum += l[i] * l[i] + r[i] * r[i];
            powers[^1] += sum / Block;
            heard += count;
            newLeft = newLeft[count..];
            newRight = newRight[count..];
        }
    }

    /// <summary>The loudness of all samples so far.</summary>
    public double Value
    {
        get
        {
            var blocks = powers.ToArray();
            // The last block may not be full, so its power is added to the block before it.
            if (blocks.Length > 1)
            {
                blocks[^2] += blocks[^1];
                blocks = blocks[..^1];
            }
            double[] windows =
                blocks.Length < 4
                    ? [blocks.Average()]
                    :
                    [
                        .. Enumerable
                            .Range(0, blocks.Length - 3)
                            .Select(i => (blocks[i] + blocks[i + 1] + blocks[i + 2] + blocks[i + 3]) / 4),
                    ];
            var audible = windows.Where(p => Decibels(p) > Gate).ToArray();
            if (audible.Length == 0)
                return Silence;
            // The second gate lies 10 dB below the mean of the audible windows. With half of them
            // at -14 and half at -40, the mean is about -17 and the floor -27, so only the loud
            // half counts. The loudest window always passes, so the average below is never empty.
            var floor = Decibels(audible.Average()) - 10;
            return Decibels(audible.Where(p => Decibels(p) > floor).Average());
        }
    }

    /// <summary>
    /// The small addend keeps the logarithm finite: a power of 0 gives about -120.7, well below
    /// Gate.
    /// </summary>
    private static double Decibels(double power) => -.691 + 10 * Math.Log10(power + 1e-12);
}
