namespace Zomvara;

/// <summary>Keys for developers: they count, and are logged, only while this is switched on.</summary>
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
