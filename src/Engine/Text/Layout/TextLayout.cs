using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// Lays out a string: tags, shaping, lines, positions and triangles. Every character of the string has six vertices (two triangles), also
/// blanks and letters of tags. If a character has more glyphs, their vertices come after those of the last character.
/// </summary>
public sealed class TextLayout
{
    public const int VerticesPerCharacter = 6;

    /// <summary>Longer texts are cut. They can come from level files, and nobody would read so much in the game.</summary>
    public const int MaxCharacters = 50_000;

    private readonly record struct Run(FontFace Face, int Start, int End, byte Style, bool RightToLeft);

    private readonly TextTags tags = new();
    private readonly LineBreaks breaks = new();
    private readonly List<Run> runs = [];
    private readonly List<ShapedGlyph> glyphs = [];
    private readonly List<TextLine> lineList = [];
    private readonly List<TextCharacter> characterList = [];
    private readonly List<UIVertex> vertexList = [];
    private TextCell[] cells = [];
    private Font[] fonts = [];
    private byte[] styles = [];
    private byte[] levels = [];
    private int[] order = [];
    private bool mixed;
    private string text = "";
    private TextSettings settings = new() { font = null! };

    /// <summary>The laid-out lines, from the top down.</summary>
    public IReadOnlyList<TextLine> lines => lineList;

    /// <summary>An entry for each character of the string, and one more for the caret at its end.</summary>
    public IReadOnlyList<TextCharacter> characters => characterList;

    /// <summary>The triangles, after a call of <see cref="Build"/>.</summary>
    public List<UIVertex> vertices => vertexList;

    /// <summary>The number of characters up to the end of the last visible line.</summary>
    public int characterCountVisible { get; private set; }

    /// <summary>Width of the widest line and height of all lines.</summary>
    public Vector2 size { get; private set; }

    /// <summary>The font size in use, which best fit may have changed.</summary>
    public int fontSize { get; private set; }

    /// <summary>Finds the lines and the positions of all characters.</summary>
    public void Lay(string text, in TextSettings settings)
    {
        if (text.Length > MaxCharacters)
            text = text[..MaxCharacters];
        this.text = text;
        this.settings = settings;
        if (cells.Length < text.Length)
        {
            var length = Math.Max(text.Length, cells.Length * 2);
            cells = new TextCell[length];
            fonts = new Font[length];
            styles = new byte[length];
        }
        if (settings.richText && text.Contains('<'))
            tags.Read(text, styles);
        else
            styles.AsSpan(0, text.Length).Clear();
        if (!settings.richText)
            tags.Styles.RemoveRange(1, tags.Styles.Count - 1);

        FindFonts();
        fontSize = settings.fontSize;
        if (settings.bestFit)
            fontSize = FindBestSize();
        LayAt(fontSize);
        Place();
    }

    /// <summary>Builds the triangles. Tags can replace the text's colour.</summary>
    public void Build(Color color)
    {
        var atlas = GlyphAtlas.Shared;
        for (var attempt = 0; attempt < 3; attempt++)
        {
            var version = atlas.Version;
            Emit(color, atlas);
            // A new letter can change the texture positions of the others.
            if (atlas.Version == version)
                break;
        }
        if (settings.alignByGeometry)
            AlignShapes();
    }

    /// <summary>The address of the link that a character belongs to.</summary>
    public string? LinkAt(int character) =>
        character < 0 || character >= text.Length || styles[character] == TextTags.Hidden ? null : tags.Styles[styles[character]].Link;

    public bool IsTagLetter(int character) => styles[character] == TextTags.Hidden;

