using Zomvara;

namespace ZVLevelEditor;

/// <summary>Puts together what the editor says about the event under the pointer: a line for each value.</summary>
internal static class TooltipText
{
    /// <summary>Leaves out what is empty.</summary>
    public static string Lines(params IEnumerable<string?> lines) =>
        string.Join('\n', lines.Where(static line => !string.IsNullOrEmpty(line)));

    /// <summary>A value after its name. Null if the value is switched off.</summary>
    public static string? Named(string key, object? value, string unit = "") =>
        value?.ToString() is { Length: > 0 } text ? $"{ZVString.Get(key)} {text}{unit}" : null;

    /// <summary>The row's name. Null if the level that is edited has no such row.</summary>
    public static string? Row(int row) => ZVClass.editor.rowsData.ElementAtOrDefault(row)?.GetRowString();

    /// <summary>The row's name with more lines after it. Without the row, there is nothing to say.</summary>
    public static string? OfRow(int row, params IEnumerable<string?> lines) => Row(row) is { } name ? Lines([name, .. lines]) : null;

    /// <summary>The first names of a list, and how many there are besides.</summary>
    public static string Names(string[] names, int most)
    {
        var first = string.Join(",\n", names.Take(most));
        return names.Length > most ? $"{first},\n+{names.Length - most}..." : first;
    }
}
