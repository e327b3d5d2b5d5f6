/*
 * Holds what a draw needs besides geometry: a shader name, render state, and named parameters in
 * two dictionaries, one for vectors and one for textures. Floats, ints and colours are all stored
 * as vectors, so the typed setters end in SetVector and the getters unpack its result. Setters
 * raise the version only when a stored value differs, so comparing versions reveals changed
 * parameters; the blend, queue and depth properties leave it alone.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A shader (by the name of its GLSL file) with its parameters, its blending and its place in the render queue.</summary>
public sealed class Material(string shader)
{
    private readonly Dictionary<string, Vector4> values = [];
    private readonly Dictionary<string, Texture?> textures = [];

    public string shader { get; } = shader;
    public Blend blend { get; set; } = Blend.Normal;
    public int renderQueue { get; set; } = 3000;
    public bool depthTest { get; set; }
    public bool depthWrite { get; set; }

    /// <summary>True for closed models, whose far sides are never seen and needn't be drawn.</summary>
    public bool isSolid { get; set; }

    /// <summary>Grows with each change.</summary>
    public int version { get; private set; }

    public IReadOnlyDictionary<string, Vector4> Values => values;
    public IReadOnlyDictionary<string, Texture?> Textures => textures;

    public void SetFloat(string name, float value) => SetVector(name, new Vector4(value, 0, 0, 0));

    /// <summary>
    /// Ints pass through a float, so they are exact only up to 16777216 in size; 16777217 reads
    /// back as 16777216.
    /// </summary>
    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetColor(string name, Color c) => SetVector(name, new Vector4(c.r, c.g, c.b, c.a));

    public void SetVector(string name, Vector4 value)
    {
        if (values.TryGetValue(name, out var old) && old == value)
            return;
        values[name] = value;
        version++;
    }

    public void SetTexture(string name, Texture? texture)
    {
        // Setting null on a new name still stores an entry, so Has then returns true while
        // GetTexture returns null.
        if (textures.TryGetValue(name, out var old) && old == texture)
            return;
        textures[name] = texture;
        version++;
    }

    public float GetFloat(string name) => values.TryGetValue(name, out var v) ? v.X : 0;

    public int GetInt(string name) => (int)GetFloat(name);

    public Vector4 GetVector(string name) => values.GetValueOrDefault(name);

    /// <summary>
    /// A colour never set reads as white, whereas GetVector gives zeros for the same name.
    /// </summary>
    public Color GetColor(string name) => values.TryGetValue(name, out var v) ? new Color(v.X, v.Y, v.Z, v.W) : Color.white;

    public Texture? GetTexture(string name) => textures.GetValueOrDefault(name);

    public bool Has(string name) => values.ContainsKey(name) || textures.ContainsKey(name);

    public Material Copy()
    {
        var copy = new Material(shader)
        {
            blend = blend,
            renderQueue = renderQueue,
            depthTest = depthTest,
            depthWrite = depthWrite,
            isSolid = isSolid,
        };
        // The copy has its own dictionaries but shares the Texture objects, and its version starts
        // afresh at 1.
        copy.TakeFrom(this);
        return copy;
    }

    /// <summary>Copies all parameters of another material.</summary>
    public void TakeFrom(Material other)
    {
        foreach (var (name, value) in other.values)
            values[name] = value;
        foreach (var (name, texture) in other.textures)
            textures[name] = texture;
        // Parameters that only this material has are kept. The version rises once, even if nothing
        // differed.
        version++;
    }

    public Tween TweenFloat(string name, float to, float seconds, TweenOptions o = default) =>
        Tween.To(() => GetFloat(name), v => SetFloat(name, v), to, seconds, o.On(this));

    public Tween TweenVector(string name, Vector4 to, float seconds, TweenOptions o = default) =>
        Tween.To(() => GetVector(name), v => SetVector(name, v), to, seconds, o.On(this));

    public Tween TweenColor(string name, Color to, float seconds, TweenOptions o = default) =>
        Tween.To(() => GetColor(name), v => SetColor(name, v), to, seconds, o.On(this));
}
