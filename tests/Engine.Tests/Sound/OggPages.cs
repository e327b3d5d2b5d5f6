using System.Buffers.Binary;

namespace Zomvara.Engine.Tests;

/// <summary>Changes Ogg files. Decoders skip a page whose checksum is wrong, so each changed page gets a new one.</summary>
public static class OggPages
{
    private const int HeaderBytes = 27;
    private const int PositionAt = 6;
    private const int FlagsAt = 5;
    private const int NumberAt = 18;
    private const int ChecksumAt = 22;

    /// <summary>Corrects the checksums of all pages up to the first that isn't whole.</summary>
    public static byte[] Seal(byte[] file)
    {
        foreach (var page in Find(file))
        {
            var bytes = file.AsSpan(page);
            bytes.Slice(ChecksumAt, 4).Clear();
            BinaryPrimitives.WriteUInt32LittleEndian(bytes[ChecksumAt..], Checksum(bytes));
        }
        return file;
    }

    /// <summary>Lets the last page claim that the song ends at this sample.</summary>
    public static byte[] MoveEnd(byte[] file, long samples)
    {
        var last = Find(file)[^1];
        BinaryPrimitives.WriteInt64LittleEndian(file.AsSpan(last)[PositionAt..], samples);
        return Seal(file);
    }

    /// <summary>Lets the comment header claim that many comments.</summary>
    public static byte[] ClaimComments(byte[] file, int count)
    {
        var vendor = file.AsSpan().IndexOf("\u0003vorbis"u8) + 7;
        var length = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(vendor));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(vendor + 4 + length), count);
        return Seal(file);
    }

    /// <summary>Lets the first decoding table claim 16 million codes of the same length.</summary>
    public static byte[] ClaimCodes(byte[] file)
    {
        var table = file.AsSpan().IndexOf("BCV"u8) + 3;
        // The width of the table, the number of codes, and the bit that stands before their only length
        byte[] claim = [16, 0, 255, 255, 255, 1 | 23 << 1];
        claim.CopyTo(file, table);
        return Seal(file);
    }

    /// <summary>Writes a song several times in a row, as one that is as many times as long.</summary>
    public static void Repeat(Stream to, byte[] song, int times)
    {
        var pages = Find(song);
        var headers = pages.Count(page => Position(page) == 0);
        var length = Position(pages[^1]);
        foreach (var page in pages[..headers])
            to.Write(song.AsSpan(page));
        var number = headers;
        for (var round = 0; round < times; round++)
            foreach (var page in pages[headers..])
            {
                byte[] copy = [.. song.AsSpan(page)];
                copy[FlagsAt] = (byte)(round == times - 1 ? copy[FlagsAt] : 0);
                BinaryPrimitives.WriteInt64LittleEndian(copy.AsSpan(PositionAt), Position(page) + round * length);
                BinaryPrimitives.WriteInt32LittleEndian(copy.AsSpan(NumberAt), number++);
                to.Write(Seal(copy));
            }

        long Position(System.Range page) => BinaryPrimitives.ReadInt64LittleEndian(song.AsSpan(page)[PositionAt..]);
    }

    private static List<System.Range> Find(byte[] file)
    {
        var pages = new List<System.Range>();
        for (var at = 0; at + HeaderBytes <= file.Length && file.AsSpan(at, 4).SequenceEqual("OggS"u8); )
        {
            var pieces = file[at + HeaderBytes - 1];
            var end = at + HeaderBytes + pieces;
            if (end <= file.Length)
                foreach (var piece in file.AsSpan(end - pieces, pieces))
                    end += piece;
            if (end > file.Length)
                break;
            pages.Add(at..end);
            at = end;
        }
        return pages;
    }

    private static uint Checksum(ReadOnlySpan<byte> page)
    {
        uint sum = 0;
        foreach (var one in page)
        {
            sum ^= (uint)one << 24;
            for (var bit = 0; bit < 8; bit++)
                sum = (sum & 0x80000000) != 0 ? sum << 1 ^ 0x04c11db7 : sum << 1;
        }
        return sum;
    }
}
