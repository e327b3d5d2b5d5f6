/*
 * Feeds a headless game random input whose presses overlap. A caller repeats Act, which sends one
 * kind of input and then lets some frames pass, and calls Rest at the end so that nothing stays
 * down. A press goes to InputFeed at once, while its release waits in a list with the number of
 * the frame in which it is due. Frames is where time passes: it counts on, runs the releases that
 * are due and draws the game, also in the middle of a longer gesture.
 */
using System.Numerics;

namespace Zomvara.Bench;

/// <summary>
/// Presses keys, the mouse and two pads at random and at the same time. Pads come and go, and the window changes its size and loses the focus.
/// </summary>
public sealed class AllDevices(Headless game, Random random)
{
    private const double FrameSeconds = 1 / 30.0;

    /// <summary>Most inputs follow each other at once. After some, the player waits and looks.</summary>
    private const int InputsBetweenPauses = 25;
    private const int MaxFramesOfPause = 150;
    private const int MaxFramesHeld = 8;
    private const int InputsBetweenWindowChanges = 300;
    private const int InputsBetweenPads = 200;

    private static readonly Key[] usualKeys =
    [
        Key.Space,
        Key.Return,
        Key.Escape,
        Key.Up,
        Key.Down,
        Key.Left,
        Key.Right,
        Key.Tab,
        Key.Backspace,
        Key.Delete,
    ];
    /// <summary>
    /// Enum.GetValues sorts by value, so the range leaves out the key with the lowest one.
    /// </summary>
    private static readonly Key[] allKeys = Enum.GetValues<Key>()[1..];
    private static readonly Key[] modifiers = [Key.LeftControl, Key.LeftShift, Key.LeftAlt];
    private static readonly PadButton[] buttons = Enum.GetValues<PadButton>();
    private static readonly PadAxis[] axes = Enum.GetValues<PadAxis>();
    private static readonly string[] texts = ["a", "0", "-", "é", "夜", "<b>", "{0}", "/", "..", " "];
    /// <summary>
    /// 1000 by 562 is the one size that isn't exactly 16:9, because its height would be 562.5.
    /// </summary>
    private static readonly (int Width, int Height)[] sizes = [(704, 396), (352, 198), (1280, 720), (1000, 562), (2560, 1440)];

    /// <summary>
    /// Null is an empty slot. Both start empty, so pad input does nothing until Plug fills one.
    /// </summary>
    private readonly Pad?[] pads = new Pad?[2];
    private readonly List<(int Frame, Action Release)> held = [];
    private int frame;

    /// <summary>Files are read in no time, or take many frames, in which the player goes on.</summary>
    private readonly bool readsAtOnce = random.Next(2) == 0;

    /// <summary>One input, and the frames until the next one.</summary>
    public void Act()
    {
        if (random.Next(InputsBetweenWindowChanges) == 0)
            ChangeWindow();
        if (random.Next(InputsBetweenPads) == 0)
            Plug(random.Next(pads.Length));
        switch (random.Next(10))
        {
            case < 5:
                PressKey();
                break;
            case < 8:
                UseMouse();
                break;
            default:
                UsePad(pads[random.Next(pads.Length)]);
                break;
        }
        // One time in 25 the pause is 0 to 149 frames, just under five seconds at most. Otherwise
        // it is 0 to 3, and with 0 the next input can reach the game in the same frame.
        Frames(random.Next(InputsBetweenPauses) == 0 ? random.Next(MaxFramesOfPause) : random.Next(4));
    }

    /// <summary>Lets go of everything.</summary>
    public void Rest()
    {
        held.ForEach(static h => h.Release());
        held.Clear();
        game.Focus(true);
        Frames(2);
    }

