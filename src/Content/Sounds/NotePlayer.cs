namespace Zomvara.Content;

/// <summary>Turns one note of an instrument into samples; the same note is made only once.</summary>
public sealed class NotePlayer
{
    private const double SilentTail = 0.004;

    private readonly record struct Key(SoundSettings Voice, int Midi, double Seconds, double Strength, int From);

    private readonly Dictionary<Key, StereoSound> made = [];

    /// <param name="seconds">How long the key is held. Drums have a length of their own.</param>
    /// <param name="from">The note before, when this one glides out of it; else 0.</param>
    /// <param name="seed">The seed of the note's noise.</param>
    public StereoSound Play(SoundSettings voice, string seed, int midi, double seconds, double strength, int from = 0)
    {
        var kind = voice.Word("kind");
        seconds = kind == "drum" ? 0 : Math.Round(seconds, 4);
        var key = new Key(voice, midi, seconds, Math.Round(strength, 2), voice["glide"] == 0 ? 0 : from);
        if (made.TryGetValue(key, out var sound))
            return sound;

        var shift = voice["shift"];
        var hertz = Pitch.Hertz(midi + shift);
        var noise = new Noise(seed + midi);
        sound = kind switch
        {
            "wave" => WaveVoice.Play(voice, hertz, seconds, strength, key.From == 0 ? hertz : Pitch.Hertz(from + shift), noise),
            "part" => PartialsVoice.Play(voice, hertz, seconds, strength, noise),
            "drum" => DrumVoice.Play(voice, hertz, noise),
            _ => throw new FormatException($"an instrument's kind is wave, part or drum, not \"{kind}\""),
        };
        Finish(sound, voice);
        sound.Scale((float)Math.Pow(strength, 1.3) * StereoSound.Gain(voice["gain"]));
        made.Add(key, sound);
        return sound;
    }

    private static void Finish(StereoSound sound, SoundSettings voice)
    {
        if (voice["hp"] > 0)
            Biquad.HighPass(voice["hp"]).Run(sound);
        if (voice["lp"] > 0)
            Biquad.LowPass(voice["lp"]).Run(sound);
        if (voice["drive"] > 0)
        {
            var drive = (float)voice["drive"];
            Saturation.Run(sound.Left, drive, 1 / MathF.Tanh(drive));
            if (!sound.IsMono)
                Saturation.Run(sound.Right, drive, 1 / MathF.Tanh(drive));
            Biquad.HighPass(22).Run(sound);
        }
        sound.FadeOut((int)(SilentTail * StereoSound.Rate));
    }
}
