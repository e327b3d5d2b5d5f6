using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Menus;

namespace Zomvara.Bench;

/// <summary>
/// Uses all devices at random through the whole game, from the title on. Nothing may throw, the way back to the title must always be open, and
/// the next start must find all saves.
/// </summary>
public static class WholeGame
{
    private const int Inputs = 50_000;
    private const int Players = 4;

    /// <summary>So often, the player has had enough and goes back to the title.</summary>
    private const int InputsARound = 1000;

    /// <summary>After this many rounds, the game ends and starts again with the same files.</summary>
    private const int RoundsAStart = 3;
    private const int StepsToTitle = 80;
    private const int RowsTried = 4;
    private const int InputsBetweenWins = 400;
    private const string Argument = "use everything ";

    /// <summary>From the title, random presses seldom get to these.</summary>
    private static readonly string[] farScenes =
    [
        GC.SceneLevelSelect,
        GC.SceneGame,
        GC.SceneCustomLevelSelect,
        GC.SceneLevelEditor,
        GC.SceneCalibration,
        GC.SceneZirDesktop,
        GC.SceneSleevePaint,
        GC.SceneRozezoZideruzedori,
    ];

    /// <summary>PLAY_INPUTS and PLAY_SEED in the environment change how much is pressed, and what.</summary>
    public static void Run()
    {
        var inputs = (int)LongPlay.Setting("PLAY_INPUTS", Inputs);
        var seed = (int)LongPlay.Setting("PLAY_SEED", 1);
        var answers = new double[Players][];
        Parallel.For(0, Players, i => answers[i] = PlayApart(seed + i, inputs / Players));
        Figure.AtLeast("whole game: scenes that each of the players saw", answers.Min(static a => a[3]), 8, "");
        Figure.AtMost($"whole game: exceptions after {inputs} inputs of all devices", answers.Sum(static a => a[0]), 0, "");
        Figure.AtMost("whole game: ends from where no keys lead to the title", answers.Sum(static a => a[1]), 0, "");
        Figure.AtMost("whole game: starts that miss something in the saves", answers.Sum(static a => a[2]), 0, "");
    }

