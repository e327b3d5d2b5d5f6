using System.Numerics;
using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows a block while it is in view. When the block leaves the view, the element shows the next one of its kind.</summary>
public sealed class BlockElement : Component
{
    private const string IconFolder = "LevelEventIcons/";
    private const int PaletteMarkSize = 2;
    private const int MaxPaletteMarks = 4;
    private const float FlashAlpha = 0.75f;

    private static readonly string[] bodies =
    [
        .. Enum.GetNames<Tab>().Where(static name => name != nameof(Tab.None)).Select(static name => "block_" + name),
    ];

    /// <summary>The icon of each event and its first part. Each zoom asks for those of all blocks in view.</summary>
    private static readonly Dictionary<string, (string Icon, string Primary)> iconPaths = [];

    private readonly List<Image> pictures = [];
    private RectTransform pictureLayer = null!;
    private int picturesShown;

    /// <summary>Lies below all blocks, so that it never covers one that begins before it ends.</summary>
    private Image duration = null!;
    private Image body = null!;
    private Image condition = null!;
    private Image tagStrip = null!;
    private Text? words;
    private Image? light;

    public LevelEventControl_Base? block { get; private set; }
    internal string kind = "";

    /// <summary>What the block shows besides icons. It lies between the body and the icons.</summary>
    internal BoxDrawing drawing = null!;

    /// <summary>The block came into view and isn't drawn yet.</summary>
    internal bool isNew;
    internal int lastPass;

    /// <summary>The pointer drags the block, so the element stays even out of view.</summary>
    internal bool isHeld;
    public RectTransform rectTransform => (RectTransform)transform;

    internal static BlockElement Make(Transform parent, Transform durations, string kind) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("LevelEventControl_" + kind, parent);
            root.gameObject.AddComponent<LevelEventControlEventTrigger>();
            return root.gameObject.AddComponent<BlockElement>(e =>
            {
                e.kind = kind;
                e.duration = Part(durations, "Duration", "duration");
                e.body = Part(root, "Body", null);
                e.body.catchesPointer = true;
                e.body.rectTransform.Fill();
                e.drawing = BoxDrawing.Make(root, "Drawing");
                e.pictureLayer = RectTransform.Make("Pictures", root).Fill();
                e.tagStrip = Part(root, "Tag", "tag");
                e.condition = Part(root, "Condition", "mark_any");
            });

