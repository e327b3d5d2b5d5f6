/*
 * Sets how rooms are masked: by images, by another room, by a key colour, or not at all. Decode
 * settles which images and rooms the event has, and Prepare has the images loaded into masks. Run
 * then checks that array and calls Mask for each room on the beat. Prepare must come before Run,
 * because an image mask without a first texture counts as no mask.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>
/// Image stands first and is therefore the default of an event that sets nothing.
/// </summary>
public enum MaskType
{
    Image,
    Room,
    Color,
    None,
}

public enum AlphaMode
{
    Normal,
    Inverted,
}

/// <summary>Shows only a part of a room: where a mask image or another room is opaque, or where a colour isn't.</summary>
[LevelEventInfo(block: "Room")]
public sealed class LevelEvent_MaskRoom : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public MaskType maskType { get; set; }

    [JsonProperty("image", enableIfMethod: nameof(EnableIfImage)), Image]
    public string[] images { get; set; } = [];

    [JsonProperty(enableIfMethod: nameof(EnableFpsIf))]
    public float fps { get; set; } = 30;

    [JsonProperty(enableIfMethod: nameof(EnableIfRoom)), IntInfo(0, ZVEditorConstants.RoomCount - 1), Dropdown]
    public int sourceRoom { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIfColor))]
    public ColorOrPalette keyColor { get; set; } = Color.white;

    [JsonProperty(enableIfMethod: nameof(EnableIfColor)), IntInfo(0, 100), Slider("%")]
    public int colorCutoff { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableIfColor)), IntInfo(0, 100), Slider("%")]
    public int colorFeathering { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableAlphaModeIf)), ToggleGroup(icons: true)]
    public AlphaMode alphaMode { get; set; }

    public bool EnableIfImage() => maskType == MaskType.Image;

    /// <summary>
    /// One image has no frames to go through, so the rate is enabled from two images on.
    /// </summary>
    public bool EnableFpsIf() => EnableIfImage() && images.Length > 1;

    public bool EnableIfRoom() => maskType == MaskType.Room;

    public bool EnableIfColor() => maskType == MaskType.Color;

    public bool EnableAlphaModeIf() => maskType != MaskType.None;

    public override string GetTooltipText() => TooltipText.Names(images, 4);

    protected override void Decode(EventFields fields)
    {
        // Taken out before the base decodes, because the same key also belongs to the list of
        // images.
        var single = fields.TakeText("image");
        base.Decode(fields);
        // An empty text gives an empty list, not a list with one empty name.
        if (single is not null)
            images = single == "" ? [] : [single];
        // The event is for the room on whose line it is, unless the file has other rooms.
        if (fields.Has(roomsKey))
            roomsUsage = RoomsUsage.ManyRooms;
    }

    private Texture2D?[] masks = [];

    public override IEnumerator<Wait> Prepare()
    {
        // One place for each image, in the same order. PreparePictures gets this array to fill,
        // and Run reads it later.
        masks = new Texture2D?[images.Length];
        return PreparePictures(images, masks);
    }

    public override void Run()
    {
        // Checked once for all rooms, before the callback is set up. Only the first texture
        // counts: a null further back doesn't change the type.
        if (maskType == MaskType.Image && masks is not [not null, ..])
            maskType = MaskType.None;
        RunOnBeat(() =>
        {
            // Either the event's list of rooms or just the one on its line. Numbers without a room
            // are skipped.
            foreach (var number in roomsUsage == RoomsUsage.ManyRooms ? rooms : [y])
                if (game.rooms.ElementAtOrDefault(number) is { } room)
                    Mask(room);
        });
    }

    private void Mask(ZVRoom room)
    {
        // A room that doesn't exist masks nothing.
        if (maskType == MaskType.Room && game.rooms.ElementAtOrDefault(sourceRoom) is null)
            return;
        // Cleared first, so the old mask doesn't stay when the new type is a colour or none.
        room.roomMask = null;
        // Percent become shares: a cutoff of 25 is passed as 0.25.
        if (maskType == MaskType.Color)
            room.SetColorMask(keyColor.ToColor(), colorCutoff / 100f, colorFeathering / 100f);
        else if (maskType == MaskType.Room)
            room.SetRoomMask(sourceRoom);
        else if (maskType == MaskType.Image)
            room.ShowMasks(masks, fps: fps);
        room.SetUsingMask(maskType is MaskType.Room or MaskType.Image);
        room.SetUsingChromakey(maskType == MaskType.Color);
        // Without a mask the mode is never inverted, even if the event still holds that setting.
        room.SetMaskAlphaMode(maskType != MaskType.None && alphaMode == AlphaMode.Inverted);
    }
}
