namespace Zomvara.Content;

/// <summary>Everything drawn: type, the interface, people, the row and the places.</summary>
public static class PictureSteps
{
    private static readonly string[] Code = ["Pictures"];

    public static IEnumerable<Step> List(Source source)
    {
        var palette = new Lazy<Palette>(() => new Palette(source));
        var grids = new Lazy<GridBook>(() => new GridBook(source));
        var people = Person.ReadAll(source);
        var press = new Lazy<PeoplePress>(() => new PeoplePress(palette.Value, grids.Value, people));
        string[] all = [Palette.Path, .. source.In(GridBook.Folder), .. source.In(Person.Folder)];
        return
        [
            .. People(source, people, [FaceClip.Path, .. all], palette, press),
            new Step("CPUIcons", all, Code, output => Markers.Write(output, people.Values.Where(IsPatient), press.Value, grids.Value, palette.Value)),
            new Step("Hands", all, Code, output => Hands.Write(output, people, grids.Value, palette.Value)),
            new Step("Row", [RowSheets.List, .. all], Code, output => new RowSheets(source, palette.Value, grids.Value, people).Write(output)),
            .. Templates.List(source, grids, palette, all, Code),
            .. Places.List(source, palette, Code),
            .. Interface.List(source, palette, Code),
            .. Runs(source, "pictures/menus/", "Menus/", []),
            .. Runs(source, "pictures/effects/", "Effects/", ["pictures/effects/anchors.txt"]),
            Fonts.Make(source, palette, Code),
            new Step("Row/Waves", ["pictures/row/waves.txt"], Code, output => output.Write("Row/Waves.txt", source.Bytes("pictures/row/waves.txt"))),
        ];
    }

    private static IEnumerable<Step> People(Source source, Dictionary<string, Person> people, string[] inputs, Lazy<Palette> palette, Lazy<PeoplePress> press)
    {
        var clips = FaceClip.ReadAll(source, people, Characters.Faces);
        foreach (var person in people.Values)
        {
            var folder = IsPatient(person) ? "Characters/" : "Extras/";
            yield return new Step(folder + person.Id, inputs, Code, output => Characters.Write(output, folder + person.Id, person, FaceClip.Of(person, clips), press.Value, palette.Value));
        }
    }

    /// <summary>Who can be chosen for a row has a capital letter; the others are extras for menus.</summary>
    private static bool IsPatient(Person person) => char.IsUpper(person.Id[0]);

    /// <summary>
    /// Every picture of a folder tree, frames of one thing (NAME_0, NAME_1 ...) together on a sheet NAME. They are anchored at their
    /// upper left corner, or, with a list of anchors, as it says or in the middle.
    /// </summary>
    private static IEnumerable<Step> Runs(Source source, string from, string to, string[] anchorList)
    {
        foreach (var run in PictureRun.In(source, from))
        {
            yield return new Step(to + run.Name, [.. run.Paths, .. anchorList], Code, output =>
            {
                var anchors = anchorList.Length > 0 ? Interface.ReadFacts(source, anchorList[0]) : null;
                var sheet = new SheetPacker();
                foreach (var (frame, path) in run.Frames)
                {
                    var picture = Picture.Load(source, path);
                    var at = anchors is null ? [0, 0] : anchors.GetValueOrDefault(path[from.Length..^4], [picture.Width / 2, picture.Height / 2]);
                    sheet.Add(new(frame, 0, 0, 0, 0, at[0], at[1]), picture);
                }
                sheet.Write(output, to + run.Name);
            });
        }
    }
}