            static Image Part(Transform on, string name, string? frame)
            {
                var image = Image.Make(on, name, frame is null ? null : Theme.Frame(frame), ImageType.Sliced);
                image.catchesPointer = false;
                return image;
            }
        });

    public static Sprite? GetIconFromName(string levelEventName, bool tryGetPrimary)
    {
        if (!iconPaths.TryGetValue(levelEventName, out var paths))
        {
            var icon = IconFolder + levelEventName;
            iconPaths[levelEventName] = paths = (icon, icon + "_Primary");
        }
        return (tryGetPrimary ? Resources.FindSprite(paths.Primary) : null)
            ?? Resources.FindSprite(paths.Icon)
            ?? Resources.FindSprite(IconFolder + "Default");
    }

    /// <summary>Begins to show a block. Null leaves the element waiting for the next one.</summary>
    internal void Show(LevelEventControl_Base? next)
    {
        if (block?.element == this)
            block.element = null;
        block = next;
        next?.element = this;
        isNew = true;
        if (light is not null)
        {
            Tweens.Kill(light);
            light.color = Color.clear;
        }
        duration.gameObject.SetActive(false);
        gameObject.SetActive(next is not null);
    }

    internal void Place(BlockPlace place) => rectTransform.Put(TextAnchor.UpperLeft, place.x, -place.y, place.width, place.height);

    /// <summary>Begins to draw the block: its body and its marks, without anything on it.</summary>
    internal void Begin(LevelEventControl_Base of)
    {
        body.color = Color.white;
        var frame = of.levelEvent.active ? bodies[(int)of.tab] : "block_disabled";
        body.sprite = Theme.Frame(of.looksSelected ? frame + "_selected" : frame);
        words?.gameObject.SetActive(false);
        for (var i = 0; i < picturesShown; i++)
            pictures[i].gameObject.SetActive(false);
        picturesShown = 0;
        drawing.Clear();
        ShowMarks(of.levelEvent);
    }

    /// <summary>Ends the drawing.</summary>
    internal void Finish(LevelEventControl_Base of)
    {
        if (!of.isBase && !of.levelEvent.info.Colors.IsEmpty)
            DrawPaletteMarks(of.levelEvent.GetPaletteColorsUsed(of.document.colorPalette));
        drawing.Show();
    }

    /// <summary>The block draws its body itself.</summary>
    internal void HideBody() => body.color = Color.clear;

    /// <summary>Lights up for a moment.</summary>
    internal void Flash(float seconds)
    {
        if (light is null)
        {
            light = Image.Make(transform, "Light");
            light.catchesPointer = false;
            light.rectTransform.Fill();
        }
        Tweens.Kill(light);
        light.color = Color.white.WithAlpha(FlashAlpha);
        light.TweenAlpha(0, seconds, new() { unscaled = true, id = GC.NoKillOnReload });
    }

    /// <summary>Puts an icon into the block. On small blocks it has half its size.</summary>
    internal Image AddIcon(Sprite? sprite, Color? color = null) =>
        AddPicture(sprite, rectTransform.width / 2, rectTransform.height / 2, color);

    /// <summary>Puts a picture on the block, with its middle so far from the upper left corner.</summary>
    internal Image AddPicture(Sprite? sprite, float x, float y, Color? color = null)
    {
        if (picturesShown == pictures.Count)
        {
            var made = Image.Make(pictureLayer, "Picture");
            made.catchesPointer = false;
            pictures.Add(made);
        }
        var picture = pictures[picturesShown++];
        picture.gameObject.SetActive(sprite is not null);
        picture.sprite = sprite;
        picture.color = color ?? Color.white;
        var (width, height) = (sprite?.width ?? 0, sprite?.height ?? 0);
        var isSmall = rectTransform.width < width || rectTransform.height < height;
        // The upper left corner lies on a whole pixel.
        picture.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, width, height);
        picture.rectTransform.pivot = new Vector2(0.5f);
        var half = new Vector2(width, height) * (isSmall ? 0.25f : 0.5f);
        picture.rectTransform.anchoredPosition = new Vector2(MathF.Floor(x - half.X) + half.X, -MathF.Floor(y - half.Y) - half.Y);
        picture.rectTransform.localScale = new Vector3(isSmall ? 0.5f : 1);
        picture.rectTransform.angle = 0;
        return picture;
    }

    /// <summary>Shows a bar that goes on so far after the block.</summary>
    internal void ShowDuration(float length)
    {
        duration.gameObject.SetActive(length > 1);
        if (length <= 1)
            return;
        var (x, y) = (rectTransform.anchoredX + rectTransform.width - 6, rectTransform.anchoredY - (rectTransform.height - 6) / 2);
        duration.rectTransform.Put(TextAnchor.UpperLeft, x, y, length + 6, 6);
    }

    internal void ShowWords(string text, Color? color = null)
    {
        if (words is null)
        {
            words = Text.Make(transform, "Words", "", TextAnchor.MiddleCenter, Theme.Paper);
            words.font = Fonts.Small;
            words.wrap = false;
            words.catchesPointer = false;
            words.rectTransform.Fill();
        }
        words.gameObject.SetActive(true);
        words.text = text;
        // Without its commas, a phrase is a little shorter. Between the edges, the block has two units less.
        if (words.preferredWidth > rectTransform.width - 2)
            words.text = text.Replace(",", "", StringComparison.Ordinal);
        words.color = color ?? Theme.Paper;
    }

    /// <summary>The colours of the palette that the event uses, as small squares at the lower right.</summary>
    private void DrawPaletteMarks(List<Color> colors)
    {
        if (colors.Count > MaxPaletteMarks)
            Log.Warning("this event has too many colors???");
        var (x, y) = (rectTransform.width - 1, rectTransform.height - 1 - PaletteMarkSize);
        for (var i = 0; i < Math.Min(colors.Count, MaxPaletteMarks); i++)
        {
            x -= PaletteMarkSize;
            drawing.Add(x, y, PaletteMarkSize, PaletteMarkSize, colors[i]);
        }
    }

    private void ShowMarks(LevelEvent_Base levelEvent)
    {
        condition.gameObject.SetActive(levelEvent.HasAnyConditionals);
        if (levelEvent.HasAnyConditionals)
        {
            var (positive, negative) = (levelEvent.HasPositiveConditionals, levelEvent.HasNegativeConditionals);
            Put(
                condition,
                positive && negative ? "mark_mixed"
                    : negative ? "mark_negated"
                    : "mark_any",
                0
            );
        }
        tagStrip.gameObject.SetActive(!string.IsNullOrEmpty(levelEvent.tag));
        if (tagStrip.gameObject.activeSelf)
            Put(tagStrip, levelEvent.tagRunNormally ? "tag_runs" : "tag", 1);
    }

    private static void Put(Image image, string frame, float x)
    {
        image.sprite = Theme.Frame(frame);
        var isStrip = x > 0;
        image.rectTransform.Put(
            isStrip ? TextAnchor.LowerLeft : TextAnchor.UpperLeft,
            x,
            isStrip ? 1 : 0,
            image.sprite.width,
            image.sprite.height
        );
    }
}
