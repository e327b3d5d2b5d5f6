using System.Numerics;
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

/// <summary>The vertices and sprite looks of a draw list on the graphics card.</summary>
internal sealed unsafe class DrawListBuffers
{
    /// <summary>The number of vertex buffers that take turns, because the graphics card may still read those of the last frames.</summary>
    private const int BufferCount = 3;

    /// <summary>
    /// Without a graphics card, Mesa splits larger calls in the middle of a quad, and from there on no longer sees that two triangles are
    /// one rectangle, which it draws much faster.
    /// </summary>
    private const int QuadsACall = 4096 / 6;

    private static readonly int[] quadCorners = [0, 1, 2, 2, 1, 3];

    private readonly GL gl;
    private readonly (uint array, uint buffer, int capacity)[] quads = new (uint, uint, int)[BufferCount];
    private readonly uint indices;
    private readonly uint looks;
    private readonly uint looksTexture;
    private int current;
    private DrawList? uploaded;

    public DrawListBuffers(GL gl)
    {
        this.gl = gl;
        indices = gl.GenBuffer();
        looks = gl.GenBuffer();
        looksTexture = gl.GenTexture();
        for (var i = 0; i < BufferCount; i++)
            quads[i] = MakeQuadBuffer();
        FillIndices();
        gl.BindBuffer(BufferTargetARB.TextureBuffer, looks);
        gl.BufferData(BufferTargetARB.TextureBuffer, 16, null, BufferUsageARB.StreamDraw);
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderProgram.LooksUnit);
        gl.BindTexture(TextureTarget.TextureBuffer, looksTexture);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, looks);
    }

    public void Delete()
    {
        foreach (var (array, buffer, _) in quads)
        {
            gl.DeleteVertexArray(array);
            gl.DeleteBuffer(buffer);
        }
        gl.DeleteBuffer(indices);
        gl.DeleteBuffer(looks);
        gl.DeleteTexture(looksTexture);
    }

    /// <summary>Binds the vertices of the last uploaded list.</summary>
    public void Bind() => gl.BindVertexArray(quads[current].array);

    /// <summary>Must be called when a list has changed since its upload.</summary>
    public void Forget() => uploaded = null;

    /// <summary>Uploads a list, unless it was the last one.</summary>
    public void Upload(DrawList list)
    {
        if (uploaded == list)
            return;
        uploaded = list;
        current = (current + 1) % BufferCount;
        Bind();
        if (list.quadCount > 0)
            UploadQuads(list, ref quads[current]);
        if (list.lookCount > 1)
            UploadLooks(list);
    }

    /// <summary>Draws quads of the uploaded list, and returns the number of draw calls.</summary>
    public int Draw(int firstQuad, int count)
    {
        Bind();
        var calls = 0;
        for (var done = 0; done < count; done += QuadsACall)
        {
            var part = (uint)Math.Min(count - done, QuadsACall);
            gl.DrawRangeElementsBaseVertex(
                PrimitiveType.Triangles,
                0,
                part * 4 - 1,
                part * 6,
                DrawElementsType.UnsignedShort,
                null,
                (firstQuad + done) * 4
            );
            calls++;
        }
        return calls;
    }

    private (uint, uint, int) MakeQuadBuffer()
    {
        var (array, buffer) = (gl.GenVertexArray(), gl.GenBuffer());
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        var stride = (uint)sizeof(Vertex);
        for (uint i = 0; i < 4; i++)
            gl.EnableVertexAttribArray(i);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, normalized: false, stride, (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, normalized: false, stride, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, normalized: true, stride, (void*)20);
        gl.VertexAttribIPointer(3, 1, VertexAttribIType.Int, stride, (void*)24);
        return (array, buffer, 0);
    }

    private void FillIndices()
    {
        // The buffer holds one quad more than is ever drawn, because Mesa copies the indices of a call that reaches the buffer's end.
        var numbers = new ushort[(QuadsACall + 1) * 6];
        for (var i = 0; i < numbers.Length; i++)
            numbers[i] = (ushort)(i / 6 * 4 + quadCorners[i % 6]);
        gl.BufferData<ushort>(BufferTargetARB.ElementArrayBuffer, numbers, BufferUsageARB.StaticDraw);
    }

    private void UploadQuads(DrawList list, ref (uint array, uint buffer, int capacity) to)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, to.buffer);
        if (list.quadCount > to.capacity)
        {
            to.capacity = list.quadCount + list.quadCount / 2;
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(to.capacity * 4 * sizeof(Vertex)), null, BufferUsageARB.StreamDraw);
        }
        gl.BufferSubData(BufferTargetARB.ArrayBuffer, 0, (nuint)(list.quadCount * 4 * sizeof(Vertex)), list.vertices);
    }

    private void UploadLooks(DrawList list)
    {
        gl.BindBuffer(BufferTargetARB.TextureBuffer, looks);
        gl.BufferData<Vector4>(
            BufferTargetARB.TextureBuffer,
            list.looks.AsSpan(0, list.lookCount * DrawList.VectorsALook),
            BufferUsageARB.StreamDraw
        );
    }
}
