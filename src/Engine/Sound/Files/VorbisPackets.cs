using System.Numerics;
using NVorbis;
using NVorbis.Contracts;

namespace Zomvara.Engine;

/// <summary>
/// Hands the packets of a song to the decoder. A damaged or malicious file could make it use gigabytes or decode without end, so the decoder
/// sees neither the comments nor the positions of the file, and only tables of a usual size.
/// </summary>
internal sealed class VorbisPackets(NVorbis.Contracts.IPacketProvider file) : NVorbis.Contracts.IPacketProvider
{
    /// <summary>The numbers in all tables together. Encoders write about 300,000.</summary>
    private const long MaxTableNumbers = 4_000_000;

    /// <summary>
    /// The codes in one table. Encoders write up to 6561. The decoder makes lists as long as the table for each of up to 64 parts of the file
    /// that refer to it.
    /// </summary>
    private const int MaxCodes = 1 << 14;

    private const int CommentHeader = 1;
    private const int SetupHeader = 2;
    private const int HeaderBytes = 7;
    private const int TableMark = 0x564342;
    private const int MaxCodeBits = 32;

    private int next;

    public bool CanSeek => false;
    public int StreamSerial => file.StreamSerial;

    /// <summary>The number of samples in the whole song, according to its last packet. Null before that packet was read.</summary>
    public long? End { get; private set; }

    public IPacket? GetNextPacket()
    {
        var packet = Check(file.GetNextPacket());
        next++;
        return packet;
    }

    public IPacket? PeekNextPacket() => Check(file.PeekNextPacket());

    public long SeekTo(long granulePos, int preRoll, GetPacketGranuleCount getPacketGranuleCount) => throw new NotSupportedException();

    public long GetGranuleCount() => throw new NotSupportedException();

    private IPacket? Check(IPacket? packet)
    {
        if (packet is null)
            return null;
        if (next == CommentHeader)
            return new EmptyComments();
        if (next == SetupHeader)
        {
            CheckTables(packet);
            packet.Reset();
        }
        if (packet is DataPacket { GranulePosition: { } position } with)
        {
            if (packet.IsEndOfStream)
                End = position;
            with.GranulePosition = null;
        }
        return packet;
    }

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

    private sealed class EmptyComments : DataPacket
    {
        // The kind of packet, no name of the encoder, no comments, and a bit that ends them.
        private static readonly byte[] bytes = [3, .. "vorbis"u8, 0, 0, 0, 0, 0, 0, 0, 0, 1];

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
