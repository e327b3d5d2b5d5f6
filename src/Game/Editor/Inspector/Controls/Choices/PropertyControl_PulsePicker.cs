/*
 * Builds a toggle for each whole number from bounds.min to bounds.max. UpdateUI finds a toggle by
 * its index, while Save parses the name of the active one, so AddListeners has to come first and a
 * toggle has to be active on Save.
 */
using System.Globalization;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Chooses one of a row's beats.</summary>
public sealed class PropertyControl_PulsePicker : PropertyControl
{
    private const int Step = 22;

    public ToggleGroup toggle = null!;

    public override GameObject controlObject => toggle.gameObject;

    private IntPropertyInfo bounds => (IntPropertyInfo)underlying;

    public override void AddListeners(ChangeAction action)
    {
        toggle = gameObject.AddComponent<ToggleGroup>();
        for (var beat = bounds.min; beat <= bounds.max; beat++)
        {
            var button = UI.ToolToggle(transform, $"{beat + 1}", toggle);
            // The name holds the stored number, and the label is one higher: beat 3 is shown as 4.
            button.name = beat.ToString(CultureInfo.InvariantCulture);
            button.rectTransform.Put(Corner.UpperLeft, (beat - bounds.min) * Step, 0, Step - 2, UI.FieldHeight);
            InspectorPanel.RegisterToggle(button, action, null, "sndButtonClick");
        }
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var beat = bounds.Clamp((int)GetEventValue(levelEvent)!);
        // The index counts from the lower bound: with a min of 1, beat 3 is at index 2.
        toggle.toggles[beat - bounds.min].SetSilently(true);
    }

    public override void Save(LevelEvent_Base levelEvent) =>
        SetEventValue(levelEvent, int.Parse(toggle.ActiveToggle!.name, CultureInfo.InvariantCulture));
}
