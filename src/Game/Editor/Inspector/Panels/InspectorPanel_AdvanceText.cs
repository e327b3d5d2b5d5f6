/*
 * Edits an event that advances a floating text, and previews the line it brings up. The event is
 * linked to its text by id: FloatingTexts.BlockOf looks the text up in the document, both for the
 * preview and for the button that selects it. ShowLines works out the preview from the document
 * each time and keeps no copy.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows which line of a floating text comes next.</summary>
public sealed class InspectorPanel_AdvanceText : FormPanel
{
    private Text fragment = null!;
    private ZVInputField fadeOutDuration = null!;

    private LevelEvent_AdvanceText shown => (LevelEvent_AdvanceText)currentLevelEvent!;

    /// <summary>Selects the text that the event advances.</summary>
    public void SelectFloatingTextEvent()
    {
        if (FloatingTexts.BlockOf(model.document, shown) is { } block)
            model.selection.SelectEventControl(block, sound: true);
    }

    protected override void BuildLines()
    {
        fragment = Message(Theme.Ink);
        Whole("id", () => shown.id, id => shown.id = id);
        // Built by hand because the value is nullable: an empty field stores null, while a number
        // is stored with a floor of 0.
        fadeOutDuration = (ZVInputField)NumberField("fadeOutRate", ContentType.Decimal, ZVString.Get("editor.beats"));
        fadeOutDuration.isNullableField = true;
        BindField(
            fadeOutDuration,
            () => shown.fadeOutDuration is { } beats ? NumberText.Write(beats) : "",
            text =>
            {
                if (text == "")
                    shown.fadeOutDuration = null;
                else
                    SetNumber(text, beats => shown.fadeOutDuration = Math.Max(0, beats));
            },
            null
        );
        ButtonLine("showText", SelectFloatingTextEvent);
    }

    protected override void ShowLines()
    {
        // The placeholder shows the floating text's own duration, which is what the author sees
        // while this event sets none.
        var text = FloatingTexts.BlockOf(model.document, shown)?.levelEvent as LevelEvent_FloatingText;
        ((Text)fadeOutDuration.placeholder!).text = text is null ? "" : NumberText.Write(text.fadeOutDuration);
        // Checked before the missing text, so an inactive event says that it is disabled and logs
        // nothing.
        if (!shown.active)
        {
            Say(ZVString.Get("editor.FloatingText.disabled"), Theme.Faded);
            return;
        }
        if (text is null)
        {
            Log.Info($"Missing FloatingText event with id: {shown.id}");
            Say("", Theme.Ink);
            return;
        }
        var lines = FloatingTexts.Split(text.GetLocalizedText());
        var line = FloatingTexts.LineOf(model.document, text, shown);
        // The index counts from 0: with 3 lines, 0 to 2 show a line, and 3 or more shows the red
        // notice that the advance is unused.
        if (line < lines.Count)
            Say(lines[line], Theme.Ink);
        else
            Say(ZVString.Get("editor.FloatingText.unused"), Theme.Red);
    }

    private void Say(string message, Color color)
    {
        fragment.color = color;
        ShowMessage(fragment, message);
    }
}
