namespace Zomvara;

/// <summary>Drives one dialogue.</summary>
public class ZVInk : ZVBase
{
    public bool isPlaying;
    public bool visible;

    /// <summary>Real seconds of this frame, faster with the level; 0 in a pause.</summary>
    public static float deltaTimeForDialogues => ZVTime.deltaTimeIndependentPauseAffected * ZVTime.speed;
}
