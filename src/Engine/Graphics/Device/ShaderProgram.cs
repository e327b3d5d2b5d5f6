using System.Numerics;
using System.Text;
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

[Flags]
internal enum ShaderKind
{
    Quads = 0,

    /// <summary>Sprites with a <see cref="SpriteLook"/>.</summary>
    Looked = 1,

    /// <summary>Meshes, which have one matrix and one colour for the whole.</summary>
    Mesh = 2,

    /// <summary>Copies of a texture into a rectangle of the target.</summary>
    Copy = 4,

    /// <summary>Sprites whose look has a border, or further textures over the sprite's frame.</summary>
    Framed = 8,

    /// <summary>Borders without their sprites. The shader leaves out everything that only colours a sprite.</summary>
    Border = 16,

    /// <summary>
    /// Pictures that are drawn as they are, or with a tint. Blending multiplies them by their alpha. Mesa without a graphics card draws them
    /// twice as fast, as long as the shader does nothing but read one texture and multiply.
    /// </summary>
    Plain = 32,

    /// <summary>Plain pictures whose tint is white.</summary>
    White = 64,
}

/// <summary>A GLSL file compiled for one kind of drawing, with the current values of its uniforms.</summary>
internal sealed unsafe class ShaderProgram
{
    // Texture units of the textures that the device itself binds. Those of a material follow.
    public const int MainUnit = 0;
    public const int OverlayUnit = 1;
    public const int NoiseUnit = 2;
    public const int BorderUnit = 3;
    public const int LooksUnit = 4;
    public const int GrabUnit = 5;
    public const int FirstFreeUnit = 6;

    private static readonly string[] fixedSamplers =
    [
        "_MainTex",
        "_OverlayTexture",
        "_NoiseTexture",
        "_BorderTexture",
        "_Looks",
        "_GrabTexture",
    ];
    private static readonly Dictionary<(string, ShaderKind, int), ShaderProgram> all = [];
    private static readonly Dictionary<string, string[]> switches = [];

    private readonly GL gl;
    private readonly uint id;
    private readonly List<Sampler> samplers = [];
    private Value[] values = [];

    private sealed record Sampler(string name, int unit);

    private struct Value
    {
        public string name;
        public int location;
        public UniformType type;
        public Vector4 initial;
        public Vector4 now;
    }

    public readonly int ViewProjection;
    public readonly int Model;
    public readonly int Color;
    public readonly int Look;
    public readonly int Premultiplied;
    public readonly int Time;
    public readonly int PixelScale;
    public readonly int SourceSize;
    public readonly int Target;
    public readonly int Source;
    public readonly int DarkTones;

    /// <summary>See <see cref="ShaderKind.Plain"/>.</summary>
    public bool IsPlain { get; }

    public bool ReadsBackdrop { get; }
    public bool HasValues => values.Length > 0;

    public static ShaderProgram Get(GL gl, string name, ShaderKind kind, Material? material = null)
    {
        var on = material is null ? 0 : SwitchedOn(name, material);
        if (all.TryGetValue((name, kind, on), out var found))
            return found;
        ShaderProgram made;
        try
        {
            made = new ShaderProgram(gl, name, kind, on);
        }
        catch (Exception e) when (e is FormatException or FileNotFoundException)
        {
            Log.Error($"The shader {name}.glsl does not work: {e.Message}");
            // In a scene, a broken shader shows a pattern. A broken filter changes nothing.
            made = Get(gl, (kind & ShaderKind.Copy) != 0 ? "Copy" : "Missing", kind);
        }
        return all[(name, kind, on)] = made;
    }

    /// <summary>One bit for each "#switch" of the file that the material turns on.</summary>
    private static int SwitchedOn(string name, Material material)
    {
        if (!switches.TryGetValue(name, out var known))
            switches[name] = known = ShaderSource.Switches(name);
        var on = 0;
        for (var i = 0; i < known.Length; i++)
            if (material.GetVector(known[i]) != default)
                on |= 1 << i;
        return on;
    }

    public static void DeleteAll()
    {
        foreach (var p in all.Values)
            p.gl.DeleteProgram(p.id);
        all.Clear();
    }

    public void Use() => gl.UseProgram(id);

