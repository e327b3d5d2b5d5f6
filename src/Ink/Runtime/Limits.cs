namespace Zomvara.Ink;

/// <summary>What a story may use, so that a faulty one ends with a message instead of taking the game along.</summary>
internal static class Limits
{
    /// <summary>For one line, with the look ahead past its end. A usual line takes less than a hundred.</summary>
    public const int StepsPerLine = 1_000_000;

    /// <summary>Tunnels and functions inside each other.</summary>
    public const int CallDepth = 1_000;

    /// <summary>Characters of a line or of a text in a variable.</summary>
    public const int TextLength = 1_000_000;

    /// <summary>Containers, brackets and braces inside each other, in source and in compiled stories.</summary>
    public const int Nesting = 200;
}
