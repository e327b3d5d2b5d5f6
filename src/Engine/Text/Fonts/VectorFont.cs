/*
 * Turns a system or file typeface into shaped glyphs and atlas images. GetFace picks an Outlines
 * per style, which holds the typeface and its HarfBuzz shaper, and a VectorFace per size on top of
 * it. Shape scales HarfBuzz's font units to text units, and GetSheet gives a VectorSheet per
 * resolution, whose Make rasterises a glyph with Skia on first use and copies it into the shared
 * GlyphAtlas. Glyph numbers from shaping index the sheet, so both must use the same typeface. The
 * static lookups keep system fonts by name, so that their faces are shared.
 */
using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Zomvara.Engine;

/// <summary>A font with outlines, from a file or from the player's system. It is rasterised for the current resolution.</summary>
public sealed class VectorFont : Font
{
    /// <summary>
    /// Holds three kinds of key: a requested family, the found family's name, and
    /// "language:samples". Only the last kind can store null, for a search without result.
    /// </summary>
    private static readonly Dictionary<string, VectorFont?> bySystemName = [];

    private readonly SKTypeface typeface;
    private readonly SKFont lookup;
    private readonly Dictionary<(int, FontStyle), FontFace> faces = [];
    /// <summary>
    /// Indexed by FontStyle, 0 to 3, and filled by GetFace. All sizes of a style share one entry.
    /// </summary>
    private readonly Outlines?[] outlines = new Outlines?[4];
    /// <summary>
    /// What is known of each character up to char.MaxValue: 0 is not asked yet, 1 is present, 2 is
    /// missing.
    /// </summary>
    private readonly byte[] coverage = new byte[char.MaxValue + 1];

    public override string name { get; }
    public override bool dynamic => true;
    public override int fontSize => 8;

    public VectorFont(string name, SKTypeface typeface)
    {
        this.name = name;
        this.typeface = typeface;
        lookup = new SKFont(typeface);
    }

    public static VectorFont FromFile(string name, string path) =>
        new(name, SKTypeface.FromFile(path) ?? throw new FileNotFoundException($"\"{path}\" is not a font"));

    /// <summary>Finds a font of the player's system by its family name, or the system's usual font.</summary>
    public static VectorFont System(string? family = null)
    {
        var key = family ?? "";
        // The key is the requested name, even if the system answers with another family or its
        // default, so the search isn't repeated.
        if (bySystemName.TryGetValue(key, out var font) && font is not null)
            return font;
        var found = (family is null ? null : Readable(SKFontManager.Default.MatchFamily(family))) ?? SKTypeface.Default;
        return bySystemName[key] = new VectorFont(found.FamilyName, found);
    }

    /// <summary>Finds a font of the player's system that has a character, or returns null.</summary>
    internal static VectorFont? SystemFor(int codePoint)
    {
        // The system's match is only a suggestion. The font's own glyph table decides at the end,
        // so a match without the character gives null.
        if (Readable(SKFontManager.Default.MatchCharacter(codePoint)) is not { } found)
            return null;
        // A family can have several fonts, and not all with the same letters.
        if (!bySystemName.TryGetValue(found.FamilyName, out var font) || font?.HasCharacter(codePoint) != true)
            font = bySystemName[found.FamilyName] = new VectorFont(found.FamilyName, found);
        return font.HasCharacter(codePoint) ? font : null;
    }

    /// <summary>
    /// Finds the font of the player's system that has most of these characters, in the form for a language ("ja", "zh-Hant"). One character
    /// isn't enough to ask for: some fonts have only a few of a script.
    /// </summary>
    public static VectorFont? SystemFor(string samples, string language)
    {
        var key = $"{language}:{samples}";
        // A stored null is returned too, so a search that failed isn't repeated.
        if (bySystemName.TryGetValue(key, out var best))
            return best;
        var most = 0;
        foreach (var sample in samples)
        {
            // A sample that the best font already has would bring no better candidate, so the slow
            // system search is skipped.
            if (best?.HasCharacter(sample) == true)
                continue;
            if (Readable(SKFontManager.Default.MatchCharacter(null, SKFontStyle.Normal, [language], sample)) is not { } found)
                continue;
            var font = new VectorFont(found.FamilyName, found);
            var count = samples.Count(c => font.HasCharacter(c));
            // Only a higher count wins, so on a tie the font of the earlier sample stays. With 3
            // of 5 samples in the first font and 5 in the next, the second is taken.
            if (count > most)
                (best, most) = (font, count);
        }
        return bySystemName[key] = best;
    }

    /// <summary>Some systems name old fonts whose data they don't give away. Such a font counts as none.</summary>
    private static SKTypeface? Readable(SKTypeface? found)
    {
        // The stream is opened only to see whether there is data, and closed again at once.
        using var data = found?.OpenStream();
        return data is null ? null : found;
    }

