namespace Zomvara;

/// <summary>A program on the desktop of Zir's computer.</summary>
/// <param name="key">The text that names it.</param>
/// <param name="icon">The picture on its button.</param>
/// <param name="open">What its button does.</param>
public sealed record ZirProgram(string key, string icon, Action open)
{
    /// <summary>Where it runs. The shop has no window.</summary>
    public RectTransform? window;

    /// <summary>The name on the window.</summary>
    public RectTransform? title;
}
