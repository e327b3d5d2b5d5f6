/*
 * Checks the editor tools for oneshots, texts and conditions that create events or ids from
 * existing ones. A test opens a small level, calls one tool of the model on a block and compares
 * places and values in the document afterwards. Expected places count on across bars of eight
 * beats, so beat 9 of bar 1 is beat 1 of bar 2.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>The tools that make events from others.</summary>
public class EventToolsTests
{
    [Fact]
    public void A_repeated_oneshot_is_split_over_the_bars()
    {
        // Loops count the repeats after the first hit, so 3 loops make 4 events. At an interval of
        // 2 they fall on 7, 9, 11 and 13, which are beat 7 of bar 1 and beats 1, 3 and 5 of bar 2.
        var oneshot = EditedLevel.At<LevelEvent_AddOneshotBeat>(1, 7);
        (oneshot.loops, oneshot.interval) = (3, 2);
        var model = EditedLevel.Open(oneshot);
        model.oneshots.BreakIntoOneshotBeats(model.BlockOf<LevelEvent_AddOneshotBeat>());
        Assert.Equal(
            [(1, 7f), (2, 1f), (2, 3f), (2, 5f)],
            model.document.EventsOf<LevelEvent_AddOneshotBeat>().Select(single => (single.bar, single.beat))
        );
        // A part that kept its loops would repeat on top of the parts behind it.
        Assert.All(model.document.EventsOf<LevelEvent_AddOneshotBeat>(), single => Assert.Equal(0, single.loops));
    }

    [Fact]
    public void A_repeated_oneshot_that_is_split_is_played_as_before()
    {
        // Hold, interval and the silent subdivisions must be copied to both parts. The skipped hit
        // belongs to the end of the whole series, so the last part alone keeps it; on the first
        // part it would collide with the second.
        var oneshot = EditedLevel.At<LevelEvent_AddOneshotBeat>(2, 1);
        (oneshot.loops, oneshot.interval, oneshot.hold, oneshot.skipshot) = (1, 3, true, true);
        (oneshot.pulseType, oneshot.subdivisions, oneshot.subdivSound) = (OneshotPulseType.Triangle, 3, false);
        var model = EditedLevel.Open(oneshot);
        model.oneshots.BreakIntoOneshotBeats(model.BlockOf<LevelEvent_AddOneshotBeat>());
        Assert.Equal(
            [(true, 3f, false, false), (true, 3f, false, true)],
            model
                .document.EventsOf<LevelEvent_AddOneshotBeat>()
                .Select(single => (single.hold, single.interval, single.subdivSound, single.skipshot))
        );
    }

    [Theory]
    [InlineData(0, false, 3)]
    [InlineData(2, false, 7)]
    // The hit that the player must leave out comes after the last repeat.
    [InlineData(1, true, 7)]
    public void The_copy_of_a_oneshot_begins_behind_its_repeats(int loops, bool skipsHit, float beat)
    {
        // The copy starts at 1 + (loops + 1) * interval: 3 without loops and 7 with two. A skipped
        // hit takes one more interval, so a single loop also leads to 1 + 2 * 2 + 2 = 7.
        var oneshot = EditedLevel.At<LevelEvent_AddOneshotBeat>(1, 1);
        (oneshot.loops, oneshot.interval, oneshot.skipshot) = (loops, 2, skipsHit);
        var model = EditedLevel.Open(oneshot);
        model.oneshots.Clone(model.BlockOf<LevelEvent_AddOneshotBeat>());
        Assert.Equal((1, beat), (model.selection.selectedControl!.levelEvent.bar, model.selection.selectedControl.levelEvent.beat));
    }

    /// <summary>
    /// In the first three cases the cue comes two beats before bar 2, at beat 7 of bar 1, and the
    /// tick decides the phrase. In the last case a single beat lies before the oneshot, so the cue
    /// stays just behind the start of the level instead of falling before it.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0, 2, 2, 1, OneshotPhraseToSay.SayReaDyGetSetGoNew, 1, 7f)]
    [InlineData(1f, 0, 2, 2, 1, OneshotPhraseToSay.SayGetSetGo, 1, 7f)]
    [InlineData(1f, 2, 2, 2, 1, OneshotPhraseToSay.SayGetSetGo, 1, 7f)]
    [InlineData(4f, 0, 8, 1, 2, OneshotPhraseToSay.SayGetSetGo, 1, 1.001f)]
    public void The_nurse_counts_in_before_the_oneshot(
        float tick,
        int loops,
        float interval,
        int bar,
        float beat,
        OneshotPhraseToSay phrase,
        int cueBar,
        float cueBeat
    )
    {
        var oneshot = EditedLevel.At<LevelEvent_AddOneshotBeat>(bar, beat);
        (oneshot.tick, oneshot.loops, oneshot.interval) = (tick, loops, interval);
        var model = EditedLevel.Open(oneshot);
        Assert.True(model.oneshots.CreateNurseCue(oneshot));
        var cue = model.document.EventsOf<LevelEvent_SayReadyGetSetGo>().First();
        Assert.Equal((phrase, cueBar, cueBeat), (cue.phraseToSay, cue.bar, cue.beat));
        // A oneshot with loops gets a second cue, but not one for each loop: two loops also give
        // two cues.
        Assert.Equal(loops > 0 ? 2 : 1, model.document.EventsOf<LevelEvent_SayReadyGetSetGo>().Count());
        Assert.Equal(Tab.Song, model.place.tab);
    }

    [Theory]
    [InlineData("one", 0, 0)]
    [InlineData("one/two/three", 0, 2)]
    [InlineData("one/two/three", 1, 1)]
    [InlineData("one\\/two", 0, 0)]
    public void Each_line_of_a_text_gets_an_event(string text, int existing, int added)
    {
        // A slash separates lines, and a backslash before it makes it part of the text. Each
        // separator needs one event with the same id, less those that exist: two separators and
        // one existing event leave one to add.
        var floating = EditedLevel.At<LevelEvent_FloatingText>(1, 8);
        (floating.text, floating.id) = (text, 4);
        var events = Enumerable
            .Range(0, existing)
            .Select(_ => (LevelEvent_Base)new LevelEvent_AdvanceText { id = 4, barAndBeat = new(3, 1) });
        var model = EditedLevel.Open([floating, .. events]);
        model.texts.AddMissing(model.BlockOf<LevelEvent_FloatingText>());
        // New events follow the floating text beat by beat, from beat 8 of bar 1 to beats 1 and 2
        // of bar 2. The existing event in bar 3 doesn't shift them.
        var places = model.document.EventsOf<LevelEvent_AdvanceText>().Skip(existing).Select(next => (next.bar, next.beat));
        Assert.Equal(Enumerable.Range(1, added).Select(beat => (2, (float)beat)), places);
        // With a time of its own, the line would be gone as soon as it comes.
        Assert.All(model.document.EventsOf<LevelEvent_AdvanceText>().Skip(existing), static next => Assert.Null(next.fadeOutDuration));
    }

    [Fact]
    public void Conditions_use_free_ids_again()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_Flash>(1, 1));
        // The ids are 1, 2 and 3. Deleting 1 must also take it off the event, or the next
        // condition with that id would apply there unasked. The new condition takes 1 but goes to
        // the end of the list, while the clone of 2 gets 4 and stands right behind it.
        for (var i = 0; i < 3; i++)
            model.conditions.AddNew(ConditionalType.LastHit);
        var block = model.BlockOf<LevelEvent_Flash>();
        model.conditions.Attach(block, 1, null, state: true);
        model.conditions.Delete(1);
        Assert.Empty(block.levelEvent.conditionals);
        Assert.Equal(1, model.conditions.AddNew(ConditionalType.Custom).id);
        model.conditions.Clone(2);
        Assert.Equal([2, 4, 3, 1], model.document.conditionals.Select(conditional => conditional.id));
    }

    [Fact]
    public void An_event_never_gets_a_condition_together_with_its_opposite()
    {
        var model = EditedLevel.Open(EditedLevel.At<LevelEvent_FlipScreen>(1, 1), EditedLevel.At<LevelEvent_Stutter>(1, 1));
        // The call on the selection takes no id, so the condition to use is set here beforehand.
        var id = model.conditions.editingId = model.conditions.AddNew(ConditionalType.Custom).id;
        model.BlockOf<LevelEvent_FlipScreen>().levelEvent.SetConditional(id, null, state: true);
        model.selection.SelectEventControls([.. model.document.eventControls]);
        model.selection.SetLastConditionalToSelectedEvents();
        // The opposite of a condition is stored as the complement of its id, so 1 becomes -2. The
        // event that had the condition switches to the opposite, and the one without it gets the
        // plain id.
        Assert.Equal([~id], model.BlockOf<LevelEvent_FlipScreen>().levelEvent.conditionals);
        Assert.Equal([id], model.BlockOf<LevelEvent_Stutter>().levelEvent.conditionals);
    }
}
