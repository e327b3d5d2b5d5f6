/*
 * Composes the picture of a person in a given mood from grids, anchors and the words of the
 * person's block. Print sends people with a "figure" to Figure, which picks a whole picture, and
 * the others to Somebody, which stacks back hair, body, head and arms. Poses shifts body and head
 * for the mood, while Own, Choose and ArmsOf settle which face parts and arms go with it. NeckOf
 * is the joint that head, face and arms hang on, and FaceOf uses it too, so that others can find
 * the face in the finished picture.
 */
namespace Zomvara.Content;

/// <summary>Draws people from body, head, hair, face and arms, in every mood.</summary>
public sealed class PeoplePress(Palette palette, GridBook grids, IReadOnlyDictionary<string, Person> people)
{
    /// <summary>Every picture is so wide and high; the waist is at <see cref="WaistX"/>, <see cref="WaistY"/>.</summary>
    public const int Size = 72;
    public const int WaistX = 36;
    public const int WaistY = 64;

    /// <summary>
    /// Up lifts the whole body and the head with it; HeadX and HeadY then move the head alone, down
    /// being positive. "happy" thus has its neck 2 + 2 = 4 rows higher than "neutral".
    /// </summary>
    private readonly record struct Pose(int Up, int HeadX, int HeadY);

    /// <summary>
    /// X and Y are counted from the neck of the person, not from the corner of the picture.
    /// </summary>
    private readonly record struct Arm(string Frame, int X, int Y);

    // neutral1: the other half of a breath, on the beat; prehit: one beat before the press; beep0 to 3: sings a short tone.
    private static readonly Dictionary<string, Pose> Poses = new()
    {
        ["neutral"] = new(0, 0, 0),
        ["neutral1"] = new(-1, 0, 1),
        ["happy"] = new(2, 1, -2),
        ["barely"] = new(1, -2, 1),
        ["missed"] = new(-3, 1, 1),
        ["prehit"] = new(1, 4, 2),
        ["beep0"] = new(0, -2, 0),
        ["beep1"] = new(2, 0, -2),
        ["beep2"] = new(0, 2, 0),
        ["beep3"] = new(1, 3, -1),
        ["sneeze"] = new(0, -1, 1),
        ["stare"] = new(0, 0, 0),
    };

    // Parts of the face that are not named after the mood.
    private static readonly Dictionary<(string Part, string Mood), string> Like = new()
    {
        [("eyes", "beep0")] = "sing",
        [("eyes", "beep1")] = "happy",
        [("eyes", "beep2")] = "sing",
        [("eyes", "beep3")] = "prehit",
        [("brows", "beep0")] = "happy",
        [("brows", "beep1")] = "happy",
        [("brows", "beep2")] = "neutral",
        [("brows", "beep3")] = "prehit",
        [("eyes", "sneeze")] = "missed",
        [("brows", "sneeze")] = "missed",
        [("eyes", "stare")] = "prehit",
        [("brows", "stare")] = "prehit",
        [("mouth", "stare")] = "beep0",
    };

    // Who does what: a line "arms_happy wave" in a person's block chooses, else the name does. The order counts.
    private static readonly Dictionary<string, (string Word, Arm[] Arms)[]> Arms = new()
    {
        ["happy"] =
        [
            ("fist", [new("cheer", 0, -5)]),
            ("wave", [new("wave", 0, -5)]),
            ("both", [new("cheerL", 3, -4), new("cheer", 0, -5)]),
        ],
        ["missed"] =
        [
            ("cheeks", [new("cheekL", 0, 0), new("cheekR", 0, 0)]),
            ("hair", [new("hairL", 0, 0), new("hairR", 0, 0)]),
            ("bite", [new("cheer", -11, 5)]),
        ],
        ["prehit"] = [("fists", [new("cheekL", 6, 9), new("cheekR", -5, 9)]), ("none", []), ("point", [new("wave", -2, 8)])],
    };

    /// <summary>
    /// The order counts here too, as Choose picks by index. A new or moved entry changes the mouths
    /// of people whose block names none.
    /// </summary>
    private static readonly Dictionary<string, string[]> Mouths = new()
    {
        ["happy"] = ["happy", "grin", "tongue"],
        ["missed"] = ["missed", "wobble"],
    };
    /// <summary>
    /// Each name stands for two inks, the light one with 2 at its end and the shade with 1.
    /// </summary>
    private static readonly string[] Ramps = ["hair", "cloth", "trim", "accent", "sleeve"];
    private static readonly string[] RaisedArms = ["cheer", "cheerL", "wave"];

    private readonly byte ink = palette["ink"];

    /// <summary>
    /// Somebody accepts only the moods in Poses, whereas Figure falls back to a neutral picture for
    /// a mood it has no frame for.
    /// </summary>
    public Canvas Print(string id, string mood) => people[id].Has("figure") ? Figure(people[id], mood) : Somebody(people[id], mood);

