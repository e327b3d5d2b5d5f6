/*
 * Loads the mask images in Prepare and, on the beat, sets each chosen room to be masked by images,
 * by another room or by a key colour, or not at all.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_MaskRoom
{
    private Texture2D?[] masks = [];

    public override IEnumerator<Wait> Prepare()
    {
        masks = ZVEditorUtils.LoadLevelTextures(images);
        return base.Prepare();
    }

    public override void Run()
    {
        // If the list is empty or its first image is null, the event turns into one that removes
        // the mask.
        if (maskType == MaskType.Image && masks is not [not null, ..])
            maskType = MaskType.None;
        foreach (var number in roomsUsage == RoomsUsage.ManyRooms ? rooms : [y])
            if (game.rooms.ElementAtOrDefault(number) is { } room)
                RunOnBeat(() => Mask(room));
    }

    private void Mask(ZVRoom room)
    {
        room.roomMask = null;
        if (maskType == MaskType.Color)
            room.SetColorMask(keyColor.ToColor(), colorCutoff / 100f, colorFeathering / 100f);
        else if (maskType == MaskType.Room)
            room.SetRoomMask(sourceRoom);
        else if (maskType == MaskType.Image)
            room.ShowMasks(masks, fps);
        // Set on each call, so switching to one kind of mask turns the other off.
        room.SetUsingMask(maskType is MaskType.Room or MaskType.Image);
        room.SetUsingChromakey(maskType == MaskType.Color);
        room.SetMaskAlphaMode(maskType != MaskType.None && alphaMode == AlphaMode.Inverted);
    }
}
