namespace Zomvara;

/// <summary>A wait between typed characters, in dialogue time: it stops in a pause and follows the game's speed.</summary>
public sealed class WaitForSecondsForDialogueCharacters
{
    private readonly Wait untilEnd;
    private float t;

    public WaitForSecondsForDialogueCharacters(float delay)
    {
        this.delay = delay;
        untilEnd = Wait.Until(() => !keepWaiting);
    }

    public float delay { get; private set; }

    /// <summary>Must be read once a frame, because each read adds the frame's time.</summary>
    public bool keepWaiting
    {
        get
        {
            t += ZVInk.deltaTimeForDialogues;
            return t < delay;
        }
    }

    /// <summary>Begins another wait, so that a line with many pauses needs only one object.</summary>
    public WaitForSecondsForDialogueCharacters Restart(float newDelay)
    {
        delay = newDelay;
        t = 0;
        return this;
    }

    public static implicit operator Wait(WaitForSecondsForDialogueCharacters wait) => wait.untilEnd;
}
