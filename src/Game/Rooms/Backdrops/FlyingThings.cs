using System.Numerics;

namespace Zomvara;

/// <summary>Small pictures in the depth of a backdrop. They fly towards the eye, or fall from above.</summary>
/// <param name="Rate">How many come in a second.</param>
public readonly record struct FlyingThings(string Sheet, float Rate)
{
    private const float Near = 170;
    private const float FlySpeed = 130;
    private const float FallSpeed = 75;
    private const float FallFrom = 430;
    private const float FallNear = 260;
    private const float FallFar = 720;
    private const float TurnFps = 7;

    /// <summary>So many pictures show the thing turning round. A single one is turned as it is.</summary>
    public int TurnFrames { get; init; }
    public bool Spins { get; init; }
    public bool Falls { get; init; }
    public Color? Tint { get; init; }

    /// <summary>Makes the things larger than most.</summary>
    public float Scale { get; init; }

    /// <summary>Makes the things, switched on and everywhere in the picture already.</summary>
    public ParticleSystem Make(Transform parent, uint seed)
    {
        var things = new GameObject(Sheet, parent).AddComponent<ParticleSystem>();
        things.sprites = [.. Resources.LoadSheet(PlaceBuilder.Folder + Sheet).frames];
        things.shape = EmitShape.Box;
        things.rate = Rate;
        things.startSize = Scale > 0 ? (2 * Scale, 4 * Scale) : (2, 4);
        things.seed = seed;
        if (TurnFrames > 0)
        {
            things.framesPerThing = TurnFrames;
            things.framesPerSecond = TurnFps;
        }
        if (Spins)
        {
            things.startAngle = (0, 360);
            things.spin = (-60, 60);
        }
        if (Tint is { } tint)
            things.startColor = things.endColor = tint;
        var seconds = Falls ? LetFall(things) : LetFly(things);
        things.lifetime = (seconds, seconds);
        things.Play();
        things.Simulate(seconds);
        return things;
    }

    private static float LetFly(ParticleSystem things)
    {
        things.transform.localPosition = new Vector3(0, 0, BackdropCamera.Far);
        things.shapeSize = new Vector3(1800, 1000, 0);
        things.startVelocity = new Vector3(0, 0, -FlySpeed);
        return (BackdropCamera.Far - Near) / FlySpeed;
    }

    private static float LetFall(ParticleSystem things)
    {
        things.transform.localPosition = new Vector3(0, FallFrom, (FallNear + FallFar) / 2);
        things.shapeSize = new Vector3(1300, 0, FallFar - FallNear);
        things.startVelocity = new Vector3(0, -FallSpeed, 0);
        return 2 * FallFrom / FallSpeed;
    }
}
