namespace Zomvara.Engine;

/// <summary>The words of the game's own dialog for files. The game gives them in the player's language.</summary>
public sealed record FileWords
{
    public string name { get; init; } = "Name";
    public string open { get; init; } = "Open";
    public string save { get; init; } = "Save";
    public string choose { get; init; } = "Choose";
    public string replace { get; init; } = "Replace";
    public string cancel { get; init; } = "Cancel";

    /// <summary>"[file]" stands for the name of the file.</summary>
    public string alreadyThere { get; init; } = "\"[file]\" is there already. Do you want to replace it?";

    public string nothingHere { get; init; } = "There is nothing of this kind here";
    public string unreadable { get; init; } = "This folder cannot be opened";
    public string noFolder { get; init; } = "No folder can be made here";
    public string newFolder { get; init; } = "Name of the new folder";
    public string make { get; init; } = "Make it";

    /// <summary>How a folder is read aloud. "[name]" stands for its name.</summary>
    public string spokenFolder { get; init; } = "[name], folder";

    /// <summary>What follows the name of the folder that is shown. "[itemsLength]" stands for how many files and folders are in it.</summary>
    public string spokenCount { get; init; } = "list of [itemsLength]";

    public string spokenKeys { get; init; } = "";

    /// <summary>Reads sentences aloud, in place of what is being read.</summary>
    public Action<string[]> speak { get; init; } = static _ => { };
}
