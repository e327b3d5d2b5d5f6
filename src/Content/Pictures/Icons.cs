/*
 * Builds icon canvases by name from five grid files and a list that says which events belong to
 * which tab. The constructor reads everything; Of then picks the names and the drawing method for
 * a sheet and draws while its result is enumerated. Event is the base for both the plain event
 * icons and the blocks, while Plain serves tabs, conditions and tools. OnPlate puts a silhouette
 * behind a finished sign.
 */
namespace Zomvara.Content;

/// <summary>
/// Draws the icons of events, conditions, tabs and tools from their grids, each on its plate and one pixel low. An event's icon has
/// the colours of its tab.
/// </summary>
public sealed class Icons
{
    public const string Folder = "pictures/interface/icons/";
    private const string List = Folder + "icons.txt";
    private const int EventSize = 12;
    private const int ToolSize = 11;
    private const int TabSize = 13;
    private const int BlockSize = 16;

    /// <summary>Enumerations whose values the level editor shows as pictures. Each has a sheet of its own.</summary>
    public static readonly string[] Choices =
    [
        "AlphaMode",
        "BorderType",
        "EasingType",
        "FreezeBurnMode",
        "OneshotPulseType",
        "PanelSide",
        "PortraitSide",
        "PulseAction",
        "ReferenceType",
        "StrengthLevel",
        "TextExplosionDirection",
        "TextExplosionMode",
    ];

    private readonly record struct Tab(string Name, string Light, string Shade, string[] Events);

    private readonly Palette palette;
    private readonly GridBook grids;
    private readonly List<Tab> tabs = [];
    /// <summary>
    /// Events whose icon is put together from another thing, with a badge or without one. An event
    /// missing here uses the grid of its own name.
    /// </summary>
    private readonly Dictionary<string, (string Thing, string? Badge)> made = [];

    public Icons(Source source, Palette palette)
    {
        this.palette = palette;
        grids = new GridBook(source, Folder + "events.txt", "events");
        foreach (var kind in new[] { "tools", "conditions", "tabs", "choices" })
            grids.Add(source, $"{Folder}{kind}.txt", kind);
        // A tab line needs a name, two inks and at least one event. If an event is made twice, the
        // later line counts.
        foreach (var (line, f) in source.Rows(List))
        {
            if (f[0] == "tab" && f.Length > 4)
                tabs.Add(new Tab(f[1], f[2], f[3], f[4..]));
            else if (f[0] == "made" && f.Length is 3 or 4)
                made[f[1]] = (f[2], f.Length > 3 ? f[3] : null);
            else
                throw new ContentError(List, line, "this is neither \"tab NAME LIGHT SHADE EVENT ...\" nor \"made EVENT THING BADGE\"");
        }
    }

    /// <summary>All icons of a sheet by name; other sheets have none.</summary>
    public IEnumerable<(string Name, Canvas Picture)> Of(string sheet) =>
        sheet switch
        {
            "LevelEventIcons" => tabs.SelectMany(t => t.Events.Select(e => (e, Event(e, t)))),
            "UI/Blocks" => tabs.SelectMany(t => t.Events.Select(e => (e, Block(e, t)))),
            "UI/Tabs" => tabs.Select(t => (t.Name, Plain("tabs", t.Name, TabSize, TabSize + 1, palette[t.Shade]))),
            "ConditionalIcons" => grids
                .Kind("conditions")
                .Keys.Select(n => (n, Plain("conditions", n, ToolSize, ToolSize + 1, palette["ink"]))),
            "UI/Tools" => grids.Kind("tools").Keys.Select(n => (n, Plain("tools", n, ToolSize, ToolSize, 0))),
            "UI/ToolsDark" => grids
                .Kind("tools")
                .Keys.Select(n => (n, Plain("tools", n, ToolSize, ToolSize, 0, n == "warning" ? "ink" : "paper"))),
            _ => grids.Kind("choices").Keys.Where(n => "Editor/" + n.Split('_')[0] == sheet).Select(n => (n, Choice(n))),
        };