    /// <summary>
    /// A release that is due at the new count runs before the game draws. A key pressed at count 10
    /// and due at 11 thus goes down and up before the same frame, and one due at 18 stays down for
    /// seven.
    /// </summary>
    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            frame++;
            foreach (var (_, release) in held.FindAll(h => h.Frame <= frame))
                release();
            held.RemoveAll(h => h.Frame <= frame);
            game.Frame(FrameSeconds, readsAtOnce);
        }
    }

    private void Hold(Action release) => held.Add((frame + 1 + random.Next(MaxFramesHeld), release));

    private void PressKey()
    {
        if (random.Next(12) == 0)
            Down(modifiers[random.Next(modifiers.Length)]);
        if (random.Next(12) == 0)
            InputFeed.Text(texts[random.Next(texts.Length)]);
        var key = random.Next(4) > 0 ? usualKeys[random.Next(usualKeys.Length)] : allKeys[random.Next(allKeys.Length)];
        Down(key);
        if (random.Next(4) > 0)
            return;
        // The same key twice, as fast as a hand can.
        InputFeed.KeyUp(key);
        // The release from the first Down is still waiting, so it can fall into this gap or end
        // the second press early.
        Frames(1 + random.Next(3));
        Down(key);

        void Down(Key pressed)
        {
            InputFeed.KeyDown(pressed);
            Hold(() => InputFeed.KeyUp(pressed));
        }
    }

    private void UseMouse()
    {
        InputFeed.MouseMove(AnyPlace());
        // 0 only moves, 1 turns the wheel, 2 drags, 3 and 4 click twice, and 5 to 7 press once.
        var kind = random.Next(8);
        if (kind == 0)
            return;
        if (kind == 1)
        {
            InputFeed.Wheel(new Vector2(0, random.Next(2) * 2 - 1));
            return;
        }
        Frames(1);
        var button = random.Next(8) == 0 ? 1 : 0;
        InputFeed.MouseDown(button);
        if (kind == 2)
        {
            for (var moves = 1 + random.Next(4); moves > 0; moves--)
            {
                Frames(1);
                InputFeed.MouseMove(AnyPlace());
            }
        }
        else if (kind < 5)
        {
            Frames(1);
            InputFeed.MouseUp(button);
            Frames(1 + random.Next(3));
            InputFeed.MouseDown(button);
        }
        Hold(() => InputFeed.MouseUp(button));
    }

    /// <summary>Anywhere on the screen, but more often on something that can be clicked.</summary>
    private Vector2 AnyPlace()
    {
        var anywhere = new Vector2(random.Next(Screen.width), random.Next(Screen.height));
        var targets = random.Next(3) > 0 ? GameObject.FindComponents<IPointerClick>() : [];
        if (targets.Count == 0 || ((Component)targets[random.Next(targets.Count)]).transform is not RectTransform target)
            return anywhere;
        var place = target.LocalToScreen(target.rect.center);
        // What slides out of the picture can't be clicked any more.
        return new Rect(0, 0, Screen.width, Screen.height).Contains(place) ? place : anywhere;
    }

    private void UsePad(Pad? pad)
    {
        if (pad is null)
            return;
        if (random.Next(4) == 0)
        {
            var axis = axes[random.Next(axes.Length)];
            InputFeed.MoveAxis(pad, axis, random.Next(3) - 1);
            // The action keeps the pad and not its slot, so the release goes to the same pad even
            // if Plug has emptied or refilled the slot.
            Hold(() => InputFeed.MoveAxis(pad, axis, 0));
            return;
        }
        var button = buttons[random.Next(buttons.Length)];
        InputFeed.PadDown(pad, button);
        Hold(() => InputFeed.PadUp(pad, button));
    }

    /// <summary>
    /// A filled slot becomes empty, and an empty one gets a pad of a random family.
    /// </summary>
    private void Plug(int slot)
    {
        // Its buttons may be down.
        if (pads[slot] is { } plugged)
            InputFeed.DisconnectPad(plugged);
        var families = Enum.GetValues<PadFamily>();
        pads[slot] = pads[slot] is null ? InputFeed.ConnectPad("Pad", family: families[random.Next(families.Length)]) : null;
    }

    private void ChangeWindow()
    {
        if (random.Next(2) == 0)
        {
            var (width, height) = sizes[random.Next(sizes.Length)];
            Headless.Resize(width, height);
            return;
        }
        game.Focus(false);
        // Releases that fall due run here too, so a key can go up while the window is without
        // focus.
        Frames(random.Next(60));
        game.Focus(true);
    }
}
