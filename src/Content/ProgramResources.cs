/*
 * Builds a Windows resource file in memory, entry by entry: the empty first one, the icon's
 * pictures, two icon groups that refer to them, the version and the manifest. Run calls Add for
 * each entry, which writes a head, the data and the padding up to the next multiple of 4. The
 * version is a tree of nested blocks, built from the inside out by Block. The finished bytes reach
 * the disk only if they differ from what is there.
 */
using System.Globalization;
using System.Text;

namespace Zomvara.Content;

/// <summary>
/// "resources ICON.ico NAME VERSION OUT.res": writes what Windows shows of the program: its icon, a second one for links that open it, and its
/// name. The compiler can add only one icon by itself.
/// </summary>
internal static class ProgramResources
{
    /// <summary>
    /// The type numbers are fixed by Windows, which finds each kind of resource by them.
    /// </summary>
    private const ushort IconType = 3;
    private const ushort IconGroupType = 14;
    private const ushort VersionType = 16;
    private const ushort ManifestType = 24;

    /// <summary>Windows counts icons from 0 on, in the order of these numbers.</summary>
    private static readonly ushort[] iconGroups = [1, 2];

    /// <summary>
    /// The head of an icon file is three 16-bit numbers, the last of which, at byte 4, is the count
    /// of pictures.
    /// </summary>
    private const int IconHeadBytes = 6;
    private const int IconEntryBytes = 16;

    /// <summary>What icon files and programs have alike of an entry. Behind that, a program has the picture's number.</summary>
    private const int SharedEntryBytes = 12;

    private const ushort UnitedStates = 0x409;
    private const ushort Utf16 = 1200;
    private const uint VersionSignature = 0xFEEF04BD;
    private const uint ForWindows = 0x40004;
    private const uint IsProgram = 1;

    private const string Manifest = """
        <?xml version="1.0" encoding="UTF-8" standalone="yes"?>
        <assembly xmlns="urn:schemas-microsoft-com:asm.v1" manifestVersion="1.0">
          <trustInfo xmlns="urn:schemas-microsoft-com:asm.v3">
            <security>
              <requestedPrivileges>
                <requestedExecutionLevel level="asInvoker" uiAccess="false" />
              </requestedPrivileges>
            </security>
          </trustInfo>
        </assembly>
        """;

    /// <summary>
    /// Gives 0 as the exit code. A missing icon or a malformed version throws instead, before
    /// anything is written.
    /// </summary>
    public static int Run(string icon, string name, string version, string output)
    {
        using var memory = new MemoryStream();
        using var file = new BinaryWriter(memory);
        // Such files begin with an empty entry.
        Add(file, 0, 0, []);
        AddIcons(file, File.ReadAllBytes(icon));
        Add(file, VersionType, 1, VersionOf(name, version));
        Add(file, ManifestType, 1, Encoding.UTF8.GetBytes(Manifest));
        var bytes = memory.ToArray();
        // A newer file would let the game be compiled again.
        if (!File.Exists(output) || !bytes.AsSpan().SequenceEqual(File.ReadAllBytes(output)))
            File.WriteAllBytes(output, bytes);
        return 0;
    }

    private static void Add(BinaryWriter file, ushort type, ushort number, byte[] data)
    {
        // The head adds up to this: two lengths of 4 bytes, four 16-bit numbers and 16 bytes of
        // the rest. Being a multiple of 4, it leaves the data aligned.
        const int headBytes = 32;
        const ushort isNumber = 0xFFFF;
        // The length of the data alone. The padding behind it isn't counted.
        file.Write(data.Length);
        file.Write(headBytes);
        // This mark says that a number follows where a name in text could stand, once for the type
        // and once for the entry.
        file.Write(isNumber);
        file.Write(type);
        file.Write(isNumber);
        file.Write(number);
        // Versions, flags for old systems, and a language.
        file.Write(new byte[16]);
        file.Write(data);
        Pad(file);
    }

