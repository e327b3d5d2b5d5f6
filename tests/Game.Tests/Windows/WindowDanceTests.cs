/*
 * Checks how level events move, resize, name, order and fill the game's windows, by playing small
 * levels and reading the dancers of the scene's windowChoreographer. Most tests write their events
 * as JSON text with Dance and Event, hand it to Play, which wraps it in a song and a row and
 * begins the level, and then let time pass with RunTo. An event in bar n takes effect at (n - 1) *
 * Bar seconds, so the checks are placed around those times. Places are in desktop pixels, counted
 * from the lower left corner.
 */
using System.Numerics;
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Windows;

/// <summary>Levels whose windows dance on the desktop that the game draws. A beat lasts half a second, a bar eight beats.</summary>
public class WindowDanceTests
{
    /// <summary>
    /// Seconds in a bar: at 120 beats a minute a beat takes 0.5, and eight of them 4.
    /// </summary>
    private const double Bar = 4;
    /// <summary>
    /// Tolerance in pixels, as windows stand on whole pixels while the places asked for may be
    /// fractions.
    /// </summary>
    private const int Near = 2;

    private static Play Play(string events, params string[] settings) => Play(events, pictures: false, settings);

    /// <summary>
    /// The events are put between the song and the last event, and Song and Four bring the commas
    /// around them, so the text passed in must have none at its ends. The event in bar 40 comes at
    /// 156 seconds, far later than the tests play, so it adds windows without renaming one during a
    /// check.
    /// </summary>
    private static Play Play(string events, bool pictures, params string[] settings)
    {
        const string Song = "{ \"bar\": 1, \"type\": \"PlaySong\", \"song\": { \"filename\": \"None\" }, \"bpm\": 120 }, ";
        const string Row =
            "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }";
        // The last one makes four windows.
        const string Four = ", { \"bar\": 40, \"type\": \"RenameWindow\", \"y\": 3 }";
        return new Play(LevelTexts.Write(67, Song + events + Four, Row), pictures, settings: settings).Begin();
    }

    /// <summary>
    /// The members go into the object as they are, so they must be valid JSON pairs with commas
    /// between them and none at the end. The window is the event's "y", counted from 0.
    /// </summary>
    private static string Dance(int bar, string members, int window = 0) =>
        $"{{ \"bar\": {bar}, \"beat\": 1, \"type\": \"NewWindowDance\", \"tab\": \"Windows\", \"y\": {window}, {members} }}";

    private static string Event(int bar, string type, string members, int window = 0) =>
        $"{{ \"bar\": {bar}, \"beat\": 1, \"type\": \"{type}\", \"tab\": \"Windows\", \"y\": {window}, {members} }}";

    private static WindowChoreographer Windows(Play play) => play.Scene.windowChoreographer!;

    /// <summary>The lower left corner of a window's view, and its upper right one.</summary>
    private static (Vector2 From, Vector2 To) View(Play play, int window = 0)
    {
        // The explicit Vector2 types turn whole pixels into floats, so that halving an odd size
        // keeps its half.
        var shown = Windows(play).dancers[window].window;
        Vector2 size = shown.GetViewSize();
        Vector2 middle = shown.GetCenter();
        return (middle - size / 2, middle + size / 2);
    }

    /// <summary>
    /// With the default reference, 25 puts the middle of the window at a quarter of the stage. With
    /// "Edge", 0 and 100 put the window's own left and upper edges on those of the stage. A null
    /// keeps the coordinate, so the second move must change nothing.
    /// </summary>
    [Fact]
    public void A_window_goes_to_its_place_or_against_an_edge_and_stays_there_without_one()
    {
        using var play = Play(
            $"""
            {Dance(2, "\"preset\": \"Move\", \"position\": [25, 50], \"easingDuration\": 1")},
            {Dance(3, "\"preset\": \"Move\", \"position\": [null, null], \"easingDuration\": 1")},
            {Dance(4, "\"preset\": \"Move\", \"reference\": \"Edge\", \"position\": [0, 100], \"easingDuration\": 1")}
            """
        );
        var stage = Windows(play).WindowDanceResolution;
        play.RunTo(Bar + 1);
        Assert.InRange(Windows(play).dancers[0].window.GetCenter().x, stage.x / 4 - Near, stage.x / 4 + Near);
        play.RunTo(2 * Bar + 1);
        Assert.InRange(Windows(play).dancers[0].window.GetCenter().x, stage.x / 4 - Near, stage.x / 4 + Near);
        play.RunTo(3 * Bar + 1);
        var (from, to) = View(play);
        Assert.InRange(from.X, -Near, Near);
        Assert.InRange(to.Y, stage.y - Near, stage.y + Near);
    }