    /// <summary>Sets the uniforms to the material's values. Values that the material doesn't have are those of the GLSL file.</summary>
    public void Apply(Material? material, Action<int, Texture?> bind)
    {
        for (var i = 0; i < values.Length; i++)
        {
            ref var v = ref values[i];
            if (material is null || !material.Values.TryGetValue(v.name, out var wanted))
                wanted = v.initial;
            if (wanted == v.now)
                continue;
            v.now = wanted;
            switch (v.type)
            {
                case UniformType.Float:
                    gl.Uniform1(v.location, wanted.X);
                    break;
                case UniformType.FloatVec2:
                    gl.Uniform2(v.location, wanted.X, wanted.Y);
                    break;
                case UniformType.FloatVec3:
                    gl.Uniform3(v.location, wanted.X, wanted.Y, wanted.Z);
                    break;
                case UniformType.FloatVec4:
                    gl.Uniform4(v.location, wanted.X, wanted.Y, wanted.Z, wanted.W);
                    break;
                default:
                    gl.Uniform1(v.location, (int)wanted.X);
                    break;
            }
        }
        foreach (var s in samplers)
            if (s.unit >= FirstFreeUnit)
                bind(s.unit, material?.GetTexture(s.name));
    }

    private ShaderProgram(GL gl, string name, ShaderKind kind, int switchedOn)
    {
        this.gl = gl;
        IsPlain = (kind & ShaderKind.Plain) != 0;
        var text = ShaderSource.Read(name, (kind & ShaderKind.Copy) != 0 ? "CopyStage" : "SceneStage");
        var defines = new StringBuilder("#version 330 core\n");
        foreach (var k in Enum.GetValues<ShaderKind>())
            if (k != 0 && kind.HasFlag(k))
                defines.Append("#define ").Append(k.ToString().ToUpperInvariant()).Append('\n');
        for (var i = 0; switchedOn >> i != 0; i++)
            if ((switchedOn >> i & 1) != 0)
                defines.Append("#define WITH").Append(switches[name][i]).Append('\n');
        var vertex = Compile(ShaderType.VertexShader, $"{defines}#define VERTEX\n{text}");
        var fragment = Compile(ShaderType.FragmentShader, $"{defines}#define FRAGMENT\n{text}");
        id = gl.CreateProgram();
        gl.AttachShader(id, vertex);
        gl.AttachShader(id, fragment);
        gl.LinkProgram(id);
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
        {
            var why = gl.GetProgramInfoLog(id);
            gl.DeleteProgram(id);
            throw new FormatException(OneLine(why));
        }
        gl.UseProgram(id);
        ViewProjection = LocationOf("_ViewProjection");
        Model = LocationOf("_Model");
        // Filters have no tint, so this name is free for a parameter of theirs.
        Color = (kind & ShaderKind.Mesh) != 0 ? LocationOf("_Color") : -1;
        Look = LocationOf("_Look");
        Premultiplied = LocationOf("_Premultiplied");
        Time = LocationOf("_Time");
        PixelScale = LocationOf("_PixelScale");
        SourceSize = LocationOf("_ScreenResolution");
        Target = LocationOf("_Target");
        Source = LocationOf("_Source");
        DarkTones = LocationOf("_DarkTones");
        ReadsBackdrop = LocationOf("_GrabTexture") >= 0;
        ReadUniforms();
    }

    private int LocationOf(string uniform) => gl.GetUniformLocation(id, uniform);

    private void ReadUniforms()
    {
        int[] own = [ViewProjection, Model, Color, Look, Premultiplied, Time, PixelScale, SourceSize, Target, Source, DarkTones];
        var found = new List<Value>();
        var unit = FirstFreeUnit;
        var count = gl.GetProgram(id, ProgramPropertyARB.ActiveUniforms);
        for (uint i = 0; i < count; i++)
        {
            var name = gl.GetActiveUniform(id, i, out _, out var type);
            var location = LocationOf(name);
            if (location < 0 || Array.IndexOf(own, location) >= 0)
                continue;
            if (type is UniformType.Sampler2D or UniformType.SamplerBuffer)
            {
                var at = Array.IndexOf(fixedSamplers, name);
                if (at < 0)
                    at = unit++;
                samplers.Add(new Sampler(name, at));
                gl.Uniform1(location, at);
                continue;
            }
            Vector4 initial = default;
            if (type is UniformType.Int or UniformType.Bool)
            {
                gl.GetUniform(id, location, out int n);
                initial.X = n;
            }
            else
            {
                gl.GetUniform(id, location, (float*)&initial);
            }
            found.Add(
                new Value
                {
                    name = name,
                    location = location,
                    type = type,
                    initial = initial,
                    now = initial,
                }
            );
        }
        values = [.. found];
    }

    private uint Compile(ShaderType type, string text)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, text);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0)
            return shader;
        var why = gl.GetShaderInfoLog(shader);
        gl.DeleteShader(shader);
        throw new FormatException(OneLine(why));
    }

    private static string OneLine(string message) => message.Trim().ReplaceLineEndings("; ");
}
