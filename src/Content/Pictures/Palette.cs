/*
 * Reads the list of inks and gives them numbers in the order of their lines, so that pictures can
 * store a byte per pixel. Rows before "[night]" define inks; rows after it are pairs of known
 * inks, the second of which replaces the first at night. Names are checked while reading, so a
 * wrong one is reported with its line.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>The colour palette. An "ink" is the number of a colour; 0 is transparent.</summary>
public sealed class Palette
{
    public const string Path = "pictures/palette.txt";

    /// <summary>
    /// Number 0 is taken here in the names, the list and the colours alike, so the first ink of the
    /// file gets 1. The three must grow together, as a number is an index into both lists.
    /// </summary>
    private readonly Dictionary<string, byte> numbers = new() { [""] = 0 };
    private readonly List<string> names = [""];
    private readonly List<uint> colors = [0];
    private readonly Dictionary<uint, byte> byColor = [];
    private readonly byte[] night;

    public Palette(Source source)
    {
        var changes = new List<(byte Day, byte Night)>();
        var inNight = false;
        foreach (var (line, f) in source.Rows(Path))
        {
            if (f[0] == "[night]")
                inNight = true;
            else if (f.Length < 2)
                throw new ContentError(Path, line, "an ink has a name and a colour");
            else if (inNight)
                changes.Add((Find(f[0], Path, line), Find(f[1], Path, line)));
            else
                Add(f[0], f[1], line);
        }
        // Built after the loop, when the count of inks is final. An ink without a pair stays
        // itself. Pairs don't chain: with a to b and b to c, a becomes b.
        night = [.. Enumerable.Range(0, names.Count).Select(n => (byte)n)];
        foreach (var (day, other) in changes)
            night[day] = other;
    }

    public byte this[string name] =>
        numbers.TryGetValue(name, out var n) ? n : throw new ContentError(Path, 0, $"no ink is called \"{name}\"");

    public int Count => names.Count;

    public byte Find(string name, string file, int line) =>
        numbers.TryGetValue(name, out var n) ? n : throw new ContentError(file, line, $"no ink is called \"{name}\"");

    /// <summary>Red in the lowest byte, alpha in the highest.</summary>
    public uint Color(byte ink) => colors[ink];

    /// <summary>Which colour replaces which at night. It holds for places, not for people.</summary>
    public byte AtNight(byte ink) => night[ink];

    public float Lightness(byte ink) => .3f * (colors[ink] & 255) + .59f * (colors[ink] >> 8 & 255) + .11f * (colors[ink] >> 16 & 255);

    private void Add(string name, string hex, int line)
    {
        if (hex.Length != 7 || !uint.TryParse(hex.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var rgb))
            throw new ContentError(Path, line, $"\"{hex}\" is no colour");
        if (!numbers.TryAdd(name, (byte)names.Count))
            throw new ContentError(Path, line, $"two inks are called \"{name}\"");
        // Swaps red and blue and makes the ink opaque: "#102030" is read as 0x102030 and stored as
        // 0xFF302010.
        var color = 0xFF000000 | (rgb & 255) << 16 | (rgb & 0xFF00) | rgb >> 16;
        byColor.TryAdd(color, (byte)names.Count);
        names.Add(name);
        colors.Add(color);
    }
}
