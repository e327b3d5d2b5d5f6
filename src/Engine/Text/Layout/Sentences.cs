namespace Zomvara.Engine;

/// <summary>Finds where sentences begin. In doubt it says no: a line that doesn't end with a sentence costs little.</summary>
internal static class Sentences
{
    private const string EndsWithoutBlank = "。！？";
    private const string Ends = ".!?…";

    /// <summary>What can stand between a sentence's full stop and the next blank. French has a blank of its own there.</summary>
    private const string ClosingMarks = "\"')”“»\u00a0";

    /// <summary>Their full stop ends no sentence: "Dr. Zo".</summary>
    private static readonly string[] titles = ["Dr", "Dra", "Mr", "Mrs", "Ms", "Prof", "St", "M", "Mme", "Sr", "Sra", "Nr"];

    public static bool BeginsAt(ReadOnlySpan<char> text, int index)
    {
        if (index < 2 || index >= text.Length)
            return false;
        if (EndsWithoutBlank.Contains(text[index - 1]))
            return true;
        if (text[index - 1] != ' ')
            return false;
        var before = text[..(index - 1)].TrimEnd(ClosingMarks);
        return before.Length > 0 && Ends.Contains(before[^1]) && !EndsWithTitle(before);
    }

    private static bool EndsWithTitle(ReadOnlySpan<char> text)
    {
        if (text[^1] != '.')
            return false;
        var word = text[..^1];
        var start = word.Length;
        while (start > 0 && char.IsLetter(word[start - 1]))
            start--;
        word = word[start..];
        foreach (var title in titles)
            if (word.SequenceEqual(title))
                return true;
        return false;
    }
}
