using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A part of a texture with the point that lies on the object's position.</summary>
public sealed class Sprite
{
    public string name { get; init; } = "";
    public required Texture texture { get; init; }

    /// <summary>In pixels from the texture's top left.</summary>
    public int x { get; init; }
    public int y { get; init; }
    public int width { get; init; }
    public int height { get; init; }

    /// <summary>From the top left of the sprite, in pixels.</summary>
    public Vector2 anchor { get; init; }

    /// <summary>Left, top, right, bottom: what nine-slicing does not stretch.</summary>
    public (int left, int top, int right, int bottom) border { get; init; }

    /// <summary>The whole texture, its middle on the position unless told otherwise.</summary>
    public static Sprite Of(Texture texture, Vector2? anchor = null) => new()
    {
        name = texture.name,
        texture = texture,
        width = texture.width,
        height = texture.height,
        anchor = anchor ?? new Vector2(texture.width / 2f, texture.height / 2f),
    };
}
