/*
 * Gathers the dialog's words into one FileWords. The strings are looked up when Read runs, so a
 * change of language needs another Read.
 */
namespace Zomvara;

/// <summary>What the game's own dialog for files says in the player's language.</summary>
internal static class FileTexts
{
    public static FileWords Read() =>
        new()
        {
            name = Get("name"),
            open = Get("open"),
            save = Get("save"),
            choose = Get("choose"),
            replace = Get("replace"),
            cancel = Get("cancel"),
            alreadyThere = Get("alreadyThere"),
            nothingHere = Get("nothingHere"),
            unreadable = Get("unreadable"),
            noFolder = Get("noFolder"),
            newFolder = Get("newFolder"),
            make = Get("make"),
            spokenFolder = Get("spokenFolder"),
            spokenCount = ZVString.Get("narration.VerticalList"),
            spokenKeys = Get("spokenKeys"),
            speak = static sentences =>
                Narration.Say(
                    string.Concat(sentences.Select(static s => Narration.AddPause(s, Narration.LongPause))),
                    NarrationCategory.Navigation
                ),
        };

    /// <summary>
    /// Puts the shared prefix before the key: "open" is looked up as "files.open".
    /// </summary>
    private static string Get(string key) => ZVString.Get("files." + key);
}
