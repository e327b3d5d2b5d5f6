using Xunit;
using Zomvara.Engine;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>What events do in a level that plays. A beat lasts half a second, a bar eight beats.</summary>
public class EventsPlayTests
{
    private const double Beat = 0.5;
    private const string Classic = "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }";
    private const string Oneshot = "{ \"row\": 0, \"rowType\": \"Oneshot\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }";

    private static Play Play(string events, string rows = Classic, string more = "", params string[] settings)
    {
        var play = new Play(LevelTexts.Write(67, "{ \"bar\": 1, \"type\": \"PlaySong\", \"song\": { \"filename\": \"None\" }, \"bpm\": 120 }, " + events, rows, more: more), settings: settings);
        DebugSettings.instance.Auto = true;
        return play.Begin();
    }

    /// <summary>On which beats of the song, from 0, a sound was heard.</summary>
    private static double[] Heard(Play play, string sound) => [.. Audio.Notes.Where(n => n.Name == sound && n.Volume > 0)
        .Select(n => Math.Round(play.Since(n.Time + scrConductor.songOffsets.Get(sound).offset) / Beat, 2)).Order()];

    /// <summary>On which beats of the song the player has to press.</summary>
    private static double[] Presses(Play play, double untilBeat)
    {
        var found = new Dictionary<Beat, double>();
        while (play.Now < untilBeat * Beat)
        {
            foreach (var beat in play.Scene.beats) found.TryAdd(beat, Math.Round(play.Since(beat.inputTimeSansCalibration) / Beat, 2));
            play.Frame();
        }
        return [.. found.Values.Order()];
    }

    [Fact]
    public void A_sound_plays_on_its_beat_or_when_its_tag_runs()
    {
        using var play = Play("""
            { "bar": 1, "beat": 3.5, "type": "PlaySound", "sound": { "filename": "Cowbell" } },
            { "bar": 5, "beat": 1, "tag": "later", "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 2, "beat": 3, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """);
        play.RunTo(40 * Beat);
        Assert.Equal([2.5], Heard(play, "sndCowbell"));
        // Sounds of a tag run one beat after everything else of it, less the time that the clock prepares sounds ahead.
        Assert.Equal(11 - scrConductor.latency / Beat, Assert.Single(Heard(play, "sndHammer")), 0.1);
    }

