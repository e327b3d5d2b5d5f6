using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Zomvara.Engine.Tests;

/// <summary>Writes a silent Ogg file of a few kilobytes. Encoders never write such headers, but their format allows them.</summary>
public static class CraftedSong
{
    private const int Frequency = 44_100;
    private const int Packets = 4;
    private const int AllParts = 64;

    /// <summary>
    /// One table holds all words of so many letters, and 64 parts of the file refer to it. For each of them, the decoder makes a list of all
    /// words.
    /// </summary>
    public static byte[] WithWords(int letters, int length)
    {
        var codes = (int)Math.Pow(letters, length);
        var codeBits = BitsFor(codes - 1);
        var start = new Bits().Header(1).Add(0, 32).Add(1, 8).Add(Frequency, 32).Add(0, 96).Add(8, 4).Add(11, 4).Add(1, 8);
        var comments = new Bits().Header(3).Add(0, 64).Add(1, 8);
        // The table: all codes are equally long, and none has a value.
        var setup = new Bits().Header(5).Add(0, 8).Add(0x564342, 24).Add(length, 16).Add(codes, 24);
        setup.Add(1, 1).Add(codeBits - 1, 5).Add(codes, BitsFor(codes)).Add(0, 4);
        // A time that isn't used, and a floor without any point between its ends
        setup.Add(0, 6).Add(0, 16).Add(0, 6).Add(1, 16).Add(0, 5).Add(0, 2).Add(8, 4);
        setup.Add(AllParts - 1, 6);
        for (var part = 0; part < AllParts; part++)
            setup.Add(0, 16).Add(0, 72).Add(letters - 1, 6).Add(0, 8).Add(0, 4 * letters);
        // One mapping and one mode
        setup.Add(0, 6).Add(0, 16).Add(0, 4).Add(0, 24).Add(0, 6).Add(0, 41).Add(1, 1);
        var silence = Enumerable.Repeat(new byte[1], Packets).ToArray();
        return OggPages.Seal([
            .. Page(0, 2, 0, start.Bytes),
            .. Page(1, 0, 0, comments.Bytes, setup.Bytes),
            .. Page(2, 4, Packets * 128, silence),
        ]);
    }

    private static int BitsFor(int number) => 32 - BitOperations.LeadingZeroCount((uint)number);

    private static byte[] Page(int number, byte flags, long position, params byte[][] packets)
    {
        var head = new byte[27];
        "OggS"u8.CopyTo(head);
        head[5] = flags;
        BinaryPrimitives.WriteInt64LittleEndian(head.AsSpan(6), position);
        head[14] = 1;
        head[18] = (byte)number;
        byte[] pieces = [.. packets.SelectMany(static p => Enumerable.Repeat((byte)255, p.Length / 255).Append((byte)(p.Length % 255)))];
        head[26] = (byte)pieces.Length;
        return [.. head, .. pieces, .. packets.SelectMany(static p => p)];
    }

    private sealed class Bits
    {
        private readonly List<byte> bytes = [];
        private int count;

        public byte[] Bytes => [.. bytes];

        public Bits Header(int kind)
        {
            Add(kind, 8);
            foreach (var letter in Encoding.ASCII.GetBytes("vorbis"))
                Add(letter, 8);
            return this;
        }

        /// <summary>The lowest bit comes first. Bits beyond those of the value are 0.</summary>
        public Bits Add(int value, int bits)
        {
            for (var i = 0; i < bits; i++, count++)
            {
                if (count % 8 == 0)
                    bytes.Add(0);
                if (i < 32 && (value >> i & 1) != 0)
                    bytes[^1] |= (byte)(1 << count % 8);
            }
            return this;
        }
    }
}
