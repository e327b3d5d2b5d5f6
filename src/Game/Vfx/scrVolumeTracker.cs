namespace Zomvara;

/// <summary>Moves things with the loudness of the music.</summary>
public class scrVolumeTracker : ZVBase
{
    public static void ClearAll() { }
}
