/*
 * Plays the sleeve painting scene through the input feed and checks the canvas, the saved skins
 * and the arms in a level. OpenTable brings the game from the main menu to the table of one
 * player, and PointAt puts the pointer on an element so that a key, a pad button or the mouse can
 * act there. CountInk then compares the canvas with the saved drawing of the first player, so 0
 * means that nothing differs from what was saved. The waits matter, because scenes change and
 * input is blocked for a while after a press.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Menus;

namespace Zomvara.Game.Tests.Minigames;

/// <summary>Paints sleeves with the mouse and with keys, and looks at the arms that levels show.</summary>
public sealed class SleevePaintTests : MenuPlay
{
    private const int Slot = 1;

    private static scnSleevePaint Theatre => (scnSleevePaint)scnBase.instance!;

    [Fact]
    public void Each_player_wears_the_own_sleeve_in_the_own_slot_after_a_restart_too()
    {
        Start(GC.SceneMainMenu);
        PaintAndSave(ZVPlayer.P1, color: 2);
        PaintAndSave(ZVPlayer.P2, color: 7);
        Persistence.SaveAll();

        Start(GC.SceneMainMenu);
        // Read before the slot is chosen: the skin in use at this point must not show the new
        // paint, or the check in the level would prove nothing about slots.
        var plain = Persistence.p1Skin.drawing!.GetPixel(100, 2);
        Assert.NotEqual(ZVConstants.data.brushColors[2], plain);
        Persistence.currentSlotIndex = Slot;
        scnBase.GoToLevelWithEnum(Level.OrientalTechno);
        Assert.True(Game.Until(static () => scnGame.instance is { levelFinishedLoading: true }, 30));
        var hands = scnGame.instance!.handController0;
        // The first player has the right arm and the second the left one, so swapped sleeves would
        // fail here.
        Assert.Equal(ZVConstants.data.brushColors[2], DrawingOf(hands.rightArm).GetPixel(100, 2));
        Assert.Equal(ZVConstants.data.brushColors[7], DrawingOf(hands.leftArm).GetPixel(100, 2));
    }

    /// <summary>Otherwise nobody would see what the slider for the palm does.</summary>
    [Fact]
    public void Whoever_dyes_the_hand_sees_its_palm()
    {
        OpenTable(ZVPlayer.P1);
        Press(Key.Digit3, 0.1);
        var hand = Theatre.table.arm.hand.sprite!;
        var picture = (Texture2D)hand.texture;
        // The picture holds numbers of colours. Those from 7 to 10 belong to the palm.
        var palm = 0;
        // The number of a colour is its red channel times 255, so a red of 8/255 is colour 8. Only
        // the part of the texture that belongs to the sprite is searched.
        for (var y = hand.y; y < hand.y + hand.height; y++)
        for (var x = hand.x; x < hand.x + hand.width; x++)
            if (MathF.Round(picture.GetPixel(x, y).r * 255) is >= 7 and <= 10)
                palm++;
        Assert.True(palm > 20);
    }

    [Fact]
    public void Keys_paint_and_choose_and_discard()
    {
        OpenTable(ZVPlayer.P1);
        var before = Persistence.p1Skin.sleeveColor;
        Press(Key.Digit4, 0.1);
        Assert.Equal(ToolPreset.Sleeve, Theatre.toolPreset);
        // Space acts as a press at the pointer, so the pointer has to be on the button first. The
        // colour goes to the sleeve because Digit4 chose that tool.
        PointAt(Theatre.table.ColorButton(5));
        Press(Key.Space, 0.1);
        Assert.Equal(5, Theatre.sleeveColor);
        Press(Key.Digit1, 0.1);
        PointAt(Theatre.table.arm.sleeve);
        // Space keeps the brush down while Right moves the pointer, which makes a line and not a
        // dot.
        InputFeed.KeyDown(Key.Space);
        InputFeed.KeyDown(Key.Right);
        Wait(0.3);
        InputFeed.KeyUp(Key.Space);
        InputFeed.KeyUp(Key.Right);
        Wait(0.1);
        Assert.True(CountInk() > 20);
        Press(Key.Z, 0.1);
        // One step takes back the whole line, however many frames it took.
        Assert.Equal(0, CountInk());
        Press(Key.Escape, 1.5);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
        // Leaving with Escape discards the dyed sleeve as well, not just the paint.
        Assert.Equal(before, Persistence.p1Skin.sleeveColor);
    }

    [Fact]
    public void Hidden_keys_put_a_flag_on_the_sleeve_and_a_step_back_takes_it_off()
    {
        OpenTable(ZVPlayer.P1);
        foreach (var series in (Key[][])[scnSleevePaint.TransCheatCode, scnSleevePaint.NbCheatCode])
        {
            foreach (var key in series)
                Press(key, 0.05);
            // More than 10,000 changed pixels can only come from a picture that fills much of the
            // sleeve, not from a dot or a line.
            Assert.True(CountInk() > 10_000);
            Press(Key.Z, 0.1);
            // The canvas has to be empty again before the second series, or its count would
            // include the first flag.
            Assert.Equal(0, CountInk());
        }
    }

    [Fact]
    public void A_drawing_that_was_left_by_mistake_comes_back_with_the_first_step_back()
    {
        OpenTable(ZVPlayer.P1);
        PointAt(Theatre.table.arm.sleeve);
        Press(Key.Space, 0.1);
        // Kept to compare with the count after the return, which must restore the same amount of
        // paint.
        var painted = CountInk();
        Assert.True(painted > 0);
        // Closing the window asks once.
        App.Quit();
        Assert.False(App.isQuitting);
        Assert.Equal(ZVString.Get("sleevePaint.unsaved"), Theatre.table.message.text);
        Press(Key.Escape, 1.5);
        // Going to the main menu here keeps OpenTable from calling Start, so the abandoned drawing
        // is looked for within the same run.
        scnBase.GoToMainMenu();
        Wait(0.1);
        OpenTable(ZVPlayer.P1);
        Assert.Equal(0, CountInk());
        Assert.Equal(ZVString.Get("sleevePaint.abandoned"), Theatre.table.message.text);
        Press(Key.Z, 0.1);
        Assert.Equal(painted, CountInk());
    }

    [Fact]
    public void A_stick_draws_a_line()
    {
        OpenTable(ZVPlayer.P1);
        var pad = InputFeed.ConnectPad("Pad", family: PadFamily.Xbox);
        PointAt(Theatre.table.arm.sleeve);
        InputFeed.PadDown(pad, PadButton.South);
        InputFeed.MoveAxis(pad, PadAxis.LeftX, 1);
        Wait(0.5);
        // The stick comes to rest before the button is released, so the stroke ends where the
        // pointer stopped.
        InputFeed.MoveAxis(pad, PadAxis.LeftX, 0);
        InputFeed.PadUp(pad, PadButton.South);
        Wait(0.1);
        Assert.True(CountInk() > 20);
    }

    [Fact]
    public void A_hex_number_becomes_a_colour_and_letters_do_nothing_else()
    {
        OpenTable(ZVPlayer.P1);
        var field = Theatre.table.colorInputField;
        Click(field);
        Assert.True(EventSystem.isTyping);
        // These letters are no hex digits, so the colour must stay as it was. Z is also the key
        // for a step back, which must not act while someone types.
        field.text = "zzzzzz";
        Press(Key.Z, 0.1);
        Assert.Equal(ZVConstants.data.brushColors[0], Color.Rgb(0x2A1240));
        field.text = "12ab34";
        Wait(0.1);
        Assert.Equal(Color.Rgb(0x12AB34), ZVConstants.data.brushColors[0]);
        Press(Key.Escape, 0.2);
        // The first Escape only closes the field; the scene stays.
        Assert.Equal((GC.SceneSleevePaint, false), (SceneName, EventSystem.isTyping));
        // Without a mouse, a press opens the field.
        Press(Key.Space, 0.1);
        Assert.True(EventSystem.isTyping);
        Press(Key.Return, 0.1);
        Assert.False(EventSystem.isTyping);
    }

    [Fact]
    public void A_sleeve_that_cannot_be_saved_stays_on_the_table()
    {
        OpenTable(ZVPlayer.P1);
        // Nobody can write a file where a folder is.
        var file = ArmSkin.GetDrawingPath(ZVPlayer.P1, -1);
        File.Delete(file);
        // The old file must be gone before a folder can take its name. The inner folder keeps the
        // outer one from being empty, so it can't be removed by a plain deletion either.
        Directory.CreateDirectory(Path.Combine(file, "full"));
        Theatre.Done();
        Wait(2);
        Assert.Equal(GC.SceneSleevePaint, SceneName);
        Assert.Equal(ZVString.Get("sleevePaint.notSaved"), Theatre.table.message.text);
        Directory.Delete(file, recursive: true);
        // The same table is used again: a failed attempt must leave it able to save.
        Theatre.Done();
        Wait(2);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
        Assert.True(File.Exists(file));
    }

    private void OpenTable(ZVPlayer player)
    {
        // A game that already shows the main menu goes on as it is, which keeps what earlier steps
        // of a test left in memory.
        if (SceneName != GC.SceneMainMenu)
            Start(GC.SceneMainMenu);
        Persistence.currentSlotIndex = Slot;
        scnBase.GoToSleevePaint();
        Wait(1.2);
        if (player == ZVPlayer.P2)
            Press(Key.Down, 0.1);
        Press(Key.KeypadEnter, 3);
        // Input is blocked until the table is ready, and presses sent before that would be lost.
        Assert.Equal((player, false), (Theatre.currentPlayer, Theatre.inputBlocked));
    }

    private void PaintAndSave(ZVPlayer player, int color)
    {
        scnBase.GoToMainMenu();
        Wait(0.1);
        OpenTable(player);
        PointAt(Theatre.table.ColorButton(color));
        Press(Key.Space, 0.1);
        // The pixel 100, 2 of the drawing, whichever way the arm points
        var sleeve = Theatre.table.arm.sleeve.rectTransform;
        var rect = sleeve.rect;
        // Aims at the middle of the pixel, hence the added halves. Rows count from the top while
        // the rectangle's y grows upwards, so row 2 lies 2.5 rows below the upper edge.
        var point = new Vector2(100.5f / SleeveCanvas.Width * rect.width, rect.height - 2.5f / SleeveCanvas.Height * rect.height);
        InputFeed.MouseMove(sleeve.LocalToScreen(rect.position + point));
        // Each change of the mouse gets a frame of its own, so that the game sees move, press and
        // release one after the other.
        Game.Frame();
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
        Theatre.Done();
        Wait(2);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
    }

    private void PointAt(Component element)
    {
        var place = (RectTransform)element.transform;
        // Aims 20 units from the left edge at half the height, or at the middle of an element
        // narrower than 40: a width of 30 gives 15.
        InputFeed.MouseMove(place.LocalToScreen(place.rect.position + new Vector2(MathF.Min(20, place.width / 2), place.height / 2)));
        Game.Frames(2);
    }

    /// <summary>
    /// Works for the first player only, as it compares with that player's saved drawing. Saving
    /// moves the baseline, so the count falls to 0 then.
    /// </summary>
    private static int CountInk()
    {
        var count = 0;
        var before = Persistence.p1Skin.drawing!;
        for (var y = 0; y < SleeveCanvas.Height; y++)
        for (var x = 0; x < SleeveCanvas.Width - 1; x++)
            count += Theatre.canvas.texture.GetPixel(x, y) == before.GetPixel(x, y) ? 0 : 1;
        return count;
    }

    /// <summary>
    /// Reads the texture from the arm's material, so it shows what is drawn in the level and not
    /// merely what the skin holds.
    /// </summary>
    private static Texture2D DrawingOf(ZVArm arm) => (Texture2D)arm.drawing.material!.GetTexture("_Drawing")!;

    /// <summary>Whoever closes the window twice was told that the paint would be gone.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void Wet_paint_is_kept_when_the_computer_is_shut_down(bool bySystem, bool isKept)
    {
        OpenTable(ZVPlayer.P1);
        var file = ArmSkin.GetDrawingPath(ZVPlayer.P1, Slot);
        // ReadAllBytes throws for a missing file, so the drawing must be on disk by the time the
        // table is open.
        var before = File.ReadAllBytes(file);
        PointAt(Theatre.table.arm.sleeve);
        Press(Key.Space, 0.1);
        Assert.True(CountInk() > 0);
        App.Quit();
        Assert.False(App.isQuitting);
        // The first call was refused and showed the question. This one goes through either way,
        // and only the flag decides whether the paint is written.
        App.Quit(bySystem);
        Assert.True(App.isQuitting);
        Start(GC.SceneMainMenu);
        // A changed file means that the paint was kept. It is read after the next start, so a
        // start that threw the paint away would be noticed too.
        Assert.Equal(isKept, !File.ReadAllBytes(file).SequenceEqual(before));
    }
}
