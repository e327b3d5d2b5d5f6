/*
 * Builds the airport hall from drawn layers and keeps clouds drifting left behind its windows.
 * Register stores a template whose callback adds the component and lets Furnish fill it; OnStart
 * then starts an endless tween for each cloud that Furnish put into scrollingClouds.
 */
namespace Zomvara;

/// <summary>The airport's hall, with clouds behind its windows.</summary>
public sealed class ZVAirport : ZVEnvironment
{
    /// <summary>The middle of the drawn place.</summary>
    public const float HomeX = 300;
    private const float CloudsEndX = -600;

    /// <summary>The last one is the fastest.</summary>
    public Transform[] scrollingClouds = [];
    public Transform landingPlane = null!;

    protected override void OnStart()
    {
        base.OnStart();
        // Counts from the end of the array, so that the last cloud gets the shortest time: 100
        // seconds, then 266.6 and 433.2 for those before it.
        for (var j = 0; j < scrollingClouds.Length; j++)
            scrollingClouds[^(j + 1)]
                .TweenLocalX(
                    CloudsEndX,
                    (j * 1.666f + 1) * 100,
                    new()
                    {
                        ease = Ease.Linear,
                        loops = -1,
                        loop = LoopKind.Restart,
                    }
                );
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVAirport>(),
            static root =>
            {
                var place = new PlaceBuilder(root, HomeX);
                root.AddComponent<ZVAirport>(airport => airport.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        place.Layer("Airport_Sky");
        scrollingClouds = [.. Enumerable.Range(0, 3).Select(i => Cloud(place, i))];
        landingPlane = place.Layer("Airport_LandingPlane").transform;
        place.Layer("Airport_Hall");
        place.Layer("Airport_Belt");
        place.Nodding("Airport_Luggage");
        place.Nodding("Airport_Traveller");
        place.Ambience("sndAmbienceAirport", this);
    }

    /// <summary>A cloud comes again from behind the right edge while it leaves on the left.</summary>
    private static Transform Cloud(PlaceBuilder place, int number)
    {
        var cloud = place.Group("Cloud");
        place.Layer("Airport_Cloud", cloud, number);
        // The second copy stands 600 to the right and has the same number. When the group reaches
        // -600, this copy is where the first one began, so the jump back to the start doesn't
        // show.
        place.Layer("Airport_Cloud", cloud, number).transform.x = -CloudsEndX;
        return cloud;
    }
}
