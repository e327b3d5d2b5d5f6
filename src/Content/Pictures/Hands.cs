/*
 * Draws the pressing arms, the players' separate sleeve and the buttons with their flashes, and
 * writes each group as a sheet under "Hands/". Write runs all of it: WriteArm prints the poses
 * from the "hands" grids and turns inks into pixels with the function it is given, which is Entry
 * for the players and the palette's own colours for people. Entry and WritePalette must agree on
 * the entry numbers, since the players' arm stores only numbers and the palette picture gives them
 * colours. Arms, sleeve and buttons are placed by their anchors and shared offsets, so that they
 * meet on screen.
 */
namespace Zomvara.Content;

/// <summary>
/// The arms that press the big buttons. The players' own hands are printed as entries of a palette, which takes on their skin and nails;
/// the arms of the story's people have their colours. An arm's origin lies left of its button, so that a shown arm reaches in far enough.
/// </summary>
public static class Hands
{
    /// <summary>The length of the sleeve that players can paint.</summary>
    private const int ArmLength = 262;

    // From an arm's and a button's origin, raised 50 above the picture's lower edge, to the button's middle and top.
    private const int ButtonRight = 150;
    /// <summary>
    /// Each offset is taken off the anchor of its frame. With an anchor at (200, 60), a button is
    /// placed with (50, 20) and an arm with (50, 26).
    /// </summary>
    private const int ButtonBelow = 40;
    private const int ArmBelowButton = 6;

    // Entries of the hand's palette. From FirstInk on it holds the inks, in their order.
    private const byte SkinLight = 1;
    private const byte SkinShade = 2;
    private const byte PalmLight = 7;
    private const byte PalmShade = 8;
    private const byte Nail = 11;
    private const byte FirstInk = 14;

    /// <summary>The inks that <see cref="PaletteInks"/> paints with, and the palette entries that they stand for.</summary>
    private static readonly (string Ink, byte Entry)[] skinEntries =
    [
        ("skinA2", SkinLight),
        ("skinA1", SkinShade),
        ("skinB2", PalmLight),
        ("skinB1", PalmShade),
        ("tone2", Nail),
    ];

    private const uint White = 0xFFFFFFFF;
    private const uint SkinShadeTone = 0xFFC79EDB;
    private const uint PalmShadeTone = 0xFFD2B4EB;

    /// <summary>How long each frame of a clip stands, in 1/60 s.</summary>
    private const int Trembles = 2;
    private const int Waves = 14;

    /// <summary>
    /// A frame that ends in "_right" has no grid of its own: WriteArm prints the grid named before
    /// the underscore and places it one pixel differently, which makes the nervous clips tremble.
    /// </summary>
    private static readonly (string Clip, string[] Frames, int Length)[] Poses =
    [
        ("notpress", ["rest"], Trembles),
        ("press", ["press"], Trembles),
        ("notpress_catch", ["catch"], Trembles),
        ("press_catch", ["grab"], Trembles),
        ("notpress_nervous", ["rest", "rest_right"], Trembles),
        ("press_nervous", ["press", "press_right"], Trembles),
        ("wave", ["wave", "wave2"], Waves),
    ];

    private static readonly (string Look, string Light, string Shade)[] Buttons =
    [
        ("Easy", "green", "green2"),
        ("Normal", "red", "red2"),
        ("Hard", "violet", "violet2"),
        ("Gold", "yellow", "yellow2"),
    ];

    public static void Write(StepOutput output, Stock stock)
    {
        var grids = stock.Grids;
        var palette = stock.Palette;
        WritePalette(output, palette);
        // This arm gets no sleeve, because the players' sleeve is a sheet of its own that
        // WriteSleeve makes.
        WriteArm(output, "HandGrey_Hand_Indexed", grids, PaletteInks(palette), sleeve: false, ink => Entry(ink, palette));
        foreach (var id in new[] { "Vuzuz", "Rivar" })
            WriteArm(output, "Hand" + id, grids, PersonInks(stock.People[id], palette), sleeve: true, palette.Color);
        WriteSleeve(output, grids, palette);
        WriteButtons(output, grids, palette);
    }

