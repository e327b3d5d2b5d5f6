namespace Zomvara;

/// <summary>Drives one dialogue.</summary>
public class ZVInk : ZVBase
{
    /// <summary>A dialogue waits for the player: the beats do not count.</summary>
    public static bool activeDialoguePresent;

    internal static void ResetStatics() => activeDialoguePresent = false;

    public bool isPlaying;
    public bool visible;

    /// <summary>Opens a file of dialogues.</summary>
    public virtual void Load(string inkFile) { }

    /// <summary>0: the panel lies at the bottom, 1: at the top.</summary>
    public float anchorY;

    /// <summary>The room that the panel belongs to; -1 for the whole picture.</summary>
    public int room = -1;

    /// <summary>Says what stands under a name. Without dialogues to say, it has ended at once.</summary>
    public virtual void Run(string knot, Action? onComplete = null) => onComplete?.Invoke();

    public virtual void Stop(bool instant) { }

    /// <summary>Real seconds of this frame, faster with the level; 0 in a pause.</summary>
    public static float deltaTimeForDialogues => ZVTime.deltaTimeIndependentPauseAffected * ZVTime.speed;
}
