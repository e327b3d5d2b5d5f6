using ZVLevelEditor;

namespace Zomvara;

/// <summary>Which events advance a floating text, and to which of its lines.</summary>
public sealed class FloatingTexts(EditorModel editor)
{
    /// <summary>Adds an event for each line that none shows, a beat apart.</summary>
    public void AddMissing(LevelEventControl_Base block)
    {
        var text = (LevelEvent_FloatingText)block.levelEvent;
        using var step = new SaveStateScope(editor.history);
        editor.events.Change(block, _ => text.showChildren = true);
        var missing = CountMissing(editor.document, text);
        var column = editor.document.bars.ColumnOf(text.barAndBeat);
        for (var i = 1; i <= missing; i++)
        {
            var next = MakeNext(text);
            next.y = text.y;
            next.barAndBeat = editor.document.bars.PositionAt(column + i);
            editor.events.CreateEventControl(next, Tab.Actions);
        }
    }

    /// <summary>An event that shows the next line, and fades it as the text itself says.</summary>
    public static LevelEvent_AdvanceText MakeNext(LevelEvent_FloatingText text)
    {
        var next = new LevelEvent_AdvanceText { id = text.id };
        next.OnCreate();
        return next;
    }

    /// <summary>Lists all texts of the level with keys, one a line, so that they can be translated beside those of the game.</summary>
    /// <param name="folder">The name of the level's folder, which is part of the keys.</param>
    /// <param name="andReplace">The events get the keys in place of their texts, as one undo step.</param>
    public string Export(string folder, bool andReplace)
    {
        return TextExport.Write<LevelEvent_FloatingText>(
            editor,
            (text, number) => $"{KeyOf(number)}\t\"{text.text}\"\n",
            andReplace ? (text, number) => text.text = $"[[{KeyOf(number)}]]" : null
        );

        string KeyOf(int number) => $"level.{folder}.lyrics{number}";
    }

    public static int CountMissing(EditorDocument document, LevelEvent_FloatingText text) =>
        Math.Max(0, Split(text.text).Count - 1 - document.EventsOf<LevelEvent_AdvanceText>().Count(next => next.id == text.id));

    public static LevelEventControl_Base? BlockOf(EditorDocument document, LevelEvent_AdvanceText next) =>
        document.eventControls.FindLast(block => block.levelEvent is LevelEvent_FloatingText text && text.id == next.id);

    /// <summary>The line that the event shows. The text itself shows line 0.</summary>
    public static int LineOf(EditorDocument document, LevelEvent_FloatingText text, LevelEvent_AdvanceText next) =>
        1
        + document
            .EventsOf<LevelEvent_AdvanceText>()
            .Count(other => other.active && other.id == next.id && other.sortOrder < next.sortOrder && other.sortOrder > text.sortOrder);

    /// <summary>The line that the event shows, or null if the text has none left.</summary>
    public string? LineShownBy(LevelEvent_AdvanceText next) =>
        editor.document.TextOf(next.id) is { } text
            ? Split(text.GetLocalizedText()).ElementAtOrDefault(LineOf(editor.document, text, next))?.Trim()
            : null;

    /// <summary>The lines that the level shows. It plays no more of a longer text either.</summary>
    public static List<string> Split(string? text) =>
        LyricsGame.SplitLyricsLines(text?.Truncate(LevelBudget.MaxText) ?? "", useLinebreak: true);
}
