/*
 * Turns the events of a level into presses with their times. The static Read parses the text, and
 * the constructor sends the events in file order through the other Read, which either changes the
 * state of a row (its player, its syncopation) or hands a beat to AddClassic, AddOneshot or
 * AddFreeTime. So a change counts only for beats later in the file. These three find the hit in
 * beats; Add turns it into seconds with LevelTempo, notes the bars played and keeps the press.
 */
using System.Text.Json;

namespace Zomvara.Content;

/// <summary>Reads from a level file when its players have to press, by the same rules as the game.</summary>
public sealed class LevelPresses
{
    private const int Pulses = 7;
    /// <summary>
    /// Pulses are counted from 0 here, so the seventh is 6.
    /// </summary>
    private const int LastPulse = 6;
    private const string Computer = "CPU";

    private static readonly JsonDocumentOptions options = new() { AllowTrailingCommas = true };

    private readonly LevelTempo tempo;
    private readonly JsonElement[] events;
    private readonly string[] players;
    /// <summary>
    /// By row, as the latest SetRowXs left it. A negative Beat means that no beat is syncopated.
    /// </summary>
    private readonly Dictionary<int, (int Beat, double Swing)> syncopation = [];
    private readonly HashSet<int> playedBars = [];
    /// <summary>
    /// Times are rounded to milliseconds before they go in, so that tiny differences in the sums
    /// don't make two presses of one.
    /// </summary>
    private readonly HashSet<(string Player, double Seconds)> seen = [];
    private readonly List<Press> presses = [];

    private LevelPresses(JsonElement level)
    {
        events = [.. level.GetProperty("events").EnumerateArray()];
        tempo = new LevelTempo(events);
        // A level's class may make more rows than the file has.
        players =
        [
            .. level.GetProperty("rows").EnumerateArray().Select(r => Word(r, "player", "P1")),
            .. Enumerable.Repeat("P1", LevelText.MaxRows),
        ];
        for (var i = 0; i < events.Length; i++)
            // Events with a tag wait until something runs them.
            if (Word(events[i], "tag", "") == "" && !IsOff(events[i]))
                Read(i);
        // Loops and long beats can end after beats that come later in the file, so the list has to
        // be sorted; ShortestGap subtracts neighbours and relies on it.
        Presses = [.. presses.OrderBy(p => p.Seconds)];
        PlayedSeconds = playedBars.Sum(tempo.BarSeconds);
    }

    /// <summary>In their order. Two rows of one player that end together ask for one press.</summary>
    public IReadOnlyList<Press> Presses { get; }

    /// <summary>How long rows play: the bars in which any of them has a beat.</summary>
    public double PlayedSeconds { get; }

    /// <summary>Of the player who presses most.</summary>
    public double PerMinute => Presses.Count == 0 ? 0 : Presses.GroupBy(p => p.Player).Max(player => player.Count()) * 60 / PlayedSeconds;

    /// <summary>The least time in seconds between two presses of one player.</summary>
    public double ShortestGap =>
        Presses
            .GroupBy(p => p.Player)
            .SelectMany(player => player.Zip(player.Skip(1), (one, next) => next.Seconds - one.Seconds))
            .DefaultIfEmpty(double.PositiveInfinity)
            .Min();

    /// <param name="text">The text of a level file.</param>
    public static LevelPresses Read(string text)
    {
        // The document is disposed on return, and its elements can't be read after that.
        // Everything that needs the events has to happen in the constructor.
        using var level = JsonDocument.Parse(text, options);
        return new LevelPresses(level.RootElement);
    }

    private void Read(int index)
    {
        var e = events[index];
        var row = (int)Number(e, "row", 0);
        switch (e.GetProperty("type").GetString())
        {
            case "ChangePlayersRows":
                // The place in the list is the row: ["NoChange", "CPU"] gives row 1 to the
                // computer and leaves row 0 as it was.
                var changes = e.GetProperty("players").EnumerateArray().Select(p => p.GetString()!).ToArray();
                for (var i = 0; i < changes.Length; i++)
                    if (changes[i] != "NoChange")
                        players[i] = changes[i];
                break;
            case "SetRowXs":
                // Replaces what the row had before. Without a syncoBeat it becomes -1, which ends
                // the syncopation.
                syncopation[row] = ((int)Number(e, "syncoBeat", -1), Number(e, "syncoSwing", 0));
                break;
            case "AddClassicBeat":
                AddClassic(e, row);
                break;
            case "AddOneshotBeat":
                AddOneshot(e, row);
                break;
            case "AddFreeTimeBeat":
                AddFreeTime(index, row);
                break;
        }
    }

