/*
 * Generates levels from seeds and checks two things on each. First it plays the level in frames of
 * random length and looks at how often each event without a tag has run. Then StateAt plays it
 * twice more, once from the start and once with a jump to a late bar, and puts the state of both
 * into texts that must be equal. Write makes the level, and the same seed gives the same level, so
 * a printed seed is enough to repeat a failure.
 */
using System.Globalization;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>
/// Plays random levels with very short and very long bars, in frames of any length. Each event must run once, and a jump to a bar must leave
/// the level as playing up to it does.
/// </summary>
public static class LevelBars
{
    private const int Levels = 200;
    private const int Bars = 16;
    private const int EventsABar = 5;
    private const int Rows = 3;
    private const int Tags = 4;
    private const double ShortestBar = 0.1;
    private const double LongestBar = 8;
    /// <summary>
    /// Between draws on a logarithmic scale: half of the frames are shorter than the square root of
    /// 0.004 * 1, about 0.063 seconds. Most frames are thus short, but some pass over several of
    /// the shortest bars.
    /// </summary>
    private const double ShortestFrame = 0.004;
    private const double LongestFrame = 1;

    /// <summary>The last events and what they start are over when this bar begins.</summary>
    private const int TargetBar = Bars + 3;

    public static void Run()
    {
        var wrong = 0;
        var events = 0;
        var different = 0;
        for (var seed = 0; seed < Levels; seed++)
        {
            var level = Write(new Random(seed));
            using (var play = new Play(level).Begin())
            {
                var dice = new Random(seed);
                // Playing stops at a bar and not after a time, because the random bars give each
                // level another length.
                while (play.Clock.barNumberUpdateOnBar < TargetBar)
                    play.Frame(Between(dice, ShortestFrame, LongestFrame));
                // Events with a tag are left out, as they run whenever a TagAction asks for them,
                // which can be often or not at all.
                foreach (
                    var levelEvent in play.Scene.currentLevel.levelEvents.Where(static e =>
                        string.IsNullOrEmpty(e.tag) && e.bar <= Bars && Counts(e)
                    )
                )
                {
                    events++;
                    if (levelEvent.timesRun == 1)
                        continue;
                    // Only the first five are printed, but all are counted.
                    if (wrong++ < 5)
                        Console.WriteLine(
                            $"    level {seed}: {levelEvent.type} at bar {levelEvent.bar}, beat {levelEvent.beat} ran {levelEvent.timesRun} times"
                        );
                }
            }
            var (played, jumped) = (StateAt(level, jump: false), StateAt(level, jump: true));
            // The counter grows only if the states differ, because the right side of && is not
            // reached otherwise.
            if (played != jumped && different++ < 5)
                Console.WriteLine($"    level {seed}:\n      played {played}\n      jumped {jumped}");
        }
        Figure.AtMost($"bars: events that don't run exactly once, of {events}", wrong, 0, "");
        Figure.AtMost($"bars: jumps that leave another state, of {Levels}", different, 0, "");
    }

    /// <summary>The other types count themselves twice: they run one part ahead of the bar, or sounds apart from everything else.</summary>
    private static bool Counts(LevelEvent_Base e) =>
        e is LevelEvent_CallCustomMethod or LevelEvent_AddClassicBeat or LevelEvent_HideRow or LevelEvent_Flash;

