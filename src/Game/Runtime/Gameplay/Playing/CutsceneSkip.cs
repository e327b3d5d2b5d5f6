namespace Zomvara;

/// <summary>Skips a cutscene when a player holds the button long enough, and says so on the screen.</summary>
public sealed class CutsceneSkip(scnGame scene) : ZVClass
{
    /// <summary>How long the button must be held. The song clock makes it a whole number of beats.</summary>
    public float secondsToHold = 0.6f;

    /// <summary>How long the button has been held so far.</summary>
    public float secondsHeld;

    /// <summary>The last cutscene that could be skipped was skipped.</summary>
    public bool skippedLast;

    // Each text is read aloud once, until another one takes its place.
    private bool narratedSkipLabel;
    private bool narratedKeepHoldingLabel;
    private bool narratedSkippingLabel;

    /// <summary>Runs in each frame of a cutscene that can be skipped.</summary>
    public void Update()
    {
        skippedLast = false;
        if (secondsHeld > secondsToHold)
            Skip();
        else if (ZVInput.p1IsPressed || ZVInput.p2IsPressed)
        {
            secondsHeld += Time.unscaledDeltaTime;
            ShowText(KeyForMode("status.keepHoldingInstructions"), ref narratedKeepHoldingLabel);
        }
        else if (ShowText(KeyForMode("status.skipCutsceneInstructions"), ref narratedSkipLabel))
            narratedKeepHoldingLabel = narratedSkippingLabel = false;
    }

    /// <summary>Runs at the end of every frame, in a cutscene or not.</summary>
    public void ForgetReleasedButton()
    {
        if (!ZVInput.p1IsPressed && !ZVInput.p2IsPressed)
            secondsHeld = 0;
    }

    private void Skip()
    {
        var bar = conductor.barNumber;
        var cutscenes = scene.currentLevel.cutsceneBarsDesc;
        // A cutscene can be left from its second bar on. Until then, the button may stay down.
        if (Array.Exists(cutscenes, c => c.start == bar))
            return;
        secondsHeld = 0;
        scene.gameState = GameState.Cutscene;
        var (_, end) = Array.Find(cutscenes, c => c.start < bar);
        if (bar < end)
            scene.StartRoutine(conductor.ScrubToBarNum(end));
        else
            Log.Warning("Cutscene endpoint has already passed, but we're still in the cutscene??");
        ShowText("status.skipping", ref narratedSkippingLabel);
        narratedSkipLabel = narratedKeepHoldingLabel = false;
        skippedLast = true;
    }

    private string KeyForMode(string key)
    {
        if (scene.currentLevel.dogMode)
            return "zomvaDog." + key;
        if (scnGame.drumMode)
            return key + ".drumMode";
        return scnGame.tapsOnly ? key + ".tapsOnly" : key;
    }

    /// <summary>Answers whether the text was read aloud now.</summary>
    private bool ShowText(string key, ref bool narrated)
    {
        var text = ZVString.Get(key);
        scene.rankscreen.SkippableLabel.text = text;
        if (narrated)
            return false;
        Narration.Say(text, NarrationCategory.Notification);
        return narrated = true;
    }
}