    /// <summary>The line of a character or a caret.</summary>
    /// <param name="character">The index of the character, or of the one behind the caret.</param>
    /// <param name="endsLine">
    /// Where a full line breaks without a blank, a caret can stand at its end or at the start of the next one, with the same index. True means
    /// the end.
    /// </param>
    public int LineOf(int character, bool endsLine = false)
    {
        var line = lineList.Count - 1;
        while (line > 0 && lineList[line].startCharIndex > character)
            line--;
        return endsLine && lineList[line].startCharIndex == character && BreaksWithoutBlank(line - 1) ? line - 1 : line;
    }

    /// <summary>The caret position nearest to a point.</summary>
    public int CaretAt(Vector2 point) => CaretAt(point, out _);

    /// <param name="point">Where to look.</param>
    /// <param name="endsLine">Whether the point is nearer to the end of a full line than to the start of the next one.</param>
    public int CaretAt(Vector2 point, out bool endsLine)
    {
        var line = 0;
        while (line < lineList.Count - 1 && point.Y < lineList[line + 1].topY)
            line++;
        var (start, end) = (lineList[line].startCharIndex, LineEnd(line));
        var best = NearestCaret(start, end, point.X);
        endsLine = best == end && BreaksWithoutBlank(line);
        return best;
    }

    private int NearestCaret(int start, int end, float x)
    {
        // Whoever points beside the line means its start or its end, whatever stands there: "שלום abc".
        if (mixed && SideOf(start, end, x) is var side and not 0)
            return side > 0 == ParagraphRunsLeft(start) ? start : end;
        var (best, nearest) = (start, float.MaxValue);
        var next = start;
        for (var c = start; c <= end; c++)
        {
            if (c < next)
                continue;
            next = Letters.After(text, c);
            if (c < text.Length && styles[c] == TextTags.Hidden)
                continue;
            var distance = MathF.Abs(CaretX(c, endsLine: c == end) - x);
            if (distance >= nearest)
                continue;
            best = c;
            nearest = distance;
        }
        return best;
    }

    /// <summary>Whether a place is left of these characters (-1), right of them (1) or between them.</summary>
    private int SideOf(int start, int end, float x)
    {
        var (left, right) = (float.MaxValue, float.MinValue);
        for (var c = start; c < end; c++)
        {
            left = MathF.Min(left, characterList[c].cursorX);
            right = MathF.Max(right, characterList[c].cursorX + characterList[c].width);
        }
        if (x <= left)
            return -1;
        return x >= right ? 1 : 0;
    }

    /// <summary>The x position of a caret before a character. In right-to-left text, that is the character's right edge.</summary>
    public float CaretX(int character, bool endsLine = false)
    {
        if (endsLine && LineOf(character, endsLine) < LineOf(character))
            return EndOf(character - 1);
        var here = characterList[character];
        if (!mixed)
            return here.cursorX;
        if (here.width > 0)
            return RunsLeft(character) ? here.cursorX + here.width : here.cursorX;
        if (character == lineList[LineOf(character)].startCharIndex)
            return here.cursorX;
        // At the end of a line, the last character can stand anywhere in it: "אבג 12".
        return EndOf(character - 1);
    }

    /// <summary>The x position of a caret behind a character.</summary>
    private float EndOf(int character)
    {
        var last = characterList[character];
        return mixed && RunsLeft(character) ? last.cursorX : last.cursorX + last.width;
    }

    /// <summary>Whether the paragraph of a caret is read from right to left, so that its next character stands further left.</summary>
    public bool ParagraphRunsLeft(int caret)
    {
        if (!mixed)
            return false;
        // The caret may already stand in a longer text, which isn't laid out yet.
        var start = text.AsSpan(0, Math.Min(caret, text.Length)).LastIndexOf('\n') + 1;
        var length = text.AsSpan(start).IndexOf('\n');
        var end = length < 0 ? text.Length : start + length;
        return TextDirection.LevelOf(text.AsSpan(start..end), styles.AsSpan(start..end)) == 1;
    }

