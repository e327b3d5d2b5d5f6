/*
 * Checks which rooms RoomsSelectionPopup.Click leaves chosen under each usage.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class RoomChoiceTests
{
    /// <summary>
    /// Clicking 0 in [0, 2] removes it, but the only room stays. Where usage allows on top, 4
    /// excludes the others; without a usage they mix.
    /// </summary>
    [Theory]
    [InlineData(new[] { 1 }, 3, RoomsUsage.OneRoom, new[] { 3 })]
    [InlineData(new[] { 0, 1 }, 4, RoomsUsage.ManyRoomsAndOnTop, new[] { 4 })]
    [InlineData(new[] { 4 }, 2, RoomsUsage.ManyRoomsAndOnTop, new[] { 2 })]
    [InlineData(new[] { 0 }, 0, RoomsUsage.ManyRooms, new[] { 0 })]
    [InlineData(new[] { 0, 2 }, 0, RoomsUsage.ManyRooms, new[] { 2 })]
    [InlineData(new[] { 4, 0 }, 1, null, new[] { 4, 0, 1 })]
    public void A_click_on_a_room_keeps_what_the_type_of_events_allows(int[] rooms, int clicked, RoomsUsage? usage, int[] expected) =>
        Assert.Equal(expected, RoomsSelectionPopup.Click(rooms, clicked, usage));
}
