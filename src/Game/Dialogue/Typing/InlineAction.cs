namespace Zomvara;

/// <summary>Something that happens when the typing comes to a place, written in square brackets.</summary>
/// <param name="position">The place in the text without markup.</param>
public readonly record struct InlineAction(string action, int position);
