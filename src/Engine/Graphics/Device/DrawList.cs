using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// Everything that a frame will draw, collected before it goes to the graphics card: vertices, the sprite looks that they refer to, and
/// draw calls. Renderers add to it in drawing order. What has the same state as the draw call before it joins that call.
/// </summary>
public sealed unsafe class DrawList
{
    internal enum CommandKind
    {
        Quads,
        Triangles,
        Mesh,
        Masks,
    }

    internal struct Command
    {
        public CommandKind kind;
        public DrawState state;
        public int firstQuad;
        public int quadCount;

        /// <summary>The number of vertices of free triangles.</summary>
        public int corners;

        public ShapeUse shape;

        /// <summary>How many clipping shapes are nested at this point.</summary>
        public int shapeDepth;

        /// <summary>The highest need among the looks in this draw call.</summary>
        public LookUse use;

        /// <summary>True for the first shapes of a layer, which clear older masks.</summary>
        public bool clearsMasks;

        public Mesh? mesh;
        public Matrix4x4 place;
        public Color color;
        public int look;
    }

    internal struct Pass
    {
        public Camera? camera;
        public Matrix4x4 viewProjection;
        public int firstCommand;
        public int commandCount;
        public bool usesDepth;
        public bool usesStencil;
    }

    /// <summary>The number of vectors in the record of a look. Look.glsl reads them in the same order.</summary>
    internal const int VectorsALook = 10;

    internal Vertex* vertices;
    internal int quadCount;
    internal Command[] commands = new Command[64];
    internal int commandCount;
    internal Pass[] passes = new Pass[8];
    internal int passCount;
    internal Vector4[] looks = new Vector4[VectorsALook * 64];
    internal int lookCount;

    private static int lastStamp;
    private int quadCapacity;
    private int stamp;
    private SortingLayer? maskedLayer;
    private int shapeDepth;

    /// <summary>The camera that is being collected. Null for what lies over the finished screen.</summary>
    public Camera? camera { get; private set; }

    /// <summary>Pixels of the target for each unit. Text is rasterised at this scale.</summary>
    public float pixelsPerUnit { get; private set; }

    /// <summary>The part of the world that the camera sees. See <see cref="Camera.View"/>.</summary>
    public Rect view { get; private set; }

    internal void Clear()
    {
        for (var i = 0; i < commandCount; i++)
            commands[i] = default;
        for (var i = 0; i < passCount; i++)
            passes[i] = default;
        quadCount = commandCount = passCount = 0;
        stamp = ++lastStamp;
        // Look 0 is the plain look.
        lookCount = 0;
        WriteLook(SpriteLook.Plain, LookFrame.Whole);
    }

    internal void Begin(Camera? camera)
    {
        this.camera = camera;
        maskedLayer = null;
        shapeDepth = 0;
        if (passCount == passes.Length)
            Array.Resize(ref passes, passCount * 2);
        ref var pass = ref passes[passCount++];
        pass.camera = camera;
        pass.firstCommand = commandCount;
        if (camera is null)
        {
            pass.viewProjection = Matrix4x4.CreateOrthographicOffCenter(0, Screen.width, 0, Screen.height, -10000, 10000);
            pixelsPerUnit = 1;
            view = new Rect(0, 0, Screen.width, Screen.height);
            return;
        }
        pass.viewProjection = camera.ViewProjection();
        pixelsPerUnit = camera.PixelsPerUnit;
        view = camera.View();
    }

    internal void End()
    {
        ref var pass = ref passes[passCount - 1];
        pass.commandCount = commandCount - pass.firstCommand;
    }

    internal void Free()
    {
        NativeMemory.Free(vertices);
        vertices = null;
        quadCapacity = 0;
    }

    /// <summary>
    /// Reserves quads of four vertices: lower left, lower right, upper left, upper right. All must be written before the next call.
    /// </summary>
    public Span<Vertex> Add(int quads, in DrawState state, bool looked = false) =>
        new(Reserve(quads, state, looked ? LookUse.Colours : LookUse.None), quads * 4);

    /// <summary>Adds a rectangle in the space of a matrix.</summary>
    public void AddQuad(in DrawState state, in Matrix4x4 place, Rect rect, Rect uv, Color color, int look = 0)
    {
        var v = Reserve(1, state, look != 0 ? LookUse.Colours : LookUse.None);
        WriteQuad(v, place, rect.xMin, rect.yMin, rect.xMax, rect.yMax, uv.xMin, uv.yMin, uv.xMax, uv.yMax, color.Packed, look);
    }

