namespace Zomvara.Ink;

/// <summary>The story cannot go on. It never leaves the runtime: it becomes a message, and the story ends.</summary>
internal sealed class StoryError(string message, bool isEndless = false) : Exception(message)
{
    /// <summary>There is no use in trying again.</summary>
    public bool IsEndless { get; } = isEndless;
}
