namespace Zomvara;

/// <summary>What a tool is called. <see cref="EventTooltip"/> shows it under the pointer, with the key that does the same.</summary>
public sealed class ToolHint : ZVEditorBase
{
    private const string TextPrefix = "editor.tool.";

    /// <summary>The commands of the tools that have keys.</summary>
    private static readonly Dictionary<string, string> commands = new()
    {
        ["undo"] = "undo",
        ["redo"] = "redo",
        ["save"] = "save",
        ["rewind"] = "rewind",
        ["previous"] = "previousBar",
        ["play"] = "play",
        ["next"] = "nextBar",
        ["autoplayOff"] = "autoplay",
        ["metronome"] = "metronome",
        ["expand"] = "fullscreen",
        ["showTag"] = "showTags",
        ["showBar"] = "showTags",
    };

    private string id = "";
    private string key = "";

    public string text
    {
        get
        {
            var name = ZVString.Get(TextPrefix + id);
            var keys = commands.TryGetValue(id, out var command) ? KeyCombos.KeyComboToString(editor.commands.Find(command)) : key;
            return keys == "" ? name : $"{name} ({keys})";
        }
    }

    /// <summary>Names a tool, if there is a text for it.</summary>
    /// <param name="tool">What the pointer reaches.</param>
    /// <param name="id">The end of the text's key: usually the name of the tool's icon.</param>
    /// <param name="key">The key for those that have no command.</param>
    public static void Add(GameObject tool, string id, string key = "")
    {
        ZVString.GetWithCheck(TextPrefix + id, out var exists);
        if (exists)
            tool.AddComponent<ToolHint>(hint => (hint.id, hint.key) = (id, key));
    }
}
