/*
 * Checks the hands that press the buttons: when they come and go, who moves them, and how their
 * sleeves are stored and painted. Most tests write a one-row level with Play, start it with Begin
 * and look at an arm after RunTo. The hands of the player are seen on handControllerOnTop even
 * before Begin, those in a room on that room's controller. The sleeve tests save and read files,
 * so there Load or Reload must follow each change on disk.
 */
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Characters;

public class HandsTests
{
    private const string Song = """{ "bar": 1, "type": "PlaySong", "song": { "filename": "sndTutorial" }, "bpm": 100 }""";
    /// <summary>
    /// Seconds in a beat at the song's 100 beats a minute. A bar has eight beats, so beat 1 of bar
    /// 2 falls at 8 * Beat.
    /// </summary>
    private const double Beat = 0.6;

    /// <summary>
    /// Writes a level with one classic row but does not start it, so that a test can look at what
    /// shows before the first press.
    /// </summary>
    private static Play Play(string events, string player = "P1", string marker = "Zir", params string[] settings) =>
        new(
            LevelTexts.Write(
                67,
                Song + "," + events,
                $$"""{ "rooms": [0], "row": 0, "rowType": "Classic", "player": "{{player}}", "cpuMarker": "{{marker}}", "character": "Samurai", "pulseSound": "Shaker" }"""
            ),
            settings: settings
        );

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Sleeves_are_as_warm_or_cool_as_the_rows_of_their_players(int slot)
    {
        using var game = new Headless(GameStart.Options);
        var colors = ZVConstants.data;
        Assert.Equal(IsWarm(colors.player1StripColor), IsWarm(new ArmSkin(slot, ZVPlayer.P1).sleeveColor));
        Assert.Equal(IsWarm(colors.player2StripColor), IsWarm(new ArmSkin(slot, ZVPlayer.P2).sleeveColor));

        // Only the side of the colour is compared, so shades may differ between sleeve and strip.
        static bool IsWarm(Color color) => color.r > color.b;
    }

    [Fact]
    public void Hands_press_what_the_player_presses_and_leave_when_the_level_begins()
    {
        using var play = Play(
            """{ "bar": 1, "beat": 3, "type": "ShowHands", "rooms": [4], "hand": "Right", "action": "Show", "instant": true }"""
        );
        var arm = play.Scene.handControllerOnTop.rightArm;
        // The condition never holds, so this lets a full second pass for the hand to arrive.
        play.Until(static () => false, 1);
        Assert.Equal((true, 70f, 44f), (arm.gameObject.activeInHierarchy, MathF.Round(arm.x), arm.y));
        InputFeed.KeyDown(Key.Space);
        play.Frame();
        Assert.Equal((true, "HandGreyButton_Normal_press"), (arm.handPressed, arm.button.animator.clip!.name));
        InputFeed.KeyUp(Key.Space);
        // The key is let go first, so a pressed hand after this would be one that got stuck.
        play.Begin();
        play.RunTo(1.5 * Beat);
        // Half a beat before the event on beat 3, which falls at 2 * Beat, only the beginning of
        // the level can have sent the hand away.
        Assert.Equal((false, false), (arm.gameObject.activeInHierarchy, arm.handPressed));
        // Levels can call them back.
        play.RunTo(2.5 * Beat);
        Assert.Equal((true, 70f), (arm.gameObject.activeInHierarchy, arm.x));
    }

    [Fact]
    public void The_hand_lies_on_its_button_before_the_games_own_levels_too()
    {
        using var play = new Play("BeatClassic");
        var arm = play.Scene.handControllerOnTop.rightArm;
        play.Until(static () => false, 1);
        Assert.Equal((true, 70f, 44f), (arm.gameObject.activeInHierarchy, MathF.Round(arm.x), arm.y));
        play.Begin();
        play.RunTo(Beat);
        Assert.False(arm.gameObject.activeInHierarchy);
    }

    [Fact]
    public void The_hand_lands_on_its_button_with_a_bump_that_can_be_seen_on_the_curtain()
    {
        using var play = new Play("BeatClassic");
        var camera = play.Scene.waitingHandsCamera;
        var still = camera.transform.localPosition;
        // The camera must leave its place within 0.15 s. The next wait lets the bump end, after
        // which it has to be back exactly.
        Assert.True(play.Until(() => camera.enabled && camera.transform.localPosition != still, 0.15));
        play.Until(static () => false, 0.2);
        Assert.Equal(still, camera.transform.localPosition);
    }

