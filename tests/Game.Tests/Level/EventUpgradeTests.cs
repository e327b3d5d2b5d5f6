/*
 * Pins down how members of old level files are turned into the form that is written now. Each test
 * builds a small level text for a given version, lets LevelTexts read it, encodes the event or row
 * again and compares that text with a literal. The version matters as much as the members, because
 * the same member can be upgraded in one version and left alone in a later one. General events,
 * events of decorations, conditions and the row itself have a test each, as they need different
 * surroundings.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

/// <summary>Events of old files: what is written back after they were read.</summary>
public class EventUpgradeTests
{
    /// <summary>
    /// Each case gives the version, the event type, its old members and a piece of the new text.
    /// PlaySound shows how the version decides: at 42 Stick with volume 400 becomes StickOld with
    /// 300, at 43 Stick stays Stick. Some values change their unit or place: the alpha 80 of
    /// FFFFFF80 is 128 of 255 and becomes startOpacity 50, and a window dance's speed of 0.5
    /// becomes 50. Others are limited, as a fifth room height is cut off and a NextBar of -3 is
    /// raised to 1.
    /// </summary>
    [Theory]
    // Songs and sounds
    [InlineData(3, "PlaySong", "\"filename\": \"a.ogg\"", "\"song\": {\"filename\": \"a.ogg\", \"volume\": 284}")]
    [InlineData(
        50,
        "SetGameSound",
        "\"soundType\": \"ClapSoundHold\", \"soundSubtypes\": [{\"groupSubtype\": \"ClapSoundHoldLongEnd\", \"used\": true, \"filename\": \"E\"}, {\"groupSubtype\": \"ClapSoundHoldLongStart\", \"used\": true, \"filename\": \"S\"}]",
        "\"sounds\": [{\"filename\": \"S\"}, {\"filename\": \"E\"}]"
    )]
    [InlineData(3, "PlaySong", "\"filename\": \"sndTutorial\"", "\"song\": {\"filename\": \"sndTutorial\", \"volume\": 140}")]
    [InlineData(
        45,
        "PlaySong",
        "\"song\": {\"filename\": \"a.ogg\", \"volume\": 60}",
        "\"song\": {\"filename\": \"a.ogg\", \"volume\": 60}"
    )]
    [InlineData(42, "PlaySound", "\"filename\": \"Stick\", \"volume\": 400", "\"sound\": {\"filename\": \"StickOld\", \"volume\": 300}")]
    [InlineData(43, "PlaySound", "\"sound\": \"Stick\"", "\"sound\": {\"filename\": \"Stick\"}")]
    [InlineData(
        49,
        "SetClapSounds",
        "\"p2Filename\": \"A\", \"p1Used\": false",
        "\"p2Sound\": {\"filename\": \"A\"}, \"cpuSound\": {\"filename\": \"A\"}"
    )]
    [InlineData(
        50,
        "SetClapSounds",
        "\"p1Sound\": null, \"p2Sound\": \"A\"",
        "\"rowType\": \"Classic\", \"p2Sound\": {\"filename\": \"A\"}"
    )]
    [InlineData(
        50,
        "SetGameSound",
        "\"soundType\": \"BurnshotSoundRiser\", \"filename\": \"B\"",
        "\"soundType\": \"BurnshotSound\", \"sounds\": [{\"filename\": \"\", \"used\": false}, {\"filename\": \"\", \"used\": false}, {\"filename\": \"B\"}, {\"filename\": \"\", \"used\": false}]"
    )]
    [InlineData(50, "SetGameSound", "\"filename\": \"B\"", "\"soundType\": \"SmallMistake\", \"sounds\": [{\"filename\": \"B\"}]")]
    // Beats
    [InlineData(
        28,
        "AddClassicBeat",
        "\"row\": 0, \"tick\": 0.5, \"swing\": 2",
        "\"tick\": 0.5, \"swing\": 1, \"hold\": 0, \"legacy\": true"
    )]
    [InlineData(29, "AddClassicBeat", "\"row\": 0, \"swing\": 0.5", "\"swing\": 0.5, \"hold\": 0")]
    [InlineData(58, "AddOneshotBeat", "\"row\": 0, \"skipshot\": true, \"interval\": 2, \"tick\": 0.5", "\"interval\": 1, \"tick\": 0.5")]
    [InlineData(67, "AddOneshotBeat", "\"row\": 0, \"loops\": 2, \"interval\": 0", "\"interval\": 0, \"tick\": 1, \"loops\": 2")]
    [InlineData(
        60,
        "AddOneshotBeat",
        "\"row\": 0, \"bar\": 1, \"beat\": 1, \"delay\": 1, \"interval\": 4, \"tick\": 1",
        "\"beat\": 3, \"y\": 0, \"type\": \"AddOneshotBeat\", \"row\": 0, \"pulseType\": \"Wave\", \"freezeBurnMode\": \"Freezeshot\", \"interval\": 3, \"tick\": 1, \"delay\": 1"
    )]
    [InlineData(
        57,
        "SetRowXs",
        "\"row\": 0, \"syncoBeat\": 2, \"syncoVolume\": 50",
        "\"syncoVolume\": 0, \"syncoPitch\": 100, \"syncoStyle\": \"Chirp\", \"syncoPlayModifierSound\": false, \"syncoPlayModifierOffSound\": false"
    )]
    [InlineData(
        60,
        "SetRowXs",
        "\"row\": 0, \"syncoBeat\": 2, \"syncoPlayModifierSound\": true, \"syncoPlayModifierOffSound\": false",
        "\"syncoPlayModifierOffSound\": true"
    )]
    // Pictures and cameras
    [InlineData(8, "SetTheme", "\"preset\": \"kaleidoscope\"", "\"preset\": \"HallOfMirrors\"")]
    [InlineData(
        66,
        "SetVFXPreset",
        "\"preset\": \"RadialBlur\", \"intensity\": 50",
        "\"intensity\": 50, \"amount\": [1, 1], \"duration\": 0"
    )]
    [InlineData(66, "SetVFXPreset", "\"preset\": \"Drawing\", \"color\": \"ffffff\"", "\"color\": \"000000FF\", \"speedPerc\": 100")]
    [InlineData(
        67,
        "SetVFXPreset",
        "\"preset\": \"Bloom\", \"intensity\": 5",
        "\"preset\": \"Bloom\", \"enable\": true, \"intensity\": 5, \"duration\": 0, \"ease\": \"Linear\""
    )]
    [InlineData(
        60,
        "SetVFXPreset",
        "\"preset\": \"TileN\", \"floatX\": 2, \"floatY\": 3, \"rooms\": [4]",
        "\"rooms\": [4], \"preset\": \"TileN\", \"enable\": true, \"amount\": [2, 3]"
    )]
    [InlineData(
        60,
        "SetForeground",
        "\"image\": \"a.png\", \"contentMode\": \"Tiled\", \"scrollX\": 10, \"scrollY\": -4",
        "\"image\": [\"a.png\"], \"color\": \"FFFFFFFF\", \"contentMode\": \"Tiled\", \"tilingType\": \"Scroll\", \"scrollX\": 10, \"scrollY\": -4, \"duration\": 0"
    )]
    [InlineData(60, "CustomFlash", "\"startColor\": \"FFFFFF80\"", "\"startColor\": \"FFFFFF\", \"startOpacity\": 50, \"background\"")]
    [InlineData(24, "MoveCamera", "\"rooms\": [1]", "\"rooms\": [4]")]
    [InlineData(67, "BassDrop", "\"strength\": \"77\"", "\"strength\": \"Low\"")]
    [InlineData(30, "FlipScreen", "\"x\": false, \"y\": true", "\"flipX\": false, \"flipY\": true")]
    [InlineData(60, "FlipScreen", "\"flip\": [false, true]", "\"flipX\": false, \"flipY\": true")]
    [InlineData(
        60,
        "Stutter",
        "\"beat\": 3, \"sourceBeat\": 5, \"length\": 0, \"loops\": 0",
        "\"sourceBeat\": 3, \"length\": 1, \"loops\": 1"
    )]
    // Texts
    [InlineData(
        50,
        "FloatingText",
        "\"narrate\": true, \"narrationCategory\": \"Main\"",
        "\"narrate\": false, \"narrationCategory\": \"Fallback\""
    )]
    [InlineData(
        43,
        "ShowDialogue",
        "\"text\": \"a\"",
        "\"rooms\": [4], \"text\": \"a\", \"speed\": 1, \"panelSide\": \"Bottom\", \"portraitSide\": \"Left\", \"playTextSounds\": false"
    )]
    // Rows and hands
    [InlineData(16, "HideRow", "\"row\": 0, \"show\": true", "\"show\": \"Visible\"")]
    [InlineData(24, "MoveRow", "\"row\": 0, \"customPosition\": false", "\"customPosition\": true")]
    [InlineData(50, "TintRows", "\"row\": -1", "\"rooms\": [4], \"row\": -1, \"border\": \"None\", \"tint\": false, \"opacity\": 100")]
    [InlineData(66, "TintRows", "\"row\": 2", "\"row\": 2, \"duration\": 0")]
    [InlineData(60, "TintRows", "\"row\": 2, \"border\": \"Glow\", \"borderOpacity\": 50", "\"borderColor\": \"FFFFFF80\", \"tint\"")]
    [InlineData(24, "ChangePlayersRows", "\"players\": [\"P2\"]", "\"players\": [\"P2\", \"NoChange\", ")]
    [InlineData(65, "PaintHands", "\"hands\": \"Left\"", "\"border\": \"None\", \"tint\": false, \"opacity\": 100")]
    [InlineData(60, "SetPlayStyle", "\"NextBar\": -3, \"Relative\": false", "\"NextBar\": 1, \"Relative\": false")]
    // Rooms and windows
    [InlineData(60, "ShowRooms", "\"heights\": [1, 2, 3, 4, 5]", "\"heights\": [1, 2, 3, 4]")]
    [InlineData(60, "MaskRoom", "\"image\": \"\", \"rooms\": [0, 2]", "\"rooms\": [0, 2], \"maskType\": \"Image\", \"image\": []")]
    [InlineData(
        50,
        "NewWindowDance",
        "\"preset\": \"ShakePer\", \"period\": 0, \"easingDuration\": 2",
        "\"frequency\": 1000, \"period\": 2, \"subEase\": \"Linear\", \"easingDuration\": 0"
    )]
    [InlineData(60, "NewWindowDance", "\"preset\": \"Ellipse\", \"speed\": 0.5", "\"speed\": 50")]
    [InlineData(55, "NewWindowDance", "\"usePosition\": \"current\"", "\"position\": [null, null]")]
    [InlineData(60, "WindowResize", "\"scale\": [3, \"{f0}\"]", "\"scale\": [2, \"{f0}\"], \"zoomMode\": \"None\"")]
    public void Old_events_are_upgraded(int version, string type, string members, string written)
    {
        // Members follow the type in one object and may set bar or beat themselves, as the Stutter
        // case does: its sourceBeat of 5 lies after beat 3 and is written as 3.
        var level = LevelTexts.Read(version, $"{{ \"type\": \"{type}\", {members} }}");

        // Single also fails when the event was dropped or another one was added while reading. The
        // piece must match exactly, with the order of members and the spaces, so a member that
        // ought to be gone is caught when its neighbours are named side by side.
        Assert.Contains(written, level.levelEvents.Single().Encode());
    }

    /// <summary>
    /// These types act on a decoration, so they need a target. In the last case a borderOpacity of
    /// 150 gives the full alpha FF in borderColor, yet 150 itself is still written after the ease.
    /// The Tint without a border has no borderColor between border and tint.
    /// </summary>
    [Theory]
    [InlineData(64, "Move", "\"pivot\": [100, 0]", "\"pivot\": [92.10526, 8.108109]")]
    [InlineData(59, "Tile", "\"position\": [0.5, 0]", "\"position\": [-0.5, 0]")]
    [InlineData(65, "Tint", "\"borderOpacity\": 50", "\"border\": \"None\", \"tint\": false, \"opacity\": 100")]
    [InlineData(
        66,
        "Tint",
        "\"border\": \"Glow\", \"borderOpacity\": 150",
        "\"borderColor\": \"FFFFFFFF\", \"duration\": 0, \"ease\": \"Linear\", \"borderOpacity\": 150"
    )]
    public void Old_events_of_decorations_are_upgraded(int version, string type, string members, string written)
    {
        // The event aims at the second decoration, because a lookup that just took the first one
        // would give row 0.
        var level = LevelTexts.Read(
            version,
            $"{{ \"type\": \"{type}\", \"target\": \"b\", {members} }}",
            decorations: "{ \"row\": 0, \"id\": \"a\" }, { \"row\": 1, \"id\": \"b\", \"character\": \"Beans\" }"
        );

        // The row is not in the event's text; it is found through the id b, which stands on row 1.
        Assert.Equal(1, level.levelEvents[^1].row);
        Assert.Contains(written, level.levelEvents[^1].Encode());
    }

    /// <summary>
    /// A null means that the condition is dropped: xd0 has no usable id, so the event stays but
    /// loses its "if". The other texts, with a tilde, several parts or a fraction, have to come
    /// back character by character.
    /// </summary>
    [Theory]
    [InlineData("~fd0", "~fd0")]
    [InlineData("2&~5d1.5", "2&~5d1.5")]
    [InlineData("xd0", null)]
    [InlineData("f&1&~3d0", "f&1&~3d0")]
    public void Conditions_hang_on_an_event_by_their_ids(string text, string? written)
    {
        var encoded = LevelTexts.Event<LevelEvent_Flash>(67, $"\"if\": \"{text}\"").Encode();

        // The dropped case looks for the member's name alone, so an empty or altered condition
        // would fail too.
        if (written is null)
            Assert.DoesNotContain("\"if\"", encoded);
        else
            Assert.Contains($"\"if\": \"{written}\"", encoded);
    }

    [Fact]
    public void A_row_keeps_its_loose_sound_and_its_own_character()
    {
        const string row =
            "{ \"row\": 0, \"character\": \"custom:Nurse2\", \"length\": 7, \"rowToMimic\": 0, \"pulseSound\": \"Kick\", \"pulseSoundPan\": -20 }";
        var read = LevelTexts.Read(67, rows: row).rows.Single();

        // The prefix custom: is split off into Character.Custom and the rest becomes the name. A
        // rowToMimic of 0 counts as a row to mimic, so zero must not be taken for absent.
        Assert.Equal((Character.Custom, "Nurse2", true), (read.character, read.customCharacterName, read.mimicsRow));
        // The end of the text is checked, so nothing may follow the pan: a volume or pitch that
        // was not in the file must not be added.
        Assert.EndsWith(
            "\"character\": \"custom:Nurse2\", \"rowToMimic\": 0, \"pulseSound\": \"Kick\", \"pulseSoundPan\": -20",
            read.Encode()
        );
    }
}
