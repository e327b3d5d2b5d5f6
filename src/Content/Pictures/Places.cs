/*
 * Turns the layer pictures of the places into sheets, as build steps that do their drawing later.
 * Enumerating List first reads three tables: corners from layers.txt, recolourings from lights.txt
 * and clips from clips.txt. It then yields one step for each run of frames. Such a step loads its
 * pictures only when its output is asked for, and writes the plain sheet and, where a light
 * applies, recoloured copies. Two last steps write the drawing order and copy the shattered glass
 * table.
 */
using System.Globalization;

namespace Zomvara.Content;

/// <summary>
/// The places behind the rows, one sheet a layer. Each frame is anchored at the upper left corner of the 352 x 198 picture that it
/// was drawn for: layers that are put at one point stand as they should.
/// </summary>
public static class Places
{
    /// <summary>
    /// Has to keep its closing slash: paths are joined by plain concatenation, and FileName cuts
    /// off exactly this many characters.
    /// </summary>
    private const string Folder = "pictures/places/";
    private const string Layers = Folder + "layers.txt";
    private const string Lights = Folder + "lights.txt";
    private const string Clips = Folder + "clips.txt";

    // Repeated by the picture's own size, so each needs a picture of its own.
    private static readonly string[] Tiled = ["Matrix", "MatrixAlt"];

    // Things that fly about have no corner of their own: they are anchored in their middle.
    private static readonly string[] Flying =
    [
        "particle",
        "falls",
        "thrown",
        "thrown,rain",
        "balloon",
        "border",
        "mask",
        "pupil",
        "at,every,tip",
    ];

    /// <summary>
    /// The default value, with null texts and a corner of 0, 0, stands for a picture that has no
    /// row in layers.txt.
    /// </summary>
    private readonly record struct Corner(string Place, int X, int Y, string When);

    private readonly record struct Clip(string Layer, string Name, ClipEnd End, int Ticks, string[] Frames);

    private readonly record struct Light(string Place, string Name, (string From, string To)[] Inks);

    public static IEnumerable<Step> List(Stock stock)
    {
        // The tables are read once, when the enumeration starts, and all steps share the results.
        // A bad row therefore throws before the first step is yielded.
        var source = stock.Source;
        var corners = ReadCorners(source);
        var (lights, shining) = ReadLights(source);
        var clips = ReadClips(source).ToLookup(c => c.Layer);
        foreach (var run in PictureRun.In(source, Folder))
        {
            string[] inputs = [.. run.Paths, Layers, Lights, Clips, Palette.Path];
            // The first frame speaks for the whole run: its row decides the place and whether it
            // is a night layer. Without a row, Place is null, no light matches and only the plain
            // sheet is written.
            var place = corners.GetValueOrDefault(FileName(run.Frames[0].Path));
            yield return new Step(
                "Places/" + run.Name,
                inputs,
                typeof(Places),
                output =>
                {
                    Write(output, "Places/" + run.Name, p => p);
                    // Layers under "keep" in lights.txt and layers shown at night stay as drawn,
                    // so they get no recoloured sheets.
                    if (shining.Contains(run.Name) || place.When == "night")
                        return;
                    foreach (var light in lights.Where(l => l.Place == place.Place))
                        Write(output, $"Places/{run.Name}_{light.Name}", picture => Recolour(picture, stock.Palette, light.Inks));
                }
            );

            void Write(StepOutput output, string name, Func<Picture, Picture> change)
            {
                var sheet = new SheetPacker();
                foreach (var (frame, path) in run.Frames)
                {
                    // Unlike the place, the corner is looked up for each frame, so trimmed frames
                    // of one run may start at different points.
                    var at = corners.GetValueOrDefault(FileName(path));
                    var picture = change(Picture.Load(source, path));
                    // The anchor is counted from the frame's own corner, hence the minus: a layer
                    // that starts at 40, 60 gets the anchor -40, -60, which is the big picture's
                    // corner. The middle is rounded down, so a width of 15 gives 7.
                    var (x, y) = Flying.Contains(at.When) ? (picture.Width / 2, picture.Height / 2) : (-at.X, -at.Y);
                    sheet.Add(new SheetFrame(frame, 0, 0, 0, 0, x, y), picture);
                    if (!Tiled.Contains(run.Name))
                        continue;
                    // A tiled frame is written at once under its own name, and an empty packer
                    // takes the next one. After the loop nothing is left to write, and clips
                    // aren't used.
                    sheet.Write(output, $"{name}/{frame}");
                    sheet = new SheetPacker();
                }
                if (Tiled.Contains(run.Name))
                    return;
                // Clips come after all frames because AddClip looks each frame up by name and
                // throws if it is missing. A run without clips yields an empty group here.
                foreach (var clip in clips[run.Name])
                    sheet.AddClip(clip.Name, clip.End, "", clip.Frames.Select(f => (f, clip.Ticks)));
                sheet.Write(output, name);
            }
        }
        yield return new Step("Places/Order", [Layers], typeof(Places), output => output.Write("Places/Order.txt", Order(source, corners)));
        string[] shards = [Folder + "ShatteredGlass.txt"];
        yield return new Step(
            "Places/ShatteredGlass",
            shards,
            typeof(Places),
            output => output.Write("Places/ShatteredGlass.txt", source.Bytes(shards[0]))
        );
    }

