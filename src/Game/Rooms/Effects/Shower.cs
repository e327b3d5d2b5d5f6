using System.Numerics;

namespace Zomvara;

/// <summary>What falls, rises or flies through a room: its pictures, how many a second, where they begin, and how they move.</summary>
public sealed record Shower(string[] Pictures, float Rate, Vector3 Velocity, float Seconds)
{
    private const int Above = 207;
    private const int Below = -8;
    private const int Order = 70;
    private const float TurnsAtFps = 7.5f;
    private const int MaxPerSecond = 500;
    private const string Diamonds = "diamonds";

    private static readonly string[] petals = ["petals1", "petals2", "petals3"];
    private static readonly string[] confetti = ["Confetti1", "Confetti2", "Confetti3", "Confetti4", "Confetti5", "Confetti6"];

    /// <summary>By the names that levels know. Of three, the first is far away and the last near.</summary>
    private static readonly Dictionary<string, Shower> presets = new()
    {
        ["petals1"] = new(["Petals1"], 7, new(-10, -20, 0), 12),
        ["petals2"] = new(["Petals2"], 5, new(-15, -28, 0), 9),
        ["petals3"] = new(["Petals3"], 3, new(-22, -40, 0), 7),
        ["petalsSnow1"] = new(["PetalsSnow1"], 9, new(-7, -22, 0), 11),
        ["petalsSnow2"] = new(["PetalsSnow2"], 6, new(-11, -31, 0), 8),
        ["petalsSnow3"] = new(["PetalsSnow3"], 4, new(-16, -42, 0), 6),
        ["leaves1"] = new(["Leaves1"], 5, new(-14, -24, 0), 10),
        ["leaves2"] = new(["Leaves2"], 3.5f, new(-20, -33, 0), 8),
        ["leaves3"] = new(["Leaves3"], 2, new(-28, -45, 0), 6),
        ["snow"] = new(["Snow"], 30, new(-6, -34, 0), 7) { Turns = false },
        ["confetti"] = new(confetti, 26, new(0, -44, 0), 6),
        ["confettiBurstL"] = Thrown(65),
        ["confettiBurstR"] = Thrown(115),
        ["embersVFX"] = new(["Embers"], 12, new(4, 40, 0), 6) { Rises = true },
        [Diamonds] = new(["Diamonds"], 10, default, 3),
    };

    /// <summary>What each effect consists of, and how many seconds ago it seems to have begun.</summary>
    private static readonly Dictionary<ZVThemeFX, (string[] Presets, float Ahead)> effects = new()
    {
        [ZVThemeFX.FallingPetals] = (petals, 8),
        [ZVThemeFX.FallingPetalsInstant] = (petals, 20),
        [ZVThemeFX.FallingPetalsSnow] = (["petalsSnow1", "petalsSnow2", "petalsSnow3"], 8),
        [ZVThemeFX.FallingLeaves] = (["leaves1", "leaves2", "leaves3"], 10),
        [ZVThemeFX.Snow] = (["snow"], 8),
        [ZVThemeFX.Confetti] = (["confetti"], 8),
        [ZVThemeFX.ConfettiBurst] = (["confettiBurstL", "confettiBurstR"], 0),
        [ZVThemeFX.Embers] = (["embersVFX"], 8),
        [ZVThemeFX.Diamonds] = ([Diamonds], 0),
    };

    /// <summary>Its pictures show it turning round.</summary>
    public bool Turns { get; init; } = true;

    /// <summary>It comes from below, and its pictures show how it ages.</summary>
    public bool Rises { get; init; }

    /// <summary>Where it is thrown to, once, in degrees. Null for what goes on and on.</summary>
    public float? ThrownTo { get; init; }

    internal static void Register()
    {
        foreach (var (name, shower) in presets)
            Templates.Register(scrVfxControl.ParticlePresetPath + name, shower.Build);
    }

    public static bool Has(ZVThemeFX fx) => effects.ContainsKey(fx);

    public static string[] PresetsOf(ZVThemeFX fx) => effects[fx].Presets;

