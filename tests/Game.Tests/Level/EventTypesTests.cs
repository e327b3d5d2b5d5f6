/*
 * Checks the tables that describe events against each other and against the written form. Enum
 * values are compared with LevelEventInfo.All, the editor's tabs with that same table and with
 * their key codes, and each registered type, fed in through Types, is encoded, decoded and cloned.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

public class EventTypesTests
{
    /// <summary>
    /// Sorted, so the cases come in the enum's order.
    /// </summary>
    public static TheoryData<LevelEventType> Types => [.. LevelEventInfo.All.Keys.Order()];

    [Fact]
    public void Every_type_but_one_has_a_class() =>
        Assert.Equal([LevelEventType.None, LevelEventType.CommentShow], Enum.GetValues<LevelEventType>().Except(LevelEventInfo.All.Keys));

    [Fact]
    public void Every_tab_offers_its_events_by_keys_of_their_own()
    {
        Assert.Empty(LevelEventInfo.All.Keys.Except(ZVEditorConstants.levelEventTabs.SelectMany(static tab => tab.Value)));
        foreach (var (tab, types) in ZVEditorConstants.levelEventTabs)
        {
            // Keys belong to types by position, so hidden events are dropped only after pairing;
            // filtered earlier, the later types would get the wrong keys.
            var keys = types
                .Zip(ZVEditorConstants.eventKeyCodes[tab])
                .Where(pair => !ZVEditorConstants.hiddenEvents[tab].Contains(pair.First))
                .Select(static pair => pair.Second)
                .ToArray();
            Assert.All(keys, static key => Assert.NotNull(KeyNames.Find(key.key!)));
            Assert.Distinct(keys);
        }
    }

    [Theory]
    [MemberData(nameof(Types))]
    public void A_new_event_reads_back_as_it_was_written(LevelEventType type)
    {
        _ = new ZVLevelData();
        var levelEvent = LevelEventInfo.Of(type)!.NewEvent();
        levelEvent.OnCreate();
        levelEvent.bar = 3;
        levelEvent.tag = "a \"tag\"";
        levelEvent.target = "none";

        var text = levelEvent.Encode();
        var again = LevelEventInfo.Of(type)!.NewEvent();
        again.Decode(JsonValue.Parse($"{{ {text} }}"));

        Assert.Equal(text, again.Encode());
        Assert.Equal(text, again.Clone().Encode());
    }
}
