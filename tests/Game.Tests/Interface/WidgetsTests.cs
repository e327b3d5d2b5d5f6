/*
 * Checks buttons, toggles, sliders, lists, scroll views, draggable lines and a popup by feeding
 * input to the page and reading the widgets afterwards. xUnit creates the class anew for each
 * test, so the changes a test makes to its page don't reach the next one. Button actions are read
 * from page.Happened, and value changes from listeners that the tests attach. Numbers such as 50,
 * 1 or "Racing" rest on the start values and sizes set in scnWidgets.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests;

/// <summary>Uses every widget like a player, by pointer, wheel and keys.</summary>
public class WidgetsTests : WidgetsPlay
{
    [Fact]
    public void Buttons_are_clicked_unless_they_are_off()
    {
        // Collects the sprite names at rest, under the pointer and while pressed. A set drops
        // duplicates, so a count of 3 means that all three looks differ.
        var looks = new HashSet<string?>();
        var image = (Image)page.Done.targetGraphic!;
        looks.Add(image.sprite?.name);
        Point(page.Done.rectTransform);
        looks.Add(image.sprite?.name);
        InputFeed.MouseDown(0);
        game.Frame();
        looks.Add(image.sprite?.name);
        InputFeed.MouseUp(0);
        game.Frame();
        Assert.Equal(["done"], page.Happened);
        Assert.Equal(3, looks.Count);

        // The disabled button gets an action only here, so that a click that came through would
        // show up in Happened.
        page.Off.onClick = () => page.Happened.Add("off");
        Click(page.Off);
        // Button 1 must do nothing. The second "done" comes from the call of Click() in the next
        // line.
        Click(page.Done, 1);
        page.Done.Click();
        Assert.Equal(["done", "done"], page.Happened);
        // A group that isn't interactable turns off the buttons below it too, though Done itself
        // is still on: the count stays at 2.
        page.Canvas.gameObject.AddComponent<CanvasGroup>(g => g.interactable = false);
        Click(page.Done);
        Assert.Equal(2, page.Happened.Count);
    }

    [Fact]
    public void A_toggle_has_its_new_state_before_others_hear_of_the_click()
    {
        // Metronome starts on. The listener sits on the same object and is added after the toggle,
        // so it would see true if the toggle changed only after the others were told.
        bool? seen = null;
        page.Metronome.gameObject.AddComponent<Listener>(l => l.Clicked = () => seen = page.Metronome.isOn);
        Click(page.Metronome);
        Assert.Equal((false, false), (page.Metronome.isOn, seen));
    }

    private sealed class Listener : Component, IPointerClick
    {
        public Action Clicked = null!;

        public void OnPointerClick(PointerEvent e) => Clicked();
    }

    [Fact]
    public void Of_a_group_one_is_on()
    {
        var heard = new List<string>();
        foreach (var t in page.Borders.toggles)
            t.onValueChanged = on => heard.Add($"{t.name} {on}");
        // Find ignores case: the toggle is named "Glow". The old choice reports that it is off
        // before the new one reports that it is on.
        Click(page.Borders.Find("GLOW")!);
        Assert.Equal("None False, Glow True", string.Join(", ", heard));
        // While allowAllOff is false, a click on the active toggle leaves it on. SetAllOff clears
        // the group all the same.
        Click(page.Borders.Find("glow")!);
        Assert.Equal("Glow", page.Borders.ActiveToggle?.name);
        page.Borders.SetAllOff();
        Assert.Null(page.Borders.ActiveToggle);
        page.Borders.allowAllOff = true;
        Click(page.Borders.Find("none")!);
        // A double click chooses, and doesn't take the choice back.
        Click(page.Borders.Find("none")!);
        Assert.NotNull(page.Borders.ActiveToggle);
        // The wait separates the next click from the double click, so it counts as a single one
        // and turns the toggle off.
        game.Frames(40);
        Click(page.Borders.Find("none")!);
        Assert.Null(page.Borders.ActiveToggle);
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_the_arrows()
    {
        var heard = new List<float>();
        page.Music.onValueChanged = heard.Add;
        var track = (RectTransform)page.Music.handle!.parent!;
        // The press at the middle of the track gives 50 of 0 to 100, the first value heard. The
        // end lies at twice the width and far above the track: the slider still follows, and stops
        // at 100.
        Drag(track, new Vector2(.5f, .5f), track, new Vector2(2, 5));
        Assert.Equal((100f, 50f), (page.Music.value, heard[0]));
        // The slider has whole numbers, and an arrow key moves it by 1.
        Press(Key.Left);
        Assert.Equal(99, page.Music.value);
        // SetSilently keeps to the range as well, so 1000 becomes 100, but the last value heard is
        // still the 99 of the arrow key.
        page.Music.SetSilently(1000);
        Assert.Equal((100f, 99f), (page.Music.value, heard[^1]));
    }

    [Fact]
    public void A_drop_down_list_opens_chooses_and_closes()
    {
        var heard = new List<int>();
        page.Difficulty.onValueChanged = heard.Add;
        Click(page.Difficulty);
        Assert.Equal(3, page.Difficulty.itemBackgrounds.Count);
        Click(page.Difficulty.itemBackgrounds[2]);
        Assert.Equal((false, "Racing"), (page.Difficulty.isOpen, page.Difficulty.captionText!.text));
        Click(page.Difficulty);
        // Choosing the entry that is already chosen isn't reported, nor is SetSilently. Only the
        // first choice of 2 and the assignment of 0 are heard.
        Click(page.Difficulty.itemBackgrounds[2]);
        page.Difficulty.SetSilently(1);
        page.Difficulty.value = 0;
        Assert.Equal([2, 0], heard);
        Click(page.Difficulty);
        // The click outside closes the list and is used up by that: Done doesn't get it, so
        // Happened stays empty.
        Click(page.Done);
        Assert.Equal((false, 0), (page.Difficulty.isOpen, page.Happened.Count));
    }

    [Fact]
    public void An_open_list_hangs_on_its_box_before_a_camera_too_and_stays_selected()
    {
        var camera = new GameObject("Camera").AddComponent<Camera>();
        // A camera away from the origin makes a wrong conversion between world and screen show up
        // in the distance measured below.
        camera.transform.localPosition = new Vector3(3176, 99, -200);
        page.Canvas.mode = CanvasMode.Camera;
        page.Canvas.camera = camera;
        page.Difficulty.AddOptions(["Wild", "Mad"]);
        Click(page.Difficulty);
        var frame = (RectTransform)GameObject.Find("Difficulty list")!.transform.Find("List")!;
        var box = page.Difficulty.rectTransform;
        // Goes from the lower left corner of the box to the upper left corner of the list, in
        // screen pixels. Zero means that the list hangs right below the box. The five entries make
        // it 65 units high.
        var way = frame.LocalToScreen(new Vector2(frame.rect.xMin, frame.rect.yMax)) - box.LocalToScreen(box.rect.position);
        Assert.Equal((0f, 0f, 65f), (MathF.Round(way.X), MathF.Round(way.Y), frame.height));
        // A press between the entries doesn't close the list or end the selection.
        Point(frame, 0, .5f);
        InputFeed.MouseDown(0);
        game.Frame();
        Assert.Equal((true, page.Difficulty.gameObject), (page.Difficulty.isOpen, EventSystem.selected));
        // A change of the canvas scale, which was 2, closes an open list.
        page.Canvas.scaleFactor = 1;
        game.Frame();
        Assert.False(page.Difficulty.isOpen);
    }

    [Fact]
    public void Seventy_entries_are_scrolled_to_the_chosen_one()
    {
        // Entries run from 0 to 73. Entry 61 can be hit only if the list opens scrolled to about
        // 60; at the top it would be out of view and the click would miss it.
        page.Difficulty.SetOptions(Enumerable.Range(0, 74).Select(i => $"Option {i}"));
        page.Difficulty.value = 60;
        Click(page.Difficulty);
        Click(page.Difficulty.itemBackgrounds[61]);
        Assert.Equal(61, page.Difficulty.value);
    }

    [Fact]
    public void A_list_scrolls_by_wheel_bar_and_code()
    {
        Point((RectTransform)page.List.transform, .3f);
        // Two notches down scroll 48 units, so one notch is 24.
        InputFeed.Wheel(new Vector2(0, -2));
        game.Frame();
        Assert.Equal(48, page.List.Offset.Y);
        var bar = page.List.verticalBar!.rectTransform;
        // The bar is pulled far past its lower end, and the position stops at 0, which is the
        // bottom. 1 is the top, where the offset is 0.
        Drag(bar, new Vector2(.5f, .8f), bar, new Vector2(.5f, -3));
        Assert.Equal(0, page.List.verticalNormalizedPosition);
        page.List.verticalNormalizedPosition = 1;
        Assert.Equal((0f, 1f), (page.List.Offset.Y, page.List.verticalBar.value));
        page.List.ScrollTo((RectTransform)page.List.content.GetChild(29));
        game.Frame();
        Assert.True(page.List.verticalNormalizedPosition < .01f);
        // Three rows are left and fit the view, so the offset goes back to 0 and the bar hides.
        // The frames give the layout time to shrink the content.
        for (var i = 3; i < 30; i++)
            page.List.content.GetChild(i).gameObject.SetActive(false);
        game.Frames(2);
        Assert.Equal((0f, false), (page.List.Offset.Y, bar.gameObject.activeSelf));
        // An element that was just added counts too.
        for (var i = 0; i < 30; i++)
            UI.Label(page.List.content, "new");
        // Set before a frame has laid out the new labels. The view must still be at the bottom
        // after the layout has grown.
        page.List.verticalNormalizedPosition = 0;
        game.Frames(2);
        Assert.Equal(0, page.List.verticalNormalizedPosition);
    }

    [Fact]
    public void A_list_is_thrown_only_by_a_hand_that_moves()
    {
        // Drags the list upwards from a tenth to seven tenths of its height, holds still for the
        // given number of frames and lets go. The result is how far the list moves on after the
        // release.
        float Throw(int rest)
        {
            page.List.verticalNormalizedPosition = 1;
            Point((RectTransform)page.List.transform, .3f, .1f);
            InputFeed.MouseDown(0);
            game.Frame();
            for (var i = 2; i < 8; i++)
                Point((RectTransform)page.List.transform, .3f, i * .1f);
            game.Frames(rest);
            var at = page.List.Offset.Y;
            InputFeed.MouseUp(0);
            game.Frames(30);
            return page.List.Offset.Y - at;
        }
        // Released in motion, the list glides on. After 30 frames of rest the speed is gone, and
        // it stays exactly where it is.
        Assert.True(Throw(0) > 20);
        Assert.Equal(0, Throw(30));
    }

    /// <summary>A view like that of a timeline: the wheel scrolls the time, and the lines with Shift.</summary>
    private sealed class LinesView : ScrollView
    {
        /// <summary>
        /// Must be set before the wheel is used without Shift, since OnWheel passes the event on to
        /// it.
        /// </summary>
        public ScrollView TimeView = null!;

        public override void OnWheel(PointerEvent e)
        {
            if (Input.GetKey(Key.LeftShift))
                base.OnWheel(e);
            else
                TimeView.OnWheel(e);
        }
    }

    [Fact]
    public void Two_views_share_a_wheel()
    {
        var time = UI.ScrollView(page.Canvas.transform, "Time", bar: false);
        time.horizontal = true;
        time.vertical = false;
        ((RectTransform)time.transform).Put(TextAnchor.MiddleCenter, 0, 0, 100, 50);
        time.content.SetSize(1000, 50);
        // The lines lie inside the content of the time view and fill it, so the pointer is over
        // both, and LinesView decides which one scrolls.
        var lines = UI.ScrollView<LinesView>(time.content, "Lines", bar: false);
        ((RectTransform)lines.transform).Fill();
        lines.content.SetSize(height: 200);
        lines.TimeView = time;
        Point((RectTransform)time.transform);
        // The time view scrolls only sideways, so a vertical notch moves it by 24 along X.
        InputFeed.Wheel(new Vector2(0, -1));
        game.Frame();
        Assert.Equal((24f, 0f), (time.Offset.X, lines.Offset.Y));
        InputFeed.KeyDown(Key.LeftShift);
        InputFeed.Wheel(new Vector2(0, -1));
        game.Frame();
        Assert.Equal((24f, 24f), (time.Offset.X, lines.Offset.Y));

        // A scroll bar can be added later, and have other listeners.
        var heard = 0f;
        time.horizontalBar = UI.Scrollbar(page.Canvas.transform, "Bar", vertical: false);
        time.horizontalBar.onValueChanged = v => heard = v;
        // Content of 1000 in a view of 100 leaves 900 to scroll, and half of that is 450. The
        // listener is assigned after the bar was attached and doesn't cut off the view.
        time.horizontalBar.value = .5f;
        Assert.Equal((450f, .5f), (time.Offset.X, heard));
        var before = time.horizontalBar;
        // A bar that was taken away no longer moves the view, so the offset stays at 450.
        time.horizontalBar = null;
        before.value = 0;
        Assert.Equal(450, time.Offset.X);
    }

    [Fact]
    public void Lines_are_put_in_order_by_dragging()
    {
        var told = 0;
        page.Rooms.onReordered = () => told++;
        var (first, third) = (page.Rooms.items[0], page.Rooms.items[2]);
        // Room 1 is dropped on the place of Room 3, at index 2. Lines are 12 high, so it settles
        // at -24, and the new order is told once.
        Drag(first, new Vector2(.5f, .5f), third, new Vector2(.5f, .5f));
        game.Frames(10);
        Assert.Equal("Room 2, Room 3, Room 1, Room 4", string.Join(", ", page.Rooms.items.Select(r => r.name)));
        Assert.Equal((1, -24f, 0f), (told, first.anchoredY, page.Rooms.items[0].anchoredY));

        // A line that is destroyed during a drag leaves no gap. A list that is hidden during a drag keeps its order.
        void Grab(int index)
        {
            Point(page.Rooms.items[index]);
            InputFeed.MouseDown(0);
            game.Frame();
            // Moves the line below its own place without letting go, so that the caller can
            // interrupt the drag.
            Point(page.Rooms.items[index], .5f, -1);
        }
        var gone = page.Rooms.items[0];
        Grab(0);
        gone.gameObject.Destroy();
        InputFeed.MouseUp(0);
        game.Frames(10);
        Grab(1);
        page.Rooms.gameObject.SetActive(false);
        // Read without another frame, so hiding the list must put the lines in place at once. The
        // first position is a negative zero, which .NET writes as "-0".
        Assert.Equal("Room 3 -0, Room 1 -12, Room 4 -24", string.Join(", ", page.Rooms.items.Select(r => $"{r.name} {r.anchoredY}")));
    }

    [Fact]
    public void A_popup_covers_all_and_closes_by_its_shade()
    {
        page.Popup.Show();
        game.Frames(30);
        // Done lies under the shade, so the click closes the popup and doesn't press the button.
        Click(page.Done);
        Assert.Equal((false, 0), (page.Popup.isOpen, page.Happened.Count));
        game.Frames(30);
        page.Popup.Show();
        // With a shadeAction a click on the shade runs it instead of closing: the popup stays
        // open, and "Yes" can be clicked afterwards.
        page.Popup.shadeAction = () => page.Happened.Add("shade");
        Click(page.Done);
        game.Frames(30);
        Click(page.Popup.panel!.Find("Yes")!);
        game.Frames(30);
        Assert.Equal(["shade", "yes"], page.Happened);
        // The object is turned off once the popup has finished hiding.
        Assert.False(page.Popup.gameObject.activeSelf);
    }
}
