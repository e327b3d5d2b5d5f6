/*
 * Edits the whole selection at once, in one of two views: buttons that move the events by a bar,
 * or a tag field with its toggle. Edits of the tag widgets go through OnEdited, which has
 * SaveEdited write the one edited value to each selected event by way of Change, then refills the
 * lines. The view is kept in editor.tagFieldMode, so Initialize opens the panel in the one used
 * last.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Edits what several selected events share: their tag, or by how many bars they are moved.</summary>
public sealed class BulkSelectPanel : FormPanel
{
    private const string BarView = "bar";
    private const string TagView = "tag";
    private const int ButtonWidth = 24;

    private ToggleGroup views = null!;
    private RectTransform barInput = null!;
    private InputField tagText = null!;
    private Toggle tagRunToggle = null!;
    private Button conditionButton = null!;

    /// <summary>
    /// Evaluated at each use, so the widgets' getters follow the current selection.
    /// </summary>
    private static IEnumerable<LevelEvent_Base> selected => model.selection.selectedControls.Select(static block => block.levelEvent);

    /// <summary>Shows what the selected events have in common.</summary>
    public void Initialize()
    {
        gameObject.SetActive(true);
        ShowView(editor.tagFieldMode);
        Fill();
    }

    /// <summary>The tags or the bars are shown, here and in the head of every panel.</summary>
    public void ShowTagInput(bool active)
    {
        LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditor);
        editor.tagFieldMode = active;
        ShowView(active);
    }

    protected override void BuildLines()
    {
        views = ToggleLine(Line(""), [(BarView, ZVString.Get("editor.bar")), (TagView, ZVString.Get("editor.tag"))]);
        // Switching the view changes no event, so these toggles bypass Bind. ShowTagInput plays
        // the sound itself and ignores the empty one.
        foreach (var toggle in views.toggles)
            RegisterToggle(toggle, (_, _, _) => ShowTagInput(toggle.name == TagView), null, "");

        barInput = Line("moveByBars", 18);
        BarButton("minus", 0, -1);
        BarButton("plus", 1, 1);

        tagText = TextField("tag", SharedTag, SetTag);
        // Shown as on only if all selected events have it on. With mixed values it shows off, and
        // a click turns it on for all.
        tagRunToggle = CheckBox(
            "runTag",
            static () => selected.All(static levelEvent => levelEvent.tagRunNormally),
            static isOn => Change(levelEvent => levelEvent.tagRunNormally = isOn)
        );
        conditionButton = ButtonLine(
            "addCondition",
            () =>
            {
                LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditor);
                // The button is bound to no value, so no edit refreshes the panel afterwards; Fill
                // has to be called here.
                model.selection.SetLastConditionalToSelectedEvents();
                Fill();
            }
        );
    }

    protected override void OnEdited(Action? then, string? sound)
    {
        // An undo can hide the panel while the author types. What the field still shows belongs to the events from before.
        if (!gameObject.activeInHierarchy)
            return;
        // The base method would need a current event and save only that one, so the sound and the
        // saving are done here.
        if (sound is not null)
            LevelEditorPlaySound(sound, MixerPath.LevelEditor);
        SaveEdited();
        Fill();
    }

    protected override void ShowLines()
    {
        ((Text)tagText.placeholder!).text = HasOneTag() ? "" : ZVString.Get("editor.BulkSelectPanel.mixed");
        // The condition is looked up only while the line is offered, because the result of Find is
        // used without a null check.
        var isOffered = model.selection.withoutLastConditional.Any();
        ShowLine(conditionButton, isOffered);
        if (isOffered)
            ((Text)conditionButton.words!).text =
                $"{GetLocalizedString("addCondition")} {model.conditions.Find(model.conditions.editingId)!.description}";
    }

    private void BarButton(string icon, int place, int bars)
    {
        var button = UI.ToolButton(
            barInput,
            icon,
            Resources.LoadSprite("UI/Tools", icon),
            () => model.selection.OffsetSelectedEventsByBar(bars)
        );
        // Place 0 starts at x 0, place 1 at 26.
        button.rectTransform.Put(Corner.UpperLeft, place * (ButtonWidth + 2), 0, ButtonWidth, 18);
        button.canBeSelected = false;
    }

    private void ShowView(bool showsTags)
    {
        ShowToggle(views, showsTags ? TagView : BarView);
        // ShowLine hides the grandparent of what it gets, so it takes a toggle, not the group,
        // which sits on the line's inner place. barInput is such a place itself, hence the single
        // parent below.
        ShowLine(views.toggles[0], isShown: true);
        barInput.parent!.gameObject.SetActive(!showsTags);
        ShowLine(tagText, showsTags);
        ShowLine(tagRunToggle, showsTags);
    }

    /// <summary>
    /// A missing tag counts as an empty one, and an empty selection as having one tag.
    /// </summary>
    private static bool HasOneTag() => selected.Select(static levelEvent => levelEvent.tag ?? "").Distinct().Count() <= 1;

    /// <summary>Empty if the tags differ.</summary>
    private static string SharedTag() => HasOneTag() ? selected.FirstOrDefault()?.tag ?? "" : "";

    /// <summary>
    /// Tags "a" and "b" show an empty field; leaving it empty equals SharedTag, so BindField
    /// doesn't call this and both stay.
    /// </summary>
    private static void SetTag(string tag) => Change(levelEvent => levelEvent.tag = tag == "" ? null : tag);

    private static void Change(Action<LevelEvent_Base> change)
    {
        // The scope lasts until the method returns and so spans the changes of all blocks.
        using var step = new SaveStateScope(model.history);
        foreach (var block in model.selection.selectedControls)
            model.events.Change(block, change);
    }
}
