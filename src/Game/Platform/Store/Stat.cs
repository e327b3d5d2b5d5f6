namespace Zomvara;

/// <summary>The statistics that the store keeps, under these names.</summary>
public enum Stat
{
    stat_test,
}

/// <summary>A statistic with its last known value.</summary>
public struct SteamStat(Stat name, bool isValueInt)
{
    public Stat name = name;
    public float value = 0;
    public bool isValueInt = isValueInt;
}
