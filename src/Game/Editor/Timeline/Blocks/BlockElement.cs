using ZVLevelEditor;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows a block while it is in view. When the block leaves the view, the element shows the next one of its kind.</summary>
public sealed class BlockElement : Component
{
    private const string IconFolder = "LevelEventIcons/";
    private const int PulseSize = 9;

    private static readonly string[] bodies =
    [
        .. Enum.GetNames<Tab>().Where(static name => name != nameof(Tab.None)).Select(static name => "block_" + name),
    ];

    private readonly List<Image> pulses = [];
    private Image duration = null!;
    private Image body = null!;
    private Image icon = null!;
    private Image condition = null!;
    private Image tagStrip = null!;
    private Text? words;

    public LevelEventControl_Base? block { get; private set; }
    internal string kind = "";

    /// <summary>The block came into view and isn't drawn yet.</summary>
    internal bool isNew;
    internal int lastPass;

    /// <summary>The pointer drags the block, so the element stays even out of view.</summary>
    internal bool isHeld;
    public RectTransform rectTransform => (RectTransform)transform;

    public static BlockElement Make(Transform parent, string kind) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("LevelEventControl_" + kind, parent);
            root.gameObject.AddComponent<LevelEventControlEventTrigger>();
            return root.gameObject.AddComponent<BlockElement>(e =>
            {
                e.kind = kind;
                e.duration = Part("Duration", "duration");
                e.body = Part("Body", null);
                e.body.catchesPointer = true;
                e.body.rectTransform.Fill();
                e.icon = Part("Icon", null);
                e.tagStrip = Part("Tag", "tag");
                e.condition = Part("Condition", "mark_any");
            });

            Image Part(string name, string? frame)
            {
                var image = Image.Make(root, name, frame is null ? null : Theme.Frame(frame), ImageType.Sliced);
                image.catchesPointer = false;
                return image;
            }
        });

    /// <summary>The icon of a type of events, as it stands on blocks.</summary>
    public static Sprite? IconOf(LevelEvent_Base levelEvent) =>
        levelEvent.isBaseEvent ? null : GetIconFromName(levelEvent.name, tryGetPrimary: false);

    public static Sprite? GetIconFromName(string levelEventName, bool tryGetPrimary) =>
        (tryGetPrimary ? Resources.FindSprite(IconFolder + levelEventName + "_Primary") : null)
        ?? Resources.FindSprite(IconFolder + levelEventName)
        ?? Resources.FindSprite(IconFolder + "Default");

    /// <summary>Begins to show a block. Null leaves the element waiting for the next one.</summary>
    internal void Show(LevelEventControl_Base? next)
    {
        if (block?.element == this)
            block.element = null;
        block = next;
        next?.element = this;
        isNew = true;
        gameObject.SetActive(next is not null);
    }

    internal void Place(BlockPlace place) => rectTransform.Put(TextAnchor.UpperLeft, place.x, -place.y, place.width, place.height);

    internal void ShowBody(LevelEventControl_Base of)
    {
        var looksSelected = of.selected || of.isShownAsSelected;
        var frame = of.levelEvent.active ? bodies[(int)of.tab] : "block_disabled";
        body.sprite = Theme.Frame(looksSelected ? frame + "_selected" : frame);
        ShowMarks(of.levelEvent);
        words?.gameObject.SetActive(false);
        foreach (var pulse in pulses)
            pulse.gameObject.SetActive(false);
    }

    internal void ShowIcon(Sprite? sprite)
    {
        // Half-height lines have no room for icons.
        var isShown = sprite is not null && rectTransform.height >= sprite.height;
        icon.gameObject.SetActive(isShown);
        if (!isShown)
            return;
        icon.sprite = sprite;
        icon.rectTransform.Put(TextAnchor.UpperLeft, 1, -1, sprite!.width, sprite.height);
    }

    /// <summary>Shows a bar that goes on so far after the block.</summary>
    internal void ShowDuration(float length)
    {
        duration.gameObject.SetActive(length > 1);
        if (length > 1)
            duration.rectTransform.Put(TextAnchor.UpperLeft, rectTransform.width - 6, -4, length + 6, 6);
    }

    internal void ShowWords(string text)
    {
        icon.gameObject.SetActive(false);
        if (words is null)
        {
            words = Text.Make(transform, "Words", "", TextAnchor.MiddleCenter, Theme.Paper);
            words.font = Fonts.Small;
            words.wrap = false;
            words.rectTransform.Fill();
        }
        words.gameObject.SetActive(true);
        words.text = text;
    }

    /// <summary>Shows marks at equal distances. The last one is the hit.</summary>
    internal void ShowPulses(int count, float distance)
    {
        for (var i = 0; i < count; i++)
        {
            if (i == pulses.Count)
                pulses.Add(MakePulse());
            var pulse = pulses[i];
            var isHit = i == count - 1;
            pulse.gameObject.SetActive(true);
            pulse.color = isHit ? Theme.Yellow : Theme.Paper;
            pulse.rectTransform.Put(TextAnchor.MiddleLeft, i * distance - (isHit ? PulseSize / 2 : 1), 0, isHit ? PulseSize : 3, PulseSize);
        }
    }

    private Image MakePulse()
    {
        var pulse = Image.Make(transform, "Pulse");
        pulse.catchesPointer = false;
        return pulse;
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
