namespace Zomvara;

/// <summary>A note on an object, for whoever builds the scene.</summary>
public sealed class ZVNote : Component
{
    public string text = "";
}
