namespace Zomvara.Content;

/// <summary>Everything drawn: type, the interface, people, the row and the places.</summary>
public static class PictureSteps
{
    private const string Waves = "pictures/row/waves.txt";

    public static IEnumerable<Step> List(Source source)
    {
        var stock = new Stock(source);
        return
        [
            .. People(stock),
            Printed("CPUIcons", output => Markers.Write(output, stock.People.Values.Where(IsPatient), stock)),
            Printed("Places/Life", output => Life.Write(output, stock)),
            Printed("Hands", output => Hands.Write(output, stock)),
            Printed("Row", output => new RowSheets(stock).Write(output), RowSheets.List),
            .. Templates.List(stock),
            .. Places.List(stock),
            .. Interface.List(stock),
            .. Runs(source, "pictures/menus/", "Menus/", []),
            .. Runs(source, "pictures/effects/", "Effects/", ["pictures/effects/anchors.txt"]),
            Fonts.Make(stock),
            new Step("Row/Waves", [Waves], typeof(PictureSteps), output => output.Write("Row/Waves.txt", source.Bytes(Waves))),
        ];

        Step Printed(string name, Action<StepOutput> make, params string[] more) =>
            new(name, [.. more, .. stock.Files], typeof(PictureSteps), make);
    }

    private static IEnumerable<Step> People(Stock stock)
    {
        var clips = FaceClip.ReadAll(stock.Source, stock.People, Characters.Faces);
        foreach (var person in stock.People.Values)
        {
            var name = (IsPatient(person) ? "Characters/" : "Extras/") + person.Id;
            yield return new Step(
                name,
                [FaceClip.Path, .. stock.Files],
                typeof(PictureSteps),
                output => Characters.Write(output, name, person, [.. FaceClip.Of(person, clips)], stock)
            );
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
            yield return new Step(
                to + run.Name,
                [.. run.Paths, .. anchorList],
                typeof(PictureSteps),
                output =>
                {
                    var anchors = anchorList.Length > 0 ? Interface.ReadFacts(source, anchorList[0]) : null;
                    var sheet = new SheetPacker();
                    foreach (var (frame, path) in run.Frames)
                    {
                        var picture = Picture.Load(source, path);
                        var at = anchors is null
                            ? [0, 0]
                            : anchors.GetValueOrDefault(path[from.Length..^4], [picture.Width / 2, picture.Height / 2]);
                        sheet.Add(new(frame, 0, 0, 0, 0, at[0], at[1]), picture);
                    }
                    sheet.Write(output, to + run.Name);
                }
            );
        }
    }
}
