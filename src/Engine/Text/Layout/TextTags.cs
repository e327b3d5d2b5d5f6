namespace Zomvara.Engine;

/// <summary>The style that tags give to a part of a text. Colours replace the text's own colour and are multiplied by its alpha.</summary>
internal readonly record struct TagStyle(FontStyle Style, int Size, Color Color, bool HasColor, string? Link)
{
    public static readonly TagStyle None = new(FontStyle.Normal, 0, default, HasColor: false, null);
}

/// <summary>
/// Reads the tags b, i, size, color, material, link and a. Unknown tags, and closing tags without an opening one, are plain text. A tag
/// that is never closed applies up to the end.
/// </summary>
internal sealed class TextTags
{
    public const byte Hidden = byte.MaxValue;
    private const int MaxTagLength = 300;

    private static readonly Dictionary<string, Color> named = new(StringComparer.OrdinalIgnoreCase)
    {
        ["aqua"] = Color.Rgb(0x00FFFF),
        ["black"] = Color.Rgb(0x000000),
        ["blue"] = Color.Rgb(0x0000FF),
        ["brown"] = Color.Rgb(0xA52A2A),
        ["cyan"] = Color.Rgb(0x00FFFF),
        ["darkblue"] = Color.Rgb(0x0000A0),
        ["fuchsia"] = Color.Rgb(0xFF00FF),
        ["green"] = Color.Rgb(0x008000),
        ["gray"] = Color.Rgb(0x808080),
        ["grey"] = Color.Rgb(0x808080),
        ["lightblue"] = Color.Rgb(0xADD8E6),
        ["lime"] = Color.Rgb(0x00FF00),
        ["magenta"] = Color.Rgb(0xFF00FF),
        ["maroon"] = Color.Rgb(0x800000),
        ["navy"] = Color.Rgb(0x000080),
        ["olive"] = Color.Rgb(0x808000),
        ["orange"] = Color.Rgb(0xFFA500),
        ["purple"] = Color.Rgb(0x800080),
        ["red"] = Color.Rgb(0xFF0000),
        ["silver"] = Color.Rgb(0xC0C0C0),
        ["teal"] = Color.Rgb(0x008080),
        ["white"] = Color.Rgb(0xFFFFFF),
        ["yellow"] = Color.Rgb(0xFFFF00),
    };

    private readonly List<(char Name, int Outer)> open = [];

    /// <summary>The styles in use. The first one is that of text without tags.</summary>
    public List<TagStyle> Styles { get; } = [TagStyle.None];

    /// <summary>Writes the index of each character's style, or <see cref="Hidden"/> for letters of tags.</summary>
    public void Read(string text, Span<byte> styleOf)
    {
        Styles.Clear();
        Styles.Add(TagStyle.None);
        open.Clear();
        var now = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '<' && ReadTag(text.AsSpan(i), ref now) is var length and > 0)
            {
                styleOf.Slice(i, length).Fill(Hidden);
                i += length - 1;
            }
            else
            {
                styleOf[i] = (byte)now;
            }
        }
    }

    public static bool TryParseColor(ReadOnlySpan<char> value, out Color color)
    {
        value = value.Trim('"');
        if (value.StartsWith("#"))
            return Color.TryParseHex(value, out color);
        return named.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(value, out color);
    }

    /// <summary>Reads a tag and returns its length, or 0 if there is none.</summary>
    private int ReadTag(ReadOnlySpan<char> text, ref int now)
    {
        var end = text[..Math.Min(text.Length, MaxTagLength)].IndexOf('>');
        if (end < 2)
            return 0;
        var body = text[1..end];
        if (body[0] == '/')
        {
            var name = Name(body[1..]);
            if (name == '\0')
                return 0;
            // The last open tag of this name ends, and with it all tags that were opened inside.
            var at = open.FindLastIndex(o => o.Name == name);
            if (at < 0)
                return 0;
            now = open[at].Outer;
            open.RemoveRange(at, open.Count - at);
            return end + 1;
        }
        var equals = body.IndexOf('=');
        var key = equals < 0 ? body : body[..equals];
        var value = equals < 0 ? default : body[(equals + 1)..];
        var kind = Name(key);
        if (kind == '\0' && key.StartsWith("a "))
            kind = 'a';
        if (!Apply(kind, value, Styles[now], out var next) || Styles.Count >= Hidden)
            return 0;
        open.Add((kind, now));
        var known = Styles.IndexOf(next);
        if (known < 0)
        {
            known = Styles.Count;
            Styles.Add(next);
        }
        now = known;
        return end + 1;
    }

    private static char Name(ReadOnlySpan<char> name) =>
        name switch
        {
            "b" => 'b',
            "i" => 'i',
            "size" => 's',
            "color" => 'c',
            "material" => 'm',
            "link" => 'l',
            "a" => 'a',
            _ => '\0',
        };

    private static bool Apply(char kind, ReadOnlySpan<char> value, TagStyle outer, out TagStyle inner)
    {
        inner = outer;
        switch (kind)
        {
            case 'b' when value.IsEmpty:
                inner = outer with { Style = outer.Style | FontStyle.Bold };
                return true;
            case 'i' when value.IsEmpty:
                inner = outer with { Style = outer.Style | FontStyle.Italic };
                return true;
            case 's' when int.TryParse(value.Trim('"'), out var size) && size > 0:
                inner = outer with { Size = Math.Min(size, 500) };
                return true;
            case 'c' when TryParseColor(value, out var color):
                inner = outer with { Color = color, HasColor = true };
                return true;
            case 'm' when !value.IsEmpty:
                return true;
            case 'l' or 'a' when !value.IsEmpty:
                inner = outer with { Link = value.Trim('"').ToString() };
                return true;
            default:
                return false;
        }
    }
}
