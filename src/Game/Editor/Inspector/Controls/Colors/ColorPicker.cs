using System.Numerics;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Shows a colour, and lets the author choose another one in the popup. A white frame marks colours of the level's palette.</summary>
public sealed class ColorPicker : ZVEditorBase, IPointerClick, ICrosshairPicker
{
    public const float Width = 40;
    private const string Palette = "pal";

    private string color_ = "";

    /// <summary>Colours have eight digits instead of six.</summary>
    public bool storesAlpha;
    public bool canUsePalette = true;
    public Image sample = null!;
    public Image border = null!;

    /// <summary>Marks a colour that the selected event uses.</summary>
    public Image star = null!;

    /// <summary>Called with the text when the author has chosen another colour.</summary>
    public Action<string>? onEndEdit;

    /// <summary>RRGGBB, RRGGBBAA, or "pal" and the number of a palette entry.</summary>
    public string color
    {
        get => color_;
        set
        {
            color_ = value;
            var shown = ColorOrPalette.FromString(value).ToColor(model.document.colorPalette);
            sample.color = storesAlpha ? shown : shown.WithAlpha(1);
            ShowBorder(value.StartsWith(Palette, StringComparison.Ordinal));
        }
    }

    public ColorOrPalette colorOrPalette
    {
        get => ColorOrPalette.FromString(color_);
        set => color = value.Encode(storesAlpha);
    }

    public static ColorPicker Make(Transform parent, string name) =>
        GameObject.Assemble(() =>
        {
            var edge = EditorLook.Block(parent, name, Theme.Ink);
            edge.rectTransform.SetSize(Width, UI.FieldHeight);
            var border = EditorLook.Block(edge.transform, "Border", Color.black);
            border.rectTransform.Fill(1, 1, 1, 1);
            // Clear colours show the paper below.
            var ground = EditorLook.Block(border.transform, "Ground", Theme.Paper);
            ground.rectTransform.Fill(1, 1, 1, 1);
            var sample = EditorLook.Block(ground.transform, "Sample", Color.black);
            sample.rectTransform.Fill();
            var star = Image.Make(ground.transform, "Star", Resources.LoadSprite("UI/Tools", "star"));
            star.rectTransform.Put(Corner.MiddleCenter, 0, 0, star.rectTransform.width, star.rectTransform.height);
            star.gameObject.SetActive(false);
            foreach (var part in new[] { border, ground, sample, star })
                part.catchesPointer = false;
            return edge.gameObject.AddComponent<ColorPicker>(p => (p.border, p.sample, p.star) = (border, sample, star));
        });

    public void ShowBorder(bool isPalette) => border.color = isPalette ? Color.white : Color.black;

    public void ShowColorPickerPopup() => editor.popups.Get<ZVColorPickerPopup>().Show(this);

    public void OnPointerClick(PointerEvent e)
    {
        if (e.button == 0)
            ShowColorPickerPopup();
    }

    public void TakePoint(Vector2 share) => editor.popups.Get<ZVColorPickerPopup>().TakePoint(share);
}
