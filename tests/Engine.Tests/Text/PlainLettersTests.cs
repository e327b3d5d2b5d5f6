/*
 * Checks the order that PlainLetters.Compare gives to names, and that an accent leaves the
 * measured width of a text unchanged.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class PlainLettersTests
{
    [Fact]
    public void Names_stand_where_players_look_for_them()
    {
        string[] right = ["Ambulance", "Ärztin", "bed 2", "Bed 10", "bed 010b", "echo", "École", "Łódź", "Zoo", "Ёлка", "Жар", "日本"];
        // Order is stable, so from the reversed list two neighbours that compare as equal would
        // come out swapped.
        Assert.Equal(right, right.Reverse().Order(Comparer<string>.Create(PlainLetters.Compare)));
    }

    [Fact]
    public void Letters_with_accents_stand_as_close_as_those_without()
    {
        using var game = Headless.Empty();
        float Width(string text) => Text.Make(null, "Text", text).preferredWidth;
        Assert.Equal(Width("Fe"), Width("Fé"));
    }
}
