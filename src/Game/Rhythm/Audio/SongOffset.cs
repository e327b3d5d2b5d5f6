namespace Zomvara;

/// <summary>Where the first beat of a song or sound lies in its file, and how loud it is.</summary>
public sealed class SongOffset
{
    public string name = "";

    /// <summary>Seconds of the file before its beat.</summary>
    public float offset;
    public float volume = 1;

    /// <summary>A song that loops starts again after so many beats; 0 is never.</summary>
    public int numberOfBeatsFromSongStart;

    /// <summary>Count-in beats before the first bar.</summary>
    public int prebarBeats;

    /// <summary>What plays when the song loops; nothing is the song itself.</summary>
    public string? loopDestination;
    public string folder = "";

    /// <summary>Made up for a name that the table lacks.</summary>
    public bool dummy;

    /// <summary>An entry of a level's own sounds that leads to one of the game's.</summary>
    public bool isInternal;

    public string fullPath => folder == "" ? name : folder + "/" + name;
}