    /// <summary>Which sheets make a place, back to front, and when each is shown.</summary>
    private static string Order(Source source, Dictionary<string, Corner> corners)
    {
        // Only the first frame of a run names a layer. Rows for its later frames give corners but
        // no line in the order.
        var first = PictureRun.In(source, Folder).ToDictionary(r => FileName(r.Frames[0].Path), r => r.Name);
        var lines = corners.Where(c => first.ContainsKey(c.Key)).Select(c => $"{c.Value.Place} {first[c.Key]} {c.Value.When}");
        return string.Join('\n', lines.Prepend("# place, layer, when: back to front")) + "\n";
    }

    private static Picture Recolour(Picture picture, Palette palette, (string From, string To)[] inks)
    {
        var change = inks.ToDictionary(
            i => palette.Color(palette.Find(i.From, Lights, 0)),
            i => palette.Color(palette.Find(i.To, Lights, 0))
        );
        var other = new Picture(picture.Width, picture.Height);
        // Each pixel is looked up once by its old colour, so changes don't chain: with a>b and b>a
        // the two colours swap. Colours without a change stay.
        for (var i = 0; i < picture.Pixels.Length; i++)
            other.Pixels[i] = change.GetValueOrDefault(picture.Pixels[i], picture.Pixels[i]);
        return other;
    }

    private static Dictionary<string, Corner> ReadCorners(Source source)
    {
        var corners = new Dictionary<string, Corner>();
        foreach (var (line, f) in source.Rows(Layers))
        {
            var (x, y) = (0, 0);
            if (
                f.Length < 7
                || !int.TryParse(f[2], CultureInfo.InvariantCulture, out x)
                || !int.TryParse(f[3], CultureInfo.InvariantCulture, out y)
            )
                throw new ContentError(Layers, line, "a layer has place, name, x, y, width, height and when it is shown");
            if (!source.Has($"{Folder}{f[1]}.png"))
                throw new ContentError(Layers, line, $"there is no picture {f[1]}.png");
            // Width and height, fields 4 and 5, must be present but aren't read. If a name comes
            // twice, the later row counts.
            corners[f[1]] = new Corner(f[0], x, y, f[6]);
        }
        return corners;
    }

    private static IEnumerable<Clip> ReadClips(Source source)
    {
        foreach (var (line, f) in source.Rows(Clips))
        {
            var end = ClipEnd.Stay;
            var ticks = 0;
            if (
                f.Length < 5
                || !Enum.TryParse(f[2], ignoreCase: true, out end)
                || !int.TryParse(f[3], CultureInfo.InvariantCulture, out ticks)
            )
                throw new ContentError(Clips, line, "a clip has LAYER CLIP END TICKS FRAME ...; END is stay, loop or hide");
            // Frames are named without their layer: frame 0 of layer x must exist as x_0.png. The
            // search gives null when none is missing.
            if (f[4..].FirstOrDefault(n => !source.Has($"{Folder}{f[0]}_{n}.png")) is { } missing)
                throw new ContentError(Clips, line, $"{f[0]} has no frame {missing}");
            yield return new Clip(f[0], f[1], end, ticks, f[4..]);
        }
    }

    private static (List<Light> Lights, HashSet<string> Shining) ReadLights(Source source)
    {
        var lights = new List<Light>();
        var shining = new HashSet<string>();
        foreach (var (line, f) in source.Rows(Lights))
        {
            if (f[0] == "keep")
                shining.UnionWith(f[1..]);
            else if (f.Length < 3 || f[2..].Any(p => p.Count(c => c == '>') != 1))
                throw new ContentError(Lights, line, "a place has a light and its changes, INK>INK");
            else
            {
                var changes = f[2..].Select(p => p.Split('>')).Select(pair => (pair[0], pair[1]));
                // The light's name becomes the end of a sheet's name, with a capital: "dusk" gives
                // "_Dusk".
                lights.Add(new Light(f[0], char.ToUpperInvariant(f[1][0]) + f[1][1..], [.. changes]));
            }
        }
        return (lights, shining);
    }

    /// <summary>
    /// Cuts the folder and the four characters of ".png": "pictures/places/x_0.png" gives "x_0",
    /// the form in which layers.txt names pictures.
    /// </summary>
    private static string FileName(string path) => path[Folder.Length..^4];
}
