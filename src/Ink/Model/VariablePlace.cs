namespace Zomvara.Ink;

/// <summary>Where a variable lies: the number of its call frame, and its number in there.</summary>
internal readonly record struct VariablePlace(int Frame, int Index)
{
    /// <summary>Stands for a frame where a variable is one of the whole story's.</summary>
    public const int Global = -1;

    /// <summary>The name is known, but nobody has looked yet where its variable lies.</summary>
    public static readonly VariablePlace Unknown = new(-2, 0);

    public static readonly VariablePlace None = new(-3, 0);
}
