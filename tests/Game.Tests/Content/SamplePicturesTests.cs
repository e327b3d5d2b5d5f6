/*
 * Puts faces and bed rows together from the built sheets and compares them with stored pictures.
 * Each test lays its pieces on a Print, which recolours and clips as it writes, and ends with
 * ShouldEqual. PutFace cuts one cell out of a person's picture, and PutBed stacks a whole row from
 * back to front, with a face in it. The order of the calls is therefore part of the result: a
 * later piece covers an earlier one.
 */
using System.Globalization;
using Xunit;

namespace Zomvara.Game.Tests.Content;

/// <summary>The look is decided: people and rows, put together from the game's own sheets, equal its samples pixel for pixel.</summary>
public class SamplePicturesTests
{
    private const uint Wall = 0xFFB2BD35;
    private const int FrameWidth = 76;
    private const int FrameHeight = 54;
    private const int Columns = 5;
    private const int Faces = 10;

    // Above the line and the whole strip that a row has in the sample.

    // Above the line and the whole strip that a row has in the sample.
    private const int Above = 42;

    // Above the line and the whole strip that a row has in the sample.
    private const int Strip = 66;

    /// <summary>
    /// One row to draw. Face must be a name in faces, since its place there picks the cell. An
    /// entry of Boxes is a beat from 1 to 6, a space and a frame name, as in "5 roll1".
    /// </summary>
    private sealed record Bed(
        string Who,
        string Face,
        string Feet,
        string Target = "rest",
        string? Press = null,
        int Off = 0,
        bool Hit = false,
        string Heart = "whole",
        string? Owner = null,
        string[]? Boxes = null
    );

    private static readonly string[] faces =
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
    ];

    [Fact]
    public void People_look_like_their_samples_in_every_mood()
    {
        string[] people = ["doctor", "intern", "office", "runner", "singer", "gardener", "child", "granny"];
        // Ten faces across and eight people down make 760 by 432 pixels.
        var print = new Print(FrameWidth * Faces, FrameHeight * people.Length);
        for (var row = 0; row < people.Length; row++)
        for (var face = 0; face < Faces; face++)
            PutFace(print, people[row], face, face * FrameWidth, row * FrameHeight);
        print.ShouldEqual("people.png");
    }

    [Fact]
    public void Rows_look_like_their_samples()
    {
        Bed[] beds =
        [
            new("singer", "happy", "happy", "open", "hit2", Hit: true, Boxes: ["4 x"]),
            new("intern", "prehit", "tap", "open", "hold1", Boxes: ["5 roll1", "6 roll3"]),
            new("granny", "neutral", "tap", Owner: "p1", Boxes: ["3 lit", "2 fade"]),
            new("child", "missed", "missed", "marks", "off1", Off: 18, Heart: "whole+crack4", Owner: "p1"),
            new("gardener", "prehit", "prehit", Owner: "p2", Boxes: ["6 lit", "5 fade", "2 x"]),
        ];
        var print = new Print(352, Strip * beds.Length, Wall);
        for (var i = 0; i < beds.Length; i++)
        {
            // Each row gets a picture of its own, so what reaches past its 66 lines is clipped and
            // can't spill into a neighbour. Both pictures are equally wide, so the strip can be
            // copied as one block of 352 * 66 pixels.
            var strip = new Print(print.Width, Strip, Wall);
            PutBed(strip, beds[i], Above);
            strip.Pixels.CopyTo(print.Pixels, i * strip.Pixels.Length);
        }
        print.ShouldEqual("rows.png");
    }

    private static void PutFace(Print print, string who, int face, int x, int y) =>
        print.PutPart("Extras/" + who, face % Columns * FrameWidth, face / Columns * FrameHeight, FrameWidth, FrameHeight, x, y);

    /// <summary>Back to front, in the measures of a row of seven beats.</summary>
    private static void PutBed(Print print, Bed bed, int y)
    {
        // With x at 35, the hit line lies at 198, the press at 251 and the end at 316.
        const int x = 35,
            hitLine = x + 163,
            press = x + 216,
            end = x + 281;
        // A line holds the name, the light tone, the shade and the folder name of the feet, parted
        // by single spaces. A person without a line makes First throw.
        var patient = File.ReadLines(Path.Combine(BuiltContent.Folder, "Row", "Patients.txt"))
            .Select(l => l.Split(' '))
            .First(p => p[0] == bed.Who);
        // Has to come before the first piece, because tones are applied while pixels are written.
        // An owner's colours replace the patient's own.
        print.Tones = bed.Owner switch
        {
            "p1" => (Color("3566ee"), Color("2a2f9e")),
            "p2" => (Color("ff7d26"), Color("c23a2e")),
            _ => (Color(patient[1]), Color(patient[2])),
        };

        foreach (var (piece, at) in new[] { ("head", x), ("foot", end), ("castor", hitLine + 8) })
            print.Put("Row/Bed", piece, at, y);
        print.Stretch("Row/Bed", "rail", x, y, end - x);
        print.Put("Row/Feet/" + patient[3], bed.Feet, end + 24, y + 6);
        // The line is joined from pieces without a gap: 19 pixels, a blanket of 144 up to the hit
        // line, 106 after it and 12 at the end, together the 281 from x to end.
        print.Stretch("Row/Line", "left", x, y, 19);
        print.Tile("Row/Blanket/" + bed.Who, x + 19, y, 144);
        print.Stretch("Row/Line", "left", end - 12, y, 12);
        // The cell is centred on x - 11, so it starts at -14 and its first 14 columns are dropped
        // by the clipping.
        PutFace(print, bed.Who, Array.IndexOf(faces, bed.Face), x - 11 - FrameWidth / 2, y + 13 - FrameHeight);
        print.Stretch("Row/Line", "hit", hitLine, y, 106);
        print.Put("Row/Line", "end", end, y);
        print.Put("Row/Line", "sheet", x, y);
        for (var box = 0; box < 6; box++)
            print.Put("Row/Beat", "flat", x + 31 + box * 24, y);
        // Laid over the flat box of the same beat: "5 roll1" gives 4 steps of 24 and lands at x +
        // 127.
        foreach (var box in bed.Boxes ?? [])
            print.Put("Row/Beat", box[2..], x + 31 + (box[0] - '1') * 24, y);
        if (bed.Hit)
            print.Put("Row/Burst", "hit2", press, y);
        // Off moves the press alone; the target stays in place. With Off at 18 the press is drawn
        // at 269 and the target at 251.
        if (bed.Press is not null)
            print.Put("Row/Press", bed.Press, press + bed.Off, y);
        print.Put("Row/Target", bed.Target, press, y);
        print.Put("Row/Heart", bed.Heart, end, y);
        if (bed.Owner is not null)
            print.Put("Row/Mark", bed.Owner, end + 9, y - 12);
    }

    /// <summary>
    /// Turns RRGGBB into the order of the pixels, with red in the lowest byte and full opacity:
    /// "3566ee" becomes 0xFFEE6635.
    /// </summary>
    private static uint Color(string hex)
    {
        var rgb = uint.Parse(hex, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return 0xFF000000 | (rgb & 255) << 16 | (rgb & 0xFF00) | rgb >> 16;
    }
}
