namespace Zomvara;

/// <summary>
/// The level editor offers this method to authors while they type a call. It stands beside <see cref="LevelCallAttribute"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ListedMethodAttribute(bool hasDesc = true) : Attribute
{
    /// <summary>Whether the game's texts describe the method.</summary>
    public bool showDescription { get; } = hasDesc;
}