    [Fact]
    public void A_place_on_the_desktop_is_one_in_the_window_that_is_seen_there()
    {
        using var play = Play(Dance(2, "\"preset\": \"Move\", \"position\": [25, 50], \"easingDuration\": 1"));
        play.RunTo(Bar + 1);
        var windows = (VirtualWindowChoreographer)Windows(play);
        Vector2 stage = windows.WindowDanceResolution;
        var (from, to) = View(play);
        // Shares run from 0 to 1 across the window. The last one, 1.5, lies outside it and must be
        // converted the same way. Each point is worked out by hand from the view and then sent
        // through both conversions, so that they are checked separately and not just against each
        // other.
        foreach (var share in (Vector2[])[new(0.5f), new(0.1f, 0.9f), new(1.5f, 0.5f)])
        {
            var seen = (from + share * (to - from)) / stage;
            Assert.InRange(Vector2.Distance(share, windows.ShareInWindow(seen)), 0, 0.03f);
            Assert.InRange(Vector2.Distance(seen, windows.ShareOnDesktop(share, seen)), 0, 0.03f);
        }
    }

    [Fact]
    public void A_dance_that_is_kept_goes_on_without_a_jump_and_at_its_speed()
    {
        const string Circle = "\"preset\": \"Ellipse\", \"useCircle\": true, \"amplitude\": 20, \"easingDuration\": 0, ";
        using var play = Play(
            Dance(2, Circle + "\"samePresetBehavior\": \"Reset\", \"speed\": 5")
                + ", "
                + Dance(3, Circle + "\"samePresetBehavior\": \"Keep\", \"speed\": 50")
        );
        // The two moments lie 0.06 seconds apart on either side of the second event. A dance that
        // started again would show as a jump between them.
        play.RunTo(2 * Bar - 0.01);
        var dancer = Windows(play).dancers[0];
        var before = dancer.window.GetCenter();
        play.RunTo(2 * Bar + 0.05);
        // The speed is kept in turns a second: 0.05 / 0.5 = 0.1. Had the second event's 50 been
        // taken over, it would be 1.
        Assert.InRange(Vector2.Distance(before, dancer.window.GetCenter()), 0, 10);
        // 5 % of a turn in half a second
        Assert.Equal(0.1f, dancer.currentPresetInfo.speed, 0.0001f);
    }

    /// <summary>An event that keeps the dance doesn't name its eases again.</summary>
    [Fact]
    public void A_dance_that_is_kept_keeps_its_character()
    {
        const string Sway = "\"preset\": \"Sway\", \"position\": [50, 50], \"amplitude\": 40, \"easingDuration\": 0, ";
        const string Steep = "\"samePresetBehavior\": \"Reset\", \"frequency\": 0.2, \"subEase\": \"InCubic\", \"easeType\": \"Mirror\"";
        // The second event leaves out frequency, subEase and easeType. If their defaults replaced
        // the values of the first, the window would be at another point of its swing right after
        // the event.
        using var play = Play(Dance(2, Sway + Steep) + ", " + Dance(3, Sway + "\"samePresetBehavior\": \"Keep\""));
        play.RunTo(2 * Bar - 0.01);
        var window = Windows(play).dancers[0].window;
        var before = window.GetCenter();
        play.RunTo(2 * Bar + 0.05);
        Assert.InRange(Vector2.Distance(before, window.GetCenter()), 0, 10);
    }

    /// <summary>
    /// The sway takes the place reached by the first move, (25, 40), as its own, and the last move
    /// takes it over from the sway, not from where the swing happens to be. The window therefore
    /// ends at (25, 40) again. With a jump, the events passed over have to add up to the same
    /// place.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_dance_without_a_place_begins_where_the_window_is(bool songJumps)
    {
        using var play = Play(
            $"""
            {Dance(2, "\"preset\": \"Move\", \"position\": [25, 40], \"easingDuration\": 1")},
            {Dance(3, "\"preset\": \"Sway\", \"position\": [null, null], \"easingDuration\": 1")},
            {Dance(4, "\"preset\": \"Move\", \"position\": [null, null], \"easingDuration\": 1")}
            """
        );
        if (songJumps)
            play.Clock.ScrubToBarNumNoCoroutine(5);
        // Both ways lead to a second into bar 5: the jump gets there at once, while playing takes
        // 4 * 4 + 1 = 17 seconds.
        play.RunTo(songJumps ? 1 : 4 * Bar + 1);
        Vector2 stage = Windows(play).WindowDanceResolution;
        Assert.InRange(Vector2.Distance(stage * new Vector2(0.25f, 0.4f), Windows(play).dancers[0].window.GetCenter()), 0, Near);
    }

