namespace Zomvara;

/// <summary>Small things that most story levels do to the stage: flashes, cues for narration, the colours of all rows.</summary>
public static class StoryStage
{
    private const float FlashSeconds = 0.5f;

    private static scnGame game => scnGame.instance;

    /// <summary>A white flash over everything. Players can ask for fewer of them.</summary>
    public static void Flash()
    {
        if (!game.reducedFlash)
            FlashAlways();
    }

    public static void FlashAlways() => ZVBase.Vfx.Flash(scrVfxControl.AllRooms, FlashSeconds, 1);

    /// <summary>Players who use narration hear from which side a patient comes or goes.</summary>
    public static void PlayCue(string sound, int row, float beat)
    {
        if (Narration.IsEnabled)
            scrConductor.instance.PlayBeatInCrotchets(sound, beat, 1, game.cuesoundsGroup, 1, game.rows[row].rowSoundPanAdjustedFor2P);
    }

    /// <summary>The same for the rows of both players, four beats apart.</summary>
    public static void PlayCues(string sound, float beatOfPlayer2)
    {
        PlayCue(sound, 1, 0);
        if (GC.twoPlayerMode)
            PlayCue(sound, 2, beatOfPlayer2);
    }

    /// <summary>Gives every row the same colours.</summary>
    public static void PaintRows(Color additive, Color overlay, Color border)
    {
        var look = new ZVShaderProperties(overlay, border, glowPower: 1, borderType: false) { additiveColor = additive };
        foreach (var row in game.rows)
            row.ent?.Wear(look);
    }

    /// <summary>The rank screen comes in three steps: its heading, the rank, and what the patient says about it.</summary>
    public static void AdvanceRank() => game.rankscreen.AdvanceGameover(isPlayer: false);
}
