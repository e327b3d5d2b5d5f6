/*
 * Checks rules of the ward by calling them directly with fixed times, texts and points. Only the
 * last test needs a game, because the sequence of patients comes from the built content. Most
 * results are worked out from the inputs alone, so a failure points at the rule and not at timing
 * or scenes.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The rules of the ward that need no scene.</summary>
public sealed class WardRuleTests
{
    /// <summary>
    /// The shift decides between AM and PM, not the real time of day: the day runs from 6 AM to 6
    /// PM, the night the other way round. So midnight becomes 12:00 PM by day.
    /// </summary>
    [Theory]
    [InlineData(14, 30, "02:30 PM", "02:30 AM")]
    [InlineData(8, 5, "08:05 AM", "08:05 PM")]
    [InlineData(0, 0, "12:00 PM", "12:00 AM")]
    public void By_day_the_clock_shows_six_to_six(int hour, int minute, string day, string night)
    {
        var now = new DateTime(2026, 6, 1, hour, minute, 0);
        Assert.Equal((day, night), (ShiftClock.TimeAt(now, isNight: false), ShiftClock.TimeAt(now, isNight: true)));
    }

    /// <summary>
    /// "Morning." appears letter by letter. In the other text each line is a whole picture, and a
    /// slash stands for a line break inside it.
    /// </summary>
    [Theory]
    [InlineData("Morning.\nStill.", 0.1f, "M")]
    [InlineData("Morning.\nStill.", 99f, "Morning.\nStill.")]
    [InlineData("a\nab\nab/c", 0.09f, "ab")]
    [InlineData("a\nab\nab/c", 99f, "ab\nc")]
    public void A_text_is_typed_by_letters_or_by_pictures_and_never_past_its_end(string text, float seconds, string shown)
    {
        var script = new TypedScript(text);
        Assert.Equal(shown, script.Shown(script.ProgressAt(seconds)));
    }

    [Fact]
    public void A_flick_is_steep_and_a_slow_drag_is_not()
    {
        // The slope is time per distance: 10 units to the left in 0.01 s give -0.001, one unit in
        // 0.05 s gives 0.05. So a fast movement has a small value. Three points are too few and
        // give -1, though their slope would be 1.
        Assert.Equal(-0.001f, WardSwipe.LinearRegressionForSwipeCalc([100, 90, 80, 70], [0, 0.01f, 0.02f, 0.03f]), 5);
        Assert.Equal(0.05f, WardSwipe.LinearRegressionForSwipeCalc([0, 1, 2, 3], [0, 0.05f, 0.1f, 0.15f]), 5);
        Assert.Equal(-1, WardSwipe.LinearRegressionForSwipeCalc([0, 1, 2], [0, 1, 2]));
    }

    /// <summary>
    /// The cases for TalkToJanitor3 differ only in the level, so the ward alone doesn't decide.
    /// SparkLine, played in ward 3, even keeps a janitor of ward 1 in place.
    /// </summary>
    [Theory]
    [InlineData(1, "TalkToJanitor1", Level.Intimate, 1, true)]
    [InlineData(1, "TalkToJanitor3", Level.Intimate, 1, false)]
    [InlineData(1, "TalkToJanitor3", Level.Garden, 1, true)]
    [InlineData(2, "TalkToJanitor2", Level.Lofi, 2, true)]
    [InlineData(1, "TalkToJanitor1", Level.SparkLine, 3, true)]
    [InlineData(5, "TalkToJanitor4", Level.Heldbeats, 5, true)]
    [InlineData(2, "TalkToJanitor2", Level.Heldbeats, 5, false)]
    public void The_janitor_is_where_the_player_was(int ward, string id, Level played, int playedIn, bool stays) =>
        Assert.Equal(stays, Janitors.Stays(new SelectableObject { id = id, group = ward }, played, playedIn));

    [Fact]
    public void Everybody_has_a_place_and_they_stand_in_the_order_in_which_they_are_selected()
    {
        using var game = new Headless(GameStart.Options with { resourceFolder = BuiltContent.Folder }, false, AudioMode.NotesOnly, []);
        foreach (var ward in LevelSequence.Load().GroupBy(static entity => entity.group))
        {
            // The lookup by id throws if somebody has no place, which tests the first half of the
            // name.
            var places = ward.Select(static entity => WardPlan.Of(entity.group).Places[entity.id]).ToList();
            // Stepping wraps round: the first ward has two doors before its first patient, which stand last in the sequence.
            var turns = places.Zip(places.Skip(1)).Count(static pair => pair.Second < pair.First);
            // A turn is a step back to the left: places 50, 90, 10 would have one. Only ward 1 may
            // have it.
            Assert.InRange(turns, 0, ward.Key == 1 ? 1 : 0);
        }
    }
}
