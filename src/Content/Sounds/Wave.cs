/*
 * Adds one oscillator's wave to a buffer. Named turns a word from the settings into a Form, and
 * Add advances a phase between 0 and 1 by the step of each sample, so the pitch may change at any
 * time. Saw and pulse are corrected near their jumps by Corner.
 */
namespace Zomvara.Content;

/// <summary>The wave forms of the oscillators. Jumps are smoothed over two samples, which avoids aliasing.</summary>
public static class Wave
{
    public enum Form
    {
        Saw,
        Pulse,
        Triangle,
        Sine,
    }

    public static Form Named(string name) =>
        name switch
        {
            "saw" => Form.Saw,
            "pulse" => Form.Pulse,
            "tri" => Form.Triangle,
            "sine" => Form.Sine,
            _ => throw new FormatException($"a wave is saw, pulse, tri or sine, not \"{name}\""),
        };

    /// <param name="steps">The part of a period that passes in each sample. It is multiplied by the ratio.</param>
    public static void Add(Form form, Span<float> to, ReadOnlySpan<float> steps, double ratio, double phase, float width, float level)
    {
        var speed = (float)ratio;
        phase -= Math.Floor(phase);
        for (var i = 0; i < to.Length; i++)
        {
            var step = steps[i] * speed;
            phase += step;
            if (phase >= 1)
                phase -= Math.Floor(phase);
            var t = (float)phase;
            var value = form switch
            {
                Form.Saw => 2 * t - 1 - Corner(t, step),
                Form.Pulse => Pulse(t, step, width),
                Form.Triangle => Triangle(t),
                _ => MathF.Sin(MathF.Tau * t),
            };
            to[i] += value * level;
        }
    }

    /// <summary>
    /// The last terms remove the constant part: at width .25 the bare pulse averages -.5, and 1 - 2
    /// * .25 adds .5.
    /// </summary>
    private static float Pulse(float t, float step, float width)
    {
        var second = t - width;
        if (second < 0)
            second += 1;
        return (t < width ? 1 : -1) + Corner(t, step) - Corner(second, step) + 1 - 2 * width;
    }

    /// <summary>
    /// The shift by a quarter makes it start at 0 and rise, like the sine: t = .25 gives 1.
    /// </summary>
    private static float Triangle(float t)
    {
        var u = t + 0.25f;
        if (u >= 1)
            u -= 1;
        return 1 - 4 * Math.Abs(u - 0.5f);
    }

    /// <summary>
    /// Nearly 1 just before a jump and -1 just after it, falling to 0 one step away. Subtracted
    /// from a saw, it brings both ends of the jump to 0.
    /// </summary>
    private static float Corner(float t, float step)
    {
        if (t < step)
        {
            var u = t / step;
            return u + u - u * u - 1;
        }
        if (t > 1 - step)
        {
            var u = (t - 1) / step;
            return u * u + u + u + 1;
        }
        return 0;
    }
}
