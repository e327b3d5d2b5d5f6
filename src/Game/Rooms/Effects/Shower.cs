using System.Numerics;

namespace Zomvara;

/// <summary>What falls or rises through a room, by its effect: pictures, how many a second, from where and how fast.</summary>
public sealed record Shower(string[] Pictures, float Rate, float FromY, Vector3 Velocity, float Seconds, float Ahead = 8, float Gravity = 0)
{
    private const int Above = 205;
    private const int Below = -8;
    private const int Order = 70;
    private const float BurstDegrees = 40;
    private const float BurstLeans = 25;

    private static readonly string[] petals = ["Petals1", "Petals2", "Petals3"];

    private static readonly Dictionary<ZVThemeFX, Shower> all = new()
    {
        [ZVThemeFX.FallingPetals] = new(petals, 5, Above, new(-14, -26, 0), 9),
        [ZVThemeFX.FallingPetalsInstant] = new(petals, 5, Above, new(-14, -26, 0), 9, 20),
        [ZVThemeFX.FallingPetalsSnow] = new(["PetalsSnow1", "PetalsSnow2", "PetalsSnow3"], 8, Above, new(-10, -30, 0), 8),
        [ZVThemeFX.FallingLeaves] = new(["Leaves1", "Leaves2", "Leaves3"], 4, Above, new(-18, -30, 0), 8, 10),
        [ZVThemeFX.Snow] = new(["Snow"], 24, Above, new(-6, -34, 0), 7),
        [ZVThemeFX.Confetti] = new(
            ["Confetti1", "Confetti2", "Confetti3", "Confetti4", "Confetti5", "Confetti6"],
            12,
            Above,
            new(0, -44, 0),
            6
        ),
        [ZVThemeFX.ConfettiBurst] = new(
            ["Confetti1", "Confetti2", "Confetti3", "Confetti4", "Confetti5", "Confetti6"],
            0,
            Below,
            default,
            4,
            0,
            -110
        ),
        [ZVThemeFX.Embers] = new(["Embers"], 0, Below, new(4, 40, 0), 6),
        [ZVThemeFX.Diamonds] = new(["Diamonds"], 0, Above, new(0, -40, 0), 6),
    };

    /// <summary>Showers that levels start by name. Those of the effects have the names of the effects.</summary>
    private static readonly Dictionary<string, Shower> presets = new()
    {
        ["leaves1"] = new(["Leaves1"], 1.5f, Above, new(-18, -30, 0), 8, 0),
        ["leaves2"] = new(["Leaves2"], 1.5f, Above, new(-22, -26, 0), 9, 0),
        ["leaves3"] = new(["Leaves3"], 1.5f, Above, new(-14, -34, 0), 7, 0),
    };

    internal static void Register()
    {
        foreach (var (name, shower) in presets.Concat(all.Select(static s => new KeyValuePair<string, Shower>(s.Key.ToString(), s.Value))))
            Templates.Register(scrVfxControl.ParticlePresetPath + name, shower.Build);
    }

    public static bool Has(ZVThemeFX fx) => all.ContainsKey(fx);

    /// <summary>Particles over the whole width of a room.</summary>
    public static ParticleSystem Make(ZVThemeFX fx, Transform parent)
    {
        var place = new GameObject(fx.ToString(), parent);
        all[fx].Build(place);
        place.SetActive(false);
        return place.GetComponent<ParticleSystem>()!;
    }

    private void Build(GameObject place)
    {
        place.transform.localPosition = new Vector3(scrVfxControl.CanvasWidth / 2f, FromY, 0);
        var particles = place.AddComponent<ParticleSystem>();
        particles.sprites = [.. Pictures.SelectMany(static p => Resources.LoadSheet(PlaceLook.Folder + p).frames)];
        particles.shape = EmitShape.Line;
        particles.shapeSize = new Vector3(scrVfxControl.CanvasWidth * 1.4f, 0, 0);
        particles.rate = Rate;
        particles.startVelocity = Velocity;
        particles.startSpeed = (-8, 8);
        particles.lifetime = (Seconds * 0.8f, Seconds);
        particles.gravity = new Vector3(0, Gravity, 0);
        particles.sortingLayer = SortingLayer.ForegroundParticles;
        particles.sortingOrder = Order;
    }

    /// <summary>Is there as if it had been falling for a while.</summary>
    public static void Begin(ZVThemeFX fx, ParticleSystem particles)
    {
        particles.gameObject.SetActive(true);
        particles.Restart();
        particles.Simulate(all[fx].Ahead);
        if (fx == ZVThemeFX.ConfettiBurst)
            Burst(particles);
    }

    /// <summary>Confetti from both lower corners, inwards; as often as it is asked for.</summary>
    public static void Burst(ParticleSystem particles)
    {
        if (ZVBase.conductor.isScrubbing)
            return;
        particles.shape = EmitShape.Cone;
        particles.arc = BurstDegrees;
        particles.startSpeed = (90, 260);
        particles.spin = (-360, 360);
        foreach (var side in (int[])[-1, 1])
        {
            particles.arcStart = 90 + side * BurstLeans - BurstDegrees / 2;
            particles.EmitAt(particles.transform.TransformPoint(new Vector3(side * scrVfxControl.CanvasWidth / 2f, 0, 0)), 40);
        }
    }
}
