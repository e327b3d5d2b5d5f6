/*
 * Keeps up to four text copies aligned with the main text, each shifted to one side. OnCreate
 * collects them from outlines once, so later changes to that array have no effect; OnFrameEnd then
 * copies position, colour, alignment and font size, but not the wording.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>An outline of four texts beneath this one, for texts that change often.</summary>
public sealed class FourSidedOutlineCheap : ZVBase
{
    public const int CopiesCount = 4;

    public RectTransform[] outlines = [];
    public Color effectColor = new(0, 0, 0, .5f);
    public Vector2 effectDistance = Vector2.One;
    public bool useGraphicAlpha;

    private Text text = null!;
    private Text[] copies = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        text = GetComponent<Text>()!;
        copies = Array.ConvertAll(outlines, o => o.GetComponent<Text>()!);
    }

    /// <summary>Sets the text of the copies. The caller sets the main text.</summary>
    public void SetText(string value)
    {
        foreach (var copy in copies)
            copy.text = value;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        var (x, y) = (effectDistance.X, effectDistance.Y);
        // Right, up, left and down by index: a distance of (1, 2) gives (1, 0), (0, 2), (-1, 0)
        // and (0, -2).
        ReadOnlySpan<Vector2> offsets = [new(x, 0), new(0, y), new(-x, 0), new(0, -y)];
        for (var i = 0; i < copies.Length && i < CopiesCount; i++)
        {
            copies[i].rectTransform.anchoredPosition = text.rectTransform.anchoredPosition + offsets[i];
            // Scaling by the text's alpha lets the outline fade along with it.
            copies[i].color = effectColor * text.color.a;
            copies[i].alignment = text.alignment;
            copies[i].fontSize = text.fontSize;
        }
    }
}
