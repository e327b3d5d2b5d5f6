using System.Globalization;

namespace Zomvara.Engine;

/// <summary>A font drawn pixel by pixel. Size 8 shows it as drawn, 16 twice as large. There are no sizes in between.</summary>
public sealed class PixelFont : Font
{
    private const int DrawnSize = 8;

    /// <summary>Pairs that change places in texts that run to the left.</summary>
    private const string Brackets = "()[]{}<>«»‹›≤≥";

    /// <summary>
    /// A letter's rectangle in the texture, its first row counted from the top of capitals, and the distance to the next letter.
    /// </summary>
    private readonly record struct Letter(int X, int Y, int Width, int Height, int Top, int Advance);

    private readonly Dictionary<int, int> glyphs = [];
    private readonly List<Letter> letters = [];
    private readonly Dictionary<(int, int), int> kerning = [];
    private readonly Dictionary<int, PixelFace> faces = [];
    private readonly uint[] pixels;
    private readonly int pictureWidth;
    private int capitals = 7;
    private int lineToLine = 13;
    private int wordSpace = 3;

    public override string name { get; }
    public override bool dynamic => false;
    public override int fontSize => DrawnSize;

    /// <summary>The font for bold text, or null.</summary>
    public PixelFont? bold { get; set; }

    /// <summary>
    /// Makes a font from a texture with all letters, a table with a line for each letter ("code x y width height top advance"; the first
    /// line has the font's measures), and the pairs of letters with another distance ("font letter pixels letters").
    /// </summary>
    public PixelFont(string name, uint[] pixels, int pictureWidth, string table, string pairs = "")
    {
        this.name = name;
        this.pixels = pixels;
        this.pictureWidth = pictureWidth;
        // Glyph 0 is the space.
        letters.Add(default);
        foreach (var line in table.AsSpan().EnumerateLines())
        {
            if (line.StartsWith("# above"))
                ReadMeasures(line);
            else if (!line.IsEmpty && line[0] != '#')
                ReadLetter(line.ToString());
        }
        letters[0] = new Letter(0, 0, 0, 0, 0, wordSpace);
        ReadPairs(pairs);
    }

    public override bool HasCharacter(int codePoint) => glyphs.ContainsKey(codePoint);

    internal override int FallbackSize(int size) => 10 * Steps(size);

    internal override FontFace GetFace(int size, FontStyle style)
    {
        if ((style & FontStyle.Bold) != 0 && bold is not null)
            return bold.GetFace(size, style & ~FontStyle.Bold);
        var steps = Steps(size);
        if (!faces.TryGetValue(steps, out var face))
            faces[steps] = face = new PixelFace(this, steps);
        return face;
    }

    /// <summary>Other sizes are rounded to the nearest multiple, and down in the middle, so that texts don't outgrow their space.</summary>
    private static int Steps(int size) => Math.Max(1, (size + 2) / DrawnSize);

    private void ReadMeasures(ReadOnlySpan<char> line)
    {
        foreach (var part in line[1..].ToString().Split(','))
        {
            var words = part.Trim();
            var number = int.Parse(words[(words.LastIndexOf(' ') + 1)..], CultureInfo.InvariantCulture);
            if (words.StartsWith("capitals"))
                capitals = number;
            else if (words.StartsWith("from line"))
                lineToLine = number;
            else if (words.StartsWith("word space"))
                wordSpace = number;
        }
    }

    private void ReadLetter(string line)
    {
        var f = line.Split(' ');
        int Field(int i) => int.Parse(f[i], CultureInfo.InvariantCulture);
        glyphs[int.Parse(f[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture)] = letters.Count;
        letters.Add(new Letter(Field(1), Field(2), Field(3), Field(4), Field(5), Field(6)));
    }

    /// <summary>Reads the pairs of letters with another distance. Letters with accents count like those without.</summary>
    private void ReadPairs(string text)
    {
        var rows = new Dictionary<char, List<(string Right, int By)>>();
        foreach (var line in text.Split('\n'))
        {
            var f = line.TrimEnd('\r').Split(' ');
            if (f.Length != 4 || f[0] != name)
                continue;
            if (!rows.TryGetValue(f[1][0], out var row))
                rows[f[1][0]] = row = [];
            row.Add((f[3], int.Parse(f[2], CultureInfo.InvariantCulture)));
        }
        if (rows.Count == 0)
            return;
        var likes = new Dictionary<char, List<int>>();
        foreach (var (code, glyph) in glyphs)
        {
            if (code > char.MaxValue)
                continue;
            var plain = PlainLetters.Of((char)code);
            if (!likes.TryGetValue(plain, out var same))
                likes[plain] = same = [];
            same.Add(glyph);
        }
        foreach (var (left, row) in rows)
        {
            if (!likes.TryGetValue(left, out var lefts))
                continue;
            foreach (var (rights, by) in row)
            foreach (var right in rights)
                if (likes.TryGetValue(right, out var same))
                    foreach (var a in lefts)
                    foreach (var b in same)
                        kerning[(a, b)] = by;
        }
    }

    private sealed class PixelFace : FontFace
    {
        private readonly PixelFont font;
        private readonly int steps;
        private readonly PixelSheet sheet;

        public PixelFace(PixelFont font, int steps)
        {
            this.font = font;
            this.steps = steps;
            // Capitals are centred in the height of a line.
            var above = (font.lineToLine - font.capitals) / 2;
            Ascent = (font.capitals + above) * steps;
            LineHeight = font.lineToLine * steps;
            Descent = LineHeight - Ascent;
            LetterGap = steps;
            sheet = new PixelSheet(font, steps);
        }

        public override void Shape(ReadOnlySpan<char> text, int start, int count, bool rightToLeft, List<ShapedGlyph> into)
        {
            var last = 0;
            for (var i = start; i < start + count; i++)
            {
                int code = text[i];
                var at = i;
                if (i + 1 < start + count && char.IsSurrogatePair(text[i], text[i + 1]))
                    code = char.ConvertToUtf32(text[i], text[++i]);
                if (rightToLeft && Brackets.IndexOf(text[at]) is >= 0 and var bracket)
                    code = Brackets[bracket ^ 1];
                font.glyphs.TryGetValue(code, out var glyph);
                if (last != 0 && glyph != 0 && font.kerning.TryGetValue((last, glyph), out var by))
                {
                    var before = into[^1];
                    into[^1] = before with { Advance = before.Advance + by * steps };
                }
                into.Add(new ShapedGlyph(glyph, at, (code == '\t' ? 4 : 1) * font.letters[glyph].Advance * steps, 0, 0));
                last = glyph;
            }
        }

        public override GlyphSheet GetSheet(float pixelsPerUnit) => sheet;
    }

    private sealed class PixelSheet(PixelFont font, int steps) : GlyphSheet(font.letters.Count)
    {
        protected override GlyphImage? Make(int glyph)
        {
            var l = font.letters[glyph];
            if (l.Width == 0)
                return default(GlyphImage);
            var atlas = GlyphAtlas.Shared;
            var (u, v) = atlas.Place(l.Width, l.Height);
            for (var y = 0; y < l.Height; y++)
            {
                var row = atlas.Row(u, v + y, l.Width);
                for (var x = 0; x < l.Width; x++)
                    row[x] = font.pixels[(l.Y + y) * font.pictureWidth + l.X + x] | 0x00FFFFFF;
            }
            atlas.Texture.Apply();
            var top = (font.capitals - l.Top) * steps;
            return new GlyphImage(0, top - l.Height * steps, l.Width * steps, top, u, v, l.Width, l.Height);
        }
    }
}
