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
        };

    private static string Get(string key) => ZVString.Get("files." + key);
}
