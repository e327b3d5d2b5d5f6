namespace Zomvara;

/// <summary>The ward from which the player picks story levels.</summary>
public class scnLevelSelect : scnBase
{
    public const string LevelSelectDialogueFile = "diaLevelSelect";

    public static new scnLevelSelect? instance;

    internal static void ResetStatics() => instance = null;

    public ZVInk? rdInk;

    public override InputContext inputContext => new(mousePresses: rdInk is { visible: true });
    public override bool dialogueIsPlaying => rdInk is { isPlaying: true };
    public override ReportPosition reportPosition => Persistence.GetLevelSelectReportPosition();

    /// <summary>Starts the duet in which dogs sing, if the player has reached it.</summary>
    public override void OnDogCheat()
    {
        if (Persistence.GetStateFromLevel(Level.Diduza) == LevelState.NotAvailable)
            return;
        scnGame.loadDogMode = true;
        Persistence.UnlockAchievement(Achievement.ZomvaDog, storeStats: true);
        scnGame.levelSpeed = GC.NormalLevelSpeed;
        GoToLevelSequence(nameof(Level.Diduza));
    }

    /// <summary>Starts the story level of that name.</summary>
    public virtual void GoToLevelSequence(string levelId) { }
}
