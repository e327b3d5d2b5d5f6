/*
 * Checks that syncing lyrics to a classic beat moves the floating text onto the beat's bar,
 * spreads its text advances over the pulses, and is taken back by a single undo.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class LyricsToBeatsTests
{
    [Theory]
    [InlineData(0, new[] { 2f, 3, 4, 5, 6, 7 })]
    [InlineData(0.5f, new[] { 2.5f, 3, 4.5f, 5, 6.5f, 7 })]
    public void Each_beat_gets_a_part_of_the_line(float swing, float[] beats)
    {
        var model = EditedLevel.Open(
            new LevelEvent_AddClassicBeat
            {
                barAndBeat = new BarAndBeat(2, 1),
                row = 0,
                tick = 1,
                swing = swing,
            },
            EditedLevel.At<LevelEvent_AdvanceText>(5, 1),
            EditedLevel.At<LevelEvent_FloatingText>(5, 1)
        );
        var before = model.document.Encode();
        LyricsToBeats.Sync(model);
        Assert.Equal(new BarAndBeat(2, 1), model.BlockOf<LevelEvent_FloatingText>().levelEvent.barAndBeat);
        // Both texts begin in bar 5, so bar 2 shows that they were moved. With swing 0.5,
        // positions 2, 4 and 6 become 2.5, 4.5 and 6.5, while 3, 5 and 7 stay.
        var parts = model.document.EventsOf<LevelEvent_AdvanceText>().ToArray();
        Assert.All(parts, part => Assert.Equal((0, 2), (part.id, part.bar)));
        Assert.Equal(beats, parts.Select(part => part.beat).Order());

        model.history.Undo();
        Assert.Equal(before, model.document.Encode());
    }
}