    /// <summary>Plays in a process whose home is an empty folder, and which finds no browser and no other program to open.</summary>
    private static double[] PlayApart(int seed, int inputs)
    {
        var home = Directory.CreateTempSubdirectory("everything").FullName;
        var answer = Child.Run($"{Argument}{seed} {inputs} {home}", home);
        Directory.Delete(home, recursive: true);
        return answer;
    }

    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        var words = argument[Argument.Length..].Split(' ', 3);
        var player = new Player(int.Parse(words[0]), words[2]);
        for (var wanted = int.Parse(words[1]); player.Inputs < wanted; )
            player.PlayOnce();
        Child.Answer(player.Exceptions, player.Lost, player.Unread, player.ScenesSeen);
        return true;
    }

    private sealed class Player
    {
        private readonly Random random;
        private readonly int seed;
        private readonly string home;
        private readonly string data;
        private readonly string package;
        private readonly HashSet<string> told = [];
        private readonly HashSet<string> seen = [];
        private Headless game = null!;

        public Player(int seed, string home)
        {
            random = new Random(seed);
            this.seed = seed;
            this.home = home;
            data = Path.Combine(home, "Zomvara");
            package = LevelFolders.Pack(Path.Combine(home, "new.zvzip"), "New");
            foreach (var song in (string[])["One", "Two"])
                LevelFolders.Write(Path.Combine(data, "Zomvara", "Levels", song), LevelFolders.Text(song));
        }

        public int Inputs { get; private set; }
        public int Exceptions { get; private set; }
        public int Lost { get; private set; }
        public int Unread { get; private set; }
        public int ScenesSeen => seen.Count;

        /// <summary>Starts the game, plays for some rounds, and ends it.</summary>
        public void PlayOnce()
        {
            var options = GameStart.Options;
            using var started = game = new Headless(
                options with
                {
                    resourceFolder = BuiltContent.Folder,
                    dataFolder = data,
                    start = () =>
                    {
                        Log.Written += Note;
                        options.start();
                    },
                }
            );
            FileDialog.Stand = ChooseFiles;
            if (random.Next(2) == 0)
                Persistence.SetAcceptedAgreement(true);
            if (random.Next(2) == 0)
                foreach (var step in StoryStep.storySteps.Take(random.Next(StoryStep.storySteps.Length + 1)))
                    step.action();
            var devices = new AllDevices(game, random);
            for (var round = 0; round < RoundsAStart && !App.isQuitting; round++)
            {
                if (round > 0)
                    GoFar();
                for (var i = 0; i < InputsARound && !App.isQuitting; i++)
                {
                    Inputs++;
                    devices.Act();
                    seen.Add(Scenes.Active.name);
                    if (random.Next(InputsBetweenWins) == 0)
                        RandomPlayer.WinLevel();
                }
                devices.Rest();
                var from = Place;
                if (App.isQuitting || FindTitle())
                    continue;
                Lost++;
                Tell($"no way from {from} to the title. On the screen: {Words}");
                return;
            }
        }

        private static string Place =>
            string.Join(" + ", Scenes.Loaded.Select(static s => s.name))
            + (scnGame.instance is null ? "" : $" ({scnGame.internalIdentifier})");

        private static string Words =>
            string.Join(" | ", GameObject.FindComponents<Text>().Select(static t => t.text).Where(static t => t.Length > 0).Distinct());

        private void GoFar()
        {
            var scene = farScenes[random.Next(farScenes.Length)];
            if (scene == GC.SceneGame)
            {
                var levels = LongPlay.Levels.ToArray();
                scnBase.GoToLevel(levels[random.Next(levels.Length)]);
            }
            else
                scnBase.GoToScene(scene);
            game.Frame();
        }

        private string[] ChooseFiles(FileDialog dialog) =>
            random.Next(4) switch
            {
                0 => [],
                1 => [package],
                2 => [Path.Combine(data, "Zomvara", "Levels", "One", "main.zvlevel")],
                _ => [Path.Combine(home, "mine.zvlevel")],
            };

        /// <summary>Goes back to the title with keys, as a player does who has had enough.</summary>
        private bool FindTitle()
        {
            for (var i = 0; i < StepsToTitle && !App.isQuitting; i++)
            {
                if (scnMenu.instance is { section: MenuSection.TitleScreen, showingPauseMenu: false, transitioningToAnotherScene: false })
                    return true;
                Press(Key.Escape, 45);
                // One of the last rows of each menu leads out of it. In the first questions, Escape itself selects that row and then presses it.
                if (GameObject.FindComponent<PauseMenu>() is { showing: true, currentModeName: not PauseModeName.FirstTimeSetup })
                {
                    // From the first row, Up leads to the last. Some pages begin with another one, or end with their settings: then it takes more.
                    for (var up = 0; up <= i % RowsTried; up++)
                        Press(Key.Up, 15);
                    Press(Key.Return, 45);
                }
                else if (scnEditor.instance is not null)
                {
                    InputFeed.KeyDown(Key.LeftAlt);
                    Press(Key.Q, 30);
                    InputFeed.KeyUp(Key.LeftAlt);
                    // The second answer is to leave without saving.
                    Press(Key.Right, 2);
                    Press(Key.Return, 60);
                }
                else if (scnBase.instance is { dialogueIsPlaying: true } || i % 3 == 2)
                    Press(Key.Return, 30);
            }
            return App.isQuitting;
        }

        private void Press(Key key, int frames)
        {
            InputFeed.KeyDown(key);
            game.Frame();
            InputFeed.KeyUp(key);
            game.Frames(frames + 1, 1 / 30.0);
        }

        private void Note(LogKind kind, string text, string stack)
        {
            if (kind == LogKind.Exception)
            {
                Exceptions++;
                Tell($"{text}\n{stack}");
            }
            else if (kind != LogKind.Info && text.Contains(nameof(PlayerPrefsJson)))
            {
                Unread++;
                Tell(text);
            }
        }

        private void Tell(string text)
        {
            lock (told)
                if (told.Add(text))
                    Console.Error.WriteLine($"    player {seed}, input {Inputs}, {Place}: {text}");
        }
    }
}