    /// <summary>Both icons consist of the same pictures.</summary>
    private static void AddIcons(BinaryWriter file, byte[] icon)
    {
        var count = BitConverter.ToUInt16(icon, 4);
        using var group = new MemoryStream();
        group.Write(icon, 0, IconHeadBytes);
        for (ushort i = 0; i < count; i++)
        {
            var entry = icon.AsSpan(IconHeadBytes + i * IconEntryBytes, IconEntryBytes);
            // An entry of the icon file ends with the picture's length at byte 8 and its position
            // in the file at byte 12.
            var (length, start) = (BitConverter.ToInt32(entry[8..]), BitConverter.ToInt32(entry[SharedEntryBytes..]));
            var number = (ushort)(i + 1);
            Add(file, IconType, number, icon[start..(start + length)]);
            // In a program the position is replaced by the 16-bit number under which the picture
            // was just added, so an entry shrinks from 16 to 14 bytes. The two numbers must agree,
            // or the group points to the wrong picture.
            group.Write(entry[..SharedEntryBytes]);
            group.Write(BitConverter.GetBytes(number));
        }
        foreach (var number in iconGroups)
            Add(file, IconGroupType, number, group.ToArray());
    }

    private static byte[] VersionOf(string name, string version)
    {
        // The first three parts must be numbers: "1.2.3-beta" gives 1, 2 and 3, while "1.2" or
        // "1.2-beta" throws.
        var numbers = version.Split('.', '-', '+').Take(3).Select(n => uint.Parse(n, CultureInfo.InvariantCulture)).ToArray();
        // The fixed part of the version, 13 numbers or 52 bytes. Each half of a number holds one
        // part of the version, so 1.2.3 becomes 0x00010002 and 0x00030000, once for the file and
        // once for the product.
        uint[] head =
        [
            VersionSignature,
            0x10000,
            .. Twice(numbers[0] << 16 | numbers[1], numbers[2] << 16),
            0x3F,
            0,
            ForWindows,
            IsProgram,
            0,
            0,
            0,
        ];
        var texts = new[] { ("FileDescription", name), ("ProductName", name), ("FileVersion", version), ("ProductVersion", version) };
        // The texts are filed under language and code page in hex, "040904B0". "Translation" names
        // the same pair as numbers, and Windows uses it to find the texts, so both come from the
        // same constants.
        return Block(
            "VS_VERSION_INFO",
            [.. head.SelectMany(BitConverter.GetBytes)],
            isText: false,
            Block(
                "StringFileInfo",
                [],
                isText: true,
                Block(
                    $"{UnitedStates:X4}{Utf16:X4}",
                    [],
                    isText: true,
                    [.. texts.Select(t => Block(t.Item1, Encoding.Unicode.GetBytes(t.Item2 + '\0'), isText: true))]
                )
            ),
            Block(
                "VarFileInfo",
                [],
                isText: true,
                Block("Translation", [.. BitConverter.GetBytes(UnitedStates), .. BitConverter.GetBytes(Utf16)], isText: false)
            )
        );

        static uint[] Twice(uint high, uint low) => [high, low, high, low];
    }

    /// <summary>
    /// Lays out one block: total length, length of the value, kind, key, value and children.
    /// Children are finished blocks, aligned from their own start, which holds because each is
    /// placed at a multiple of 4.
    /// </summary>
    private static byte[] Block(string key, byte[] value, bool isText, params byte[][] children)
    {
        using var memory = new MemoryStream();
        using var block = new BinaryWriter(memory);
        block.Write((ushort)0);
        // Text is counted in UTF-16 units with its closing zero, other values in bytes.
        block.Write((ushort)(isText ? value.Length / 2 : value.Length));
        block.Write((ushort)(isText ? 1 : 0));
        block.Write(Encoding.Unicode.GetBytes(key + '\0'));
        Pad(block);
        block.Write(value);
        foreach (var child in children)
        {
            // Padding goes before a child and not after the last one, so the block's length ends
            // with its content.
            Pad(block);
            block.Write(child);
        }
        var bytes = memory.ToArray();
        // The total is known only now and replaces the 0 written first. It has to fit into 16
        // bits.
        BitConverter.TryWriteBytes(bytes, (ushort)bytes.Length);
        return bytes;
    }

    /// <summary>Everything begins at a multiple of 4 bytes.</summary>
    private static void Pad(BinaryWriter file)
    {
        // Adds up to three zero bytes: from position 37 it goes on to 40, and at 40 it adds none.
        while (file.BaseStream.Position % 4 != 0)
            file.Write((byte)0);
    }
}
