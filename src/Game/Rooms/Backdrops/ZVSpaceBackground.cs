/*
 * Furnishes a backdrop of outer space, with drifting stars and asteroids, a planet and a ship, and
 * can switch it to a close view. Register stores the template, whose callback runs Furnish for
 * each new root. Furnish creates the things of both views and hides the near planet, so that
 * SwitchToCloseupMode only has to swap what is visible.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Outer space with a planet that has a cold, and a ship. Seen from close up, only the planet's edge is there.</summary>
public sealed class ZVSpaceBackground : ZVBase
{
    private const float CloseupAsteroidSpeed = 3;

    public Transform planet = null!;
    public ParticleSystem stars = null!;
    public ParticleSystem asteroids = null!;
    public GameObject ship = null!;
    public bool isCloseup;
    private GameObject planetNear = null!;

    /// <summary>Only a new backdrop shows the ship again.</summary>
    public void SwitchToCloseupMode()
    {
        isCloseup = true;
        ship.SetActive(false);
        planet.gameObject.SetActive(false);
        planetNear.SetActive(true);
        // Only the asteroids speed up; the stars keep their pace.
        asteroids.simulationSpeed = CloseupAsteroidSpeed;
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVSpaceBackground>(),
            static root =>
            {
                // Each root gets its own builder, so the sorting order counts from the start
                // again.
                var place = new PlaceBuilder(root, 0);
                root.AddComponent<ZVSpaceBackground>(space => space.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        place.Layer("Space_Background");
        // The sheet needs at least three frames for the ranges below. Four frames make a list of
        // ten: the first three come three times each, the last one once.
        stars = Drifting(place, "Space_Star", 1.6f, 5, 6);
        // The last one is rare.
        stars.sprites = [.. stars.sprites[..3], .. stars.sprites[..3], .. stars.sprites];
        // On every eighth beat it sneezes.
        planet = place.Nodding("Space_Planet", frames: [0, 1, 0, 1, 0, 1, 0, 1, 0, 1, 0, 1, 0, 1, 2, 2]).transform;
        asteroids = Drifting(place, "Space_Asteroid", 0.7f, 16, 30);
        asteroids.spin = (-50, 50);
        var flying = place.Clip("Space_Ship", plays: "Space_Ship");
        ship = flying.gameObject;
        planetNear = place.Layer("Space_PlanetNear").gameObject;
        planetNear.SetActive(false);
    }

    /// <summary>Things that cross the sky to the left.</summary>
    private static ParticleSystem Drifting(PlaceBuilder place, string sheet, float rate, float slowest, float fastest)
    {
        const float margin = 20;
        const float skyHeight = 90;
        // Things start a margin beyond the right edge, so that they do not pop up in view. The box
        // has no width, only height, which spreads them over the sky.
        var things = new GameObject(sheet, place.picture)
        {
            transform = { localPosition = new Vector3(scrVfxControl.ZVWidth + margin, -skyHeight / 2, 0) },
        }.AddComponent<ParticleSystem>();
        things.sprites = [.. Resources.LoadSheet(PlaceBuilder.Folder + sheet).frames];
        things.shape = EmitShape.Box;
        things.shapeSize = new Vector3(0, skyHeight, 0);
        // The mean of both speeds, to the left: 16 and 30 give -23.
        things.startVelocity = new Vector3(-(slowest + fastest) / 2, 0, 0);
        // The time to cross the picture and a margin on either side, so a thing ends only when it
        // is out of view. The speed here must match the one above.
        var seconds = (scrVfxControl.ZVWidth + 2 * margin) / ((slowest + fastest) / 2);
        things.lifetime = (seconds, seconds);
        things.rate = rate;
        things.sortingLayer = SortingLayer.Background;
        // Raises the builder's order, so that what is added next does not share this place.
        things.sortingOrder = place.order++;
        things.Play();
        // Runs one whole lifetime ahead: the first things have then reached the left side, and the
        // sky is filled from the first frame.
        things.Simulate(seconds);
        return things;
    }
}
