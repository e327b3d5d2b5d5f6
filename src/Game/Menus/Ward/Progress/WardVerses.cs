namespace Zomvara;

/// <summary>
/// Counts how often the song of the ward has begun since the start of the game. Each time it begins a verse further on. Otherwise, whoever
/// stays only for a short time between levels would always hear the same verse.
/// </summary>
public sealed class WardVerses : Singleton<WardVerses>
{
    private const int VerseBeats = 32;

    private int begun;

    /// <summary>Returns the beat on which the next verse begins.</summary>
    public int TakeNext(SongOffset song)
    {
        var verses = Math.Max(1, song.numberOfBeatsFromSongStart / VerseBeats);
        return begun++ % verses * VerseBeats;
    }
}