    /// <summary>The middle of somebody's calm face. Who is no person with a head has none.</summary>
    public (int X, int Y)? FaceOf(string id)
    {
        var who = people[id];
        if (who.Has("figure"))
            return null;
        var head = grids["heads", who.Need("head")];
        var (x, y) = NeckOf(who, "neutral");
        // Lays the head's neck anchor on the body's neck and follows it to the face. With the neck
        // at (36, 40) and head anchors neck (12, 24) and face (14, 15), the face is at (38, 31).
        return (x - head.Anchor("neck").X + head.Anchor("face").X, y - head.Anchor("neck").Y + head.Anchor("face").Y);
    }

    private (int X, int Y) NeckOf(Person who, string mood)
    {
        var body = grids["bodies", who.Need("body")];
        var (up, x, y) = Poses[mood];
        // Puts the body's waist on the fixed waist point and goes from there to its neck. A body
        // with waist (20, 40) and neck (21, 10) has its neck at (37, 34) when neutral and at (38,
        // 30) when happy, before "lean" is added.
        return (
            WaistX - body.Anchor("waist").X + body.Anchor("neck").X + x + who.Number("lean"),
            WaistY - body.Anchor("waist").Y - up + body.Anchor("neck").Y + y + who.Number("lean", 1)
        );
    }

    private Canvas Somebody(Person who, string mood)
    {
        var inks = InksOf(who);
        var up = Poses[mood].Up;
        // Both halves of a breath use the same face; only the pose, and the top hair if the block
        // names one for the mood, can differ.
        var calm = mood is "neutral" or "neutral1";
        var face = calm ? "neutral" : mood;

        var body = grids["bodies", who.Need("body")];
        var (bodyX, bodyY) = (WaistX - body.Anchor("waist").X, WaistY - body.Anchor("waist").Y - up);
        var head = grids["heads", who.Need("head")];
        var (leanX, leanY) = (who.Number("lean"), who.Number("lean", 1));
        var (neckX, neckY) = NeckOf(who, mood);
        var (x, y) = (neckX - head.Anchor("neck").X, neckY - head.Anchor("neck").Y);
        var (crownX, crownY) = (x + head.Anchor("head").X, y + head.Anchor("head").Y);
        var (faceX, faceY) = (x + head.Anchor("face").X, y + head.Anchor("face").Y);

        var figure = new Canvas(Size, Size);
        if (who.Word("back") is { } back)
            figure.Put(Cut(grids["hair", back], crownX, crownY, "head"), 0, 0);
        figure.Put(Cut(body, bodyX, bodyY, null), 0, 0);

        // Head, face, top hair and worn things share one sheet, so they get a single contour
        // around them all. Back hair, body and arms are outlined one by one through Cut.
        var front = new Canvas(Size, Size);
        head.Print(front, x, y, inks);
        if (who.Word("lens") is { } lens)
            Face(lens);
        Face("nose_" + who.Need("nose"));
        var drop = who.Number("mouth_low");
        // With "mouth_low" set, a calm face shows no mouth at all, and in other moods the mouth
        // sits that many rows lower.
        if (drop == 0 || !calm)
            Face("mouth_" + Own("mouth"), drop);
        Face("eyes_" + (calm ? who.Need("eyes") : Own("eyes")));
        grids["hair", who.Word("top_" + mood) ?? who.Need("top")].Print(front, crownX, crownY, inks, "head");
        foreach (var thing in who.All("worn"))
            grids["worn", thing].Print(front, crownX, crownY, inks, "head");
        Face("brows_" + Own("brows"));
        OutlineHead(front, figure, inks);
        figure.Put(front, 0, 0);

        if (mood == "barely")
            figure.Put(Cut(grids["faces", "drop"], faceX, faceY, "face"), 0, 0);
        // The fifth letter is the number of the tone, so "beep2" takes the frame "note2".
        if (mood.StartsWith("beep", StringComparison.Ordinal))
            figure.Put(Cut(grids["faces", "note" + mood[4]], faceX, faceY, "face"), 0, 0);
        foreach (var arm in ArmsOf(who, mood))
        {
            var (armX, armY) = (neckX + arm.X, neckY + arm.Y);
            if (RaisedArms.Contains(arm.Frame))
            {
                // With armR 17 columns right of the neck, 17 - 14 = 3 is cut to 2: the right arm
                // moves 2 to the right and "cheerL" 2 to the left. A negative reach draws them
                // inwards.
                var reach = Math.Clamp(body.Anchor("armR").X - body.Anchor("neck").X - 14, -4, 2); // broad people reach further
                // The neck position contains the lean, which is taken out again here: raised arms
                // belong to the shoulders, while hands at the cheeks must follow the head.
                armX = armX - leanX + (arm.Frame == "cheerL" ? -reach : reach);
                armY -= leanY;
            }
            figure.Put(Cut(grids["arms", arm.Frame], armX, armY, "neck"), 0, 0);
        }
        // Must come after the arms, so that they and their contours end at the waist as well.
        figure.ClearFromRow(WaistY + 1);
        return figure;

        void Face(string frame, int lower = 0) => grids["faces", frame].Print(front, faceX, faceY + lower, inks, "face");

        // The person's own word for this mood comes first, then the table Like, then the name of
        // the mood: eyes for "beep1" become "eyes_happy". Mouths with several variants go through
        // Choose instead.
        string Own(string part) =>
            part == "mouth" && Mouths.TryGetValue(face, out var options)
                ? Choose(who, part, face, options)
                : who.Word($"{part}_{face}") ?? Like.GetValueOrDefault((part, face), face);

        Canvas Cut(Grid grid, int atX, int atY, string? anchor)
        {
            var paper = new Canvas(Size, Size);
            grid.Print(paper, atX, atY, inks, anchor);
            return paper.Outline(ink);
        }
    }

