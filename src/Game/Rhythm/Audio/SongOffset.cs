namespace Zomvara;

/// <summary>Where the first beat lies in the file of a song or sound, and how loud the file is played.</summary>
public sealed class SongOffset
{
    public string name = "";

    /// <summary>Seconds from the start of the file to its first beat.</summary>
    public float offset;
    public float volume = 1;

    /// <summary>A looping song starts again after this many beats; 0 if it doesn't loop.</summary>
    public int numberOfBeatsFromSongStart;

    /// <summary>How many beats the song counts in before its first bar.</summary>
    public int prebarBeats;

    /// <summary>The song that follows when this one loops. If it is empty, this one starts again.</summary>
    public string? loopDestination;
    public string folder = "";

    /// <summary>The table has no entry for this name, so this one has usual values.</summary>
    public bool dummy;

    /// <summary>The level gave a name of its own to one of the game's sounds.</summary>
    public bool isInternal;

    public string fullPath => folder == "" ? name : folder + "/" + name;
}
