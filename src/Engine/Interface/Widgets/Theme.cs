/*
 * Supplies the widgets with colours, frames and looks. The properties build a look on first use
 * and keep it in one shared dictionary under a name, so later calls return the stored one until
 * ResetStatics empties it. Frame loads the sprites for the looks and for the builders in UI, and
 * TypeOf decides from a sprite's name how its middle is drawn.
 */
namespace Zomvara.Engine;

/// <summary>The look of the widgets: their colours, and the frames for each state.</summary>
public static class Theme
{
    private const string Frames = "UI/Frames";

    public static readonly Color Ink = Color.Rgb(0x2A1240);
    public static readonly Color Night = Color.Rgb(0x180C3C);
    public static readonly Color Plum = Color.Rgb(0x5B3374);
    public static readonly Color Paper = Color.Rgb(0xFFF3D9);
    public static readonly Color Faded = Color.Rgb(0xDDA173);
    public static readonly Color Red = Color.Rgb(0xEE3350);
    public static readonly Color Yellow = Color.Rgb(0xFFC629);

    /// <summary>The beginnings of the names of frames whose middle is a pattern, which must be repeated.</summary>
    private static readonly string[] patterned =
    [
        "button_disabled",
        "progress_",
        "speech_",
        "block_disabled",
        "block_error",
        "grid_",
        "panel_night",
    ];

    /// <summary>
    /// The name is the whole key. Two looks under one name would both return whichever was made
    /// first, so a new look needs a name of its own, also distinct from the frame names that Mark
    /// uses as keys.
    /// </summary>
    private static readonly Dictionary<string, WidgetLook> looks = [];

    /// <summary>
    /// The last number of a state is the rise of the words. They go up 2 when the button is pointed
    /// at or selected and down 2 when it is pressed or disabled, to follow the frame.
    /// </summary>
    public static WidgetLook Button =>
        Look(
            "button",
            () =>
                new WidgetLook(Frame("button_normal"), Ink)
                    .Set(WidgetState.Highlighted, Frame("button_pointed"), Ink, 2)
                    .Set(WidgetState.Selected, Frame("button_pointed"), Ink, 2)
                    .Set(WidgetState.Pressed, Frame("button_pressed"), Paper, -2)
                    .Set(WidgetState.Disabled, Frame("button_disabled"), Faded, -2)
        );

    /// <summary>The looks of tool buttons, with an icon in its own colours or with a text.</summary>
    public static WidgetLook Tool => ToolLook("tool", Color.white, Color.white.WithAlpha(.5f));
    /// <summary>
    /// Has the same frames as Tool and differs in the colours, so it needs its own key: the colours
    /// count only when the look is first made.
    /// </summary>
    public static WidgetLook ToolWords => ToolLook("tool words", Ink, Faded);
    public static WidgetLook ToolOn => ToolOnLook("tool on", Color.white, Color.white.WithAlpha(.5f));
    public static WidgetLook ToolWordsOn => ToolOnLook("tool words on", Paper, Faded);

    public static WidgetLook Field =>
        Look(
            "field",
            () =>
                new WidgetLook(Frame("field_normal"), Ink)
                    .Set(WidgetState.Highlighted, Frame("field_pointed"))
                    .Set(WidgetState.Selected, Frame("field_pointed"))
                    .Set(WidgetState.Pressed, Frame("field_pointed"))
                    .Set(WidgetState.Disabled, Frame("field_disabled"), Faded)
        );

    /// <summary>
    /// Only the normal frame is given, because UI.Field passes this look to the field for the time
    /// of typing and Field for the rest.
    /// </summary>
    public static WidgetLook FieldTyping => Look("field typing", () => new WidgetLook(Frame("field_typing"), Ink));

    public static WidgetLook Dropdown =>
        Look(
            "dropdown",
            () =>
                new WidgetLook(Frame("dropdown_normal"), Ink)
                    .Set(WidgetState.Highlighted, Frame("dropdown_pointed"))
                    .Set(WidgetState.Selected, Frame("dropdown_pointed"))
                    .Set(WidgetState.Pressed, Frame("dropdown_pointed"))
                    .Set(WidgetState.Disabled, Frame("dropdown_disabled"), Faded)
        );

    public static WidgetLook DropdownOpen => Look("dropdown open", () => new WidgetLook(Frame("dropdown_open"), Ink));

    public static WidgetLook SwitchOn => Mark("toggle_on", "toggle_on_pointed", "toggle_on_disabled");
    public static WidgetLook SwitchOff => Mark("toggle_off", "toggle_off_pointed", "toggle_off_disabled");
    public static WidgetLook CheckOn => Mark("check_on", "check_on_pointed", "check_on_disabled");
    /// <summary>
    /// For check boxes and radio buttons, the pointed and disabled frames of the off state have no
    /// "off" in their names, unlike those of the switch.
    /// </summary>
    public static WidgetLook CheckOff => Mark("check_off", "check_pointed", "check_disabled");
    public static WidgetLook RadioOn => Mark("radio_on", "radio_on_pointed", "radio_on_disabled");
    public static WidgetLook RadioOff => Mark("radio_off", "radio_pointed", "radio_disabled");

    /// <summary>The heart on a slider. The filled part of the track takes the place of a label.</summary>
    public static WidgetLook Knob =>
        Look(
            "knob",
            () =>
                new WidgetLook(Frame("slider_knob"), Color.white)
                    .Set(WidgetState.Highlighted, Frame("slider_knob_pointed"))
                    .Set(WidgetState.Selected, Frame("slider_knob_pointed"))
                    .Set(WidgetState.Pressed, Frame("slider_knob_pointed"))
                    .Set(WidgetState.Disabled, Frame("slider_knob_disabled"), Color.white.WithAlpha(.4f))
        );

