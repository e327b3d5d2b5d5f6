namespace Zomvara;

/// <summary>Which drawn place a theme shows, and in which light. Only for places that have no controller of their own yet.</summary>
public readonly record struct PlaceLook(string Place, string Light)
{
    /// <summary>Where the sheets of all places lie.</summary>
    public const string Folder = "Places/";

    public const string Day = "day";

    public const string Night = "night";
    private const string Train = "train";

    /// <summary>With the parts that show only now and then.</summary>
    private const string Whole = "hidden,close-up";

    /// <summary>By theme, its first look and the others.</summary>
    private static readonly Dictionary<ZVTheme, PlaceLook[]> looks = new()
    {
        [ZVTheme.Rooftop] = [new("Rooftop", "Rooftop"), new("Rooftop", "RooftopSummer"), new("Rooftop", "RooftopAutumn")],
        [ZVTheme.RooftopSummer] = [new("Rooftop", "RooftopSummer")],
        [ZVTheme.RooftopAutumn] = [new("Rooftop", "RooftopAutumn")],
        [ZVTheme.TrainDay] = [new("TrainDay", "day,train"), new("TrainDay", "night,train")],
        [ZVTheme.TrainNight] = [new("TrainDay", "night,train")],
        [ZVTheme.DesertDay] = [new("TrainDay", Day), new("TrainDay", Night)],
        [ZVTheme.DesertNight] = [new("TrainDay", Night)],
        [ZVTheme.Space] = [new("Space", Whole)],
    };

    /// <summary>None for a theme that is no drawn place.</summary>
    public static PlaceLook? Of(ZVTheme theme, int variant) =>
        looks.GetValueOrDefault(theme) is { } all ? all[Math.Clamp(variant, 0, all.Length - 1)] : null;

    /// <summary>The layers that show in this light, back to front.</summary>
    public List<SpriteSheet> Layers()
    {
        var names = new List<string>();
        var light = Light.Split(',');
        foreach (var line in (Resources.LoadText(Folder + "Order") ?? "").Split('\n', StringSplitOptions.TrimEntries))
            if (line.Split(' ') is [var place, var layer, var when] && place == Place && ShowsIn(light, when.Split(',')))
                names.Add(layer);
        var ending = light[0] == Night ? "_Night" : "";
        return names.ConvertAll(name =>
            (ending != "" ? Resources.FindSheet(Folder + name + ending) : null) ?? Resources.LoadSheet(Folder + name)
        );
    }

    private static bool ShowsIn(string[] light, string[] when)
    {
        if (when is ["always"] or ["all"])
            return true;
        // What belongs to the train and to the night needs both.
        return when.Contains(Train) ? when.All(w => w == "" || light.Contains(w)) : when.Any(light.Contains);
    }
}
