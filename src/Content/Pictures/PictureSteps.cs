namespace Zomvara.Content;

/// <summary>Everything drawn: type, the interface, people, the row and the places.</summary>
public static class PictureSteps
{
    private static readonly string[] Code = ["Pictures"];

    public static IEnumerable<Step> List(Source source)
    {
        var palette = new Lazy<Palette>(() => new Palette(source));
        var press = new Lazy<PeoplePress>(() => new PeoplePress(palette.Value, new GridBook(source), Person.ReadAll(source)));
        return
        [
            .. People(source, palette, press),
            .. Places.List(source, palette, Code),
            .. Interface.List(source, Code),
            .. Runs(source, "pictures/menus/", "Menus/", Code),
            CopyAll(source, "fonts/", "Fonts/"),
        ];
    }

    /// <summary>Everybody who can lie in a bed has a capital letter; the others are extras for menus.</summary>
    private static IEnumerable<Step> People(Source source, Lazy<Palette> palette, Lazy<PeoplePress> press)
    {
        string[] inputs = [Palette.Path, .. source.In(GridBook.Folder), .. source.In(Person.Folder)];
        foreach (var person in Person.ReadAll(source).Values)
        {
            var folder = char.IsUpper(person.Id[0]) ? "Characters/" : "Extras/";
            yield return new Step(folder + person.Id, inputs, Code, output => Characters.Write(output, folder + person.Id, person, press.Value, palette.Value));
        }
    }

    /// <summary>Every picture of a folder tree, frames of one thing (NAME_0, NAME_1 ...) together on a sheet NAME.</summary>
    private static IEnumerable<Step> Runs(Source source, string from, string to, string[] code)
    {
        foreach (var run in PictureRun.In(source, from))
        {
            yield return new Step(to + run.Name, run.Paths, code, output =>
            {
                var sheet = new SheetPacker();
                foreach (var (frame, path) in run.Frames) sheet.Add(new(frame, 0, 0, 0, 0, 0, 0), Picture.Load(source, path));
                sheet.Write(output, to + run.Name);
            });
        }
    }

    /// <summary>A folder whose files are ready as they are.</summary>
    private static Step CopyAll(Source source, string from, string to)
    {
        var files = source.In(from).Where(p => !p.EndsWith(".md", StringComparison.Ordinal)).ToArray();
        return new Step(to, files, Code, output =>
        {
            foreach (var path in files) output.Write(to + path[from.Length..], source.Bytes(path));
        });
    }
}