    /// <summary>The players' sleeve, in the two tones that the game colours. It is wide, and hangs around the resting arm.</summary>
    private static void WriteSleeve(StepOutput output, GridBook grids, Palette palette)
    {
        var hand = grids["hands", "rest"];
        var cuff = grids["hands", "sleeve"];
        // The bare hand is printed only to measure where the arm's top edge lies in its last
        // column; it goes into no sheet.
        var bare = new Canvas(hand.Width, hand.Height);
        hand.Print(bare, 0, 0, PaletteInks(palette));
        var canvas = new Canvas(ArmLength, cuff.Height);
        PutSleeve(canvas, 0, 0, cuff, new Inks(palette) { ["sleeve2"] = palette["tone2"], ["sleeve1"] = palette["tone1"] });
        var (tipX, tipY) = hand.Anchor("tip");
        var sheet = new SheetPacker();
        // The sleeve begins where the hand's grid ends, hence the hand's width is taken off x. In
        // y, the cuff's "arm" anchor is laid on the arm's top edge: if that edge is row 10 and the
        // anchor row 4, y is 6 less than the arm's own.
        sheet.Add(
            new SheetFrame(
                "sleeve",
                0,
                0,
                0,
                0,
                tipX - ButtonRight - hand.Width,
                tipY - ButtonBelow + ArmBelowButton - TopOf(bare, hand.Width - 1) + cuff.Anchor("arm").Y
            ),
            canvas.Print(palette)
        );
        sheet.Write(output, "Hands/Sleeve");
    }

    private static void WriteArm(StepOutput output, string prefix, GridBook grids, Inks inks, bool sleeve, Func<byte, uint> color)
    {
        var sheet = new SheetPacker();
        foreach (var frame in Poses.SelectMany(p => p.Frames).Distinct())
        {
            // "rest_right" gives 1 and the grid "rest"; "wave2" has no underscore and so names a
            // grid itself.
            var moved = frame.EndsWith("_right", StringComparison.Ordinal) ? 1 : 0;
            var hand = grids["hands", frame.Split('_')[0]];
            var canvas = new Canvas(hand.Width + ArmLength, hand.Height);
            hand.Print(canvas, 0, 0, inks);
            // The arm is the hand's last column repeated to the right, empty pixels included. That
            // column must therefore show a clean cross-section of the arm.
            for (var x = hand.Width; x < canvas.Width; x++)
            for (var y = 0; y < canvas.Height; y++)
                canvas[x, y] = canvas[hand.Width - 1, y];
            // The first column behind the hand is already a copy of the arm here, so its top can
            // be measured. The cuff has to come after the arm, as it is printed over it.
            if (sleeve)
                PutSleeve(canvas, hand.Width, TopOf(canvas, hand.Width), grids["hands", "cuff"], inks);
            var (tipX, tipY) = hand.Anchor("tip");
            sheet.Add(
                new SheetFrame(frame, 0, 0, 0, 0, tipX - ButtonRight - moved, tipY - ButtonBelow + ArmBelowButton),
                Print(canvas, color)
            );
        }
        // Clips can only be added by frame name, and the frames of all poses are in the sheet by
        // now. A clip with a single frame stays on it; the others loop.
        foreach (var (clip, frames, length) in Poses)
            sheet.AddClip($"{prefix}_{clip}", frames.Length > 1 ? ClipEnd.Loop : ClipEnd.Stay, "", frames.Select(f => (f, length)));
        sheet.Write(output, "Hands/" + prefix);
    }

    /// <summary>
    /// Finds the first row with ink, counted from the top. A column without ink makes First throw,
    /// so the measured column may not be empty.
    /// </summary>
    private static int TopOf(Canvas canvas, int column) => Enumerable.Range(0, canvas.Height).First(y => canvas[column, y] > 0);

    /// <summary>
    /// Prints the cuff with its corner at from, top and draws its last column out to the canvas's
    /// right edge.
    /// </summary>
    private static void PutSleeve(Canvas canvas, int from, int top, Grid cuff, Inks inks)
    {
        cuff.Print(canvas, from, top, inks);
        // The column is read back from the canvas, not from the grid, so where the cuff has a dot
        // the arm beneath it is repeated too.
        for (var x = from + cuff.Width; x < canvas.Width; x++)
        for (var y = 0; y < cuff.Height; y++)
            canvas[x, top + y] = canvas[from + cuff.Width - 1, top + y];
    }

