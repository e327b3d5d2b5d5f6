using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// Borders of sprites, which are worked out once and then kept in one texture. Without that, each pixel of a glow would read up to 24 points
/// of the sprite in every frame.
/// </summary>
internal sealed unsafe class KeptBorders
{
    private const int Size = 1024;

    /// <summary>Three units for a glow, and a clear one: a rotated sprite would show its neighbour otherwise.</summary>
    private const int Margin = 4;

    private static readonly SpriteLook outline = new() { border = Color.white };
    private static readonly SpriteLook glow = new() { border = Color.white, outline = false };

    /// <summary>The borders that aren't in the texture yet.</summary>
    private readonly DrawList list = new();

    /// <summary>Grows when the texture is begun anew, so that no sprite relies on its old place.</summary>
    private int edition;
    private int nextX;
    private int nextY;
    private int rowHeight;
    private bool isFull;

    public RenderTexture texture { get; } = new(Size, Size) { name = "Borders" };
    public bool hasNew => list.quadCount > 0;

    public void BeginFrame()
    {
        if (isFull)
            Reset();
    }

    public void Reset()
    {
        edition++;
        nextX = nextY = rowHeight = 0;
        isFull = false;
        Begin();
    }

    /// <summary>The new borders. They must be drawn before anything that was collected together with them.</summary>
    public DrawList Take()
    {
        list.End();
        return list;
    }

    public void Begin()
    {
        list.Clear();
        list.Begin(null);
        list.passes[0].viewProjection = Matrix4x4.CreateOrthographicOffCenter(0, Size, 0, Size, -1, 1);
    }

    /// <summary>
    /// The place of a sprite's border, with the part of the texture that belongs to the sprite without its clear edges. The border lies in and
    /// around it. Null if there is no room in this frame.
    /// </summary>
    public SpriteQuad? Find(Sprite sprite, Texture2D picture, bool outlined)
    {
        ref var place = ref outlined ? ref sprite.KeptOutline : ref sprite.KeptGlow;
        var q = sprite.WithoutClear(sprite.Quad);
        if ((place.edition, place.version) != (edition, picture.version) && !Add(q, picture, outlined ? outline : glow, ref place))
            return null;
        return q with
        {
            u0 = place.x / Size,
            v0 = place.y / Size,
            u1 = (place.x + q.right - q.left) / Size,
            v1 = (place.y + q.top - q.bottom) / Size,
        };
    }

    private bool Add(in SpriteQuad q, Texture2D picture, SpriteLook look, ref Place place)
    {
        var (width, height) = ((int)(q.right - q.left) + 2 * Margin, (int)(q.top - q.bottom) + 2 * Margin);
        if (width > Size / 2 || height > Size / 2)
            return false;
        if (nextX + width > Size)
            (nextX, nextY, rowHeight) = (0, nextY + rowHeight, 0);
        if (nextY + height > Size)
        {
            isFull = true;
            return false;
        }
        var unit = new Vector2(1f / picture.width, 1f / picture.height);
        var bounds = new Vector4(q.u0, q.v0, q.u1, q.v1);
        var written = list.WriteLook(look, new LookFrame(bounds, new Vector4(q.u0, q.v0, q.u1 - q.u0, q.v1 - q.v0), unit: unit));
        DrawList.WriteQuad(
            list.Reserve(1, new DrawState(picture, Blend.Replace), LookUse.Border),
            Matrix4x4.Identity,
            nextX,
            nextY,
            nextX + width,
            nextY + height,
            q.u0 - Margin * unit.X,
            q.v0 - Margin * unit.Y,
            q.u1 + Margin * unit.X,
            q.v1 + Margin * unit.Y,
            Color.white.Packed,
            written
        );
        place = new Place(edition, picture.version, nextX + Margin, nextY + Margin);
        nextX += width;
        rowHeight = Math.Max(rowHeight, height);
        return true;
    }

    internal readonly record struct Place(int edition, int version, float x, float y);
}
