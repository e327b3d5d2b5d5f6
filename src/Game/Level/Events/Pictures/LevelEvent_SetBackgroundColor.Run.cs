/*
 * Fills the background of each listed room with a colour or shows images there on the beat.
 * Prepare loads the images and has to run before Run, which reads them from textures. An image
 * background without textures hides the layer.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetBackgroundColor
{
    /// <summary>
    /// Stays empty for a colour background, and Run takes an empty array as "hide".
    /// </summary>
    private Texture2D?[] textures = [];

    public override IEnumerator<Wait> Prepare()
    {
        // Loading here keeps the file work out of the beat's callback.
        if (backgroundType == BackgroundType.Image)
            textures = ZVEditorUtils.LoadLevelTextures(image);
        return base.Prepare();
    }

    public override void Run()
    {
        foreach (var number in rooms)
            RunOnBeat(() =>
            {
                // A plain colour is multiplied by its alpha: red 1 at alpha 0.5 becomes 0.5. For
                // images the shade tints the texture and is dimmed without touching its alpha. The
                // first pulse is at beat - 1, as the event counts from 1.
                var shade = color.ToColor();
                if (backgroundType == BackgroundType.Color)
                    Vfx.BgColor(new Color(shade.r * shade.a, shade.g * shade.a, shade.b * shade.a, shade.a), number);
                else if (game.rooms.ElementAtOrDefault(number) is not { } room)
                    return;
                else if (textures.Length == 0)
                    room.HideTextureLayer(ZVSortingLayer.Background);
                else
                    room.GetTextureLayer(ZVSortingLayer.Background)!
                        .Show(
                            new TextureLayer(textures, contentMode, shade.WithBrightness(Vfx.backgroundDimming, fadeAlpha: false), fps)
                            {
                                Filter =
                                    filter == Zomvara.TextureFilter.Bilinear
                                        ? Zomvara.Engine.TextureFilter.Bilinear
                                        : Zomvara.Engine.TextureFilter.Point,
                                Tiling = tilingType,
                                Speed = speed,
                                Seconds = Seconds(duration),
                                Ease = ease,
                                PulseEvery = interval,
                                FirstPulse = beat - 1,
                            }
                        );
            });
    }
}
