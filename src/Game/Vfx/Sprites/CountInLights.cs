namespace Zomvara;

/// <summary>Builds the four spotlights that count oneshot rows in.</summary>
public static class CountInLights
{
    private const int FromMiddle = 90;
    private const int Order = 40;

    /// <summary>Where each begins to swing; it ends where its neighbour begins.</summary>
    private static readonly float[] angles = [-122, -55, 122, 55];

    /// <param name="parent">Stands in the picture's middle.</param>
    public static OneshotSpotlights Make(Transform parent, int layer, bool isRoomSpotlight) =>
        GameObject.Assemble(() =>
        {
            var root = new GameObject("OneshotSpotlights", parent) { layer = layer };
            var lights = root.AddComponent<OneshotSpotlights>();
            lights.isRoomSpotlight = isRoomSpotlight;
            lights.containers = new GameObject[angles.Length];
            lights.transforms = new Transform[angles.Length];
            lights.sprites = new SheetSprite[angles.Length];
            for (var i = 0; i < angles.Length; i++)
            {
                lights.containers[i] = new GameObject("Spotlight" + i, root.transform);
                var pivot = lights.transforms[i] = new GameObject("Pivot", lights.containers[i].transform).transform;
                pivot.x = i % 2 == 0 ? -FromMiddle : FromMiddle;
                pivot.angle = angles[i];
                // Lit from the side, as the angles count.
                var cone = lights.sprites[i] = new GameObject("Cone", pivot)
                {
                    transform = { localEulerAngles = new(0, 0, 90) },
                }.AddComponent<SheetSprite>();
                cone.sprite = Resources.LoadSprite("Effects/SpotlightCone");
                cone.sortingOrder = Order;
                cone.sortingLayer = SortingLayer.Foreground;
                // Light, not paper: what it falls on stays to be seen.
                cone.blend = Blend.Additive;
                cone.color = Color.white.WithAlpha(0.3f);
            }
            lights.Layout(-1);
            return lights;
        });
}
