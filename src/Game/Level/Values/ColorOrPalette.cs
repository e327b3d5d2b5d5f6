using System.Globalization;

namespace Zomvara;

/// <summary>
/// A colour of a level event: a literal one, or an entry of the level's palette, which recolours every event that names it.
/// </summary>
public readonly record struct ColorOrPalette
{
    private const string PalettePrefix = "pal";
    private const int LastEntry = ZVLevelData.ColorPaletteSize - 1;

    public int? paletteIndex { get; }
    public Color? color { get; }

    public ColorOrPalette(int paletteIndex) => this.paletteIndex = paletteIndex;

    public ColorOrPalette(Color color) => this.color = color;

    public static implicit operator ColorOrPalette(Color color) => new(color);

    public bool isPalette => paletteIndex.HasValue;
    public float? alpha => color?.a;

    public int GetIndex() => paletteIndex ?? -1;

    public ColorOrPalette WithAlpha(float newAlpha) => color is { } c ? c.WithAlpha(newAlpha) : this;

    public static ColorOrPalette FromString(string text)
    {
        if (!text.StartsWith(PalettePrefix, StringComparison.Ordinal))
            return HexToColor(text);
        if (!int.TryParse(text.Replace(PalettePrefix, ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out var index))
            throw new FormatException($"Failed to parse Color in '{text}'.");
        return index is >= 0 and <= LastEntry
            ? new ColorOrPalette(index)
            : throw new FormatException($"Palette index {index} should be between 0 and {LastEntry}.");
    }

    /// <summary>"pal" and the index, or RRGGBB, or RRGGBBAA.</summary>
    public string Encode(bool hasAlpha) =>
        isPalette ? PalettePrefix + paletteIndex!.Value.ToString(CultureInfo.InvariantCulture) : (color ?? Color.black).ToHex(hasAlpha);

    /// <summary>The colour, with the palette of the level that is played or edited.</summary>
    public Color ToColor() => ToColor(ZVLevelData.current?.colorPalette);

    public Color ToColor(string?[]? palette)
    {
        if (paletteIndex is not { } index)
            return color ?? Color.black;
        if (palette is null)
            throw new InvalidOperationException("ColorOrPalette.ToColor: Using level palette but ZVLevelData.current == null.");
        // A damaged level can have anything in its palette, such as a reference to another entry.
        return Color.TryParseHex(palette[index], out var entry) ? entry : Color.black;
    }

    /// <summary>Reads a colour as RRGGBB or RRGGBBAA. Shorter texts are black, and longer ones are cut.</summary>
    private static Color HexToColor(string text)
    {
        if (text.Length < 6)
            return Color.black;
        return Color.TryParseHex(text.AsSpan(0, text.Length >= 8 ? 8 : 6), out var color)
            ? color
            : throw new FormatException($"Failed to parse Color in '{text}'.");
    }
}
