namespace Zomvara;

/// <summary>An achievement as the store describes it to the player.</summary>
public struct SteamAchievement(Achievement id)
{
    public Achievement id = id;
    public string name = "";
    public string description = "";
    public bool achieved = false;
}
