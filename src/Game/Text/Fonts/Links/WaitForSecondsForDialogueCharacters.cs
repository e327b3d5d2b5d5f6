namespace Zomvara;

/// <summary>A wait between typed characters. It counts the time of dialogues, which stands still in a pause and follows the game's speed.</summary>
public sealed class WaitForSecondsForDialogueCharacters(float delay)
{
    private float t;

    public float delay { get; } = delay;

    /// <summary>Asked once a frame; each time counts the frame.</summary>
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
