namespace Zomvara;

/// <summary>Small things that most story levels do to the stage: flashes, cues for narration, the colours of all rows.</summary>
public static class StoryStage
{
    /// <summary>A beat before the bar: whatever is scheduled for it happens now.</summary>
    public const float AtOnce = -1;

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

    /// <summary>The same for the rows of both players.</summary>
    public static void PlayCues(string sound, float beatOfPlayer2, float beatOfPlayer1 = 0)
    {
        PlayCue(sound, 1, beatOfPlayer1);
        if (GC.twoPlayerMode)
            PlayCue(sound, 2, beatOfPlayer2);
    }

    /// <summary>The word that warns of a last mistake: bright on the beat, darker a quarter beat later.</summary>
    public static void ShowLowHealth(float beat)
    {
        const int size = 32;
        // The empty lines lift it above the row. Scripts of many strokes have low lines.
        var warning = ZVString.Get("status.lowHealth") + "</color>" + (ZVString.currentFontPack.isCJK ? "\n\n" : "\n");
        ZVBase.Vfx.FlashTextUI($"<color=red>{warning}", beat, 0, size, flash: false);
        if (beat != AtOnce)
            ZVBase.Vfx.FlashTextUI($"<color=#d23131ff>{warning}", beat + 0.25f, 0, size, flash: false);
    }

    /// <summary>The same warning for players who use narration.</summary>
    public static void NarrateLowHealth(float beat) =>
        scrExecuteOnCertainBeat.Add(static () => Narration.Say(ZVString.Get("status.lowHealth"), NarrationCategory.Notification), beat);

    /// <summary>The title slides through the picture. While the song clock jumps to a checkpoint, it is hidden instead.</summary>
    public static void ShowTitle(ZVBossStageText title)
    {
        title.gameObject.SetActive(!scrConductor.instance.isScrubbing);
        if (scrConductor.instance.isScrubbing)
            return;
        title.SetColor(Color.white);
        title.Play(1, 1, 1);
    }

    /// <summary>The title slides through a room's picture at a place in percent. While the song clock jumps to a checkpoint, it stays away.</summary>
    public static void ShowTitleAt(ZVBossStageText title, int room, float xPercent, float yPercent, float waitSpeed = 1)
    {
        if (scrConductor.instance.isScrubbing)
            return;
        title.gameObject.SetActive(true);
        title.transform.localPosition = ZVRoom.PlaceAt(xPercent, yPercent, room, z: 20);
        title.Play(1, waitSpeed, 1);
    }

    /// <summary>A row that the chart names. Null, with a warning, if there is none.</summary>
    public static RowEntity? FindRow(int row)
    {
        var found = game.rows.ElementAtOrDefault(row)?.ent;
        if (found is null)
            Log.Warning($"There is no row {row}");
        return found;
    }

    /// <summary>An ease that the chart names. Null if no ease has exactly this name.</summary>
    public static Ease? FindEase(string name) =>
        ZVUtils.ParseEnum<Ease>(name, out var found) is var ease && found && ease.ToString() == name ? ease : null;

    public static void InfectAll()
    {
        foreach (var row in game.rows)
            row.ent?.heart.QuickInfect();
    }

    /// <summary>Gives every row the same colours.</summary>
    public static void PaintRows(Color additive, Color overlay, Color border)
    {
        var look = new ZVShaderProperties(overlay, border, glowPower: 1, borderType: false) { additiveColor = additive };
        foreach (var row in game.rows)
            row.ent?.Wear(look);
    }

    /// <summary>Lets bright parts of a camera's picture glow in a colour of their own.</summary>
    /// <param name="tint">Red, green, blue and alpha, a byte each.</param>
    public static void Glow(int room, uint tint, float threshold, float amount, float kernelSize, float mediumScale)
    {
        if (!ZVBase.Vfx.hiResVideoBloom)
            return;
        ZVBase.Vfx.SetBloomParams(threshold, amount, kernelSize, tint, VideoBloom.BlendingMode.Add, room);
        var bloom = ZVBase.Vfx.GetCamera(room).bloom;
        bloom.MediumKernelScale = mediumScale;
        bloom.HighQuality = false;
    }

    /// <summary>Zir's hand comes into the second room, and settles with a bump.</summary>
    public static void EnterZirHand(float timeMult)
    {
        game.currentLevel.SetHandToZir(1, rightHand: true);
        game.handController1.UpdateHandsPositions(HandUpdateType.RightHand, timeMult);
        game.handController1.transform.y = 9;
    }

    /// <summary>The rank screen comes in three steps: its heading, the rank, and what the patient says about it.</summary>
    public static void AdvanceRank() => game.rankscreen.AdvanceGameover(isPlayer: false);
}