    /// <summary>
    /// A disabled tab keeps its frame, and only the words fade.
    /// </summary>
    public static WidgetLook TabOn =>
        Look("tab on", () => new WidgetLook(Frame("tab_on"), Ink).Set(WidgetState.Disabled, Frame("tab_on"), Faded));

    /// <summary>
    /// Normal is set again after the constructor, since the constructor call gives no rise. All
    /// states have -1, so the words of a tab in the background stay one unit lower than those of
    /// TabOn, whatever the pointer does.
    /// </summary>
    public static WidgetLook TabOff =>
        Look(
            "tab off",
            () =>
                new WidgetLook(Frame("tab_off"), Plum)
                    .Set(WidgetState.Normal, Frame("tab_off"), Plum, -1)
                    .Set(WidgetState.Highlighted, Frame("tab_off"), Ink, -1)
                    .Set(WidgetState.Pressed, Frame("tab_off"), Ink, -1)
                    .Set(WidgetState.Selected, Frame("tab_off"), Plum, -1)
                    .Set(WidgetState.Disabled, Frame("tab_off"), Faded, -1)
        );

    /// <summary>
    /// The suffix picks the frames and also completes the key, so the two directions are stored
    /// apart as "handle" and "handle_flat". There is no look for Selected, as UI.Scrollbar makes
    /// its bars unselectable.
    /// </summary>
    public static WidgetLook Handle(bool vertical)
    {
        var flat = vertical ? "" : "_flat";
        return Look(
            "handle" + flat,
            () =>
                new WidgetLook(Frame("scroll_thumb" + flat), Ink)
                    .Set(WidgetState.Highlighted, Frame("scroll_thumb_pointed" + flat))
                    .Set(WidgetState.Pressed, Frame("scroll_thumb_pointed" + flat))
        );
    }

    /// <summary>
    /// The name is that of a sprite within the shared frames sheet or folder, without the path.
    /// TypeOf relies on the same names.
    /// </summary>
    public static Sprite Frame(string name) => Resources.LoadSprite(Frames, name);

    /// <summary>Tells whether the middle of a frame is stretched or repeated.</summary>
    public static ImageType TypeOf(Sprite? frame) =>
        frame is not null
        && (
            frame.name == "panel"
            || Array.Exists(patterned, p => frame.name.StartsWith(p, StringComparison.Ordinal)) && frame.name != "progress_track"
        )
            ? ImageType.Tiled
            : ImageType.Sliced;

    /// <summary>
    /// Makes the next use of each property load its frames and build its look anew.
    /// </summary>
    internal static void ResetStatics() => looks.Clear();

    /// <summary>
    /// Builds the look of a switch, check box or radio button for one of its two values; Toggle
    /// swaps between the two looks. The normal frame's name serves as the key, so a normal frame
    /// can belong to one look only.
    /// </summary>
    private static WidgetLook Mark(string normal, string pointed, string disabled) =>
        Look(
            normal,
            () =>
                new WidgetLook(Frame(normal), Ink)
                    .Set(WidgetState.Highlighted, Frame(pointed))
                    .Set(WidgetState.Selected, Frame(pointed))
                    .Set(WidgetState.Pressed, Frame(pointed))
                    .Set(WidgetState.Disabled, Frame(disabled), Faded)
        );

    /// <summary>
    /// Looks in the dictionary before calling MakeToolLook. The lambda there captures the
    /// parameters, so each call of it allocates a closure; with the lookup here, that happens only
    /// the first time.
    /// </summary>
    private static WidgetLook ToolLook(string name, Color words, Color off) =>
        looks.TryGetValue(name, out var known) ? known : MakeToolLook(name, words, off);

    /// <summary>
    /// Runs only when the name isn't known yet, and Look then stores the result.
    /// </summary>
    private static WidgetLook MakeToolLook(string name, Color words, Color off) =>
        Look(
            name,
            () =>
                new WidgetLook(Frame("tool_normal"), words)
                    .Set(WidgetState.Highlighted, Frame("tool_pointed"))
                    .Set(WidgetState.Selected, Frame("tool_pointed"))
                    .Set(WidgetState.Pressed, Frame("tool_pressed"), rise: -1)
                    .Set(WidgetState.Disabled, Frame("tool_disabled"), off, -1)
        );

    private static WidgetLook ToolOnLook(string name, Color words, Color off) =>
        looks.TryGetValue(name, out var known) ? known : MakeToolOnLook(name, words, off);

    /// <summary>
    /// Pointing and pressing get no frames of their own here; besides the normal state only
    /// Disabled is set, with the same frame as for a tool that is off.
    /// </summary>
    private static WidgetLook MakeToolOnLook(string name, Color words, Color off) =>
        Look(name, () => new WidgetLook(Frame("tool_on"), words).Set(WidgetState.Disabled, Frame("tool_disabled"), off, -1));

    /// <summary>
    /// Calls make only for an unknown name and stores the result before returning it. If make
    /// throws, nothing is stored and the next call tries again.
    /// </summary>
    private static WidgetLook Look(string name, Func<WidgetLook> make)
    {
        if (!looks.TryGetValue(name, out var look))
            looks[name] = look = make();
        return look;
    }
}
