namespace Zomvara;

/// <summary>Keys for developers. They work only while this is switched on, and each press is written to the log.</summary>
public class ZVDebug : Component
{
    public static bool active;

    internal static void ResetStatics() => active = false;

    public static bool GetKeyDown(Key keyCode)
    {
        if (!active || !Input.GetKeyDown(keyCode))
            return false;
        Log.Info("GetKeyDown - " + KeyNames.Of(keyCode));
        return true;
    }
}
