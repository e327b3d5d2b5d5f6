namespace Zomvara;

/// <summary>Drives one dialogue.</summary>
public class ZVInk : ZVBase
{
    /// <summary>A dialogue waits for the player: the beats do not count.</summary>
    public static bool activeDialoguePresent;

    private static void ResetStatics() => activeDialoguePresent = false;

    public bool isPlaying;
    public bool visible;

    /// <summary>Opens a file of dialogues.</summary>
    public virtual void Load(string inkFile) { }

    /// <summary>Real seconds of this frame, faster with the level; 0 in a pause.</summary>
    public static float deltaTimeForDialogues => ZVTime.deltaTimeIndependentPauseAffected * ZVTime.speed;
}
