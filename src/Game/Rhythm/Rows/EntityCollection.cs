namespace Zomvara;

/// <summary>Entities that belong together: a block of ice and its pieces.</summary>
public sealed record EntityCollection(Entity[] entities);
