namespace Zomvara;

/// <summary>A wait between typed characters, in dialogue time: it stops in a pause and follows the game's speed.</summary>
public sealed class WaitForSecondsForDialogueCharacters(float delay)
{
    private float t;

    public float delay { get; } = delay;

    /// <summary>Must be read once a frame, because each read adds the frame's time.</summary>
    public bool keepWaiting
    {
        get
        {
            t += ZVInk.deltaTimeForDialogues;
            return t < delay;
        }
    }

    public static implicit operator Wait(WaitForSecondsForDialogueCharacters wait) => Wait.Until(() => !wait.keepWaiting);
}
