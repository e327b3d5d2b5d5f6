/*
 * Settings for the room's quad are written straight to its material and are dropped while there is
 * none. The mask can come from SetMask, from another room's picture or from a timed sequence;
 * ShowMask sets it anew, with the other room before the sequence, and leaves the mask alone when
 * neither exists. The level's own two picture layers are made when first asked for and kept.
 */
namespace Zomvara;

// What the room's quad shows of its picture: how much of it, through which mask, without which colour.
public sealed partial class ZVRoom
{
    public ContentMode contentMode;

    /// <summary>Another room's picture as the mask; it goes before a sequence of pictures.</summary>
    public RenderTexture? roomMask;
    private Texture?[] maskTextures = [];
    private ZVTiledBackground? customBackground;
    private ZVTiledBackground? customForeground;
    private double maskStart;
    private float maskFps = 1;

    /// <summary>
    /// Not remembered here: the next ShowMask overrides it if there is a room mask or a sequence.
    /// </summary>
    public void SetMask(Texture? mask) => quadMaterial?.SetTexture("_MaskTex", mask);

    [LevelCall]
    public void SetRoomMask(int room)
    {
        // The cast turns -1 into 4294967295, so one comparison refuses negative and too large
        // numbers alike.
        if ((uint)room >= (uint)game.rooms.Length)
            return;
        SetMask(roomMask = game.rooms[room].renderTexture);
    }

    public void SetColorMask(Color color, float cutoff, float feathering)
    {
        quadMaterial?.SetColor("_KeyColor", color);
        quadMaterial?.SetFloat("_ColorCutoff", cutoff);
        // The shader gets the upper edge, not the width: cutoff 0.2 with feathering 0.1 sends 0.3.
        quadMaterial?.SetFloat("_ColorFeathering", cutoff + feathering);
    }

    /// <summary>Pictures that take turns as the mask.</summary>
    public void ShowMasks(Texture?[]? textures, Engine.TextureFilter filterMode = Engine.TextureFilter.Point, float fps = 0)
    {
        // Refuses null, an empty array and a null first picture, and the earlier sequence stays.
        // Later entries may be null.
        if (textures is not [not null, ..])
        {
            Log.Warning("SetRoomMask(): texture is null");
            return;
        }
        foreach (var texture in textures)
            texture?.filter = filterMode;
        // The array itself is kept, so changes the caller makes to it later show up in the mask.
        maskTextures = textures;
        maskStart = conductor.filmStart;
        maskFps = fps;
        gameObject.SetActive(true);
    }

    [LevelCall]
    public void SetMaskAlphaMode(bool inverted) => quadMaterial?.SetInt("_InvertMaskAlpha", inverted ? 1 : 0);

    [LevelCall]
    public void SetPremultiplyAlpha(bool enabled) => quadMaterial?.SetInt("_Premultiply", enabled ? 1 : 0);

    [LevelCall]
    public void SetUsingMask(bool usingMask) => quadMaterial?.SetInt("_UsingMask", usingMask ? 1 : 0);

    [LevelCall]
    public void SetUsingChromakey(bool usingChromakey) => quadMaterial?.SetInt("_UsingChromaKey", usingChromakey ? 1 : 0);

    /// <summary>Pictures of the level's own before or behind the rows; other layers have none.</summary>
    public ZVTiledBackground? GetTextureLayer(ZVSortingLayer sortingLayer) =>
        sortingLayer switch
        {
            ZVSortingLayer.Foreground => customForeground ??= ZVTiledBackground.Make(
                "CustomForeground",
                backgroundContainerCamera,
                SortingLayer.Foreground
            ),
            ZVSortingLayer.Background => customBackground ??= ZVTiledBackground.Make(
                "CustomBackground",
                backgroundContainerCamera,
                SortingLayer.Background
            ),
            _ => null,
        };

    /// <summary>
    /// Reads the fields directly, since GetTextureLayer would make a layer just to hide it.
    /// </summary>
    public void HideTextureLayer(ZVSortingLayer sortingLayer) =>
        (
            sortingLayer switch
            {
                ZVSortingLayer.Foreground => customForeground,
                ZVSortingLayer.Background => customBackground,
                _ => null,
            }
        )?.Hide();

    /// <summary>
    /// The background's case makes its layer if needed, so the result is not null.
    /// </summary>
    [LevelCall]
    public void SetCustomBackgroundDepth(int order) => GetTextureLayer(ZVSortingLayer.Background)!.sortingOrder = order;

    private void ShowMask()
    {
        // With 3 pictures at 2 a second, normal speed and 4 seconds gone, 8 % 3 shows index 2.
        // Before the start the remainder is negative and Max holds the first picture; so does an
        // fps of 0.
        if (roomMask is not null)
            SetMask(roomMask);
        else if (maskTextures.Length > 0)
            SetMask(maskTextures[(int)Math.Max(0, (conductor.filmTime - maskStart) * ZVTime.speed * maskFps % maskTextures.Length)]);
    }
}
