namespace Zomvara.Engine;

/// <summary>A second-order filter for one channel, with the usual coefficients for audio filters.</summary>
internal struct Biquad
{
    // The state is set to 0 below this value, because processors calculate very slowly with such small numbers.
    private const float Silence = 1e-15f;

    private float b0;
    private float b1;
    private float b2;
    private float a1;
    private float a2;
    private float z1;
    private float z2;
    private float hertzSet;

    public void Set(bool high, float hertz, float q)
    {
        if (hertz == hertzSet)
            return;
        hertzSet = hertz;
        Set(hertz, q, high ? 1 : -1);
    }

    public float Next(float x)
    {
        var y = b0 * x + z1;
        z1 = b1 * x - a1 * y + z2;
        z2 = b2 * x - a2 * y;
        return y;
    }

    public void Settle()
    {
        if (MathF.Abs(z1) < Silence)
            z1 = 0;
        if (MathF.Abs(z2) < Silence)
            z2 = 0;
    }

    private void Set(float hertz, float q, float sign)
    {
        var w = 2 * MathF.PI * Math.Clamp(hertz, 10, Audio.SampleRate * 0.49f) / Audio.SampleRate;
        var (sin, cos) = MathF.SinCos(w);
        var alpha = sin / (2 * Math.Max(q, 0.1f));
        var a0 = 1 + alpha;
        b0 = b2 = (1 + sign * cos) / 2 / a0;
        b1 = -sign * (1 + sign * cos) / a0;
        a1 = -2 * cos / a0;
        a2 = (1 - alpha) / a0;
    }
}
