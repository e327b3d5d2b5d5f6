/*
 * Draws one batch of branches as a single mesh, each branch a four-sided tube with open ends. The
 * mesh follows Branches only when Shape is called, so every change to the list needs that call
 * afterwards. Wear copies the tree's pulse settings and colours into this batch's own material,
 * which keeps them until the next call. KeepPulse builds on the phase and the wavelength that Wear
 * stored.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A branch of a <see cref="ZVProceduralTree"/>.</summary>
public struct TreeBranch
{
    public Vector3 From;
    public Vector3 Way;
    public float Thickness;
    public float Length;

    /// <summary>By how much the branch grows more than others.</summary>
    public float Deviation;

    public readonly Vector3 Tip => From + Way * Length;
}

/// <summary>Branches that grow at the same time, with the looks that they had when they stopped.</summary>
public sealed class TreeGeneration
{
    private const int Corners = 4;

    public readonly List<TreeBranch> Branches = [];
    private readonly Mesh mesh = new();
    private readonly Material bark = new("Branch") { depthTest = true, depthWrite = true };
    private readonly GameObject drawn;
    private float phase;

    public TreeGeneration(Transform tree)
    {
        drawn = new GameObject("Branches", tree);
        var wood = drawn.AddComponent<MeshRenderer>();
        wood.mesh = mesh;
        wood.material = bark;
    }

    public void Remove() => drawn.Destroy();

    public void Wear(ZVProceduralTree tree)
    {
        phase = tree.pulsePhase;
        bark.SetFloat("_ExtrusionIntensity", tree.pulseIntensity);
        bark.SetFloat("_PulseRate", tree.pulseRate);
        bark.SetFloat("_PulseWavelength", tree.pulseWavelength);
        bark.SetColor("_RestColor", tree.restColor);
        bark.SetColor("_PulseColor", tree.pulseColor);
    }

    /// <summary>The shader counts from the world's origin, but the tree moves past its camera.</summary>
    public void KeepPulse(float treeY) =>
        bark.SetFloat("_PulsePhaseShift", phase - treeY / MathF.Max(1, bark.GetFloat("_PulseWavelength")));

    /// <summary>Draws the branches as long as they are now.</summary>
    public void Shape()
    {
        // New arrays are needed only when the number of branches changes, at eight vertices a
        // branch; otherwise the points are overwritten in place. The triangles depend on the count
        // alone, so they can stay.
        if (mesh.vertices.Length != Branches.Count * Corners * 2)
        {
            mesh.vertices = new Vector3[Branches.Count * Corners * 2];
            mesh.normals = new Vector3[mesh.vertices.Length];
            mesh.triangles = Sides(Branches.Count);
        }
        for (var i = 0; i < Branches.Count; i++)
            Shape(i);
        mesh.Apply();
    }

    private void Shape(int i)
    {
        var branch = Branches[i];
        // A cross product with an axis nearly parallel to the branch would be close to zero and
        // give no usable side. X is the helper until the branch leans 0.9 or more along it, then
        // Z.
        var side = Vector3.Normalize(Vector3.Cross(branch.Way, MathF.Abs(branch.Way.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ));
        var other = Vector3.Cross(branch.Way, side);
        for (var c = 0; c < Corners; c++)
        {
            var outwards = c switch
            {
                0 => side,
                1 => other,
                2 => -side,
                _ => -other,
            };
            var first = (i * Corners + c) * 2;
            mesh.normals[first] = mesh.normals[first + 1] = outwards;
            mesh.vertices[first] = branch.From + outwards * branch.Thickness;
            mesh.vertices[first + 1] = branch.Tip + outwards * branch.Thickness;
        }
    }

    private static int[] Sides(int branches)
    {
        var triangles = new List<int>();
        for (var i = 0; i < branches; i++)
        for (var c = 0; c < Corners; c++)
        {
            // The edge at corner c is joined to the next corner's, and the modulo closes the tube:
            // corner 3 of branch 0 joins vertices 6 and 7 to 0 and 1.
            var (a, b) = ((i * Corners + c) * 2, (i * Corners + (c + 1) % Corners) * 2);
            triangles.AddRange([a, a + 1, b, a + 1, b + 1, b]);
        }
        return [.. triangles];
    }
}
