using System.Numerics;
using Zomvara.Game.Tests;

namespace Zomvara.Bench;

/// <summary>
/// A player without a window who presses keys, buttons of pads and the mouse at random. Meanwhile pads and the sound device come and go.
/// </summary>
public sealed class RandomPlayer : IDisposable
{
    private const double FrameSeconds = 1 / 30.0;
    private const int MaxPads = 3;

    /// <summary>The mean number of frames between two presses, and between two changes of a device.</summary>
    private const int FramesBetweenPresses = 8;
    private const int FramesBetweenPads = 600;
    private const int FramesBetweenSoundDevices = 1200;
    private const int MaxFramesHeld = 8;

    private const int QuietChecks = 20;
    private const int MillisecondsBetweenChecks = 100;

    private static readonly Key[] keys = [Key.Space, Key.Return, Key.Escape, Key.Up, Key.Down, Key.Left, Key.Right, Key.F, Key.LeftShift];
    private static readonly PadButton[] buttons = Enum.GetValues<PadButton>();

    private readonly Random random;
    private readonly SimulatedAudioDevice sound;
    private readonly Headless game;
    private readonly List<Pad> pads = [];
    private readonly HashSet<string> exceptions = [];
    private Action? release;
    private int framesHeld;

    /// <param name="seed">The same seed leads to the same presses and devices.</param>
    /// <param name="dataFolder">Where the saves lie. Without one, they are deleted at the end.</param>
    public RandomPlayer(int seed, string? dataFolder = null)
    {
        random = new Random(seed);
        sound = new SimulatedAudioDevice(bufferFrames: 480, speed: 1.00002, jitterSeconds: 0.002, seed);
        var options = GameStart.Options;
        game = new Headless(
            options with
            {
                resourceFolder = BuiltContent.Folder,
                dataFolder = dataFolder,
                start = () =>
                {
                    Log.Written += NoteException;
                    Audio.Start(AudioMode.Device, sound);
                    options.start();
                },
            }
        );
        App.AskBeforeQuit(static () => false);
    }

    /// <summary>How many exceptions came so far. Each kind is printed once.</summary>
    public int Exceptions { get; private set; }

    public IReadOnlyList<string> Lines => game.Lines;

    /// <summary>Changes to a scene, or to the game's own level of this name.</summary>
    public void GoTo(string place)
    {
        var isScene = Scenes.IsRegistered(place);
        if (!isScene)
            scnBase.GoToLevel(place, loadGameScene: false);
        // Some levels only get far with a player who never misses.
        DebugSettings.instance.Auto = !isScene && random.Next(2) == 0;
        Scenes.Load(isScene ? place : GC.SceneGame);
        Frame();
    }

    /// <summary>Goes on by one step towards the rank of the level that is being played, if there is one.</summary>
    public static void WinLevel()
    {
        if (scnGame.instance is { levelFinishedLoading: true, startTheGameCalled: true, failedLevel: false } level)
            level.WinLevel();
    }

    public void Play(double seconds)
    {
        for (var t = 0.0; t < seconds; t += FrameSeconds)
        {
            ChangeDevices();
            Press();
            Frame();
        }
    }

    /// <summary>
    /// Releases everything, removes the pads, and waits with a sound device until the scene is at rest and no sound is being read any more.
    /// </summary>
    public void Rest(double seconds)
    {
        release?.Invoke();
        release = null;
        pads.ForEach(InputFeed.DisconnectPad);
        pads.Clear();
        SetSoundDevice(present: true);
        for (var t = 0.0; t < seconds; t += FrameSeconds)
            Frame();
        // Songs are read in their own time, and the game's runs faster here.
        for (var quiet = 0; quiet < QuietChecks; quiet++)
        {
            Thread.Sleep(MillisecondsBetweenChecks);
            if (ThreadPool.PendingWorkItemCount > 0)
                quiet = 0;
        }
    }

    public void Dispose() => game.Dispose();

    private void Frame()
    {
        sound.RunTo(sound.Now + FrameSeconds);
        game.Frame(FrameSeconds);
    }

    private void ChangeDevices()
    {
        if (random.Next(FramesBetweenSoundDevices) == 0)
            SetSoundDevice(!sound.Present);
        if (random.Next(FramesBetweenPads) != 0)
            return;
        if (pads.Count < MaxPads && random.Next(2) == 0)
        {
            pads.Add(InputFeed.ConnectPad("Pad", family: (PadFamily)random.Next(Enum.GetValues<PadFamily>().Length)));
        }
        else if (pads.Count > 0)
        {
            // Its buttons may be down.
            var removed = pads[random.Next(pads.Count)];
            pads.Remove(removed);
            InputFeed.DisconnectPad(removed);
        }
    }

    private void SetSoundDevice(bool present)
    {
        sound.Present = present;
        sound.Stalled = !present;
    }

    private void Press()
    {
        if (release is not null && --framesHeld <= 0)
        {
            release();
            release = null;
        }
        if (release is not null || random.Next(FramesBetweenPresses) != 0)
            return;
        framesHeld = 1 + random.Next(MaxFramesHeld);
        var device = random.Next(6);
        if (device == 0)
        {
            InputFeed.MouseMove(new Vector2(random.Next(Screen.width), random.Next(Screen.height)));
            InputFeed.MouseDown(0);
            release = static () => InputFeed.MouseUp(0);
        }
        else if (device == 1 && pads.Count > 0)
        {
            var pad = pads[random.Next(pads.Count)];
            var button = buttons[random.Next(buttons.Length)];
            InputFeed.PadDown(pad, button);
            release = () => InputFeed.PadUp(pad, button);
        }
        else
        {
            // Most presses are on the one button of the game.
            var key = random.Next(2) == 0 ? Key.Space : keys[random.Next(keys.Length)];
            InputFeed.KeyDown(key);
            release = () => InputFeed.KeyUp(key);
        }
    }

    private void NoteException(LogKind kind, string text, string stack)
    {
        if (kind != LogKind.Exception)
            return;
        lock (exceptions)
        {
            Exceptions++;
            if (exceptions.Add(text + stack))
                Console.WriteLine($"    {Scenes.Active.name}, {scnGame.internalIdentifier}: {text}\n{stack}");
        }
    }
}
