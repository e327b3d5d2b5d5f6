/*
 * Renders one note from its settings. Steps works out the pitch for every sample, and Oscillators
 * and AddSub both follow that array, so glide and vibrato stay in tune between them. In between,
 * noise, vowel and moving filter change the sound in place where the settings ask for them; the
 * sub is added after the filter and so isn't dulled by it. Shape comes last and puts the envelope
 * over everything. A sound in mono has one array for both sides, so the methods here touch the
 * right side only if it is separate.
 */
namespace Zomvara.Content;

/// <summary>A subtractive synthesiser (oscillators, a moving low-pass, an envelope) for bass, pad, lead, brass and choir.</summary>
public static class WaveVoice
{
    /// <summary>
    /// The filter's cutoff is computed once per block of so many samples, which is 750 times a
    /// second.
    /// </summary>
    private const int SweepBlock = 64;
    /// <summary>
    /// The pitch at which "cut" holds as written; MoveFilter shifts it for other notes.
    /// </summary>
    private const double MiddleC = 261.6;

    private static readonly Dictionary<string, (double Hertz, float Level)[]> vowels = new()
    {
        ["a"] = [(730, 1), (1150, .6f), (2500, .25f)],
        ["o"] = [(460, 1), (820, .5f), (2500, .12f)],
        ["u"] = [(330, 1), (750, .3f), (2300, .08f)],
        ["e"] = [(500, 1), (1750, .5f), (2450, .3f)],
        ["i"] = [(300, 1), (2200, .45f), (2950, .3f)],
    };

    public static StereoSound Play(SoundSettings p, double hertz, double held, double strength, double from, Noise noise)
    {
        // The note goes on for its release after the key is let go: 1 s held and .08 s release
        // make 51840 samples.
        var count = (int)((held + p.Get("r", .08)) * StereoSound.Rate);
        var steps = Steps(p, hertz, from, count);
        var sound = Oscillators(p, steps);
        if (p["noise"] > 0)
            AddNoise(sound, p["noise"], p.Get("noisedecay", 9), noise);
        if (p.Has("vowel"))
            Speak(sound, p);
        if (p["cut"] > 0)
            MoveFilter(sound, p, hertz, strength);
        if (p["sub"] > 0)
            AddSub(sound, steps, p["sub"], p.Get("subratio", .5));
        Shape(sound.Left, p, held);
        if (!sound.IsMono)
            Shape(sound.Right, p, held);
        return sound;
    }

    /// <summary>The part of a period that passes in each sample, with glide, bend and vibrato.</summary>
    private static float[] Steps(SoundSettings p, double hertz, double from, int count)
    {
        var steps = new float[count];
        var still = (float)(hertz / StereoSound.Rate);
        // The distance to the previous pitch in semitones: from 220 to 440 Hz it is -12, and it
        // shrinks towards 0 as the note goes on.
        double glide = from == hertz ? 0 : 12 * Math.Log2(from / hertz);
        double bend = p["bend"];
        // "vib" is in hundredths of a semitone.
        double vibrato = p["vib"] / 100;
        if (glide == 0 && bend == 0 && vibrato == 0)
        {
            Array.Fill(steps, still);
            return steps;
        }
        // After "glide" seconds 1/e of the distance is left, so -12 semitones have become about
        // -4.4.
        var glideFall = StereoSound.Fall(p.Get("glide", 1));
        var bendFall = StereoSound.Fall(p.Get("bendtime", .03));
        var delay = p.Get("vibdelay", .25);
        var turn = Math.Tau * p.Get("vibrate", 5.5) / StereoSound.Rate;
        for (var i = 0; i < count; i++)
        {
            var semitones = glide + bend;
            if (vibrato != 0)
            {
                // The vibrato grows over .3 s once its delay is over: with the default delay it
                // has half its depth at .4 s.
                var depth = Math.Clamp(((double)i / StereoSound.Rate - delay) / .3, 0, 1);
                if (depth > 0)
                    semitones += vibrato * depth * MathF.Sin((float)(turn * i));
            }
            steps[i] = still * MathF.Exp((float)(semitones * (Math.Log(2) / 12)));
            glide *= glideFall;
            bend *= bendFall;
        }
        return steps;
    }

