namespace Zomvara.Ink;

/// <summary>What a story may use, so that a faulty one ends with a message instead of taking the game along.</summary>
internal static class Limits
{
    /// <summary>For one line, with the look ahead past its end. A usual line takes less than a hundred.</summary>
    public const int StepsPerLine = 200_000;

    /// <summary>Tunnels and functions inside each other.</summary>
    public const int CallDepth = 1_000;

    /// <summary>Characters of a line or of a text in a variable.</summary>
    public const int TextLength = 1_000_000;

    /// <summary>Starts and ends of tags, and texts in quotes that are open at once.</summary>
    public const int MarksPerLine = 1_000;

    /// <summary>Braces, brackets and quotes inside each other, and choices inside each other.</summary>
    public const int Nesting = 100;

    /// <summary>Arrays and objects inside each other in a compiled story. One level of its source can take four of them.</summary>
    public const int JsonDepth = 1_000;

    public const int IncludeDepth = 20;
}
