namespace Zomvara;

/// <summary>The scene in which a level plays.</summary>
public class scnGame : scnBase
{
    public new static scnGame? instance;

    public static bool goToScnMenuAfterHelpingHands;
    public static bool pauseBlocked;
    public static bool tapsOnly, drumMode;
    public static LevelSource levelToLoadSource;

    public bool paused;

    /// <summary>On phones: the fingers that press for the left and the right half of the screen, -1 for none.</summary>
    public int leftFinger = -1, rightFinger = -1;
}