    private static StereoSound Oscillators(SoundSettings p, float[] steps)
    {
        var copies = (int)p.Get("voices", 1);
        var first = Wave.Named(p.Word("wave", "saw"));
        var second = Wave.Named(p.Word("wave2", "saw"));
        var width = (float)p.Get("pw", .5);
        var mix = (float)p["mix2"];
        var ratio = Math.Pow(2, p.Get("tune2", 12) / 12);
        // A single voice is kept in mono. It also has to leave here because the spacing below
        // divides by copies - 1.
        if (copies == 1)
        {
            var mono = new float[steps.Length];
            AddCopy(mono, 1, 0);
            return new StereoSound(mono, mono);
        }
        var sound = new StereoSound(steps.Length);
        var copy = new float[steps.Length];
        for (var i = 0; i < copies; i++)
        {
            // Spaces the copies evenly from -1 to 1: three get -1, 0 and 1. The same number sets
            // detuning, in hundredths of a semitone, and place between the sides.
            var side = 2.0 * i / (copies - 1) - 1;
            // AddCopy adds to what is there, so the last copy must be cleared away first.
            Array.Clear(copy);
            // Different starting phases keep the copies from beginning in step with each other.
            AddCopy(copy, Math.Pow(2, side * p.Get("spread", 10) / 1200), i * .618);
            var pan = .5 + .5 * side * p.Get("width", .8);
            // The squares of the two gains add up to 1 / copies, so neither the place nor the
            // number of voices changes the power much.
            sound.Add(new StereoSound(copy, copy), 0, (float)Math.Sqrt((1 - pan) / copies), (float)Math.Sqrt(pan / copies));
        }
        return sound;

        void AddCopy(float[] to, double detune, double phase)
        {
            Wave.Add(first, to, steps, detune, phase, width, 1);
            if (mix > 0)
                Wave.Add(second, to, steps, detune * ratio, phase * ratio, width, mix);
        }
    }

    private static void AddNoise(StereoSound sound, double level, double decay, Noise noise)
    {
        var fall = StereoSound.Fall(decay);
        for (var i = 0; i < sound.Length; i++)
        {
            var value = (float)level * noise.Next();
            sound.Left[i] += value;
            if (!sound.IsMono)
                sound.Right[i] += value;
            level *= fall;
        }
    }

    /// <summary>Sings a vowel. Until the mouth is open the note is still a "u", which gives it a consonant.</summary>
    private static void Speak(StereoSound sound, SoundSettings p)
    {
        var opening = Math.Min(sound.Length, (int)(p["open"] * StereoSound.Rate));
        // The copy must be taken before Sing changes the sound, because both vowels start from the
        // same wave.
        var closed = sound.Slice(0, opening);
        Sing(sound, vowels[p.Word("vowel")], p);
        if (opening == 0)
            return;
        Sing(closed, vowels["u"], p);
        for (var i = 0; i < opening; i++)
        {
            var open = (float)i / opening;
            sound.Left[i] = open * sound.Left[i] + (1 - open) * closed.Left[i];
            if (!sound.IsMono)
                sound.Right[i] = open * sound.Right[i] + (1 - open) * closed.Right[i];
        }
    }

    /// <summary>
    /// Puts a vowel's bands over the wave. "mouth" says how wide they are (wide ones keep a high tune even), "throat" how much higher than a
    /// man's, "plain" how much of the wave stays as it was. With "even" every vowel and every height is as loud as the wave.
    /// </summary>
    private static void Sing(StereoSound sound, (double Hertz, float Level)[] formants, SoundSettings p)
    {
        // The bands are all cut from this untouched copy; filtering the sound itself would run
        // each band through those before it.
        var dry = sound.Slice(0, sound.Length);
        sound.Scale((float)p.Get("plain", .03));
        foreach (var (middle, level) in formants)
        {
            var hertz = middle * p.Get("throat", 1);
            var band = dry.Slice(0, dry.Length);
            // The second argument is the centre divided by the band's width, which is 90 Hz plus 4
            // % of the centre: 730 / 119.2 is about 6.1. A larger "mouth" makes it smaller and the
            // band wider.
            Biquad.BandPass(hertz, hertz / (90 + hertz * .04) / p.Get("mouth", 1)).Run(band);
            sound.Add(band, 0, 4 * level, 4 * level);
        }
        // One gain, taken from the left side, serves both, so their balance stays. The lower limit
        // avoids a division by zero for silence.
        if (p["even"] > 0)
            sound.Scale(MathF.Sqrt(Power(dry.Left) / Math.Max(Power(sound.Left), 1e-9f)));
    }

