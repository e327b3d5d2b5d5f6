/*
 * Holds the built pictures, sheets and clip lists against the names that the game uses. Names come
 * from enums, so a new character or event type without its files fails here without any change to
 * the tests, and from lists of clips written out below. Sheet reads the sheet descriptions, while
 * the characters' own JSON files are read directly.
 */
using System.Text.Json;
using Xunit;

namespace Zomvara.Game.Tests.Content;

/// <summary>What the game asks for by name is there and fits together.</summary>
public class BuiltPictureTests
{
    /// <summary>
    /// The least that each character must have; further clips are allowed.
    /// </summary>
    private static readonly string[] clipsOfEverybody =
    [
        "neutral",
        "happy",
        "barely",
        "missed",
        "prehit",
        "beep0",
        "beep1",
        "beep2",
        "beep3",
    ];
    /// <summary>
    /// Values of the enum for which no files are asked.
    /// </summary>
    private static readonly Character[] choices = [Character.None, Character.New, Character.Custom];

    [Fact]
    public void Every_character_has_its_sheets_clips_marker_and_colours()
    {
        // The first word of each line is the character's name; the rest of the line is not looked
        // at here.
        var colours = File.ReadLines(Path.Combine(BuiltContent.Folder, "Row", "Patients.txt")).Select(l => l.Split(' ')[0]).ToHashSet();
        // Markers may lie in either sheet. The ending is cut off so that the frame names can be
        // compared with the names of the enum.
        var markers = Sheet("CPUIcons")
            .Frames.Concat(Sheet("CPUIcons/Animations").Frames)
            .Select(f => f.Name.Replace("_marker_1", ""))
            .ToHashSet();
        foreach (var character in Enum.GetValues<Character>().Except(choices))
        {
            var file = Path.Combine(BuiltContent.Folder, "Characters", $"{character}");
            using var json = JsonDocument.Parse(File.ReadAllText(file + ".json"));
            // Width and height of a single frame, in that order.
            var size = json.RootElement.GetProperty("size").EnumerateArray().Select(n => n.GetInt32()).ToArray();
            PictureFile.ReadPixels(file + ".png", out var width, out var height);
            // Whole columns times whole rows: a picture of 128 by 64 with frames of 32 by 32 gives
            // 4 * 2 = 8, so clips may use frames 0 to 7.
            var frames = width / size[0] * (height / size[1]);
            // Two clips of the same name would throw here, so names are also checked to be unique.
            var clips = json.RootElement.GetProperty("clips").EnumerateArray().ToDictionary(c => c.GetProperty("name").GetString()!);
            Assert.Empty(clipsOfEverybody.Except(clips.Keys));
            Assert.All(
                clips.Values,
                clip => Assert.All(clip.GetProperty("frames").EnumerateArray(), f => Assert.InRange(f.GetInt32(), 0, frames - 1))
            );
            // Each character has three companion pictures next to the main one, told apart by
            // their endings.
            foreach (var more in new[] { "_outline", "_glow", "_freeze" })
                Assert.True(File.Exists(file + more + ".png"), file + more);
            Assert.True(colours.Contains($"{character}") && markers.Contains($"{character}"), $"{character} has no colours or marker");
        }
    }

    /// <summary>
    /// The clips are one text split at commas, so there must be no spaces around the names. A sheet
    /// may hold more clips than are listed.
    /// </summary>
    [Theory]
    [InlineData(
        "Row/Beat",
        "flat,pulseInstant,pulseInstantDouble,pulseInstantTriple,hold,release,die,pulseUpArrow,pulseDownArrow,dieUpArrow,dieDownArrow,synco,synco_on,synco_off,X_on,X_off,X_gap,X_gap_to_on,X_gap_to_off,X_on_to_gap"
    )]
    [InlineData(
        "Row/Press",
        "Beatbox_hold,Beatbox_pulseAndDie,Beatbox_pulseAndDieLong,Beatbox_X_on_off,Beatbox_die,Beatbox_pulse,Beatbox_pulseInstant"
    )]
    [InlineData(
        "Row/Heart",
        "Heart_slowdamage,Heart_fastfracture,Heart_chickling,HeartBlue_infection,HeartPumpkin_slowdamage,HeartUndaunted_chickling,Heart_Joined_fastfracture,Heart_Left_slowdamage,Heart_Right_slowdamage"
    )]
    [InlineData(
        "Hands/HandGrey_Hand_Indexed",
        "HandGrey_Hand_Indexed_press,HandGrey_Hand_Indexed_notpress,HandGrey_Hand_Indexed_press_catch,HandGrey_Hand_Indexed_notpress_catch"
    )]
    [InlineData("Hands/HandVuzuz", "HandVuzuz_press,HandVuzuz_notpress_nervous")]
    [InlineData(
        "Hands/HandGreyButton",
        "HandGreyButton_Easy_press,HandGreyButton_Normal_notpress,HandGreyButton_Hard_press,HandGreyButton_Gold_press"
    )]
    public void Sheets_have_the_clips_that_the_game_plays(string sheet, string clips) =>
        Assert.Empty(clips.Split(',').Except(Sheet(sheet).Clips.Select(c => c.Name)));

    [Fact]
    public void Every_event_type_has_an_icon()
    {
        // An icon belongs to an event type by having exactly its name, capitals included; None and
        // CommentShow are let off.
        var icons = Sheet("LevelEventIcons").Frames.Select(f => f.Name).ToHashSet();
        var without = Enum.GetNames<ZVLevelEditor.LevelEventType>()
            .Where(name => name is not ("None" or "CommentShow") && !icons.Contains(name));
        Assert.Empty(without);
    }

    /// <summary>
    /// Takes a path below the build folder without its extension, which is added here.
    /// </summary>
    private static SheetFile Sheet(string path) =>
        SheetFile.Parse(File.ReadAllText(Path.Combine(BuiltContent.Folder, path + SheetFile.Extension)));
}
