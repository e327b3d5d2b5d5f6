using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_MakeRow
{
    private const string NoSound = "None";
    private const int FullLength = 7;

    /// <summary>No beats are laid out on it.</summary>
    public bool muted => muteBeats || muteIn1P && !GC.twoPlayerMode;

    public override IEnumerator<Wait> Prepare()
    {
        if (customCharacterName is { } own)
        {
            // Samurai takes the place of whoever cannot come; the level file keeps the name.
            if (!UpdateCustomCharacter(own))
                character = Character.Samurai;
            else
                for (var voices = LoadVoices(own); voices.MoveNext(); )
                    yield return voices.Current;
        }
        for (var loading = pulseSound.Prepare(); loading.MoveNext(); )
            yield return loading.Current;
        MakeRow();
        prepared = true;
    }

    /// <summary>The row comes in before the first bar.</summary>
    public override void Run()
    {
        if (game.rows[row].ent is not { } drawn)
            return;
        drawn.Present(!conductor.isScrubbing);
        if (!hideAtStart)
            return;
        drawn.Hide(false, false);
        game.RepositionRowsAndStrips(true);
    }

    private void MakeRow()
    {
        var level = game.currentLevel;
        var multiplayer = player == ZVPlayer.CPU && level.cpuIsP2On2P && GC.twoPlayerMode ? ZVPlayer.P2 : player;
        var slot = game.rows[row];
        slot.cpuCharacter = cpuMarker;
        game.MakeRow(
            rowType,
            row,
            1,
            character,
            player == ZVPlayer.CPU ? ZVPlayer.CPU : ZVPlayer.P1,
            multiplayer,
            mimicsRow ? rowToMimic : -1,
            mimicsRow,
            Math.Clamp(room, 0, game.rooms.Length - 1),
            !conductor.isScrubbing,
            null,
            customCharacterName ?? "",
            false
        );

        // Story levels have their own use for his other one.
        if (character == Character.Boy && level.GetType() == typeof(LevelBase))
            slot.ent!.character.happyAnimName = "happySimple";

        // The row changes its sound while it plays; the event keeps what the file says.
        var sound = new SoundData(pulseSound.filename == NoSound ? "" : pulseSound.conductorFilename);
        (sound.volume, sound.pan, sound.offset) = (pulseSound.volume, pulseSound.pan, pulseSound.offset);
        sound.pitch = sound.minPitch = sound.maxPitch = pulseSound.pitch;
        slot.SetPulseSounds(sound);
        slot.ent!.SetRowLength(Math.Clamp(length ?? FullLength, 1, FullLength), 0);
    }
}
