/*
 * Puts a colour or a set of images behind the listed rooms on the beat. The type chooses between
 * two paths in Run: a colour goes straight to the effects, while images go to the room's
 * background texture layer. Textures and the common layer settings come from the base class, and
 * this class adds the tint, the frame rate and the filter.
 */
using Zomvara;
using TextureFilter = Zomvara.TextureFilter;

namespace ZVLevelEditor;

public enum BackgroundType
{
    Color,
    Image,
}

/// <summary>Shows a colour or images from the level's folder behind rooms.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.Environment])]
public sealed class LevelEvent_SetBackgroundColor : PictureLayerEvent
{
    [JsonProperty, ToggleGroup]
    public BackgroundType backgroundType { get; set; }

    /// <summary>
    /// Ignored by Run while the type is Color, so the names may stay filled in.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableIfImage)), Image]
    public override string[] image { get; set; } = [];

    /// <summary>
    /// Serves as the background itself or, with images, as their tint.
    /// </summary>
    [JsonProperty]
    public ColorOrPalette color { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(EnableFpsIf)), FloatInfo(0)]
    public float fps { get; set; } = 30;

    [
        JsonProperty(enableIfMethod: nameof(EnableIfImage)),
        Dropdown([
            nameof(ContentMode.ScaleToFill),
            nameof(ContentMode.AspectFit),
            nameof(ContentMode.AspectFill),
            nameof(ContentMode.Center),
            nameof(ContentMode.Tiled),
        ])
    ]
    public override ContentMode contentMode { get; set; } = ContentMode.ScaleToFill;

    /// <summary>
    /// Marked not to be shown, yet it is a saved property and Run applies it.
    /// </summary>
    [JsonProperty, DontShow]
    public TextureFilter filter { get; set; }

    /// <summary>
    /// The on-top room excludes images, because Run needs an actual room to hold the texture layer.
    /// </summary>
    public bool EnableIfImage() => backgroundType == BackgroundType.Image && !rooms.Contains(ZVEditorConstants.OnTopIndex);

    public override string GetTooltipText() => TooltipText.Names(image, 5);

    /// <summary>
    /// Ties the base class's image handling to the chosen type.
    /// </summary>
    protected override bool showsImages => backgroundType == BackgroundType.Image;

    public override void Run() =>
        RunOnBeatInRooms(number =>
        {
            // Read when the beat arrives, so a palette colour is resolved at that moment.
            var shade = color.ToColor();
            // The colour path multiplies red, green and blue by alpha: 0.8 at alpha 0.5 becomes
            // 0.4. It comes before the room lookup, so it also works for a number that has no
            // room; the image path returns then.
            if (backgroundType == BackgroundType.Color)
                Vfx.BgColor(new Color(shade.r * shade.a, shade.g * shade.a, shade.b * shade.a, shade.a), number);
            else if (game.rooms.ElementAtOrDefault(number) is not { } room)
                return;
            else if (textures.Length == 0)
                room.HideTextureLayer(ZVSortingLayer.Background);
            else
                room.GetTextureLayer(ZVSortingLayer.Background)!
                    .Show(
                        Layer(Vfx.Dimmed(shade), fps) with
                        {
                            Filter =
                                filter == Zomvara.TextureFilter.Bilinear
                                    ? Zomvara.Engine.TextureFilter.Bilinear
                                    : Zomvara.Engine.TextureFilter.Point,
                        }
                    );
        });
}