    public override bool HasCharacter(int codePoint)
    {
        // The table ends at char.MaxValue, so higher characters are looked up each time. Glyph 0
        // means that the font lacks the character.
        if (codePoint > char.MaxValue)
            return lookup.GetGlyph(codePoint) != 0;
        ref var known = ref coverage[codePoint];
        if (known == 0)
            known = lookup.GetGlyph(codePoint) != 0 ? (byte)1 : (byte)2;
        return known == 1;
    }

    internal override FontFace GetFace(int size, FontStyle style)
    {
        // Clamped before the lookup, so that sizes 500 and 900 share one face.
        size = Math.Clamp(size, 1, 500);
        if (!faces.TryGetValue((size, style), out var face))
        {
            var lines = outlines[(int)style] ??= new Outlines(typeface, style);
            faces[(size, style)] = face = new VectorFace(lines, size);
        }
        return face;
    }

    /// <summary>A typeface in one style, ready for shaping.</summary>
    private sealed class Outlines
    {
        public readonly SKTypeface Typeface;
        public readonly HarfBuzzSharp.Font Shaper;
        public readonly int UnitsPerEm;
        public readonly int GlyphCount;
        public readonly bool Embolden;
        public readonly bool Slant;

        public Outlines(SKTypeface regular, FontStyle style)
        {
            Typeface = regular;
            if (style != FontStyle.Normal)
            {
                var weight = (style & FontStyle.Bold) != 0 ? SKFontStyleWeight.Bold : SKFontStyleWeight.Normal;
                var slant = (style & FontStyle.Italic) != 0 ? SKFontStyleSlant.Italic : SKFontStyleSlant.Upright;
                // The system may offer another family when this one lacks the style. That is
                // refused below, because the letters would change their design.
                var match = Readable(
                    SKFontManager.Default.MatchFamily(regular.FamilyName, new SKFontStyle(weight, SKFontStyleWidth.Normal, slant))
                );
                if (match is not null && match.FamilyName == regular.FamilyName)
                    Typeface = match;
                // What the typeface lacks is imitated when drawing. If bold and italic are wanted
                // and the match is only bold, Embolden is false and Slant is true.
                Embolden = (style & FontStyle.Bold) != 0 && !Typeface.IsBold;
                Slant = (style & FontStyle.Italic) != 0 && !Typeface.IsItalic;
            }
            using var stream = Typeface.OpenStream(out var index);
            // Without a readable font on the whole system, texts stay empty.
            var data = new byte[stream?.Length ?? 0];
            stream?.Read(data, data.Length);
            // HarfBuzz reads the array through a raw pointer, so the garbage collector mustn't
            // move it. The blob gets Free as its release callback. Disposing blob and face here
            // only gives up these references; the shaper holds its own.
            var memory = GCHandle.Alloc(data, GCHandleType.Pinned);
            using var blob = new Blob(memory.AddrOfPinnedObject(), data.Length, MemoryMode.ReadOnly, memory.Free);
            using var face = new Face(blob, index);
            UnitsPerEm = face.UnitsPerEm;
            GlyphCount = face.GlyphCount;
            Shaper = new HarfBuzzSharp.Font(face);
            // With this scale, positions come out in whole font units, which VectorFace multiplies
            // by its unit.
            Shaper.SetScale(UnitsPerEm, UnitsPerEm);
            Shaper.SetFunctionsOpenType();
        }
    }

    private sealed class VectorFace : FontFace
    {
        /// <summary>Ligatures are off, because letters may move one by one.</summary>
        private static readonly Feature[] features = [new(new Tag('l', 'i', 'g', 'a'), 0)];

        /// <summary>
        /// Shared by all faces, so Shape must clear it first and copy the results out before the
        /// next call. At this cluster level characters aren't merged into one cluster, so glyphs
        /// keep their own character index.
        /// </summary>
        private static readonly HarfBuzzSharp.Buffer buffer = new() { ClusterLevel = ClusterLevel.MonotoneCharacters };

        private readonly Outlines outlines;
        private readonly int size;
        private readonly float unit;
        private GlyphSheet[] sheets = [];
        private float[] sheetScales = [];

        public VectorFace(Outlines outlines, int size)
        {
            this.outlines = outlines;
            this.size = size;
            // Text units per font unit. At size 8 with 1000 units per em it is 0.008, so an
            // advance of 500 becomes 4.
            unit = (float)size / outlines.UnitsPerEm;
            using var font = new SKFont(outlines.Typeface, size);
            font.GetFontMetrics(out var metrics);
            // Skia's y axis points down, which makes its ascent negative.
            Ascent = -metrics.Ascent;
            Descent = metrics.Descent;
            LineHeight = Ascent + Descent + metrics.Leading;
        }

