/*
 * Writes small levels as JSON text, lets them play and compares what was heard, pressed or changed
 * with beats worked out by hand. Most tests go through the helper Play, which adds a silent song
 * at 120 beats per minute, turns on Auto and begins; those that need another version, song or
 * setting write the level themselves. Heard and Presses turn times into beats of the song, counted
 * from 0, while the levels count bars and beats from 1: bar b, beat k is beat 8(b - 1) + (k - 1)
 * as long as bars have eight beats. Events that belong to a tag keep their distances but move to
 * where a TagAction runs them.
 */
using System.Numerics;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>What events do in a level that plays. A beat lasts half a second, a bar eight beats.</summary>
public class EventsPlayTests
{
    /// <summary>
    /// In seconds, at 120 beats per minute: 60 / 120. RunTo and PressAt take seconds, so beats of
    /// the song are multiplied by this before they are passed on.
    /// </summary>
    private const double Beat = 0.5;
    /// <summary>
    /// The row number is the only 0 in this text and in Oneshot. Tests rely on that when they make
    /// further rows with Replace("0", "1"), so another 0 in here would be changed along with it.
    /// </summary>
    private const string Classic =
        "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }";
    private const string Oneshot =
        "{ \"row\": 0, \"rowType\": \"Oneshot\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }";

    /// <summary>
    /// Holds while i0 is below 1. Tests make it fail by setting i0 to 1 and hold again by setting
    /// it to 0. As used here, "1d8" in an "if" asks for condition 1 within a window of eight beats,
    /// "~" turns the condition round, and "o" lets the event run once.
    /// </summary>
    private const string Always =
        "\"conditionals\": [{ \"id\": 1, \"type\": \"Custom\", \"name\": \"always\", \"expression\": \"i0 < 1\" }]";

    /// <summary>
    /// The song comes first in the list and sets the tempo on which the constant Beat rests. The
    /// play that is returned has already begun, so anything that must be set before the start needs
    /// a level written by the test itself. The caller disposes it.
    /// </summary>
    private static Play Play(string events, string rows = Classic, string more = "", string decorations = "", params string[] settings)
    {
        var play = new Play(
            LevelTexts.Write(
                67,
                "{ \"bar\": 1, \"type\": \"PlaySong\", \"song\": { \"filename\": \"None\" }, \"bpm\": 120 }, " + events,
                rows,
                decorations,
                more
            ),
            settings: settings
        );
        // With Auto on, the game makes the presses itself. A test that presses by hand, or wants
        // misses, turns it off again after this call.
        DebugSettings.instance.Auto = true;
        return play.Begin();
    }

    /// <summary>On which beats of the song, from 0, a sound was heard.</summary>
    private static double[] Heard(Play play, string sound, double beat = Beat) =>
        [
            .. Audio
                .Notes.Where(n => n.Name == sound && n.Volume > 0)
                .Select(n => Math.Round(play.Since(n.Time + scrConductor.songOffsets.Get(sound).offset) / beat, 2))
                .Order(),
        ];

    /// <summary>On which beats of the song the player has to press.</summary>
    private static double[] Presses(Play play, double untilBeat)
    {
        // Collected frame by frame, because a beat can join or leave the scene's list at any time.
        // Looking starts at the present moment, so beats that are already gone are not found. The
        // limit ends the looking and does not filter: a press that lies after untilBeat is in the
        // result if its beat was created before.
        var found = new Dictionary<Beat, double>();
        while (play.Now < untilBeat * Beat)
        {
            // TryAdd keeps the time under which a beat was first seen. A beat that is replaced by
            // a new object counts as another press.
            foreach (var beat in play.Scene.beats)
                found.TryAdd(beat, Math.Round(play.Since(beat.inputTimeSansCalibration) / Beat, 2));
            play.Frame();
        }
        return [.. found.Values.Order()];
    }

    /// <summary>
    /// Bar 1, beat 3.5 is beat 2.5 of the song. The tag "later" runs on 8 and on 18.5, and its
    /// events lie 0, 1 and 1.5 beats after its first one: the hammer comes on 8 and 18.5, the kick
    /// on 9.5 and 20. The event between them runs the tag "count", whose phrase says "Get" on 9 and
    /// 19.5 and "Go" two beats later. The offset of 300 given for the cowbell must not move it.
    /// </summary>
    [Theory]
    [InlineData(60)]
    [InlineData(120)]
    [InlineData(240)]
    public void Sounds_play_on_their_beat_or_on_that_of_their_tag_at_every_tempo(int tempo)
    {
        // Where a sound of the game begins, the game knows better than the level.
        using var play = Play(
            $$"""
            { "bar": 1, "beat": 1, "type": "SetBeatsPerMinute", "beatsPerMinute": {{tempo}} },
            { "bar": 1, "beat": 3.5, "type": "PlaySound", "sound": { "filename": "Cowbell", "offset": 300 } },
            { "bar": 5, "beat": 1, "tag": "later", "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 5, "beat": 2.5, "tag": "later", "type": "PlaySound", "sound": { "filename": "Kick" } },
            { "bar": 5, "beat": 2, "tag": "later", "type": "TagAction", "Action": "Run", "Tag": "count" },
            { "bar": 6, "beat": 1, "tag": "count", "type": "SayReadyGetSetGo", "phraseToSay": "SayGetSetGo" },
            { "bar": 2, "beat": 1, "type": "TagAction", "Action": "Run", "Tag": "later" },
            { "bar": 3, "beat": 3.5, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """
        );
        // Length of a beat at the tempo of the case. Beat holds for 120 alone, so this one is
        // passed to Heard and used for RunTo.
        var beat = 60.0 / tempo;
        play.RunTo(32 * beat);
        Assert.Equal([2.5], Heard(play, "sndCowbell", beat));
        Assert.Equal([8, 18.5], Heard(play, "sndHammer", beat));
        Assert.Equal([9.5, 20], Heard(play, "sndKick", beat));
        Assert.Equal([9, 19.5], Heard(play, "sndQoru - ZVGS_Get", beat));
        Assert.Equal([11, 21.5], Heard(play, "sndQoru - ZVGS_Go", beat));
        Assert.Empty(play.Complaints);
    }

    /// <summary>The tag "one" has two variants. Each of them plays a sound of its own and counts how often it ran.</summary>
    private const string TwoVariants = """
        { "bar": 5, "beat": 1, "tag": "one", "type": "TagAction", "Action": "Run", "Tag": "a" },
        { "bar": 6, "beat": 1, "tag": "one", "type": "TagAction", "Action": "Run", "Tag": "b" },
        { "bar": 7, "beat": 1, "tag": "a", "type": "PlaySound", "sound": { "filename": "Hammer" } },
        { "bar": 7, "beat": 1, "tag": "a", "type": "CallCustomMethod", "methodName": "i1++" },
        { "bar": 7, "beat": 1, "tag": "b", "type": "PlaySound", "sound": { "filename": "Kick" } },
        { "bar": 7, "beat": 1, "tag": "b", "type": "CallCustomMethod", "methodName": "i2++" }
        """;

    /// <summary>
    /// The random event stands on a whole beat, between beats, or in a tag that another tag event
    /// runs. Sounds are prepared before the other events run, so both must have been given the same
    /// choice: each variant's counter has to equal the number of its own sounds.
    /// </summary>
    [Theory]
    [InlineData("\"bar\": 2, \"beat\": 1")]
    [InlineData("\"bar\": 2, \"beat\": 3.5")]
    [InlineData("\"bar\": 9, \"beat\": 2, \"tag\": \"outer\"")]
    public void A_random_event_of_a_tag_has_its_own_sounds(string place)
    {
        using var play = Play(
            $$"""
            { {{place}}, "type": "TagAction", "Action": "RunRandom", "Tag": "one" },
            { "bar": 2, "beat": 5, "type": "TagAction", "Action": "Run", "Tag": "outer" },
            { "bar": 2, "beat": 1, "type": "SetPlayStyle", "PlayStyle": "Loop" },
            {{TwoVariants}}
            """
        );
        var level = play.Scene.currentLevel;
        // Bar 2 loops, so each round of this loop plays it once more and the two counters together
        // grow by one. Twenty rounds make it very unlikely that one variant is never drawn.
        for (var bar = 2; bar < 22; bar++)
        {
            // Stops two beats before the bar ends. The latest run, on the fifth beat, is over by
            // then, and the next bar, whose sounds would spoil the count, isn't prepared yet. In
            // the first round this is beat 14.
            play.RunTo((bar * 8 - 2) * Beat);
            Assert.Equal((level.i1, level.i2), (Heard(play, "sndHammer").Length, Heard(play, "sndKick").Length));
            Assert.Equal(bar - 1, level.i1 + level.i2);
        }
    }

    /// <summary>On the first beat of all, everything but the sounds runs ahead.</summary>
    [Theory]
    [InlineData("\"bar\": 1, \"beat\": 1")]
    [InlineData("\"bar\": 9, \"beat\": 2, \"tag\": \"outer\"")]
    public void A_random_event_on_the_first_beat_of_all_has_its_own_sounds(string place)
    {
        var events = $$"""
            { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
            { {{place}}, "type": "TagAction", "Action": "RunRandom", "Tag": "one" },
            { "bar": 1, "beat": 1, "type": "TagAction", "Action": "Run", "Tag": "outer" },
            {{TwoVariants}}
            """;
        // Puts the setting in front of "version" in the finished text. With it, the events of the
        // first beat run ahead of that beat.
        var text = LevelTexts
            .Write(67, events, Classic)
            .Replace("\"version\"", "\"firstBeatBehavior\": \"RunEventsOnPrebar\", \"version\"");
        // The first beat comes once in a play, so the draw is repeated with eight plays instead of
        // a loop in the level.
        for (var time = 0; time < 8; time++)
        {
            using var play = new Play(text).Begin();
            play.RunTo(2 * Beat);
            var level = play.Scene.currentLevel;
            Assert.Equal((level.i1, level.i2), (Heard(play, "sndHammer").Length, Heard(play, "sndKick").Length));
            Assert.Equal(1, level.i1 + level.i2);
        }
    }

