/*
 * Drives the chart of one patient with fed keys and mouse events and checks what reaches its
 * owner. The constructor starts a headless game and registers a scene whose builder makes the ward
 * and the chart and joins them. A test then opens a patient with Show, acts through Tap or Click,
 * and reads the chart, the static state of the game and what the ward has noted. Input takes
 * effect as frames run, so the helpers that feed it also advance the game.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The chart of a patient, over an empty ward.</summary>
public sealed class HeartMonitorTests : IDisposable
{
    /// <summary>
    /// Notes the calls of the chart instead of acting on them. GoToLevel loads nothing here, so the
    /// chart stays on the screen for more input.
    /// </summary>
    private sealed class Ward : scnBase, IDetailsOwner
    {
        public string started = "";
        public bool isClosed;

        public void GoToLevel(string level) => started = level;

        public void CloseDetails() => isClosed = true;

        public string QuoteOf(Level level) => "";
    }

    private readonly Headless game;
    private HeartMonitor panel = null!;
    private Ward ward = null!;

    public HeartMonitorTests()
    {
        game = new(
            GameStart.Options with
            {
                resourceFolder = BuiltContent.Folder,
            },
            Environment.GetEnvironmentVariable("FILM") is not null,
            AudioMode.NotesOnly,
            []
        );
        // The builder runs when the scene loads, so ward and panel are null until the wait below
        // has seen the chart.
        Scenes.Register(
            "scnDetails",
            () =>
            {
                ward = MenuStage.Make<Ward>("scnDetails", Theme.Paper);
                panel = HeartMonitor.Make(MenuStage.MakeCanvas(ward).transform);
                panel.owner = ward;
            }
        );
        Scenes.Load("scnDetails");
        game.Until(() => panel.Exists());
        game.Frames(3);
    }

    public void Dispose() => game.Dispose();

    private void Show(string id, LevelPlayMode mode = LevelPlayMode.BothModes)
    {
        var patient = LevelSequence.Load().OfType<SelectableCharacter>().First(p => p.id == id);
        panel.Show(patient, LevelSpeed.Normal, Difficulty.Normal, mode);
        game.Frames(60);
    }

    private void Tap(params Key[] keys)
    {
        foreach (var key in keys)
        {
            InputFeed.KeyDown(key);
            game.Frames(1);
            InputFeed.KeyUp(key);
            game.Frames(2);
        }
    }

    [Fact]
    public void A_cured_patient_can_be_played_faster_and_by_two()
    {
        // The rank must be stored before the chart opens. With it, patient 2-1 can be set to
        // Chili; the next test stores none, and its patient stays at Normal.
        Persistence.SetLevelRank(Level.Lofi, Rank.A);
        Show("2-1");
        Film("cured");
        Tap(Key.Right, Key.Down, Key.Right, Key.Right);
        Film("chili");
        Assert.True(GC.twoPlayerMode);
        Assert.Equal(LevelSpeed.Chili, panel.CurrentLevelSpeedName);
        Tap(Key.Up, Key.KeypadEnter);
        Assert.Equal(nameof(Level.Lofi), ward.started);
        Assert.Equal(1.5f, scnGame.levelSpeed);
    }

    [Fact]
    public void A_new_patient_has_one_speed_and_a_fixed_number_of_players_is_not_remembered()
    {
        Show("1-X", LevelPlayMode.TwoPlayerOnly);
        Film("new");
        Assert.True(GC.twoPlayerMode);
        Tap(Key.Right, Key.Down, Key.Right);
        Assert.True(GC.twoPlayerMode);
        Assert.Equal(LevelSpeed.Normal, panel.CurrentLevelSpeedName);
        var closed = false;
        panel.Hide(() => closed = true);
        game.Frames(60);
        Assert.True(closed);
        // Shown with the default, BothModes, so the two players that TwoPlayerOnly forced on the
        // last patient must be gone.
        Show("1-2");
        Assert.False(GC.twoPlayerMode);
    }

    [Fact]
    public void The_mouse_changes_the_speed_starts_the_level_and_closes_the_chart()
    {
        Persistence.SetLevelRank(Level.Lofi, Rank.A);
        Show("2-1");
        Click("Faster");
        Assert.Equal(LevelSpeed.Chili, panel.CurrentLevelSpeedName);
        Click("Beside", 0.1f);
        Assert.True(ward.isClosed);
        Click("Start");
        Assert.Equal(nameof(Level.Lofi), ward.started);
    }

    /// <param name="share">How far to the right in the place, from 0 to 1.</param>
    private void Click(string name, float share = 0.5f)
    {
        // The search begins at the parent, so it also finds targets beside the panel, and First
        // throws if none has the name. A share of 0.1 puts the pointer 0.4 widths left of the
        // centre.
        var place = (RectTransform)panel.transform.parent!.GetComponentsInChildren<MenuTarget>().First(t => t.name == name).transform;
        InputFeed.MouseMove(place.LocalToScreen(place.rect.center + new Vector2((share - 0.5f) * place.rect.width, 0)));
        game.Frames(1);
        InputFeed.MouseDown(0);
        game.Frames(1);
        InputFeed.MouseUp(0);
        game.Frames(1);
    }

    private static void Film(string name)
    {
        // Does nothing unless FILM names a folder. The same variable makes the constructor turn
        // drawing on.
        if (Environment.GetEnvironmentVariable("FILM") is { } folder)
            GraphicsDevice.SavePng(GraphicsDevice.Screen, Path.Combine(folder, $"panel_{name}.png"));
    }
}