    private static void WriteButtons(StepOutput output, GridBook grids, Palette palette)
    {
        var buttons = new SheetPacker();
        var flashes = new SheetPacker();
        foreach (var (look, light, shade) in Buttons)
        {
            // The same grids serve all looks; only the two accent roles change. Frames carry the
            // look in their names, such as "Easy_rest", because the looks share a sheet.
            var inks = new Inks(palette) { ["accent2"] = palette[light], ["accent1"] = palette[shade] };
            foreach (var frame in new[] { "rest", "press" })
                Add(buttons, frame);
            buttons.AddClip($"HandGreyButton_{look}_notpress", ClipEnd.Stay, "", ($"{look}_rest", 1));
            buttons.AddClip($"HandGreyButton_{look}_press", ClipEnd.Stay, "", ($"{look}_press", 1));

            foreach (var frame in new[] { "flash1", "flash2" })
                Add(flashes, frame);
            flashes.AddClip($"HandGreyButtonEffect_{look}_notpress", ClipEnd.Hide, "", ($"{look}_flash2", 1));
            // A press shows both flashes for 4/60 s each and then hides; the clip for letting go
            // shows only the second, for 1/60 s.
            flashes.AddClip($"HandGreyButtonEffect_{look}_press", ClipEnd.Hide, "", ($"{look}_flash1", 4), ($"{look}_flash2", 4));

            void Add(SheetPacker sheet, string frame)
            {
                var grid = grids["button", frame];
                var canvas = new Canvas(grid.Width, grid.Height);
                grid.Print(canvas, 0, 0, inks);
                var (x, y) = grid.FirstAnchor;
                sheet.Add(new SheetFrame($"{look}_{frame}", 0, 0, 0, 0, x - ButtonRight, y - ButtonBelow), canvas.Print(palette));
            }
        }
        buttons.Write(output, "Hands/HandGreyButton");
        flashes.Write(output, "Hands/HandGreyButtonEffect");
    }

    private static Inks PersonInks(Person person, Palette palette)
    {
        // The person names a skin without its tone: "skinB" gives the inks "skinB2" and "skinB1".
        // Palms and nails are the same for everyone, and a person without a sleeve colour gets the
        // ramp of the cloth.
        var skin = person.Need("skin");
        var (light, shade) = person.Ramp(person.Has("sleeve") ? "sleeve" : "cloth");
        return new Inks(palette)
        {
            ["skin2"] = palette[skin + "2"],
            ["skin1"] = palette[skin + "1"],
            ["palm2"] = palette["skinA2"],
            ["palm1"] = palette["skinA1"],
            ["nail"] = palette["paper"],
            ["sleeve2"] = palette[light],
            ["sleeve1"] = palette[shade],
        };
    }

    /// <summary>Roles that stay apart until they become entries: any inks will do that the hand doesn't use otherwise.</summary>
    private static Inks PaletteInks(Palette palette) =>
        new(palette)
        {
            ["skin2"] = palette["skinA2"],
            ["skin1"] = palette["skinA1"],
            ["palm2"] = palette["skinB2"],
            ["palm1"] = palette["skinB1"],
            ["nail"] = palette["tone2"],
        };

    /// <summary>A palette entry is stored as a grey with its number in red, green and blue.</summary>
    private static uint Entry(byte ink, Palette palette)
    {
        // Ink 0 is an empty pixel and must stay fully transparent, not become an opaque entry 0.
        if (ink == 0)
            return 0;
        // Ink 3 gives entry 16, stored as 0xFF101010. An entry has to fit in one byte, so 242 is
        // the highest ink that can be stored.
        var entry = (uint)(FirstInk + ink - 1);
        // The inks chosen in PaletteInks are recognised by number and moved to the entries of
        // skin, palm and nail. A grid of the hand that used one of these inks for anything else
        // would have it recoloured as well.
        foreach (var (name, own) in skinEntries)
            if (ink == palette[name])
                entry = own;
        return 0xFF000000 | entry * 0x010101u;
    }

    private static void WritePalette(StepOutput output, Palette palette)
    {
        var colors = new Picture(256, 1);
        foreach (var entry in new[] { SkinLight, PalmLight, Nail, Nail + 1 })
            colors.Pixels[entry] = White;
        // Entries 2 to 6 all get the skin's shade, and 8 to 10 below all get the palm's, though
        // the hand itself uses just the first of each run.
        for (var entry = SkinShade; entry < PalmLight; entry++)
            colors.Pixels[entry] = SkinShadeTone;
        for (var entry = PalmShade; entry < Nail; entry++)
            colors.Pixels[entry] = PalmShadeTone;
        // Must mirror the numbering in Entry: ink 1 lies at 14. Ink 0 is left out, as it is never
        // stored as an entry.
        for (var ink = 1; ink < palette.Count; ink++)
            colors.Pixels[FirstInk + ink - 1] = palette.Color((byte)ink);
        output.Write("Palettes/Palette_Hand.png", colors.ToPng());
    }

    private static Picture Print(Canvas canvas, Func<byte, uint> color)
    {
        var picture = new Picture(canvas.Width, canvas.Height);
        // One index runs through both arrays, which relies on canvas and picture having the same
        // size and order of pixels.
        for (var i = 0; i < canvas.Inks.Length; i++)
            picture.Pixels[i] = color(canvas.Inks[i]);
        return picture;
    }
}
