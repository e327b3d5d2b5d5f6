using System.Numerics;

namespace Zomvara;

/// <summary>Somebody or something in the ward that the player can select.</summary>
public abstract class SelectableEntity : ZVClass
{
    public GameObject? gameObject;

    /// <summary>The key in the level sequence, and the name of the object in the scene.</summary>
    public string id = "";

    /// <summary>The number of the ward.</summary>
    public int group;
    public Vector2 gamePosition;

    // Places beside the entity
    public Vector2 cameraOffset;
    public Vector2 descriptionOffset;
    public Vector2 downArrowOffset;
    public Vector2 upArrowOffset;

    public LevelType levelType;

    // Whether it can be selected on the day shift and on the night shift
    public bool normalEnabled;
    public bool hardEnabled;

    /// <summary>The details panel opens on the left side.</summary>
    public bool leftPager;
    public bool skipCamAnimOnSelect;

    /// <summary>Whether its object is shown. A patient can be chosen unseen: Vuzuz has left, but her level is still there.</summary>
    public bool isPresent = true;

    public bool isBossLevel => levelType == LevelType.Boss;
    public bool isBonus => levelType == LevelType.Bonus;
    public bool isIntermission => levelType == LevelType.Intermission;
    public bool isCollab => levelType == LevelType.Collab;

    public bool IsEnabled(Difficulty shift) =>
        shift switch
        {
            Difficulty.Normal => normalEnabled,
            Difficulty.Hard => hardEnabled,
            _ => false,
        };
}
