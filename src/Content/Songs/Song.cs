namespace Zomvara.Content;

/// <summary>How a note was written.</summary>
public enum NoteOrigin
{
    Tune,
    Steps,
    Chord,
    Drum,
}

/// <summary>One note: when it begins and how long it lasts in beats, and how strong it is (1 is full).</summary>
public readonly record struct SongNote(double Beat, double Beats, int Midi, double Strength, NoteOrigin Origin);

/// <summary>A track's filter or volume that moves from one value to another between two beats.</summary>
public readonly record struct SongMove(string Track, string What, double Start, double End, double From, double To);

/// <summary>A file that a song is written to: all of it, or some bars, perhaps without some tracks.</summary>
/// <param name="First">Its first bar, from 1.</param>
/// <param name="Next">The bar before which it stops; 0: it rings to the end.</param>
public sealed record SongFile(string Name, int First = 1, int Next = 0, string Mute = "");

/// <summary>An arranged song: every note of every track, and where each beat lies to the very sample.</summary>
public sealed class Song(string name)
{
    private readonly List<(double Beat, double Seconds, double Tempo)> paces = [];

    public string Name { get; } = name;
    public SoundSettings Settings { get; } = new();
    public Dictionary<string, SoundSettings> Tracks { get; } = [];
    public Dictionary<string, List<SongNote>> Notes { get; } = [];
    public List<SongMove> Moves { get; } = [];
    public List<(double Beat, string Section)> Marks { get; } = [];

    /// <summary>The beat on which each bar begins.</summary>
    public List<double> Bars { get; } = [];

    public List<SongFile> Files { get; } = [];

    /// <summary>What is written and never heard: "tune A4", "track kick".</summary>
    public List<string> Unplayed { get; } = [];

    /// <summary>The length of the song in beats.</summary>
    public double Length { get; set; }

    /// <summary>The tempo and the bar that it begins with.</summary>
    public double Tempo => Settings.Get("tempo", 120);
    public double Bar => Settings.Get("bar", 8);
    public bool IsLoop => Settings["loop"] > 0;

    /// <summary>Changes the tempo from this beat on.</summary>
    public void ChangeTempo(double beat, double tempo) => paces.Add((beat, Seconds(beat), tempo));

    /// <summary>The sample on which a beat lies. Swing moves the middle of each pair of notes.</summary>
    public int Sample(double beat)
    {
        double swing = Settings.Get("swing", .5);
        double pair = Settings.Get("per", 1);
        var whole = Math.Floor(beat / pair + 1e-9);
        var rest = beat / pair - whole;
        rest = rest < .5 ? rest * 2 * swing : swing + (rest - .5) * 2 * (1 - swing);
        return (int)Math.Round(Settings["zero"] + Seconds((whole + rest) * pair) * StereoSound.Rate);
    }

    /// <summary>The beat that sounds at a sample, without swing.</summary>
    public double BeatAt(double sample)
    {
        var seconds = (sample - Settings["zero"]) / StereoSound.Rate;
        var pace = paces.FindLast(p => p.Seconds <= seconds + 1e-9);
        return pace.Tempo == 0 ? seconds * Tempo / 60 : pace.Beat + (seconds - pace.Seconds) * pace.Tempo / 60;
    }

    /// <summary>The same song without some tracks ("bass,lead").</summary>
    /// <param name="next">The bar before which it stops; 0: it goes on to its end.</param>
    public Song Without(string tracks, int next = 0)
    {
        var silent = tracks.Split(',');
        var end = next == 0 ? Length : Bars[next - 1];
        var rest = new Song(Name) { Length = end };
        foreach (var (track, notes) in Notes.Where(n => !silent.Contains(n.Key)))
            if (notes.Where(n => n.Beat < end).ToList() is { Count: > 0 } heard)
                rest.Notes.Add(track, heard);
        rest.Settings.With(Settings);
        foreach (var (track, settings) in Tracks)
            rest.Tracks.Add(track, settings);
        rest.Moves.AddRange(Moves);
        rest.Bars.AddRange(Bars);
        rest.paces.AddRange(paces);
        return rest;
    }

    private double Seconds(double beat)
    {
        var pace = paces.FindLast(p => p.Beat <= beat + 1e-9);
        return pace.Tempo == 0 ? beat * 60 / Tempo : pace.Seconds + (beat - pace.Beat) * 60 / pace.Tempo;
    }
}
