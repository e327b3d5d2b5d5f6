using System.Numerics;

namespace Zomvara.Engine;

public enum SpriteMode
{
    Simple,

    /// <summary>The sprite is repeated over <see cref="SpriteRenderer.size"/>.</summary>
    Tiled,

    /// <summary>The sprite is stretched to <see cref="SpriteRenderer.size"/>, but its borders are not.</summary>
    Sliced,
}

public enum MaskInteraction
{
    None,
    VisibleInside,
    VisibleOutside,
}

/// <summary>Draws a sprite at the object's position.</summary>
public unsafe class SpriteRenderer : Renderer
{
    /// <summary>A tiled sprite with more tiles is a mistake in a level and isn't drawn.</summary>
    private const int MaxTiles = 20000;

    // Space in units that an outline and a glow need around the sprite
    private const float OutlineWidth = 1;
    private const float GlowWidth = 3;

    private Color tint = Color.white;
    private uint packed = uint.MaxValue;

    public Sprite? sprite { get; set; }

    public Color color
    {
        get => tint;
        set
        {
            tint = value;
            packed = value.Packed;
        }
    }

    public bool flipX { get; set; }
    public bool flipY { get; set; }
    public SpriteMode mode { get; set; }

    /// <summary>The size in units, for the tiled and the sliced mode. The anchor keeps its relative position.</summary>
    public Vector2 size { get; set; }

    /// <summary>The look, which several sprites can share. Null draws the plain sprite.</summary>
    public SpriteLook? look { get; set; }

    /// <summary>True when a <see cref="CommonBorder"/> draws the border for several sprites together.</summary>
    public bool leavesBorder { get; set; }

    public Blend blend { get; set; } = Blend.Normal;
    public MaskInteraction maskInteraction { get; set; }

    /// <summary>
    /// A sprite in front of this one. While both show the same picture at the same place, this one isn't drawn. The picture must not have clear
    /// pixels.
    /// </summary>
    public SpriteRenderer? cover { get; set; }

    /// <summary>Scrolls a tiled sprite within its rectangle, in units.</summary>
    public Vector2 textureOffset { get; set; }

    /// <summary>A different pivot or a repeated texture, for the simple mode.</summary>
    public SpriteShift? shift { get; set; }

    public Tween TweenColor(Color to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color, v => color = v, to, seconds, o.On(this));

    public Tween TweenAlpha(float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => color.a, v => color = color.WithAlpha(v), to, seconds, o.On(this));

    protected internal override void Collect(DrawList list)
    {
        if (sprite is not { } s || isClear || isCovered)
            return;
        ref readonly var m = ref transform.worldMatrix;
        var q = QuadOf(s);
        var place = look is null ? 0 : list.Look(look);
        var hasBorder = place != 0 && look!.HasBorder && !leavesBorder;
        if (!Sees(list.view, m, q, hasBorder ? GlowWidth : 0))
            return;
        if (maskInteraction != MaskInteraction.None)
            list.PrepareMasks(sortingLayer);

        var state = new DrawState(
            s.texture,
            material is not null && blend == Blend.Normal ? material.blend : blend,
            material,
            maskInteraction
        );
        if (place != 0 && (hasBorder || look!.HasPrint) && mode != SpriteMode.Sliced || shift is { repeats: true })
        {
            AddFramed(list, state, m, s, q);
            return;
        }
        var use = place != 0 ? LookUse.Colours : LookUse.None;
        if (mode == SpriteMode.Tiled)
            AddTiles(list, state, m, s, q, place, use);
        else if (mode == SpriteMode.Sliced)
            AddSlices(list, state, m, s, q, place, use);
        else
        {
            if (leavesClearPixels && shift is null)
                q = s.WithoutClear(q);
            DrawList.WriteQuad(list.Reserve(1, state, use), m, q.left, q.bottom, q.right, q.top, q.u0, q.v0, q.u1, q.v1, packed, place);
        }
    }

