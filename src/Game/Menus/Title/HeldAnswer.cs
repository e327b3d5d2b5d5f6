namespace Zomvara;

/// <summary>
/// An answer that can't be taken back. It counts once its button has been held for a while and nothing else was pressed meanwhile. Children who
/// try all keys never do that. Players who only tap hold the button by tapping quickly.
/// </summary>
public sealed class HeldAnswer
{
    private const double SecondsToHold = 2;

    private double? since;
    private double lastTap;

    /// <summary>The mouse holds a button on the screen. Null for keys and pads.</summary>
    private MenuButton? clicked;

    public bool isHeld => since is not null;

    /// <summary>How much of the time has passed.</summary>
    public float share => since is { } start ? (float)Math.Min((Time.unscaledTime - start) / SecondsToHold, 1) : 0;

    /// <summary>Whether the player can't or doesn't want to hold a button.</summary>
    public static bool onlyTaps => Persistence.GetTapsOnly() || Persistence.GetDrumMode();

    /// <summary>The variant of a text about holding for the way in which the player presses.</summary>
    public static string TextFor(string key)
    {
        if (Persistence.GetDrumMode())
            key += ".drumMode";
        else if (onlyTaps)
            key += ".tapsOnly";
        return ZVString.Get(key);
    }

    /// <summary>The mouse button goes down on this button in this frame.</summary>
    public static bool BeginsOn(MenuButton button) => Engine.Input.GetMouseButtonDown(0) && button.isUnderPointer;

    public void Begin(MenuButton? button = null)
    {
        clicked = button;
        since = lastTap = Time.unscaledTime;
    }

    public void Stop() => since = null;

    /// <summary>Runs in each frame after the first one. True if the player still holds the button.</summary>
    public bool Follow()
    {
        if (ZVInput.confirmWentDown || clicked is not null && BeginsOn(clicked))
            lastTap = Time.unscaledTime;
        if (!GoesOn())
            Stop();
        return isHeld;
    }

    private bool GoesOn()
    {
        if (ZVInput.cancelPress)
            return false;
        // Between two taps, the mouse button is up.
        if (clicked is not null && (!onlyTaps || Engine.Input.GetMouseButton(0)))
            return Engine.Input.GetMouseButton(0) && clicked.isUnderPointer;
        if (onlyTaps)
            return Time.unscaledTime - lastTap < ZVInput.tHold;
        return ZVInput.confirmIsPressed && !ZVInput.anyKeyDown;
    }
}
