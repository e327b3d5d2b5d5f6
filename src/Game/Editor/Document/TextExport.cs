using System.Text;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Writes out the texts of a level, so that they can be translated beside those of the game.</summary>
internal static class TextExport
{
    /// <summary>Goes through all active events of one type, in the order of the song.</summary>
    /// <param name="write">What to write for an event and its number, which counts from 1.</param>
    /// <param name="replace">Lets the event refer to what was written. Null to leave the events as they are. All of it is one undo step.</param>
    public static string Write<T>(EditorModel editor, Func<T, int, string> write, Action<T, int>? replace)
        where T : LevelEvent_Base
    {
        using var step = new SaveStateScope(editor.history, skipSaving: replace is null);
        var script = new StringBuilder();
        var number = 0;
        foreach (var block in editor.document.eventControls.OrderBy(static block => block.levelEvent.bar1000timesbeat))
        {
            if (block.levelEvent is not T { active: true } found)
                continue;
            script.Append(write(found, ++number));
            if (replace is null)
                continue;
            editor.events.Change(block, _ => replace(found, number));
        }
        return script.ToString().TrimEnd('\n');
    }
}