    /// <summary>Draws only the border, and leaves out a band in which nobody sees it.</summary>
    internal void CollectBorder(DrawList list, (float Low, float High) hidden)
    {
        if (sprite is not { } s || isClear || look is not { HasBorder: true } || mode == SpriteMode.Sliced)
            return;
        ref readonly var m = ref transform.worldMatrix;
        var q = QuadOf(s);
        if (mode == SpriteMode.Simple && shift is null)
            q = s.WithoutClear(q);
        if (Sees(list.view, m, q, GlowWidth) && !AddKeptBorder(list, m, s, q, hidden))
            AddFramed(list, new DrawState(s.texture, blend), m, s, q, borderAlone: true, hidden);
    }

    /// <summary>Draws a border that was worked out before. Only borders of solid sprites in their full size are kept.</summary>
    private bool AddKeptBorder(DrawList list, in Matrix4x4 m, Sprite s, in SpriteQuad q, (float Low, float High) hidden)
    {
        var power = look!.outline ? 1 : look.glowPower;
        if (
            mode != SpriteMode.Simple
            || shift is not null
            || packed >> 24 != byte.MaxValue
            || power > 1
            || (look.outline ? s.outlineTexture : s.glowTexture) is not null
            || s.texture is not Texture2D { filter: TextureFilter.Point } picture
            || !IsWhole(m.M11, m.M12)
            || !IsWhole(m.M21, m.M22)
            || GraphicsDevice.Borders.Find(s, picture, look.outline) is not { } kept
        )
            return false;
        var width = look.outline ? OutlineWidth : GlowWidth;
        AddStrips(
            list,
            new DrawState(GraphicsDevice.Borders.texture, blend),
            LookUse.None,
            m,
            q with
            {
                u0 = kept.u0,
                v0 = kept.v0,
                u1 = kept.u1,
                v1 = kept.v1,
            },
            flipX ? -width : width,
            flipY ? -width : width,
            look.border.WithAlpha(look.border.a * power * look.opacity).Packed,
            0,
            hidden
        );
        return true;

        static bool IsWhole(float x, float y) => MathF.Abs(x * x + y * y - 1) < 0.001f;
    }

    private SpriteQuad QuadOf(Sprite s)
    {
        var q = s.Quad;
        if (mode != SpriteMode.Simple)
        {
            var (kx, ky) = (size.X / s.width, size.Y / s.height);
            q = q with { left = q.left * kx, right = q.right * kx, bottom = q.bottom * ky, top = q.top * ky };
        }
        else if (shift is not null)
            q = shift.Apply(q);
        if (flipX)
            q = q with { left = -q.left, right = -q.right };
        if (flipY)
            q = q with { bottom = -q.bottom, top = -q.top };
        return q;
    }

    /// <summary>True if drawing would change nothing. Many sprites are faded out but not disabled.</summary>
    private bool isClear => (packed >> 24 == 0 || look is { opacity: <= 0 }) && leavesClearPixels;

    private bool isCovered =>
        cover is { Enabled: true, visible: true, material: null, look: null } over
        && over.sprite == sprite
        && over.packed >> 24 == byte.MaxValue
        && over.blend == Blend.Normal
        && over.QuadOf(sprite!) == QuadOf(sprite!)
        && over.transform.worldMatrix == transform.worldMatrix;

    /// <summary>True if clear pixels change nothing. A shader may colour them.</summary>
    private bool leavesClearPixels => material is null && blend.second is (BlendFactor.OneMinusSrcAlpha or BlendFactor.One);

    private static bool Sees(in Rect view, in Matrix4x4 m, in SpriteQuad q, float margin)
    {
        var (halfWidth, halfHeight) = (Math.Abs(q.right - q.left) / 2 + margin, Math.Abs(q.top - q.bottom) / 2 + margin);
        var (x, y) = ((q.left + q.right) / 2, (q.bottom + q.top) / 2);
        var dx = m.M41 + x * m.M11 + y * m.M21 - (view.x + view.width / 2);
        var dy = m.M42 + x * m.M12 + y * m.M22 - (view.y + view.height / 2);
        return Math.Abs(dx) <= view.width / 2 + Math.Abs(m.M11) * halfWidth + Math.Abs(m.M21) * halfHeight
            && Math.Abs(dy) <= view.height / 2 + Math.Abs(m.M12) * halfWidth + Math.Abs(m.M22) * halfHeight;
    }