        public override void Shape(ReadOnlySpan<char> text, int start, int count, bool rightToLeft, List<ShapedGlyph> into)
        {
            buffer.ClearContents();
            // The whole text is passed, so clusters are indexes into it and not into the run.
            buffer.AddUtf16(text, start, count);
            buffer.GuessSegmentProperties();
            // Set after guessing, so that the caller's direction wins over the guessed one. Script
            // and language stay as guessed.
            buffer.Direction = rightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
            outlines.Shaper.Shape(buffer, features);
            var infos = buffer.GetGlyphInfoSpan();
            var places = buffer.GetGlyphPositionSpan();
            for (var i = 0; i < infos.Length; i++)
            {
                ref readonly var p = ref places[i];
                into.Add(
                    new ShapedGlyph((int)infos[i].Codepoint, (int)infos[i].Cluster, p.XAdvance * unit, p.XOffset * unit, p.YOffset * unit)
                );
            }
        }

        public override GlyphSheet GetSheet(float pixelsPerUnit)
        {
            for (var i = 0; i < sheets.Length; i++)
                if (sheetScales[i] == pixelsPerUnit)
                    return sheets[i];
            // Both arrays grow together, because a sheet is found by the index of its scale.
            sheetScales = [.. sheetScales, pixelsPerUnit];
            sheets = [.. sheets, new VectorSheet(outlines, size, pixelsPerUnit)];
            return sheets[^1];
        }
    }

    private sealed class VectorSheet : GlyphSheet
    {
        /// <summary>The maximum size in pixels. Larger letters are rasterised at this size and stretched.</summary>
        private const float MaxPixels = 300;

        private readonly SKFont font;
        private readonly float perUnit;

        public VectorSheet(Outlines outlines, int size, float pixelsPerUnit)
            : base(outlines.GlyphCount)
        {
            var pixels = MathF.Min(size * pixelsPerUnit, MaxPixels);
            // Texels per unit, which is below the resolution when the cap applies. Size 100 at 4
            // pixels per unit would need 400 pixels; it gets 300, so perUnit is 3 while Step stays
            // 1/4.
            perUnit = pixels / size;
            Step = 1 / pixelsPerUnit;
            font = new SKFont(outlines.Typeface, pixels, 1, outlines.Slant ? -.25f : 0)
            {
                Edging = SKFontEdging.Antialias,
                Hinting = SKFontHinting.Slight,
                Embolden = outlines.Embolden,
            };
        }

        protected override bool canWait => true;

        /// <summary>
        /// Null leaves the slot unknown, so the glyph is tried again later. An empty image, as for
        /// a space, is remembered.
        /// </summary>
        protected override GlyphImage? Make(int glyph)
        {
            Span<ushort> glyphs = [(ushort)glyph];
            Span<float> widths = stackalloc float[1];
            Span<SKRect> bounds = stackalloc SKRect[1];
            font.GetGlyphWidths(glyphs, widths, bounds);
            var box = bounds[0];
            if (box.Width <= 0 || box.Height <= 0)
                return default(GlyphImage);
            // Rounded outwards with one more texel on each side for smooth edges. A box from 0.4
            // to 6.2 gives left -1 and width 9.
            var left = (int)MathF.Floor(box.Left) - 1;
            var top = (int)MathF.Floor(box.Top) - 1;
            var width = (int)MathF.Ceiling(box.Right) + 1 - left;
            var height = (int)MathF.Ceiling(box.Bottom) + 1 - top;
            // Asked before drawing, so that no work is spent on a letter that must be left out.
            if (!GlyphAtlas.Shared.MakeRoom(width, height))
                return null;

            using var picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
            using (var canvas = new SKCanvas(picture))
            using (var paint = new SKPaint { Color = SKColors.White, IsAntialias = true })
            using (var builder = new SKTextBlobBuilder())
            {
                canvas.Clear(SKColors.Transparent);
                builder.AddRun(glyphs, font);
                using var blob = builder.Build();
                // Moves the box's upper left corner to pixel 0, 0.
                canvas.DrawText(blob, -left, -top, paint);
            }
            var atlas = GlyphAtlas.Shared;
            // Place may replace the atlas texture by a larger one, so rows are fetched only
            // afterwards.
            var (u, v) = atlas.Place(width, height);
            var from = MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());
            for (var y = 0; y < height; y++)
            {
                var row = atlas.Row(u, v + y, width);
                for (var x = 0; x < width; x++)
                    row[x] = Straight(from[y * width + x]);
            }
            atlas.Texture.Apply();
            // Flips y from down to up. With perUnit 4, top -24 and height 26, the image reaches
            // from -0.5 to 6.
            return new GlyphImage(left / perUnit, -(top + height) / perUnit, (left + width) / perUnit, -top / perUnit, u, v, width, height);
        }

        /// <summary>Converts a premultiplied colour to a straight one. Only letters with several colours are not white.</summary>
        private static uint Straight(uint p)
        {
            var a = p >> 24;
            // Avoids dividing by zero, and matches the atlas's transparent white.
            if (a == 0)
                return 0x00FFFFFF;
            // Adding a / 2 rounds to nearest: a part of 64 at alpha 128 becomes 16384 / 128 = 128.
            // Min keeps a part from spilling into the next one.
            uint Part(int shift) => Math.Min(255, ((p >> shift & 255) * 255 + a / 2) / a) << shift;
            return a == 255 ? p : Part(0) | Part(8) | Part(16) | a << 24;
        }
    }
}
