namespace Zomvara.Content;

/// <summary>
/// A picture typed as letters. Each letter stands for an ink or for a role ("hair2", "accent1") that its wearer gives an ink.
/// </summary>
public sealed class Grid(string file, int line, string[] rows, Dictionary<char, string> key, Dictionary<string, (int X, int Y)> anchors)
{
    public int Width { get; } = rows.Max(r => r.Length);
    public int Height => rows.Length;

    public (int X, int Y) Anchor(string name) =>
        anchors.TryGetValue(name, out var at) ? at : throw new ContentError(file, line, $"this frame has no anchor \"{name}\"");

    /// <summary>The frame's only anchor, or its first.</summary>
    public (int X, int Y) FirstAnchor =>
        anchors.Count > 0 ? anchors.First().Value : throw new ContentError(file, line, "this frame has no anchor");

    public char this[int x, int y] => x < rows[y].Length ? rows[y][x] : '.';

    /// <summary>Prints with the corner, or the named anchor, at x, y.</summary>
    public void Print(Canvas canvas, int x, int y, Inks inks, string? anchor = null)
    {
        if (anchor is not null)
        {
            var at = Anchor(anchor);
            x -= at.X;
            y -= at.Y;
        }
        for (var j = 0; j < rows.Length; j++)
        for (var i = 0; i < rows[j].Length; i++)
            if (rows[j][i] != '.')
                canvas[x + i, y + j] = Ink(rows[j][i], j, inks);
    }

    private byte Ink(char letter, int row, Inks inks)
    {
        if (key.TryGetValue(letter, out var name))
            return inks.Find(name, file, line);
        throw new ContentError(file, line, $"row {row + 1} of this frame has the letter \"{letter}\", which has no key");
    }
}
