/*
 * Builds a drum hit by adding up to four parts into one buffer. Play sets the length, skips each
 * part whose level isn't above 0 and hands the buffer to the others, which add to what is there,
 * so their order doesn't matter for the sound. The note moves the tone and the metal, while noise
 * and click stay as they are.
 */
namespace Zomvara.Content;

/// <summary>Synthesises drums from four parts: a falling tone, filtered noise in bursts, a metallic ring and a click.</summary>
public static class DrumVoice
{
    private const double MiddleC = 261.63;

    private static readonly double[] metalRatios = [2, 3, 4.16, 5.43, 6.79, 8.21];

    public static StereoSound Play(SoundSettings p, double hertz, Noise noise)
    {
        var samples = new float[(int)(p.Get("len", .5) * StereoSound.Rate)];
        // 1 at middle C and 2 an octave above, so the written frequencies are those heard at
        // middle C.
        var key = hertz / MiddleC;
        if (p["tone"] > 0)
            AddTone(samples, p, p["tone"] * key);
        if (p["noise"] > 0)
            AddNoise(samples, p, noise);
        if (p["metal"] > 0)
            AddMetal(samples, p, p.Get("mhz", 320) * key);
        if (p["click"] > 0)
            AddClick(samples, p["click"]);
        return new StereoSound(samples, samples);
    }

    private static void AddTone(Span<float> samples, SoundSettings p, double hertz)
    {
        double phase = 0;
        double drop = p["fall"];
        double first = p.Get("tlev", 1);
        double ratio = p["tone2"];
        double second = ratio > 0 ? p.Get("tlev2", .5) : 0;
        double dropFall = StereoSound.Fall(p.Get("falltime", .03));
        double firstFall = StereoSound.Fall(p.Get("tdecay", .15));
        double secondFall = StereoSound.Fall(p.Get("tdecay2", .06));
        for (var i = 0; i < samples.Length; i++)
        {
            // The phase is summed up in turns, because the frequency changes with each sample;
            // multiplying the time by the current frequency would make the wave jump. With a fall
            // of 2, a tone of 50 Hz starts at 150 Hz and sinks towards 50.
            phase += hertz * (1 + drop) / StereoSound.Rate;
            var value = first * Math.Sin(Math.Tau * phase);
            if (second > 0)
                value += second * Math.Sin(Math.Tau * phase * ratio);
            samples[i] += (float)value;
            drop *= dropFall;
            first *= firstFall;
            second *= secondFall;
        }
    }

    private static void AddNoise(Span<float> samples, SoundSettings p, Noise noise)
    {
        var hiss = new float[samples.Length];
        for (var i = 0; i < hiss.Length; i++)
            hiss[i] = noise.Next();
        Biquad.LowPass(p.Get("nlp", 12000)).Run(hiss);
        Biquad.HighPass(p.Get("nhp", 300)).Run(hiss);
        if (p["nbp"] > 0)
        {
            // Filters work in place, so the band needs its own copy to be mixed with the wider
            // hiss.
            var band = hiss.AsSpan().ToArray();
            Biquad.BandPass(p["nbp"], p.Get("nq", 1.5)).Run(band);
            for (var i = 0; i < hiss.Length; i++)
                hiss[i] = hiss[i] * .3f + 2 * band[i];
        }
        var bursts = (int)p.Get("bursts", 1);
        double gap = p.Get("gap", .011);
        double decay = p.Get("ndecay", .1);
        // The lower limit keeps the first sample, where t is 0, from becoming 0 / 0.
        double attack = Math.Max(p["na"], 1e-5);
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (double)i / StereoSound.Rate;
            // Each burst starts again at full level. With 3 bursts and a gap of .011, the first
            // two begin at 0 and .011 seconds and die away quickly; the last begins at .022, takes
            // the decay from the settings and lasts to the end.
            var burst = Math.Min(bursts - 1, (int)(t / gap));
            var level = Math.Exp(-(t - burst * gap) / (burst == bursts - 1 ? decay : .006));
            samples[i] += (float)(p["noise"] * level * Math.Min(1, t / attack) * hiss[i]);
        }
    }

    /// <summary>Six square waves at inharmonic frequencies, high-pass filtered.</summary>
    private static void AddMetal(Span<float> samples, SoundSettings p, double hertz)
    {
        var ring = new float[samples.Length];
        foreach (var ratio in metalRatios)
        {
            var turn = hertz * ratio / StereoSound.Rate;
            // Each wave has a sixth of the level, so the six together stay between -1 and 1 before
            // the filter.
            for (var i = 1; i < ring.Length; i++)
                ring[i] += i * turn % 1 < .5 ? 1f / 6 : -1f / 6;
        }
        var cut = Biquad.HighPass(p.Get("mhp", 7000));
        cut.Run(ring);
        // The second run makes the cut twice as steep.
        cut.Run(ring);
        double level = p["metal"];
        double fall = StereoSound.Fall(p.Get("mdecay", .05));
        for (var i = 0; i < ring.Length; i++)
        {
            samples[i] += (float)level * ring[i];
            level *= fall;
        }
    }

    private static void AddClick(Span<float> samples, double level)
    {
        const double seconds = .0007;
        // Stops after 20 time constants, or 14 milliseconds, when the level is down to about 2e-9.
        // The sine starts at a phase of 1, so the click begins with a jump.
        for (var i = 0; i < Math.Min(samples.Length, 20 * seconds * StereoSound.Rate); i++)
        {
            var t = (double)i / StereoSound.Rate;
            samples[i] += (float)(level * Math.Exp(-t / seconds) * Math.Sin(Math.Tau * 2500 * t + 1));
        }
    }
}
