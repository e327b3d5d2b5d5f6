using Tabulo;
using Zomvara.Ink;

namespace Zomvara;

/// <summary>Finds the text of a story in the player's language: in the writers' own folder, among the fetched copies, or in the game.</summary>
public static class DialogueFiles
{
    public const string DialoguesBasePath = "Dialogues/Auto/";
    private const string Functions = DialoguesBasePath + "ZVFunctions";
    private const string SourceExtension = ".ink";
    private const string StampFile = "LastInkFetch.txt";

    /// <summary>The story, or null with a line in the log. A language without the story falls back to English.</summary>
    public static Story? Load(string file)
    {
        // Levels of other players name stories too, and a path would lead out of the writers' folders.
        if (file.AsSpan().IndexOfAny('/', '\\', ':') >= 0)
        {
            Log.Error("A story has a name and no path: " + file);
            return null;
        }
        var key = KeyOf(file, ZVString.language);
        if (Persistence.GetCustomDialogueFolder() is { Length: > 0 } own)
            return LoadFromExternalFile(Path.Combine(own, key + SourceExtension));
        if (FetchedCopy(key) is { } fetched)
        {
            Log.Info("found newer external dialogue! " + fetched);
            return LoadFromExternalFile(fetched);
        }
        var text =
            Resources.LoadText(DialoguesBasePath + key) ?? Resources.LoadText(DialoguesBasePath + KeyOf(file, SystemLanguage.English));
        var story = string.IsNullOrEmpty(text) ? null : Story.FromJson(text, Report);
        if (story is null)
            Log.Error("Ink JSON file is empty, corrupted, or doesn't exist: " + DialoguesBasePath + key);
        return story;
    }

    public static Story? LoadFromExternalFile(string path)
    {
        Log.Info("LoadFromExternalFile: " + path);
        try
        {
            var text = ZVFile.ReadAllText(path);
            return path.EndsWith(SourceExtension, StringComparison.OrdinalIgnoreCase)
                ? ZVPluginsUtils.CompileInk(text)
                : Story.FromJson(text, Report);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The dialogue \"{path}\" cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>A story from the text in a level file, which may call all functions of the game.</summary>
    public static Story? CompileInline(string text) =>
        ZVPluginsUtils.CompileInk($"{text}\n-> END", $"{Resources.LoadText(Functions)}\nVAR type = \"Passive\"\n=== Dialogue === \n");

    private static string KeyOf(string file, SystemLanguage language) => $"{file}_{language}";

    internal static void Report(InkMessage message)
    {
        if (message.Severity != InkSeverity.Note)
            Log.Warning($"[ZVInk] {message}");
    }

    /// <summary>The path of a copy that is newer than the built-in story.</summary>
    private static string? FetchedCopy(string key)
    {
        var copy = Path.Combine(Reader.externalDialoguesDataPath, key + SourceExtension);
        var stamp = Path.Combine(Reader.externalDialoguesDataPath, StampFile);
        if (!File.Exists(copy) || !File.Exists(stamp))
            return null;
        var builtIn = Resources.LoadText(DialoguesBasePath + Path.GetFileNameWithoutExtension(StampFile)) ?? "";
        return Reader.IsTimestampMoreRecent(Reader.ReadOrEmpty(stamp), builtIn) ? copy : null;
    }
}
