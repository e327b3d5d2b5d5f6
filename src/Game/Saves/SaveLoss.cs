namespace Zomvara;

/// <summary>How much of a save file was lost because it was damaged.</summary>
public enum SaveLoss
{
    None,

    /// <summary>Its backup is used, which was made when the game started the last time.</summary>
    LastSitting,

    /// <summary>The backup was damaged too.</summary>
    Everything,
}
