namespace Zomvara.Game.Tests.Menus;

/// <summary>Plays a menu scene with keys and the mouse, like a player.</summary>
public abstract class MenuPlay : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("menus").FullName;
    private Headless? running;

    protected Headless Game => running!;
    protected static scnMenu Menu => scnMenu.instance!;
    protected static string SceneName => Scenes.Active.name;

    /// <summary>Starts the game, with the saves that earlier starts of this test have left.</summary>
    protected void Start(string scene, params string[] arguments)
    {
        running?.Dispose();
        var options = GameStart.Options with { resourceFolder = BuiltContent.Folder, dataFolder = folder };
        running = new Headless(options, arguments: ["--scene", scene, .. arguments]);
        Persistence.SetAcceptedAgreement(true);
    }

    protected void Press(Key key, double waitSeconds = 0.6)
    {
        InputFeed.KeyDown(key);
        Game.Frame();
        InputFeed.KeyUp(key);
        Wait(waitSeconds);
    }

    protected void Press(params Key[] keys)
    {
        foreach (var key in keys)
            Press(key, 0.6);
    }

    protected void Click(Component at)
    {
        var place = (RectTransform)at.transform;
        InputFeed.MouseMove(place.LocalToScreen(place.rect.center));
        Game.Frame();
        InputFeed.MouseDown(0);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
    }

    protected void Wait(double seconds) => Game.Frames((int)Math.Ceiling(seconds * 60));

    public void Dispose()
    {
        running?.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
