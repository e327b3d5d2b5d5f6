/*
 * Keeps a colour both as RGB and as hue, saturation and value. A colour set from code goes through
 * Setup, which derives the three numbers from it; a drag goes through ChooseHue or ChooseShade to
 * Choose, which derives the colour from the numbers. Both ways end in ShowPlaces, which redraws
 * the square and moves the knobs, and in Tell, which updates the result and reports a change.
 * Choose doesn't convert back from RGB, so the hue survives a drag through grey or black.
 */
using System.Numerics;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A square for saturation and brightness, with a bar for the hue beside it. The result shows the colour all the time.</summary>
public sealed class CUIColorPicker : ZVEditorBase
{
    private const int Sextants = 6;
    /// <summary>
    /// Compared with a squared distance, so colours closer than 0.00001 count as equal.
    /// </summary>
    private const float Same = 1e-10f;

    private static readonly Color[] hueColors = [Color.red, Color.yellow, Color.green, new(0, 1, 1), Color.blue, new(1, 0, 1)];

    private Color color_ = Color.black;
    private Texture2D square = null!;
    private RawImage satvalGO = null!;
    private RawImage hueGO = null!;
    private RectTransform satvalKnob = null!;
    private RectTransform hueKnob = null!;
    private Action<Color>? onValueChange;

    /// <summary>Shows the colour.</summary>
    public Image? result;

    /// <summary>When false, the pointer changes nothing.</summary>
    public bool interactable = true;

    /// <summary>From 0 (red) to 6, with a primary or mixed colour at each whole number.</summary>
    public float Hue { get; private set; }
    public float Saturation { get; private set; }
    public float Value { get; private set; }

    public Color Color
    {
        get => color_;
        set => Setup(value);
    }

