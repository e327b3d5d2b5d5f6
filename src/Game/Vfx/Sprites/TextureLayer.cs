using System.Numerics;

namespace Zomvara;

/// <summary>What a level's own background or foreground shows, and how it moves. Speeds are pixels a second, or a pulse.</summary>
public readonly record struct TextureLayer(Texture2D?[] Textures, ContentMode Mode, Color Color, float Fps)
{
    public Engine.TextureFilter Filter { get; init; }
    public TilingType Tiling { get; init; }
    public Vector2 Speed { get; init; }

    /// <summary>How long a change of speed, or a step, takes.</summary>
    public float Seconds { get; init; }
    public Ease Ease { get; init; }

    /// <summary>In beats; the first one counts from 0 in the coming bar.</summary>
    public float PulseEvery { get; init; }
    public float FirstPulse { get; init; }
}