    /// <summary>
    /// Adds a rectangle that is clipped to another one in <paramref name="clipSpace"/>. Clipping moves the vertices and needs no draw call.
    /// </summary>
    public void AddQuad(in DrawState state, in Matrix4x4 place, Rect rect, Rect uv, Color color, in Matrix4x4 clipSpace, Rect clip)
    {
        if (!Matrix4x4.Invert(clipSpace, out var toClip))
            return;
        var m = place * toClip;
        if (m.M12 == 0 && m.M21 == 0 && m.M11 > 0 && m.M22 > 0)
        {
            var (x0, x1) = (Math.Max(rect.xMin, (clip.xMin - m.M41) / m.M11), Math.Min(rect.xMax, (clip.xMax - m.M41) / m.M11));
            var (y0, y1) = (Math.Max(rect.yMin, (clip.yMin - m.M42) / m.M22), Math.Min(rect.yMax, (clip.yMax - m.M42) / m.M22));
            if (x1 <= x0 || y1 <= y0)
                return;
            var (du, dv) = (uv.width / rect.width, uv.height / rect.height);
            AddQuad(
                state,
                place,
                Rect.MinMax(x0, y0, x1, y1),
                new Rect(uv.x + (x0 - rect.x) * du, uv.y + (y0 - rect.y) * dv, (x1 - x0) * du, (y1 - y0) * dv),
                color
            );
            return;
        }
        // A rotated rectangle becomes a polygon of up to eight corners. Each vector holds a position in clip space and a texture position.
        Span<Vector4> a = stackalloc Vector4[12];
        Span<Vector4> b = stackalloc Vector4[12];
        a[0] = Corner(m, rect.xMin, rect.yMin, uv.xMin, uv.yMin);
        a[1] = Corner(m, rect.xMax, rect.yMin, uv.xMax, uv.yMin);
        a[2] = Corner(m, rect.xMax, rect.yMax, uv.xMax, uv.yMax);
        a[3] = Corner(m, rect.xMin, rect.yMax, uv.xMin, uv.yMax);
        var n = Cut(a, 4, b, 1, 0, clip.xMin);
        n = Cut(b, n, a, -1, 0, -clip.xMax);
        n = Cut(a, n, b, 0, 1, clip.yMin);
        n = Cut(b, n, a, 0, -1, -clip.yMax);
        var packed = color.Packed;
        for (var i = 1; i + 1 < n; i += 2)
        {
            var v = Reserve(1, state, LookUse.None);
            v[0] = Back(a[0], clipSpace, packed);
            v[1] = Back(a[i], clipSpace, packed);
            // The polygon's corners go round, but a quad's go in rows, so the last two are swapped.
            v[3] = Back(a[i + 1], clipSpace, packed);
            v[2] = Back(a[Math.Min(i + 2, n - 1)], clipSpace, packed);
        }
    }

    /// <summary>
    /// Reserves free triangles, with three vertices each. Clipping shapes may be nested; what is drawn inside shows only where all of them
    /// are.
    /// </summary>
    public Span<Vertex> AddTriangles(int corners, in DrawState state, ShapeUse shape = ShapeUse.None)
    {
        if (shape == ShapeUse.Shape)
        {
            // Clipping shapes overwrite the masks in the stencil buffer.
            if (shapeDepth == 0)
                maskedLayer = null;
            passes[passCount - 1].usesStencil = true;
        }
        ref var c = ref NewCommand();
        c.kind = CommandKind.Triangles;
        c.state = state;
        c.firstQuad = quadCount;
        c.corners = corners;
        c.shape = shape;
        c.clearsMasks = shape == ShapeUse.Shape && shapeDepth == 0;
        c.shapeDepth = shapeDepth;
        if (shape == ShapeUse.Shape)
            shapeDepth++;
        else if (shape == ShapeUse.EndShape)
            shapeDepth--;
        NoteDepth(state.material);
        return new Span<Vertex>(Corners((corners + 3) / 4), corners);
    }

    /// <summary>Adds a mesh. Meshes never share a draw call.</summary>
    public void AddMesh(Mesh mesh, in DrawState state, in Matrix4x4 place, Color color, SpriteLook? look = null)
    {
        ref var c = ref NewCommand();
        c.kind = CommandKind.Mesh;
        c.state = look is null ? state : state with { overlay = look.OverlayToUse, noise = look.NoiseToUse };
        c.mesh = mesh;
        c.place = place;
        c.color = color;
        // Only a shader that knows the mesh's shape can draw a border.
        c.look = 0;
        c.use = LookUse.None;
        if (look is not null)
            c.look =
                look.HasBorder && state.material is not null ? WriteLook(look, LookFrame.Whole with { unit = Vector2.One }) : Look(look);
        if (c.look != 0)
            c.use = look!.NeedsFrame ? LookUse.Frame : LookUse.Colours;
        NoteDepth(state.material);
    }

    /// <summary>The index of a look in this frame's table, or 0 if it changes nothing.</summary>
    public int Look(SpriteLook look)
    {
        if (look.Stamp == stamp)
            return look.Place;
        look.Stamp = stamp;
        return look.Place = look.IsPlain ? 0 : WriteLook(look, LookFrame.Whole);
    }

    /// <summary>Must be called before a masked sprite is added. The masks of its layer are drawn into the stencil buffer once.</summary>
    internal void PrepareMasks(SortingLayer layer)
    {
        if (maskedLayer == layer)
            return;
        maskedLayer = layer;
        passes[passCount - 1].usesStencil = true;
        ref var c = ref NewCommand();
        c.kind = CommandKind.Masks;
        c.clearsMasks = true;
        c.firstQuad = quadCount;
        DrawOrder.AddMasks(this, layer);
    }

