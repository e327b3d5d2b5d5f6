namespace Zomvara;

/// <summary>Where a camera takes the shape of its picture from.</summary>
public enum CameraSizeCalculation
{
    /// <summary>Always 16:9.</summary>
    Default,

    /// <summary>The target's, or the screen's.</summary>
    FullyDynamic,

    /// <summary>The target's, but never wider than 16:9.</summary>
    DefaultOrLess,
}