    private static string StateAt(string level, bool jump)
    {
        using var play = new Play(level);
        DebugSettings.instance.Auto = true;
        play.Begin();
        // With a jump, the same loop below waits for the routine to arrive at the bar, so both
        // ways end by the same condition.
        if (jump)
            play.Scene.StartRoutine(play.Clock.ScrubToBarNum(TargetBar));
        // Frames are shorter than the distance between two events: the order of events of a tag depends on the frame that runs it.
        while (play.Clock.barNumberUpdateOnBar < TargetBar)
            play.Frame(ShortestFrame);
        var now = play.Scene.currentLevel;
        var rows = play
            .Scene.rows.Take(Rows)
            .Select(static row =>
                $"{row.GetCurrentPlayer()} {row.ent!.appearance} {string.Concat(row.show.Select(static on => on ? '-' : 'x'))} {row.ent.character?.character}"
            );
        // Sorted by tag, so that the order in the dictionary can't make two equal states differ.
        // One inactive event is enough to show its tag as off.
        var tags = now
            .taggedEvents.OrderBy(static t => t.Key)
            .Select(static t => t.Value.TrueForAll(static e => e.tagActive) ? t.Key : "off");
        // Two decimals for the tempo hide tiny differences in rounding: a crotchet of 0.5 gives
        // 120.00. The invariant culture keeps the point in the number.
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{now.i0} {now.i1} {now.i2} {now.b0} | {string.Join(" | ", rows)} | {string.Join(' ', tags)} | {60 / play.Clock.crotchetRefreshOnlyOnBar:0.00} {play.Clock.crotchetsPerBarOnBar}"
        );
    }

    private static string Write(Random dice)
    {
        var events = new List<string>();
        // Bars go on to 20, one past the target bar 19, but random events end with bar 16. The
        // bars between give the last ones time to finish.
        for (var bar = 1; bar <= Bars + 4; bar++)
        {
            var beats = dice.Next(1, 9);
            // The tempo follows from the wanted length: 4 beats in 2 seconds need 120. 8 beats in
            // 0.1 seconds would need 4,800, and are held at 1,000, so that bar lasts 0.48 seconds.
            var bpm = 60 * beats / Between(dice, ShortestBar, LongestBar);
            Add(bar, 1, "SetCrotchetsPerBar", $"\"crotchetsPerBar\": {beats}");
            Add(bar, 1, "SetBeatsPerMinute", $"\"beatsPerMinute\": {Math.Clamp(bpm, 1, 1000)}");
            // Beats start at 1 and move in quarters: a bar of 4 beats has places from 1 to 4.75.
            // Two events can share a place.
            for (var i = 0; i < EventsABar && bar <= Bars; i++)
                AddRandom(bar, 1 + dice.Next(beats * 4) / 4.0, "");
        }
        // Each tag gets two events, at beats 1 and 1.125, so a run of a tag has an order that can
        // go wrong.
        for (var tag = 0; tag < Tags; tag++)
        for (var i = 0; i < 2; i++)
            AddRandom(1, 1 + i / 8.0, $"t{tag}");
        var rows = string.Join(
            ',',
            Enumerable
                .Range(0, Rows)
                .Select(static i => $"{{ \"row\": {i}, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\" }}")
        );
        return $$"""
            { "settings": { "version": {{ZVEditorConstants.CurrentVersion}}, "rankMaxMistakes": [20, 15, 10, 5],
            "rankDescription": ["f", "d", "c", "b", "a", "s"] },
            "rows": [{{rows}}], "decorations": [], "events": [{{string.Join(",\n", events)}}] }
            """;

        void AddRandom(int bar, double beat, string tag)
        {
            var row = dice.Next(Rows);
            // Events with a tag draw only from the first four cases. They can't be a TagAction, so
            // no tag runs another one and a level can't go in circles.
            var (type, more) = dice.Next(tag == "" ? 9 : 4) switch
            {
                // The result tells in which order these ran.
                0 or 1 => ("CallCustomMethod", $"\"methodName\": \"i{dice.Next(3)} = {dice.Next(1000)}\""),
                2 => ("CallCustomMethod", $"\"methodName\": \"i{dice.Next(3)}++\""),
                3 => ("HideRow", $"\"row\": {row}, \"show\": \"{(dice.Next(2) == 0 ? "Hidden" : "Visible")}\""),
                4 => ("SetRowXs", $"\"row\": {row}, \"pattern\": \"{(dice.Next(2) == 0 ? "-x-x-x" : "--x--x")}\""),
                5 => ("AddClassicBeat", $"\"row\": {row}, \"tick\": 0.5"),
                6 => ("Flash", "\"duration\": \"Short\""),
                7 => ("TagAction", $"\"Action\": \"Run\", \"Tag\": \"t{dice.Next(Tags)}\""),
                _ => ("TagAction", $"\"Action\": \"{(dice.Next(3) == 0 ? "Disable" : "Enable")}\", \"Tag\": \"t{dice.Next(Tags)}\""),
            };
            Add(bar, beat, type, more, tag);
        }

        // The invariant culture writes 1.25 with a point in any locale, as JSON needs it.
        void Add(int bar, double beat, string type, string more, string tag = "") =>
            events.Add(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"{{ \"bar\": {bar}, \"beat\": {beat}, \"type\": \"{type}\", {more}{(tag == "" ? "" : $", \"tag\": \"{tag}\"")} }}"
                )
            );
    }

    /// <summary>Short lengths are as likely as long ones.</summary>
    private static double Between(Random dice, double least, double most) => least * Math.Pow(most / least, dice.NextDouble());
}
