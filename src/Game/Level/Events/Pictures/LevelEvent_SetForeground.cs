/*
 * Shows tinted images in front of the listed rooms on the beat, or clears that layer. The base
 * class supplies the textures and builds the layer from the common settings; this class adds the
 * colour and frame rate.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shows images from the level's folder in front of rooms.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.Environment])]
public sealed class LevelEvent_SetForeground : PictureLayerEvent
{
    [JsonProperty, Image]
    public override string[] image { get; set; } = [];

    /// <summary>
    /// Tints the images, and its alpha is passed on unmultiplied.
    /// </summary>
    [JsonProperty]
    public ColorOrPalette color { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(EnableFpsIf)), FloatInfo(0)]
    public float fps { get; set; } = 30;

    [
        JsonProperty,
        Dropdown([
            nameof(ContentMode.ScaleToFill),
            nameof(ContentMode.AspectFit),
            nameof(ContentMode.AspectFill),
            nameof(ContentMode.Center),
            nameof(ContentMode.Tiled),
        ])
    ]
    public override ContentMode contentMode { get; set; } = ContentMode.ScaleToFill;

    public override string GetTooltipText() => TooltipText.Names(image, 4);

    /// <summary>
    /// Wraps a single name in an array; the one name it tests for gives no images.
    /// </summary>
    protected override string[] ImagesOf(string single) => single == "" ? [] : [single];

    public override void Run() =>
        RunOnBeatInRooms(room =>
        {
            var layer = Vfx.GetForegroundTextureLayer(room);
            // An event without textures is how a level takes an earlier foreground away.
            if (textures.Length == 0)
                layer.Hide();
            else
                layer.Show(Layer(color.ToColor(), fps));
        });
}
