/*
 * Builds the finished audio of one short effect. Play renders each part as a synthesized note or a
 * recording, lines the parts up so that a recording's beat, not its first sample, falls on the
 * part's start, and sums them. Colour filters that mix and adds reverb, Close folds a loop onto
 * itself, and then the loudness is set and the peaks are limited. Only a sound that does not loop
 * goes on to Trim, which cuts its ends and moves the beat along with them.
 */
namespace Zomvara.Content;

/// <summary>Plays a short sound into memory and brings it to its loudness.</summary>
public static class EffectPlayer
{
    private const double DefaultLevel = -16;
    private const double Top = -1.2;
    private const double RoomSeconds = .7;
    private const double RoomTail = .6;
    private const float Audible = 3e-4f;
    private const float TailShare = .002f;
    private const float OnsetShare = .012f;
    private const int LimiterWindow = 49;
    private const int EndFade = 480;
    private const int Rise = 24;

    /// <param name="record">Loads a recording, raised by so many half tones; answers the sample that lies on its beat.</param>
    /// <returns>The sound, and the sample of it that lies on the beat.</returns>
    public static (StereoSound Sound, int Beat) Play(Effect effect, Func<string, double, (StereoSound Sound, int Beat)> record)
    {
        var settings = effect.Settings;
        var player = new NotePlayer();
        var played = new List<(int Start, StereoSound Sound, float Left, float Right)>();
        foreach (var part in effect.Parts)
        {
            var pan = (float)part.Voice["pan"];
            var start = (int)(part.Start * StereoSound.Rate);
            var strength = 1f;
            StereoSound sound;
            if (part.Recording == "")
            {
                sound = player.Play(part.Voice, part.Seed, part.Midi, part.Seconds, part.Strength);
            }
            else
            {
                (sound, var vowel) = record(part.Recording, part.Voice["shift"]);
                // A recording is moved back by its own beat: with the beat at sample 4800 and a
                // part start of 0, it begins at -4800. Its strength is applied in the mix, whereas
                // NotePlayer has already scaled a synthesized note by it.
                start -= vowel;
                strength = (float)part.Strength;
            }
            // Pan turns down just the far side: .5 gives left .5 and right 1.
            played.Add((start, sound, strength * Math.Min(1, 1 - pan), strength * Math.Min(1, 1 + pan)));
        }
        if (played.Count == 0)
            return (Silence(settings["silence"]), 0);

        // The mix has no samples below 0, so all parts shift by the earliest negative start: -4800
        // makes beat 4800.
        var beat = Math.Max(0, -played.Min(p => p.Start));
        var length = beat + played.Max(p => p.Start + p.Sound.Length) + (settings["room"] > 0 ? (int)(RoomTail * StereoSound.Rate) : 0);
        var mix = new StereoSound(length);
        foreach (var p in played)
            mix.Add(p.Sound, beat + p.Start, p.Left, p.Right);
        Colour(mix, settings);
        // Folding comes before the loudness is measured, since the overlapping tail changes the
        // level.
        if (settings["loop"] > 0)
            mix = Close(mix, (int)(settings["loop"] * StereoSound.Rate));

        mix.Scale(StereoSound.Gain(settings.Get("level", DefaultLevel) - Loudness.Loudest(mix)));
        Limiter.Run(mix, Top, LimiterWindow);
        return settings["loop"] > 0 ? (mix, 0) : Trim(mix, beat, settings["longest"]);
    }

    private static void Colour(StereoSound mix, SoundSettings settings)
    {
        if (settings["hp"] > 0)
            Biquad.HighPass(settings["hp"]).Run(mix);
        if (settings["lp"] > 0)
            Biquad.LowPass(settings["lp"]).Run(mix);
        if (settings["room"] > 0)
        {
            var share = (float)settings["room"];
            var room = mix.Slice(0, mix.Length);
            Reverb.Run(room, settings.Get("size", RoomSeconds));
            mix.Add(room, 0, share, share);
        }
    }

    /// <summary>Mixes what rings on after the end of a loop into its beginning.</summary>
    private static StereoSound Close(StereoSound sound, int length)
    {
        var loop = new StereoSound(length);
        // With a loop of 2 s and a mix of 4.6 s, seconds 2 to 4 and 4 to 4.6 are both added from
        // sample 0.
        for (var start = 0; start < sound.Length; start += length)
            loop.Add(sound.Slice(start, Math.Min(length, sound.Length - start)), 0);
        return loop;
    }

    /// <summary>Cuts inaudible samples from the end, and from the start if the sound begins before its beat.</summary>
    private static (StereoSound, int) Trim(StereoSound sound, int beat, double longest)
    {
        var peak = sound.Peak();
        var first = First(sound, OnsetShare * peak);
        // The start never passes the beat, so the returned beat cannot be negative. With the beat
        // at 4800 and the onset at 1000, start is 976 and the beat moves to 3824.
        var start = Math.Min(beat, Math.Max(0, first - Rise));
        // At a peak of .1 the share would be .0002, so the fixed 3e-4 applies. Adding 1 makes the
        // end exclusive.
        var end = Last(sound, Math.Max(Audible, TailShare * peak)) + 1;
        if (longest > 0)
            end = Math.Min(end, beat + (int)(longest * StereoSound.Rate));
        var trimmed = sound.Slice(start, Math.Max(1, end - start));
        if (start > 0)
            for (var i = 0; i < Rise; i++)
            {
                trimmed.Left[i] *= (float)i / Rise;
                trimmed.Right[i] *= (float)i / Rise;
            }
        trimmed.FadeOut(longest > 0 ? EndFade * 2 : EndFade);
        // Equal channels are merged only after the fade-in, which would hit a shared array twice.
        if (trimmed.Left.AsSpan().SequenceEqual(trimmed.Right))
            trimmed = trimmed with { Right = trimmed.Left };
        return (trimmed, beat - start);
    }

    private static int First(StereoSound sound, float above)
    {
        var i = 0;
        while (i < sound.Length - 1 && Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])) < above)
            i++;
        return i;
    }

    private static int Last(StereoSound sound, float above)
    {
        var i = sound.Length - 1;
        while (i > 0 && Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])) < above)
            i--;
        return i;
    }

    private static StereoSound Silence(double seconds)
    {
        var nothing = new float[Math.Max(1, (int)(seconds * StereoSound.Rate))];
        return new StereoSound(nothing, nothing);
    }
}