    [Theory]
    [InlineData("\"tick\": 1", new[] { 9.0 })]
    [InlineData("\"tick\": 1, \"interval\": 2, \"loops\": 2", new[] { 9.0, 11, 13 })]
    [InlineData("\"pulseType\": \"Triangle\", \"subdivisions\": 4, \"tick\": 1", new[] { 9.0, 9.25, 9.5, 9.75 })]
    // The place in the file is that of the hit's bar: the cue begins earlier.
    [InlineData("\"freezeBurnMode\": \"Freezeshot\", \"interval\": 3, \"tick\": 1, \"delay\": 0.5", new[] { 9.5 })]
    [InlineData("\"freezeBurnMode\": \"Burnshot\", \"interval\": 2, \"tick\": 1", new[] { 9.0 })]
    [InlineData("\"interval\": 4, \"tick\": 1, \"hold\": true", new[] { 9.0 })]
    public void Oneshots_of_every_kind_are_hit_where_the_file_puts_them(string shot, double[] presses)
    {
        using var play = Play($"{{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddOneshotBeat\", {shot} }}", Oneshot);
        Assert.Equal(presses, Presses(play, 20));
        Assert.Equal((presses.Length, 0), (play.Hits.Count, play.Mistakes));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void A_shot_whose_condition_fails_is_not_announced_either()
    {
        using var play = Play("""
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "skipshot": true, "interval": 2, "if": "1d0" },
            { "bar": 4, "beat": 1, "row": 0, "type": "AddOneshotBeat", "skipshot": true, "interval": 2, "if": "~1d0" }
            """, Oneshot, "\"conditionals\": [{ \"id\": 1, \"type\": \"Custom\", \"name\": \"never\", \"expression\": \"i0 = 1\" }]");
        play.RunTo(8 * Beat);
        Assert.True(Cue().mute);
        play.RunTo(24 * Beat);
        Assert.False(Cue().mute);
        Assert.Equal([25], Presses(play, 30));

        AudioSource Cue() => AudioManager.Instance!.liveSources.Last(static s => s.Exists() && s.gameObject.name.Contains("kipshot", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(6, "", new[] { 8.0 })]
    [InlineData(4, "Increment 2 0, Increment 3 0", new[] { 10.0 })]
    [InlineData(0, "Custom 2.5 9", new[] { 9.5 })]
    // After an end nothing of the pattern sounds or is hit.
    [InlineData(5, "Remove 2 0, Increment 3 0", new double[0])]
    public void Free_patterns_are_put_together_from_their_pulses(int pulse, string steps, double[] hits)
    {
        var events = $"{{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddFreeTimeBeat\", \"pulse\": {pulse} }}";
        foreach (var step in steps.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(static s => s.Split(' ')))
            events += $", {{ \"bar\": 2, \"beat\": {step[1]}, \"row\": 0, \"type\": \"PulseFreeTimeBeat\", \"action\": \"{step[0]}\", \"customPulse\": {step[2]} }}";
        using var play = Play(events);
        play.RunTo(20 * Beat);
        Assert.Equal(hits, Heard(play, "sndClapHit"));
        Assert.Equal(hits.Length, play.Hits.Count);
    }

    [Fact]
    public void A_phrase_is_counted_in_word_by_word_over_the_end_of_the_bar()
    {
        using var play = Play("{ \"bar\": 1, \"beat\": 7, \"type\": \"SayReadyGetSetGo\", \"phraseToSay\": \"SayReadyGetSetGo\", \"voiceSource\": \"Nurse\", \"tick\": 0.5 }");
        play.RunTo(12 * Beat);
        Assert.Equal([6, 7, 7.5, 8], new[] { "Ready", "Get", "Set", "Go" }.SelectMany(word => Heard(play, "sndQoru - ZVGS_" + word)));
        Assert.Equal([7, 7.5], Heard(play, "sndClickMid"));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void A_copied_row_plays_the_beats_in_its_own_sound_and_a_mute_one_plays_none()
    {
        using var play = Play("{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddClassicBeat\", \"length\": 1, \"sound\": { \"filename\": \"Cowbell\" } }",
            Classic + ", " + Classic.Replace("0", "1").Replace("Shaker", "Hammer").Replace(" }", ", \"rowToMimic\": 0 }")
            + ", " + Classic.Replace("0", "2").Replace("Shaker", "Chuck").Replace(" }", ", \"rowToMimic\": 0, \"muteIn1P\": true }"));
        play.RunTo(20 * Beat);
        Assert.Equal([8, 8], [.. Heard(play, "sndCowbell"), .. Heard(play, "sndHammer"), .. Heard(play, "sndChuck")]);
    }

    [Fact]
    public void One_failing_event_costs_itself_alone()
    {
        using var play = Play("""
            { "bar": 2, "beat": 1, "row": 99, "type": "SetBeatSound", "sound": { "filename": "Hammer" } },
            { "bar": 2, "beat": 1, "row": 0, "type": "SetBeatSound", "sound": { "filename": "Cowbell" } },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" }
            """);
        play.RunTo(17 * Beat);
        Assert.Contains("SetBeatSound at bar 2, beat 1", Assert.Single(play.Complaints));
        Assert.Equal([8, 9, 10, 11, 12, 13, 14], Heard(play, "sndCowbell"));
    }

    [Fact]
    public void A_level_that_asks_for_endless_things_still_starts()
    {
        using var play = Play("""
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "loops": 2000000000, "interval": 0.001 },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "loops": 2000000000, "interval": 1000000 },
            { "bar": 2000000000, "beat": 1, "type": "FinishLevel" },
            { "bar": 1, "beat": 2, "tag": "a", "type": "TagAction", "Action": "Run", "Tag": "a" },
            { "bar": 1, "beat": 2, "type": "TagAction", "Action": "Run", "Tag": "a" }
            """, Classic);
        Assert.True(play.Scene.levelFinishedLoading);
        play.RunTo(6 * Beat);
        Assert.True(play.Scene.started);
    }
}
