/*
 * Synthesizes a note as a sum of decaying sines. Play works out the decay and the length, takes
 * the partials from Listed if the voice spells them out or else from String, and lets AddSine add
 * each one to a shared buffer. AddKnock may put a short burst of noise on the beginning, and Shape
 * comes last, so that attack, tremolo and release act on everything. Both channels of the result
 * are the same array.
 */
using System.Globalization;
using System.Runtime.Intrinsics;

namespace Zomvara.Content;

/// <summary>Additive synthesis from decaying partials, for mallets, bells, plucked strings, piano and organ.</summary>
public static class PartialsVoice
{
    private const double MiddleC = 261.6;
    private const double Highest = 17000;
    private const double KnockSeconds = .03;
    private const double LongestRing = 12;

    private readonly record struct Partial(double Ratio, double Level, double Decay);

    public static StereoSound Play(SoundSettings p, double hertz, double held, double strength, Noise noise)
    {
        var rings = p["ring"] > 0;
        // Higher notes die away sooner: with the default keydecay of .5, an octave above middle C
        // has about .71 of the decay.
        var decay = p.Get("decay", 1) * Math.Pow(MiddleC / hertz, p.Get("keydecay", .5));
        var release = p.Get("r", .1);
        // After seven decays a sine is below a thousandth of its level, so longer buffers would
        // hold near silence. A voice that rings ignores how long the key is held.
        var samples = new float[(int)(Math.Min(decay * 7, rings ? LongestRing : held + release) * StereoSound.Rate)];
        foreach (var partial in p.Has("partials") ? Listed(p.Word("partials")) : String(p, strength))
        {
            if (partial.Ratio * hertz >= Highest)
                continue;
            var fade = decay * partial.Decay;
            // Partials that fade quickly stop after eight of their own decays, at about .0003,
            // which saves work.
            var count = Math.Min(samples.Length, (int)(fade * 8 * StereoSound.Rate) + 1);
            AddSine(samples.AsSpan(0, count), partial.Ratio * hertz, partial.Level, fade);
        }
        if (p["knock"] > 0)
            AddKnock(samples, p["knock"], p.Get("knockhz", 1800), noise);
        Shape(samples, p, held, rings ? 0 : release);
        return new StereoSound(samples, samples);
    }

    /// <summary>"ratio:level:decay,..."</summary>
    private static IEnumerable<Partial> Listed(string text)
    {
        foreach (var row in text.Split(','))
        {
            var part = row.Split(':');
            yield return new Partial(Number(part[0]), Number(part[1]), Number(part[2]));
        }
        // The invariant culture keeps "." the decimal point on any machine.
        static double Number(string s) => double.Parse(s, CultureInfo.InvariantCulture);
    }

    /// <summary>The harmonics of a string. Their levels follow from where it is plucked, their frequencies from its stiffness.</summary>
    private static IEnumerable<Partial> String(SoundSettings p, double strength)
    {
        for (var k = 1; k <= (int)p.Get("harm", 24); k++)
        {
            // Softer notes lose their upper harmonics: by default the slope is 1 at full strength
            // and 1.3 at half.
            var slope = p.Get("slope", 1) + p.Get("soft", .6) * (1 - strength);
            // Harmonics with a node at the plucking point vanish: a pick of .25 silences the 4th
            // and the 8th.
            var level = Math.Pow(k, -slope) * Math.Abs(Math.Sin(Math.PI * k * p.Get("pick", .23)));
            yield return new Partial(k * Math.Sqrt(1 + p["stiff"] * k * k), level, 1 / (1 + p.Get("damp", .15) * (k - 1)));
        }
    }

    /// <summary>
    /// Adds a decaying sine. Each sample is computed from those four and eight samples earlier, which is quicker than calling a sine
    /// function.
    /// </summary>
    private static void AddSine(Span<float> to, double hertz, double level, double fade)
    {
        var turn = Math.Tau * hertz / StereoSound.Rate;
        var fall = 1 / (fade * StereoSound.Rate);
        // The curve is extended to four samples before the start, because the recurrence needs two
        // earlier groups.
        var before = Vector256.Create(Value(-4), Value(-3), Value(-2), Value(-1));
        var now = Vector256.Create(Value(0), Value(1), Value(2), Value(3));
        var grow = Vector256.Create(2 * Math.Exp(-4 * fall) * Math.Cos(4 * turn));
        var shrink = Vector256.Create(Math.Exp(-8 * fall));
        var i = 0;
        for (; i + 4 <= to.Length; i += 4)
        {
            to[i] += (float)now[0];
            to[i + 1] += (float)now[1];
            to[i + 2] += (float)now[2];
            to[i + 3] += (float)now[3];
            (before, now) = (now, grow * now - shrink * before);
        }
        // Here now already holds the next group. For 10 samples, two rounds fill 0 to 7 and lanes
        // 0 and 1 fill 8 and 9.
        for (var lane = 0; i < to.Length; i++, lane++)
            to[i] += (float)now[lane];

        double Value(int n) => level * Math.Exp(-n * fall) * Math.Sin(n * turn);
    }

    private static void AddKnock(Span<float> samples, double level, double hertz, Noise noise)
    {
        var knock = new float[Math.Min(samples.Length, (int)(KnockSeconds * StereoSound.Rate))];
        for (var i = 0; i < knock.Length; i++)
            knock[i] = noise.Next();
        Biquad.BandPass(hertz, 1).Run(knock);
        // The burst falls by e every 5 ms, so it is down to about .0025 when its 30 ms end.
        for (var i = 0; i < knock.Length; i++)
            samples[i] += (float)(level * knock[i] * Math.Exp(-i / (.005 * StereoSound.Rate)));
    }

    private static void Shape(Span<float> samples, SoundSettings p, double held, double release)
    {
        double tremolo = p["trem"];
        double turn = Math.Tau * p.Get("tremrate", 5) / StereoSound.Rate;
        double attack = p["a"] * StereoSound.Rate;
        for (var i = 0; i < samples.Length; i++)
        {
            // With an attack of 0 the comparison fails from the first sample, so nothing is
            // divided by 0.
            var level = i < attack ? i / attack : 1;
            if (tremolo > 0)
                level *= 1 - tremolo * (.5 - .5 * MathF.Cos((float)(turn * i)));
            var over = (double)i / StereoSound.Rate - held;
            // At the end of the release the level is down to e^-5, about .007. A ringing voice
            // passes 0 and skips this.
            if (release > 0 && over > 0)
                level *= Math.Exp(-5 * over / release);
            samples[i] *= (float)level;
        }
    }
}
