/*
 * Shows an event's conditions as a row of icons at the end of its panel, followed by a plus button
 * that opens the conditions panel. UpdateConditionalsButton makes the icons anew from the event,
 * so it has to be called after its conditions change. While the pointer is on the line, the
 * editor's shared preview lists the names. The line shows and hides that preview but doesn't own
 * it.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>The last line of a panel: the conditions on which the event runs, and the button that opens the list of all.</summary>
public sealed class ConditionsLine : ZVEditorBase, IPointerEnter, IPointerExit
{
    private const int Height = 20;
    private const int LeastLabelWidth = 20;
    private const int LabelGap = 4;
    private const int Step = 19;
    /// <summary>
    /// The icons stop here, but the preview gets the whole event and so can name conditions that
    /// have no icon.
    /// </summary>
    private const int MostIcons = 5;

    private readonly List<ConditionalButton> icons = [];
    private InspectorPanel panel = null!;
    private Button conditionsButton = null!;

    /// <summary>Where the icons begin, after the label.</summary>
    private float firstX;

    /// <summary>Bars and free-time pulses can't depend on anything.</summary>
    public static bool IsFor(LevelEventInfo info) =>
        info.eventTypeEnum is not (LevelEventType.SetCrotchetsPerBar or LevelEventType.PulseFreeTimeBeat);

    public static ConditionsLine Make(InspectorPanel panel) =>
        GameObject.Assemble(() =>
        {
            var root = Image.Make(panel.transform, "Conditions");
            root.color = Color.clear;
            root.rectTransform.SetSize(Property.propertySize, Height + 4);
            EditorLook.Block(root.transform, "Divider", Theme.Faded).rectTransform.Put(Corner.UpperLeft, 0, -1, Property.propertySize, 1);
            var label = Text.Make(root.transform, "Label", ZVString.Get("editor.conditions"), Corner.MiddleLeft, Theme.Ink);
            label.wrap = false;
            // The label's width depends on the language, so the icons start after the measured
            // text plus a gap, and never before 20.
            var labelWidth = MathF.Max(LeastLabelWidth, label.preferredWidth + LabelGap);
            label.rectTransform.Put(Corner.UpperLeft, 0, -4, labelWidth, Height);
            // The button is made in this callback because its click handler needs the component,
            // which exists only now.
            return root.gameObject.AddComponent<ConditionsLine>(line =>
            {
                line.panel = panel;
                line.firstX = labelWidth;
                line.conditionsButton = UI.ToolButton(root.transform, "Add", Resources.LoadSprite("UI/Tools", "plus"), line.Open);
                line.conditionsButton.canBeSelected = false;
            });
        });

    /// <summary>Shows the conditions of the panel's event.</summary>
    public void UpdateConditionalsButton(LevelEvent_Base levelEvent)
    {
        // Nothing is reused: the old icons go first, and the emptied list then gives the new ones
        // their places by its count.
        foreach (var icon in icons)
            icon.gameObject.Destroy();
        icons.Clear();
        foreach (var (conditional, negated) in ConditionalsPreview.Of(levelEvent).Take(MostIcons))
        {
            var icon = ConditionalButton.Make(transform, conditional, "", Step - 1);
            // Both properties get the same value, so here the frame appears only around negated
            // conditions. A condition that is simply attached shows its plain icon.
            icon.Selected = icon.Negated = negated;
            ((RectTransform)icon.transform).Put(Corner.UpperLeft, firstX + icons.Count * Step, -5, Step - 1, Step - 1);
            icons.Add(icon);
        }
        // The button moves along behind the last icon: with 3 icons it stands at firstX + 3 * 19 =
        // firstX + 57, and with none directly after the label.
        conditionsButton.rectTransform.Put(Corner.UpperLeft, firstX + icons.Count * Step, -5, 18, 18);
        // An undo can change them under the pointer.
        if (EventSystem.IsPointedAt(gameObject))
            editor.conditionalsPreview.Show(levelEvent, (RectTransform)transform);
    }

    public void OnPointerEnter(PointerEvent e)
    {
        // An event without conditions leaves the preview alone, and so does a panel that shows no
        // event.
        if (panel.currentLevelEvent is { HasAnyConditionals: true } levelEvent)
            editor.conditionalsPreview.Show(levelEvent, (RectTransform)transform);
    }

    public void OnPointerExit(PointerEvent e) => editor.conditionalsPreview.Hide();

    /// <summary>
    /// The preview isn't a child of this line and wouldn't vanish with it. The checks are needed
    /// because the editor or the preview may be gone already when everything is being torn down.
    /// </summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        if (scnEditor.instance?.conditionalsPreview is { } preview && preview.Exists())
            preview.Hide();
    }

    private void Open()
    {
        editor.conditionalsPreview.Hide();
        LevelEditorPlaySound("sndButtonClickOn", MixerPath.LevelEditorInspectorPanel);
        editor.ShowPanelConditionals(panel);
    }
}
