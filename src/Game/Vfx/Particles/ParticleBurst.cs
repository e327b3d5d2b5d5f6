/*
 * Throws a fixed number of particles once and then removes itself. Register stores one template
 * for each entry of the table, and has to run before Make can find a name. Build turns an entry
 * into a particle system with this component beside it; OnStart emits everything at once, and
 * OnFrameEnd destroys the object when no particle is left.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Particles that levels throw once, by name: what flies, how many, how fast in units a second, and how it falls.</summary>
public sealed class ParticleBurst : ZVBase
{
    private const string PublicFolder = "PublicPrefabs/CustomParticles/";
    private const int Order = 80;

    private readonly record struct Kind(
        string Name,
        string[] Pictures,
        int Number,
        (float, float) Speed,
        float Gravity,
        float Seconds,
        float Spin = 0
    );

    /// <summary>
    /// Gravity is an upward acceleration: below 0 particles fall, above 0 they rise, as Hearts and
    /// Bubbles do.
    /// </summary>
    private static readonly Kind[] kinds =
    [
        new("Hearts", ["Places/SmallHeart"], 12, (10, 50), 25, 1.6f),
        new("BrokenHearts", ["Places/SmallHeartBroken"], 8, (40, 80), -140, 1.4f),
        new("Sparks", ["Row/Spark/spark1", "Row/Spark/spark2", "Row/Spark/spark3"], 30, (40, 130), -160, 0.8f),
        new(
            "Confetti",
            ["Places/Confetti1", "Places/Confetti2", "Places/Confetti3", "Places/Confetti4", "Places/Confetti5", "Places/Confetti6"],
            50,
            (50, 160),
            -120,
            2.4f,
            Spin: 360
        ),
        new("Petals", ["Places/Petals1", "Places/Petals2", "Places/Petals3"], 16, (10, 45), -14, 3, 90),
        new("Leaves", ["Places/Leaves1", "Places/Leaves2", "Places/Leaves3"], 16, (10, 45), -18, 3, 90),
        new("Bubbles", ["Places/Bubbles1", "Places/Bubbles2", "Places/Bubbles3"], 14, (6, 30), 22, 2),
        new("Snow", ["Places/Snow"], 24, (8, 40), -20, 2.5f),
    ];

    private ParticleSystem system = null!;

    internal static void Register()
    {
        foreach (var kind in kinds)
            Templates.Register(PublicFolder + kind.Name, o => Build(o, kind));
    }

    /// <summary>Null if there are no particles of this name, or too many.</summary>
    public static GameObject? Make(string name) => Vfx.MakeForLevel(PublicFolder + name);

    protected override void OnStart()
    {
        base.OnStart();
        // Emitting the whole capacity makes Number both the limit and the size of the burst.
        system.Emit(system.capacity);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // Relies on OnStart having emitted already, since an empty system counts as finished.
        if (system.count == 0)
            gameObject.Destroy();
    }

    private static void Build(GameObject root, in Kind kind)
    {
        var particles = root.AddComponent<ParticleSystem>();
        particles.sprites = Array.ConvertAll(kind.Pictures, static p => Resources.LoadSprite(p));
        particles.capacity = kind.Number;
        particles.shape = EmitShape.Circle;
        particles.shapeSize = new Vector3(4, 4, 0);
        particles.startSpeed = kind.Speed;
        // The range reaches equally far both ways, so particles turn in either direction; a Spin
        // of 0 keeps them upright.
        particles.spin = (-kind.Spin, kind.Spin);
        particles.gravity = new Vector3(0, kind.Gravity, 0);
        // Lifetimes are spread so that the burst thins out instead of vanishing at once: Hearts
        // last from 0.96 to 1.6 s.
        particles.lifetime = (kind.Seconds * 0.6f, kind.Seconds);
        particles.sortingLayer = SortingLayer.ForegroundParticles;
        particles.sortingOrder = Order;
        // Set while the component is being added, so that OnStart finds the system.
        root.AddComponent<ParticleBurst>(b => b.system = particles);
    }
}
