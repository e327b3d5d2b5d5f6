using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A particle. Its position is in the system's local space, or in the world.</summary>
public struct Particle
{
    public Vector3 position;
    public Vector3 velocity;
    public float angle;
    public float spin;
    public float size;
    public float age;
    public float lifetime;
    public Color color;
    public int frame;
}

public enum EmitShape
{
    Point,
    Circle,
    Box,
    Line,
    Cone,
}

/// <summary>Many small sprites that fly on their own. The same seed gives the same movement.</summary>
public sealed class ParticleSystem : Renderer
{
    /// <summary>The maximum length of a step. Longer times are divided, so that the result doesn't depend on the frame rate.</summary>
    private const float StepSeconds = 1 / 30f;

    /// <summary>The maximum number of seconds for one call of <see cref="Simulate"/>.</summary>
    private const float MaxSimulatedSeconds = 600;

    private readonly SpriteLook ownLook = new();
    private Particle[] living = [];
    private float dueParticles;
    private uint state;

    public Sprite[] sprites { get; set; } = [];

    /// <summary>So many sprites in a row belong to one thing. A particle shows those of its thing in turn.</summary>
    public int framesPerThing { get; set; } = 1;

    /// <summary>The speed at which a particle changes its sprite.</summary>
    public float framesPerSecond { get; set; }

    /// <summary>Particles begin with any sprite of their thing, and not always with the first.</summary>
    public bool randomFirstFrame { get; set; } = true;
    public int capacity { get; set; } = 1000;

    /// <summary>Particles a second while it emits.</summary>
    public float rate { get; set; }

    /// <summary>Particles at the beginning of each run.</summary>
    public int burst { get; set; }
    public (float min, float max) lifetime { get; set; } = (1, 1);
    public (float min, float max) startSpeed { get; set; } = (0, 0);
    public (float min, float max) startSize { get; set; } = (1, 1);
    public (float min, float max) startAngle { get; set; } = (0, 0);
    public (float min, float max) spin { get; set; } = (0, 0);
    public Color startColor { get; set; } = Color.white;
    public Color endColor { get; set; } = Color.white;
    public AnimationCurve? sizeOverLife { get; set; }
    public Vector3 gravity { get; set; }
    public Vector3 startVelocity { get; set; }
    public EmitShape shape { get; set; }
    public Vector3 shapeSize { get; set; } = Vector3.One;

    /// <summary>The angle in degrees that a circle or cone covers, beginning at <see cref="arcStart"/>.</summary>
    public float arc { get; set; } = 360;
    public float arcStart { get; set; }

    /// <summary>The direction of new particles, from 0 (away from the shape) to 1 (random).</summary>
    public float randomDirection { get; set; }

    /// <summary>When true, particles don't move with the object.</summary>
    public bool inWorldSpace { get; set; }
    public float simulationSpeed { get; set; } = 1;
    public bool unscaledTime { get; set; }
    public bool loop { get; set; } = true;
    public float duration { get; set; } = 5;
    public bool playOnStart { get; set; } = true;
    public uint seed { get; set; } = 1;
    public bool emitting { get; set; } = true;
    public float opacity { get; set; } = 1;
    public Color overlay { get; set; } = Color.clear;

    public bool isPlaying { get; private set; }
    public float time { get; private set; }
    public int count { get; private set; }
    public Span<Particle> particles => living.AsSpan(0, count);

    /// <summary>Another system, which emits particles where one of this system ends.</summary>
    public ParticleSystem? afterwards { get; set; }
    public int afterwardsCount { get; set; } = 1;

    /// <summary>
    /// Checks where new particles may begin, by their position in the world. Those for which it returns false are left out.
    /// </summary>
    public Predicate<Vector3>? mayBegin { get; set; }

    public void Play()
    {
        isPlaying = true;
        emitting = true;
        if (time >= duration)
            time = 0;
    }

    public void Pause() => isPlaying = false;

    /// <summary>Stops emitting. The existing particles fly on, or are removed.</summary>
    public void Stop(bool clear = false)
    {
        emitting = false;
        if (clear)
            Clear();
    }

    public void Clear() => count = 0;

    /// <summary>Starts from the beginning, with the same movement for the same seed.</summary>
    public void Restart()
    {
        Clear();
        time = 0;
        dueParticles = 0;
        state = 0;
        Play();
    }

    public void Emit(int number)
    {
        for (var i = 0; i < number && count < capacity; i++)
            Begin(Vector3.Zero);
    }

    /// <summary>Emits particles around another point of the world.</summary>
    public void EmitAt(Vector3 point, int number)
    {
        var from = transform.InverseTransformPoint(point);
        for (var i = 0; i < number && count < capacity; i++)
            Begin(from);
    }

    /// <summary>Simulates some seconds at once.</summary>
    public void Simulate(float seconds)
    {
        for (var left = Math.Min(seconds, MaxSimulatedSeconds); left > 0; left -= StepSeconds)
            Step(Math.Min(left, StepSeconds));
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (playOnStart)
            Play();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (isPlaying)
            Simulate((unscaledTime ? Time.unscaledDeltaTime : Time.deltaTime) * simulationSpeed);
    }

