/*
 * Checks the conversions that turn one event of the level editor into others: a phrase into words,
 * a spoken number into a counting voice, and a classic beat into free time pulses. A test opens a
 * level with the events it needs, runs one conversion on the model and reads the result from the
 * document or the selection.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class EventConversionsTests
{
    /// <summary>
    /// Rounds to the nearest quarter: 2.2 gives 8.8, then 9, then 2.25.
    /// </summary>
    private static readonly Func<double, double> quarters = static column => Math.Round(column * 4) / 4;

    [Fact]
    public void A_phrase_becomes_an_event_for_each_word_and_one_undo_brings_it_back()
    {
        // With a tick of 1.1 the five words fall on 6, 7.1, 8.2, 9.3 and 10.4. Rounded, these are
        // 6, 7, 8.25, 9.25 and 10.5, and since a bar has eight beats the last two become 1.25 and
        // 2.5 of bar 3.
        var phrase = EditedLevel.At<LevelEvent_SayReadyGetSetGo>(2, 6);
        phrase.tick = 1.1f;
        phrase.volume = 70;
        phrase.y = 3;
        var model = EditedLevel.Open(phrase);
        var before = model.document.Encode();

        new EventConversions(model, quarters).BreakPhrase(phrase);

        // The grid has quarters of a beat, and the last words are said in the next bar.
        Assert.Equal([(2, 6f), (2, 7f), (2, 8.25f), (3, 1.25f), (3, 2.5f)], model.document.eventControls.Select(b => (b.bar, b.beat)));
        Assert.All(
            model.document.EventsOf<LevelEvent_SayReadyGetSetGo>(),
            word => Assert.Equal((70, 3, false), (word.volume, word.y, word.EnableBreakIf()))
        );
        model.history.Undo();
        Assert.Equal(before, model.document.Encode());
    }

    [Theory]
    [InlineData(false, CountingVoiceSource.ZirCount)]
    [InlineData(true, CountingVoiceSource.ZirCountEnglish)]
    public void A_number_becomes_a_voice_that_counts(bool hasOneshots, CountingVoiceSource voice)
    {
        var number = EditedLevel.At<LevelEvent_SayReadyGetSetGo>(3, 2);
        number.phraseToSay = OneshotPhraseToSay.Count3;
        number.voiceSource = GameVoiceSource.ZirExcited;
        var model = EditedLevel.Open(number);
        // A oneshot row changes two results: the row that the new event goes to, and its voice.
        if (hasOneshots)
            model.document.rowsData[1].rowType = RowType.Oneshot;

        new EventConversions(model, quarters).Automate(number);

        var counting = (LevelEvent_SetCountingSound)model.selection.selectedControl!.levelEvent;
        Assert.Equal((3, 2f, hasOneshots ? 1 : 0, voice), (counting.bar, counting.beat, counting.row, counting.voiceSource));
        Assert.Single(model.document.eventControls);
    }

    [Fact]
    public void A_beat_is_split_where_its_pulses_are_heard()
    {
        // The gaps alternate between 1.25 and 0.75 beats, so a pair of pulses still takes two
        // beats.
        var swung = EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1);
        swung.swing = 0.75f;
        swung.length = 6;
        Assert.Equal([1, 2.25f, 3, 4.25f, 5, 6.25f], Split(swung));

        var pattern = EditedLevel.At<LevelEvent_SetRowXs>(1, 1);
        // The gap after the third pulse shrinks to half a beat, and the later pulses move forward
        // with it.
        pattern.syncoBeat = 2;
        Assert.Equal([1, 2, 3, 3.5f, 4.5f, 5.5f, 6.5f], Split(EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1), pattern));

        var held = EditedLevel.At<LevelEvent_AddClassicBeat>(1, 1);
        held.hold = 2;
        held.setXs = SetXs.ThreeBeat;
        Assert.Equal([1, 4, 7], Split(held));
    }

    /// <summary>
    /// The filter drops events such as the row pattern, which stay in the document. Sorting makes
    /// the result independent of the order in which pulses were added.
    /// </summary>
    private static IEnumerable<float> Split(LevelEvent_AddClassicBeat beat, params LevelEvent_Base[] others)
    {
        var model = EditedLevel.Open([beat, .. others]);
        new EventConversions(model, quarters).BreakIntoFreeTime(beat);
        return model
            .document.eventControls.Select(block => block.levelEvent)
            .Where(levelEvent => levelEvent is LevelEvent_AddFreeTimeBeat or LevelEvent_PulseFreeTimeBeat)
            .Select(levelEvent => levelEvent.beat)
            .Order();
    }
}
