using System.Numerics;

namespace Zomvara;

/// <summary>The way to the door. The ward runs past, and beds ride up through the picture between the names of everybody who took part.</summary>
public sealed class Level_HelpingHands(ZVLevelData data) : LevelBase(data)
{
    private const int RunBar = 30;
    private const int CreditsRoom = 1;
    private const int WardRoom = 2;

    /// <summary>How far above the names a bed fits under the logo.</summary>
    private const float UnderLogo = 16;

    /// <summary>In units a second.</summary>
    private const float runningSpeed = 200;

    /// <summary>Units a second, upwards.</summary>
    [LevelCall]
    public float creditsSpeed;

    /// <summary>Units a second, to the left.</summary>
    [LevelCall]
    public float preordersSpeed;

    private readonly BarTable bars = new();
    private ZVMainWard room2Ward = null!;
    private ZVCredits? credits;
    private Tween? speedTween;

    /// <summary>The moment of the song up to which the credits have moved.</summary>
    private double movedUpTo;

    private static IEnumerable<RowEntity> Beds =>
        game.rows.Where(static row => row.room == CreditsRoom).Select(static row => row.ent).OfType<RowEntity>();

    public override void Init()
    {
        bars.Before(1, static () => game.handControllerOnTop.Show(false));
        bars.At(RunBar, Run);
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        room2Ward = LoadLevelAsset<ZVMainWard>();
        room2Ward.ToggleSeamless(true);
        room2Ward.transform.localPosition = new Vector3(7020, scrVfxControl.ZVHeight / 2, 0);
        room2Ward.scrollRoom = WardRoom;

        credits?.gameObject.Destroy();
        credits = LoadLevelAsset<ZVCredits>();
        credits.credits.isHelpingHands = true;
        credits.credits.UpdateCredits();
        credits.SpreadGround();
        // Beds pass in front of the blanket, so the names keep their contour.
        MenuWords.Outline(credits.credits.text);
        credits.transform.x = CreditsRoom * ZVRoom.RoomsXOffset;
        credits.logo.playSounds = false;
        credits.main.SetActive(false);
        credits.WriteVisitors();
        yield return Wait.Frame;
    }

    /// <summary>If Vuzuz has flown, Zir speaks in her place.</summary>
    public override void SetRankDescriptionsFromLocalizationData(string levelName) =>
        base.SetRankDescriptionsFromLocalizationData(levelName + (Persistence.GetVuzuzEnding() ? "" : ".vuzuzLeaves"));

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    // What the chart calls

    [LevelCall]
    public void SetWardNight() => SetNight(true);

    [LevelCall]
    public void SetWardDay() => SetNight(false);

    /// <summary>Puts a bed between the names, to ride up with them. Gap 0 is the place under the logo.</summary>
    [LevelCall]
    public void PlaceBed(int row, int gap)
    {
        if (StoryStage.FindRow(row) is not { } bed || credits is null)
            return;
        var names = credits.credits;
        bed.customPosition = true;
        // It may still be on its way to where the room would have it.
        Tweens.Kill(bed.transform);
        bed.transform.position = new Vector3(
            CreditsRoom * ZVRoom.RoomsXOffset + GC.RowPositionX,
            names.rect.position.Y + (gap > 0 ? -names.BedDepth(gap - 1) : UnderLogo),
            bed.transform.position.Z
        );
    }

    /// <summary>From now on the beds move with the names.</summary>
    [LevelCall]
    public void BeginCredits()
    {
        foreach (var bed in Beds)
            bed.transform.SetParent(credits!.transform);
        credits!.main.SetActive(true);
        credits.logo.Rewind();
    }

    [LevelCall]
    public void EndCredits()
    {
        foreach (var bed in Beds)
            bed.transform.SetParent(game.rooms[CreditsRoom].rowContainer);
    }

    /// <summary>The visitors follow, in lines that pass sideways.</summary>
    [LevelCall]
    public void BeginPreorders()
    {
        speedTween?.Kill();
        creditsSpeed = 0;
        credits!.SwitchToPreorders();
    }

    [LevelCall]
    public void TweenCreditsSpeed(float s, float d, string e) =>
        Tween.Replace(
            ref speedTween,
            Tween.To(
                () => creditsSpeed,
                speed => creditsSpeed = speed,
                s,
                d,
                new() { ease = ZVUtils.ParseEnum(e, Ease.Linear), target = credits }
            )
        );

    /// <summary>Moves the credits with the song and not with the frames, or a long frame would leave the beds behind their beats for good.</summary>
    [LevelCall]
    public void Update2()
    {
        var seconds = (float)(conductor.audioPos - movedUpTo) * ZVTime.speed;
        movedUpTo = conductor.audioPos;
        if (creditsSpeed > 0)
            credits!.transform.y += creditsSpeed * seconds;
        if (preordersSpeed > 0)
            credits!.transform.x -= preordersSpeed * seconds;
    }

    private void Run()
    {
        scrExecuteOnUpdate.Add(Update2);
        creditsSpeed = 0;
        movedUpTo = conductor.audioPos;
        room2Ward.scrollSpeed = runningSpeed;
    }

    private static void SetNight(bool night)
    {
        foreach (var ward in GameObject.FindComponents<ZVMainWard>())
            ward.SetNightMode(night);
    }
}