    [Fact]
    public void The_hand_comes_in_by_itself_when_a_level_begins_without_a_press()
    {
        using var play = new Play("BeatClassic");
        play.Scene.currentLevel.GoToLevelInstantly(nameof(Level.OpeningCreds));
        // The press that starts a level is skipped here, so the test waits for the new level to
        // have begun by itself and looks up the arm only then.
        Assert.True(play.Until(static () => scnGame.instance is { currentLevel: Level_OpeningCreds, startTheGameCalled: true }, 20));
        play.Until(static () => false, 3);
        var arm = play.Scene.handControllerOnTop.rightArm;
        Assert.Equal((true, 70f, 44f), (arm.gameObject.activeInHierarchy, MathF.Round(arm.x), arm.y));
    }

    [Fact]
    public void Computers_press_with_the_hand_that_they_own()
    {
        using var play = Play(
            """
            { "bar": 1, "beat": 1, "type": "ShowHands", "rooms": [0], "hand": "Left", "action": "Show", "extent": "Short", "instant": true },
            { "bar": 1, "beat": 1, "type": "SetHandOwner", "rooms": [0], "hand": "Left", "character": "Zir" },
            { "bar": 2, "beat": 1, "type": "AddClassicBeat", "row": 0, "tick": 1 }
            """,
            "CPU"
        );
        var arm = play.Begin().Scene.handController0.leftArm;
        // The seventh beat of the row falls six ticks after beat 1 of bar 2: 8 + 6 = 14 beats. The
        // hand is checked 0.05 s to either side of it and must be up again after 0.2 s.
        play.RunTo(14 * Beat - 0.05);
        Assert.Equal((Character.Zir, false, 200f), (arm.cpuOwner, arm.handPressed, arm.x));
        play.RunTo(14 * Beat + 0.05);
        Assert.True(arm.handPressed);
        play.RunTo(14 * Beat + 0.2);
        Assert.False(arm.handPressed);
    }

    [Fact]
    public void Computers_keep_their_hand_down_while_they_hold_a_beat()
    {
        // Beat 6 of bar 2 with a tick of 0.1 is hit at 8 + 5 + 0.6 = 13.6 beats. The other beat is
        // hit at 14 and held for 2, until 16.
        using var play = Play(
            """
            { "bar": 1, "beat": 1, "type": "ShowHands", "rooms": [0], "hand": "Left", "action": "Show", "instant": true },
            { "bar": 1, "beat": 1, "type": "SetHandOwner", "rooms": [0], "hand": "Left", "character": "Vuzuz" },
            { "bar": 2, "beat": 6, "type": "AddClassicBeat", "row": 0, "tick": 0.1 },
            { "bar": 2, "beat": 1, "type": "AddClassicBeat", "row": 0, "tick": 1, "hold": 2 }
            """,
            "CPU",
            marker: "Vuzuz"
        );
        var arm = play.Begin().Scene.handController0.leftArm;
        // She lets go of the beat before only after this one has begun.
        play.RunTo(13.6 * Beat + 0.05);
        Assert.True(arm.handPressed);
        play.RunTo(14 * Beat + 0.15);
        // The release of the first beat has come by now and must not lift the hand from the
        // second.
        Assert.True(arm.handPressed);
        play.RunTo(16 * Beat - 0.05);
        Assert.True(arm.handPressed);
        play.RunTo(16 * Beat + 0.1);
        Assert.False(arm.handPressed);
    }

    [Fact]
    public void A_glow_in_time_with_the_music_lies_around_the_hand_alone()
    {
        using var play = Play(
            """{ "bar": 1, "beat": 1, "type": "PaintHands", "rooms": [0], "hands": "Right", "border": "Glow", "borderPulse": true }"""
        );
        var arm = play.Begin().Scene.handController0.rightArm;
        play.RunTo(2 * Beat);
        Assert.NotEqual(0, arm.hand.shaderData.borderColor.a);
        // The button has its own shader data, which the border of the hand must leave alone.
        Assert.Equal(0, arm.buttonEffect.shaderData.borderColor.a);
    }

