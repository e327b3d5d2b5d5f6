using System.Numerics;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Plays a menu scene with keys and the mouse, like a player.</summary>
public abstract class MenuPlay : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("menus").FullName;
    private Headless? running;

    /// <summary>A folder for the levels and other files of this test. It is deleted with the saves.</summary>
    protected string FileFolder { get; } = Directory.CreateTempSubdirectory("files").FullName;

    protected Headless Game => running!;

    /// <summary>The size of the picture in pixels, from the next start on.</summary>
    protected (int Width, int Height) ScreenSize { get; set; } = (GameStart.Options.width, GameStart.Options.height);

    /// <summary>Whether the game draws, from the next start on.</summary>
    protected bool Draws { get; set; }
    protected static scnMenu Menu => scnMenu.instance!;
    protected static string SceneName => Scenes.Active.name;

    /// <summary>Starts the game, with the saves that earlier starts of this test have left.</summary>
    protected void Start(string scene, params string[] arguments)
    {
        running?.Dispose();
        var options = GameStart.Options with
        {
            resourceFolder = BuiltContent.Folder,
            dataFolder = folder,
            width = ScreenSize.Width,
            height = ScreenSize.Height,
        };
        running = new Headless(options, Draws, arguments: ["--scene", scene, .. arguments]);
        Persistence.SetAcceptedAgreement(true);
    }

    /// <summary>Ends the game by force. What it hasn't saved by now is lost.</summary>
    protected void Kill()
    {
        PlayerPrefsJson.FinishWriting();
        var saved = Directory.GetFiles(folder).Select(static file => (file, File.ReadAllBytes(file))).ToList();
        running?.Dispose();
        running = null;
        foreach (var (file, bytes) in saved)
            File.WriteAllBytes(file, bytes);
    }

    protected void Press(Key key, double waitSeconds = 0.6)
    {
        InputFeed.KeyDown(key);
        Game.Frame();
        InputFeed.KeyUp(key);
        Wait(waitSeconds);
    }

    protected void Hold(Key key, double seconds)
    {
        InputFeed.KeyDown(key);
        Wait(seconds);
        InputFeed.KeyUp(key);
        Wait(0.6);
    }

    protected void Press(params Key[] keys)
    {
        foreach (var key in keys)
            Press(key, 0.6);
    }

    protected void Click(Component at) => Click(at, heldSeconds: 0);

    protected void Click(Component at, double heldSeconds)
    {
        Grab((RectTransform)at.transform);
        Wait(heldSeconds);
        InputFeed.MouseUp(0);
        Game.Frame();
    }

    /// <summary>Moves the mouse to something and presses its button. Returns where that is on the screen.</summary>
    /// <param name="fromLeft">The place in units from the left edge. By default, it is the middle.</param>
    protected Vector2 Grab(RectTransform at, float? fromLeft = null)
    {
        var place = at.LocalToScreen(at.rect.center with { X = at.rect.xMin + fromLeft ?? at.rect.center.X });
        InputFeed.MouseMove(place);
        Game.Frame();
        InputFeed.MouseDown(0);
        Game.Frame();
        return place;
    }

    /// <param name="way">In pixels.</param>
    /// <inheritdoc cref="Grab"/>
    protected void Drag(RectTransform from, Vector2 way, float? fromLeft = null)
    {
        var start = Grab(from, fromLeft);
        InputFeed.MouseMove(start + way / 2);
        Game.Frame();
        InputFeed.MouseMove(start + way);
        Game.Frame();
        InputFeed.MouseUp(0);
        Game.Frame();
    }

    protected void Wait(double seconds) => Game.Frames((int)Math.Ceiling(seconds * 60));

    public void Dispose()
    {
        running?.Dispose();
        Headless.DeleteFolder(folder);
        Headless.DeleteFolder(FileFolder);
    }
}
