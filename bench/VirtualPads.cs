/*
 * Runs the game with extra input sources that are steered by lines typed at the console. Run lets
 * the game start as usual and then adds a Player component that outlives scene changes. A
 * background thread does nothing but put the typed lines into a queue; the component takes them
 * out in OnFrame, so buttons, scenes and SDL are touched only from the game's own frames. A press
 * is two steps: it takes effect at once, and its release waits in a list until a later frame finds
 * it due. While "play" is on, simulated players press by themselves in each level.
 */
using System.Collections.Concurrent;
using System.Globalization;
using SDL;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Runtime;
using static SDL.SDL3;

namespace Zomvara.Bench;

/// <summary>
/// Plays the game in its window with virtual game pads, which go through the same code as real ones. Orders are read from the standard
/// input: "dotnet run -c Release --project bench -- pads --scene scnMenu".
/// </summary>
public static class VirtualPads
{
    public const string Command = "pads";

    private const string Usage = """
        Orders, one a line. A number in front is the pad, without one it is 1:
          South               presses this button: South, East, West, North, Back, Start, LeftShoulder, Up, Left ...
          South 2000          holds it for so many milliseconds
          LeftX -1 500        pushes a stick or a trigger so far, for so many milliseconds
          plug, unplug        connects this pad, or lets it drop out
          play South          presses on each beat, and some time after each line; "play Space" does it with a key,
                              "play Mouse" with the left mouse button. In levels for two, each number plays its own beats
          play                stops that
          drop FILE           drops a file on the window
          bar 64              goes on to this bar of the level
          cutscene NAME       goes to this cutscene, with which the game can't start
          quit                ends the game
        """;

    public static int Run(string[] arguments)
    {
        Console.WriteLine(Usage);
        var options = GameStart.OptionsFor(arguments);
        // Kept by itself because the start below replaces it and must still call it first.
        var start = options.start;
        return App.Run(
            options with
            {
                resourceFolder = BuiltContent.Folder,
                start = () =>
                {
                    start();
                    var keeper = new GameObject("VirtualPads");
                    // Without this, the pads, the queue and all pending releases would go with the
                    // first scene.
                    keeper.SurviveSceneLoads();
                    keeper.AddComponent<Player>();
                },
            },
            arguments
        );
    }

    private sealed unsafe class Player : Component
    {
        private const double UsualSeconds = 0.1;
        private const double SecondsToRead = 2;

        // A common model, so that the game finds its buttons and shows their pictures.
        private const ushort Vendor = 0x045e;
        private const ushort Product = 0x028e;

        private readonly ConcurrentQueue<string> orders = new();
        /// <summary>
        /// By the number in front of an order. The handle is an nint because C# takes no pointer as
        /// a type argument.
        /// </summary>
        private readonly Dictionary<int, (SDL_JoystickID Id, nint Handle)> pads = [];
        /// <summary>
        /// What must be let go, and from when on, in seconds since the start of the game.
        /// </summary>
        private readonly List<(double Time, Action Release)> releases = [];
        /// <summary>
        /// What "play" presses for each number. While this is empty, nobody plays.
        /// </summary>
        private readonly Dictionary<int, Action<bool>> playerButtons = [];
        private readonly List<SimulatedPlayer> players = [];
        /// <summary>
        /// The scene for which the list of players was made; null makes PlayLevel build it anew.
        /// </summary>
        private scnGame? playedScene;
        /// <summary>
        /// The last moment without a question on the screen, or the last press that answered one.
        /// </summary>
        private double askedSince;

        protected override void OnCreate()
        {
            base.OnCreate();
            // Pad 1 is there from the start, so that orders without a number work at once.
            Plug(1);
            var reader = new Thread(() =>
            {
                // ReadLine waits, which would stop the game if it happened in a frame. It gives
                // null at the end of the input, and then the thread ends.
                while (Console.ReadLine() is { } line)
                    orders.Enqueue(line);
            });
            // A thread that still waits for a line must not keep the process alive after the game
            // has ended.
            reader.IsBackground = true;
            reader.Start();
        }

