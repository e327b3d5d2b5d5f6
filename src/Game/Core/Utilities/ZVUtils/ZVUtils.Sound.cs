namespace Zomvara;

// Sounds: the mixer by name, pitches, the sounds of a character, sides for two players, kinds of files.
public static partial class ZVUtils
{
    private const string SoundPrefix = "snd";
    private const string SpeechSounds = "Sfx/SpeechTickers/sndSpeech";

    /// <summary>Null and a warning for a name that the mixer lacks.</summary>
    public static AudioGroup? GetMixerGroup(string path) => AudioManager.Instance?.GetMixerGroup(path);

    public static void SetMixerParameter(string parameter, float value)
    {
        if (AudioManager.Instance?.Mixer.SetFloat(parameter, value) == false)
            Log.Warning($"Audio Parameter not found: ${parameter}!");
    }

    /// <summary>Sets a volume from the position of a volume control: 0 is silence, 1 leaves the sound as mixed.</summary>
    public static void SetMixerVolume(string parameter, float linear) => SetMixerParameter(parameter, VolumeToDecibels(linear));

    public static float GetMixerParameter(string parameter) =>
        AudioManager.Instance?.Mixer.GetFloat(parameter, out var value) == true ? value : 0;

    public static float PitchPercentToSemitones(float factor) => 12 * MathF.Log2(factor);

    public static float PitchSemitonesToPercent(float semitones) => (float)Math.Pow(2, semitones / 12.0);

    /// <summary>The beat sound that a new row of this character gets.</summary>
    public static string GetDefaultPulseSoundForCharacter(Character character, bool removePrefix = false)
    {
        var sound = GC.defaultCharacterPulseSounds.GetValueOrDefault(character, GC.ShakerSound);
        return removePrefix ? sound[SoundPrefix.Length..] : sound;
    }

    /// <summary>The sound of a character's voice while its text is typed. An expression may have a voice of its own.</summary>
    public static AudioClip? GetSpeechTickerSoundForCharacter(Character? character = null, string? expression = null)
    {
        if (AudioManager.Instance is not { } manager)
            return null;
        if (character is not { } who || !GC.defaultCharacterSpeechSounds.TryGetValue(who, out var voice))
            voice = "Generic";
        // Only some expressions have a voice of their own.
        else if (expression is not null && SoundLibrary.Has($"{SpeechSounds}{voice}_{expression}"))
            voice += "_" + expression;
        return manager.FindOrLoadAudioClip(SpeechSounds + voice);
    }

    /// <summary>Seconds from the start of a game sound to its beat.</summary>
    public static float GetOffsetForSoundType(GameSoundType type, float pitch = 1)
    {
        var name = ZVGameSounds.Get(type).filename;
        var offsets = scrConductor.instance.externalSoundData;
        return (offsets.TryGetValue(name, out var own) ? own : scrConductor.songOffsets.Get(name)).offset / pitch;
    }

    /// <summary>With two players, moves a player's sounds to that player's side.</summary>
    public static float OverridePanFor2P(ZVPlayer player, float pan)
    {
        if (!GC.twoPlayerMode)
            return pan;
        var side = player switch
        {
            ZVPlayer.P1 => GC.PanP1,
            ZVPlayer.P2 => GC.PanP2,
            _ => 0,
        };
        if (pan == 0)
            return side;
        return side < 0 ? -MathF.Abs(pan) : MathF.Abs(pan);
    }

    public static float OverridePanFor2P(Row row, float pan) => OverridePanFor2P(row.GetPlayerWeAreGoingToChangeInto(), pan);

    public static bool IsActuallyPlayingNotJustScheduled(AudioSource source) => source.time > 0 && source.isPlaying;

    public static AudioType GetAudioType(string extension) =>
        extension.ToLowerInvariant().Replace(".", "") switch
        {
            GC.OggVorbisFileExtension => AudioType.OggVorbis,
            GC.WavFileExtension => AudioType.WAV,
            GC.AifFileExtension or GC.AiffFileExtension => AudioType.AIFF,
            GC.MP3FileExtension => AudioType.MPEG,
            _ => AudioType.Unknown,
        };

    /// <summary>Whether the text after the last dot is an extension of a sound file.</summary>
    public static bool HasAudioFileExtension(string file) => HasExtension(file, GC.SupportedAudioFilesSet);

    public static string ToMilliseconds(float seconds) => (int)MathF.Round(seconds * 1000) + ZVString.Get("editor.unit.ms");

    public static string ToMilliseconds(double seconds) => ToMilliseconds((float)seconds);

    /// <summary>
    /// Converts the position of a volume control. Even steps of the control are even steps in decibels, and 0 is silence.
    /// </summary>
    private static float VolumeToDecibels(float linear) =>
        linear switch
        {
            > 1 => (linear - 1) * 10,
            > 0 => (linear - 1) * 20,
            _ => AudioMixer.SilentDecibels,
        };
}