    /// <summary>
    /// Draws a sprite whose look depends on its frame. The rectangle grows by the width of the border, and the shader treats what lies
    /// outside of the sprite as transparent.
    /// </summary>
    private void AddFramed(
        DrawList list,
        in DrawState plain,
        in Matrix4x4 m,
        Sprite s,
        in SpriteQuad whole,
        bool borderAlone = false,
        (float Low, float High) hidden = default
    )
    {
        var q = mode == SpriteMode.Tiled ? Tiled(s, whole) : whole;
        var look = this.look ?? SpriteLook.Plain;
        var hasBorder = look.HasBorder && leavesBorder == borderAlone;
        var borderSheet = look.outline ? s.outlineTexture : s.glowTexture;
        var state = plain with { overlay = look.OverlayToUse, noise = look.NoiseToUse, border = hasBorder ? borderSheet : null };
        // The local size of one unit in the world
        var unitX = 1 / Math.Max(new Vector2(m.M11, m.M12).Length(), .001f);
        var unitY = 1 / Math.Max(new Vector2(m.M21, m.M22).Length(), .001f);
        var width = look.outline ? OutlineWidth : GlowWidth;
        if (!hasBorder || state.border is not null)
            width = 0;
        var (x, y) = (width * unitX * Math.Sign(q.right - q.left), width * unitY * Math.Sign(q.top - q.bottom));
        var (du, dv) = ((q.u1 - q.u0) / (q.right - q.left), (q.v1 - q.v0) / (q.top - q.bottom));
        ref readonly var frame = ref s.Quad;
        var place = list.WriteLook(
            look,
            new LookFrame(
                // A negative number of repetitions mirrors the sprite.
                new Vector4(MathF.Min(q.u0, q.u1), MathF.Min(q.v0, q.v1), MathF.Max(q.u0, q.u1), MathF.Max(q.v0, q.v1)),
                new Vector4(frame.u0, frame.v0, frame.u1 - frame.u0, frame.v1 - frame.v0),
                mode == SpriteMode.Tiled || shift is { repeats: true },
                hasBorder ? new Vector2(Math.Abs(du) * unitX, Math.Abs(dv) * unitY) : default,
                state.border is not null
            )
        );
        AddStrips(list, state, borderAlone ? LookUse.Border : LookUse.Frame, m, q, x, y, packed, place, hidden);
    }

    /// <summary>Draws a rectangle that is larger by x and y on each side, without the band that is hidden.</summary>
    private static void AddStrips(
        DrawList list,
        in DrawState state,
        LookUse use,
        in Matrix4x4 m,
        in SpriteQuad q,
        float x,
        float y,
        uint color,
        int place,
        (float Low, float High) hidden
    )
    {
        var (du, dv) = ((q.u1 - q.u0) / (q.right - q.left), (q.v1 - q.v0) / (q.top - q.bottom));
        var (low, high) = (q.bottom - y, q.top + y);
        if (hidden.Low < hidden.High && low < high)
        {
            if (high > hidden.High)
                Write(list.Reserve(1, state, use), m, q, MathF.Max(low, hidden.High), high);
            if (low < hidden.Low)
                Write(list.Reserve(1, state, use), m, q, low, MathF.Min(high, hidden.Low));
            return;
        }
        Write(list.Reserve(1, state, use), m, q, low, high);

        void Write(Vertex* to, in Matrix4x4 m, in SpriteQuad q, float bottom, float top) =>
            DrawList.WriteQuad(
                to,
                m,
                q.left - x,
                bottom,
                q.right + x,
                top,
                q.u0 - x * du,
                q.v0 + (bottom - q.bottom) * dv,
                q.u1 + x * du,
                q.v0 + (top - q.bottom) * dv,
                color,
                place
            );
    }

    /// <summary>The offset of the first tile, which begins outside of the upper left corner when the sprite scrolls.</summary>
    private Vector2 TileStart(Sprite s) => new(Wrap(textureOffset.X, s.width) - s.width, Wrap(-textureOffset.Y, s.height) - s.height);