    private void AddClassic(JsonElement e, int row)
    {
        var tick = Number(e, "tick", 1);
        // The hit is on the last pulse, one tick less than the length: 7 pulses with a tick of 1
        // from beat 1 hit 6 beats later, on beat 7.
        var last = (int)Number(e, "length", Pulses) - 1;
        var swing = Number(e, "swing", 0);
        var start = Beat(e);
        var hit = start + tick * last;
        if (Number(e, "hold", 0) == 0)
        {
            // Swing cancels out over two steps, so it moves the hit only after an odd number of
            // them. Length 6, tick 1 and swing 1.5 give 5 + 1 - 1.5 = 4.5.
            if (swing > 0 && last % 2 == 1)
                hit += tick - swing;
            // Pulses after the syncopated one come early by a share of the tick, half of it if no
            // swing is set: with syncoBeat 3 and tick 1 a hit at 6 moves to 5.5.
            var (beat, early) = syncopation.GetValueOrDefault(row, (-1, 0));
            if (beat >= 0 && last > beat)
                hit -= tick * (early > 0 ? early : .5);
        }
        Add(row, Bar(e), start, hit);
    }

    private void AddOneshot(JsonElement e, int row)
    {
        var mode = Word(e, "freezeBurnMode", "None");
        var tick = Number(e, "tick", 1);
        var interval = Number(e, "interval", 2);
        var delay = mode == "Freezeshot" ? Number(e, "delay", .5) : 0;
        var parts = Word(e, "pulseType", "") == "Triangle" ? Math.Max(1, (int)Number(e, "subdivisions", 1)) : 1;
        var span = tick;
        // The distance over which the parts are spread. A triangle of 3 with tick 1 hits at 1,
        // 1.33 and 1.67 beats after the start.
        if (mode == "Burnshot")
            span = Number(e, "subdivTickOverride", interval / 2);
        // Loops are repeats after the first time, so 0 still plays once. Without a positive
        // interval they would all fall on the same beat.
        var loops = interval > 0 ? (int)Number(e, "loops", 0) : 0;
        for (var loop = 0; loop <= loops; loop++)
        {
            // Each repeat is placed in the bar where it starts, because Add takes the tempo from
            // the bar it is given.
            var (bar, start) = tempo.Place(tempo.Absolute(Bar(e), Beat(e)) + interval * loop);
            for (var part = 0; part < parts; part++)
                Add(row, bar, start, start + tick + delay + span / parts * part);
        }
    }

    /// <summary>The pulses of a pattern are events of their own; it ends with the one that reaches the last box.</summary>
    private void AddFreeTime(int index, int row)
    {
        var first = events[index];
        var pulse = (int)Number(first, "pulse", 0);
        var hit = Beat(first);
        for (var i = index + 1; i < events.Length && pulse != LastPulse; i++)
        {
            var e = events[i];
            if (e.GetProperty("type").GetString() != "PulseFreeTimeBeat" || (int)Number(e, "row", 0) != row)
                continue;
            // Follows the pulse until it reaches the last box. A pattern of four beats begins at 3
            // and needs three increments. An action not listed here ends the pattern without a
            // press, as does the end of the events.
            pulse = Word(e, "action", "Decrement") switch
            {
                "Increment" => pulse + 1,
                "Decrement" => Math.Max(0, pulse - 1),
                "Custom" => (int)Number(e, "customPulse", 0),
                _ => -1,
            };
            if (pulse < 0)
                return;
            // Counted from the start of the first event's bar, even when the pulse is in a later
            // one: with 8 beats a bar, beat 2 of the next bar is 9.
            hit = tempo.Absolute(Bar(e), Beat(e)) - tempo.Absolute(Bar(first), 0);
        }
        if (pulse == LastPulse)
            Add(row, Bar(first), Beat(first), hit);
    }

    /// <param name="start">Where the beat is first seen, in beats from the bar's start.</param>
    private void Add(int row, int bar, double start, double hit)
    {
        var first = tempo.Place(tempo.Absolute(bar, start)).Bar;
        var (hitBar, hitBeat) = tempo.Place(tempo.Absolute(bar, hit));
        // Comes before the check for the computer, so its rows count as playing time too. A beat
        // that reaches into later bars counts for all of them.
        for (var played = first; played <= hitBar; played++)
            playedBars.Add(played);
        // The level's class may add rows of its own.
        var player = row < players.Length ? players[row] : "P1";
        var seconds = tempo.Seconds(bar, hit);
        if (player == Computer || !seen.Add((player, Math.Round(seconds, 3))))
            return;
        // The song is that of the bar in which the hit falls, which may be later than the bar of
        // the event.
        var (song, songStart) = tempo.Song(hitBar);
        presses.Add(new Press(hitBar, hitBeat + 1, player, seconds, song, songStart));
    }

    private static bool IsOff(JsonElement e) => e.TryGetProperty("active", out var active) && active.ValueKind == JsonValueKind.False;

    private static int Bar(JsonElement e) => e.GetProperty("bar").GetInt32();

    /// <summary>From 0 at the bar's start.</summary>
    private static double Beat(JsonElement e) => Number(e, "beat", 1) - 1;

    /// <summary>
    /// A value of another kind counts as missing: "3" in quotes gives the default.
    /// </summary>
    private static double Number(JsonElement e, string key, double otherwise) =>
        e.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number ? value.GetDouble() : otherwise;

    private static string Word(JsonElement e, string key, string otherwise) =>
        e.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : otherwise;
}
