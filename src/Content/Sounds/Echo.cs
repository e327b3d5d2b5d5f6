namespace Zomvara.Content;

/// <summary>Left and right answer each other; every repeat is darker.</summary>
public static class Echo
{
    private const float Feedback = .38f;
    private const double Darkness = 3200, LowCut = 250;

    public static StereoSound Of(StereoSound sound, int delay)
    {
        var far = new StereoSound(sound.Length);
        for (var i = 0; i < sound.Length; i++) far.Left[i] = (sound.Left[i] + sound.Right[i]) / 2;
        var filter = Biquad.LowPass(Darkness);
        Biquad.Memory left = default, right = default;
        var (nextLeft, nextRight) = (new float[delay], new float[delay]);
        for (var start = 0; start < sound.Length; start += delay)
        {
            var count = Math.Min(delay, sound.Length - start);
            var l = far.Left.AsSpan(start, count);
            var r = far.Right.AsSpan(start, count);
            for (var i = 0; i < count; i++)
            {
                var dry = l[i];
                (l[i], r[i]) = (nextLeft[i], nextRight[i]);
                nextLeft[i] = r[i] * Feedback + dry;
                nextRight[i] = l[i] * Feedback;
            }
            filter.Run(nextLeft, ref left);
            filter.Run(nextRight, ref right);
        }
        Biquad.HighPass(LowCut).Run(far);
        return far;
    }
}