    /// <summary>Levels and hits run tags when the player sees their beat. That is later than its sounds begin.</summary>
    [Fact]
    public void After_the_first_sound_of_a_tag_that_runs_at_once_the_others_are_on_their_beats()
    {
        // The call stands on beat 8 and runs when that beat is seen, 0.1 s or 0.2 beats later. The
        // hammer can't be on time any more and sounds at once, at about 8.2. The kick, two beats
        // after it, is still to come and stays on 10 rather than moving to 10.2.
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "type": "CallCustomMethod", "methodName": "RunTag(str:tag)" },
            { "bar": 5, "beat": 1, "tag": "tag", "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 5, "beat": 3, "tag": "tag", "type": "PlaySound", "sound": { "filename": "Kick" } }
            """
        );
        scrConductor.calibration_v = 0.1f;
        play.RunTo(16 * Beat);
        // In beats: a frame of 1/60 s is about 0.033 of them.
        const double frame = 0.04;
        Assert.InRange(Assert.Single(Heard(play, "sndHammer")), 8.2, 8.3);
        Assert.InRange(Assert.Single(Heard(play, "sndKick")), 10, 10 + frame);
    }

    /// <summary>The events of the first beat run ahead of it, so that the curtain opens on a finished picture.</summary>
    [Fact]
    public void A_tag_on_the_first_beat_of_all_begins_ahead_and_goes_on_on_its_beats()
    {
        const string events = """
            { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
            { "bar": 1, "beat": 1, "type": "TagAction", "Action": "Run", "Tag": "tag" },
            { "bar": 5, "beat": 1, "tag": "tag", "type": "CallCustomMethod", "methodName": "i1++" },
            { "bar": 5, "beat": 3, "tag": "tag", "type": "CallCustomMethod", "methodName": "i1++" }
            """;
        var text = LevelTexts
            .Write(67, events, Classic)
            .Replace("\"version\"", "\"firstBeatBehavior\": \"RunEventsOnPrebar\", \"version\"");
        using var play = new Play(text).Begin();
        // The two tagged events are two beats apart. By 1.8 the first has run, and by 2.2 the
        // second has too. Had the early start moved the whole tag forward, the counter would
        // already be 2 at the first check.
        play.RunTo(1.8 * Beat);
        Assert.Equal(1, play.Scene.currentLevel.i1);
        play.RunTo(2.2 * Beat);
        Assert.Equal(2, play.Scene.currentLevel.i1);
    }

    /// <summary>
    /// The tagged event stands on the very first beat, where events run ahead, and must still wait
    /// for its tag. Without a run the hammer stays. With a run on bar 1, beat 3, the kick replaces
    /// it on beat 2 of the song.
    /// </summary>
    [Theory]
    [InlineData(0, "Hammer")]
    [InlineData(1, "Kick")]
    public void A_sound_of_the_game_waits_for_its_tag_also_on_the_first_beat_of_all(int tagsRun, string sound)
    {
        var events = """
            { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
            { "bar": 1, "beat": 1, "type": "SetGameSound", "soundType": "SmallMistake", "sounds": [{ "filename": "Hammer" }] },
            { "bar": 1, "beat": 1, "tag": "tag", "type": "SetGameSound", "soundType": "SmallMistake", "sounds": [{ "filename": "Kick" }] }
            """;
        if (tagsRun > 0)
            events += """, { "bar": 1, "beat": 3, "type": "TagAction", "Action": "Run", "Tag": "tag" }""";
        var text = LevelTexts
            .Write(67, events, Classic)
            .Replace("\"version\"", "\"firstBeatBehavior\": \"RunEventsOnPrebar\", \"version\"");
        using var play = new Play(text).Begin();
        play.RunTo(1.8 * Beat);
        // The same in both cases: just before beat 2 the tag has not run, whether or not it is
        // going to.
        Assert.Equal("Hammer", ZVGameSounds.Get(GameSoundType.SmallMistake).filename);
        play.RunTo(2.2 * Beat);
        Assert.Equal(sound, ZVGameSounds.Get(GameSoundType.SmallMistake).filename);
    }

    /// <summary>The next bar is prepared some time before it begins. Until then, the level can still decide that another one comes.</summary>
    [Theory]
    [InlineData(23.2)]
    [InlineData(23.8)]
    public void A_bar_that_does_not_come_after_all_leaves_no_sounds(double beatOfChange)
    {
        // Bar 2 begins on 8 and is repeated on 16. At 120 beats per minute a bar is prepared 1.2
        // beats ahead, so at 23.2 and 23.8 its third round, due on 24, is already prepared with
        // its sounds. The change of style then lets another bar come, and those sounds have to be
        // taken back: there must be no kick on 24, no cowbell on 25 and no hammer on 27.
        using var play = Play(
            """
            { "bar": 1, "beat": 1, "type": "TagAction", "Action": "Run", "Tag": "tag" },
            { "bar": 2, "beat": 1, "type": "SetPlayStyle", "PlayStyle": "Loop" },
            { "bar": 2, "beat": 1, "type": "TagAction", "Action": "Run", "Tag": "tag" },
            { "bar": 2, "beat": 4, "type": "PlaySound", "if": "1d0", "sound": { "filename": "Hammer" } },
            { "bar": 5, "beat": 1, "tag": "tag", "type": "PlaySound", "sound": { "filename": "Kick" } },
            { "bar": 5, "beat": 2, "tag": "tag", "type": "PlaySound", "sound": { "filename": "Cowbell" } }
            """,
            more: Always
        );
        play.RunTo(beatOfChange * Beat);
        play.Clock.SetPlayStyle(PlayStyleChange.OnNextBar);
        play.RunTo(32 * Beat);
        Assert.Equal([0, 8, 16], Heard(play, "sndKick"));
        Assert.Equal([1, 9, 17], Heard(play, "sndCowbell"));
        Assert.Equal([11, 19], Heard(play, "sndHammer"));
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// The condition is asked for the event as a whole. If "once" were used up by the first room,
    /// room 2 would stay as it was; the expected picture has the filter in rooms 0 and 2 and in no
    /// other.
    /// </summary>
    [Theory]
    [InlineData("od0")]
    [InlineData("1d4")]
    [InlineData("o&1d4")]
    public void Conditions_let_an_event_act_in_all_its_rooms(string conditions)
    {
        using var play = Play(
            $"{{ \"bar\": 1, \"beat\": 3, \"type\": \"InvertColors\", \"rooms\": [0, 2], \"if\": \"{conditions}\" }}",
            more: Always
        );
        play.RunTo(4 * Beat);
        Assert.Equal([true, false, true, false], play.Scene.rooms.Select((_, i) => ZVBase.Vfx.GetCamera(i).GetFilter("Invert").enabled));
    }

    /// <summary>
    /// Three kinds of event share one condition and one beat. The fade starts anew when the
    /// condition comes true again, the sound doesn't, and the call runs in every frame while it
    /// holds.
    /// </summary>
    [Fact]
    public void What_takes_time_begins_when_its_conditions_come_true_and_a_call_runs_in_each_frame_until_they_fail()
    {
        using var play = Play(
            """
            { "bar": 1, "beat": 3, "if": "1d8", "type": "FadeRoom", "y": 0, "opacity": 0, "duration": 4 },
            { "bar": 1, "beat": 3, "if": "1d8", "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 1, "beat": 3, "if": "1d8", "type": "CallCustomMethod", "methodName": "i1++" }
            """,
            more: Always
        );
        var level = play.Scene.currentLevel;
        var fade = level.levelEvents.OfType<LevelEvent_FadeRoom>().Single();
        play.RunTo(4 * Beat);
        // The fade takes four beats from beat 2 on, so on beat 4 it is half done. It has been
        // started once, not in each frame.
        Assert.Equal(0.5f, play.Scene.rooms[0].quadMaterial!.GetFloat("_Opacity"), 0.02f);
        Assert.Equal(1, fade.timesRun);
        // Two beats are sixty frames.
        Assert.InRange(level.i1, 58, 62);

        // Beat 4 to beat 5 with a failing condition: the counter stands still. The window of eight
        // beats is open until beat 10, so when i0 goes back to 0 the events can still act.
        level.i0 = 1;
        play.RunTo(5 * Beat);
        Assert.InRange(level.i1, 58, 62);
        level.i0 = 0;
        play.RunTo(6 * Beat);
        Assert.Equal((2, 1), (fade.timesRun, Heard(play, "sndHammer").Length));
    }

    /// <summary>
    /// The events stand in the level itself or in a tag that runs itself, and have to behave alike.
    /// The texts differ in what they ask for: two rooms, a slash, a run allowed once, and a name
    /// that does not exist.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("\"tag\": \"tag\", \"runTag\": true, ")]
    public void A_text_follows_its_number_while_its_conditions_hold_and_then_fades(string tag)
    {
        using var play = Play(
            $$"""
            { "bar": 1, "beat": 3, {{tag}}"if": "1d8", "type": "FloatingText", "id": 3, "rooms": [0, 2], "text": "at {i1}", "fadeOutRate": 1 },
            { "bar": 1, "beat": 3, {{tag}}"if": "1d8", "type": "FloatingText", "id": 5, "text": "{i1}/ of 9", "fadeOutRate": 1 },
            { "bar": 1, "beat": 3, {{tag}}"if": "o&1d8", "type": "FloatingText", "id": 6, "text": "{i1}", "fadeOutRate": 1 },
            { "bar": 1, "beat": 3, {{tag}}"if": "1d8", "type": "FloatingText", "id": 7, "text": "{nothing}", "fadeOutRate": 1 }
            """,
            more: Always,
            settings: "narration=1"
        );
        var level = play.Scene.currentLevel;
        play.RunTo(2.5 * Beat);
        // Taken before i1 changes. The comparison after beat 6 shows that the same objects are
        // still there, so a new number is written into the old text and no further text is made in
        // each frame.
        var texts = ZVBase.Vfx.allLyrics.ToArray();
        level.i1 = 7;
        play.RunTo(6 * Beat);
        Assert.Equal(texts, ZVBase.Vfx.allLyrics);
        string[] seen = [.. texts.Where(static t => IsSeen(t.Value)).Select(static t => t.Value.textDisplay.text).Order()];
        // Id 3 is seen in each of its two rooms with the new number, and id 7 keeps the name it
        // can't resolve as it was written. Ids 5 and 6 are no longer seen.
        Assert.Equal(["at 7", "at 7", "{nothing}"], seen);
        Assert.Single(play.Complaints);
        // One that had to go comes back, and isn't spoken again.
        texts[0].Value.gameObject.Destroy();
        play.RunTo(6.1 * Beat);
        Assert.True(ZVBase.Vfx.FindLyrics(texts[0].Key).Exists());
        Assert.Single(Speech.Spoken, static line => line.StartsWith("at ", StringComparison.Ordinal));

        // From 6.1 on the condition fails. With a fadeOutRate of 1 the text is half transparent by
        // 6.5 and gone by 7.2, so the first check has to fall in the middle of the fade.
        level.i0 = 1;
        play.RunTo(6.5 * Beat);
        Assert.InRange(texts[^1].Value.textDisplay.color.a, 0.1f, 0.9f);
        play.RunTo(7.2 * Beat);
        Assert.DoesNotContain(texts, static t => IsSeen(t.Value));

        // A text counts as seen while its object exists and its group is not fully transparent.
        // The first check after the failing condition looks at the colour of the text instead,
        // because the fade happens there.
        static bool IsSeen(LyricsGame text) => text.Exists() && text.canvasGroup.alpha > 0;
    }

    [Fact]
    public void Dice_are_thrown_once_while_conditions_hold()
    {
        // While the condition holds, both formulas are looked at again and again. If each look
        // threw the dice, the values on beats 2 and 4 would differ; with a million possible
        // values, chance alone hardly makes them equal.
        using var play = Play(
            """
            { "bar": 1, "beat": 2, "if": "1d8", "type": "FloatingText", "id": 3, "text": "{Rand(1000000)}", "fadeOutRate": 100 },
            { "bar": 1, "beat": 2, "if": "1d8", "type": "MoveRow", "row": 0, "rowPosition": ["{Rand(1000000)}", 50], "duration": 0 }
            """,
            more: Always
        );
        play.RunTo(2 * Beat);
        var thrown = Thrown();
        play.RunTo(4 * Beat);
        Assert.Equal(thrown, Thrown());

        (string?, float) Thrown() => (ZVBase.Vfx.FindLyrics(3)?.textDisplay.text, play.Scene.currentLevel.rowEnt0!.transform.x);
    }

    [Fact]
    public void Decorations_and_rows_follow_a_formula_while_its_conditions_hold()
    {
        // Positions are percentages of a picture of 352 by 198. With f0 at 20 the sign is at
        // (35.2, 39.6), and the moved row has an x of 70.4. Each new value of f0 must arrive
        // without the event being placed again.
        using var play = Play(
            """
            { "bar": 1, "beat": 3, "if": "1d8", "type": "Move", "target": "sign", "position": [10, "{f0}"], "pivot": [0, 0], "duration": 0 },
            { "bar": 1, "beat": 3, "if": "1d8", "type": "MoveRow", "row": 0, "rowPosition": ["{f0}", null], "scale": [1, 2], "duration": 0 },
            { "bar": 1, "beat": 3, "if": "1d8", "type": "MoveRow", "row": 1, "target": "Heart", "rowPosition": [30, 40], "duration": 0 },
            { "bar": 1, "beat": 3, "if": "1d8", "type": "MoveRow", "row": 1, "target": "Character", "angle": "{f0}", "duration": 8 },
            { "bar": 1, "beat": 3, "if": "1d8", "type": "Move", "target": "gone", "position": ["{f0}", 10], "duration": 0 }
            """,
            $"{Classic}, {Classic.Replace("\"row\": 0", "\"row\": 1")}",
            Always,
            decorations: """{ "rooms": [0], "row": 0, "visible": true, "id": "sign", "character": "Beans" }"""
        );
        var level = play.Scene.currentLevel;
        var sign = level.sprites["sign"].transform;
        play.RunTo(2.1 * Beat);
        var (moved, other) = (level.rowEnt0!.transform, level.rowEnt1!.transform);
        // Read while the moved row still starts its way, to compare with the place of the second
        // row at the end.
        var before = other.y;
        foreach (var percent in (float[])[20, 50, 80])
        {
            level.f0 = percent;
            play.RunTo(play.Now + Beat);
            Assert.Equal(new Vector2(35.2f, 1.98f * percent), new Vector2(sign.x, sign.y));
            Assert.Equal(new Vector2(3.52f * percent, 2), new Vector2(moved.x, moved.localScale.Y));
        }
        // Without the one that was moved, the other row has the room for itself.
        Assert.NotEqual(before, other.y);
        Assert.Equal(scrVfxControl.CanvasHeight / 2, other.y);
        // Of the three events that move rows, at least the two that ran least have run once. The
        // heart has no formula and the turning character has a duration, so neither may start
        // again in each frame; following f0 at once is left to the first.
        int[] once = [.. level.levelEvents.OfType<LevelEvent_MoveRow>().Select(static e => e.timesRun).Order().Take(2)];
        Assert.Equal([1, 1], once);
        Assert.Single(play.Complaints, static line => line.Contains("Move R", StringComparison.Ordinal));

        // The frame after the change lets the game notice that the condition fails. The 10 that is
        // set then must have no effect: the places remain those of the last value, 80, that is
        // 1.98 * 80 = 158.4 and 3.52 * 80 = 281.6.
        level.i0 = 1;
        play.Frame();
        level.f0 = 10;
        play.RunTo(play.Now + Beat);
        Assert.Equal(new Vector2(158.4f, 281.6f), new Vector2(sign.y, moved.x));
    }

    [Fact]
    public void A_tag_that_runs_again_while_conditions_are_checked_runs_its_events_again()
    {
        // The first run, on beat 2, opens a window of eight beats for the flash. The second run,
        // on beat 4, falls into that window and must still count as a run of its own.
        using var play = Play(
            """
            { "bar": 1, "beat": 3, "type": "TagAction", "Action": "Run", "Tag": "tag" },
            { "bar": 1, "beat": 5, "type": "TagAction", "Action": "Run", "Tag": "tag" },
            { "bar": 5, "beat": 1, "tag": "tag", "if": "1d8", "type": "Flash" }
            """,
            more: Always
        );
        play.RunTo(6 * Beat);
        Assert.Equal(2, play.Scene.currentLevel.levelEvents.OfType<LevelEvent_Flash>().Single().timesRun);
    }

    /// <summary>
    /// Sounds are prepared apart from the other events. If the sounds used up the one run that "o"
    /// allows, the colours would not change; if the others did, nothing would be heard. Both have
    /// to get their part of the same run.
    /// </summary>
    [Theory]
    [InlineData("od0")]
    [InlineData("o&1d4")]
    public void A_tag_that_may_run_once_is_heard_too(string conditions)
    {
        using var play = Play(
            $$"""
            { "bar": 5, "beat": 1, "tag": "later", "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 5, "beat": 1, "tag": "later", "type": "InvertColors" },
            { "bar": 2, "beat": 3, "type": "TagAction", "Action": "Run", "Tag": "later", "if": "{{conditions}}" }
            """,
            more: Always
        );
        play.RunTo(20 * Beat);
        Assert.Single(Heard(play, "sndHammer"));
        Assert.True(ZVBase.Vfx.GetCamera(0).GetFilter("Invert").enabled);
    }

    [Fact]
    public void A_tag_that_may_run_once_runs_whole_after_a_run_of_which_only_the_sounds_were_allowed()
    {
        // Bar 1 repeats, so the tag is asked to run on 2, 10 and 18. On the first, the sound is
        // let through before the condition fails. On the second everything is allowed. On the
        // third the one permitted run is used up.
        using var play = Play(
            """
            { "bar": 5, "beat": 1, "tag": "later", "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 5, "beat": 1, "tag": "later", "type": "CallCustomMethod", "methodName": "i1++" },
            { "bar": 1, "beat": 3, "type": "TagAction", "Action": "Run", "Tag": "later", "if": "o&1d0" },
            { "bar": 1, "beat": 5, "type": "SetPlayStyle", "PlayStyle": "Loop" }
            """,
            more: Always
        );
        var level = play.Scene.currentLevel;
        // The sounds run a little before the others.
        play.RunTo(1.9 * Beat);
        // Set between the sound's preparation and beat 2, so one and the same run is allowed for
        // the sound and refused for the call. That half run must not count as the one that was
        // allowed.
        level.i0 = 1;
        play.RunTo(4 * Beat);
        Assert.Equal((1, 0), (Heard(play, "sndHammer").Length, level.i1));
        level.i0 = 0;
        play.RunTo(20 * Beat);
        // Two sounds, from 2 and 10, and one call, from 10. A run on 18 would make it three and
        // two.
        Assert.Equal((2, 1), (Heard(play, "sndHammer").Length, level.i1));
    }

    /// <summary>
    /// Bar 2, beat 1 is beat 8, and the press comes one tick later. Loops repeat it after each
    /// interval: 9, 11, 13. A divided shot spreads its hits over one tick: four parts of 1 give
    /// steps of 0.25, ten parts of 4 give steps of 0.4 from 12 on. The delay of a freezeshot is
    /// added: 8 + 1 + 0.5.
    /// </summary>
    [Theory]
    [InlineData("\"tick\": 1", new[] { 9.0 })]
    [InlineData("\"tick\": 1, \"interval\": 2, \"loops\": 2", new[] { 9.0, 11, 13 })]
    [InlineData("\"pulseType\": \"Triangle\", \"subdivisions\": 4, \"tick\": 1", new[] { 9.0, 9.25, 9.5, 9.75 })]
    [InlineData(
        "\"pulseType\": \"Triangle\", \"subdivisions\": 10, \"tick\": 4",
        new[] { 12.0, 12.4, 12.8, 13.2, 13.6, 14, 14.4, 14.8, 15.2, 15.6 }
    )]
    // The place in the file is that of the hit's bar: the cue begins earlier.
    [InlineData("\"freezeBurnMode\": \"Freezeshot\", \"interval\": 3, \"tick\": 1, \"delay\": 0.5", new[] { 9.5 })]
    [InlineData("\"freezeBurnMode\": \"Burnshot\", \"interval\": 2, \"tick\": 1", new[] { 9.0 })]
    [InlineData("\"interval\": 4, \"tick\": 1, \"hold\": true", new[] { 9.0 })]
    public void Oneshots_of_every_kind_are_hit_where_the_file_puts_them(string shot, double[] presses)
    {
        using var play = Play($"{{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddOneshotBeat\", {shot} }}", Oneshot);
        Assert.Equal(presses, Presses(play, 20));
        // Auto has to meet each press that was announced, so there are as many hits as presses and
        // no mistakes.
        Assert.Equal((presses.Length, 0), (play.Hits.Count, play.Mistakes));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void The_hits_of_a_divided_cue_that_were_all_missed_are_one_mistake()
    {
        using var play = Play(
            "{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddOneshotBeat\", \"pulseType\": \"Triangle\", \"subdivisions\": 4, \"tick\": 1 }",
            Oneshot
        );
        // Without Auto nobody presses. All four parts are reported as missed, but together they
        // weigh as much as one mistake.
        DebugSettings.instance.Auto = false;
        play.RunTo(20 * Beat);
        Assert.Equal((4, 1f), (play.Hits.Count(static h => h == OffsetType.Missed), play.Mistakes));
    }

    /// <summary>
    /// The press is on the last pulse. Three pulses from beat 0 put it on 2; a length far beyond
    /// seven is cut to seven, which puts it on 6.
    /// </summary>
    [Theory]
    [InlineData(3, 2)]
    [InlineData(2000000000, 6)]
    public void A_beat_has_one_to_seven_pulses(int length, double press)
    {
        using var play = Play($"{{ \"bar\": 1, \"beat\": 1, \"row\": 0, \"type\": \"AddClassicBeat\", \"length\": {length} }}");
        Assert.Equal([press], Presses(play, 8));
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// The seventh pulse falls on beat 6, where the key goes down, and a hold of 2 ends on beat 8.
    /// The tests below press, pause or let go around these two beats.
    /// </summary>
    private const string HeldBeat = "{ \"bar\": 1, \"beat\": 1, \"row\": 0, \"type\": \"AddClassicBeat\", \"hold\": 2 }";

    /// <summary>
    /// Whoever lets go in a pause and chooses "Continue" with the same key isn't asked to hold that press to the end of the beat, nor a second
    /// one that was too much.
    /// </summary>
    [Fact]
    public void The_press_that_ends_a_pause_holds_no_beat()
    {
        // The key is held from beat 6, released during the pause and pressed again to choose
        // "Continue". Letting go on beat 7, a whole beat before the end, must then not be judged,
        // nor the tap that follows. At the end no beat may be left as caught.
        using var play = Play(HeldBeat);
        DebugSettings.instance.Auto = false;
        // The press is only planned here and takes place while RunTo advances the time. A hold of
        // 100 seconds outlasts the test, so the key goes up by the explicit KeyUp alone.
        play.PressAt(6 * Beat, held: 100);
        play.RunTo(6.5 * Beat);
        Assert.NotNull(play.Scene.playerCaughtHoldBeat[0]);
        play.Tap(Key.Escape);
        InputFeed.KeyUp(Key.Space);
        play.Until(static () => false, 1);
        InputFeed.KeyDown(Key.Space);
        Assert.True(play.Until(() => !play.Scene.paused, 1));
        play.RunTo(7 * Beat);
        InputFeed.KeyUp(Key.Space);
        play.Frame();
        play.Tap(Key.Space);
        play.RunTo(9 * Beat);
        Assert.Equal((0, null), (play.Mistakes, play.Scene.playerCaughtHoldBeat[0]));
    }

    [Fact]
    public void A_press_in_the_frame_in_which_a_pause_begins_counts()
    {
        // The key goes down without a frame in between, so the tap on Escape brings press and
        // pause into the same frame. The press has to be judged before the pause stops the game,
        // or the beat would be lost.
        using var play = Play(HeldBeat);
        DebugSettings.instance.Auto = false;
        play.RunTo(6 * Beat);
        InputFeed.KeyDown(Key.Space);
        play.Tap(Key.Escape);
        Assert.True(play.Scene.paused);
        Assert.NotNull(play.Scene.playerCaughtHoldBeat[0]);
        Assert.Equal(0, play.Mistakes);
    }

    [Fact]
    public void A_pad_is_judged_also_while_another_window_has_the_keyboard()
    {
        // The pad is pressed and released once before the window loses the focus. Afterwards it is
        // pressed on time and let go on beat 7, one beat too early. The one expected mistake is
        // the proof that the game still reads the pad; with an unread pad, the beat would be
        // missed in another way.
        using var play = Play(HeldBeat);
        DebugSettings.instance.Auto = false;
        var pad = InputFeed.ConnectPad("pad");
        InputFeed.PadDown(pad, PadButton.South);
        play.Frame();
        InputFeed.PadUp(pad, PadButton.South);
        play.Frame();
        play.Game.Focus(focused: false);
        play.RunTo(6 * Beat);
        InputFeed.PadDown(pad, PadButton.South);
        play.RunTo(7 * Beat);
        InputFeed.PadUp(pad, PadButton.South);
        play.RunTo(9 * Beat);
        Assert.Equal(1, play.Mistakes);
    }

    /// <summary>
    /// Losing the pad pauses the game by itself. Its button can't be released any more, so after
    /// the pause the beat has to end without a judgement and must not stay caught.
    /// </summary>
    [Fact]
    public void Whoever_loses_the_pad_on_which_a_beat_is_held_makes_no_mistake()
    {
        using var play = Play(HeldBeat);
        DebugSettings.instance.Auto = false;
        var pad = InputFeed.ConnectPad("pad");
        play.RunTo(6 * Beat);
        InputFeed.PadDown(pad, PadButton.South);
        play.RunTo(6.5 * Beat);
        InputFeed.DisconnectPad(pad);
        play.Frame();
        Assert.True(play.Scene.paused);
        play.Scene.TogglePauseGame();
        RunOverRelease(play);
        Assert.Equal((0, null), (play.Mistakes, play.Scene.playerCaughtHoldBeat[0]));
    }

    /// <summary>The frame in which the held beat ends is so long that a player would release too late.</summary>
    private static void RunOverRelease(Play play)
    {
        // Goes to 0.01 s before the end of the hold and then takes one frame of 0.1 s, which lands
        // 0.09 s after it. Whoever calls this later than that is not taken back in time; the
        // remaining steps still lead past the end.
        play.RunTo(8 * Beat - 0.01);
        play.Frame(0.1);
        play.RunTo(9 * Beat);
    }

    /// <param name="held">For how many beats the key is down. The beat is held for two.</param>
    /// <param name="stopsAt">The beat on which the level stops listening. Just after the end, a key is still down, because nobody lets go at once.</param>
    [Theory]
    [InlineData("IgnoreInput", 0.8, 6.5)]
    [InlineData("SetCutsceneSkippable", 0.8, 6.5)]
    [InlineData("IgnoreInput", 4, 8.06)]
    [InlineData("SetCutsceneSkippable", 4, 8.06)]
    public void A_beat_that_is_held_when_the_level_stops_listening_ends_without_a_mistake(string call, double held, double stopsAt)
    {
        // A hold of 0.8 beats is released at 6.8, after the level stopped listening at 6.5. A hold
        // of 4 lasts until beat 10: the level stops 0.03 s after the end on 8 and listens again on
        // 9, with the key still down. Neither release may cost anything.
        using var play = Play(HeldBeat);
        DebugSettings.instance.Auto = false;
        play.PressAt(6 * Beat, held * Beat).RunTo(stopsAt * Beat);
        // Runs the method from its text, as an event of the level would, but at a moment that the
        // test chooses.
        new CustomMethodCall(call + "(true)", play.Scene.currentLevel).Run();
        RunOverRelease(play);
        // Listening starts again before the test ends, so a release that was merely put off would
        // still show up as a mistake or as a caught beat.
        new CustomMethodCall(call + "(false)", play.Scene.currentLevel).Run();
        play.RunTo(11 * Beat);
        Assert.Equal([OffsetType.Perfect], play.Hits);
        Assert.Equal((0, null), (play.Mistakes, play.Scene.playerCaughtHoldBeat[0]));
    }

    /// <param name="late">How late the player taps for the end of the held beat.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(-0.03)]
    [InlineData(0.03)]
    public void Where_only_taps_count_a_held_beat_that_ends_by_itself_taps_on_no_other_beat(double? late)
    {
        // The second beat starts on 2.6 and wants its press on 8.6, soon after the held one ends
        // on 8. A tap for that end, 0.03 s early or late, or no tap at all, must not be taken for
        // the second beat, which then gets its own press on time.
        using var play = Play(HeldBeat + ", { \"bar\": 1, \"beat\": 3.6, \"row\": 0, \"type\": \"AddClassicBeat\" }");
        DebugSettings.instance.Auto = false;
        scnGame.tapsOnly = true;
        new CustomMethodCall("ForceHeldBeatHold(0)", play.Scene.currentLevel).Run();
        play.PressAt(6 * Beat);
        if (late is { } seconds)
            play.PressAt(8 * Beat + seconds);
        play.PressAt(8.6 * Beat).RunTo(11 * Beat);
        // One hit for the start of the held beat and one for the beat on 8.6. The tap for the end
        // adds none.
        Assert.Equal([OffsetType.Perfect, OffsetType.Perfect], play.Hits);
    }

    [Fact]
    public void A_shot_whose_condition_fails_is_not_announced_either()
    {
        // The condition fails as long as i0 is 0, so the first shot, on beat 8, doesn't come, and
        // the second, on beat 24, does because its condition is turned round.
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "skipshot": true, "interval": 2, "if": "1d0" },
            { "bar": 4, "beat": 1, "row": 0, "type": "AddOneshotBeat", "skipshot": true, "interval": 2, "if": "~1d0" }
            """,
            Oneshot,
            "\"conditionals\": [{ \"id\": 1, \"type\": \"Custom\", \"name\": \"never\", \"expression\": \"i0 = 1\" }]"
        );
        // The announcement of the first shot exists as a source but is mute. On beat 24 the latest
        // such source, that of the second shot, can be heard.
        play.RunTo(8 * Beat);
        Assert.True(Cue().mute);
        play.RunTo(24 * Beat);
        Assert.False(Cue().mute);
        // Presses looks from beat 24 on, so this covers the second shot: it starts on 24 and is
        // hit one beat later.
        Assert.Equal([25], Presses(play, 30));

        // Takes the latest source, because an earlier one may still be in the list. The name is
        // matched without its first letter, so it is found in either spelling.
        AudioSource Cue() =>
            AudioManager.Instance!.liveSources.Last(static s =>
                s.Exists() && s.gameObject.name.Contains("kipshot", StringComparison.Ordinal)
            );
    }

    [Fact]
    public void Lights_announce_only_hits_that_come()
    {
        // Row 0 has a shot on beat 10 whose condition fails and one on 18 that comes. Row 1 has a
        // shot on 10 too, but is mute for a single player. So no light may be on at 11, and on 18
        // row 0 alone is lit.
        const string shot = "\"type\": \"AddOneshotBeat\", \"pulseType\": \"Triangle\", \"subdivisions\": 2";
        using var play = Play(
            $$"""
            { "bar": 1, "beat": 1, "row": 0, "type": "SetCountingSound" },
            { "bar": 1, "beat": 1, "row": 1, "type": "SetCountingSound" },
            { "bar": 2, "beat": 3, "row": 0, "if": "1d0", {{shot}} },
            { "bar": 2, "beat": 3, "row": 1, {{shot}} },
            { "bar": 3, "beat": 3, "row": 0, {{shot}} }
            """,
            Oneshot + ", " + Oneshot.Replace("0", "1").Replace(" }", ", \"muteIn1P\": true }"),
            "\"conditionals\": [{ \"id\": 1, \"type\": \"Custom\", \"name\": \"never\", \"expression\": \"i0 = 1\" }]"
        );
        play.RunTo(11 * Beat);
        Assert.Equal([false, false], Lit());
        play.RunTo(18 * Beat);
        Assert.Equal([true, false], Lit());

        bool[] Lit() => [.. play.Scene.rows.Take(2).Select(static row => row.ent!.subdivisionSpotlightController.subdivIsOngoing)];
    }

    /// <summary>
    /// The song is given to a tag that doesn't run, tied to a condition that fails or holds, or
    /// named without a sound. The bar has to keep its tempo and begin in each case, with the
    /// cowbell on 0 and the press on 6.
    /// </summary>
    [Theory]
    [InlineData("\"tag\": \"later\"")]
    [InlineData("\"if\": \"1d0\"")]
    [InlineData("\"if\": \"~1d0\"")]
    [InlineData("\"song\": { \"filename\": \"\" }")]
    public void The_first_bar_begins_with_or_without_its_song(string song)
    {
        // Written without the helper, which would put a second, working song into the first bar.
        using var play = new Play(
            LevelTexts.Write(
                67,
                $$"""
                { "bar": 1, "beat": 1, "type": "PlaySound", "sound": { "filename": "Cowbell" } },
                { "bar": 1, "type": "PlaySong", "bpm": 120, {{song}} },
                { "bar": 1, "beat": 1, "row": 0, "type": "AddClassicBeat" }
                """,
                Classic,
                more: "\"conditionals\": [{ \"id\": 1, \"type\": \"Custom\", \"name\": \"never\", \"expression\": \"i0 = 1\" }]"
            )
        );
        play.Begin();
        Assert.Equal([6], Presses(play, 8));
        Assert.Equal([0], Heard(play, "sndCowbell"));
    }

    /// <summary>
    /// Pulses count from 0, and the hit comes with the pulse of index 6. Starting at 6 it is
    /// immediate, on beat 8. Starting at 4, two increments on the next two beats lead to 10. A
    /// custom step may jump past the end: 9 counts as the hit, on 9.5.
    /// </summary>
    [Theory]
    [InlineData(6, "", new[] { 8.0 })]
    [InlineData(4, "Increment 2 0, Increment 3 0", new[] { 10.0 })]
    [InlineData(0, "Custom 2.5 9", new[] { 9.5 })]
    // After an end nothing of the pattern sounds or is hit.
    [InlineData(5, "Remove 2 0, Increment 3 0", new double[0])]
    public void Free_patterns_are_put_together_from_their_pulses(int pulse, string steps, double[] hits)
    {
        var events = $"{{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddFreeTimeBeat\", \"pulse\": {pulse} }}";
        // Each step reads "action beat pulse", for example "Custom 2.5 9", and becomes one event
        // of bar 2.
        foreach (var step in steps.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(static s => s.Split(' ')))
            events +=
                $", {{ \"bar\": 2, \"beat\": {step[1]}, \"row\": 0, \"type\": \"PulseFreeTimeBeat\", \"action\": \"{step[0]}\", \"customPulse\": {step[2]} }}";
        using var play = Play(events);
        play.RunTo(20 * Beat);
        Assert.Equal(hits, Heard(play, "sndClapHit"));
        Assert.Equal(hits.Length, play.Hits.Count);
    }

    [Fact]
    public void A_free_pattern_is_played_on_its_own_bar_whatever_its_tag()
    {
        // Nothing runs the tag "later". The pattern is played nevertheless, once, on the bar in
        // which it stands.
        using var play = Play("""{ "bar": 2, "beat": 1, "row": 0, "tag": "later", "type": "AddFreeTimeBeat", "pulse": 6 }""");
        play.RunTo(20 * Beat);
        Assert.Single(play.Hits);
    }

    [Theory]
    [InlineData(2, 5)]
    [InlineData(3, 2)]
    public void The_pulses_of_a_free_pattern_are_on_their_own_bar_and_beat_where_the_length_of_bars_changes(int changedBar, int beat)
    {
        // The hammers stand on the same bars and beats as the two later pulses and so give the
        // places to expect, whatever the bars' lengths. If bar 2 has five beats, bar 3 begins on
        // 13 and the pulses fall on 13 and 19. If the change comes with bar 3, they fall on 16 and
        // 22.
        using var play = Play(
            $$"""
            { "bar": 2, "beat": {{beat}}, "row": 0, "type": "AddFreeTimeBeat", "pulse": 4 },
            { "bar": {{changedBar}}, "type": "SetCrotchetsPerBar", "crotchetsPerBar": 5 },
            { "bar": 3, "beat": 1, "row": 0, "type": "PulseFreeTimeBeat", "action": "Increment" },
            { "bar": 4, "beat": 2, "row": 0, "type": "PulseFreeTimeBeat", "action": "Increment" },
            { "bar": 3, "beat": 1, "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 4, "beat": 2, "type": "PlaySound", "sound": { "filename": "Hammer" } }
            """
        );
        play.RunTo(30 * Beat);
        // The first shaker is the start of the pattern in bar 2, which has no hammer beside it, so
        // it is left out.
        Assert.Equal(Heard(play, "sndHammer"), Heard(play, "sndShaker")[1..]);
    }

    /// <summary>
    /// A tag runs on these beats, each time two bars later. Its beats keep their press while it is still to come. Otherwise they begin anew, and
    /// at the end of a bar they wait for the next one. All numbers count from 1, as in the editor.
    /// </summary>
    [Theory]
    [InlineData("AddClassicBeat", "\"tick\": 1", 1, new[] { 1.0, 2, 3, 5, 7, 7.4, 8 }, new[] { 7.0, 7, 7, 7, 13, 13.5, 15 })]
    [InlineData("AddClassicBeat", "\"tick\": 1", 5, new[] { 1.0, 5, 6, 7, 8 }, new[] { 11.0, 11, 11, 11, 19 })]
    [InlineData("AddClassicBeat", "\"tick\": 0.5", 3, new[] { 1.0, 5, 6, 8 }, new[] { 6.0, 6, 9, 14 })]
    [InlineData(
        "AddClassicBeat",
        "\"tick\": 0.5, \"hold\": 1, \"setXs\": \"FourBeat\"",
        3,
        new[] { 1.0, 5, 6, 8 },
        new[] { 6.0, 6, 9, 14 }
    )]
    [InlineData("AddFreeTimeBeat", "\"pulse\": 4", 2, new[] { 1.0, 3, 4, 5, 8 }, new[] { 5.0, 5, 5, 8, 13 })]
    [InlineData("AddOneshotBeat", "\"tick\": 1", 3, new[] { 1.0, 3, 4, 5, 8 }, new[] { 4.0, 4, 5, 6, 12 })]
    [InlineData("AddOneshotBeat", "\"tick\": 1, \"interval\": 3, \"hold\": true", 3, new[] { 1.0, 2, 3, 5 }, new[] { 4.0, 4, 4, 8 })]
    [InlineData("AddOneshotBeat", "\"tick\": 1, \"interval\": 3, \"hold\": true", 1, new[] { 1.0, 7, 8 }, new[] { 10.0, 10, 18 })]
    [InlineData(
        "AddOneshotBeat",
        "\"tick\": 1, \"interval\": 2, \"freezeBurnMode\": \"Freezeshot\"",
        5,
        new[] { 3.0, 5, 6, 7 },
        new[] { 6.5, 6.5, 6.5, 9.5 }
    )]
    [InlineData(
        "AddOneshotBeat",
        "\"tick\": 1, \"interval\": 2, \"freezeBurnMode\": \"Burnshot\"",
        5,
        new[] { 3.0, 5, 6 },
        new[] { 6.0, 6, 9 }
    )]
    public void Beats_of_a_tag_keep_their_press_while_it_is_to_come(string type, string values, double own, double[] runs, double[] presses)
    {
        // Run number i stands in bar 2 + 3i, that is three bars of eight beats after the one
        // before. This leaves room for a press that moves into the following bar, such as 19.
        const int beatsApart = 24;
        // Invariant, because beats such as 7.4 must be written with a point in the JSON text
        // whatever the culture of the machine.
        var tags = runs.Select(
            static (run, i) =>
                FormattableString.Invariant(
                    $"{{ \"bar\": {2 + 3 * i}, \"beat\": {run}, \"type\": \"TagAction\", \"Action\": \"Run\", \"Tag\": \"later\" }}"
                )
        );
        // The two pulse events matter to the free pattern: started with pulse 4 on beat 2, it gets
        // to its hit on beat 5 through the steps on 3 and 5. The other kinds of beat have no
        // pattern that these could move.
        using var play = Play(
            FormattableString.Invariant(
                $$"""
                { "bar": 50, "beat": {{own}}, "tag": "later", "row": 0, "type": "{{type}}", {{values}} },
                { "bar": 50, "beat": {{own + 1}}, "row": 0, "type": "PulseFreeTimeBeat", "action": "Increment" },
                { "bar": 50, "beat": {{own + 3}}, "row": 0, "type": "PulseFreeTimeBeat", "action": "Increment" },
                """
            ) + string.Join(", ", tags),
            type == "AddOneshotBeat" ? Oneshot : Classic
        );
        // The table counts from 1 within the bar of the run, and bar 2, beat 1 is beat 8, hence
        // the 7. The classic beat of the first case wants its press on 7. When the tag runs on 7
        // itself, that is too late, and the beat begins anew with its press six beats later, on
        // 13: for i = 4 this is 7 + 13 + 96 = 116.
        Assert.Equal(presses.Select(static (press, i) => 7 + press + beatsApart * i), Presses(play, 8 + beatsApart * runs.Length));
        Assert.Equal((runs.Length, 0), (play.Hits.Count, play.Mistakes));
    }

    /// <summary>The tag runs on the rhythm's own beats, after them, and between two half beats.</summary>
    [Fact]
    public void A_rhythm_of_a_tag_keeps_its_shape_wherever_it_runs()
    {
        // The three shots are 0.75 beats apart, each with a press after half a beat. Runs on 8 and
        // 20 give 8.5, 9.25, 10 and the same twelve beats later. The run on 27.25 lies between two
        // half beats: the first press moves to 28, and the others follow at the same distance of
        // 0.75 instead of being rounded one by one.
        using var play = Play(
            """
            { "bar": 20, "beat": 1, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 0.5 },
            { "bar": 20, "beat": 1.75, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 0.5 },
            { "bar": 20, "beat": 2.5, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 0.5 },
            { "bar": 2, "beat": 1, "type": "TagAction", "Action": "Run", "Tag": "later" },
            { "bar": 3, "beat": 5, "type": "TagAction", "Action": "Run", "Tag": "later" },
            { "bar": 4, "beat": 4.25, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """,
            Oneshot
        );
        Assert.Equal([8.5, 9.25, 10, 20.5, 21.25, 22, 28, 28.75, 29.5], Presses(play, 31));
    }

    /// <summary>At a tempo of 150, half a beat is exactly the time in which the player can just react.</summary>
    [Fact]
    public void A_rhythm_of_a_tag_keeps_its_shape_when_there_is_just_time_to_react()
    {
        // From bar 2 on a beat lasts 0.4 s, which is 0.8 in the unit that Presses uses. The tag
        // runs half a beat after bar 3 has begun, 0.2 s before the first press. All four shots
        // must make the same choice and keep the places they would have if the tag had run with
        // the bar.
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "type": "SetBeatsPerMinute", "beatsPerMinute": 150 },
            { "bar": 20, "beat": 1, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 20, "beat": 1.666667, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 20, "beat": 2.333333, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 20, "beat": 3, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 3, "beat": 1.5, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """,
            Oneshot
        );
        // Bar 1 takes eight units and bar 2 eight beats of 0.8, so bar 3 begins on 14.4. The
        // presses are expected on 15.2, 15.73, 16.27 and 16.8.
        const double thirdBar = 8 + 8 * 0.8;
        Assert.Equal(
            [.. new[] { 1, 1.666667, 2.333333, 3 }.Select(static beat => Math.Round(thirdBar + beat * 0.8, 2))],
            Presses(play, 18)
        );
    }

    /// <summary>Old levels space a tag's events by their beats within the bar alone, so that one of the next bar can lie before the first.</summary>
    [Fact]
    public void What_lies_before_the_first_event_of_a_tag_is_not_placed_in_the_past()
    {
        // By its beat within the bar alone, the hammer on beat 6 comes five beats after the events
        // on beat 1, although they stand in the next bar. Placed like that, those would lie five
        // beats before the run on 12. They are moved to the run itself instead: both sounds come
        // on 12 and the shot has its press on 13.
        using var play = new Play(
            LevelTexts.Write(
                52,
                """
                { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
                { "bar": 20, "beat": 6, "tag": "later", "type": "PlaySound", "sound": { "filename": "Hammer" } },
                { "bar": 21, "beat": 1, "tag": "later", "type": "PlaySound", "sound": { "filename": "Cowbell" } },
                { "bar": 21, "beat": 1, "tag": "later", "row": 0, "type": "AddOneshotBeat", "tick": 1 },
                { "bar": 2, "beat": 5, "type": "TagAction", "Action": "Run", "Tag": "later" }
                """,
                Oneshot
            )
        ).Begin();
        Assert.Equal([13], Presses(play, 15));
        Assert.Equal([12, 12], [.. Heard(play, "sndHammer"), .. Heard(play, "sndCowbell")]);
    }

    /// <summary>Otherwise, all of them would sound at once.</summary>
    [Fact]
    public void Pulses_that_are_over_when_a_tag_runs_are_silent()
    {
        // The classic beat belongs to the first beat of a bar, and the tag runs on the fifth beat
        // of bar 2. Its press, on 14, is still to come and is kept. The pulses on 8 to 11 are
        // over, so the row is heard on 12, 13 and 14.
        using var play = Play(
            """
            { "bar": 20, "beat": 1, "tag": "later", "row": 0, "type": "AddClassicBeat" },
            { "bar": 2, "beat": 5, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """
        );
        play.RunTo(20 * Beat);
        // Rounded to a tenth, since the pulse that falls on the run itself may sound a little
        // late.
        Assert.Equal([12, 13, 14], Heard(play, "sndShaker").Select(static beat => Math.Round(beat, 1)));
    }

    /// <param name="late">By how many seconds each press is late.</param>
    [Theory]
    [InlineData(-0.06)]
    [InlineData(0)]
    [InlineData(0.06)]
    public void A_oneshot_that_answers_itself_stays_on_the_beat_however_it_is_hit(double late)
    {
        // Each hit runs the tag, whose shot stands on the third beat of a bar with its press two
        // beats later. In bar 1 that press, on 4, is the hit itself, so the answers begin anew: 6,
        // then 8. Beat 8 opens bar 2, where the shot's own place is still ahead, so the next press
        // is 12, and after it 14.
        using var play = Play(
            """
            { "bar": 1, "beat": 3, "row": 0, "type": "AddOneshotBeat", "tick": 2 },
            { "bar": 20, "beat": 3, "tag": "[onHit]", "row": 0, "type": "AddOneshotBeat", "tick": 2 }
            """,
            Oneshot
        );
        // The presses are made by hand, each as early or late as the case says. Had the answers
        // followed the moment of the press instead of the beat, the error would add up from one to
        // the next.
        DebugSettings.instance.Auto = false;
        double[] presses = [4, 6, 8, 12, 14];
        foreach (var press in presses)
            play.PressAt(press * Beat + late);
        // Looking ends on 13, but the answer to the hit on 12 already exists by then, which is why
        // 14 is found too.
        Assert.Equal(presses, Presses(play, 13));
    }

    [Fact]
    public void The_answer_to_a_miss_is_on_the_beat()
    {
        // The first shot wants its press on 2 and gets none. The miss is noticed a little after
        // that beat, so the answer starts with the following one, on 3, and has its press on 4.
        using var play = Play(
            """
            { "bar": 1, "beat": 2, "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 20, "beat": 2, "tag": "[onMiss]", "row": 0, "type": "AddOneshotBeat", "tick": 1 }
            """,
            Oneshot
        );
        DebugSettings.instance.Auto = false;
        Assert.Equal([2, 4], Presses(play, 4));
    }

    /// <summary>How early a bar is prepared depends on the speed. Where the beats begin doesn't.</summary>
    [Theory]
    [InlineData(0.5)]
    [InlineData(1)]
    [InlineData(1.5)]
    public void A_tag_at_the_end_of_a_bar_is_in_time_for_the_first_beat_of_the_next_one_at_every_speed(double speed)
    {
        // On 15 the tag "next", whose shot stands on the first beat, waits for bar 3: 16 and a
        // press on 17. The shot of "now" stands on the eighth beat. Run on 31, its press is on 32,
        // and a run on 47.5 still reaches the press on 48. On 63.75 there is too little time left,
        // so it waits a whole bar, for 72.
        using var play = Play(
            """
            { "bar": 20, "beat": 1, "tag": "next", "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 20, "beat": 8, "tag": "now", "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 2, "beat": 8, "type": "TagAction", "Action": "Run", "Tag": "next" },
            { "bar": 4, "beat": 8, "type": "TagAction", "Action": "Run", "Tag": "now" },
            { "bar": 6, "beat": 8.5, "type": "TagAction", "Action": "Run", "Tag": "now" },
            { "bar": 8, "beat": 8.75, "type": "TagAction", "Action": "Run", "Tag": "now" }
            """,
            Oneshot,
            settings: FormattableString.Invariant($"switcherGameSpeed={speed}")
        );
        // Presses counts in units of half a second, whereas a beat of the level lasts 0.5 / speed
        // seconds. At half speed the press on 17 is found at 34.
        Assert.Equal([.. new[] { 17, 32, 48, 72 }.Select(beat => Math.Round(beat / speed, 2))], Presses(play, 74 / speed));
    }

    [Theory]
    [InlineData(-0.05, 120)]
    [InlineData(0, 120)]
    [InlineData(0.05, 120)]
    // The answer begins before the new tempo does.
    [InlineData(-0.05, 60)]
    [InlineData(0.05, 240)]
    // On the easiest but one difficulty, this is still a hit.
    [InlineData(0.19, 120)]
    public void The_answer_to_a_hit_on_the_last_beat_of_a_bar_does_not_wait_a_bar_when_the_press_is_late(double late, int nextTempo)
    {
        // The shot of row 0 is hit on 7, the last beat of bar 1. The answer in row 1 stands on
        // that same eighth beat and wants its press on 8, where the next bar begins. A late press
        // must not push it to the eighth beat of bar 2, and a new tempo from bar 2 on must not
        // move the 8 either.
        using var play = Play(
            $$"""
            { "bar": 2, "beat": 1, "type": "SetBeatsPerMinute", "beatsPerMinute": {{nextTempo}} },
            { "bar": 1, "beat": 7, "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 20, "beat": 8, "tag": "[onHit][row0]", "row": 1, "type": "AddOneshotBeat", "tick": 1 }
            """,
            $"{Oneshot}, {Oneshot.Replace("\"row\": 0", "\"row\": 1", StringComparison.Ordinal)}"
        );
        DebugSettings.instance.Auto = false;
        // Widens what counts as a hit, so that the press that is 0.19 s late still runs the tag.
        scnGame.p1DefibMode = DefibMode.VeryEasy;
        play.PressAt(7 * Beat + late);
        // The presses are in order: the first is the shot on 7, the second its answer.
        Assert.Equal(8, Presses(play, 9)[1]);
    }

    /// <summary>At these tempos, the last moments of a bar begin just after one of its beats.</summary>
    /// <param name="hit">On which beat of the song, from 0, the player presses.</param>
    /// <param name="own">The beat of the answer, as in the editor.</param>
    [Theory]
    [InlineData(90, 7, 1, 8)]
    [InlineData(175, 6, 2, 7)]
    [InlineData(175, 8, 8, 16)]
    public void Each_hit_of_a_beat_has_the_same_answer_however_early_or_late_it_is(int tempo, int hit, int own, int answer)
    {
        // Each early, exact and late press gets a new play, and all three must lead to the same
        // answer. The place of the shot is worked out so that its press, one tick later, falls on
        // "hit": for 8 this is bar (8 - 1) / 8 + 1 = 1 and beat 7 % 8 + 1 = 8.
        foreach (var late in (double[])[-0.06, 0, 0.06])
        {
            using var play = Play(
                $$"""
                { "bar": 1, "beat": 1, "type": "SetBeatsPerMinute", "beatsPerMinute": {{tempo}} },
                { "bar": {{(hit - 1) / 8 + 1}}, "beat": {{(hit - 1) % 8 + 1}}, "row": 0, "type": "AddOneshotBeat", "tick": 1 },
                { "bar": 20, "beat": {{own}}, "tag": "[onHit][row0]", "row": 1, "type": "AddOneshotBeat", "tick": 1 }
                """,
                $"{Oneshot}, {Oneshot.Replace("\"row\": 0", "\"row\": 1", StringComparison.Ordinal)}"
            );
            DebugSettings.instance.Auto = false;
            var beat = 60.0 / tempo;
            play.PressAt(hit * beat + late);
            // Presses counts half seconds, so beats of this tempo are converted with beat / Beat.
            // On 175 a beat is about 0.343 s, which puts an answer on beat 16 at about 10.97.
            Assert.Equal(answer * beat / Beat, Presses(play, (hit + 1) * beat / Beat)[1], 0.02);
        }
    }

    /// <summary>
    /// The shot stands on beat 8 and may wait nine beats, the sound stands on 13.5 and may wait
    /// four. Both are in time if the condition holds from the start. From 10 on, the shot's press
    /// is on 11. From 15 on, the last beat of the bar, the press comes on 17, and the sound is
    /// heard at once.
    /// </summary>
    [Theory]
    [InlineData(0, 9, 13.5)]
    [InlineData(10, 11, 13.5)]
    [InlineData(15, 17, 15)]
    public void What_waits_some_beats_for_its_conditions_comes_once(double holdsFrom, double press, double sound)
    {
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "tick": 1, "if": "1d9" },
            { "bar": 2, "beat": 6.5, "type": "PlaySound", "sound": { "filename": "Hammer" }, "if": "1d4" }
            """,
            Oneshot,
            Always
        );
        // The condition is made to fail at the start and set right at the beat of the case. With a
        // start of 0 it holds before either event is due.
        play.Scene.currentLevel.i0 = 1;
        play.RunTo(holdsFrom * Beat);
        play.Scene.currentLevel.i0 = 0;
        const double frame = 0.1;
        Assert.InRange(Assert.Single(Presses(play, 24)), press, press + frame);
        Assert.InRange(Assert.Single(Heard(play, "sndHammer")), sound, sound + frame);
        Assert.Equal((1, 0), (play.Hits.Count, play.Mistakes));
    }

    /// <summary>
    /// The repetitions share the fate of their shot. Moved by the tag to 24, all three presses move
    /// with it; with a failing condition none of them comes, not even the later two; otherwise they
    /// stay on 9, 11 and 13.
    /// </summary>
    [Theory]
    [InlineData("\"tag\": \"later\"", new[] { 25.0, 27, 29 })]
    [InlineData("\"if\": \"~1d0\"", new double[0])]
    [InlineData("\"if\": \"1d0\"", new[] { 9.0, 11, 13 })]
    public void The_loops_of_a_shot_come_with_it(string limit, double[] presses)
    {
        using var play = Play(
            $$"""
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "tick": 1, "interval": 2, "loops": 2, {{limit}} },
            { "bar": 4, "beat": 1, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """,
            Oneshot,
            Always
        );
        Assert.Equal(presses, Presses(play, 32));
    }

    [Fact]
    public void A_held_beat_that_does_not_come_leaves_the_boxes_of_its_row_alone()
    {
        // The beat would set the boxes of its row to another pattern, but its condition fails. Its
        // events are due by beat 2, so on beat 4 a box that was switched off would show.
        using var play = Play(
            "{ \"bar\": 1, \"beat\": 3, \"row\": 0, \"type\": \"AddClassicBeat\", \"hold\": 1, \"setXs\": \"FourBeat\", \"if\": \"~1d0\" }",
            more: Always
        );
        play.RunTo(4 * Beat);
        Assert.DoesNotContain(false, play.Scene.rows[0].show);
    }

    [Theory]
    [InlineData("\"bar\": 20, \"beat\": 1, \"tag\": \"later\"", 12)]
    [InlineData("\"bar\": 1, \"beat\": 8", 7)]
    public void The_camera_pulses_as_often_as_its_event_says(string place, int first)
    {
        // Run by the tag on beat 12, the pulses are due on 12, 13 and 14. In the other case they
        // start on 7, the last beat of bar 1, and have to go on into bar 2, which is longer.
        using var play = Play(
            $$"""
            { "bar": 2, "type": "SetCrotchetsPerBar", "crotchetsPerBar": 16 },
            { {{place}}, "type": "PulseCamera", "count": 3, "frequency": 1 },
            { "bar": 2, "beat": 5, "type": "TagAction", "Action": "Run", "Tag": "later" }
            """
        );
        // Looks shortly before and shortly after each beat. The pulse has to be over by the next
        // look, so three separate ones are proven and not one long one.
        for (var beat = first; beat < first + 3; beat++)
        {
            play.RunTo((beat - 0.1) * Beat);
            Assert.Equal(0, ZVBase.Vfx.GetCamera(0).pulseAmount);
            play.RunTo((beat + 0.2) * Beat);
            Assert.NotEqual(0, ZVBase.Vfx.GetCamera(0).pulseAmount);
        }
    }

    /// <summary>Each shake takes back only what it has added, whichever ends first.</summary>
    [Fact]
    public void Cameras_that_shake_in_several_ways_while_they_move_end_in_their_place()
    {
        // Shakes of different kinds overlap with two moves, one at once and one over half a beat,
        // and with each other. If a shake restored a position that it had remembered, it would
        // undo a move that happened meanwhile.
        using var play = Play(
            """
            { "bar": 1, "beat": 2, "type": "ShakeScreen", "shakeLevel": "High", "rooms": [4] },
            { "bar": 1, "beat": 2, "type": "MoveCamera", "cameraPosition": [75, 100], "angle": 20, "duration": 0, "rooms": [4] },
            { "bar": 1, "beat": 2.2, "type": "ShakeScreen", "shakeLevel": "High", "shakeType": "Smooth", "rooms": [4] },
            { "bar": 1, "beat": 3, "type": "ShakeScreen", "shakeLevel": "High", "shakeType": "Rotate", "rooms": [4] },
            { "bar": 1, "beat": 3, "type": "MoveCamera", "angle": 10, "duration": 0.5, "rooms": [4] },
            { "bar": 1, "beat": 4, "type": "ShakeScreen", "shakeLevel": "High", "rooms": [4] }
            """
        );
        play.RunTo(8 * Beat);
        var camera = ZVBase.Vfx.GetCamera(scrVfxControl.TopCameraIndex).transform;
        // 75 and 100 percent of a picture of 352 by 198 are 264 and 198. The angle is the 10 of
        // the second move.
        Assert.Equal((264, 198, 10), (camera.x, camera.y, MathF.Round(camera.angle, 3)));
    }

    [Fact]
    public void A_phrase_is_counted_in_word_by_word_over_the_end_of_the_bar()
    {
        // The phrase starts on beat 6 with a tick of half a beat. "Ready" takes two ticks and the
        // words after it one each: 6, 7, 7.5 and 8. The last one falls into bar 2, so the phrase
        // must not be cut off where its bar ends.
        using var play = Play(
            "{ \"bar\": 1, \"beat\": 7, \"type\": \"SayReadyGetSetGo\", \"phraseToSay\": \"SayReadyGetSetGo\", \"voiceSource\": \"Nurse\", \"tick\": 0.5 }"
        );
        play.RunTo(12 * Beat);
        Assert.Equal([6, 7, 7.5, 8], new[] { "Ready", "Get", "Set", "Go" }.SelectMany(word => Heard(play, "sndQoru - ZVGS_" + word)));
        Assert.Equal([7, 7.5], Heard(play, "sndClickMid"));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void A_copied_row_plays_the_beats_in_its_own_sound_and_a_mute_one_plays_none()
    {
        // Three rows show one beat. Row 0 plays the sound that the event names, row 1 copies it
        // with its own hammer, and row 2 copies it but is mute for a single player. The rowToMimic
        // is added after the row number has been replaced, so its 0 remains.
        using var play = Play(
            "{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddClassicBeat\", \"length\": 1, \"sound\": { \"filename\": \"Cowbell\" } }",
            Classic
                + ", "
                + Classic.Replace("0", "1").Replace("Shaker", "Hammer").Replace(" }", ", \"rowToMimic\": 0 }")
                + ", "
                + Classic.Replace("0", "2").Replace("Shaker", "Chuck").Replace(" }", ", \"rowToMimic\": 0, \"muteIn1P\": true }")
        );
        play.RunTo(20 * Beat);
        // One cowbell and one hammer on 8, and nothing from the mute row. A length of 1 keeps it
        // to a single pulse.
        Assert.Equal([8, 8], [.. Heard(play, "sndCowbell"), .. Heard(play, "sndHammer"), .. Heard(play, "sndChuck")]);
    }

    [Theory]
    [InlineData(1, 16)]
    [InlineData(2, 17)]
    public void What_happens_on_a_beat_is_seen_in_the_first_frame_after_it(int beat, double due)
    {
        // Goes to half a beat before the event and then on frame by frame until the call has
        // acted. The difference must not be negative, which would be too early, nor longer than
        // one frame of 1/60 s, with one percent allowed for rounding.
        using var play = Play($"{{ \"bar\": 3, \"beat\": {beat}, \"type\": \"CallCustomMethod\", \"methodName\": \"i0 = 3\" }}");
        play.RunTo((due - 0.5) * Beat);
        play.Until(() => play.Scene.currentLevel.i0 == 3, 1);
        Assert.InRange(play.Now - due * Beat, 0, 1.01 / 60);
    }

    [Fact]
    public void One_failing_event_costs_itself_alone()
    {
        // There is no row 99, so two of the events fail, one of them on the same beat as events
        // that are fine. Each must be reported once with its place, and the row must still get its
        // cowbell and all seven pulses.
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "row": 99, "type": "SetBeatSound", "sound": { "filename": "Hammer" } },
            { "bar": 2, "beat": 3, "row": 99, "type": "SetOneshotWave" },
            { "bar": 2, "beat": 1, "row": 0, "type": "SetBeatSound", "sound": { "filename": "Cowbell" } },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" }
            """
        );
        play.RunTo(17 * Beat);
        Assert.Collection(
            play.Complaints,
            static c => Assert.Contains("SetBeatSound at bar 2, beat 1", c),
            static c => Assert.Contains("SetOneshotWave at bar 2, beat 3", c)
        );
        Assert.Equal([8, 9, 10, 11, 12, 13, 14], Heard(play, "sndCowbell"));
    }

    [Fact]
    public void A_level_that_asks_for_endless_things_still_plays()
    {
        // Two thousand million loops come with a tiny interval, a huge one, and one so large that
        // adding it up leaves the range of a float. Another event stands in an equally distant
        // bar, and the tag "a" runs itself. None of this may keep the game from reaching beat 20,
        // which lies in bar 3.
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "loops": 2000000000, "interval": 0.001 },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "loops": 2000000000, "interval": 1000000 },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "loops": 2000000000, "interval": 3e38 },
            { "bar": 2000000000, "beat": 1, "type": "FinishLevel" },
            { "bar": 1, "beat": 2, "tag": "a", "type": "TagAction", "Action": "Run", "Tag": "a" },
            { "bar": 1, "beat": 2, "type": "TagAction", "Action": "Run", "Tag": "a" }
            """,
            Classic
        );
        play.RunTo(20 * Beat);
        Assert.Equal(3, play.Clock.barNumber);
    }

    [Fact]
    public void Levels_change_the_sounds_of_claps_counts_and_mistakes()
    {
        // The sound of the mistake changes on beat 10 and goes back on 18. The checks just before
        // 10, just after it and on 20 see each state once.
        using var play = Play(
            """
            { "bar": 1, "type": "SetClapSounds", "rowType": "Classic", "p1Sound": { "filename": "Cowbell" } },
            { "bar": 2, "beat": 1, "row": 0, "type": "SetCountingSound", "voiceSource": "QoruCountEnglish" },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" },
            { "bar": 2, "beat": 3, "type": "SetGameSound", "soundType": "SmallMistake", "sounds": [{ "filename": "Hammer", "volume": 50 }] },
            { "bar": 3, "beat": 3, "type": "SetGameSound", "soundType": "SmallMistake", "sounds": [{ "filename": "" }] },
            { "bar": 2, "beat": 3, "type": "SetGameSound", "soundType": "Hand2PopSound", "sounds": [{ "filename": "Hammer" }] },
            { "bar": 3, "beat": 3, "type": "SetGameSound", "soundType": "Hand2PopSound", "sounds": [{ "filename": "" }] }
            """
        );
        play.RunTo(9.9 * Beat);
        Assert.Equal("sndMistakeSmall3", ZVGameSounds.Get(GameSoundType.SmallMistake).filename);
        play.RunTo(10.1 * Beat);
        // The level gives the volume in percent, so 50 arrives as 0.5.
        Assert.Equal(
            ("Hammer", 0.5f),
            (ZVGameSounds.Get(GameSoundType.SmallMistake).filename, ZVGameSounds.Get(GameSoundType.SmallMistake).volume)
        );
        play.RunTo(20 * Beat);
        // The second pair of events, on 18, brings back the sounds that the game had at first.
        Assert.Equal(
            ("sndMistakeSmall3", "sndMenuPop2"),
            (ZVGameSounds.Get(GameSoundType.SmallMistake).filename, ZVGameSounds.Get(GameSoundType.Hand2PopSound).filename)
        );
        Assert.Equal([14], Heard(play, "sndCowbell"));
        // The n-th word is heard on the n-th pulse. The clap, here a cowbell, falls on the last of
        // them, 14, where the press is.
        Assert.Equal([8, 9, 10, 11, 12, 13, 14], Enumerable.Range(1, 7).SelectMany(n => Heard(play, $"sndQoru - CountEnglish{n}")));
    }

    /// <summary>Before version 43, these two sounds were others.</summary>
    [Theory]
    [InlineData("Stick")]
    [InlineData("ClosedHat")]
    public void A_row_of_an_old_level_keeps_its_sound(string sound)
    {
        // The 42 makes this a level from before the change. Five seconds are ten beats, more than
        // the seven pulses need.
        using var play = new Play(
            LevelTexts.Write(
                42,
                """{ "bar": 1, "beat": 1, "row": 0, "type": "AddClassicBeat" }""",
                Classic.Replace("Shaker", sound, StringComparison.Ordinal)
            )
        );
        play.Begin().RunTo(5);
        Assert.Equal(7, Heard(play, $"snd{sound}Old").Length);
        Assert.Empty(play.Complaints);
    }

    /// <summary>
    /// Seven files of one second each stand for the seven counts. They have to be in the folder
    /// before the level is opened, and the test checks both that they sound on 8 to 14 and that
    /// they come in the right order.
    /// </summary>
    [Fact]
    public void A_voice_of_the_level_can_count_a_row()
    {
        var names = Enumerable.Range(1, 7).Select(static count => $"mine{count}.wav").ToArray();
        using var folder = new LevelFolder(
            LevelTexts.Write(
                67,
                $$"""
                { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
                { "bar": 2, "beat": 1, "row": 0, "type": "SetCountingSound", "voiceSource": "Custom", "volume": 50,
                  "sounds": [{{string.Join(", ", names.Select(static name => $$"""{ "filename": "{{name}}" }"""))}}] },
                { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" }
                """,
                Classic
            )
        );
        foreach (var name in names)
            folder.AddSilence(name, 1);
        using var play = new Play(folder.Level);
        DebugSettings.instance.Auto = true;
        play.Begin().RunTo(20 * Beat);
        var heard = Audio.Notes.Where(static note => note.Name.Contains("mine")).OrderBy(static note => note.Time).ToArray();
        Assert.Equal([8, 9, 10, 11, 12, 13, 14], heard.Select(note => Math.Round(play.Since(note.Time) / Beat, 2)));
        // The name of a note has more around the file name. Nine characters from "mine" on are
        // exactly a name such as "mine1.wav".
        Assert.Equal(names, heard.Select(static note => note.Name[note.Name.IndexOf("mine", StringComparison.Ordinal)..][..9]));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void Tempo_and_bar_length_count_for_everything_in_their_bar()
    {
        // The length of bar 2 stands behind the sounds in the list and still counts for them. The
        // tempo changes on its third beat, which is 10.
        using var play = Play(
            """
            { "bar": 2, "beat": 1, "type": "PlaySound", "sound": { "filename": "Cowbell" } },
            { "bar": 2, "beat": 5, "type": "PlaySound", "sound": { "filename": "Hammer" } },
            { "bar": 2, "type": "SetCrotchetsPerBar", "crotchetsPerBar": 6 },
            { "bar": 2, "beat": 3, "type": "SetBeatsPerMinute", "beatsPerMinute": 60 },
            { "bar": 3, "beat": 1, "type": "PlaySound", "sound": { "filename": "Chuck" } }
            """
        );
        play.RunTo(30 * Beat);
        // From the third beat on a beat is twice as long.
        Assert.Equal([8, 8 + 2 + 4, 8 + 2 + 8], [.. Heard(play, "sndCowbell"), .. Heard(play, "sndHammer"), .. Heard(play, "sndChuck")]);
    }

    /// <summary>Authors can set the length of a bar after its beats. A jump leaves out beats that end in the bar in which they begin.</summary>
    [Fact]
    public void The_new_length_of_a_bar_counts_for_its_beats_also_in_a_jump()
    {
        // The beat starts with bar 2 and has its press six beats later. With a bar of four beats,
        // that is two beats into bar 3. If the jump still reckoned with eight, the beat would end
        // in bar 2 and be left out.
        const string events = """
            { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" },
            { "bar": 2, "type": "SetCrotchetsPerBar", "crotchetsPerBar": 4 }
            """;
        using var play = new Play(LevelTexts.Write(67, events, Classic));
        // Bar 3 becomes a checkpoint and the bar of the last defeat, so the level begins there and
        // has to jump over bar 2.
        play.Scene.currentLevel.checkpointBarsDesc = [3];
        scnGame.lastBarDiedAt = 3;
        play.Begin();
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: 3 }, 5));
        // Exactly one beat has come along, and its press is two beats, one second, after the start
        // of bar 3, compared to three decimal places.
        Assert.Equal(2 * Beat, Assert.Single(play.Scene.beats).inputTimeSansCalibration - play.Clock.startOfNextBar, 3);
    }

    /// <summary>They have 1.2 s before their first beat, and a bar is prepared 0.6 s ahead.</summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(1.5f)]
    public void Songs_and_sounds_that_begin_long_before_their_beat_are_in_time_in_every_bar(float speed)
    {
        // Both files have their first beat at 1.2 s, twice as long as the time by which a bar is
        // prepared. They can't be started early enough, so they have to be entered at the right
        // place.
        using var level = new LevelFolder(
            LevelTexts.Write(
                67,
                """
                { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
                { "bar": 3, "type": "PlaySong", "song": { "filename": "song.wav", "offset": 1200 }, "bpm": 120 },
                { "bar": 3, "beat": 1, "type": "PlaySound", "sound": { "filename": "sound.wav", "offset": 1200 } }
                """
            )
        );
        level.AddSilence("song.wav", 20).AddSilence("sound.wav", 20);
        using var play = new Play(level.Level, settings: $"switcherGameSpeed={speed}").Begin();
        // Bar 3 begins on beat 16, which is 16 * Beat / speed seconds. One second later, the song
        // has moved on by the speed of the game, the single sound by one second.
        play.RunTo(16 * Beat / speed + 1);
        float Position(string file) => AudioManager.Instance!.liveSources.Single(s => s.clip?.Name.StartsWith(file) == true).time;
        Assert.Equal(1.2 + speed, Position("song"), 3);
        Assert.Equal(1.2 + 1, Position("sound"), 3);
    }

    /// <summary>The second song starts with bar 3, on beat 16, and is prepared 1.2 beats before.</summary>
    [Theory]
    [InlineData("StopSong(1)", 14, 1, new[] { "new 1" })]
    [InlineData("StopSong(0)", 15.5, 1, new[] { "new 1" })]
    [InlineData("StopCurrentSong(0.1)", 15, 1, new[] { "new 1" })]
    [InlineData("CurrentSongVol(0, 0)", 15.5, 1, new[] { "new 1" })]
    [InlineData("CurrentSongVol(0.5, 0)", 15.5, 1, new[] { "new 1", "old 0.5" })]
    [InlineData("CurrentSongVol(0.2, 1)", 14, 1, new[] { "new 1", "old 0.2" })]
    [InlineData("StopSong(1)", 16, 1, new[] { "old 1" })]
    // The old song can also be called by its name, or as the one before. Silence doesn't stop it.
    [InlineData("SongVol(str:old.wav*external, 0, 0)", 18, 1, new[] { "new 1", "old 0" })]
    [InlineData("PreviousSongVol(0, 0)", 18, 1, new[] { "new 1", "old 0" })]
    // The level starts from a later bar.
    [InlineData("StopSong(1)", 14, 4, new[] { "new 1" })]
    [InlineData("StopSong(0)", 15.5, 4, new[] { "new 1" })]
    [InlineData("SongVol(str:old.wav*external, 0, 1)", 14, 4, new[] { "new 1", "old 0" })]
    public void A_song_is_faded_or_stopped_while_the_next_one_begins(string call, double beat, int startBar, string[] playing)
    {
        // The beat of the song becomes a bar and a beat of the level: 14 is bar 2, beat 7, and
        // 15.5 is bar 2, beat 8.5. From 14.8 on the new song is already prepared. Calls before
        // beat 16 still mean the old song, while the one on 16 ends the new song and leaves the
        // old one playing at full volume.
        using var level = new LevelFolder(
            LevelTexts.Write(
                67,
                $$"""
                { "bar": 1, "type": "PlaySong", "song": { "filename": "old.wav" }, "bpm": 120 },
                { "bar": {{(int)beat / 8 + 1}}, "beat": {{beat % 8 + 1}}, "type": "CallCustomMethod", "methodName": "{{call}}" },
                { "bar": 3, "type": "PlaySong", "song": { "filename": "new.wav" }, "bpm": 120 }
                """
            )
        );
        level.AddSilence("old.wav", 30).AddSilence("new.wav", 30);
        using var play = new Play(level.Level);
        if (startBar > 1)
        {
            // In these cases the fight starts in bar 4, behind the call and behind the new song.
            // The jump has to leave the same songs as playing through would.
            play.Scene.currentLevel.checkpointBarsDesc = [startBar];
            scnGame.lastBarDiedAt = startBar;
        }
        play.Begin();
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: >= 4 }, 20));
        // Whoever restarts there hears no rest of the old song.
        play.RunTo(play.Now + 0.1);
        // Each entry is the start of the file name and its volume as a share of the game's own. A
        // song that was stopped is missing, while one that was faded to silence still plays and is
        // listed with 0.
        Assert.Equal(
            playing,
            AudioManager
                .Instance!.liveSources.Where(static s => s.isPlaying && s.clip!.Name.Contains(".wav"))
                .Select(static s => $"{s.clip!.Name[..3]} {Math.Round(s.volume / scrConductor.GlobalSongVolume, 2)}")
                .Order()
        );
    }

    /// <summary>A tag starts the second song on this beat of bar 3.</summary>
    private static LevelFolder SongOfTag(int beat, int secondsOfFirst)
    {
        // The first song lasts as long as the caller says, so it can be over when the second
        // begins. The second has its first beat at 0.5 s of its file. The caller owns the folder
        // and disposes it.
        var level = new LevelFolder(
            LevelTexts.Write(
                67,
                $$"""
                { "bar": 1, "type": "PlaySong", "song": { "filename": "first.wav" }, "bpm": 120 },
                { "bar": 3, "beat": {{beat}}, "type": "TagAction", "Action": "Run", "Tag": "boss" },
                { "bar": 9, "tag": "boss", "type": "PlaySong", "song": { "filename": "song.wav", "offset": 500 }, "bpm": 120 }
                """
            )
        );
        return level.AddSilence("first.wav", secondsOfFirst).AddSilence("song.wav", 30);
    }

    /// <summary>In the middle of a bar, it begins at once and with the start of its file.</summary>
    [Theory]
    [InlineData(1, 20, 0, 0.5 + 2)]
    [InlineData(1, 20, 0.09f, 0.5 + 2)]
    [InlineData(1, 3, 0, 0.5 + 2)]
    [InlineData(3, 20, 0, 1)]
    public void A_song_whose_tag_runs_as_a_bar_begins_lies_on_the_beats_of_this_bar(
        int beat,
        int secondsOfFirst,
        float visualOffset,
        double position
    )
    {
        // Run with the bar, the song has its first beat on 16. On 20 that is two seconds ago, so
        // the file is at 0.5 + 2, also when the tag is seen 0.09 s late or when the first song
        // ended long before. Run on the third beat, it starts from the beginning on 18 and is at
        // 1.
        using var level = SongOfTag(beat, secondsOfFirst);
        using var play = new Play(level.Level).Begin();
        scrConductor.calibration_v = visualOffset;
        play.RunTo(20 * Beat);
        Assert.Equal(position, play.Clock.currentSong!.time, 0.03);
    }

    [Fact]
    public void A_song_that_a_tag_starts_is_as_far_as_it_would_be_when_the_level_begins_in_a_later_bar()
    {
        using var level = SongOfTag(beat: 1, secondsOfFirst: 30);
        using var play = new Play(level.Level).Begin();
        play.RunTo(1);
        // Jumps from bar 1 to bar 5 while the level plays, so the bar with the tag is passed
        // without being played.
        play.Scene.StartRoutine(play.Clock.ScrubToBarNum(5));
        Assert.True(play.Until(() => play.Clock is { isScrubbing: false, barNumber: 5 }, 5));
        play.RunTo(play.Now + 0.1);
        // The time left until the start of the bar is added, which gives the place of the song at
        // that moment, whatever the frame. Bars 3 and 4 take eight seconds, on top of the 0.5
        // before the first beat.
        Assert.Equal(0.5 + 8, play.Clock.currentSong!.time + play.Clock.startOfNextBar - Audio.Time, 0.03);
    }

    [Theory]
    [InlineData("\"freezeBurnMode\": \"Burnshot\", \"interval\": 2, \"tick\": 1")]
    [InlineData("\"interval\": 3, \"tick\": 1, \"hold\": true")]
    public void Oneshots_of_two_patients_that_are_hit_together_stay_in_their_place(string shot)
    {
        // Both shots start on 8 and have their press on 9, though one of them is of another kind.
        // Being hit together must neither move one of them nor lead to a complaint.
        using var play = Play(
            $$"""
            { "bar": 2, "beat": 1, "row": 0, "type": "AddOneshotBeat", "tick": 1 },
            { "bar": 2, "beat": 1, "row": 1, "type": "AddOneshotBeat", {{shot}} }
            """,
            Oneshot + ", " + Oneshot.Replace("0", "1")
        );
        Assert.Equal([9, 9], Presses(play, 20));
        Assert.Empty(play.Complaints);
    }

    [Theory]
    [InlineData(15.5)]
    [InlineData(18)]
    public void Whoever_loses_hears_no_song_any_more(double beat)
    {
        // On 15.5 the new song is prepared but not yet heard, on 18 it plays. In both cases
        // neither song may be playing one second after the defeat.
        using var level = new LevelFolder(
            LevelTexts.Write(
                67,
                """
                { "bar": 1, "type": "PlaySong", "song": { "filename": "old.wav" }, "bpm": 120 },
                { "bar": 3, "type": "PlaySong", "song": { "filename": "new.wav" }, "bpm": 120 }
                """
            )
        );
        level.AddSilence("old.wav", 30).AddSilence("new.wav", 30);
        using var play = new Play(level.Level).Begin();
        // Half the beat is its time in seconds at this tempo.
        play.RunTo(beat / 2);
        play.Scene.FailLevel(null);
        play.RunTo(play.Now + 1);
        Assert.DoesNotContain(AudioManager.Instance!.liveSources, static s => s.isPlaying && s.clip!.Name.Contains(".wav"));
    }

    /// <summary>The level decides where to go on when the bar with the next song is already prepared.</summary>
    [Theory]
    [InlineData(2, 0, "sndTutorial")]
    [InlineData(3, 1, "sndBeansHopper")]
    public void A_song_begins_once_and_only_with_its_bar(int nextBar, int times, string playing)
    {
        // The decision falls on 15.5, when bar 3 and its song have been prepared since 14.8. If
        // bar 2 comes again, the song must be taken back and the old one stays the current one. If
        // bar 3 comes after all, the song must not be started a second time.
        using var play = Play(
            $$"""
            { "bar": 1, "type": "PlaySong", "song": { "filename": "sndTutorial" }, "bpm": 120 },
            { "bar": 2, "beat": 8.5, "type": "SetPlayStyle", "PlayStyle": "Normal", "NextBar": {{nextBar}}, "Relative": false },
            { "bar": 3, "type": "PlaySong", "song": { "filename": "sndBeansHopper" }, "bpm": 90 }
            """
        );
        play.RunTo(18 * Beat);
        Assert.Equal((times, playing), (Heard(play, "sndBeansHopper").Length, play.Clock.currentSong?.clip?.Name));
    }

    [Fact]
    public void The_events_of_a_tag_keep_their_distances()
    {
        // Each call stores where it ran as beatNumber + 8 * barNumber. The tags run on the second
        // beat of bar 2, which gives 17; the others follow two and eight beats later, with 19 and
        // 25. The tag "off" has been disabled in bar 1, so i4 remains 0.
        using var play = Play(
            """
            { "bar": 9, "beat": 1, "tag": "t", "type": "CallCustomMethod", "methodName": "i1 = beatNumber + 8 * barNumber" },
            { "bar": 9, "beat": 3, "tag": "t", "type": "CallCustomMethod", "methodName": "i2 = beatNumber + 8 * barNumber" },
            { "bar": 10, "beat": 1, "tag": "t", "type": "CallCustomMethod", "methodName": "i3 = beatNumber + 8 * barNumber" },
            { "bar": 9, "beat": 1, "tag": "off", "type": "CallCustomMethod", "methodName": "i4++" },
            { "bar": 1, "beat": 2, "type": "TagAction", "Action": "Disable", "Tag": "off" },
            { "bar": 2, "beat": 2, "type": "TagAction", "Action": "RunAll", "Tag": "" }
            """
        );
        play.RunTo(40 * Beat);
        var level = play.Scene.currentLevel;
        Assert.Equal((17, 19, 25, 0), (level.i1, level.i2, level.i3, level.i4));
    }

    [Fact]
    public void Calls_on_one_beat_run_in_the_order_that_their_author_chose()
    {
        // Each call appends its digit to i0, so the number tells the order. The smallest
        // sortOffset runs first: -1 gives 3, the one without an offset makes it 32, and 2 makes it
        // 321, against the order of the list.
        using var play = Play(
            """
            { "bar": 1, "beat": 3, "type": "CallCustomMethod", "methodName": "i0 = i0 * 10 + 1", "sortOffset": 2 },
            { "bar": 1, "beat": 3, "type": "CallCustomMethod", "methodName": "i0 = i0 * 10 + 2" },
            { "bar": 1, "beat": 3, "type": "CallCustomMethod", "methodName": "i0 = i0 * 10 + 3", "sortOffset": -1 }
            """
        );
        play.RunTo(3 * Beat);
        Assert.Equal(321, play.Scene.currentLevel.i0);
    }

    [Fact]
    public void A_text_on_the_sign_stays_as_long_as_the_level_says()
    {
        // The sum in braces and the name in double brackets are both replaced, and the stroke
        // between them isn't shown. The sign is up for eight beats: still in its place on 6, below
        // the edge on 9.
        using var play = Play(
            """{ "bar": 1, "beat": 1, "type": "ShowStatusSign", "text": "Doctor {i0 + 4}|[[enum.Ease.Linear]]", "duration": 8 }"""
        );
        play.RunTo(6 * Beat);
        Assert.Equal(("Doctor 4Linear", LEDSign.UsualY), (play.Scene.statusText.text, play.Scene.statusText.rect.anchoredY));
        play.RunTo(9 * Beat);
        Assert.True(play.Scene.statusText.rect.anchoredY < 0);
    }

    [Fact]
    public void Electricity_is_heard_only_where_a_row_gets_it()
    {
        // Nothing runs the tag "later". The sound of its event must not be prepared with bar 2, so
        // only the event on beat 2 is heard.
        using var play = Play(
            """
            { "bar": 1, "beat": 3, "type": "TintRows", "row": 0, "effect": "Electric" },
            { "bar": 2, "beat": 1, "type": "TintRows", "row": 0, "effect": "Electric", "tag": "later" }
            """
        );
        play.RunTo(12 * Beat);
        Assert.Equal([2], Heard(play, "sndInsomniacVirusCue"));
    }

    [Fact]
    public void Rows_change_hands_on_the_beat_and_the_song_jumps_back()
    {
        // The list has sixteen entries, one for each row, and the first changes row 0 alone. The
        // change is due on beat 10. Bar 3 sends the song two bars back, so bar 1 begins again on
        // 24.
        var players = string.Join(", ", Enumerable.Range(0, 16).Select(static i => i == 0 ? "\"CPU\"" : "\"NoChange\""));
        using var play = Play(
            $$"""
            { "bar": 2, "beat": 3, "type": "ChangePlayersRows", "players": [{{players}}] },
            { "bar": 3, "beat": 1, "type": "SetPlayStyle", "PlayStyle": "Normal", "NextBar": -2, "Relative": true },
            { "bar": 1, "beat": 1, "type": "Comment", "text": "()=>shockwave(size, 2)" },
            { "bar": 1, "beat": 1, "type": "CallCustomMethod", "methodName": "i0++" }
            """
        );
        play.RunTo(9 * Beat);
        Assert.Equal(ZVPlayer.P1, play.Scene.rows[0].GetCurrentPlayer());
        play.RunTo(12 * Beat);
        Assert.Equal(ZVPlayer.CPU, play.Scene.rows[0].GetCurrentPlayer());
        play.RunTo(25 * Beat);
        // On 25 the clock is in bar 1 again, and its call has run twice. The comment that begins
        // with "()=>" was carried out as a call and has set the multiplier to 2.
        Assert.Equal(
            (1, 2, 2f),
            (play.Clock.barNumberUpdateOnBar, play.Scene.currentLevel.i0, play.Scene.currentLevel.shockwaveSizeMultiplier)
        );
        Assert.Empty(play.Complaints);
    }

    [Theory]
    [InlineData("0.75")]
    [InlineData("1.5")]
    public void A_tag_gives_a_row_to_another_player_after_one_beat_at_every_speed(string speed)
    {
        // The tag runs on beat 2 of the song, and the row changes hands one beat after that, on 3.
        // The beat is taken from the clock, because its length depends on the speed; a delay fixed
        // in seconds would miss the narrow window around 3 at one of the speeds.
        var players = string.Join(", ", Enumerable.Repeat("\"NoChange\"", 15).Prepend("\"CPU\""));
        using var play = Play(
            $$"""
            { "bar": 1, "beat": 3, "type": "TagAction", "Tag": "t" },
            { "bar": 1, "beat": 1, "type": "ChangePlayersRows", "tag": "t", "players": [{{players}}] }
            """,
            settings: "switcherGameSpeed=" + speed
        );
        var beat = play.Clock.crotchet;
        play.RunTo(2.85 * beat);
        Assert.Equal(ZVPlayer.P1, play.Scene.rows[0].GetCurrentPlayer());
        play.RunTo(3.15 * beat);
        Assert.Equal(ZVPlayer.CPU, play.Scene.rows[0].GetCurrentPlayer());
    }

    [Theory]
    [InlineData("OneOrTwoPlayers")]
    [InlineData("OnePlayer")]
    public void Whoever_plays_alone_gets_the_rows_of_the_second_player(string mode)
    {
        // The event gives the row to the second player, but one person plays alone. The press on
        // 14, the seventh pulse of bar 2, has to be judged as if the row were still that of the
        // first.
        var players = string.Join(", ", Enumerable.Repeat("\"NoChange\"", 15).Prepend("\"P2\""));
        using var play = Play(
            $$"""
            { "bar": 1, "beat": 1, "type": "ChangePlayersRows", "playerMode": "{{mode}}", "players": [{{players}}] },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" }
            """
        );
        DebugSettings.instance.Auto = false;
        play.PressAt(14 * Beat).RunTo(16 * Beat);
        Assert.Equal([OffsetType.Perfect], play.Hits);
    }

    /// <summary>The computer shows a bar, and gives the row back so late that the beats of the next bar are made before.</summary>
    [Fact]
    public void Players_hear_their_own_clap_from_the_first_bar_that_is_theirs()
    {
        // One entry for row 0 and fifteen that change nothing. The row goes to the computer on 8
        // and back on 15.5, after the beats of bar 3 were prepared at 14.8 under the computer. The
        // clap on 22 must still be the player's own.
        static string To(string player) => string.Join(", ", Enumerable.Repeat("\"NoChange\"", 15).Prepend($"\"{player}\""));
        using var play = Play(
            $$"""
            { "bar": 2, "beat": 1, "type": "ChangePlayersRows", "players": [{{To("CPU")}}] },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" },
            { "bar": 2, "beat": 8.5, "type": "ChangePlayersRows", "players": [{{To("P1")}}] },
            { "bar": 3, "beat": 1, "row": 0, "type": "AddClassicBeat" }
            """
        );
        play.RunTo(24 * Beat);
        Assert.Equal([14], Heard(play, "sndClapHitCPU"));
        Assert.Equal([22], Heard(play, "sndClapHit"));
    }

    /// <summary>On which beats the tagged events stand doesn't matter.</summary>
    [Fact]
    public void The_last_tag_decides_who_plays_a_row()
    {
        // The tags run in the order "player", "computer", on 9 and 11, while their events stand on
        // beats 7 and 1 of their bar. If those beats counted, the player's change would come last.
        // The second look, on 18, makes sure that it does not arrive later.
        static string To(string player) => string.Join(", ", Enumerable.Repeat("\"NoChange\"", 15).Prepend($"\"{player}\""));
        using var play = Play(
            $$"""
            { "bar": 9, "beat": 1, "tag": "computer", "type": "ChangePlayersRows", "players": [{{To("CPU")}}] },
            { "bar": 9, "beat": 7, "tag": "player", "type": "ChangePlayersRows", "players": [{{To("P1")}}] },
            { "bar": 2, "beat": 2, "type": "TagAction", "Action": "Run", "Tag": "player" },
            { "bar": 2, "beat": 4, "type": "TagAction", "Action": "Run", "Tag": "computer" }
            """
        );
        play.RunTo(12.5 * Beat);
        Assert.Equal(ZVPlayer.CPU, play.Scene.rows[0].GetCurrentPlayer());
        play.RunTo(18 * Beat);
        Assert.Equal(ZVPlayer.CPU, play.Scene.rows[0].GetCurrentPlayer());
    }

    [Fact]
    public void Hits_and_misses_run_the_tags_that_ask_for_them()
    {
        // Auto hits the first beat on 14, which runs the tag for hits. It is then turned off, so
        // the second beat, due on 30, is missed. That runs the tag for misses of row 0 but not the
        // one for row 1.
        using var play = Play(
            """
            { "bar": 9, "beat": 1, "tag": "[onHit]", "type": "CallCustomMethod", "methodName": "i1++" },
            { "bar": 9, "beat": 1, "tag": "a[onMiss][row0]", "type": "CallCustomMethod", "methodName": "i2++" },
            { "bar": 9, "beat": 1, "tag": "a[onMiss][row1]", "type": "CallCustomMethod", "methodName": "i3++" },
            { "bar": 2, "beat": 1, "row": 0, "type": "AddClassicBeat" },
            { "bar": 4, "beat": 1, "row": 0, "type": "AddClassicBeat" }
            """
        );
        play.RunTo(20 * Beat);
        DebugSettings.instance.Auto = false;
        play.RunTo(36 * Beat);
        var level = play.Scene.currentLevel;
        Assert.Equal((1, 1, 0), (level.i1, level.i2, level.i3));
        Assert.Equal(1, play.Mistakes);
    }

    [Fact]
    public void A_word_over_the_row_says_how_each_press_was()
    {
        // One beat in each of four bars, due on 6, 14, 22 and 30. Auto hits the first. The second
        // is pressed 0.3 beats, or 0.15 s, too early. The last two get no press: the first of them
        // is called late, and the next one brings the advice.
        using var play = Play(
            "{ \"bar\": 1, \"beat\": 1, \"type\": \"CallCustomMethod\", \"methodName\": \"SetUpFlashMarginFeedback(0, 1, true)\" }, "
                + string.Join(
                    ", ",
                    Enumerable
                        .Range(1, 4)
                        .Select(static bar => $"{{ \"bar\": {bar}, \"beat\": 1, \"row\": 0, \"type\": \"AddClassicBeat\" }}")
                )
        );
        var said = new List<string>();
        foreach (var press in (double[])[6, 14, 22, 30])
        {
            DebugSettings.instance.Auto = press == 6;
            if (press == 14)
                play.PressAt((press - 0.3) * Beat);
            // One beat after each press is late enough for a miss to be noticed and early enough
            // for the word not to be replaced by the next.
            play.RunTo((press + 1) * Beat);
            said.Add(GameObject.Find("Margin0")!.GetComponent<CountText>()!.text);
        }
        Assert.Equal(["Perfect", "Early", "Late", "On the seventh!"], said);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void Words_beside_rows_are_in_the_picture_and_cover_no_target_of_another_row(int count)
    {
        // Half the heights of a target and of a word. A word has to stay 6 away from both edges of
        // the picture, and its middle at least 14 + 6 = 20 from the middle of any other row.
        const int halfTarget = 14;
        const int halfWord = 6;
        using var play = Play("", string.Join(", ", Enumerable.Range(0, count).Select(static row => Oneshot.Replace("0", $"{row}"))));
        play.RunTo(2 * Beat);
        var rows = play.Scene.rows.Select(static row => row.ent).OfType<RowEntity>().Where(static row => row.rowIsVisible).ToList();
        Assert.Equal(count, rows.Count);
        foreach (var row in rows)
        {
            var word = row.yGlobal + row.WordHeight;
            Assert.InRange(word, halfWord, scrVfxControl.ZVHeight - halfWord);
            Assert.All(rows.Where(other => other != row), other => Assert.True(Math.Abs(word - other.yGlobal) >= halfTarget + halfWord));
        }
    }

    [Fact]
    public void A_shadow_row_of_the_second_player_gets_every_oneshot_too()
    {
        // Row 1 belongs to the second player and copies row 0. Each of the two hits, on 9 and 9.5,
        // is therefore wanted twice, and each row keeps its own two results.
        using var play = Play(
            "{ \"bar\": 2, \"beat\": 1, \"row\": 0, \"type\": \"AddOneshotBeat\", \"pulseType\": \"Triangle\", \"subdivisions\": 2 }",
            Oneshot + ", " + Oneshot.Replace("0", "1").Replace("P1", "P2").Replace(" }", ", \"rowToMimic\": 0 }"),
            settings: "switcherTwoPlayer=1"
        );
        Assert.Equal([9, 9, 9.5, 9.5], Presses(play, 20));
        Assert.Equal((2, 2, 0), (play.Scene.rowsHitOffsets[0].Count, play.Scene.rowsHitOffsets[1].Count, play.Mistakes));
    }

    [Fact]
    public void A_picture_that_moved_in_steps_scrolls_on_from_where_it_is()
    {
        // The layer first moves in steps, one for each beat, and is then shown again as one that
        // scrolls. Its new speed is zero, so any difference in place would come from the change
        // itself and not from scrolling on.
        using var play = Play("");
        var layer = play.Scene.rooms[0].GetTextureLayer(ZVSortingLayer.Background)!;
        var steps = new TextureLayer([new Texture2D(64, 64)], ContentMode.Tiled, Color.white, 1)
        {
            Tiling = TilingType.Pulse,
            Speed = new Vector2(16, 0),
            PulseEvery = 1,
        };
        layer.Show(steps);
        play.RunTo(10.5 * Beat);
        var place = Place();
        Assert.NotEqual(0, place);
        layer.Show(steps with { Tiling = TilingType.Scroll, Speed = default });
        play.Frame();
        Assert.Equal(place, Place());

        // The third component of this vector is the horizontal offset of the texture.
        float Place() => layer.GetComponent<MeshRenderer>()!.material!.GetVector("_MainTex_ST").Z;
    }
}
