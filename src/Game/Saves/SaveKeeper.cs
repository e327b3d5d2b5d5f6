namespace Zomvara;

/// <summary>
/// Sees that nothing stays unsaved. What couldn't be saved is tried again for a second, and then the player is told once. It lives as long as
/// the game, and saves everything at its end.
/// </summary>
public sealed class SaveKeeper : ZVBase
{
    private const double SecondsBetweenAttempts = 0.1;
    private const double SecondsBetweenLaterAttempts = 5;
    private const double SecondsUntilPlayerIsTold = 1;
    private const double SecondsForOtherCopy = 10;

    private double waitsSince;
    private double nextAttempt;
    private bool isWaiting;
    private bool playerKnows;

    protected override void OnCreate()
    {
        base.OnCreate();
        gameObject.SurviveSceneLoads();
        App.AskBeforeQuit(MayQuit);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Another attempt would have to wait for this one, and the picture with it.
        if (PlayerPrefsJson.isWriting)
            return;
        if (!PlayerPrefsJson.anyIsWaiting)
        {
            isWaiting = playerKnows = false;
            return;
        }
        if (scnBase.instance?.tell is not { } tell)
        {
            SaveBesideGame();
            return;
        }
        if (!isWaiting)
        {
            isWaiting = true;
            waitsSince = nextAttempt = Time.unscaledTime;
        }
        if (Time.unscaledTime < nextAttempt)
            return;
        PlayerPrefsJson.SaveWaitingFiles();
        nextAttempt = Time.unscaledTime + (playerKnows ? SecondsBetweenLaterAttempts : SecondsBetweenAttempts);
        var patience = PlayerPrefsJson.onlyOtherCopyIsInTheWay ? SecondsForOtherCopy : SecondsUntilPlayerIsTold;
        if (PlayerPrefsJson.anyIsWaiting && !playerKnows && Time.unscaledTime - waitsSince >= patience)
            TellPlayer(tell);
    }

    protected override void OnApplicationQuit()
    {
        base.OnApplicationQuit();
        if (PlayerPrefsJson.SaveAllFilesPatiently() || playerKnows)
            return;
        // The game was closed in the middle of a level, say, where no message could be shown.
        App.ShowLastMessage(ZVString.Get(reason + "AtEnd"));
        PlayerPrefsJson.SaveAllFilesPatiently();
    }

    /// <summary>Writing may take longer than a frame, which nobody should feel while playing to music.</summary>
    private void SaveBesideGame()
    {
        if (Time.unscaledTime < nextAttempt)
            return;
        PlayerPrefsJson.SaveWaitingFilesBesideGame();
        nextAttempt = Time.unscaledTime + SecondsBetweenLaterAttempts;
    }

    /// <summary>The game stays open once if the player would lose something and doesn't know it yet.</summary>
    private bool MayQuit()
    {
        if (playerKnows || scnBase.instance?.tell is not { } tell || PlayerPrefsJson.SaveAllFilesPatiently())
            return true;
        TellPlayer(tell);
        return false;
    }

    /// <summary>Which text says why nothing can be saved.</summary>
    private static string reason => PlayerPrefsJson.onlyOtherCopyIsInTheWay ? "mainMenu.saveHeldUp" : "mainMenu.saveFailed";

    private void TellPlayer(Action<string> tell)
    {
        playerKnows = true;
        tell(ZVString.Get(reason));
    }
}
