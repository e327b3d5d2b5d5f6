using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A part of a texture, with an anchor that lies on the object's position.</summary>
public sealed class Sprite
{
    public string name { get; init; } = "";
    public required Texture texture { get; init; }

    /// <summary>The rectangle in the texture, in pixels from its top left.</summary>
    public int x { get; init; }
    public int y { get; init; }
    public int width { get; init; }
    public int height { get; init; }

    /// <summary>The anchor in pixels from the sprite's top left.</summary>
    public Vector2 anchor { get; init; }

    /// <summary>The widths of the borders that nine-slicing doesn't stretch.</summary>
    public (int left, int top, int right, int bottom) border { get; init; }

    /// <summary>The widths of the clear borders, which needn't be drawn. Without a graphics card, clear pixels cost as much as others.</summary>
    /// <remarks>A sprite that brings its own borders has none, or they would be cut off.</remarks>
    public (int left, int top, int right, int bottom) clear { get; init; }

    /// <summary>Textures like this one with only the outlines or only the glow, for sprites that bring their own borders.</summary>
    public Texture? outlineTexture { get; init; }
    public Texture? glowTexture { get; init; }

    internal ref readonly SpriteQuad Quad
    {
        get
        {
            MakeQuads();
            return ref quad;
        }
    }

    /// <summary>The quad without the clear borders.</summary>
    internal ref readonly SpriteQuad InkedQuad
    {
        get
        {
            MakeQuads();
            return ref inkedQuad;
        }
    }

    private SpriteQuad quad;
    private SpriteQuad inkedQuad;
    private bool hasQuads;

    /// <summary>A sprite of the whole texture. By default its anchor is in the middle.</summary>
    public static Sprite Of(Texture texture, Vector2? anchor = null) =>
        new()
        {
            name = texture.name,
            texture = texture,
            width = texture.width,
            height = texture.height,
            anchor = anchor ?? new Vector2(texture.width / 2f, texture.height / 2f),
        };

    /// <summary>The same picture, with borders that nine-slicing doesn't stretch.</summary>
    public Sprite WithBorder(int left, int top, int right, int bottom) =>
        new()
        {
            name = name,
            texture = texture,
            x = x,
            y = y,
            width = width,
            height = height,
            anchor = anchor,
            border = (left, top, right, bottom),
        };

    private void MakeQuads()
    {
        if (hasQuads)
            return;
        quad = Part(0, 0, width, height);
        inkedQuad = Part(clear.left, clear.top, width - clear.right, height - clear.bottom);
        hasQuads = true;
    }

    /// <summary>The quad of a part, whose edges are given in pixels from the sprite's top left.</summary>
    private SpriteQuad Part(int left, int top, int right, int bottom)
    {
        float w = texture.width;
        float h = texture.height;
        return new SpriteQuad(
            left - anchor.X,
            anchor.Y - bottom,
            right - anchor.X,
            anchor.Y - top,
            (x + left) / w,
            1 - (y + bottom) / h,
            (x + right) / w,
            1 - (y + top) / h
        );
    }
}
