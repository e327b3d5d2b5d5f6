namespace Zomvara.Engine;

/// <summary>Passes orders from one thread to another without a lock. Orders that don't fit wait on the sender's side.</summary>
internal sealed class SoundOrderQueue
{
    private const int Size = 1 << 13;

    private readonly SoundOrder[] ring = new SoundOrder[Size];
    private readonly Queue<SoundOrder> waiting = new();
    private long written;
    private long read;

    public void Send(in SoundOrder order)
    {
        if (waiting.Count > 0 || !TryWrite(order))
            waiting.Enqueue(order);
    }

    /// <summary>Sends waiting orders. The sender must call it once a frame.</summary>
    public void SendWaiting()
    {
        while (waiting.Count > 0 && TryWrite(waiting.Peek()))
            waiting.Dequeue();
    }

    public bool TryRead(out SoundOrder order)
    {
        if (read == Volatile.Read(ref written))
        {
            order = default;
            return false;
        }
        ref var slot = ref ring[read & Size - 1];
        order = slot;
        slot = default;
        Volatile.Write(ref read, read + 1);
        return true;
    }

    private bool TryWrite(in SoundOrder order)
    {
        if (written - Volatile.Read(ref read) == Size)
            return false;
        ring[written & Size - 1] = order;
        Volatile.Write(ref written, written + 1);
        return true;
    }
}
