using System.Numerics;

namespace Zomvara;

/// <summary>A line of paper in whole pixels, lifted by up to four pulses. It begins at the object and runs to the right.</summary>
public sealed class LivingLine : MeshRenderer
{
    /// <summary>Room for the highest pulse, above and below.</summary>
    private const float Height = 64;

    /// <summary>Half of the widest pulse.</summary>
    private const float RoomBeyond = 40;

    private readonly Mesh quad = new()
    {
        vertices = new Vector3[4],
        uv = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)],
        triangles = [0, 2, 1, 2, 3, 1],
    };

    private readonly Material print = new("WaveLine");
    private Vector4 places = Vector4.Zero;
    private Vector4 widths = Vector4.Zero;
    private Vector4 heights = Vector4.Zero;
    private Vector4 offsets = Vector4.Zero;
    private Vector4 frequencies = Vector4.Zero;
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
        mesh = quad;
        material = print;
        lineColor = RowTones.Paper;
        print.SetFloat("_CanvasHeight", Height);
        if (reach == 0)
            Resize(0);
    }

    /// <summary>Pulses stand at the line's end at 1, or run on over a longer reach.</summary>
    public void Resize(float width, float reach = 0)
    {
        this.reach = MathF.Max(width, reach);
        drawn = MathF.Max(1, this.reach + (reach > width ? RoomBeyond : 0));
        for (var i = 0; i < 4; i++)
            quad.vertices[i] = new Vector3(i % 2 * drawn, (i / 2 - 0.5f) * Height, 0);
        quad.Apply();
        print.SetFloat("_CanvasWidth", drawn);
        print.SetFloat("_LineEnd", width);
    }

    /// <summary>Lifts the line: where along it (0 to 1), over what width and how high, with how many waves and from which phase.</summary>
    public void SetPulse(int index, float position, float pulseWidth, float pulseHeight, float offset, float frequency)
    {
        places[index] = position * reach / drawn;
        widths[index] = pulseWidth;
        heights[index] = pulseHeight;
        offsets[index] = offset;
        frequencies[index] = frequency;
        print.SetVector("_WaveTime", places);
        print.SetVector("_SineWidth", widths);
        print.SetVector("_SineHeight", heights);
        print.SetVector("_TriangleOffset", offsets);
        print.SetVector("_TriangleFrequency", frequencies);
    }
}
