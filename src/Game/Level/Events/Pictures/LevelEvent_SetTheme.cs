/*
 * Puts a theme, in one of its variants, into the chosen rooms and can scroll it sideways. Decode
 * reads the event and adapts what older files hold, Prepare preloads the theme for the rooms, and
 * Run shows it on the beat. Both loop over ThemedRooms, so they work on the same choice of rooms.
 * The small public methods are named in the attributes and decide there which settings are enabled
 * or saved.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes the place that rooms show.</summary>
[LevelEventInfo(sortOffset: -10, roomsUsage: RoomsUsage.ManyRooms, categories: [EventCategory.Environment])]
public sealed class LevelEvent_SetTheme : LevelEvent_Base
{
    // Places that are a variant of another one aren't offered by themselves.
    [
        JsonProperty,
        Dropdown(
            [
                nameof(ZVTheme.None),
                nameof(ZVTheme.OrientalTechno),
                nameof(ZVTheme.BoyWard),
                nameof(ZVTheme.GirlWard),
                nameof(ZVTheme.Skyline),
                nameof(ZVTheme.InsomniacDay),
                nameof(ZVTheme.ZadiWardNight),
                nameof(ZVTheme.Kaleidoscope),
                nameof(ZVTheme.CoffeeShop),
                nameof(ZVTheme.PoliticiansRally),
                nameof(ZVTheme.TrainDay),
                nameof(ZVTheme.DesertDay),
                nameof(ZVTheme.Stadium),
                nameof(ZVTheme.HospitalWard),
                nameof(ZVTheme.VuzuzOffice),
                nameof(ZVTheme.Basement),
                nameof(ZVTheme.Garden),
                nameof(ZVTheme.Rooftop),
                nameof(ZVTheme.AthleteWard),
                nameof(ZVTheme.RecordsRoom),
                nameof(ZVTheme.AbandonedWard),
                nameof(ZVTheme.Intimate),
                nameof(ZVTheme.Sky),
                nameof(ZVTheme.Space),
                nameof(ZVTheme.NeonMuseum),
                nameof(ZVTheme.BackAlley),
                nameof(ZVTheme.Airport),
                nameof(ZVTheme.RollerDisco),
                nameof(ZVTheme.Matrix),
                nameof(ZVTheme.CrossesStraight),
                nameof(ZVTheme.CubesFalling),
                nameof(ZVTheme.HallOfMirrors),
                nameof(ZVTheme.FloatingHeart),
                nameof(ZVTheme.FloatingHeartBroken),
                nameof(ZVTheme.ZenGarden),
                nameof(ZVTheme.Vaporwave),
                nameof(ZVTheme.ProceduralTree),
            ],
            multiline: true
        )
    ]
    public ZVTheme preset { get; set; }

    /// <summary>
    /// Runs from 0 to 2 and is enabled only for themes that have an entry in ThemeVariants.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(ThemeHasVariants)), IntInfo(0, 2), ToggleGroup(options: ["0", "1", "2"])]
    public int variant { get; set; }

    [JsonProperty(customLocalizationKey: "editor.MoveRow.customPosition", enableIfMethod: nameof(ThemeHasPositioning)), Checkbox]
    public bool enablePosition { get; set; }

    /// <summary>
    /// The target of the scroll, in pixels. Like the duration and the ease below, it depends on
    /// both the theme and the checkbox.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnablePositionIf)), Slider("px", expandInputBy: 16, multiline: true)]
    public float positionX { get; set; }

    [JsonProperty(customLocalizationKey: "editor.duration", enableIfMethod: nameof(EnablePositionIf)), FloatInfo(0), InputField("beats")]
    public float positionDuration { get; set; }

    [JsonProperty(customLocalizationKey: "editor.ease", enableIfMethod: nameof(EnablePositionIf))]
    public Ease positionEase { get; set; } = Ease.Linear;

    /// <summary>
    /// Not shown in the editor. Its save condition is the flag itself, so it is written only when
    /// true.
    /// </summary>
    [JsonProperty(saveIfMethod: nameof(SaveFirstRowIf)), DontShow]
    public bool firstRowOnFloor { get; set; }

    /// <summary>
    /// Run passes the opposite of this on, so the default of true means that no paint effects are
    /// asked for.
    /// </summary>
    [JsonProperty, Checkbox]
    public bool skipPaintEffects { get; set; } = true;

    /// <summary>In levels before version 30, the rows change their position with the place.</summary>
    public bool moveRowContainer { get; private set; }

    public bool ThemeHasVariants() => ZVEditorConstants.ThemeVariants.ContainsKey(preset);

    public bool ThemeHasPositioning() => ZVEditorConstants.EditorThemeBounds.ContainsKey(preset);

    public bool EnablePositionIf() => ThemeHasPositioning() && enablePosition;

    public bool SaveFirstRowIf() => firstRowOnFloor;

    /// <summary>
    /// The variant stands in brackets after the theme's name, and only for themes that have
    /// variants.
    /// </summary>
    public override string GetTooltipText() =>
        ZVString.GetEnumValue(preset) + (ThemeHasVariants() ? $" ({VariantText(preset, variant)})" : "");

    /// <summary>The name of a variant. Those without one are numbered.</summary>
    public static string VariantText(ZVTheme theme, int variant)
    {
        // The theme's own text is looked up first. If there is none, only the number counts:
        // variant 1 of such a theme gets the text of editor.SetTheme.defaultVariant1.
        var own = ZVString.GetWithCheck($"enum.{nameof(ZVTheme)}.{theme}.variant{variant}", out var exists);
        return exists ? own : ZVString.Get($"editor.SetTheme.defaultVariant{variant}");
    }

    protected override void Decode(EventFields fields)
    {
        // Must come first, because the check of the preset below needs the value from the file.
        base.Decode(fields);
        // Worked out from the version and not stored as a property: 29 gives true, 30 gives false.
        // An event that was never decoded keeps false.
        moveRowContainer = fields.Version < 30;
        // Up to version 8 this value stands for the other theme. From version 9 on it is kept as
        // it is.
        if (fields.Version <= 8 && preset == ZVTheme.Kaleidoscope)
            preset = ZVTheme.HallOfMirrors;
    }

    public override IEnumerator<Wait> Prepare()
    {
        foreach (var room in ThemedRooms())
            room.PreloadTheme(preset, variant);
        return base.Prepare();
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var room in ThemedRooms())
            {
                room.ShowThemeBackgrounds(
                    preset,
                    disableEffects: true,
                    hideOtherBackgrounds: true,
                    moveRowContainer,
                    firstRowOnFloor,
                    !skipPaintEffects,
                    variant
                );
                // Without a position of its own the event still asks for a reset, so the scroll
                // isn't simply left alone.
                if (enablePosition)
                    room.ScrollTheme(positionX, Seconds(positionDuration), positionEase);
                else
                    room.TryResetScroll();
            }
        });

    /// <summary>
    /// The query runs anew for each loop. It goes through the game's rooms and not through the
    /// list, so a number without a room is ignored and a number listed twice gives its room once.
    /// </summary>
    private IEnumerable<ZVRoom> ThemedRooms() => game.rooms.Where(room => rooms.Contains(room.index));
}
