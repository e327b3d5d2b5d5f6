namespace Zomvara.Ink;

/// <summary>What stands before a choice on the stack of values, and how it acts.</summary>
[Flags]
internal enum ChoiceKind
{
    None = 0,
    HasCondition = 1,
    HasStartText = 2,
    HasChoiceOnlyText = 4,

    /// <summary>It is never shown: the story takes it when nothing else is left.</summary>
    IsFallback = 8,
    OnceOnly = 16,
}
