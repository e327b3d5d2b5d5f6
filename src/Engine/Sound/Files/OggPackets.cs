using System.Buffers.Binary;

namespace Zomvara.Engine;

/// <summary>
/// Takes the first stream of an Ogg file apart into its packets, from any place on. Pages with a wrong checksum are left out, and packets of
/// which a part is missing.
/// </summary>
internal sealed class OggPackets(Stream file)
{
    /// <summary>Where a packet begins: its page, and its place in the page's list of pieces.</summary>
    public readonly record struct Place(long Page, int Piece);

    public const int MaxPage = HeaderBytes + MaxPieces + MaxPieces * FullPiece;

    private const int HeaderBytes = 27;
    private const int FlagsAt = 5;
    private const int PositionAt = 6;
    private const int StreamAt = 14;
    private const int NumberAt = 18;
    private const int ChecksumAt = 22;
    private const int MaxPieces = 255;

    /// <summary>A piece of this length goes on in the next one.</summary>
    private const int FullPiece = 255;

    private const int GoesOn = 1;
    private const int IsLastPage = 4;

    /// <summary>After so many bytes without a sound page, the rest of the file is no sound.</summary>
    private const int MaxJunk = 1 << 20;

    /// <summary>The tables of a song are its largest packet, and have some kilobytes.</summary>
    private const int MaxPacket = 1 << 24;

    private static readonly uint[] checksums = [.. Enumerable.Range(0, 256).Select(static i => ChecksumOf((uint)i))];

    private readonly byte[] page = new byte[MaxPage];
    private readonly MemoryStream joined = new();
    private int? stream;
    private long pageAt;
    private int pageBytes;
    private int piece;
    private int pieceAt;

    /// <summary>Where the next packet begins.</summary>
    public Place Next => new(pageAt, piece);

    /// <summary>True when the packet that was read last is the last one.</summary>
    public bool IsAtEnd => pageBytes > 0 && (page[FlagsAt] & IsLastPage) != 0 && piece == Pieces;

    /// <summary>The number of samples in the whole song, according to its last page. Null before the last packet was read.</summary>
    public long? End => IsAtEnd && BinaryPrimitives.ReadInt64LittleEndian(page.AsSpan(PositionAt)) is >= 0 and var end ? end : null;

    /// <summary>The next packet, or null at the end. Empty ones are left out.</summary>
    /// <param name="isNeeded">When false, only the first bytes are kept: comments can hold large pictures.</param>
    public byte[]? Read(bool isNeeded = true)
    {
        joined.SetLength(0);
        var isWhole = true;
        while (true)
        {
            if (piece == Pieces)
            {
                var number = PageNumber;
                if (IsAtEnd || !ReadPage(pageAt + pageBytes))
                    return null;
                var goesOn = (page[FlagsAt] & GoesOn) != 0;
                if (goesOn && joined.Length > 0 && PageNumber == number + 1)
                    continue;
                // The page before is missing, and with it the rest of its last packet and the beginning of this page's first one.
                joined.SetLength(0);
                isWhole = !goesOn;
                continue;
            }
            var length = page[HeaderBytes + piece++];
            if (isNeeded || joined.Length == 0)
                joined.Write(page, pieceAt, length);
            pieceAt += length;
            if (joined.Length > MaxPacket)
                throw new InvalidDataException("one of its packets has no end");
            if (length == FullPiece)
                continue;
            if (isWhole && joined.Length > 0)
                return joined.ToArray();
            joined.SetLength(0);
            isWhole = true;
        }
    }

    /// <summary>Goes back to a place, or forward to one that was seen before.</summary>
    public void GoTo(Place place)
    {
        if (place.Page != pageAt)
            ReadPage(place.Page);
        piece = place.Piece;
        pieceAt = HeaderBytes + Pieces;
        foreach (var before in page.AsSpan(HeaderBytes, piece))
            pieceAt += before;
    }

    private int Pieces => pageBytes == 0 ? 0 : page[HeaderBytes - 1];

    private int PageNumber => BinaryPrimitives.ReadInt32LittleEndian(page.AsSpan(NumberAt));

    /// <summary>Reads the next page of the stream from this place on.</summary>
    private bool ReadPage(long at)
    {
        for (var junk = 0; junk < MaxJunk; )
        {
            var isPage = TryPage(at, out var read);
            if (isPage && BinaryPrimitives.ReadInt32LittleEndian(page.AsSpan(StreamAt)) is var found && found == (stream ??= found))
            {
                (pageAt, pageBytes, piece, pieceAt) = (at, read, 0, HeaderBytes + page[HeaderBytes - 1]);
                return true;
            }
            if (read < HeaderBytes)
                break;
            if (isPage)
            {
                at += read;
                continue;
            }
            var next = page.AsSpan(1, read - 1).IndexOf("OggS"u8);
            // The last bytes may be the beginning of a page.
            at += next < 0 ? Math.Max(read - 3, 1) : next + 1;
            junk += read;
        }
        (pageAt, pageBytes, piece) = (at, 0, 0);
        return false;
    }

    /// <summary>Reads one page. False when there is none at this place, or its checksum is wrong.</summary>
    /// <param name="read">The length of the page, or how many other bytes were read.</param>
    private bool TryPage(long at, out int read)
    {
        if (file.Position != at)
            file.Position = at;
        read = file.ReadAtLeast(page.AsSpan(0, HeaderBytes), HeaderBytes, throwOnEndOfStream: false);
        if (read < HeaderBytes || !page.AsSpan().StartsWith("OggS"u8))
            return false;
        var pieces = page[HeaderBytes - 1];
        if (!ReadMore(pieces, ref read))
            return false;
        var length = 0;
        foreach (var one in page.AsSpan(HeaderBytes, pieces))
            length += one;
        if (!ReadMore(length, ref read))
            return false;
        var expected = BinaryPrimitives.ReadUInt32LittleEndian(page.AsSpan(ChecksumAt));
        page.AsSpan(ChecksumAt, sizeof(uint)).Clear();
        uint sum = 0;
        foreach (var one in page.AsSpan(0, read))
            sum = sum << 8 ^ checksums[sum >> 24 ^ one];
        return sum == expected;
    }

    private bool ReadMore(int count, ref int read)
    {
        var got = file.ReadAtLeast(page.AsSpan(read, count), count, throwOnEndOfStream: false);
        read += got;
        return got == count;
    }

    private static uint ChecksumOf(uint one)
    {
        one <<= 24;
        for (var bit = 0; bit < 8; bit++)
            one = (one & 0x80000000) != 0 ? one << 1 ^ 0x04c11db7 : one << 1;
        return one;
    }
}
