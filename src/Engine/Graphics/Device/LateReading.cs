using Silk.NET.OpenGL;

namespace Zomvara.Engine;

/// <summary>Reads pixels back some frames later, when the graphics card has drawn them. So no frame waits for it.</summary>
internal sealed unsafe class LateReading
{
    private const int MostWaiting = 3;

    private readonly GL gl;
    private readonly int bytes;
    private readonly (uint Buffer, nint Drawn)[] ring = new (uint, nint)[MostWaiting];
    private int oldest;
    private int waiting;

    public LateReading(GL gl, int bytes)
    {
        this.gl = gl;
        this.bytes = bytes;
        for (var i = 0; i < MostWaiting; i++)
        {
            ring[i].Buffer = gl.GenBuffer();
            gl.BindBuffer(BufferTargetARB.PixelPackBuffer, ring[i].Buffer);
            gl.BufferData(BufferTargetARB.PixelPackBuffer, (nuint)bytes, null, BufferUsageARB.StreamRead);
        }
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
    }

    /// <summary>Asks for the pixels of the current target. While the graphics card is far behind, it does nothing.</summary>
    public void Begin(int width, int height)
    {
        if (waiting == MostWaiting)
            return;
        ref var next = ref ring[(oldest + waiting++) % MostWaiting];
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, next.Buffer);
        gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        next.Drawn = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
    }

    /// <summary>Takes the oldest pixels that were asked for. Returns false if they aren't there yet.</summary>
    public bool Take(Span<byte> pixels)
    {
        if (waiting == 0)
            return false;
        ref var first = ref ring[oldest];
        if (gl.ClientWaitSync(first.Drawn, default(SyncObjectMask), 0) == GLEnum.TimeoutExpired)
            return false;
        gl.DeleteSync(first.Drawn);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, first.Buffer);
        fixed (byte* to = pixels)
            gl.GetBufferSubData(BufferTargetARB.PixelPackBuffer, 0, (nuint)bytes, to);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        oldest = (oldest + 1) % MostWaiting;
        waiting--;
        return true;
    }

    public void Delete()
    {
        for (; waiting > 0; waiting--)
            gl.DeleteSync(ring[(oldest + waiting - 1) % MostWaiting].Drawn);
        foreach (var (buffer, _) in ring)
            gl.DeleteBuffer(buffer);
    }
}
