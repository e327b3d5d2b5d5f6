namespace Zomvara;

/// <summary>Which settings make sense on this computer.</summary>
public enum FeatureSet
{
    Desktop,
    SteamDeck,
}
