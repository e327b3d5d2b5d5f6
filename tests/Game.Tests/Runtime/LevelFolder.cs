/*
 * Builds a temporary folder with a level and writes PNG and WAV files into it byte by byte.
 * AddPicture and AddSilence return the same object, so a test can chain them after the
 * constructor. Dispose deletes the folder, so it has to outlive the Play that reads from it.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;

namespace Zomvara.Game.Tests.Runtime;

/// <summary>A folder with a level, and with files that are small and claim to be large.</summary>
public sealed class LevelFolder : IDisposable
{
    /// <summary>
    /// The initializer of Folder runs before this body, so the directory exists when the text is
    /// written.
    /// </summary>
    public LevelFolder(string level) => File.WriteAllText(Level, level);

    public string Folder { get; } = Directory.CreateTempSubdirectory("level").FullName;

    public string Level => Path.Combine(Folder, "main.zvlevel");

    public void Dispose() => Headless.DeleteFolder(Folder);

    /// <summary>Writes a black picture with one bit a pixel.</summary>
    public LevelFolder AddPicture(string name, int side)
    {
        using var packed = new MemoryStream();
        // Closing this stream writes the end of the compressed data, so it must happen before
        // packed is read; leaveOpen keeps packed usable.
        using (var pixels = new ZLibStream(packed, CompressionLevel.Fastest, leaveOpen: true))
        {
            // One filter byte, then eight pixels a byte: side 8 gives 2 bytes a line. The length
            // fits a side that is a multiple of 8.
            var line = new byte[side / 8 + 1];
            for (var y = 0; y < side; y++)
                pixels.Write(line);
        }
        var header = new byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, side);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(4), side);
        header[8] = 1;
        using var file = File.Create(Path.Combine(Folder, name));
        file.Write([0x89, .. "PNG\r\n\x1a\n"u8]);
        WriteChunk(file, "IHDR", header);
        WriteChunk(file, "IDAT", packed.ToArray());
        WriteChunk(file, "IEND", []);
        return this;
    }

    /// <summary>Writes a part of a PNG file.</summary>
    public static void WriteChunk(Stream file, string type, byte[] data)
    {
        // The checksum covers type and data, but not the length before them.
        byte[] checkedPart = [.. Encoding.ASCII.GetBytes(type), .. data];
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        file.Write(checkedPart);
        BinaryPrimitives.WriteUInt32BigEndian(number, Crc(checkedPart));
        file.Write(number);
    }

    /// <summary>Writes silence with 8 bits a sample. The file has no data on the disk.</summary>
    public LevelFolder AddSilence(string name, int seconds)
    {
        const int Frequency = 48000;
        // One byte a sample, so 10 seconds are 480000 bytes. Above 44739 seconds the int
        // overflows.
        var bytes = seconds * Frequency;
        using var file = File.Create(Path.Combine(Folder, name));
        using var header = new BinaryWriter(file);
        header.Write("RIFF"u8);
        // 36 is what follows this field before the samples: 4 for "WAVE", 24 for the format and 8
        // for the data header.
        header.Write(bytes + 36);
        header.Write("WAVEfmt "u8);
        header.Write(16);
        header.Write((short)1);
        header.Write((short)1);
        header.Write(Frequency);
        header.Write(Frequency);
        header.Write((short)1);
        header.Write((short)8);
        header.Write("data"u8);
        header.Write(bytes);
        header.Flush();
        file.SetLength(file.Position + bytes);
        return this;
    }

    private static uint Crc(byte[] data)
    {
        // CRC-32 as PNG wants it: starts with all bits set, takes the lowest bit first and is
        // inverted at the end.
        var crc = uint.MaxValue;
        foreach (var one in data)
        {
            crc ^= one;
            for (var bit = 0; bit < 8; bit++)
                crc = (crc & 1) != 0 ? crc >> 1 ^ 0xedb88320 : crc >> 1;
        }
        return ~crc;
    }
}
