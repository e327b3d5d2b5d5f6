namespace Zomvara;

/// <summary>Builds the scene of the browser of levels.</summary>
public static class BrowserScene
{
    private static readonly Color wall = Color.Rgb(0xD6F5DC);

    internal static void Register() => Scenes.Register("scnCLS", static () => Build());

    private static void Build()
    {
        var browser = MenuStage.Make<scnCLS>("scnCLS", wall);
        var world = new GameObject("World").transform;
        MenuStage.Layer(world, "browser/hall", 0, MenuStage.Height, 0);
        browser.importer = LevelImporterPanel.Make(browser.transform);
        browser.dialog = ZVDialog.Make(browser.transform);
    }
}
