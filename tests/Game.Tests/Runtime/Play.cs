using Zomvara.Engine;

namespace Zomvara.Tests.Runtime;

/// <summary>A whole game in memory that plays one level file: presses go in at clock times; hits, mistakes, rank and log come out.</summary>
public sealed class Play : IDisposable
{
    private const double Step = 1.0 / 60;

    public Headless game { get; }
    public scnGame scene => scnGame.instance;
    public scrConductor clock => scrConductor.instance;

    public Play(string levelFile, bool pictures = false, AudioMode sound = AudioMode.NotesOnly, params string[] settings)
    {
        var arguments = new List<string> { "--scene", GC.SceneGame, "--set", "switcherCustomLevel=" + levelFile };
        foreach (var setting in settings) arguments.AddRange(["--set", setting]);
        game = new Headless(GameStart.Options, pictures, sound, [.. arguments]);
        game.Until(() => scene is { levelFinishedLoading: true }, 20);
    }

    /// <summary>Presses to begin, and waits until the first bar has come.</summary>
    public void Begin()
    {
        Tap();
        game.Until(() => clock.barNumber >= 1 && scene.started, 10);
    }

    public void Tap()
    {
        InputFeed.KeyDown(Key.Space);
        game.Frame(Step);
        InputFeed.KeyUp(Key.Space);
        game.Frame(Step);
    }

    public void Dispose() => game.Dispose();
}