    protected internal override void Collect(DrawList list)
    {
        if (sprites.Length == 0)
            return;
        var place = inWorldSpace ? Matrix4x4.Identity : transform.worldMatrix;
        var look = 0;
        if (opacity != 1 || overlay.a > 0)
        {
            ownLook.opacity = opacity;
            ownLook.overlay = overlay;
            look = list.Look(ownLook);
        }
        for (var i = 0; i < count; i++)
        {
            ref var p = ref living[i];
            var age = p.age / p.lifetime;
            var size = p.size * (sizeOverLife?.Evaluate(age) ?? 1);
            if (size == 0)
                continue;
            var sprite = sprites[FrameOf(p) % sprites.Length];
            ref readonly var q = ref sprite.Quad;
            var (sin, cos) = MathF.SinCos(p.angle * (MathF.PI / 180));
            var m = new Matrix4x4(
                cos * size,
                sin * size,
                0,
                0,
                -sin * size,
                cos * size,
                0,
                0,
                0,
                0,
                1,
                0,
                p.position.X,
                p.position.Y,
                p.position.Z,
                1
            );
            if (!inWorldSpace)
                m *= place;
            var color = Color.Lerp(startColor, endColor, age) * p.color;
            unsafe
            {
                DrawList.WriteQuad(
                    list.Reserve(
                        1,
                        new DrawState(sprite.texture, material?.blend ?? Blend.Normal, material),
                        look != 0 ? LookUse.Colours : LookUse.None
                    ),
                    m,
                    q.left,
                    q.bottom,
                    q.right,
                    q.top,
                    q.u0,
                    q.v0,
                    q.u1,
                    q.v1,
                    color.Packed,
                    look
                );
            }
        }
    }

    private int FrameOf(in Particle p)
    {
        if (framesPerThing <= 1)
            return p.frame;
        var first = p.frame / framesPerThing * framesPerThing;
        var start = randomFirstFrame ? p.frame - first : 0;
        return first + (start + (int)(p.age * framesPerSecond)) % framesPerThing;
    }

    private void Step(float seconds)
    {
        for (var i = 0; i < count; i++)
        {
            ref var p = ref living[i];
            if (p.age + seconds >= p.lifetime)
            {
                if (afterwards is { } next)
                    next.EmitAt(inWorldSpace ? p.position : transform.TransformPoint(p.position), afterwardsCount);
                // The last particle takes its place in the list and is moved next.
                living[i--] = living[--count];
                continue;
            }
            Fly(ref p, seconds);
        }
        if (time == 0 && emitting)
            Emit(burst);
        time += seconds;
        if (time >= duration && loop)
            time -= duration;
        if (!emitting || time >= duration)
            return;
        // Each particle begins at its own time within the step, so the movement doesn't depend on the frame rate.
        for (dueParticles += rate * seconds; dueParticles >= 1; dueParticles--)
        {
            if (count >= capacity)
                dueParticles = dueParticles % 1 + 1;
            else if (Begin(Vector3.Zero))
                Fly(ref living[count - 1], (dueParticles - 1) / rate);
        }
    }

    private void Fly(ref Particle p, float seconds)
    {
        p.age += seconds;
        p.position += (p.velocity + gravity * (seconds / 2)) * seconds;
        p.velocity += gravity * seconds;
        p.angle += p.spin * seconds;
    }

    private bool Begin(Vector3 from)
    {
        if (living.Length <= count)
            Array.Resize(ref living, Math.Min(Math.Max(capacity, 1), Math.Max(16, living.Length * 2)));
        var (place, way) = Start();
        // All random numbers are drawn even for particles that are left out, so that the others move the same.
        var p = new Particle
        {
            position = from + place,
            velocity = way * Between(startSpeed) + startVelocity,
            angle = Between(startAngle),
            spin = Between(spin),
            size = Between(startSize),
            lifetime = Math.Max(Between(lifetime), 1e-3f),
            color = Color.white,
            frame = sprites.Length > 1 ? (int)(Next() * sprites.Length) : 0,
        };
        if (inWorldSpace)
        {
            p.position = transform.TransformPoint(p.position);
            p.velocity = transform.TransformVector(p.velocity);
        }
        if (mayBegin is not null && !mayBegin(inWorldSpace ? p.position : transform.TransformPoint(p.position)))
            return false;
        living[count++] = p;
        return true;
    }

    private (Vector3 place, Vector3 way) Start()
    {
        var (a, b) = (Next(), Next());
        var (sin, cos) = MathF.SinCos((arcStart + a * arc) * (MathF.PI / 180));
        var away = new Vector3(cos, sin, 0);
        var (place, way) = shape switch
        {
            EmitShape.Circle => (away * MathF.Sqrt(b) * shapeSize, away),
            EmitShape.Box => (new Vector3(a - .5f, b - .5f, Next() - .5f) * shapeSize, Vector3.UnitY),
            EmitShape.Line => (new Vector3((a - .5f) * shapeSize.X, 0, 0), Vector3.UnitY),
            _ => (Vector3.Zero, away),
        };
        if (randomDirection <= 0)
            return (place, way);
        var (y, x) = MathF.SinCos(Next() * MathF.Tau);
        return (place, Vector3.Lerp(way, new Vector3(x, y, 0), randomDirection));
    }

    private float Between((float min, float max) range) => range.min + (range.max - range.min) * Next();

    /// <summary>The next random number from 0 (included) to 1 (excluded). It depends only on the seed.</summary>
    private float Next()
    {
        if (state == 0)
            state = seed * 2654435769 | 1;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (state >> 8) / 16777216f;
    }
}
