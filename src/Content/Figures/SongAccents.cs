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

    /// <summary>The files of the song, and at which second of it each begins.</summary>
    private readonly Dictionary<string, double> files;

    /// <summary>After so many seconds the song begins anew; 0: it doesn't.</summary>
    private readonly double round;

    public SongAccents(Song song, Instruments instruments)
    {
        var beats = new HashSet<double>();
        foreach (var (track, notes) in song.Notes)
        {
            var isDrum = drums.Contains(instruments.Family(song.Tracks[track].Word("voice")));
            foreach (var n in notes)
                if (n.Origin == NoteOrigin.Drum ? isDrum : n.Origin == NoteOrigin.Tune || n.Midi <= HighestBass)
                    beats.Add(n.Beat);
        }
        starts = [.. beats.Order().Select(Seconds)];
        files = song.Files.ToDictionary(f => f.Name, f => Seconds(song.Bars[f.First - 1]));
        if (song.Settings["again"] > 0)
            round = Seconds(song.Settings["again"]);
        else if (song.IsLoop)
            round = Seconds(song.Length);

        double Seconds(double beat) => (double)(song.Sample(beat) - song.Sample(0)) / StereoSound.Rate;
    }

    public bool IsPlayedTo(Press press) => files.ContainsKey(NameOf(press));

    /// <summary>Whether a press to this song falls on a note.</summary>
    public bool Meet(Press press)
    {
        var seconds = files[NameOf(press)] + press.Seconds - press.SongStart;
        if (round > 0)
            seconds %= round;
        return HasNote(seconds) || round > 0 && HasNote(seconds - round);
    }

    /// <summary>Packages name the file, "song.ogg", the game's own levels only the song.</summary>
    private static string NameOf(Press press) => Path.GetFileNameWithoutExtension(press.Song);

    private bool HasNote(double seconds)
    {
        var next = Array.BinarySearch(starts, seconds - ReachSeconds);
        if (next < 0)
            next = ~next;
        return next < starts.Length && starts[next] <= seconds + ReachSeconds;
    }
}
