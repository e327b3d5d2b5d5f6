/*
 * Prepare lists which game sounds to replace and with what, and Run applies that list through
 * Change, either on the beat or at once, depending on executionTime.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetGameSound
{
    private readonly List<(GameSoundType Type, SoundData Sound)> changes = [];

    public override IEnumerator<Wait> Prepare()
    {
        // One sound of a group's type stands for its first member only when the file names no others.
        var members = sounds.Length >= 2 ? ZVEditorConstants.gameSoundGroups.GetValueOrDefault(soundType) : null;
        // Position i in sounds belongs to member i of the group, so an unused sound is skipped
        // without shifting the others. Sounds beyond the last member are ignored.
        for (var i = 0; i < sounds.Length && (members is null || i < members.Length); i++)
            if (sounds[i].used)
                changes.Add((members?[i] ?? soundType, sounds[i].ToSoundData()));
        return PrepareSounds(changes.Select(static c => c.Sound));
    }

    public override void Run()
    {
        if (executionTime == LevelEventExecutionTime.OnBar)
            RunOnBeat(Change);
        else
            Change();
    }

    private void Change()
    {
        // An empty filename brings back the default sound, but still with the volume, pitch and
        // pan of this event.
        foreach (var (type, sound) in changes)
            ZVGameSounds.Set(
                type,
                string.IsNullOrEmpty(sound.filename) ? DefaultSound(type) : sound.conductorFilename,
                sound.volumePercentage,
                sound.pitchPercentage,
                sound.panPercentage
            );
    }

    /// <summary>
    /// The hand pops depend on the player and are asked of the game; a type without a default gives
    /// an empty name.
    /// </summary>
    private static string DefaultSound(GameSoundType type) =>
        type switch
        {
            GameSoundType.Hand1PopSound => game.GetPlayerHandPopSound(ZVPlayer.P1),
            GameSoundType.Hand2PopSound => game.GetPlayerHandPopSound(ZVPlayer.P2),
            _ => ZVGameSounds.defaultSounds.GetValueOrDefault(type).filename ?? "",
        };
}