    private Canvas Event(string name, Tab tab)
    {
        var inks = new Inks(palette) { ["accent2"] = palette[tab.Light], ["accent1"] = palette[tab.Shade] };
        var (thing, badge) = made.GetValueOrDefault(name, (name, null));
        // A grid named "part:" and the thing goes before one with the plain name, and the indexer
        // throws if neither exists.
        var grid = grids.Find("events", "part:" + thing) ?? grids["events", thing];
        var sign = new Canvas(EventSize, EventSize);
        // A 9 pixel wide grid starts at column 1, since (12 - 9) / 2 drops the half.
        if (badge is null)
            grid.Print(sign, (EventSize - grid.Width) / 2, (EventSize - grid.Height) / 2, inks);
        else
        {
            grid.Print(sign, 0, 0, inks);
            // The badge keeps one pixel free at the right and below, where its plate will show: a
            // badge 5 wide covers columns 6 to 10 of 0 to 11.
            var corner = grids["events", "badge:" + badge];
            var top = new Canvas(EventSize, EventSize);
            corner.Print(top, EventSize - 1 - corner.Width, EventSize - 1 - corner.Height, inks);
            // An outline in the plate's colour separates the badge from the icon.
            foreach (var (x, y) in new[] { (-1, -1), (-1, 0), (0, -1) })
                sign.Put(top.Flat(palette[tab.Shade]), x, y);
            // The badge goes on last, or its own outline would cover it.
            sign.Put(top, 0, 0);
        }
        return OnPlate(sign, palette[tab.Shade]);
    }

    private Canvas Block(string name, Tab tab)
    {
        var block = new Canvas(BlockSize, BlockSize);
        // Two crossed rectangles leave out the corner pixels, which rounds the block. The lighter
        // pair inside does the same one pixel further in, leaving a border of ink; the shade then
        // fills rows 12 to 14.
        block.Rect(0, 1, BlockSize, BlockSize - 2, palette["ink"]);
        block.Rect(1, 0, BlockSize - 2, BlockSize, palette["ink"]);
        block.Rect(1, 2, BlockSize - 2, BlockSize - 4, palette[tab.Light]);
        block.Rect(2, 1, BlockSize - 4, BlockSize - 2, palette[tab.Light]);
        block.Rect(1, 12, BlockSize - 2, 2, palette[tab.Shade]);
        block.Rect(2, 14, BlockSize - 4, 1, palette[tab.Shade]);
        // The 12 pixel icon at 2, 2 leaves two pixels on each side of the 16 pixel block.
        block.Put(Event(name, tab), 2, 2);
        return block;
    }

    /// <summary>
    /// The sign is centred in room, while size is the canvas: conditions and tabs have one pixel
    /// more than their room for the plate. A plate of 0 means none.
    /// </summary>
    private Canvas Plain(string kind, string name, int room, int size, byte plate, string line = "ink")
    {
        var grid = grids[kind, name];
        var sign = new Canvas(size, size);
        // Halves are rounded down: a sign that is a pixel too wide goes over at the left.
        grid.Print(sign, room - grid.Width >> 1, room - grid.Height >> 1, new Inks(palette) { ["line"] = palette[line] });
        // The plate is made from the printed sign, so it follows any shape without a grid of its
        // own.
        return plate > 0 ? OnPlate(sign, plate) : sign;
    }

    private Canvas Choice(string name)
    {
        var grid = grids["choices", name];
        var sign = new Canvas(grid.Width, grid.Height);
        grid.Print(sign, 0, 0, new Inks(palette) { ["line"] = palette["ink"] });
        return sign;
    }

    private static Canvas OnPlate(Canvas sign, byte plate)
    {
        var both = new Canvas(sign.Width, sign.Height);
        // The silhouette lies one pixel right and down and has to be put first, so that the sign
        // covers it.
        both.Put(sign.Flat(plate), 1, 1);
        both.Put(sign, 0, 0);
        return both;
    }
}
