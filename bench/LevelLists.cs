using System.Buffers.Binary;
using System.IO.Compression;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>Plays levels with endless lists inside of an event, and with files that take long to open.</summary>
public static class LevelLists
{
    private const int CommentBytes = 8 << 20;
    private const int Decorations = 4000;

    /// <summary>The descriptions of so many fill a package.</summary>
    private const int LongCharacters = 900;

    private static readonly (string Name, Func<int, string> Entry)[] files =
    [
        ("the same picture", static _ => "0"),
        ("a missing picture", static _ => "9"),
        ("missing pictures", static i => $"9{i}"),
        ("a picture of zeros", static _ => "1"),
    ];

    public static void Run()
    {
        Log.ToConsole = false;
        new Play(LevelBudgets.Write("")).Dispose();
        foreach (var (name, entry) in files)
            LevelBudgets.Try($"a list with {name}", Pictures("SetForeground", 1_000_000, entry), AddFiles);
        LevelBudgets.Try("masks of a room", Pictures("MaskRoom", 300_000, static _ => "1"), AddFiles);
        LevelBudgets.Try("pictures of a background", Background(static _ => "9"), AddFiles);
        LevelBudgets.Try(
            "many lists of missing pictures",
            string.Concat(Enumerable.Range(0, 10).Select(static e => Pictures("SetForeground", 9_000, i => $"{e}/{i}"))),
            AddFiles
        );
        foreach (var sound in (string[])["0.wav", "1.wav", "9.wav", "9"])
        {
            var list = Repeat(400_000, $"{{ \"filename\": \"{sound}\" }},");
            LevelBudgets.Try(
                $"a list of game sounds {sound}",
                LevelBudgets.Event(1, "SetGameSound", $"\"soundType\": \"SmallMistake\", \"sounds\": [{list}]"),
                AddFiles
            );
            LevelBudgets.Try(
                $"a list of counting sounds {sound}",
                LevelBudgets.Event(1, "SetCountingSound", $"\"row\": 0, \"voiceSource\": \"Custom\", \"sounds\": [{list}]"),
                AddFiles
            );
        }
        LevelBudgets.Try("a list of rooms", LevelBudgets.Event(1, "InvertColors", $"\"rooms\": [{Repeat(5_000_000, "1,")}]"));
        LevelBudgets.Try(
            "lists of speakers",
            string.Concat(
                Enumerable
                    .Range(0, 100)
                    .Select(static e =>
                        LevelBudgets.Event(
                            1,
                            "ShowDialogue",
                            $"\"rooms\": [0], \"text\": \"{string.Concat(Enumerable.Range(0, 1_500).Select(i => $"{e}_{i}.png:a\\n"))}\""
                        )
                    )
            )
        );
        LevelBudgets.Try("pictures with long comments", Pictures("SetForeground", 7, static i => $"{i}"), AddComments);
        LevelBudgets.Try(
            "photos with many comments",
            LevelBudgets.Event(1, "SetForeground", $"\"rooms\": [0], \"image\": [{LevelBudgets.Names(7, "jpg")}]"),
            AddPhotos
        );
        LevelBudgets.Try("characters with long clips", "", AddLongClips, decorations: Decorate(LongCharacters, static i => $"{i}"));
        LevelBudgets.Try("a sound of many parts", Sounds(20), AddParts);
        foreach (var name in (string[])["1.png", "Long", "Zeros"])
            LevelBudgets.Try($"decorations that can't be read, {name}", "", AddFiles, decorations: Decorate(Decorations, _ => name));
        Log.ToConsole = true;
        LevelBudgets.PrintMemory("strangers' lists: memory");
    }

    /// <summary>A PNG file whose comments unpack to gigabytes.</summary>
    internal static void AddComments(string path, int comments)
    {
        var picture = PictureFile.EncodePng(new byte[4], 1, 1);
        const int headerBytes = 33;
        using var packed = new MemoryStream();
        using (var comment = new ZLibStream(packed, CompressionLevel.SmallestSize, leaveOpen: true))
            comment.Write(new byte[CommentBytes]);
        using var file = File.Create(path);
        file.Write(picture.AsSpan(0, headerBytes));
        for (var i = 0; i < comments; i++)
            LevelFolder.WriteChunk(file, "zTXt", [(byte)'a', 0, 0, .. packed.ToArray()]);
        file.Write(picture.AsSpan(headerBytes));
    }

