namespace Zomvara;

/// <summary>The facade of all screen effects.</summary>
public class scrVfxControl : ZVBase
{
    public static scrVfxControl? instance;

    /// <summary>The logical picture in units.</summary>
    public static float ZVWidth = 352;
    public const float ZVHeight = 198;
}
