using Zomvara.Engine;

namespace Zomvara;

/// <summary>Sounds: the mixer by name, sides for two players, where a sound's beat lies.</summary>
public static partial class ZVUtils
{
    public static AudioGroup? GetMixerGroup(string path) => Audio.Mixer.Find(path);

    public static float GetOffsetForSoundType(GameSoundType type, float pitch = 1)
    {
        var name = ZVGameSounds.Get(type).filename;
        var offsets = scrConductor.instance.externalSoundData;
        return (offsets.TryGetValue(name, out var own) ? own : scrConductor.songOffsets.Get(name)).offset / pitch;
    }

    /// <summary>With two players, each hears the own sounds on the own side.</summary>
    public static float OverridePanFor2P(ZVPlayer player, float pan)
    {
        if (!GC.twoPlayerMode) return pan;
        var side = player switch { ZVPlayer.P1 => GC.PanP1, ZVPlayer.P2 => GC.PanP2, _ => 0 };
        return pan == 0 ? side : side < 0 ? -MathF.Abs(pan) : MathF.Abs(pan);
    }

    public static float OverridePanFor2P(Row row, float pan) => OverridePanFor2P(row.GetPlayerWeAreGoingToChangeInto(), pan);

    public static bool IsActuallyPlayingNotJustScheduled(AudioSource source) => source.time > 0 && source.isPlaying;

    /// <summary>Whether the text after the last dot is an extension of a sound file.</summary>
    public static bool HasAudioFileExtension(string file) =>
        file.LastIndexOf('.') is >= 0 and var dot && GC.SupportedAudioFilesSet.Contains(file[(dot + 1)..].ToLowerInvariant());
}