    /// <param name="parent">The popup's panel.</param>
    /// <param name="width">Of the square, the gap and the bar together.</param>
    /// <param name="height">Of both.</param>
    /// <param name="barWidth">The width of the bar.</param>
    public static CUIColorPicker Make(Transform parent, float width, float height, float barWidth) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Wheel", parent);
            root.SetSize(width, height);
            return root.gameObject.AddComponent<CUIColorPicker>(p =>
            {
                p.square = new Texture2D(2, 2) { filter = Zomvara.Engine.TextureFilter.Bilinear };
                // Blends run from the middle of the first pixel to the middle of the last one.
                p.satvalGO = p.Area("Square", p.square, new Rect(.25f, .25f, .5f, .5f), p.ChooseShade);
                p.satvalGO.rectTransform.Put(Corner.UpperLeft, 0, 0, width - barWidth - 4, height);
                const float rows = Sextants + 1;
                // Each of the seven pixels is 1/7 high, so the part shown runs from .5/7 to 6.5/7,
                // and each whole hue falls on the middle of a pixel, where its colour is unmixed.
                p.hueGO = p.Area("Hue", HueTexture(), new Rect(0, .5f / rows, 1, Sextants / rows), p.ChooseHue);
                p.hueGO.rectTransform.Put(Corner.UpperRight, 0, 0, barWidth, height);
                p.satvalKnob = Knob(p.satvalGO.transform, 5, 5);
                p.hueKnob = Knob(p.hueGO.transform, barWidth + 2, 3);
            });
        });

    /// <summary>Called with the new colour, while <see cref="Color"/> still is the old one.</summary>
    public void SetOnValueChangeCallback(Action<Color>? callback) => onValueChange = callback;

    public void SetRandomColor() => Setup(new Color(Random.Shared.NextSingle(), Random.Shared.NextSingle(), Random.Shared.NextSingle()));

    public static (float hue, float saturation, float value) RGBToHSV(Color c)
    {
        var max = MathF.Max(c.r, MathF.Max(c.g, c.b));
        var delta = max - MathF.Min(c.r, MathF.Min(c.g, c.b));
        var hue = 0f;
        if (delta > 0)
        {
            // The strongest channel sets the centre: 0 for red, 2 for green, 4 for blue. Adding 6
            // keeps hues on the far side of red positive: (1, 0, .5) gives -.5 and so 5.5. Greys
            // have a delta of 0 and keep hue 0.
            if (max == c.r)
                hue = ((c.g - c.b) / delta + Sextants) % Sextants;
            else if (max == c.g)
                hue = (c.b - c.r) / delta + 2;
            else
                hue = (c.r - c.g) / delta + 4;
        }
        return (hue, max == 0 ? 0 : delta / max, max);
    }

    private Color pureColor
    {
        get
        {
            // At the end of the bar, Hue is 6, which is past the last colour. Clamped to 5, the
            // blend runs its full length and arrives at red again. A hue of 1.5 is halfway between
            // yellow and green.
            var first = Math.Clamp((int)Hue, 0, Sextants - 1);
            return Color.Lerp(hueColors[first], hueColors[(first + 1) % Sextants], Hue - first);
        }
    }

    private void Setup(Color color)
    {
        (Hue, Saturation, Value) = RGBToHSV(color);
        ShowPlaces();
        Tell(color);
    }

    private void ChooseHue(Vector2 share)
    {
        Hue = share.Y * Sextants;
        Choose();
    }

    private void ChooseShade(Vector2 share)
    {
        (Saturation, Value) = (share.X, share.Y);
        Choose();
    }

    private void Choose()
    {
        ShowPlaces();
        // The same blend as in the square: hue 0 with saturation .5 and value .5 gives (1, .5, .5)
        // * .5 = (.5, .25, .25). Alpha is carried over, as neither area sets it.
        Tell((Color.Lerp(Color.white, pureColor, Saturation) * Value).WithAlpha(color_.a));
    }

    private void Tell(Color color)
    {
        // Comes before the comparison, as the result has to show the colour even when it equals
        // the stored one, such as black at the start.
        if (result is { } shown)
            shown.color = color;
        if ((color.Vector - color_.Vector).LengthSquared() < Same)
            return;
        onValueChange?.Invoke(color);
        // Stored only after the callback, so a colour that the callback itself sets is replaced
        // here.
        color_ = color;
    }

    private void ShowPlaces()
    {
        square.SetPixel(0, 0, Color.white);
        square.SetPixel(1, 0, pureColor);
        square.SetPixel(0, 1, Color.black);
        square.SetPixel(1, 1, Color.black);
        square.Apply();
        satvalKnob.anchorMin = satvalKnob.anchorMax = new Vector2(Saturation, Value);
        hueKnob.anchorMin = hueKnob.anchorMax = new Vector2(.5f, Hue / Sextants);
    }

    private RawImage Area(string name, Texture2D texture, Rect part, Action<Vector2> choose)
    {
        var area = RawImage.Make(transform, name, texture);
        area.uvRect = part;
        area.gameObject.AddComponent<DragArea>().onMoved = share =>
        {
            if (interactable)
                choose(share);
        };
        return area;
    }

    private static RectTransform Knob(Transform area, float width, float height)
    {
        var knob = EditorLook.Block(area, "Knob", Theme.Ink);
        knob.rectTransform.Put(Corner.MiddleCenter, 0, 0, width, height);
        var middle = EditorLook.Block(knob.transform, "Middle", Color.white);
        middle.rectTransform.Fill(1, 1, 1, 1);
        // A press on a knob has to reach the area below it, which follows the drag.
        knob.catchesPointer = middle.catchesPointer = false;
        return knob.rectTransform;
    }

    private static Texture2D HueTexture()
    {
        var texture = new Texture2D(1, Sextants + 1) { filter = Zomvara.Engine.TextureFilter.Bilinear };
        // Red is written at both ends, as hues 0 and 6 are the same colour. Rows run against the
        // hue: hue 0 goes to row 6.
        for (var i = 0; i <= Sextants; i++)
            texture.SetPixel(0, Sextants - i, hueColors[i % Sextants]);
        return texture;
    }
}