    internal void AddMaskShape(Texture texture, in Matrix4x4 place, in SpriteQuad q, float cutoff)
    {
        ref var last = ref commands[commandCount - 1];
        if (last.quadCount > 0 && last.state.texture != texture)
        {
            last = ref NewCommand();
            last.kind = CommandKind.Masks;
            last.firstQuad = quadCount;
        }
        last.state = new DrawState(texture, Blend.Normal);
        last.quadCount++;
        WriteQuad(Corners(1), place, q.left, q.bottom, q.right, q.top, q.u0, q.v0, q.u1, q.v1, Color.white.WithAlpha(cutoff).Packed, 0);
    }

    internal Vertex* Reserve(int quads, in DrawState state, LookUse use)
    {
        ref var last = ref commands[Math.Max(commandCount - 1, 0)];
        if (
            commandCount == passes[passCount - 1].firstCommand
            || last.kind != CommandKind.Quads
            || last.use == LookUse.Border != (use == LookUse.Border)
            || !last.state.Joins(state)
        )
        {
            last = ref NewCommand();
            last.state = state;
            last.firstQuad = quadCount;
            NoteDepth(state.material);
        }
        last.quadCount += quads;
        if (use > last.use)
            last.use = use;
        return Corners(quads);
    }

    internal static void WriteQuad(
        Vertex* v,
        in Matrix4x4 m,
        float left,
        float bottom,
        float right,
        float top,
        float u0,
        float v0,
        float u1,
        float v1,
        uint color,
        int look
    )
    {
        var origin = new Vector3(m.M41, m.M42, m.M43);
        var x = new Vector3(m.M11, m.M12, m.M13);
        var y = new Vector3(m.M21, m.M22, m.M23);
        var (low, high) = (origin + y * bottom, origin + y * top);
        var (l, r) = (x * left, x * right);
        v[0] = new Vertex
        {
            position = low + l,
            uv = new Vector2(u0, v0),
            color = color,
            look = look,
        };
        v[1] = new Vertex
        {
            position = low + r,
            uv = new Vector2(u1, v0),
            color = color,
            look = look,
        };
        v[2] = new Vertex
        {
            position = high + l,
            uv = new Vector2(u0, v1),
            color = color,
            look = look,
        };
        v[3] = new Vertex
        {
            position = high + r,
            uv = new Vector2(u1, v1),
            color = color,
            look = look,
        };
    }

    private Vertex* Corners(int quads)
    {
        if (quadCount + quads > quadCapacity)
        {
            quadCapacity = Math.Max(quadCapacity * 2, Math.Max(1024, quadCount + quads));
            vertices = (Vertex*)NativeMemory.Realloc(vertices, (nuint)quadCapacity * 4 * (nuint)sizeof(Vertex));
        }
        var at = vertices + quadCount * 4;
        quadCount += quads;
        return at;
    }

    private ref Command NewCommand()
    {
        if (commandCount == commands.Length)
            Array.Resize(ref commands, commandCount * 2);
        return ref commands[commandCount++];
    }

    private void NoteDepth(Material? material)
    {
        if (material is { depthTest: true } or { depthWrite: true })
            passes[passCount - 1].usesDepth = true;
    }

    /// <summary>
    /// Writes a look into the table and returns its index. Looks that depend on a sprite's frame need an entry for each sprite.
    /// </summary>
    internal int WriteLook(SpriteLook look, in LookFrame frame)
    {
        if ((lookCount + 1) * VectorsALook > looks.Length)
            Array.Resize(ref looks, looks.Length * 2);
        look.Write(looks.AsSpan(lookCount * VectorsALook, VectorsALook), frame);
        return lookCount++;
    }

    private static Vector4 Corner(in Matrix4x4 m, float x, float y, float u, float v) =>
        new(x * m.M11 + y * m.M21 + m.M41, x * m.M12 + y * m.M22 + m.M42, u, v);

    private static Vertex Back(Vector4 c, in Matrix4x4 space, uint color) =>
        new()
        {
            position = Vector3.Transform(new Vector3(c.X, c.Y, 0), space),
            uv = new Vector2(c.Z, c.W),
            color = color,
        };

    /// <summary>Keeps the part of a polygon where x * nx + y * ny is at least <paramref name="min"/>.</summary>
    private static int Cut(Span<Vector4> from, int n, Span<Vector4> to, float nx, float ny, float min)
    {
        var kept = 0;
        for (var i = 0; i < n; i++)
        {
            var (a, b) = (from[i], from[(i + 1) % n]);
            var (da, db) = (a.X * nx + a.Y * ny - min, b.X * nx + b.Y * ny - min);
            if (da >= 0)
                to[kept++] = a;
            if (da >= 0 != db >= 0)
                to[kept++] = Vector4.Lerp(a, b, da / (da - db));
        }
        return kept;
    }
}