    private static string Pictures(string type, int count, Func<int, string> name) =>
        LevelBudgets.Event(1, type, $"\"rooms\": [0], \"image\": [{Names(count, name)}]");

    private static string Background(Func<int, string> name) =>
        LevelBudgets.Event(
            1,
            "SetBackgroundColor",
            $"\"rooms\": [0], \"backgroundType\": \"Image\", \"image\": [{Names(1_000_000, name)}]"
        );

    private static string Decorate(int count, Func<int, string> character) =>
        string.Concat(
            Enumerable
                .Range(0, count)
                .Select(i =>
                    $"{{ \"id\": \"{i}\", \"row\": {i}, \"rooms\": [0], \"filename\": \"{character(i)}\", \"depth\": 0, \"visible\": true }}, "
                )
        );

    private static string Names(int count, Func<int, string> name) =>
        string.Join(',', Enumerable.Range(0, count).Select(i => $"\"{name(i)}.png\""));

    private static string Sounds(int count) => string.Concat(Enumerable.Range(0, count).Select(static i => LevelBudgets.Sound(1, i)));

    private static string Repeat(int count, string text) => string.Concat(Enumerable.Repeat(text, count));

    private static void AddFiles(LevelFolder folder)
    {
        folder.AddPicture("0.png", 8);
        folder.AddSilence("0.wav", 1);
        AddZeros("1.png");
        AddZeros("1.wav");
        folder.AddPicture("Long.png", 8);
        File.WriteAllText(Path.Combine(folder.Folder, "Long.json"), $"{{ \"size\": [8, 8], \"clips\": [{Repeat(7_000_000, "1,")}] }}");
        AddZeros("Zeros.png");
        File.Copy(Path.Combine(folder.Folder, "Long.json"), Path.Combine(folder.Folder, "Zeros.json"));

        void AddZeros(string name)
        {
            using var file = File.Create(Path.Combine(folder.Folder, name));
            file.SetLength(60 << 20);
        }
    }

    private static void AddComments(LevelFolder folder)
    {
        AddComments(Path.Combine(folder.Folder, "0.png"), 900);
        for (var i = 1; i < 7; i++)
            File.Copy(Path.Combine(folder.Folder, "0.png"), Path.Combine(folder.Folder, $"{i}.png"));
    }

    /// <summary>Before its pixels, a photo has four million empty profiles.</summary>
    private static void AddPhotos(LevelFolder folder)
    {
        var comments = new byte[16 << 20];
        comments.AsSpan().Fill(0xFF);
        for (var at = 2; at + 4 <= comments.Length; at += 4)
            (comments[at + 1], comments[at + 2], comments[at + 3]) = (0xE2, 0, 2);
        comments[1] = 0xD8;
        for (var i = 0; i < 7; i++)
            File.WriteAllBytes(Path.Combine(folder.Folder, $"{i}.jpg"), comments);
    }

    private static void AddLongClips(LevelFolder folder)
    {
        var first = Path.Combine(folder.Folder, "0.json");
        var clip = $$"""{ "name": "neutral", "frames": [{{Repeat(490_000, "0,")}}0], "fps": 1, "loop": "yes" }""";
        File.WriteAllText(first, $$"""{ "size": [8, 8], "clips": [{{clip}}] }""");
        for (var i = 0; i < LongCharacters; i++)
        {
            folder.AddPicture($"{i}.png", 8);
            if (i > 0)
                File.Copy(first, Path.Combine(folder.Folder, $"{i}.json"));
        }
    }

    /// <summary>Before its samples, the sound has millions of empty parts.</summary>
    private static void AddParts(LevelFolder folder)
    {
        const int partBytes = 8;
        var parts = new byte[48 << 20];
        "RIFF    WAVE"u8.CopyTo(parts);
        for (var at = 12; at + partBytes <= parts.Length; at += partBytes)
            BinaryPrimitives.WriteInt32LittleEndian(parts.AsSpan(at), 0x20202020);
        for (var i = 0; i < 20; i++)
            File.WriteAllBytes(Path.Combine(folder.Folder, $"{i}.wav"), parts);
    }
}
