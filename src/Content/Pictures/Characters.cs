using System.Globalization;
using System.Text.Json;

namespace Zomvara.Content;

/// <summary>
/// The people as the game loads them: a sheet of equal frames, a description of their clips, and sheets for outline, glow and ice.
/// </summary>
public static class Characters
{
    /// <summary>A pixel is left clear around the widest of all pictures, for outlines; the waist is the last row but one.</summary>
    public const int FrameWidth = PeoplePress.Size + 4;
    public const int FrameHeight = 54;
    public const int Columns = 5;

    /// <summary>How many rows of a person show above the blanket. Tall people sit deeper, so that all heads are equally high.</summary>
    private const int SeenHeight = 45;
    private const float GlowRadius = 1;

    /// <summary>Everybody has so many of the faces. The others are only printed for people whose clips show them.</summary>
    private const int CommonFaces = 10;

    /// <summary>In the order of the sheet.</summary>
    public static readonly string[] Faces =
    [
        "neutral1",
        "neutral",
        "happy",
        "barely",
        "missed",
        "prehit",
        "beep0",
        "beep1",
        "beep2",
        "beep3",
        "sneeze",
        "stare",
    ];

    public static void Write(StepOutput output, string name, Person person, IReadOnlyList<FaceClip> clips, Stock stock)
    {
        var sheet = Sheet(person, Math.Max(CommonFaces, clips.Max(static clip => clip.Frames.Max()) + 1), stock);
        var alpha = new byte[sheet.Pixels.Length];
        for (var i = 0; i < alpha.Length; i++)
            alpha[i] = (byte)(sheet.Pixels[i] >> 24);
        var seed = 0;
        foreach (var letter in person.Id)
            seed = seed * 31 + letter;
        var (ice, iceWidth, iceHeight) = SheetEffects.Ice(alpha, sheet.Width, sheet.Height, FrameWidth, FrameHeight, new Random(seed));

        output.Write(name + ".json", Describe(person, clips));
        output.Write(name + ".png", sheet.ToPng());
        output.Write(name + "_outline.png", White(SheetEffects.Outline(alpha, sheet.Width, sheet.Height, 1), sheet.Width, sheet.Height));
        output.Write(name + "_glow.png", White(SheetEffects.Glow(alpha, sheet.Width, sheet.Height, GlowRadius), sheet.Width, sheet.Height));
        output.Write(name + "_freeze.png", White(ice, iceWidth, iceHeight));
    }

    private static Picture Sheet(Person person, int faces, Stock stock)
    {
        var calm = stock.Press.Print(person.Id, "neutral");
        var top = Array.FindIndex(calm.Inks, i => i > 0) / calm.Width;
        var sink = Math.Max(0, PeoplePress.WaistY + 1 - top - SeenHeight);
        var sheet = new Canvas(FrameWidth * Columns, FrameHeight * ((faces + Columns - 1) / Columns));
        for (var i = 0; i < faces; i++)
            sheet.Put(
                Seated(stock.Press.Print(person.Id, Faces[i]), sink, stock.Palette["ink"]),
                i % Columns * FrameWidth,
                i / Columns * FrameHeight
            );
        return sheet.Print(stock.Palette);
    }

    /// <summary>Cuts somebody off at the waist, with a contour along the cut.</summary>
    private static Canvas Seated(Canvas person, int sink, byte ink)
    {
        var waist = PeoplePress.WaistY - sink;
        person.ClearFromRow(waist + 1);
        for (var x = 0; x < person.Width; x++)
            if (person[x, waist] > 0)
                person[x, waist] = ink;
        var frame = new Canvas(FrameWidth, FrameHeight);
        frame.Put(person, (FrameWidth - person.Width) / 2, FrameHeight - 2 - waist);
        return frame;
    }

    /// <summary>Players take these files as patterns for their own: one clip a line.</summary>
    private static string Describe(Person person, IEnumerable<FaceClip> clips)
    {
        var lines = clips.Select(c =>
            string.Create(
                CultureInfo.InvariantCulture,
                $$"""    {"name": "{{c.Name}}", "frames": [{{string.Join(", ", c.Frames)}}], "fps": {{c.Rate}}, "loop": "{{c.Loop}}"}"""
            )
        );
        return $$"""
            {
              "name": {{JsonSerializer.Serialize(person.FullName)}},
              "size": [{{FrameWidth}}, {{FrameHeight}}],
              "portraitSize": [{{FrameWidth}}, {{FrameHeight}}],
              "portraitScale": 1,
              "clips": [
            {{string.Join(",\n", lines)}}
              ]
            }

            """;
    }

    private static byte[] White(byte[] alpha, int width, int height)
    {
        var picture = new Picture(width, height);
        for (var i = 0; i < alpha.Length; i++)
            picture.Pixels[i] = (uint)alpha[i] << 24 | 0xFFFFFF;
        return picture.ToPng();
    }
}