    [Fact]
    public void A_sleeve_keeps_its_drawing_and_its_colours_in_one_file()
    {
        using var play = Play("""{ "bar": 9, "beat": 1, "type": "FinishLevel" }""");
        var skin = new ArmSkin(1, ZVPlayer.P2);
        var drawing = new Texture2D(ArmSkin.textureWidth, ArmSkin.textureHeight);
        drawing.SetPixel(7, 5, Color.white);
        // A clear colour stands for no choice of nails, so reading keeps the colour it had before,
        // which is why that is noted ahead of Load.
        skin.Save(drawing, Color.Rgb(0x112233), Color.Rgb(0x445566), Color.clear, 0.6f);
        var read = new ArmSkin(1, ZVPlayer.P2);
        var nails = read.nailsColor;
        read.Load();
        Assert.Equal(
            (Color.Rgb(0x112233), Color.Rgb(0x445566), nails, 0.6f),
            (read.sleeveColor, read.skinColor, read.nailsColor, read.palmLightness)
        );
        Assert.Equal(Color.white, read.drawing!.GetPixel(7, 5));

        // A damaged file is kept under another name.
        File.WriteAllText(ArmSkin.GetDrawingPath(ZVPlayer.P2, 1), "damaged");
        read.Reload();
        // The file name holds the player and then the slot, and the star covers what is put
        // between to tell copies apart.
        var kept = Directory.GetFiles(PlayerPrefsJson.GetFileFolderPath(), "corrupted_*_scribbleP2_1.png");
        Assert.Equal("damaged", File.ReadAllText(Assert.Single(kept)));

        // A file without a drawing gives way to the first one.
        File.WriteAllBytes(ArmSkin.GetDrawingPath(ZVPlayer.P2, 1), PictureFile.EncodePng(new byte[4 * 4 * 4], 4, 4));
        read.Reload();
        // The wrong size of 4 by 4 must not remain. The two neighbouring pixels, one opaque and
        // one clear, lie on an edge of the first drawing and so tell that it is the one shown.
        Assert.Equal((ArmSkin.textureWidth, 1f, 0f), (read.drawing!.width, read.drawing.GetPixel(12, 9).a, read.drawing.GetPixel(11, 9).a));
    }

    /// <summary>All drawings are in memory from the start on, and saves can come from a friend.</summary>
    [Theory]
    [InlineData(1000, 1000, 0)]
    [InlineData(1001, ArmSkin.textureWidth, 1)]
    public void A_drawing_that_no_sleeve_needs_counts_as_damaged(int width, int drawn, int setAside)
    {
        using var play = Play("""{ "bar": 9, "beat": 1, "type": "FinishLevel" }""");
        // Four bytes a pixel, all 255, make an opaque white picture, so it is judged by its size
        // and not taken for an empty one. A width of 1000 still passes, 1001 is set aside.
        var pixels = new byte[width * 1000 * 4];
        pixels.AsSpan().Fill(255);
        File.WriteAllBytes(ArmSkin.GetDrawingPath(ZVPlayer.P2, 1), PictureFile.EncodePng(pixels, width, 1000));
        var skin = new ArmSkin(1, ZVPlayer.P2);
        skin.Load();
        Assert.Equal(drawn, skin.drawing!.width);
        Assert.Equal(setAside, Directory.GetFiles(PlayerPrefsJson.GetFileFolderPath(), "corrupted_*_scribbleP2_1.png").Length);
    }

    [Fact]
    public void Hands_follow_the_image_of_their_room()
    {
        using var play = Play("""{ "bar": 9, "beat": 1, "type": "FinishLevel" }""");
        var (hands, room) = (play.Scene.handController1, play.Scene.rooms[1]);
        hands.ToggleAlignWithRoomComp(enableAlign: true);
        room.quadMaterial!.SetFloat("_PosY", 0.25f);
        play.Frame();
        var moved = hands.transform.y;
        ZVBase.Vfx.SetFlipScreenY(true, 1);
        play.Frame();
        // The room stood a quarter of the canvas above its middle, and the flip puts it a quarter
        // below, so the hands move by half a canvas.
        Assert.Equal(0.5f * scrVfxControl.CanvasHeight, moved - hands.transform.y, 2);
        hands.ToggleAlignWithRoomComp(enableAlign: false);
        // Turning it off puts the hands back at once, without another frame.
        Assert.Equal(0, hands.transform.y);
    }
}
