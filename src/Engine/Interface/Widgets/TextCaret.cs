/*
 * Builds the quads for the selection and the caret of one input field. Show takes a snapshot of
 * the field's state and asks for a new shape only when something in it has changed; OnBuildShape
 * then combines that snapshot with the field's text layout.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Draws the caret of a text field and the background of its selection, beneath the text.</summary>
internal sealed class TextCaret : Graphic
{
    private InputField? field;
    /// <summary>
    /// Text and Place are never drawn from. They are compared in Show, so that an edit or a shift
    /// of the text rebuilds the shape even if the caret stays at the same index.
    /// </summary>
    private (bool On, int Caret, bool EndsLine, int Anchor, string Text, Vector2 Place) shown;

    public Color selectionColor { get; set; } = Color.yellow;

    public override Texture texture => GlyphAtlas.Shared.Texture;
    internal override float Overhang => UsualOverhang;

    public void Show(InputField owner, bool on)
    {
        var now = (
            on,
            owner.ShownCaret,
            owner.EndsLine,
            owner.selectionAnchorPosition,
            owner.textComponent.text,
            owner.textComponent.rectTransform.anchoredPosition
        );
        if (field == owner && shown == now)
            return;
        field = owner;
        shown = now;
        MarkShapeDirty();
    }

    protected override void OnBuildShape(List<UIVertex> shape)
    {
        if (field is null || !field.isFocused)
            return;
        var layout = field.textComponent.layout;
        // This element and the text have the same parent.
        var by = field.textComponent.rectTransform.localPosition - rectTransform.localPosition;
        // The anchor may lie after the caret, so the two are sorted. If they are equal, the loop
        // below doesn't run.
        var (start, end) = (Math.Min(shown.Caret, shown.Anchor), Math.Max(shown.Caret, shown.Anchor));
        for (var l = 0; l < layout.lines.Count && start < end; l++)
        {
            var line = layout.lines[l];
            var from = Math.Max(start, line.startCharIndex);
            var to = Math.Min(end, l + 1 < layout.lines.Count ? layout.lines[l + 1].startCharIndex : layout.characters.Count - 1);
            // In a text with right-to-left parts, successive characters don't always stand side by side.
            for (var c = from; c < to; )
            {
                var (left, right) = (layout.characters[c].cursorX, layout.characters[c].cursorX + layout.characters[c].width);
                // Joins neighbours into one quad: characters at 0 and 5, each 5 wide, give 0 to
                // 10, while one at 20 begins a new quad.
                for (c++; c < to && layout.characters[c] is var next && (next.cursorX == right || next.cursorX + next.width == left); c++)
                {
                    left = MathF.Min(left, next.cursorX);
                    right = MathF.Max(right, next.cursorX + next.width);
                }
                if (right > left)
                    Quads.AddPlain(
                        shape,
                        new Rect(left + by.X, line.topY - line.height + by.Y, right - left, line.height),
                        selectionColor.Packed
                    );
            }
        }
        if (!shown.On || shown.Caret >= layout.characters.Count)
            return;
        var at = layout.lines[layout.LineOf(shown.Caret, shown.EndsLine)];
        var x = layout.CaretX(shown.Caret, shown.EndsLine) + by.X;
        Quads.AddPlain(shape, new Rect(x - 1, at.topY - at.height + 1 + by.Y, 1, at.height - 2), color.Packed);
    }
}
