/*
 * Checks which objects hear of the pointer, in what order, and which clicks are held back. The
 * fixture starts a game with one canvas, Add puts square images on its middle line, and the
 * component All writes each event it receives into the shared list told. Point moves the mouse and
 * runs a frame, while presses and releases wait in InputFeed until the next frame delivers them.
 * Told returns the events as one line and empties the list, so an assertion sees only what came
 * since the last call, and a bare call throws earlier events away.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class EventSystemTests : IDisposable
{
    /// <summary>
    /// Fields are set from top to bottom, so the game runs before the canvas is made. xUnit builds
    /// a new instance for each test, which gives each its own game and an empty list.
    /// </summary>
    private readonly Headless game = Headless.Empty();
    private readonly List<string> told = [];
    private readonly Canvas canvas = Canvas.Make("Canvas");

    public void Dispose() => game.Dispose();

    private sealed class All
        : Component,
            IPointerEnter,
            IPointerExit,
            IPointerDown,
            IPointerUp,
            IPointerClick,
            IBeginDrag,
            IDrag,
            IEndDrag,
            IWheel
    {
        /// <summary>
        /// Add fills this in while it attaches the component, so that all listeners of a test write
        /// to one list and their order can be compared.
        /// </summary>
        public List<string> Told = null!;

        /// <summary>
        /// The left button is 0 and isn't written, so a line reads "a down" for it and "a down1"
        /// for button 1.
        /// </summary>
        private void Tell(string what, PointerEvent e) => Told.Add($"{name} {what}{(e.button > 0 ? e.button : "")}");

        public void OnPointerEnter(PointerEvent e) => Tell("enter", e);

        public void OnPointerExit(PointerEvent e) => Tell("exit", e);

        public void OnPointerDown(PointerEvent e) => Tell("down", e);

        public void OnPointerUp(PointerEvent e) => Tell("up", e);

        public void OnPointerClick(PointerEvent e) => Tell("click", e);

        public void OnBeginDrag(PointerEvent e) => Tell("begin", e);

        public void OnDrag(PointerEvent e) => Tell("drag", e);

        public void OnEndDrag(PointerEvent e) => Tell("end", e);

        public void OnWheel(PointerEvent e) => Tell("wheel", e);
    }

    /// <summary>
    /// Squares are centred on the middle line: x = 50 and size 20 cover 40 to 60. Without a
    /// listener, an image can still be hit but writes nothing.
    /// </summary>
    private Image Add(string name, Transform parent, float x, float size, bool listens = true)
    {
        var image = Image.Make(parent, name);
        image.rectTransform.Put(TextAnchor.MiddleCenter, x, 0, size, size);
        if (listens)
            image.gameObject.AddComponent<All>(a => a.Told = told);
        return image;
    }

    /// <summary>
    /// 352, 198 is the middle of the window, so x means the same here as in Add.
    /// </summary>
    private void Point(float x)
    {
        InputFeed.MouseMove(new Vector2(352 + x, 198));
        game.Frame();
    }

    /// <summary>
    /// Switches the events off from inside an exit, while the ancestors are still waiting for
    /// theirs.
    /// </summary>
    private sealed class Leaver : Component, IPointerExit
    {
        public void OnPointerExit(PointerEvent e) => EventSystem.enabled = false;
    }

    [Fact]
    public void Who_is_left_may_switch_the_pointer_off()
    {
        var outer = Add("outer", canvas.transform, 0, 40);
        Add("inner", outer.transform, 0, 20).gameObject.AddComponent<Leaver>();
        Point(0);
        Told();
        Point(200);
        // Switching off sends exits as well, yet the outer image must hear of its own exactly
        // once.
        Assert.Equal("inner exit, outer exit", Told());
        Assert.Empty(game.Lines);
    }

    [Fact]
    public void What_a_click_makes_belongs_to_the_scene_that_was_clicked()
    {
        UI.Button(canvas.transform, "Go", () => new GameObject("made")).rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, 60, 20);
        Point(0);
        InputFeed.MouseDown(0);
        // Press and release arrive in one frame and still make a click.
        InputFeed.MouseUp(0);
        game.Frame();
        Assert.Equal(canvas.gameObject.scene, GameObject.Find("made")!.scene);
    }

    [Fact]
    public void Only_one_button_looks_chosen()
    {
        var a = UI.Button(canvas.transform, "A", () => { });
        var b = UI.Button(canvas.transform, "B", () => { });
        a.rectTransform.Put(TextAnchor.MiddleCenter, -50, 0, 60, 20);
        b.rectTransform.Put(TextAnchor.MiddleCenter, 50, 0, 60, 20);
        Point(-50);
        // Choosing b takes the highlight from a, although the pointer still rests there.
        b.Select();
        Assert.Equal((WidgetState.Normal, WidgetState.Selected), (a.state, b.state));
        // Moving by a single unit is enough to give the choice back to the button under the
        // pointer.
        Point(-49);
        Assert.Equal((WidgetState.Highlighted, WidgetState.Normal), (a.state, b.state));
        Assert.True(a.isSelected);
        // The pointer has left, but a stays selected and now shows it.
        Point(200);
        Assert.Equal((WidgetState.Selected, WidgetState.Normal), (a.state, b.state));

        // One that appears under a resting pointer doesn't either.
        a.gameObject.SetActive(false);
        Point(-50);
        b.Select();
        a.gameObject.SetActive(true);
        // The pointer is sent to where it already is. As it doesn't move, it takes nothing from b.
        Point(-50);
        Assert.Equal((WidgetState.Normal, WidgetState.Selected), (a.state, b.state));
    }

    [Fact]
    public void The_double_click_that_closes_a_panel_doesnt_reach_what_it_covered()
    {
        Add("under", canvas.transform, 0, 100);
        var popup = UI.Popup(canvas.transform, "Panel", 60, 60);
        // A closing time of 0 removes the panel at once, so the next click would land on what lies
        // beneath.
        popup.closing = (0, Ease.Linear);
        popup.Show();
        UI.Button(popup.panel!, "Close", () => popup.Hide()).rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, 60, 60);
        game.Frames(60);
        Point(0);
        Told();
        // The first release closes the panel. The other two clicks fall on the uncovered image,
        // which hears only that the pointer entered.
        for (var i = 0; i < 3; i++)
        {
            InputFeed.MouseDown(0);
            game.Frame();
            InputFeed.MouseUp(0);
            game.Frame();
        }
        Assert.Equal("under enter", Told());
        // Whoever goes on clicking is heard again half a second after the click that closed the panel.
        game.Frames(27);
        InputFeed.MouseDown(0);
        InputFeed.MouseUp(0);
        game.Frame();
        Assert.Equal("under down, under up, under click", Told());
    }

    [Fact]
    public void The_double_click_that_opens_a_panel_or_a_list_doesnt_close_it()
    {
        var popup = UI.Popup(canvas.transform, "Panel", 20, 20);
        popup.gameObject.SetActive(false);
        UI.Button(canvas.transform, "Open", popup.Show).rectTransform.Put(TextAnchor.MiddleCenter, 100, 0, 60, 20);
        // The popup is put in front of the button that opens it, so the second click meets the
        // popup. It lands 100 units from the middle and outside the panel, which is only 20 wide.
        popup.transform.SetAsLastSibling();
        DoubleClick(100);
        Assert.True(popup.isOpen);
        popup.Hide();

        var list = UI.Dropdown(canvas.transform, "List", ["a", "b"]);
        list.rectTransform.Put(TextAnchor.MiddleCenter, -100, 0, 60, 20);
        DoubleClick(-100);
        Assert.True(list.isOpen);
    }

    [Fact]
    public void In_a_list_the_key_that_chooses_counts_also_in_the_frame_in_which_an_arrow_moves()
    {
        var list = UI.Dropdown(canvas.transform, "List", ["a", "b"]);
        list.Show();
        InputFeed.KeyDown(Key.Down);
        InputFeed.KeyDown(Key.Return);
        game.Frame();
        // The arrow is handled first: it moves from entry 0 to 1, and Return then takes entry 1
        // and closes the list.
        Assert.Equal((1, false), (list.value, list.isOpen));
    }

    /// <summary>
    /// The second press follows five frames after the first release, close enough to count as a
    /// double click.
    /// </summary>
    private void DoubleClick(float x)
    {
        Point(x);
        for (var i = 0; i < 2; i++)
        {
            InputFeed.MouseDown(0);
            game.Frame();
            InputFeed.MouseUp(0);
            game.Frames(5);
        }
    }

    private string Told()
    {
        var all = string.Join(", ", told);
        told.Clear();
        return all;
    }

    [Fact]
    public void Enter_and_exit_reach_the_ancestors_and_hiding_sends_exit()
    {
        var a = Add("a", canvas.transform, 0, 100);
        var b = Add("b", a.transform, 0, 20);
        Point(0);
        // The innermost is told first, then its ancestors.
        Assert.Equal("b enter, a enter", Told());
        // 40 is outside b, which ends at 10, but inside a, which ends at 50. So only b is left.
        Point(40);
        Assert.Equal("b exit", Told());
        Point(0);
        Told();
        // Hiding sends the exit at once, without waiting for a frame. The frame after it must
        // neither repeat it nor enter a again, as the pointer never left a.
        b.gameObject.SetActive(false);
        Assert.Equal("b exit", Told());
        game.Frame();
        Assert.Equal("", Told());
        a.gameObject.Destroy();
        Assert.Equal("a exit", Told());
    }

    [Fact]
    public void A_release_is_up_then_click_then_end_of_drag()
    {
        Add("a", canvas.transform, 0, 100);
        Point(0);
        Told();
        InputFeed.MouseDown(1);
        // Moving by 2 units isn't a drag yet, but 8 units from the press is.
        Point(2);
        Assert.Equal("a down1", Told());
        Point(8);
        Assert.Equal("a begin1, a drag1", Told());
        InputFeed.MouseUp(1);
        game.Frame();
        // The click still comes after a drag, because the same object handled both.
        Assert.Equal("a up1, a click1, a end1", Told());
    }

    [Fact]
    public void A_click_needs_down_and_up_on_the_same_handler_and_drags_go_on_outside()
    {
        Add("a", canvas.transform, 0, 20);
        Add("b", canvas.transform, 50, 20);
        Point(0);
        InputFeed.MouseDown(0);
        game.Frame();
        // The drag begins here, and what it sends is thrown away. From now on a gets the events of
        // the drag although the pointer is over b.
        Point(50);
        Told();
        Point(52);
        InputFeed.MouseUp(0);
        game.Frame();
        // The press was on a and the release is over b, so neither is clicked, and b doesn't hear
        // of the release.
        Assert.Equal("a drag, a up, a end", Told());
    }

    [Fact]
    public void A_long_frame_loses_no_press_and_a_window_left_behind_makes_no_click()
    {
        Add("a", canvas.transform, 0, 20);
        Point(0);
        InputFeed.MouseDown(0);
        game.Frame();
        Told();
        InputFeed.MouseUp(0);
        InputFeed.MouseDown(0);
        game.Frame();
        // The events keep the order in which they were fed, so the old press is finished before
        // the new one begins.
        Assert.Equal("a up, a click, a down", Told());
        // Losing the focus lets go of the held button, but an up without a click means that
        // nothing is triggered.
        game.Focus(focused: false);
        game.Frame();
        Assert.Equal("a up", Told());
        // On some desktops, no window ever gets the focus.
        InputFeed.MouseDown(0);
        InputFeed.MouseUp(0);
        game.Frame();
        Assert.Equal("a down, a up, a click", Told());
        InputFeed.MouseLeave();
        game.Frame();
        Assert.Equal("a exit", Told());
        Point(0);
        Assert.Equal("a enter", Told());
    }

    [Fact]
    public void An_event_goes_to_the_nearest_that_handles_it()
    {
        var view = UI.ScrollView(canvas.transform, "View", bar: false);
        ((RectTransform)view.transform).Put(TextAnchor.MiddleCenter, 0, 0, 100, 100);
        view.content.SetSize(height: 300);
        // Without inertia, the list stops where the drag ends, so its offset can be compared
        // exactly.
        view.inertia = false;
        var clicks = 0;
        var block = Image.Make(view.content, "Block");
        block.rectTransform.Put(TextAnchor.UpperLeft, 0, 0, 100, 100);
        block.gameObject.AddComponent<Button>(b => b.onClick = () => clicks++);
        Point(0);
        // The button under the pointer doesn't handle the wheel, so the list behind it scrolls, by
        // 24 for one step.
        InputFeed.Wheel(new Vector2(0, -1));
        game.Frame();
        Assert.Equal(24, view.Offset.Y);

        // If a press on the button becomes a drag of the list, there is no click.
        InputFeed.MouseDown(0);
        game.Frame();
        InputFeed.MouseMove(new Vector2(352, 210));
        game.Frame();
        InputFeed.MouseUp(0);
        game.Frame();
        // The drag from 198 to 210 adds 12 to the 24 of the wheel.
        Assert.Equal((0, 36), (clicks, (int)view.Offset.Y));
    }

    [Fact]
    public void The_topmost_is_met_and_groups_and_clips_let_through()
    {
        var a = Add("a", canvas.transform, 0, 100, listens: false);
        var b = Add("b", canvas.transform, 0, 50, listens: false);
        var top = Canvas.Make("Top", null, 1);
        var c = Add("c", top.transform, 0, 10, listens: false);
        // Joins the names of all that is hit, the topmost first. Canvas Top has the higher order,
        // so c comes before the images of the other canvas.
        string Hits(float x) => string.Concat(EventSystem.HitTest(new Vector2(352 + x, 198)).Select(h => h.gameObject.name));
        Assert.Equal("cba", Hits(0));
        b.gameObject.AddComponent<CanvasGroup>(g => g.blocksPointer = false);
        Assert.Equal("ca", Hits(0));
        c.catchesPointer = false;
        // d covers 35 to 85 and reaches beyond its parent, which ends at 50. It can be hit there
        // until the parent gets a ClipRect.
        var inner = Add("d", a.transform, 60, 50, listens: false);
        Assert.Equal("d", Hits(70));
        a.gameObject.AddComponent<ClipRect>();
        Assert.Equal("", Hits(70));
        Assert.Equal("da", Hits(45));
        // A destroyed image is out of the hit test at once, without a frame in between.
        inner.gameObject.Destroy();
        Assert.Equal("a", Hits(45));
    }

    [Fact]
    public void The_pointer_works_in_every_scene_and_before_every_camera()
    {
        var clicks = 0;
        void Build()
        {
            var camera = new GameObject("Camera").AddComponent<Camera>();
            // The camera stands far from the origin, so the pointer has to be carried into its
            // view before it can meet the button.
            camera.transform.localPosition = new Vector3(3176, 99, -200);
            var canvas = Canvas.Make("Canvas");
            canvas.mode = CanvasMode.Camera;
            canvas.camera = camera;
            var image = Image.Make(canvas.transform, "Button");
            image.rectTransform.Put(TextAnchor.UpperRight, 0, 0, 20, 20);
            image.gameObject.AddComponent<Button>(b => b.onClick = () => clicks++);
        }
        foreach (var name in new[] { "one", "two" })
            Scenes.Register(name, Build);
        foreach (var name in new[] { "one", "two" })
        {
            Scenes.Load(name);
            game.Frames(2);
            // The camera shows 352 x 198 units on 704 x 396 pixels.
            InputFeed.MouseMove(new Vector2(670, 360));
            InputFeed.MouseDown(0);
            game.Frame();
            InputFeed.MouseUp(0);
            // Sooner, it would be the second click of a double click, which isn't meant for a new scene.
            game.Frames(40);
        }
        Assert.Equal(2, clicks);
        // A canvas that moves with its shaking camera isn't painted again.
        var shown = GameObject.FindComponent<Canvas>()!;
        var version = shown.drawVersion;
        GameObject.Find("Camera")!.transform.x += 5;
        game.Frame();
        Assert.Equal((version, 3181), (shown.drawVersion, shown.transform.position.X));
        // A change within the canvas, unlike a move of the whole, must raise the version.
        shown.transform.GetChild(0).localScale *= 2;
        game.Frame();
        Assert.NotEqual(version, shown.drawVersion);
    }

    [Fact]
    public void A_click_elsewhere_clears_the_selection_and_switching_off_silences_all()
    {
        var button = Add("a", canvas.transform, 0, 20, listens: false).gameObject.AddComponent<Button>();
        Add("b", canvas.transform, 50, 20);
        Point(0);
        InputFeed.MouseDown(0);
        game.Frame();
        InputFeed.MouseUp(0);
        game.Frame();
        Assert.Equal(button.gameObject, EventSystem.selected);
        Point(50);
        InputFeed.MouseDown(0);
        game.Frame();
        // The press alone clears the selection, as b can't be selected. No release is needed.
        Assert.Null(EventSystem.selected);
        Told();
        // The button is still held over b, so switching off ends both states at once, with an exit
        // and an up but no click.
        EventSystem.enabled = false;
        Assert.Equal("b exit, b up", Told());
        Point(0);
        Point(50);
        Assert.Equal("", Told());
    }
}