        protected override void OnFrame()
        {
            base.OnFrame();
            // Releases come before new orders. So even "South 0", which is due at once, stays down
            // until the next frame and the game can see it.
            foreach (var (_, release) in releases.FindAll(static r => r.Time <= Time.realtimeSinceStartup))
                release();
            releases.RemoveAll(static r => r.Time <= Time.realtimeSinceStartup);
            while (orders.TryDequeue(out var order))
                Obey(order);
            if (playerButtons.Count > 0 && scnGame.instance.Exists())
                PlayLevel(scnGame.instance);
        }

        private void PlayLevel(scnGame scene)
        {
            // Each scene gets fresh players, and so does each new "play" order, because LetPlay
            // clears playedScene. Which side a number plays is settled here and stays so until the
            // list is built again.
            if (scene != playedScene)
            {
                playedScene = scene;
                players.Clear();
                foreach (var (number, button) in playerButtons)
                    players.Add(new SimulatedPlayer(PlayerOf(number), button));
            }
            // The players stand still while something is asked. After two seconds to read it, the
            // first button is pressed, and again every two seconds until the question is gone.
            if (!Play.IsAsked)
            {
                foreach (var player in players)
                    player.Play(scene, Time.unscaledDeltaTime);
                askedSince = Time.realtimeSinceStartup;
            }
            else if (Time.realtimeSinceStartup > askedSince + SecondsToRead)
            {
                // OnFrame calls this only when there is a button, so First finds one. The release
                // keeps the button itself and still works if "play" empties the dictionary
                // meanwhile.
                var button = playerButtons.First().Value;
                button(true);
                Later(null, () => button(false));
                askedSince = Time.realtimeSinceStartup;
            }
        }

        private static ZVPlayer? PlayerOf(int number)
        {
            if (!GC.twoPlayerMode)
                return null;
            // Read it as (number == 1) != swapped. Unswapped, 1 is P1 and 2 is P2; swapped, 1
            // gives true != true, which is P2, and 2 becomes P1.
            return number == 1 != ZVInput.actuallySwapped ? ZVPlayer.P1 : ZVPlayer.P2;
        }

        private void LetPlay(int number, Action<bool> button)
        {
            playerButtons[number] = button;
            playedScene = null;
        }

        private void Obey(string order)
        {
            var words = order.Split(' ', StringSplitOptions.RemoveEmptyEntries).ToList();
            var pad = 1;
            // TryParse sets pad to 0 when the first word is no number, so the other branch has to
            // put the 1 back. "2 South 500" leaves pad 2 and the words South and 500.
            if (words.Count > 0 && int.TryParse(words[0], out pad))
                words.RemoveAt(0);
            else
                pad = 1;
            // The order of the cases matters: a name that is both a button and a key, such as
            // Right, plays on the pad. An empty line matches none and ends in the default.
            switch (words)
            {
                case ["plug"]:
                    Plug(pad);
                    break;
                case ["unplug"]:
                    // The entry goes first, so a release that is still pending for this pad finds
                    // nothing and doesn't use the closed handle.
                    if (pads.Remove(pad, out var gone))
                    {
                        SDL_CloseJoystick((SDL_Joystick*)gone.Handle);
                        SDL_DetachVirtualJoystick(gone.Id);
                    }
                    break;
                case ["play"]:
                    playerButtons.Clear();
                    break;
                case ["play", var name] when Enum.TryParse<PadButton>(name, out var button):
                    LetPlay(pad, isDown => Press(pad, button, isDown));
                    break;
                case ["play", "Mouse"]:
                    LetPlay(pad, Click);
                    break;
                case ["play", var name] when Enum.TryParse<Key>(name, out var key):
                    LetPlay(pad, isDown => Press(key, isDown));
                    break;
                case ["drop", _, ..]:
                    // Cut from the whole line and not from the words, so that a file name keeps
                    // its spaces: "drop my level.zvzip" gives "my level.zvzip".
                    InputFeed.DropFiles(order[(order.IndexOf("drop", StringComparison.Ordinal) + "drop ".Length)..]);
                    break;
                case ["quit"]:
                    App.Quit();
                    break;
                // Outside a level this doesn't match, and the order is reported as unknown.
                case ["bar", var bar] when scnGame.instance.Exists():
                    scnGame.instance.StartRoutine(ZVBase.conductor.ScrubToBarNum(int.Parse(bar, CultureInfo.InvariantCulture)));
                    break;
                case ["cutscene", var name]:
                    scnBase.GoToCutscene(name);
                    break;
                case [var name, .. var rest] when Enum.TryParse<PadButton>(name, out var button):
                    Press(pad, button, isDown: true);
                    Later(rest.ElementAtOrDefault(0), () => Press(pad, button, isDown: false));
                    break;
                // "LeftX -1 500" pushes to -1 and goes back to 0 after half a second; without the
                // third word, after a tenth.
                case [var name, var far, .. var rest] when Enum.TryParse<PadAxis>(name, out var axis):
                    Push(pad, axis, float.Parse(far, CultureInfo.InvariantCulture));
                    Later(rest.ElementAtOrDefault(0), () => Push(pad, axis, 0));
                    break;
                default:
                    Console.WriteLine($"No such order: {order}");
                    break;
            }
        }

