namespace Zomvara.Ink;

/// <summary>A function that the story called has moved it elsewhere, so there is nothing left to return to.</summary>
internal sealed class StoryMoved : Exception;