    /// <summary>Levels choose how many there are: so many a second at an intensity of 1, and never more than these. Null for other effects.</summary>
    public static (float PerIntensity, float Rate)? MostOf(ZVThemeFX fx) =>
        fx switch
        {
            ZVThemeFX.Embers => (50, MaxPerSecond),
            ZVThemeFX.Diamonds => (10, MaxPerSecond),
            _ => null,
        };

    /// <summary>Makes particles over the whole width of a room, switched off.</summary>
    public static ParticleSystem Make(string preset, Transform parent)
    {
        var place = new GameObject(preset, parent);
        place.SetActive(false);
        presets[preset].Build(place);
        var particles = place.GetComponent<ParticleSystem>()!;
        // Begin starts them. What is thrown during a jump of the song clock would be thrown after it otherwise.
        particles.playOnStart = false;
        return particles;
    }

    /// <summary>Switches particles on. What is thrown is thrown again each time.</summary>
    public static void Begin(ZVThemeFX fx, ParticleSystem particles)
    {
        var isThrown = fx == ZVThemeFX.ConfettiBurst;
        if (particles.gameObject.activeSelf && !isThrown)
            return;
        particles.gameObject.SetActive(true);
        if (isThrown && ZVBase.conductor.isScrubbing)
        {
            particles.Stop(clear: true);
            return;
        }
        particles.Restart();
        particles.Simulate(effects[fx].Ahead);
    }

    private static Shower Thrown(float degrees) => new([.. confetti, "ConfettiBurst"], 0, default, 5) { ThrownTo = degrees };

    private void Build(GameObject place)
    {
        var middle = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 0);
        var particles = place.AddComponent<ParticleSystem>();
        particles.rate = Rate;
        particles.seed = (uint)Pictures[0].Length + (uint)Pictures[0][^1];
        if (Pictures[0] == "Diamonds")
        {
            place.transform.localPosition = middle;
            BeginAnywhere(particles, place.transform);
            return;
        }
        place.transform.localPosition = middle with { Y = Rises || ThrownTo is not null ? Below : Above };
        Draw(particles);
        particles.startVelocity = Velocity;
        if (ThrownTo is { } degrees)
        {
            Throw(particles, degrees);
            return;
        }
        particles.shape = EmitShape.Line;
        particles.shapeSize = new Vector3(scrVfxControl.CanvasWidth * 1.5f, 0, 0);
        particles.startSpeed = (-8, 8);
    }

    private void Draw(ParticleSystem particles)
    {
        const int turn = 4;
        particles.sprites = [.. Pictures.SelectMany(static p => Resources.LoadSheet(PlaceBuilder.Folder + p).frames)];
        particles.framesPerThing = Turns ? turn : 1;
        particles.framesPerSecond = Rises ? turn / Seconds : TurnsAtFps;
        particles.randomFirstFrame = !Rises;
        particles.lifetime = (Seconds * 0.8f, Seconds);
        particles.sortingLayer = SortingLayer.ForegroundParticles;
        particles.sortingOrder = Order;
    }

    /// <summary>From a lower corner up to the middle.</summary>
    private static void Throw(ParticleSystem particles, float degrees)
    {
        const float spread = 44;
        const int pieces = 70;
        particles.transform.x = degrees < 90 ? 0 : scrVfxControl.ZVWidth;
        particles.shape = EmitShape.Cone;
        particles.arc = spread;
        particles.arcStart = degrees - spread / 2;
        particles.startSpeed = (90, 290);
        particles.gravity = new Vector3(0, -150, 0);
        particles.burst = pieces;
        particles.loop = false;
    }

    /// <summary>Diamonds come out of points in the whole picture, which themselves can't be seen.</summary>
    private void BeginAnywhere(ParticleSystem points, Transform parent)
    {
        points.shape = EmitShape.Box;
        points.shapeSize = new Vector3(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight, 0);
        points.lifetime = (0.05f, 0.05f);
        var diamonds = new GameObject("Diamonds", parent).AddComponent<ParticleSystem>();
        Draw(diamonds);
        diamonds.shape = EmitShape.Circle;
        diamonds.shapeSize = default;
        diamonds.startSpeed = (18, 42);
        diamonds.randomDirection = 1;
        diamonds.sizeOverLife = AnimationCurve.Lines((0, 0), (0.12f, 1), (0.88f, 1), (1, 0));
        points.afterwards = diamonds;
    }
}