    [Theory]
    [InlineData("LeftEdge")]
    [InlineData("RightEdge")]
    public void A_window_that_shrinks_to_nothing_and_grows_again_keeps_its_edge_in_place(string edge)
    {
        using var play = Play(
            $"""
            {Event(2, "WindowResize", $"\"scale\": [0, 1], \"pivotMode\": \"AnchorEdge\", \"anchorType\": \"{edge}\", \"duration\": 2")},
            {Event(3, "WindowResize", $"\"scale\": [1.5, 1], \"pivotMode\": \"AnchorEdge\", \"anchorType\": \"{edge}\", \"duration\": 2")}
            """
        );
        // The edge is measured just before the first resize, and the later places are compared
        // with this one, so that small shifts can't add up unseen.
        play.RunTo(Bar - 0.1);
        var place = Place();
        // Half a second after each event the resize is under way, and after two seconds it has run
        // its course. At Bar + 2 the width is 0 and both edges coincide, so the second resize
        // can't find the kept edge from the size alone.
        foreach (var time in (double[])[Bar + 0.5, Bar + 2, 2 * Bar + 0.5, 2 * Bar + 2])
        {
            play.RunTo(time);
            Assert.InRange(Place(), place - Near, place + Near);
        }
        Assert.Equal(1.5f, Windows(play).dancers[0].windowScale.X, 0.01f);

        float Place() => edge == "LeftEdge" ? View(play).From.X : View(play).To.X;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_window_against_the_edge_of_the_desktop_stays_there_when_it_is_resized_from_that_edge(bool songJumps)
    {
        // The anchor only names the upper edge. The left one stays because the place refers to the
        // edge: when the width halves, the middle has to move left by a quarter of the old width.
        using var play = Play(
            $"""
            {Dance(2, "\"preset\": \"Move\", \"reference\": \"Edge\", \"position\": [0, 100], \"easingDuration\": 1")},
            {Event(3, "WindowResize", "\"scale\": [0.5, 0.5], \"pivotMode\": \"AnchorEdge\", \"anchorType\": \"TopEdge\", \"duration\": 2")}
            """
        );
        if (songJumps)
            play.Clock.ScrubToBarNumNoCoroutine(4);
        foreach (var time in songJumps ? (double[])[1] : [Bar + 1, 2 * Bar + 0.5, 2 * Bar + 2])
        {
            play.RunTo(time);
            var (from, to) = View(play);
            Assert.InRange(from.X, -Near, Near);
            Assert.InRange(to.Y, Windows(play).WindowDanceResolution.y - Near, Windows(play).WindowDanceResolution.y + Near);
        }
        Assert.Equal(0.5f, Windows(play).dancers[0].windowScale.Y, 0.01f);
    }

    [Fact]
    public void Resized_windows_are_as_they_should_be()
    {
        using var play = Play(Event(2, "WindowResize", "\"scale\": [2, 0.5], \"duration\": 1"));
        play.RunTo(Bar + 2);
        // Window 1 gets no event and so gives the size at scale 1 to compare with.
        var usual = Windows(play).dancers[1].window.GetViewSize();
        Assert.Equal(new Int2(usual.x * 2, usual.y / 2), Windows(play).dancers[0].window.GetViewSize());
        Assert.All(Windows(play).dancers, static dancer => Assert.True(dancer.window.Validate()));
    }

    /// <summary>
    /// The resize runs once, with duration 0, but its "{f0}" is worked out again later: after f0
    /// changes, the scale follows without another event. The braces stand in an ordinary string and
    /// so reach the level unchanged. Unequal middles show that the sway isn't stopped by the
    /// repeated resizing.
    /// </summary>
    [Fact]
    public void A_window_follows_a_formula_while_its_conditions_hold_and_dances_on()
    {
        const string Sway = "\"preset\": \"Sway\", \"position\": [50, 50], \"amplitude\": 40, \"frequency\": 0.25, \"easingDuration\": 0";
        using var play = Play(
            $"""
            {Dance(1, Sway)},
            {Event(2, "WindowResize", "\"if\": \"~pd8\", \"scale\": [1, \"{f0}\"], \"pivot\": [50, 0], \"duration\": 0")}
            """
        );
        var level = play.Scene.currentLevel;
        var dancer = Windows(play).dancers[0];
        // The formula needs a value before its event comes at Bar; 1 leaves the window at its
        // usual height.
        level.f0 = 1;
        play.RunTo(Bar + 0.5);
        foreach (var scale in (float[])[0.5f, 1.5f])
        {
            level.f0 = scale;
            var before = dancer.window.GetCenter();
            play.RunTo(play.Now + 0.5);
            Assert.Equal(new Vector2(1, scale), dancer.windowScale);
            Assert.NotEqual(before.x, dancer.window.GetCenter().x);
        }
    }

    /// <summary>
    /// The room's background is transparent and so is the window, so the red desktop has to show
    /// through both.
    /// </summary>
    [Fact]
    public void One_sees_the_desktop_through_a_window_in_its_frame()
    {
        using var play = Play(
            $"""
            {Dance(1, "\"preset\": \"Move\", \"position\": [50, 50]")}, {Event(1, "HideWindow", "\"show\": true, \"transparent\": true")},
            {Event(1, "DesktopColor", "\"endColor\": \"FF0000\", \"duration\": 0")},
            {Event(1, "SetBackgroundColor", "\"rooms\": [0], \"color\": \"00000000\"")}
            """,
            pictures: true
        );
        play.RunTo(2);
        var (from, to) = View(play);
        // Above the row, from edge to edge
        var y = Screen.height - (int)(from.Y + 0.9f * (to.Y - from.Y));
        // A pixel is four bytes, so after Chunk one row takes Screen.width entries. Starting one
        // pixel further in and taking two fewer leaves out the window's outermost columns.
        var seen = play.Picture.Chunk(4).Skip(y * Screen.width + (int)from.X + 1).Take((int)(to.X - from.X) - 2);
        Assert.DoesNotContain(seen, static pixel => pixel[0] < 100 || pixel[1] > 0);
    }

    /// <summary>The start of a level shows the windows, and hides the game's own one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_asks_for_a_calm_picture_before_the_level_starts_sees_it_in_the_one_window(bool calm)
    {
        // The level is made without the Play helper, since that begins at once and the setting has
        // to be made before the start. The choreographer is of the same type in both cases; only
        // whether it shows windows differs.
        var level = LevelTexts.Write(67, Event(1, "HideWindow", "\"show\": true", 1));
        using var play = new Play(level, pictures: true, settings: ZVStartup.RealWindows);
        Persistence.SetReducedFlash(calm);
        play.Frame();
        play.Begin().RunTo(1);
        Assert.IsType<RealWindowChoreographer>(Windows(play));
        Assert.Equal(!calm, Windows(play).showsWindows);
        Assert.Equal(!calm, play.Scene.windowDancing);
    }

    [Fact]
    public void Events_name_order_hide_and_fill_the_windows()
    {
        using var play = Play(
            $"""
            {Event(2, "HideWindow", "\"show\": true", 1)}, {Event(2, "HideWindow", "\"show\": true, \"frameless\": true", 2)},
            {Event(2, "HideWindow", "\"show\": false")},
            {Event(2, "RenameWindow", "\"action\": \"Set\", \"text\": \"One\"", 1)},
            {Event(3, "RenameWindow", "\"action\": \"Append\", \"text\": \" and two\"", 1)},
            {Event(4, "RenameWindow", "\"action\": \"Reset\"", 1)},
            {Event(2, "ReorderWindows", "\"order\": [2, 0, 1, 3]")}, {Event(2, "SetMainWindow", "\"duration\": 0", 1)},
            {Event(2, "SetWindowContent", "\"contentMode\": \"Room\", \"roomIndex\": 2", 2)},
            {Event(2, "DesktopColor", "\"endColor\": \"FF0000\", \"duration\": 1")}
            """
        );
        // Each check is a second after the events of its bar, so the title is read after Set and
        // Append, and then after Reset. Window 3 gets no event before bar 40 and stays hidden.
        // Only the main window, 1, draws the interface.
        play.RunTo(Bar + 1);
        var dancers = Windows(play).dancers;
        Assert.Equal([false, true, true, false], dancers.Select(static d => d.visible));
        Assert.Equal([false, true, false, false], dancers.Select(static d => d.window.shouldRenderUI));
        Assert.True(dancers[2].window.isFrameless);
        Assert.Equal(2, dancers[2].roomIndex);
        Assert.True(play.Scene.rooms[2].camera.enabled);
        Assert.Equal(Color.red, play.Scene.simulateWD!.background.color);
        var views = play.Scene.simulateWD.viewContainer;
        // Window 2, the first in the order, is the last child. Window 0 stands between 2 and 1 in
        // the order but is hidden.
        Assert.Equal("VirtualWindow2", views.GetChild(3).name);
        Assert.Equal("VirtualWindow1", views.GetChild(2).name);
        play.RunTo(2 * Bar + 1);
        Assert.Equal("One and two", dancers[1].window.title);
        play.RunTo(3 * Bar + 1);
        Assert.Equal("Zomvara", dancers[1].window.title);
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void Windows_show_the_zoom_without_end()
    {
        using var play = Play("");
        ZVBase.Vfx.infiniteZoom = true;
        play.RunTo(1);
        var zoom = ZVBase.Vfx.beatLegion!.newFrontCam;
        // Two cameras without a target would be equal too, so the target has to be there first.
        Assert.NotNull(zoom.target);
        Assert.Equal(ZVBase.Vfx.hudCamera.target, zoom.target);
    }

    [Fact]
    public void A_title_does_not_grow_for_ever()
    {
        using var play = Play("");
        var window = Windows(play).dancers[0].window;
        // 40,000 letters are appended, of which the title may hold no more than 1000.
        for (var i = 0; i < 10_000; i++)
            window.SetTitle("more", append: true);
        Assert.Equal(1000, window.title.Length);
    }

    /// <summary>The camera moves a unit where the window moves a pixel of the picture.</summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("room1.customPeekScale = 0.5", 0.5f)]
    public void A_room_follows_a_window_like_the_view_through_a_peephole(string line, float factor)
    {
        using var play = Play(Dance(3, "\"preset\": \"Move\", \"position\": [75, 50], \"easingDuration\": 1"));
        // The line sets the factor of rooms[0], which level code calls room1. Without it the
        // factor is 1.
        if (line != "")
            new CustomMethodCall(line, play.Scene.currentLevel).Run();
        // The camera shakes as the level begins.
        play.RunTo(Bar);
        var room = play.Scene.rooms[0];
        var (camera, window) = (room.camera.transform.position.X, Windows(play).dancers[0].window.GetCenter().x);
        room.peekWindowMode = true;
        play.RunTo(2 * Bar + 1);
        // The way is divided by the window scale to get from desktop pixels to those of the
        // picture. It must not be 0, or the camera would pass by standing still.
        var way = (float)(Windows(play).dancers[0].window.GetCenter().x - window) / Windows(play).GetWindowScaleForDancing();
        Assert.NotEqual(0, way);
        Assert.Equal(camera + factor * way, room.camera.transform.position.X, 0.01f);
        room.peekWindowMode = false;
        // Turning the mode off puts the camera back at once, without a frame in between.
        Assert.Equal(camera, room.camera.transform.position.X, 0.01f);
    }

    [Theory]
    [InlineData("the player loses")]
    [InlineData("the results are shown")]
    public void The_player_gets_the_one_picture_back_when(string what)
    {
        // While windows dance, the cameras draw into a target that the windows show. Without one
        // they draw to the screen again, so every camera has to lose its target, or its part of
        // the picture would be missing. The background colour set before must survive both
        // changes.
        using var play = Play(Dance(2, "\"preset\": \"Move\", \"position\": [25, 50]"));
        Vfx.BgColor(Color.red, scrVfxControl.TopCameraIndex);
        play.RunTo(Bar + 1);
        Assert.True(play.Scene.windowDancing);
        Assert.NotNull(Vfx.hudCamera.target);
        Assert.Equal(Color.red, Vfx.hudCamera.backgroundColor);
        if (what == "the player loses")
            play.Scene.FailLevel(null);
        else
            play.Scene.rankscreen.AdvanceGameover(isPlayer: false);
        play.Frame();
        Assert.False(play.Scene.windowDancing);
        Assert.False(play.Scene.simulateWD!.gameObject.activeInHierarchy);
        Assert.All((Camera[])[Vfx.hudCamera, .. play.Scene.uiCameras], static camera => Assert.Null(camera.target));
        Assert.Equal(Color.red, Vfx.hudCamera.backgroundColor);
    }

    [Fact]
    public void Windows_stand_still_while_the_game_is_paused()
    {
        // Wrap at a steady speed never comes to rest, so an unchanged view can only come from the
        // pause, and a changed one shows that the dance goes on afterwards.
        using var play = Play(Dance(2, "\"preset\": \"Wrap\", \"speed\": 20, \"easingDuration\": 0"));
        play.RunTo(Bar + 1);
        play.Scene.TogglePauseGame();
        var before = View(play);
        for (var i = 0; i < 30; i++)
            play.Frame();
        Assert.Equal(before, View(play));
        play.Scene.TogglePauseGame();
        play.RunTo(Bar + 2);
        Assert.NotEqual(before, View(play));
    }

    private static scrVfxControl Vfx => ZVBase.Vfx;
}
