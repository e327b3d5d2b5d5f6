namespace Zomvara.Ink;

/// <summary>The story cannot go on. It never leaves the runtime: it becomes a message, and the story ends.</summary>
internal sealed class StoryError(string message) : Exception(message);
