/*
 * Plays a story level, by name or from its file, and checks whether the dialogue panel shows a
 * portrait for whoever speaks. The tests read the panel through the static ZVInk.mainDialogue, so
 * a Play has to be begun before Panel is used. Portraits runs the first talk to its end and
 * returns a table from speaker to portrait; the other tests stop at one moment of a talk and look
 * at the panel themselves.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Dialogue;

/// <summary>Whoever is seen in a level of the story speaks from there. Everybody else, and everybody in players' levels, has a portrait.</summary>
public sealed class SpeakerPlacesTests
{
    private const string Story = nameof(Level.Blurred);

    [Fact]
    public void In_the_story_a_patient_speaks_from_his_bed_and_others_from_where_they_stand()
    {
        using var play = new Play(Story);
        var portraits = Portraits(play);
        Assert.False(portraits["Farmer"]);
        // She is a decoration before the beds.
        Assert.False(portraits["Mrs. Rizodovoz"]);
        // His bed comes later.
        Assert.True(portraits["Samurai"]);
        Assert.True(portraits["Zir"]);
    }

    [Fact]
    public void In_a_level_of_a_player_everybody_has_a_portrait()
    {
        // The same level as in the story, but opened by the path of its file, which makes it a
        // player's level.
        using var play = new Play(BuiltContent.FileOf($"InternalLevels/{Story}/{Story}.zvlevel"));
        Assert.DoesNotContain(false, Portraits(play).Values);
    }

    [Fact]
    public void Who_leaves_the_picture_while_he_speaks_gets_a_portrait()
    {
        using var play = new Play(Story).Begin();
        Assert.True(play.Until(static () => Panel.characterName.text == "Farmer", 20));
        var bed = play.Scene.rows[0].ent!;
        Assert.False(Panel.hasPortrait);
        bed.character.gameObject.SetActive(false);
        play.Frame();
        Assert.True(Panel.hasPortrait);
    }

    [Fact]
    public void Who_speaks_from_the_lift_gets_no_portrait_while_she_is_still_seen_there()
    {
        using var play = new Play(nameof(Level.Montage2)).Begin();
        Assert.True(play.Until(static () => Panel.characterName.text == "Vododi", 30));
        // The result is left open on purpose: the wait ends with a portrait or with the talk, and
        // the next line tells which it was.
        play.Until(static () => Panel.hasPortrait || !ZVInk.mainDialogue!.isPlaying, 20);
        Assert.False(Panel.hasPortrait);
    }

    private static DialoguePanel Panel => ZVInk.mainDialogue!.panel;

    /// <summary>Whether each speaker of the first talk has a portrait when he first speaks.</summary>
    private static Dictionary<string, bool> Portraits(Play play)
    {
        var portraits = new Dictionary<string, bool>();
        play.Begin();
        Assert.True(play.Until(static () => ZVInk.mainDialogue!.isPlaying, 5));
        // The condition runs again and again during the wait and fills the table on the way.
        // TryAdd keeps the first entry of a name, so a later change of the portrait doesn't count.
        play.Until(
            () =>
            {
                if (Panel.characterNameBackground.gameObject.activeSelf)
                    portraits.TryAdd(Panel.characterName.text, Panel.hasPortrait);
                return !ZVInk.mainDialogue!.isPlaying;
            },
            30
        );
        return portraits;
    }
}
