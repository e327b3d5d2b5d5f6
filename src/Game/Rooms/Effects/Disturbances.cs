namespace Zomvara;

/// <summary>Flickering pictures before everything else that a camera shows.</summary>
/// <param name="parent">Stands in the middle of the picture.</param>
public sealed class Disturbances(Transform parent, int order, int layer)
{
    private const int FastFrames = 60;
    private const int SlowFrames = 8;

    private static readonly Dictionary<ZVThemeFX, string> pictures = new()
    {
        [ZVThemeFX.Noise] = "Noise",
        [ZVThemeFX.GlitchObstruction] = "Glitch",
    };

    private readonly Dictionary<ZVThemeFX, GameObject> made = [];

    /// <summary>False for an effect that is none of these.</summary>
    public bool Show(ZVThemeFX fx, bool on)
    {
        if (!pictures.TryGetValue(fx, out var picture))
            return false;
        if (!made.TryGetValue(fx, out var shown) && on)
            made[fx] = shown = Make(picture);
        shown?.SetActive(on);
        return true;
    }

    private GameObject Make(string picture)
    {
        var place = new GameObject(picture, parent)
        {
            layer = layer,
            transform = { localPosition = new(-scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, 10) },
        };
        var sprite = place.AddComponent<SpriteRenderer>();
        sprite.sortingLayer = SortingLayer.Foreground;
        sprite.sortingOrder = order;
        place.AddComponent<SpriteAnimator>(a =>
            (a.sheet, a.defaultClip, a.speed) = (
                Resources.LoadSheet(PlaceLook.Folder + picture),
                picture,
                ZVBase.game.reducedFlash ? (float)SlowFrames / FastFrames : 1
            )
        );
        return place;
    }
}
