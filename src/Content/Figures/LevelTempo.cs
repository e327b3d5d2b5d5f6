using System.Text.Json;

namespace Zomvara.Content;

/// <summary>The bars of a level in seconds from the start of bar 1, and the songs that start in them.</summary>
public sealed class LevelTempo
{
    private const int DefaultCrotchetsPerBar = 8;
    private const double DefaultTempo = 100;
    private const double Hair = 1e-6;

    private readonly record struct Change(double Beat, double Tempo);

    private sealed record Bar(double Start, double Length, double Seconds, Change[] Changes, string Song, double SongStart);

    private readonly List<Bar> bars = [];

    /// <param name="events">The events of a level file.</param>
    public LevelTempo(IReadOnlyCollection<JsonElement> events)
    {
        var last = events.Count == 0 ? 1 : events.Max(e => e.GetProperty("bar").GetInt32());
        var byBar = events.ToLookup(e => e.GetProperty("bar").GetInt32());
        double length = DefaultCrotchetsPerBar;
        var tempo = DefaultTempo;
        double beats = 0;
        double seconds = 0;
        var song = "";
        double songStart = 0;
        // Presses reach a few bars beyond the last event.
        for (var number = 1; number <= last + 4; number++)
        {
            var changes = new List<Change> { new(0, tempo) };
            foreach (var e in byBar[number])
            {
                switch (e.GetProperty("type").GetString())
                {
                    case "SetCrotchetsPerBar":
                        length = e.GetProperty("crotchetsPerBar").GetDouble();
                        break;
                    case "PlaySong":
                        changes.Add(new Change(0, e.GetProperty("bpm").GetDouble()));
                        song = e.GetProperty("song").GetProperty("filename").GetString()!;
                        songStart = seconds;
                        break;
                    case "SetBeatsPerMinute":
                        changes.Add(new Change(e.GetProperty("beat").GetDouble() - 1, e.GetProperty("beatsPerMinute").GetDouble()));
                        break;
                }
            }
            var bar = new Bar(beats, length, seconds, [.. changes.OrderBy(c => c.Beat)], song, songStart);
            bars.Add(bar);
            beats += length;
            seconds += Duration(bar, length);
            tempo = bar.Changes[^1].Tempo;
        }
    }

    /// <summary>Beats from the start of the level.</summary>
    public double Absolute(int bar, double beat) => bars[bar - 1].Start + beat;

    public (int Bar, double Beat) Place(double absoluteBeat)
    {
        var at = bars.FindLastIndex(b => b.Start <= absoluteBeat + Hair);
        return (at + 1, absoluteBeat - bars[at].Start);
    }

    /// <summary>As the game counts: what is laid out in a bar follows the tempo of that bar, beyond its end too.</summary>
    public double Seconds(int bar, double beat) => bars[bar - 1].Seconds + Duration(bars[bar - 1], beat);

    /// <summary>The song that plays in a bar, and when it began.</summary>
    public (string Name, double Start) Song(int bar) => (bars[bar - 1].Song, bars[bar - 1].SongStart);

    /// <summary>The length of a bar in seconds.</summary>
    public double BarSeconds(int bar) => Duration(bars[bar - 1], bars[bar - 1].Length);

    private static double Duration(Bar bar, double beat)
    {
        double seconds = 0;
        for (var i = 0; i < bar.Changes.Length; i++)
        {
            var start = bar.Changes[i].Beat;
            var end = i + 1 < bar.Changes.Length ? Math.Min(beat, bar.Changes[i + 1].Beat) : beat;
            if (end > start || i == 0)
                seconds += (end - start) * 60 / bar.Changes[i].Tempo;
        }
        return seconds;
    }
}
