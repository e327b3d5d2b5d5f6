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
    public (int left, int top, int right, int bottom) clear { get; init; }

    /// <summary>Textures like this one with only the outlines or only the glow, for sprites that bring their own borders.</summary>
    public Texture? outlineTexture { get; init; }
    public Texture? glowTexture { get; init; }

    internal KeptBorders.Place KeptOutline;
    internal KeptBorders.Place KeptGlow;

    internal ref readonly SpriteQuad Quad
    {
        get
        {
            if (!hasQuad)
                MakeQuad();
            return ref quad;
        }
    }

    private SpriteQuad quad;
    private bool hasQuad;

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

    /// <summary>Cuts the clear borders off a rectangle in which the whole sprite is drawn.</summary>
    internal SpriteQuad WithoutClear(in SpriteQuad q)
    {
        if (clear == default)
            return q;
        var (x, y) = ((q.right - q.left) / width, (q.top - q.bottom) / height);
        var (u, v) = ((q.u1 - q.u0) / width, (q.v1 - q.v0) / height);
        return new SpriteQuad(
            q.left + clear.left * x,
            q.bottom + clear.bottom * y,
            q.right - clear.right * x,
            q.top - clear.top * y,
            q.u0 + clear.left * u,
            q.v0 + clear.bottom * v,
            q.u1 - clear.right * u,
            q.v1 - clear.top * v
        );
    }

    private void MakeQuad()
    {
        float w = texture.width;
        float h = texture.height;
        quad = new SpriteQuad(
            -anchor.X,
            anchor.Y - height,
            width - anchor.X,
            anchor.Y,
            x / w,
            1 - (y + height) / h,
            (x + width) / w,
            1 - y / h
        );
        hasQuad = true;
    }
}
