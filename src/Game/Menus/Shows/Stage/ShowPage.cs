namespace Zomvara;

/// <summary>A part of the stage that is as large as the screen: people and things, and the words in front of them.</summary>
public sealed record ShowPage(Transform world, RectTransform words);
