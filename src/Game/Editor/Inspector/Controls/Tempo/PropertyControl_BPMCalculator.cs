/*
 * Puts a tempo field above the tap button, and lets both lead to the same change action. A typed
 * tempo arrives through onEndEdit, a tapped one is first written into the field, so Save reads the
 * field either way.
 */
using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A tempo, typed or found by ear.</summary>
public sealed class PropertyControl_BPMCalculator : PropertyControl
{
    private const int LineHeight = 18;
    private const int FieldWidth = 46;

    private BPMCalculator bpmCalculator = null!;

    public InputField inputField = null!;

    public override GameObject controlObject => gameObject;

    public override void AddListeners(ChangeAction action)
    {
        Text.Make(transform, "Label", ZVString.Get("editor.beatsPerMinute"), Corner.MiddleLeft, Theme.Ink)
            .rectTransform.Put(Corner.UpperLeft, 0, 0, Property.labelSize + 20, UI.FieldHeight);
        inputField = UI.Field<ZVInputField>(transform, "Tempo");
        inputField.contentType = ContentType.Decimal;
        inputField.rectTransform.Put(Corner.UpperRight, 0, 0, FieldWidth, UI.FieldHeight);
        inputField.onEndEdit += _ => action(null, "sndEditorValueChange");
        bpmCalculator = BPMCalculator.Make(transform, width, LineHeight);
        bpmCalculator.onBeatsPerMinuteUpdated = tempo =>
        {
            // The text must be in place before the action runs, since Save takes the tempo from
            // nowhere else.
            inputField.SetSilently(tempo.ToString(CultureInfo.InvariantCulture));
            action(null, "sndEditorValueChange");
        };
        // One line for the field and two for the calculator's button and status: 3 * 18 = 54.
        SetPropertyControlHeight(3 * LineHeight);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent) =>
        inputField.SetSilently(NumberText.Write((float)GetEventValue(levelEvent)!));

    public override void Save(LevelEvent_Base levelEvent)
    {
        // What is no number leaves the event as it is.
        if (float.TryParse(inputField.text, CultureInfo.InvariantCulture, out var tempo))
            SetEventValue(levelEvent, ((FloatPropertyInfo)underlying).Clamp(tempo));
        // Shows what the event holds now: the clamped number, or the old one if the text was no
        // number.
        UpdateUI(levelEvent);
    }
}
