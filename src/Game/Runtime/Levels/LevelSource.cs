namespace Zomvara;

/// <summary>Where the running level was loaded from.</summary>
public enum LevelSource
{
    ExternalPath,
    InternalPath,
    CutscenesPath,
}