    /// <summary>The last caret position of a line: before the line break or the blank that ends it, or behind its last letter.</summary>
    public int LineEnd(int line)
    {
        if (line + 1 >= lineList.Count)
            return text.Length;
        var next = lineList[line + 1].startCharIndex;
        return BreaksWithoutBlank(line) ? next : Math.Max(lineList[line].startCharIndex, next - 1);
    }

    /// <summary>Whether the text goes on in the next line without a blank, as Japanese does.</summary>
    private bool BreaksWithoutBlank(int line) =>
        line >= 0 && line + 1 < lineList.Count && !breaks.IsBlank(lineList[line + 1].startCharIndex - 1);

    private int FindBestSize()
    {
        var (low, high) = (Math.Max(1, settings.minSize), Math.Max(Math.Max(1, settings.minSize), settings.maxSize));
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            LayAt(middle);
            if (size.X <= settings.rect.width + .01f && size.Y <= settings.rect.height + .01f)
                low = middle;
            else
                high = middle - 1;
        }
        return low;
    }

    private void LayAt(int fontSize)
    {
        runs.Clear();
        glyphs.Clear();
        lineList.Clear();
        mixed = TextDirection.HasRightToLeft(text);
        if (mixed)
        {
            if (levels.Length < text.Length)
                levels = new byte[cells.Length];
            TextDirection.FindLevels(text, styles, levels);
        }
        FindRuns(fontSize);
        Shape();
        BreakLines(settings.font.GetFace(fontSize, settings.fontStyle));
    }

    /// <summary>
    /// Finds the font of each character. What the text's own font lacks comes from fonts of the player's system. Between such words, digits
    /// and full stops come from the same font as the words.
    /// </summary>
    private void FindFonts()
    {
        var own = settings.font;
        var words = own;
        for (var c = 0; c < text.Length; c++)
        {
            if (text[c] == '\n')
                words = own;
            if (!IsShown(c))
            {
                fonts[c] = own;
                continue;
            }
            if (c > 0 && ChangesLetterBefore(text[c]))
            {
                fonts[c] = fonts[c - 1];
                continue;
            }
            var code = char.IsSurrogatePair(text, c) ? char.ConvertToUtf32(text[c], text[c + 1]) : text[c];
            if (StandsBetweenWords(text[c]))
            {
                fonts[c] = text[c] == ' ' || words.HasCharacter(code) ? words : FontFor(code);
                continue;
            }
            words = fonts[c] = FontFor(code);
            // Fonts with symbols have digits that look like nothing else in the text.
            if (IsSymbol(c))
                words = own;
        }
        TakeFontsOfNextWords(own);
    }

    /// <summary>
    /// Gives a number right before a word the font of the word: "3.5年". A blank before a letter of the text's own font becomes as wide as the
    /// one after it.
    /// </summary>
    private void TakeFontsOfNextWords(Font own)
    {
        var words = own;
        Font? next = null;
        for (var c = text.Length - 1; c >= 0; c--)
        {
            if (text[c] == '\n')
                words = own;
            if (!IsShown(c))
                continue;
            if (!IsOfNumber(c) || fonts[c] != own)
                words = IsSymbol(c) || text[c] == ' ' ? own : fonts[c];
            else if (words.HasCharacter(text[c]))
                fonts[c] = words;
            if (text[c] == ' ' && next == own)
                fonts[c] = own;
            next = fonts[c];
        }
    }

    private Font FontFor(int code)
    {
        var own = settings.font;
        return own.HasCharacter(code) || code <= char.MaxValue && char.IsWhiteSpace((char)code) ? own : Fonts.Fallback.For(code) ?? own;
    }

    /// <summary>Finds runs of characters with the same font, style and direction.</summary>
    private void FindRuns(int fontSize)
    {
        var own = settings.font;
        var start = 0;
        while (start < text.Length)
        {
            if (!IsShown(start))
            {
                cells[start++] = default;
                continue;
            }
            var (used, style) = (fonts[start], styles[start]);
            var level = mixed ? levels[start] : (byte)0;
            var end = start + 1;
            while (end < text.Length && IsShown(end) && styles[end] == style && fonts[end] == used && (!mixed || levels[end] == level))
                end++;
            var tag = tags.Styles[style];
            var size = tag.Size > 0 ? tag.Size : fontSize;
            var face = used.GetFace(used == own ? size : own.FallbackSize(size), tag.Style | settings.fontStyle);
            runs.Add(new Run(face, start, end, style, (level & 1) == 1));
            start = end;
        }
    }

    private void Shape()
    {
        for (var r = 0; r < runs.Count; r++)
        {
            var run = runs[r];
            for (var c = run.Start; c < run.End; c++)
                cells[c] = new TextCell { Run = r, Gap = run.Face.LetterGap };
            var first = glyphs.Count;
            run.Face.Shape(text, run.Start, run.End - run.Start, run.RightToLeft, glyphs);
            var shaped = CollectionsMarshal.AsSpan(glyphs);
            for (var g = first; g < shaped.Length; g++)
            {
                ref var cell = ref cells[shaped[g].Character];
                if (cell.GlyphCount++ == 0)
                    cell.FirstGlyph = g;
                cell.Advance += shaped[g].Advance;
            }
        }
    }

    private void BreakLines(FontFace usual)
    {
        size = Vector2.Zero;
        breaks.Read(text, styles, cells, settings);
        var (start, next) = (0, 0);
        do
        {
            start = next;
            next = breaks.NextLine(start);
            AddLine(start, next, usual);
        } while (next < text.Length || (next > start && breaks.IsLineBreak(next - 1)));
    }

    private void AddLine(int start, int end, FontFace usual)
    {
        var (width, last, height) = (0f, end - 1, 0f);
        while (last >= start && (cells[last].Advance == 0 || breaks.IsBlank(last)))
            last--;
        for (var c = start; c <= last; c++)
            width += cells[c].Advance;
        if (last >= start)
            width -= cells[last].Gap;
        var run = -1;
        for (var c = start; c < end; c++)
        {
            if (cells[c].GlyphCount == 0 || cells[c].Run == run)
                continue;
            run = cells[c].Run;
            height = MathF.Max(height, runs[run].Face.LineHeight);
        }
        if (height == 0)
            height = usual.LineHeight;
        // Until the whole text is placed, upper edges are relative to that of the first line.
        var top = lineList.Count == 0 ? 0 : lineList[^1].topY - lineList[^1].height * settings.lineSpacing;
        lineList.Add(new TextLine(start, top, height, width));
        size = new Vector2(MathF.Max(size.X, width), height - top);
    }

    private void Place()
    {
        var rect = settings.rect;
        characterCountVisible = text.Length;
        if (settings.truncate)
            Truncate(rect.height + .01f);
        CollectionsMarshal.SetCount(characterList, text.Length + 1);
        var row = (int)settings.alignment / 3;
        var column = (int)settings.alignment % 3;
        var usual = settings.font.GetFace(fontSize, settings.fontStyle);
        var step = usual.GetSheet(settings.pixelsPerUnit).Step;
        var shown = size.Y;
        var top = row switch
        {
            0 => rect.yMax,
            1 => rect.yMax - Snap((rect.height - shown) / 2, step),
            _ => rect.yMin + shown,
        };
        for (var l = 0; l < lineList.Count; l++)
        {
            var line = lineList[l] with { topY = lineList[l].topY + top };
            lineList[l] = line;
            var end = l + 1 < lineList.Count ? lineList[l + 1].startCharIndex : characterCountVisible;
            var free = rect.width - line.width;
            var indent = column switch
            {
                0 => 0,
                1 => Snap(free / 2, step),
                _ => free,
            };
            PlaceLine(line, end, rect.xMin + indent, usual, step);
        }
        if (characterCountVisible < text.Length)
        {
            var last = characterList[characterCountVisible];
            for (var c = characterCountVisible + 1; c <= text.Length; c++)
                characterList[c] = last with { width = 0 };
        }
    }

    private void Truncate(float height)
    {
        var lines = lineList.Count;
        while (lines > 1 && lineList[lines - 1].height - lineList[lines - 1].topY > height)
            lines--;
        if (lines == lineList.Count)
            return;
        characterCountVisible = lineList[lines].startCharIndex;
        lineList.RemoveRange(lines, lineList.Count - lines);
        size = size with { Y = lineList[^1].height - lineList[^1].topY };
    }

    private void PlaceLine(in TextLine line, int end, float x, FontFace usual, float step)
    {
        var ascent = 0f;
        var run = -1;
        for (var c = line.startCharIndex; c < end; c++)
        {
            if (cells[c].GlyphCount == 0 || cells[c].Run == run)
                continue;
            run = cells[c].Run;
            ascent = MathF.Max(ascent, runs[run].Face.Ascent);
        }
        if (ascent == 0)
            ascent = usual.Ascent;
        var baseline = line.topY - Snap(ascent, step);
        var length = end - line.startCharIndex;
        var words = length;
        var blanksHangLeft = false;
        if (mixed)
        {
            if (order.Length < length)
                order = new int[cells.Length];
            // The last blanks of a full line hang over its end, so that they don't indent it. At the end of a paragraph, more may follow.
            var isFull = end < text.Length && !breaks.IsLineBreak(end - 1);
            while (isFull && words > 0 && breaks.IsBlank(line.startCharIndex + words - 1))
                words--;
            TextDirection.Order(levels, line.startCharIndex, order.AsSpan(0, words));
            blanksHangLeft = words < length && ParagraphRunsLeft(line.startCharIndex);
            for (var c = line.startCharIndex + words; c < end; c++)
            {
                order[c - line.startCharIndex] = c;
                levels[c] = (byte)(blanksHangLeft ? 1 : 0);
            }
        }
        var places = CollectionsMarshal.AsSpan(characterList);
        var left = x;
        for (var i = 0; i < length; i++)
        {
            var c = mixed ? order[i] : line.startCharIndex + i;
            ref var cell = ref cells[c];
            var hangsLeft = blanksHangLeft && i >= words;
            if (hangsLeft)
                left -= cell.Advance;
            cell.X = hangsLeft ? left : x;
            cell.Baseline = baseline;
            places[c] = new TextCharacter(cell.X, cell.Advance);
            if (!hangsLeft)
                x += cell.Advance;
        }
        places[end] = new TextCharacter(x, 0);
    }

    private void Emit(Color color, GlyphAtlas atlas)
    {
        var count = characterCountVisible * VerticesPerCharacter;
        CollectionsMarshal.SetCount(vertexList, count);
        CollectionsMarshal.AsSpan(vertexList).Clear();
        var (perU, perV) = (1f / atlas.Width, 1f / atlas.Height);
        var edge = settings.rect.xMin;
        foreach (var run in runs)
        {
            if (run.Start >= characterCountVisible)
                break;
            var sheet = run.Face.GetSheet(settings.pixelsPerUnit);
            var step = sheet.Step;
            var tag = tags.Styles[run.Style];
            var packed = (tag.HasColor ? tag.Color with { a = tag.Color.a * color.a } : color).Packed;
            var end = Math.Min(run.End, characterCountVisible);
            for (var c = run.Start; c < end; c++)
            {
                ref readonly var cell = ref cells[c];
                var x = cell.X;
                for (var g = 0; g < cell.GlyphCount; g++)
                {
                    var glyph = glyphs[cell.FirstGlyph + g];
                    ref readonly var image = ref sheet[glyph.Glyph];
                    if (!image.IsEmpty)
                    {
                        var at = c * VerticesPerCharacter;
                        if (g > 0 && vertexList[at].color != 0)
                        {
                            at = vertexList.Count;
                            CollectionsMarshal.SetCount(vertexList, at + VerticesPerCharacter);
                        }
                        var quad = CollectionsMarshal.AsSpan(vertexList).Slice(at, VerticesPerCharacter);
                        // Positions are rounded relative to the rectangle's edge, which the canvas puts on a whole pixel.
                        var left = edge + Snap(x + glyph.DX - edge, step);
                        var line = cell.Baseline + Snap(glyph.DY, step);
                        Quads.Write(
                            quad,
                            left + image.x0,
                            line + image.y0,
                            left + image.x1,
                            line + image.y1,
                            image.u * perU,
                            image.v * perV,
                            (image.u + image.width) * perU,
                            (image.v + image.height) * perV,
                            packed
                        );
                    }
                    x += glyph.Advance;
                }
            }
        }
    }

    /// <summary>Moves the lines so that the visible parts of the letters are aligned, and not their advances.</summary>
    private void AlignShapes()
    {
        var all = CollectionsMarshal.AsSpan(vertexList);
        var rect = settings.rect;
        var (low, high) = (float.MaxValue, float.MinValue);
        for (var l = 0; l < lineList.Count; l++)
        {
            var from = lineList[l].startCharIndex * VerticesPerCharacter;
            var to = (l + 1 < lineList.Count ? lineList[l + 1].startCharIndex : characterCountVisible) * VerticesPerCharacter;
            var (left, right) = (float.MaxValue, float.MinValue);
            foreach (ref readonly var v in all[from..to])
            {
                if (v.uv == Vector2.Zero)
                    continue;
                left = MathF.Min(left, v.position.X);
                right = MathF.Max(right, v.position.X);
                low = MathF.Min(low, v.position.Y);
                high = MathF.Max(high, v.position.Y);
            }
            if (left > right)
                continue;
            var shift = ((int)settings.alignment % 3) switch
            {
                0 => rect.xMin - left,
                1 => MathF.Floor(rect.xMin + (rect.width - right + left) / 2 - left),
                _ => rect.xMax - right,
            };
            foreach (ref var v in all[from..to])
                v.position.X += shift;
        }
        if (low > high)
            return;
        var rise = ((int)settings.alignment / 3) switch
        {
            0 => rect.yMax - high,
            1 => MathF.Floor(rect.yMin + (rect.height - high + low) / 2 - low),
            _ => rect.yMin - low,
        };
        foreach (ref var v in all)
            v.position.Y += rise;
    }

    private bool RunsLeft(int character) => character < text.Length && (levels[character] & 1) == 1;

    private static float Snap(float value, float step) => MathF.Floor(value / step + .5f) * step;

    private bool IsShown(int c) => styles[c] != TextTags.Hidden && !IsControl(text[c]);

    /// <summary>True for characters that have no picture. Fonts would show a box for them.</summary>
    private static bool IsControl(char c) => c == '\u200B' || char.IsControl(c) && c != '\t';

    /// <summary>True for what belongs to words of any script, so that it should look like them.</summary>
    private static bool StandsBetweenWords(char c) => " .,!?:;…%0123456789".Contains(c);

    private bool IsOfNumber(int c) =>
        char.IsAsciiDigit(text[c])
        || text[c] == '%'
        || text[c] is '.' or ',' or ':' && c > 0 && c + 1 < text.Length && char.IsAsciiDigit(text[c - 1]) && char.IsAsciiDigit(text[c + 1]);

    /// <summary>True for the second half of a character, and for marks that choose another form of the one before.</summary>
    private static bool ChangesLetterBefore(char c) => char.IsLowSurrogate(c) || c is '\u200C' or '\u200D' or >= '\uFE00' and <= '\uFE0F';

    private bool IsSymbol(int c) => char.IsSymbol(text, c) || ChangesLetterBefore(text[c]);
}