    /// <summary>The whole tiled area as a single quad, with texture positions beyond the sprite's frame.</summary>
    private SpriteQuad Tiled(Sprite s, in SpriteQuad q)
    {
        var (du, dv, start) = ((q.u1 - q.u0) / s.width, (q.v1 - q.v0) / s.height, TileStart(s));
        var (u0, v1) = (q.u0 - start.X * du, q.v1 + start.Y * dv);
        return q with { u0 = u0, v1 = v1, u1 = u0 + Math.Abs(q.right - q.left) * du, v0 = v1 - Math.Abs(q.top - q.bottom) * dv };
    }

    private void AddTiles(DrawList list, in DrawState state, in Matrix4x4 m, Sprite s, in SpriteQuad q, int place, LookUse use)
    {
        if (s.width <= 0 || s.height <= 0)
            return;
        var whole = s.Quad;
        var (du, dv) = ((whole.u1 - whole.u0) / s.width, (whole.v1 - whole.v0) / s.height);
        var (width, height) = (Math.Abs(q.right - q.left), Math.Abs(q.top - q.bottom));
        var (sx, sy) = (Math.Sign(q.right - q.left), Math.Sign(q.top - q.bottom));
        var start = TileStart(s);
        var clear = leavesClearPixels ? s.clear : default;
        if ((width / s.width + 2) * (height / s.height + 2) > MaxTiles)
            return;
        for (var y = start.Y; y < height; y += s.height)
        {
            for (var x = start.X; x < width; x += s.width)
            {
                var (x0, x1) = (Math.Max(x + clear.left, 0), Math.Min(x + s.width - clear.right, width));
                var (y0, y1) = (Math.Max(y + clear.top, 0), Math.Min(y + s.height - clear.bottom, height));
                if (x1 <= x0 || y1 <= y0)
                    continue;
                DrawList.WriteQuad(
                    list.Reserve(1, state, use),
                    m,
                    q.left + x0 * sx,
                    q.top - y1 * sy,
                    q.left + x1 * sx,
                    q.top - y0 * sy,
                    whole.u0 + (x0 - x) * du,
                    whole.v1 - (y1 - y) * dv,
                    whole.u0 + (x1 - x) * du,
                    whole.v1 - (y0 - y) * dv,
                    packed,
                    place
                );
            }
        }
    }

    private void AddSlices(DrawList list, in DrawState state, in Matrix4x4 m, Sprite s, in SpriteQuad q, int place, LookUse use)
    {
        var (width, height) = (Math.Abs(q.right - q.left), Math.Abs(q.top - q.bottom));
        var (sx, sy) = (Math.Sign(q.right - q.left), Math.Sign(q.top - q.bottom));
        // Borders that don't fit shrink in proportion.
        var kx = Math.Min(1, width / Math.Max(1, s.border.left + s.border.right));
        var ky = Math.Min(1, height / Math.Max(1, s.border.top + s.border.bottom));
        var (du, dv) = ((q.u1 - q.u0) / s.width, (q.v1 - q.v0) / s.height);
        Span<float> x = [q.left, q.left + s.border.left * kx * sx, q.right - s.border.right * kx * sx, q.right];
        Span<float> y = [q.bottom, q.bottom + s.border.bottom * ky * sy, q.top - s.border.top * ky * sy, q.top];
        Span<float> u = [q.u0, q.u0 + s.border.left * du, q.u1 - s.border.right * du, q.u1];
        Span<float> v = [q.v0, q.v0 + s.border.bottom * dv, q.v1 - s.border.top * dv, q.v1];
        for (var j = 0; j < 3; j++)
        for (var i = 0; i < 3; i++)
            if (x[i] != x[i + 1] && y[j] != y[j + 1])
                DrawList.WriteQuad(
                    list.Reserve(1, state, use),
                    m,
                    x[i],
                    y[j],
                    x[i + 1],
                    y[j + 1],
                    u[i],
                    v[j],
                    u[i + 1],
                    v[j + 1],
                    packed,
                    place
                );
    }

    private static float Wrap(float value, float length) => value - MathF.Floor(value / length) * length;
}
