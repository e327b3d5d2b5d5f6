namespace Zomvara;

/// <summary>Marks an object of a scene; it does nothing.</summary>
public sealed class MovieTest : Component;
