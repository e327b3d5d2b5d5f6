namespace Zomvara.Content;

/// <summary>When a player can expect to press: the starts of the notes of tunes and basses, and of kicks, snares and claps.</summary>
public sealed class SongAccents
{
    /// <summary>A press this near to a note is heard as one with it.</summary>
    public const double ReachSeconds = .015;

    /// <summary>Steps and chord roots around lower notes are basses.</summary>
    private const int HighestBass = 50;

    private static readonly HashSet<string> drums = ["kick", "snare", "clap"];

    private readonly double[] starts;

    /// <summary>After so many seconds the song begins anew; 0: it doesn't.</summary>
    private readonly double round;

    public SongAccents(Song song, Instruments instruments)
    {
        var zero = song.Sample(0);
        var beats = new HashSet<double>();
        foreach (var (track, notes) in song.Notes)
        {
            var isDrum = drums.Contains(instruments.Family(song.Tracks[track].Word("voice")));
            foreach (var n in notes)
                if (n.Origin == NoteOrigin.Drum ? isDrum : n.Origin == NoteOrigin.Tune || n.Midi <= HighestBass)
                    beats.Add(n.Beat);
        }
        starts = [.. beats.Order().Select(Seconds)];
        if (song.Settings["again"] > 0)
            round = Seconds(song.Settings["again"]);
        else if (song.IsLoop)
            round = Seconds(song.Length);

        double Seconds(double beat) => (double)(song.Sample(beat) - zero) / StereoSound.Rate;
    }

    /// <param name="seconds">From the song's first beat.</param>
    public bool Has(double seconds)
    {
        if (round > 0)
            seconds %= round;
        return HasAt(seconds) || round > 0 && HasAt(seconds - round);
    }

    private bool HasAt(double seconds)
    {
        var next = Array.BinarySearch(starts, seconds - ReachSeconds);
        if (next < 0)
            next = ~next;
        return next < starts.Length && starts[next] <= seconds + ReachSeconds;
    }
}
