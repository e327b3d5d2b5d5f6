namespace Zomvara;

/// <summary>The scene in which a level plays.</summary>
public class scnGame : scnBase
{
    public new static scnGame? instance;

    public static bool goToScnMenuAfterHelpingHands;
    public static bool pauseBlocked;
    public static bool tapsOnly, drumMode;
    public static LevelSource levelToLoadSource;

    /// <summary>The speed that the player chose; 1 is normal.</summary>
    public static float levelSpeed = 1;

    /// <summary>The next duet is sung by dogs.</summary>
    public static bool loadDogMode;

    public bool paused;
    public PauseMenu? pauseMenu;

    /// <summary>On phones: the fingers that press for the left and the right half of the screen, -1 for none.</summary>
    public int leftFinger = -1, rightFinger = -1;

    /// <summary>The players changed sides: marks and hands follow.</summary>
    public virtual void SwitchPlayers() { }

    public virtual void LoadPlayerHandPopSounds() { }
}
