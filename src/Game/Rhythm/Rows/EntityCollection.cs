namespace Zomvara;

/// <summary>A block of ice together with its pieces.</summary>
public sealed record EntityCollection(Entity[] entities);
