namespace Zomvara;

/// <summary>"Both at Once": the chart shows two rows that one press serves, while two talks explain it. Then the lesson ends by itself.</summary>
public sealed class Level_Tutorial_3(ZVLevelData data) : LevelBase(data)
{
    private const float SecondsBetweenTalks = 2;
    private const float LeaveSeconds = 0.5f;

    private readonly string dialogueName = "diaTutorial3";

    public override void Init()
    {
        songsUsed = [Lesson.Song];
        levelToSkipTo = (int)Level.Classy;
        levelType = LevelType.Tutorial;
    }

    public override IEnumerator<Wait> LoadBigAssets()
    {
        ZVUtils.ShowTutorialTheme(Color.Rgb(0x3cc349), Color.Rgb(0x2dad18));
        ink.Load(dialogueName);
        ink.SetPanelSide(PanelSide.Bottom);
        yield return Wait.Frame;
    }

    public override void preactions()
    {
        if (conductor.barNumber != 1)
            return;
        // Two rows fill the middle, and the talks stand below them.
        game.statusText.HangFromTop();
        rowEnt0!.borrowedBlanket = Lesson.BlanketInGreenRoom;
        rowEnt1!.borrowedBlanket = Character.Samurai;
        conductor.SetBPM(Lesson.BPM);
        PlayMusic(Lesson.Song);
    }

    public override void actions()
    {
        if (conductor.barNumber != 1)
            return;
        Lesson.React(HitType.AnyMiss, () => ink.story!.Variables.TrySet("missed", true));
        ink.Run("Tutorial0", () => Timer.Add(() => ink.Run("Tutorial1", Leave), SecondsBetweenTalks, ignoreTimeScale: false));
    }

    private void Leave()
    {
        FadeOutMusic(LeaveSeconds);
        Timer.Add(() => scnBase.GoToLevelWithEnum((Level)levelToSkipTo), LeaveSeconds, ignoreTimeScale: false);
    }
}
