namespace Zomvara;

/// <summary>Prepares the game before its first scene.</summary>
public static partial class ZVStartup
{
    /// <summary>False once the pads have failed: nobody asks them any more.</summary>
    public static bool InputManagerUsable = true;
}
