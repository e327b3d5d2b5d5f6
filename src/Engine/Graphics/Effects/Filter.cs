namespace Zomvara.Engine;

/// <summary>
/// A full-screen filter: one GLSL file and one row in <see cref="Filters"/>. It begins with neutral values, and costs nothing while it has
/// them.
/// </summary>
public sealed class Filter : ImageEffect
{
    private const string Distance = "_Way";
    private const string PerUnit = "_PerUnit";
    private const string Units = "_Units";

    /// <summary>The distance starts again at this value, because shaders calculate inexactly with large numbers.</summary>
    private const float MaxDistance = 3600;

    private readonly FilterKind kind;

    /// <summary>The last frame in which the distances were updated, which happens once a frame however often the filter is drawn.</summary>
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

    /// <summary>The material with all parameters. Numbers can also be set through the indexer.</summary>
    public Material material { get; }

    public float this[string parameter]
    {
        get => material.GetFloat(parameter);
        set => material.SetFloat(parameter, value);
    }

    /// <summary>Sets all parameters to their neutral values.</summary>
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

    public override float ReachIn(RenderTexture image) => order == EffectOrder.Colour ? 0 : base.ReachIn(image);

    internal override Rect readPart => kind.readPart?.Invoke(material) ?? base.readPart;

    public override void Draw(RenderTexture source, RenderTexture target)
    {
        if (kind.speeds.Length > 0 && lastStep != Time.frameCount)
            Move();
        RenderTexture? units = null;
        if (kind.softness is { } softness)
            units = GraphicsDevice.GetSoftened(source, this[softness]);
        else if (kind.perUnit)
            units = DrawUnits(source);
        if (units is not null)
            material.SetTexture(Units, units);
        GraphicsDevice.Blit(source, target, material);
        if (units is not null)
            GraphicsDevice.ReleaseTemporary(units);
    }

    public Tween Tween(string parameter, float to, float seconds, TweenOptions o = default) =>
        material.TweenFloat(parameter, to, seconds, o);

    /// <summary>Draws the part of the filter that is the same for each whole unit.</summary>
    private RenderTexture DrawUnits(RenderTexture source)
    {
        var units = GraphicsDevice.GetUnits();
        material.SetInt(PerUnit, 1);
        GraphicsDevice.Blit(source, units, material);
        material.SetInt(PerUnit, 0);
        return units;
    }

    /// <summary>
    /// Adds up the distances. Speed times time would jump while a tween changes the speed. With a speed of 0, the distance returns to 0.
    /// </summary>
    private void Move()
    {
        lastStep = Time.frameCount;
        var distance = material.GetVector(Distance);
        for (var i = 0; i < kind.speeds.Length; i++)
        {
            var speed = this[kind.speeds[i]];
            distance[i] = speed == 0 ? 0 : (distance[i] + speed * Time.deltaTime) % MaxDistance;
        }
        material.SetVector(Distance, distance);
    }
}
