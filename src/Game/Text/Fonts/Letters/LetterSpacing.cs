/*
 * Shifts the finished vertices of a text sideways, letter by letter, each time the mesh is built.
 * It walks the laid-out lines and keeps one running count of characters, which must stay in step
 * with the vertices: tags and line breaks have their place there too, although they are not moved.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>Changes the space between the letters of a plain text. Each line keeps its alignment.</summary>
public sealed partial class LetterSpacing : MeshEffect
{
    /// <summary>
    /// Only these tags are passed over; anything else in angle brackets counts as letters.
    /// </summary>
    public const string SupportedTagRegexPattersn = "<b>|</b>|<i>|</i>|<size=.*?>|</size>|<color=.*?>|</color>|<material=.*?>|</material>";

    private const float SpacingPerFontSize = 100;

    private float m_spacing;

    public bool useRichText;

    /// <summary>Extra space between letters, in hundredths of the font size.</summary>
    public float spacing
    {
        get => m_spacing;
        set
        {
            if (m_spacing == value)
                return;
            m_spacing = value;
            MarkDirty();
        }
    }

    public override void ModifyMesh(List<UIVertex> vertices)
    {
        if (GetComponent<Text>() is not { } text)
        {
            Log.Warning("LetterSpacing: Missing Text component");
            return;
        }
        var all = CollectionsMarshal.AsSpan(vertices);
        // A spacing of 50 at font size 24 gives 12 units.
        var letterOffset = m_spacing * text.fontSize / SpacingPerFontSize;
        // The alignments run left, centre, right in each group of three, which gives 0, 0.5 and 1.
        var share = (int)text.alignment % 3 / 2f;
        var glyph = 0;
        foreach (var line in Lines(text))
        {
            var tags = useRichText && text.richText ? Tags().Matches(line) : null;
            var letters = line.Length - (tags?.Sum(t => t.Length) ?? 0);
            // The share of the added width by which the line moves back. Three centred letters
            // with an offset of 10 give 10, so they move by -10, 0 and 10.
            var lineOffset = (letters - 1) * letterOffset * share;
            var seen = 0;
            for (var i = 0; i < line.Length; i++)
            {
                if (tags?.FirstOrDefault(t => t.Index == i) is { } tag)
                {
                    glyph += tag.Length;
                    // One less than the tag's length, because the loop adds the last step itself.
                    i += tag.Length - 1;
                    continue;
                }
                var first = glyph * TextLayout.VerticesPerCharacter;
                // The text was truncated here.
                if (first + TextLayout.VerticesPerCharacter > all.Length)
                    return;
                var by = new Vector3(letterOffset * seen - lineOffset, 0, 0);
                foreach (ref var v in all.Slice(first, TextLayout.VerticesPerCharacter))
                    v.position += by;
                glyph++;
                seen++;
            }
            // The line break is a character too.
            glyph++;
        }
    }

    /// <summary>The lines of the layout. A line break replaces the blank before each wrap.</summary>
    private static string[] Lines(Text text)
    {
        var words = text.text;
        var lines = text.layout.lines;
        for (var l = lines.Count - 1; l > 0; l--)
        {
            // Swaps the character before the wrap for a line break: "ab cd" with a start of 3
            // becomes "ab" and "cd". The length stays the same, so the other start indices and the
            // character count still fit.
            var start = lines[l].startCharIndex;
            if (start > 0 && start <= words.Length)
                words = words.Insert(start, "\n").Remove(start - 1, 1);
        }
        return words.Split('\n');
    }

    [GeneratedRegex(SupportedTagRegexPattersn)]
    private static partial Regex Tags();
}
