namespace Zomvara;

/// <summary>Repeats a part of a camera's picture around its middle.</summary>
public sealed class MirrorEffect
{
    private const float Radians = MathF.PI / 180;

    private readonly Filter filter = new("Mirror");
    private int segments;

    public MirrorEffect(Camera camera, int repeat)
    {
        this.repeat = repeat;
        symmetry = true;
        camera.AddEffect(filter);
    }

    public int repeat
    {
        get => segments;
        set
        {
            segments = value;
            filter["_Divisor"] = MathF.Tau / Math.Max(value, 1);
        }
    }

    /// <summary>Which part of the picture is repeated, in degrees.</summary>
    public float offset
    {
        get => filter["_Offset"] / Radians;
        set => filter["_Offset"] = value * Radians;
    }

    /// <summary>How far the whole is turned, in degrees.</summary>
    public float roll
    {
        get => filter["_Roll"] / Radians;
        set => filter["_Roll"] = value * Radians;
    }

    /// <summary>Every second part is mirrored, so that all of them meet without a seam.</summary>
    public bool symmetry
    {
        get => filter["_Symmetry"] != 0;
        set => filter["_Symmetry"] = value ? 1 : 0;
    }
}
