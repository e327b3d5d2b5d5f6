/*
 * Pairs what the player reads with where it leads: the interpreter adds it to the state's choices,
 * and taking it resumes its thread and goes to its target.
 */
namespace Zomvara.Ink;

/// <summary>What the story offers to the player.</summary>
public sealed class Choice
{
    internal Choice(string text, IReadOnlyList<string> tags, Target target, CallThread thread, bool isFallback)
    {
        Text = text;
        Tags = tags;
        Target = target;
        Thread = thread;
        IsFallback = isFallback;
    }

    public string Text { get; }
    public IReadOnlyList<string> Tags { get; }

    internal Target Target { get; }
    internal CallThread Thread { get; }
    internal bool IsFallback { get; }
}
