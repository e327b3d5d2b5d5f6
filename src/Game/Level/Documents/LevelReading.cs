namespace Zomvara;

/// <summary>What a level's text is read for.</summary>
internal enum ReadingPurpose
{
    /// <summary>The document is edited or published: it keeps everything.</summary>
    Document,

    /// <summary>The text is one of the editor's snapshots, whose events keep their identity.</summary>
    Snapshot,

    /// <summary>The level plays, is being installed or is only listed. Texts and lists that are longer than any honest one are cut.</summary>
    Play,
}

/// <summary>What the parts of a level file need to know while the file is read. It travels with the parsed text.</summary>
/// <param name="Document">The document that the file is read into. Its settings have the file's version.</param>
internal sealed record LevelReading(ZVLevelData Document, ReadingPurpose Purpose)
{
    private bool hasCut;
    private bool hasCutList;

    /// <summary>How many characters a text of the level can have.</summary>
    public int MaxText => Purpose == ReadingPurpose.Play ? LevelBudget.MaxText : int.MaxValue;

    /// <summary>Says once for the whole level that it has such texts.</summary>
    public void NoteCut(string text)
    {
        if (hasCut)
            return;
        hasCut = true;
        Log.Warning($"[LevelBase] A text has at most {LevelBudget.MaxText} characters. Longer ones are cut, such as \"{text[..40]}...\".");
    }

    /// <summary>How many elements of a list are read that is a part of an event, a row, a condition or the settings.</summary>
    public int Shorten(int elements)
    {
        if (Purpose != ReadingPurpose.Play || elements <= LevelBudget.MaxList)
            return elements;
        if (!hasCutList)
            Log.Warning($"[LevelBase] A list in an event has at most {LevelBudget.MaxList} entries. Longer ones are cut.");
        hasCutList = true;
        return LevelBudget.MaxList;
    }
}
