using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>A line of paper in whole pixels, lifted by up to four pulses. It begins at the object and runs to the right.</summary>
public sealed class LivingLine : MeshRenderer
{
    /// <summary>Room for the highest pulse, above and below.</summary>
    private const float Height = 64;

    private readonly Mesh quad = new()
    {
        vertices = new Vector3[4],
        uv = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)],
        triangles = [0, 2, 1, 2, 3, 1],
    };

    public float width { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        mesh = quad;
        material ??= new Material("WaveLine");
        material.SetColor("_WaveColor", RowTones.Paper);
        material.SetFloat("_CanvasHeight", Height);
        Resize(width);
    }

    public void Resize(float newWidth)
    {
        width = newWidth;
        if (material is null) return;
        for (var i = 0; i < 4; i++) quad.vertices[i] = new Vector3(i % 2 * width, (i / 2 - 0.5f) * Height, 0);
        quad.Apply();
        material.SetFloat("_CanvasWidth", width);
    }

    /// <summary>Lifts the line: where along it (0 to 1), over what width and how high, with how many waves and from which phase.</summary>
    public void SetPulse(int index, float position, float pulseWidth, float pulseHeight, float offset, float frequency)
    {
        Set("_WaveTime", position);
        Set("_SineWidth", pulseWidth);
        Set("_SineHeight", pulseHeight);
        Set("_TriangleOffset", offset);
        Set("_TriangleFrequency", frequency);

        void Set(string name, float value)
        {
            var all = material!.GetVector(name);
            all[index] = value;
            material.SetVector(name, all);
        }
    }
}
