using System.Globalization;
using System.Text;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Writes the dialogues of a level as one script, so that they can be translated beside those of the game.</summary>
public static class DialogueScript
{
    private const string Prefix = "dia";

    /// <param name="model">The open level.</param>
    /// <param name="folder">The name of its folder. The script is named after it.</param>
    /// <param name="andReplace">The events get references to the script in place of their texts, as one undo step.</param>
    public static string Export(EditorModel model, string folder, bool andReplace)
    {
        using var step = new SaveStateScope(model.history, skipSaving: !andReplace);
        var script = new StringBuilder();
        var number = 0;
        foreach (var block in model.document.eventControls.OrderBy(static block => block.levelEvent.bar1000timesbeat))
        {
            if (block.levelEvent is not LevelEvent_ShowDialogue { active: true } dialogue)
                continue;
            var name = $"{Prefix}{++number}";
            script.Append(CultureInfo.InvariantCulture, $"*{name}*\n{dialogue.text}\n-> END\n\n");
            if (!andReplace)
                continue;
            dialogue.text = $"[[ink:{Prefix}{folder},\n{name}]]";
            block.UpdateUI();
        }
        return script.ToString().TrimEnd('\n');
    }
}
