/*
 * Builds the widgets in code. Most builders first make the images and texts, then add the
 * component to the root or frame and connect the parts in the callback of AddComponent. The order
 * within a callback matters: limits come before a value, and a group before the state of its
 * toggle. Looks and sprites come from Theme, while Marked, Icon, ToolWords and Clip hold the parts
 * that several widgets share.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>Makes widgets with the game's look. The caller places them: <c>UI.Button(...).rectTransform.Put(...)</c>.</summary>
public static class UI
{
    public const float ButtonHeight = 23;
    public const float FieldHeight = 15;
    /// <summary>
    /// The width of a scroll view's vertical bar. ScrollView also keeps this much of the view free,
    /// plus one unit as a gap.
    /// </summary>
    private const float BarWidth = 11;

    /// <summary>Makes a panel with a frame of the theme.</summary>
    public static Image Panel(Transform? parent, string name = "Panel", string frame = "panel")
    {
        // The frame's name decides the image type, so "panel" gets a repeated middle and a frame
        // that Theme doesn't list a stretched one.
        var sprite = Theme.Frame(frame);
        return Image.Make(parent, name, sprite, Theme.TypeOf(sprite));
    }

    public static Text Label(
        Transform? parent,
        string text,
        TextAnchor alignment = TextAnchor.UpperLeft,
        Color? color = null,
        bool bold = false
    )
    {
        var label = Text.Make(parent, "Label", text, alignment, color ?? Theme.Ink);
        if (bold)
            label.font = Fonts.Bold;
        // The label is measured after the font is chosen, because bold text can need a different
        // width.
        label.rectTransform.SetSize(label.preferredWidth, label.preferredHeight);
        return label;
    }

    public static Button Button(Transform? parent, string text, Action? onClick = null, string? name = null) =>
        GameObject.Assemble(() =>
        {
            // Without a name, the object is called after its text, so a caller that searches by
            // name should pass one if the text can change, for example with the language.
            var frame = Image.Make(parent, name ?? text, Theme.Frame("button_normal"), ImageType.Sliced);
            var label = Text.Make(frame.transform, "Text", text, TextAnchor.MiddleCenter, Theme.Ink);
            label.font = Fonts.Bold;
            // The text lies one unit above the middle, because the frame's lower edge is thicker.
            label.rectTransform.Fill(4, 2, 4, 0);
            label.wrap = false;
            // The text has margins of 4 at each side, and 8 more units are spare: a text 40 wide
            // gives a button 56 wide.
            frame.rectTransform.SetSize(label.preferredWidth + 16, ButtonHeight);
            return frame.gameObject.AddComponent<Button>(b =>
            {
                b.look = Theme.Button;
                b.words = label;
                b.onClick = onClick;
            });
        });

    /// <summary>A small square button with an icon.</summary>
    public static Button ToolButton(Transform? parent, string name, Sprite icon, Action? onClick = null) =>
        GameObject.Assemble(() =>
        {
            var frame = Image.Make(parent, name, Theme.Frame("tool_normal"), ImageType.Sliced);
            return frame.gameObject.AddComponent<Button>(b =>
            {
                b.look = Theme.Tool;
                // The icon stands in for the words, so the look's second colour applies to it:
                // white leaves it as drawn, and half transparent white dims it when disabled.
                b.words = Icon(frame, icon);
                b.onClick = onClick;
            });
        });

    /// <summary>A low button with a text, for places where the large one doesn't fit.</summary>
    public static Button ToolButton(Transform? parent, string text, Action? onClick = null) =>
        GameObject.Assemble(() =>
        {
            var (frame, words) = ToolWords(parent, text);
            return frame.gameObject.AddComponent<Button>(b =>
            {
                // These looks have dark words, unlike Theme.Tool, whose white is meant for icons.
                b.look = Theme.ToolWords;
                b.words = words;
                b.onClick = onClick;
            });
        });

    /// <summary>A small square toggle with an icon.</summary>
    public static Toggle ToolToggle(Transform? parent, string name, Sprite icon, ToggleGroup? group = null) =>
        GameObject.Assemble(() =>
        {
            var frame = Image.Make(parent, name, Theme.Frame("tool_normal"), ImageType.Sliced);
            return frame.gameObject.AddComponent<Toggle>(t =>
            {
                t.words = Icon(frame, icon);
                t.group = group;
                // SetLooks also shows the look for the current state, here the one for off, since
                // a new toggle is off.
                t.SetLooks(Theme.ToolOn, Theme.Tool);
            });
        });

    /// <summary>A low toggle with a text.</summary>
    public static Toggle ToolToggle(Transform? parent, string text, ToggleGroup? group = null) =>
        GameObject.Assemble(() =>
        {
            var (frame, words) = ToolWords(parent, text);
            return frame.gameObject.AddComponent<Toggle>(t =>
            {
                t.words = words;
                t.group = group;
                t.SetLooks(Theme.ToolWordsOn, Theme.ToolWords);
            });
        });

    /// <summary>A large switch, for settings.</summary>
    public static Toggle Switch(Transform? parent, string name, bool isOn = false) =>
        GameObject.Assemble(() =>
        {
            var frame = Image.Make(parent, name, Theme.Frame("toggle_off"));
            return frame.gameObject.AddComponent<Toggle>(t =>
            {
                // While no looks are set, the change of state touches none. SetLooks then shows
                // the right one for isOn.
                t.SetSilently(isOn);
                t.SetLooks(Theme.SwitchOn, Theme.SwitchOff);
            });
        });

    /// <summary>A check box. Its text can be clicked too.</summary>
    public static Toggle CheckBox(Transform? parent, string text, bool isOn = false) =>
        Marked(parent, text, isOn, Theme.CheckOn, Theme.CheckOff, null);

    /// <summary>A radio button: one choice of a group.</summary>
    public static Toggle Radio(Transform? parent, string text, ToggleGroup group, bool isOn = false) =>
        Marked(parent, text, isOn, Theme.RadioOn, Theme.RadioOff, group);

    /// <summary>A tab for a page. It overlaps the panel's upper edge by two units.</summary>
    public static Toggle Tab(Transform? parent, string text, ToggleGroup group, bool isOn = false) =>
        GameObject.Assemble(() =>
        {
            var frame = Image.Make(parent, text, Theme.Frame("tab_off"), ImageType.Sliced);
            var label = Text.Make(frame.transform, "Text", text, TextAnchor.MiddleCenter, Theme.Ink);
            label.font = Fonts.Bold;
            label.rectTransform.Fill(2, 1, 2, 0);
            label.wrap = false;
            // Only the width is set. It is the text plus 14, of which 4 are the margins: a text 30
            // wide gives a tab 44 wide.
            frame.rectTransform.SetSize(label.preferredWidth + 14);
            return frame.gameObject.AddComponent<Toggle>(t =>
            {
                t.words = label;
                // The group must be set before the state. SetSilently switches the other members
                // off through the group, but joining a group doesn't, so a toggle that was already
                // on could become a second active one.
                t.group = group;
                t.SetSilently(isOn);
                t.SetLooks(Theme.TabOn, Theme.TabOff);
            });
        });

    /// <summary>A slider with a heart as its handle. The colour is one of the theme's ("red", "blue").</summary>
    public static Slider Slider(Transform? parent, string name, float min, float max, float value, string color = "red") =>
        GameObject.Assemble(() =>
        {
            var root = Image.Make(parent, name);
            // The root is invisible but catches the pointer over the whole 120 by 15 units, so the
            // player needn't hit the thin track.
            root.color = Color.clear;
            root.rectTransform.SetSize(120, 15);
            var track = Image.Make(root.transform, "Track", Theme.Frame("slider_track"), ImageType.Sliced);
            // Leaves a track of 106 by 4 units. The 7 units at each end make room for the handle,
            // whose centre travels from one end of the track to the other.
            track.rectTransform.Fill(7, 6, 7, 5);
            var fill = Image.Make(track.transform, "Fill", Theme.Frame("slider_fill_" + color), ImageType.Sliced);
            // The fill begins as large as the track. Slider later moves only its upper anchor, so
            // at a quarter of the range it ends at .25 of the track's width.
            fill.rectTransform.Fill();
            var knob = Image.Make(track.transform, "Handle", Theme.Frame("slider_knob"));
            // Slider moves the handle by its anchors alone, so this offset of half a unit stays at
            // every value.
            knob.rectTransform.anchoredPosition = new Vector2(.5f, .5f);
            // Presses on the track go to the root, which carries the slider.
            track.catchesPointer = fill.catchesPointer = false;
            return root.gameObject.AddComponent<Slider>(s =>
            {
                // The knob changes its frame with the state, while the fill, as the words, takes
                // the look's colour and so fades when the slider is disabled.
                s.targetGraphic = knob;
                s.words = fill;
                s.fill = fill.rectTransform;
                s.handle = knob.rectTransform;
                s.look = Theme.Knob;
                // Each limit clamps the current value at once. For a range from 2 to 10, the
                // minimum first meets the default maximum of 1 and the value becomes 1; the
                // maximum then lifts it to 2. No listener is attached yet, so nobody hears of
                // these steps.
                s.minValue = min;
                s.maxValue = max;
                // The value must come after the limits. With the default range from 0 to 1, a
                // value of 5 would be cut to 1.
                s.SetSilently(value);
            });
        });

    public static Dropdown Dropdown(Transform? parent, string name, IEnumerable<string> options, int value = 0) =>
        GameObject.Assemble(() =>
        {
            var frame = Image.Make(parent, name, Theme.Frame("dropdown_normal"), ImageType.Sliced);
            frame.rectTransform.SetSize(80, FieldHeight);
            // The clipped area ends 15 units before the right edge, so that a long caption doesn't
            // run over that end of the frame.
            var caption = Text.Make(Clip(frame.transform, 5, 1, 15, 1), "Label", "", TextAnchor.MiddleLeft, Theme.Ink);
            caption.rectTransform.Fill();
            caption.wrap = false;
            caption.shorten = true;
            return frame.gameObject.AddComponent<Dropdown>(d =>
            {
                d.captionText = caption;
                d.words = caption;
                d.looks = (Theme.DropdownOpen, Theme.Dropdown);
                d.look = Theme.Dropdown;
                // The options are added before the value is set, as the value refers to one of
                // them.
                d.AddOptions(options);
                d.SetSilently(value);
            });
        });

    public static InputField Field(
        Transform? parent,
        string name,
        string text = "",
        string placeholder = "",
        LineType lines = LineType.SingleLine
    ) => Field<InputField>(parent, name, text, placeholder, lines);

    /// <summary>A text field of a derived class.</summary>
    public static T Field<T>(
        Transform? parent,
        string name,
        string text = "",
        string placeholder = "",
        LineType lines = LineType.SingleLine
    )
        where T : InputField, new() =>
        GameObject.Assemble(() =>
        {
            var frame = Image.Make(parent, name, Theme.Frame("field_normal"), ImageType.Sliced);
            frame.rectTransform.SetSize(80, FieldHeight);
            // Caret, placeholder and text all go into this clipped area, so a text longer than the
            // field is cut off at its edges.
            var area = Clip(frame.transform, 4, 2, 4, 2);
            // The caret is made before the texts so that it lies beneath them. It must have the
            // same parent as the text, because TextCaret works out its offset from the two local
            // positions.
            var caret = RectTransform
                .Make("Caret", area)
                .gameObject.AddComponent<TextCaret>(c =>
                {
                    c.color = Theme.Red;
                    c.selectionColor = Theme.Yellow;
                    c.catchesPointer = false;
                    c.rectTransform.Fill();
                });
            var anchor = lines == LineType.SingleLine ? TextAnchor.MiddleLeft : TextAnchor.UpperLeft;
            // The placeholder gets the same alignment and margins as the text, so it stands where
            // the typed text will appear.
            var hint = Text.Make(area, "Placeholder", placeholder, anchor, Theme.Faded);
            var words = Text.Make(area, "Text", "", anchor, Theme.Ink);
            foreach (var t in new[] { hint, words })
            {
                // One unit at the left is for the caret.
                t.rectTransform.Fill(1);
                t.wrap = lines != LineType.SingleLine;
                // Tags that the player types stay visible as plain characters.
                t.richText = false;
            }
            return frame.gameObject.AddComponent<T>(f =>
            {
                f.textComponent = words;
                f.placeholder = hint;
                f.Caret = caret;
                f.words = words;
                f.lineType = lines;
                // Nobody wants to replace a long text by its next word.
                f.selectAllOnFocus = lines == LineType.SingleLine;
                f.SetLooks(Theme.FieldTyping, Theme.Field);
                // The text is set last, when the field has its text component, line type and
                // looks.
                f.SetSilently(text);
            });
        });

    /// <summary>A scroll view with a bar at the right. Its content is as wide as the view and anchored at the top.</summary>
    public static ScrollView ScrollView(Transform? parent, string name, bool bar = true) => ScrollView<ScrollView>(parent, name, bar);

    public static T ScrollView<T>(Transform? parent, string name, bool bar = true)
        where T : ScrollView, new() =>
        GameObject.Assemble(() =>
        {
            var root = Image.Make(parent, name);
            // The image is invisible, but the wheel must work between the elements too.
            root.color = Color.clear;
            // With a bar, 12 units stay free at the right: 11 for the bar and 1 as a gap. Without
            // one, the viewport takes the full width.
            var viewport = Clip(root.transform, 0, 0, bar ? BarWidth + 1 : 0, 0, "Viewport");
            var content = RectTransform.Make("Content", viewport).PutAcross(1, 0, 0);
            Scrollbar? side = null;
            if (bar)
            {
                side = Scrollbar(root.transform, "Scrollbar");
                // Both anchors lie on the right edge, one at the bottom and one at the top. So the
                // bar is as high as the view with a size of 0 in that direction, its width is
                // BarWidth, and the pivot at 1 keeps it inside the view.
                side.rectTransform.anchorMin = new Vector2(1, 0);
                side.rectTransform.anchorMax = Vector2.One;
                side.rectTransform.pivot = new Vector2(1, .5f);
                side.rectTransform.sizeDelta = new Vector2(BarWidth, 0);
                side.rectTransform.anchoredPosition = Vector2.Zero;
            }
            return root.gameObject.AddComponent<T>(s =>
            {
                s.viewport = viewport;
                s.content = content;
                // Stays null for a view made without a bar.
                s.verticalBar = side;
            });
        });

    public static Scrollbar Scrollbar(Transform? parent, string name, bool vertical = true) =>
        GameObject.Assemble(() =>
        {
            // The suffix must match the one in Theme.Handle, or the thumb would change to a frame
            // for the other direction when pointed at.
            var flat = vertical ? "" : "_flat";
            var track = Image.Make(parent, name, Theme.Frame("scroll_track" + flat), ImageType.Sliced);
            var thumb = Image.Make(track.transform, "Handle", Theme.Frame("scroll_thumb" + flat), ImageType.Sliced);
            thumb.rectTransform.Fill();
            // Neither thumb nor grip catches the pointer, so a press on them reaches the track,
            // which carries the scrollbar.
            thumb.catchesPointer = false;
            // As a child of the thumb, the grip moves along with it.
            var grip = Image.Make(thumb.transform, "Grip", Theme.Frame("scroll_grip" + flat));
            grip.catchesPointer = false;
            return track.gameObject.AddComponent<Scrollbar>(s =>
            {
                s.vertical = vertical;
                s.targetGraphic = thumb;
                s.handle = thumb.rectTransform;
                s.look = Theme.Handle(vertical);
                s.canBeSelected = false;
            });
        });

    /// <summary>A panel that opens over a dark background. It is closed at first.</summary>
    public static Popup Popup(Transform parent, string name, float width, float height) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make(name, parent).Fill();
            // The shade is made before the panel so that it lies behind it, and it covers the
            // whole parent.
            var shade = Image.Make(root, "Shade");
            shade.color = Theme.Ink.WithAlpha(.5f);
            shade.rectTransform.Fill();
            var panel = Panel(root);
            panel.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, width, height);
            // The popup is added before the shade's button, whose click handler needs it.
            var popup = root.gameObject.AddComponent<Popup>(p =>
            {
                p.panel = panel.rectTransform;
                p.shade = shade;
            });
            shade.gameObject.AddComponent<Button>(b =>
            {
                // The shade is a button only for the pointer; it must not become the selected
                // element.
                b.canBeSelected = false;
                b.onClick = popup.ClickShade;
            });
            // The object is switched off last, when all parts are connected. The caller gets a
            // closed popup.
            root.gameObject.SetActive(false);
            return popup;
        });

    /// <summary>
    /// Builds check boxes and radio buttons. The toggle sits on a root without an image, so the box
    /// and the label catch the pointer for it. The group is null for a check box.
    /// </summary>
    private static Toggle Marked(Transform? parent, string text, bool isOn, WidgetLook on, WidgetLook off, ToggleGroup? group) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make(text, parent);
            // The sprite for off gives the box its size. SetLooks below chooses the frame that is
            // shown.
            var box = Image.Make(root, "Box", off.SpriteOf(WidgetState.Normal));
            box.rectTransform.Put(TextAnchor.MiddleLeft, 0, 0, box.rectTransform.width, box.rectTransform.height);
            var label = Text.Make(root, "Label", text, TextAnchor.MiddleLeft, Theme.Ink);
            label.rectTransform.Fill(box.rectTransform.width + 4);
            label.wrap = false;
            label.catchesPointer = true;
            // The width is that of the box, a gap of 4 and the text: a box 13 wide and a text 40
            // wide give 57.
            root.SetSize(box.rectTransform.width + 4 + label.preferredWidth, 15);
            return root.gameObject.AddComponent<Toggle>(t =>
            {
                t.targetGraphic = box;
                t.words = label;
                // As in Tab, the group comes before the state, so that a radio button made as on
                // switches the others off.
                t.group = group;
                t.SetSilently(isOn);
                t.SetLooks(on, off);
            });
        });

    private static Image Icon(Image frame, Sprite icon)
    {
        var image = Image.Make(frame.transform, "Icon", icon);
        // The pointer must reach the frame, which carries the button or toggle.
        image.catchesPointer = false;
        // The icon lies two units below the top edge, or one if the frame is made only 14 units high.
        image.rectTransform.Put(TextAnchor.UpperCenter, 0, 2.5f, icon.width, icon.height);
        // From three quarters of the height, an offset of 2.5 leaves a quarter of the height less
        // 2.5 above the icon: 2 units in a frame 18 high, 1 in one 14 high. This comes after Put
        // so that these anchors are the ones that remain.
        image.rectTransform.anchorMin = image.rectTransform.anchorMax = new Vector2(.5f, .75f);
        return image;
    }

    /// <summary>
    /// Makes the frame and text for the low button and the low toggle. The caller adds the
    /// component and sets the look.
    /// </summary>
    private static (Image frame, Text words) ToolWords(Transform? parent, string text)
    {
        var frame = Image.Make(parent, text, Theme.Frame("tool_normal"), ImageType.Sliced);
        var words = Text.Make(frame.transform, "Text", text, TextAnchor.MiddleCenter, Theme.Ink);
        // Chinese, Japanese and Korean letters reach further down, onto the frame's lower edge.
        words.rectTransform.Fill(2, words.font.Supports(text) ? 1 : 3, 2, 0);
        words.wrap = false;
        // The frame is widened for a long text but never made narrower than it was: at 18 wide, a
        // text of 6 leaves it at 18, and one of 30 makes it 38.
        frame.rectTransform.SetSize(MathF.Max(frame.rectTransform.width, words.preferredWidth + 8));
        return (frame, words);
    }

    /// <summary>
    /// Makes an area with the given margins inside the parent. What is placed in it is cut off at
    /// its edges by the ClipRect.
    /// </summary>
    internal static RectTransform Clip(Transform parent, float left, float bottom, float right, float top, string name = "Area")
    {
        var area = RectTransform.Make(name, parent).Fill(left, bottom, right, top);
        area.gameObject.AddComponent<ClipRect>();
        return area;
    }
}
