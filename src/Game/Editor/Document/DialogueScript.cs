using ZVLevelEditor;

namespace Zomvara;

/// <summary>Writes the dialogues of a level as one script, so that they can be translated beside those of the game.</summary>
public static class DialogueScript
{
    private const string Prefix = "dia";

    /// <param name="model">The open level.</param>
    /// <param name="folder">The name of its folder. The script is named after it.</param>
    /// <param name="andReplace">The events get references to the script in place of their texts, as one undo step.</param>
    public static string Export(EditorModel model, string folder, bool andReplace) =>
        TextExport.Write<LevelEvent_ShowDialogue>(
            model,
            static (dialogue, number) => $"*{Prefix}{number}*\n{dialogue.text}\n-> END\n\n",
            andReplace ? (dialogue, number) => dialogue.text = $"[[ink:{Prefix}{folder},\n{Prefix}{number}]]" : null
        );
}