        private void Later(string? milliseconds, Action release)
        {
            var seconds = milliseconds is null ? UsualSeconds : double.Parse(milliseconds, CultureInfo.InvariantCulture) / 1000;
            releases.Add((Time.realtimeSinceStartup + seconds, release));
        }

        private void Plug(int number)
        {
            if (pads.ContainsKey(number))
                return;
            SDL_VirtualJoystickDesc pad = default;
            // SDL tells by the size which version of the struct it gets.
            pad.version = (uint)sizeof(SDL_VirtualJoystickDesc);
            pad.type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD;
            pad.vendor_id = Vendor;
            pad.product_id = Product;
            pad.naxes = (ushort)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_COUNT;
            // Buttons count from 0, so the number of the last one plus 1 is how many there are.
            pad.nbuttons = (ushort)PadButton.Right + 1;
            var id = SDL_AttachVirtualJoystick(&pad);
            var handle = SDL_OpenJoystick(id);
            // If attaching fails, the id is 0 and opening fails too, so one check is enough. The
            // number then stays free, and presses on it do nothing.
            if (handle == null)
                Console.WriteLine($"No virtual pad: {SDL_GetError()}");
            else
                pads[number] = (id, (nint)handle);
        }

        /// <summary>
        /// A trigger that is let go returns to -1, the low end of its axis, and not to 0 as a stick
        /// does.
        /// </summary>
        private void Press(int pad, PadButton button, bool isDown)
        {
            // The triggers are axes.
            if (button > PadButton.Right)
                Push(pad, button == PadButton.LeftTrigger ? PadAxis.LeftTrigger : PadAxis.RightTrigger, isDown ? 1 : -1);
            else if (pads.TryGetValue(pad, out var found))
                SDL_SetJoystickVirtualButton((SDL_Joystick*)found.Handle, (int)button, isDown);
        }

        /// <summary>
        /// Takes -1 to 1, since more wouldn't fit into a short. LeftX 0.5 becomes 16383, and LeftY
        /// 1 becomes -32767.
        /// </summary>
        private void Push(int pad, PadAxis axis, float far)
        {
            // The hardware counts downwards.
            var value = axis is PadAxis.LeftY or PadAxis.RightY ? -far : far;
            if (pads.TryGetValue(pad, out var found))
                SDL_SetJoystickVirtualAxis((SDL_Joystick*)found.Handle, (int)axis, (short)(value * short.MaxValue));
        }

        private static void Click(bool isDown)
        {
            if (isDown)
                InputFeed.MouseDown(0);
            else
                InputFeed.MouseUp(0);
        }

        private static void Press(Key key, bool isDown)
        {
            if (isDown)
                InputFeed.KeyDown(key);
            else
                InputFeed.KeyUp(key);
        }
    }
}
