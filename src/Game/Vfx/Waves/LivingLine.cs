using System.Numerics;

namespace Zomvara;

/// <summary>A line of paper in whole pixels, lifted by up to four pulses. It begins at the object and runs to the right.</summary>
public sealed class LivingLine : MeshRenderer
{
    /// <summary>Room for the highest pulse, above and below.</summary>
    private const float Height = 64;

    /// <summary>Half of the widest pulse.</summary>
    private const float RoomBeyond = 40;

    /// <summary>The rectangles of the columns are made for this many columns more at a time, and shared by all lines.</summary>
    private const int ColumnsAStep = 64;

    private static readonly Dictionary<int, Mesh> meshes = [];

    private readonly Material print = new("WaveLine");
    private Vector4 places = Vector4.Zero;
    private Vector4 widths = Vector4.Zero;
    private Vector4 heights = Vector4.Zero;
    private Vector4 offsets = Vector4.Zero;
    private Vector4 frequencies = Vector4.Zero;
    private Vector4 locks = Vector4.Zero;
    private float reach;
    private float drawn = 1;

    public bool isHeart
    {
        set => print.SetInt("HEART", value ? 1 : 0);
    }

    /// <summary>Shows the pulses alone, without contour.</summary>
    public bool isShadow
    {
        set => print.SetInt("SHADOW", value ? 1 : 0);
    }

    public Color lineColor
    {
        get => print.GetColor("_WaveColor");
        set => print.SetColor("_WaveColor", value);
    }

    /// <summary>Of the pulses; clear is the line's own.</summary>
    public Color highlight
    {
        set => print.SetColor("_WaveHighlightColor", value);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        material = print;
        lineColor = RowTones.Paper;
        print.SetFloat("_CanvasHeight", Height);
        print.SetInt("_PulseCount", 0);
        if (reach == 0)
            Resize(0);
    }

    /// <summary>Pulses stand at the line's end at 1, or run on over a longer reach.</summary>
    public void Resize(float width, float reach = 0)
    {
        this.reach = MathF.Max(width, reach);
        drawn = MathF.Max(1, this.reach + (reach > width ? RoomBeyond : 0));
        var steps = 1 + (int)(drawn / ColumnsAStep);
        mesh = meshes.TryGetValue(steps, out var made) ? made : meshes[steps] = Columns(steps * ColumnsAStep);
        print.SetFloat("_CanvasWidth", drawn);
        print.SetFloat("_LineEnd", width);
    }

    /// <summary>Lifts the line: where along it (0 to 1), over what width and how high, with how many waves and from which phase.</summary>
    /// <param name="patternLock">At 1 the waves stay in their place when the pulse moves.</param>
    public void SetPulse(
        int index,
        float position,
        float pulseWidth,
        float pulseHeight,
        float offset,
        float frequency,
        float patternLock = 0
    )
    {
        places[index] = position * reach / drawn;
        widths[index] = pulseWidth;
        heights[index] = pulseHeight;
        offsets[index] = offset;
        frequencies[index] = frequency;
        locks[index] = patternLock;
        var count = 4;
        while (count > 0 && heights[count - 1] == 0)
            count--;
        print.SetInt("_PulseCount", count);
        print.SetVector("_WaveTime", places);
        print.SetVector("_SineWidth", widths);
        print.SetVector("_SineHeight", heights);
        print.SetVector("_TriangleOffset", offsets);
        print.SetVector("_TriangleFrequency", frequencies);
        print.SetVector("_TriangleOffsetLock", locks);
    }

    private static Mesh Columns(int count)
    {
        var mesh = new Mesh
        {
            vertices = new Vector3[4 * count],
            uv = new Vector2[4 * count],
            uv2 = new Vector2[4 * count],
            triangles = new int[6 * count],
        };
        for (var corner = 0; corner < 4 * count; corner++)
        {
            var (column, right, top) = (corner / 4, corner % 2, corner / 2 % 2);
            mesh.vertices[corner] = new Vector3(column + right, (top - 0.5f) * Height, 0);
            mesh.uv[corner] = new Vector2(right, top);
            mesh.uv2[corner] = new Vector2(column, 0);
        }
        for (var i = 0; i < 6 * count; i++)
            mesh.triangles[i] = i / 6 * 4 + Mesh.square.triangles[i % 6];
        return mesh;
    }
}
