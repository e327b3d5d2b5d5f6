using System.Globalization;
using System.Text.Json;
using Zomvara.Engine;

namespace Zomvara.Content;

/// <summary>
/// The people as the game loads them: a sheet of equal frames, a description of their clips, and sheets for outline, glow and ice.
/// </summary>
public static class Characters
{
    /// <summary>A pixel is left clear around the widest of all pictures, for outlines; the waist is the last row but one.</summary>
    public const int FrameWidth = PeoplePress.Size + 4, FrameHeight = 54, Columns = 5;

    /// <summary>How much of a calm person the sheet in a bed leaves. Tall people sit deeper, so all heads reach equally high.</summary>
    private const int SeenHeight = 45;
    private const float GlowRadius = 1;

    private readonly record struct Clip(string Name, string Loop, double Rate, params string[] Frames);

    private static readonly string[] Frames = ["neutral1", "neutral", "happy", "barely", "missed", "prehit", "beep0", "beep1", "beep2", "beep3"];

    // A rate of 0 means four frames a beat: four equal frames hold for one beat at any tempo.
    private static readonly Clip[] Clips =
    [
        new("neutral", "onBeat", 2, "neutral1", "neutral"),
        new("happy", "no", 2.5, "happy"),
        new("barely", "no", 2.5, "barely"),
        new("missed", "no", 1.6666667, "missed"),
        new("prehit", "no", 0, Hold("prehit", 8)),
        new("beep", "no", 0, [.. Hold("beep0", 4), .. Hold("beep1", 4), .. Hold("beep2", 4), .. Hold("beep3", 4)]),
        new("beep0", "no", 0, Hold("beep0", 4)),
        new("beep1", "no", 0, Hold("beep1", 4)),
        new("beep2", "no", 0, Hold("beep2", 4)),
        new("beep3", "no", 0, Hold("beep3", 4)),
    ];

    public static void Write(StepOutput output, string name, Person person, PeoplePress press, Palette palette)
    {
        var sheet = Sheet(person, press, palette);
        var alpha = new byte[sheet.Pixels.Length];
        for (var i = 0; i < alpha.Length; i++) alpha[i] = (byte)(sheet.Pixels[i] >> 24);
        var seed = 0;
        foreach (var letter in person.Id) seed = seed * 31 + letter;
        var (ice, iceWidth, iceHeight) = SheetEffects.Ice(alpha, sheet.Width, sheet.Height, FrameWidth, FrameHeight, new Random(seed));

        output.Write(name + ".json", Describe(person));
        output.Write(name + ".png", sheet.ToPng());
        output.Write(name + "_outline.png", White(SheetEffects.Outline(alpha, sheet.Width, sheet.Height, 1), sheet.Width, sheet.Height));
        output.Write(name + "_glow.png", White(SheetEffects.Glow(alpha, sheet.Width, sheet.Height, GlowRadius), sheet.Width, sheet.Height));
        output.Write(name + "_freeze.png", White(ice, iceWidth, iceHeight));
    }

    public static Picture Sheet(Person person, PeoplePress press, Palette palette)
    {
        var calm = press.Print(person.Id, "neutral");
        var top = Array.FindIndex(calm.Inks, i => i > 0) / calm.Width;
        var sink = Math.Max(0, PeoplePress.WaistY + 1 - top - SeenHeight);
        var sheet = new Canvas(FrameWidth * Columns, FrameHeight * ((Frames.Length + Columns - 1) / Columns));
        for (var i = 0; i < Frames.Length; i++)
            sheet.Put(Seated(press.Print(person.Id, Frames[i]), sink, palette["ink"]), i % Columns * FrameWidth, i / Columns * FrameHeight);
        return sheet.Print(palette);
    }

    /// <summary>Cuts somebody off at the waist, with a contour along the cut.</summary>
    private static Canvas Seated(Canvas person, int sink, byte ink)
    {
        var waist = PeoplePress.WaistY - sink;
        person.ClearFromRow(waist + 1);
        for (var x = 0; x < person.Width; x++)
            if (person[x, waist] > 0) person[x, waist] = ink;
        var frame = new Canvas(FrameWidth, FrameHeight);
        frame.Put(person, (FrameWidth - person.Width) / 2, FrameHeight - 2 - waist);
        return frame;
    }

    /// <summary>Players take these files as patterns for their own: one clip a line.</summary>
    private static string Describe(Person person)
    {
        var clips = Clips.Select(c => string.Create(CultureInfo.InvariantCulture,
            $$"""    {"name": "{{c.Name}}", "frames": [{{string.Join(", ", c.Frames.Select(f => Array.IndexOf(Frames, f)))}}], "fps": {{c.Rate}}, "loop": "{{c.Loop}}"}"""));
        return $$"""
            {
              "name": {{JsonSerializer.Serialize(person.FullName)}},
              "size": [{{FrameWidth}}, {{FrameHeight}}],
              "portraitSize": [{{FrameWidth}}, {{FrameHeight}}],
              "portraitScale": 1,
              "clips": [
            {{string.Join(",\n", clips)}}
              ]
            }

            """;
    }

    private static string[] Hold(string frame, int times) => [.. Enumerable.Repeat(frame, times)];

    private static byte[] White(byte[] alpha, int width, int height)
    {
        var picture = new Picture(width, height);
        for (var i = 0; i < alpha.Length; i++) picture.Pixels[i] = (uint)alpha[i] << 24 | 0xFFFFFF;
        return picture.ToPng();
    }
}
