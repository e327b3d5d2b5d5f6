/*
 * Draws one condition as a small framed icon with a name and keeps the state that the frame and
 * the "not" sign express. Make builds the graphics and hands them to the component, and the
 * Selected and Negated setters then switch them on and off. ShowFor reads the state from an event,
 * while other callers set the two properties themselves. The widget handles no clicks; whoever
 * wants them turns on the pointer for its area and adds a handler.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A condition in a list: its icon, a frame that says whether the event has it, and its name.</summary>
public sealed class ConditionalButton : ZVEditorBase
{
    private const int IconSize = 16;

    private static readonly Color attachedColor = EditorLook.ColorOf(Tab.Song);
    private static readonly Color negatedColor = Theme.Red;

    /// <summary>Catches the pointer where the button can be clicked.</summary>
    internal Image area = null!;

    private Image outline = null!;
    private Image negativeIcon = null!;
    private bool negated;

    /// <summary>0 for a condition that every level has.</summary>
    public int conditionId;
    public string? conditionGId;
    public Text label = null!;

    public bool Selected
    {
        // There is no field behind this: whether the frame is active is the state itself.
        get => outline.gameObject.activeSelf;
        set => outline.gameObject.SetActive(value);
    }

    public bool Negated
    {
        get => negated;
        // Sets the colour of the frame but doesn't show it; the frame appears only with Selected.
        // The "not" sign follows this value alone.
        set
        {
            negated = value;
            outline.color = value ? negatedColor : attachedColor;
            negativeIcon.gameObject.SetActive(value);
        }
    }

    public static ConditionalButton Make(Transform parent, Conditional conditional, string text, float width) =>
        GameObject.Assemble(() =>
        {
            var area = EditorLook.Block(parent, "Condition", Color.clear);
            var root = area.rectTransform;
            root.SetSize(width, IconSize + 2);
            // The frame is an 18 by 18 block with a 16 by 16 ground laid over it, one unit in, so
            // a border of one unit stays visible. The 12 wide icon begins at 3, which leaves 3 on
            // both sides.
            var outline = EditorLook.Block(root, "Outline", attachedColor);
            outline.rectTransform.Put(Corner.UpperLeft, 0, 0, IconSize + 2, IconSize + 2);
            var ground = EditorLook.Block(root, "Ground", Theme.Plum);
            ground.rectTransform.Put(Corner.UpperLeft, 1, -1, IconSize, IconSize);
            var icon = Image.Make(root, "Icon", Resources.FindSprite(conditional.GetSprite()));
            icon.rectTransform.Put(Corner.UpperLeft, 3, -3, 12, 12);
            var not = Image.Make(root, "Not", Resources.LoadSprite("UI/Tools", "not"));
            not.rectTransform.Put(Corner.UpperLeft, 4, -4, 11, 11);
            var label = Text.Make(root, "Name", text, Corner.MiddleLeft, Theme.Ink);
            label.wrap = false;
            label.shorten = true;
            ZVStringToUIText.Apply(label, changeFontForLanguage: true, isStatusText: false, 0);
            label.rectTransform.Put(Corner.UpperLeft, IconSize + 6, 0, width - IconSize - 8, IconSize + 2);
            // The parts let the pointer through to what lies behind them. A list with clickable
            // conditions turns it on again for the area.
            foreach (var part in new Graphic[] { area, outline, ground, icon, not })
                part.catchesPointer = false;
            return root.gameObject.AddComponent<ConditionalButton>(b =>
            {
                (b.area, b.outline, b.negativeIcon, b.label) = (area, outline, not, label);
                b.conditionId = conditional.id;
                b.conditionGId = conditional.gid;
                // Both setters touch the outline and the sign, so the parts must be assigned
                // before this.
                b.Selected = b.Negated = false;
            });
        });

    /// <summary>Shows whether an event has the condition.</summary>
    public void ShowFor(LevelEvent_Base levelEvent)
    {
        // Three answers in one value: null means that the event doesn't have the condition, false
        // that it has it, true that it has it negated.
        var state = string.IsNullOrEmpty(conditionGId)
            ? levelEvent.HasConditional(conditionId)
            : levelEvent.HasGlobalConditional(conditionGId);
        Selected = state is not null;
        Negated = state is true;
    }
}
