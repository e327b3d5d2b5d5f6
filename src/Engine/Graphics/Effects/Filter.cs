using System.Numerics;

namespace Zomvara.Engine;

/// <summary>
/// A full-screen filter: one GLSL file and one row in <see cref="Filters"/>. It begins at its neutral values, and costs nothing while it
/// stands there.
/// </summary>
public sealed class Filter : ImageEffect
{
    private readonly FilterKind kind;

    public Filter(string name)
    {
        kind = Filters.Find(name);
        material = new Material(kind.name);
        Reset();
    }

    public string name => kind.name;
    public override EffectOrder order => kind.order;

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
        foreach (var (parameter, neutral) in kind.parameters) material.SetVector(parameter, neutral);
    }

    public override bool changesNothing
    {
        get
        {
            foreach (var (parameter, neutral) in kind.parameters)
                if (!kind.IsNeutral(material.GetVector(parameter), neutral)) return false;
            return kind.parameters.Length > 0;
        }
    }

    public override void Draw(RenderTexture source, RenderTexture target) => GraphicsDevice.Blit(source, target, material);

    public Tween Tween(string parameter, float to, float seconds, TweenOptions o = default) => material.TweenFloat(parameter, to, seconds, o);
}
