namespace Zomvara;

/// <summary>Where the level that plays came from.</summary>
public enum LevelSource
{
    ExternalPath,
    InternalPath,
    CutscenesPath,
}
