/*
 * Works through the sound in blocks as long as the delay: each block plays what the one before it
 * left in two buffers, and fills them again for the next. The delay must be above 0, or the loop
 * wouldn't advance.
 */
namespace Zomvara.Content;

/// <summary>A ping-pong delay between left and right. Each repeat has less treble.</summary>
public static class Echo
{
    private const float Feedback = .38f;
    private const double Darkness = 3200;
    private const double LowCut = 250;

    /// <summary>Replaces the sound by its echoes, without the dry sound.</summary>
    public static void Run(StereoSound sound, int delay)
    {
        var filter = Biquad.LowPass(Darkness);
        var left = new Biquad.Memory();
        var right = new Biquad.Memory();
        var nextLeft = new float[delay];
        var nextRight = new float[delay];
        for (var start = 0; start < sound.Length; start += delay)
        {
            var count = Math.Min(delay, sound.Length - start);
            var l = sound.Left.AsSpan(start, count);
            var r = sound.Right.AsSpan(start, count);
            for (var i = 0; i < count; i++)
            {
                // Must be read before both sides are overwritten. Apart from the filters, a click
                // returns on the left after one delay at full level, on the right after two at .38
                // and on the left after three at .144.
                var dry = (l[i] + r[i]) / 2;
                l[i] = nextLeft[i];
                r[i] = nextRight[i];
                nextLeft[i] = r[i] * Feedback + dry;
                nextRight[i] = l[i] * Feedback;
            }
            // The memories carry over from block to block, so the filter runs on without a seam.
            filter.Run(nextLeft, nextRight, ref left, ref right);
        }
        Biquad.HighPass(LowCut).Run(sound);
    }
}
