namespace Zomvara;

/// <summary>Levels that players share through the store.</summary>
public static class SteamWorkshop
{
    public static void Initialize() { }
}
