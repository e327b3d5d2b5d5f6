namespace Zomvara.Content;

/// <summary>One note: when it begins and how long it lasts in beats, and how strong it is (1 is full).</summary>
public readonly record struct SongNote(double Beat, double Beats, int Midi, double Strength);

/// <summary>A track's filter or volume that moves from one value to another between two beats.</summary>
public readonly record struct SongMove(string Track, string What, double Start, double End, double From, double To);

/// <summary>An arranged song: every note of every track, and where each beat lies to the very sample.</summary>
public sealed class Song(string name)
{
    public string Name { get; } = name;
    public SoundSettings Settings { get; } = new();
    public Dictionary<string, SoundSettings> Tracks { get; } = [];
    public Dictionary<string, List<SongNote>> Notes { get; } = [];
    public List<SongMove> Moves { get; } = [];
    public List<(double Beat, string Section)> Marks { get; } = [];

    /// <summary>In beats.</summary>
    public double Length { get; set; }

    public double Tempo => Settings.Get("tempo", 120);
    public double Bar => Settings.Get("bar", 8);
    public bool IsLoop => Settings["loop"] > 0;

    /// <summary>The sample on which a beat lies. Swing moves the middle of each pair of notes.</summary>
    public int Sample(double beat)
    {
        double swing = Settings.Get("swing", .5),
            pair = Settings.Get("per", 1);
        var whole = Math.Floor(beat / pair + 1e-9);
        var rest = beat / pair - whole;
        rest = rest < .5 ? rest * 2 * swing : swing + (rest - .5) * 2 * (1 - swing);
        return (int)Math.Round(Settings["zero"] + (whole + rest) * pair * 60 / Tempo * StereoSound.Rate);
    }
}
