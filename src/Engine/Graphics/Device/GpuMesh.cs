/*
 * Keeps a copy of a Mesh in buffers of the graphics card and draws it from there. Draw compares
 * the version last uploaded with the mesh's own, and lets Upload pack the vertices and check the
 * indices only when they differ. Creating, drawing and deleting call OpenGL, so they belong on the
 * thread that owns the context, while the finalizer only hands the object to
 * GraphicsDevice.Forget.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

/// <summary>A mesh on the graphics card. It is uploaded again after a change.</summary>
internal sealed unsafe class GpuMesh(GL gl, int run)
{
    /// <summary>
    /// The fields lie in this order without gaps, at bytes 0, 12, 20, 28 and 32, 44 in total.
    /// Upload repeats these offsets as numbers, so both must change together.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 position;
        public Vector2 uv;
        public Vector2 uv2;
        public uint color;
        public Vector3 normal;
    }

    /// <summary>A buffer for uploads, shared by all meshes because moving ones are uploaded in every frame.</summary>
    private static Corner[] spare = new Corner[64];

    private readonly uint array = gl.GenVertexArray();
    private readonly uint corners = gl.GenBuffer();
    private readonly uint indices = gl.GenBuffer();
    /// <summary>
    /// Zero means that nothing was uploaded yet, so a mesh must have another version to be drawn.
    /// </summary>
    private int version;
    private int indexCount;

    public int Run { get; } = run;

    ~GpuMesh() => GraphicsDevice.Forget(this);

    public void Delete(GL gl)
    {
        gl.DeleteVertexArray(array);
        gl.DeleteBuffer(corners);
        gl.DeleteBuffer(indices);
    }

    public void Draw(GL gl, Mesh mesh)
    {
        // Must come before Upload, because the vertex array records the index buffer and the
        // attributes set while it is bound.
        gl.BindVertexArray(array);
        if (version != mesh.version)
            Upload(gl, mesh);
        gl.DrawElements(PrimitiveType.Triangles, (uint)indexCount, DrawElementsType.UnsignedInt, null);
    }

    private void Upload(GL gl, Mesh mesh)
    {
        // Read before the version is overwritten, or the attributes would never be set up.
        var isNew = version == 0;
        version = mesh.version;
        if (spare.Length < mesh.vertices.Length)
            spare = new Corner[mesh.vertices.Length];
        var all = spare.AsSpan(0, mesh.vertices.Length);
        for (var i = 0; i < all.Length; i++)
        {
            all[i] = new Corner
            {
                position = mesh.vertices[i],
                uv = i < mesh.uv.Length ? mesh.uv[i] : default,
                uv2 = i < mesh.uv2.Length ? mesh.uv2[i] : default,
                color = i < mesh.colors.Length ? mesh.colors[i].Packed : uint.MaxValue,
                normal = i < mesh.normals.Length ? mesh.normals[i] : -Vector3.UnitZ,
            };
        }
        // An index outside of the vertices would read foreign memory.
        var order = mesh.triangles;
        // One bad index empties the whole mesh. The cast turns -1 into a huge number, so one
        // comparison covers both ends.
        foreach (var corner in order)
            if ((uint)corner >= (uint)all.Length)
                order = [];
        indexCount = order.Length;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, all, BufferUsageARB.DynamicDraw);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, order, BufferUsageARB.DynamicDraw);
        // The vertex array remembers attributes and buffer names, and BufferData keeps the names,
        // so later uploads can stop here.
        if (!isNew)
            return;
        var stride = (uint)sizeof(Corner);
        Attribute(gl, 0, 3, stride, 0);
        Attribute(gl, 1, 2, stride, 12);
        Attribute(gl, 4, 2, stride, 20);
        Attribute(gl, 5, 3, stride, 32);
        gl.EnableVertexAttribArray(2);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, normalized: true, stride, (void*)28);
    }

    private static void Attribute(GL gl, uint place, int size, uint stride, int offset)
    {
        gl.EnableVertexAttribArray(place);
        gl.VertexAttribPointer(place, size, VertexAttribPointerType.Float, normalized: false, stride, (void*)offset);
    }
}
