using System.Numerics;
using NVorbis;
using NVorbis.Contracts;

namespace Zomvara.Engine;

/// <summary>
/// Hands the packets of a song to the decoder. A damaged or malicious file could make it use gigabytes or decode without end, so the decoder
/// sees neither the comments nor the positions of the file, and only tables of a usual size. It finds a moment of the song by counting the
/// samples of all packets before.
/// </summary>
internal sealed class VorbisPackets(OggPackets file) : NVorbis.Contracts.IPacketProvider
{
    /// <summary>A packet from which the decoder can begin. It needs the one before too, because they overlap.</summary>
    private readonly record struct Waypoint(OggPackets.Place Before, long Position);

    private const int SamplesBetweenWaypoints = 1 << 15;

    /// <summary>The numbers in all tables together. Encoders write about 300,000.</summary>
    private const long MaxTableNumbers = 4_000_000;

    /// <summary>
    /// The codes in one table. Encoders write up to 6561. The decoder makes lists as long as the table for each of up to 64 parts of the file
    /// that refer to it.
    /// </summary>
    private const int MaxCodes = 1 << 14;

    private const int CommentHeader = 1;
    private const int SetupHeader = 2;
    private const int Headers = 3;
    private const int HeaderBytes = 7;
    private const int TableMark = 0x564342;
    private const int MaxCodeBits = 32;

    private readonly List<Waypoint> waypoints = [];
    private int next;

    public bool CanSeek => true;
    public int StreamSerial => 0;

    public IPacket? GetNextPacket()
    {
        if (next == Headers)
            waypoints.Add(new Waypoint(file.Next, 0));
        var header = next++;
        if (file.Read(isNeeded: header != CommentHeader) is not { } bytes)
            return null;
        // The kind of packet, no name of the encoder, no comments, and a bit that ends them.
        if (header == CommentHeader)
            bytes = [3, .. "vorbis"u8, 0, 0, 0, 0, 0, 0, 0, 0, 1];
        if (header == SetupHeader)
            CheckTables(new Packet(bytes));
        return new Packet(bytes) { IsEndOfStream = file.IsAtEnd };
    }

    public IPacket? PeekNextPacket()
    {
        var (place, number) = (file.Next, next);
        var packet = GetNextPacket();
        file.GoTo(place);
        next = number;
        return packet;
    }

    /// <summary>Goes to the packet before the one with this sample. Returns the position of the first sample of the latter.</summary>
    public long SeekTo(long position, int preRoll, GetPacketGranuleCount samplesOf)
    {
        if (waypoints.Count == 0)
            waypoints.Add(new Waypoint(file.Next, 0));
        next = Headers + 1;
        var (before, at) = waypoints[Math.Max(waypoints.FindLastIndex(w => w.Position <= position), 0)];
        file.GoTo(before);
        file.Read();
        while (true)
        {
            var place = file.Next;
            if (file.Read() is not { } bytes)
                break;
            var end = at + samplesOf(new Packet(bytes));
            if (end > position)
                break;
            (before, at) = (place, end);
            if (at - waypoints[^1].Position >= SamplesBetweenWaypoints)
                waypoints.Add(new Waypoint(before, at));
        }
        file.GoTo(before);
        return at;
    }

    public long GetGranuleCount() => throw new NotSupportedException();

    /// <summary>Reads the sizes of the decoding tables, which stand at the start of the packet.</summary>
    private static void CheckTables(IPacket packet)
    {
        packet.SkipBits(8 * HeaderBytes);
        long numbers = 0;
        for (var tables = Number(packet, 8) + 1; tables > 0; tables--)
        {
            if (Number(packet, 24) != TableMark)
                throw Damaged();
            var width = Number(packet, 16);
            var codes = Number(packet, 24);
            numbers += (long)codes * Math.Max(width, 1);
            if (codes > MaxCodes || numbers > MaxTableNumbers)
                throw Damaged();
            SkipCodes(packet, codes);
            SkipValues(packet, codes, width);
        }
    }

    private static void SkipCodes(IPacket packet, int codes)
    {
        var isOrdered = Number(packet, 1) == 1;
        if (!isOrdered)
        {
            var hasGaps = Number(packet, 1) == 1;
            for (; codes > 0; codes--)
                if (!hasGaps || Number(packet, 1) == 1)
                    Number(packet, 5);
            return;
        }
        for (var bits = Number(packet, 5) + 1; codes > 0; bits++)
        {
            codes -= Number(packet, BitsFor(codes));
            if (codes < 0 || bits > MaxCodeBits)
                throw Damaged();
        }
    }

    private static void SkipValues(IPacket packet, int codes, int width)
    {
        var kind = Number(packet, 4);
        if (kind == 0)
            return;
        if (kind > 2 || width == 0)
            throw Damaged();
        packet.SkipBits(2 * 32);
        var bits = Number(packet, 4) + 1;
        packet.SkipBits(1);
        for (var values = kind == 1 ? RootOf(codes, width) : codes * width; values > 0; values--)
            Number(packet, bits);
    }

    /// <summary>The largest whole number whose power isn't above the number of codes.</summary>
    private static int RootOf(int codes, int width)
    {
        var root = (int)Math.Pow(codes, 1.0 / width) + 1;
        while (root > 0 && Math.Pow(root, width) > codes)
            root--;
        return root;
    }

    private static int BitsFor(int number) => 32 - BitOperations.LeadingZeroCount((uint)number);

    private static int Number(IPacket packet, int bits) => packet.BitsRemaining >= bits ? (int)packet.ReadBits(bits) : throw Damaged();

    private static InvalidDataException Damaged() => new("its decoding tables are damaged");

    private sealed class Packet(byte[] bytes) : DataPacket
    {
        private int at;

        protected override int TotalBits => 8 * bytes.Length;

        protected override int ReadNextByte() => at < bytes.Length ? bytes[at++] : -1;

        public override void Reset()
        {
            at = 0;
            base.Reset();
        }
    }
}
