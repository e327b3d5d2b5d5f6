namespace Zomvara.Content;

/// <summary>A chord as pitch classes (0 to 11), with the note that the bass plays.</summary>
public readonly record struct Chord(int Root, int Bass, int[] Classes)
{
    private static readonly Dictionary<string, int[]> kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["7"] = [0, 4, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["m7"] = [0, 3, 7, 10],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["sus4"] = [0, 5, 7],
        ["sus2"] = [0, 2, 7],
        ["7sus4"] = [0, 5, 7, 10],
        ["add9"] = [0, 2, 4, 7],
        ["madd9"] = [0, 2, 3, 7],
        ["9"] = [0, 2, 4, 10],
        ["m9"] = [0, 2, 3, 10],
        ["maj9"] = [0, 2, 4, 11],
        ["9sus4"] = [0, 2, 5, 10],
        ["dim"] = [0, 3, 6],
        ["m7b5"] = [0, 3, 6, 10],
        ["dim7"] = [0, 3, 6, 9],
        ["aug"] = [0, 4, 8],
        ["5"] = [0, 7],
    };

    /// <summary>"Em7/D": E minor with a seventh, over the bass note D.</summary>
    public static Chord Parse(string symbol)
    {
        var slash = symbol.IndexOf('/');
        var head = slash < 0 ? symbol : symbol[..slash];
        var nameLength = head.Length > 1 && head[1] is '#' or 'b' ? 2 : 1;
        if (head.Length == 0 || head[0] is < 'A' or > 'G' || !kinds.TryGetValue(head[nameLength..], out var kind))
            throw new FormatException($"\"{symbol}\" is no chord");
        var root = Pitch.Class(head[..nameLength]);
        return new Chord(root, slash < 0 ? root : Pitch.Class(symbol[(slash + 1)..]), [.. kind.Select(step => (root + step) % 12)]);
    }

    /// <summary>Its notes close together around a centre: from chord to chord the common ones stay, the others move by a step.</summary>
    public int[] Voicing(int centre)
    {
        var root = Root;
        int[] notes = [.. Classes.Select(c => Pitch.Near(c, centre)).Order()];
        for (var i = 1; i < notes.Length; i++)
        {
            var low = notes[i - 1];
            var high = notes[i];
            if (high - low != 1)
                continue;
            // Two notes half a tone apart sound harsh: the root is left to the bass, or the upper note goes down an octave.
            return notes.Length > 3 && (low % 12 == root || high % 12 == root)
                ? [.. notes.Where(n => n % 12 != root)]
                : [.. notes.Where(n => n != high).Append(high - 12).Order()];
        }
        return notes;
    }
}
