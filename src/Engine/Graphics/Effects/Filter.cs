namespace Zomvara.Engine;

/// <summary>
/// A full-screen filter: one GLSL file and one row in <see cref="Filters"/>. It begins at its neutral values, and costs nothing while it
/// stands there.
/// </summary>
public sealed class Filter : ImageEffect
{
    private const string Way = "_Way";
    private const string PerUnit = "_PerUnit";
    private const string Units = "_Units";

    /// <summary>Shaders count in small numbers.</summary>
    private const float LongestWay = 3600;

    private readonly FilterKind kind;

    /// <summary>A frame's way is gone once, however often its picture is drawn.</summary>
    private int lastStep;

    public Filter(string name)
    {
        kind = Filters.Find(name);
        material = new Material(kind.name);
        Reset();
    }

    public string name => kind.name;
    public override EffectOrder order => kind.order;
    internal override int rank => kind.rank;

    /// <summary>For colours, vectors and textures; its numbers are <see cref="this"/>.</summary>
    public Material material { get; }

    public float this[string parameter]
    {
        get => material.GetFloat(parameter);
        set => material.SetFloat(parameter, value);
    }

    /// <summary>Back to the values that change nothing.</summary>
    public void Reset()
    {
        foreach (var p in kind.parameters)
            material.SetVector(p.name, p.neutral);
    }

    public override bool changesNothing
    {
        get
        {
            foreach (var p in kind.parameters)
                if (p.changesAlone && !kind.IsNeutral(material.GetVector(p.name), p.neutral))
                    return false;
            return kind.parameters.Length > 0;
        }
    }

    public override void Draw(RenderTexture source, RenderTexture target)
    {
        if (kind.speeds.Length > 0 && lastStep != Time.frameCount)
            Move();
        var units =
            kind.softness is { } softness ? GraphicsDevice.GetSoftened(source, this[softness])
            : kind.perUnit ? WorkOutUnits(source)
            : null;
        if (units is not null)
            material.SetTexture(Units, units);
        GraphicsDevice.Blit(source, target, material);
        if (units is not null)
            GraphicsDevice.ReleaseTemporary(units);
    }

    public Tween Tween(string parameter, float to, float seconds, TweenOptions o = default) =>
        material.TweenFloat(parameter, to, seconds, o);

    private RenderTexture WorkOutUnits(RenderTexture source)
    {
        var units = GraphicsDevice.GetUnits();
        material.SetInt(PerUnit, 1);
        GraphicsDevice.Blit(source, units, material);
        material.SetInt(PerUnit, 0);
        return units;
    }

    /// <summary>Speed times time would leap while a tween changes the speed. What stands still is back in its place.</summary>
    private void Move()
    {
        lastStep = Time.frameCount;
        var way = material.GetVector(Way);
        for (var i = 0; i < kind.speeds.Length; i++)
        {
            var speed = this[kind.speeds[i]];
            way[i] = speed == 0 ? 0 : (way[i] + speed * Time.deltaTime) % LongestWay;
        }
        material.SetVector(Way, way);
    }
}
