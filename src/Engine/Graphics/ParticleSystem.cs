using System.Numerics;

namespace Zomvara.Engine;

/// <summary>One living particle. Positions are in the system's space, or in the world's.</summary>
public struct Particle
{
    public Vector3 position, velocity;
    public float angle, spin, size, age, lifetime;
    public Color color;
    public int frame;
}

public enum EmitShape { Point, Circle, Box, Line, Cone }

/// <summary>Many small sprites that fly on their own. The same seed gives the same flight.</summary>
public sealed class ParticleSystem : Renderer
{
    public Sprite[] sprites { get; set; } = [];
    public int capacity { get; set; } = 1000;

    /// <summary>Particles a second while it emits.</summary>
    public float rate { get; set; }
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

    /// <summary>Degrees that a circle or cone spreads over, and where they begin.</summary>
    public float arc { get; set; } = 360;
    public float arcStart { get; set; }

    /// <summary>Flies on where it was let go, though the object moves away.</summary>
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

    private Particle[] living = [];

    public void Play() => isPlaying = true;
    public void Pause() => isPlaying = false;

    /// <summary>No new ones; the living ones fly on, or go too.</summary>
    public void Stop(bool clear = false)
    {
        emitting = false;
        if (clear) Clear();
    }

    public void Clear() => count = 0;

    public void Emit(int number) => throw new NotImplementedException();

    /// <summary>Lets so many seconds pass at once.</summary>
    public void Simulate(float seconds) => throw new NotImplementedException();
}