    /// <summary>Who is no person with head and arms has whole pictures: frames NAME_MOOD with an anchor "foot".</summary>
    private Canvas Figure(Person who, string mood)
    {
        var name = who.Need("figure");
        var inks = new Inks(palette);
        foreach (var ramp in Ramps)
            if (who.Has(ramp))
                (inks[ramp + "2"], inks[ramp + "1"]) = Tones(who, ramp);
        var kind = mood.StartsWith("beep", StringComparison.Ordinal) ? "beep" : mood; // most sing all tones alike
        // For "beep2" this tries NAME_beep2, then NAME_beep, then NAME_neutral, so a figure needs
        // no more than the neutral frame.
        var grid =
            grids.Find("figures", $"{name}_{mood}") ?? grids.Find("figures", $"{name}_{kind}") ?? grids["figures", name + "_neutral"];
        // A figure without a second breathing frame still breathes: its neutral picture is set one
        // row lower.
        var nod = mood == "neutral1" && grids.Find("figures", name + "_neutral1") is null ? 1 : 0;
        var figure = new Canvas(Size, Size);
        grid.Print(figure, WaistX, WaistY + nod, inks, "foot");
        return figure.Outline(ink);
    }

    /// <summary>Between front and back hair there is no outline.</summary>
    private void OutlineHead(Canvas front, Canvas behind, Inks inks)
    {
        var light = inks["hair2"];
        var shade = inks["hair1"];
        // Keeps the head as it was before Outline adds to it. Only there can a new contour pixel
        // be told from a painted one; it is cleared where back hair lies behind it and front hair
        // beside it, so the back hair shows through.
        var inner = new Canvas(Size, Size);
        inner.Put(front, 0, 0);
        front.Outline(ink);
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
            if (inner[x, y] == 0 && IsHair(behind[x, y]) && BesideHair(x, y))
                front[x, y] = 0;

        bool BesideHair(int x, int y) =>
            IsHair(inner[x - 1, y]) || IsHair(inner[x + 1, y]) || IsHair(inner[x, y - 1]) || IsHair(inner[x, y + 1]);

        // Hair is recognised by ink number alone, so anything painted in the same two inks counts
        // as hair.
        bool IsHair(byte tone) => tone == light || tone == shade;
    }

    private Inks InksOf(Person who)
    {
        var inks = new Inks(palette);
        var skin = who.Need("skin");
        inks["skin2"] = palette.Find(skin + "2", who.File, who.Line);
        inks["skin1"] = palette.Find(skin + "1", who.File, who.Line);
        // A missing ramp takes the tones of "cloth", which makes "cloth" the one ramp that a
        // person with a head must have.
        foreach (var ramp in Ramps)
            (inks[ramp + "2"], inks[ramp + "1"]) = Tones(who, who.Has(ramp) ? ramp : "cloth");
        inks["brow"] = palette.Find(who.Need("brow"), who.File, who.Line);
        return inks;
    }

    private (byte Light, byte Shade) Tones(Person who, string ramp)
    {
        var (light, shade) = who.Ramp(ramp);
        return (palette.Find(light, who.File, who.Line), palette.Find(shade, who.File, who.Line));
    }

    private static Arm[] ArmsOf(Person who, string mood)
    {
        if (!Arms.TryGetValue(mood, out var options))
            return [];
        // Choose returns a word from the block unchecked, so it is looked up below and an unknown
        // one is reported. "none" is a valid word with no arms.
        var word = Choose(who, "arms", mood, [.. options.Select(o => o.Word)]);
        var index = Array.FindIndex(options, o => o.Word == word);
        if (index >= 0)
            return options[index].Arms;
        throw new ContentError(who.File, who.Line, $"{who.Id}: nobody can do \"{word}\" with the arms when {mood}");
    }

    /// <summary>The variant that a person's block names. Without one, the name decides, so it is always the same.</summary>
    private static string Choose(Person who, string part, string mood, string[] options)
    {
        if (who.Word($"{part}_{mood}") is { } own)
            return own;
        // A plain weighted sum is the same in every run, unlike the hash code of a string in .NET.
        // Without a name the text for happy arms is "armshappy", whose sum 6945 leaves 0 when
        // divided by 3 and so picks "fist". Changing a name, the weights or the number of options
        // can change how people look.
        var text = string.Concat(who.All("name")) + part + mood;
        var sum = 0;
        for (var i = 0; i < text.Length; i++)
            sum += (i + 3) * text[i];
        return options[sum % options.Length];
    }
}
