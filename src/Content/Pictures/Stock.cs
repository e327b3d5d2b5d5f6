namespace Zomvara.Content;

/// <summary>The palette, grids and people that many pictures share. Each is read when it is first needed.</summary>
public sealed class Stock
{
    private readonly Lazy<Palette> palette;
    private readonly Lazy<GridBook> grids;
    private readonly Lazy<PeoplePress> press;

    public Stock(Source source)
    {
        Source = source;
        People = Person.ReadAll(source);
        palette = new(() => new Palette(source));
        grids = new(() => new GridBook(source));
        press = new(() => new PeoplePress(Palette, Grids, People));
        Files = [Palette.Path, .. source.In(GridBook.Folder), .. source.In(Person.Folder)];
    }

    public Source Source { get; }
    public Dictionary<string, Person> People { get; }
    public Palette Palette => palette.Value;
    public GridBook Grids => grids.Value;
    public PeoplePress Press => press.Value;

    /// <summary>The sources of all this.</summary>
    public string[] Files { get; }
}
