using System.Numerics;
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Sizes and colours of the editor's screen, in units of its canvas.</summary>
internal static class EditorLook
{
    public const int InspectorWidth = 172;
    public const int FileStripHeight = 23;
    public const int TitleHeight = 21;

    /// <summary>The strip between the inspector and the timeline, with the tabs.</summary>
    public const int StripHeight = 23;
    public const int TabWidth = 28;
    public const int SidePanelWidth = 92;
    public const int HiddenPanelWidth = 4;

    /// <summary>The tools at the right edge of the screen, beside the game's picture.</summary>
    public const int ToolColumnWidth = 23;
    public const int RulerHeight = 14;
    public const int ScrollBarHeight = 11;

    public static readonly Color Wall = Color.Rgb(0x37257f);
    public static readonly Color GridLine = Color.Rgb(0x5a2fa6);
    public static readonly Color BarLine = Color.Rgb(0x9a62ea);

    private static readonly uint[] shades = [0x0b6a78, 0x2a2f9e, 0x5a2fa6, 0x17695a, 0xc23a2e, 0xa3267f];

    public static Color ColorOf(Tab tab) => ZVConstants.data.colorPalette[(int)tab];

    /// <summary>The darker of the tab's two colours.</summary>
    public static Color ShadeOf(Tab tab) => Color.Rgb(shades[(int)tab]);

    /// <summary>Where a point of a widget lies, seen from the upper left corner of the screen.</summary>
    public static Vector2 PlaceOn(RectTransform screen, RectTransform widget, Vector2 point) =>
        screen.ScreenToLocal(widget.LocalToScreen(point)) - new Vector2(screen.rect.xMin, screen.rect.yMax);

    public static Image Block(Transform parent, string name, Color color)
    {
        var block = Image.Make(parent, name);
        block.color = color;
        return block;
    }

    public static Button Tool(Transform parent, string icon, float x, float y, Action onClick, TextAnchor corner = TextAnchor.UpperLeft)
    {
        var button = UI.ToolButton(parent, icon, Resources.LoadSprite("UI/Tools", icon), onClick);
        button.rectTransform.Put(corner, x, y, 17, 18);
        button.canBeSelected = false;
        ToolHint.Add(button.gameObject, icon);
        return button;
    }
}