    private static float Power(float[] samples)
    {
        float sum = 0;
        foreach (var v in samples)
            sum += v * v;
        return sum;
    }

    private static void MoveFilter(StereoSound sound, SoundSettings p, double hertz, double strength)
    {
        double rise = p["fa"];
        double decay = p.Get("fd", .2);
        // Soft notes open the filter less: "env" of 2 gives 1.4 octaves at strength .5 and the
        // full 2 at strength 1.
        double octaves = p["env"] * (.4 + .6 * strength);
        // With the default "track" a note one octave higher raises the cutoff by half an octave; 0
        // makes it equal for all notes.
        var middle = p["cut"] * Math.Pow(hertz / MiddleC, p.Get("track", .5));
        // The filter's frequency oscillates by "wob" octaves, "wobrate" times a second.
        var wobble = p["wob"] / 2;
        var turn = Math.Tau * p.Get("wobrate", 4);
        // Rounded up, so a last block that isn't full has its cutoff too: 100 samples need two.
        var cut = new double[(sound.Length + SweepBlock - 1) / SweepBlock];
        for (var i = 0; i < cut.Length; i++)
        {
            var t = (double)i * SweepBlock / StereoSound.Rate;
            // Climbs to 1 during the rise, then decays. If the rise is 0 the first case never
            // applies, so there is no division by zero.
            var height = t < rise ? t / rise : Math.Exp(-(t - rise) / decay);
            // The wobble lies between 0 and "wob" octaves, so it only lifts the cutoff, never
            // lowers it.
            cut[i] = middle * Math.Pow(2, octaves * height + wobble * (1 + Math.Cos(turn * t)));
        }
        var poles = (int)p.Get("poles", 2);
        Biquad.Sweep(sound.Left, cut, p.Get("res", .8), poles, SweepBlock);
        if (!sound.IsMono)
            Biquad.Sweep(sound.Right, cut, p.Get("res", .8), poles, SweepBlock);
    }

    private static void AddSub(StereoSound sound, float[] steps, double level, double ratio)
    {
        double phase = 0;
        for (var i = 0; i < steps.Length; i++)
        {
            phase += steps[i];
            // The ratio multiplies the summed phase, so the default .5 sounds an octave below the
            // note and follows its glide.
            var value = (float)(level * Math.Sin(Math.Tau * phase * ratio));
            sound.Left[i] += value;
            if (!sound.IsMono)
                sound.Right[i] += value;
        }
    }

    /// <summary>The envelope: a linear attack, a decay to the sustain level, and a release after the key is let go.</summary>
    private static void Shape(Span<float> samples, SoundSettings p, double held)
    {
        double attack = p.Get("a", .003);
        double rest = p.Get("s", .7);
        double above = 1 - rest;
        var decay = StereoSound.Fall(Math.Max(p.Get("d", .3), 1e-4));
        // A fifth of "r" as time constant lets the level fall to e^-5, below 1 %, by the end that
        // Play has set for the sound.
        var release = StereoSound.Fall(Math.Max(p.Get("r", .08), 1e-3) / 5);
        double letGo = 1;
        int rising = (int)Math.Ceiling(attack * StereoSound.Rate);
        int end = (int)Math.Ceiling(held * StereoSound.Rate);
        for (var i = 0; i < samples.Length; i++)
        {
            double level;
            if (i < rising)
            {
                level = i / (attack * StereoSound.Rate);
            }
            else
            {
                // Starts at 1, where the attack ends, and approaches the sustain level.
                level = rest + above;
                above *= decay;
            }
            // The release is a factor of its own, so a key let go during the attack fades from the
            // level reached, without a jump.
            if (i >= end)
                letGo *= release;
            samples[i] *= (float)(level * letGo);
        }
    }
}
