/*
 * Puts touch controls over the ward and shows the time of the current shift. Make builds the page
 * once and ties the buttons to actions of scnLevelSelect. An arrow acts at once when touched;
 * while the finger stays, heldDirection reports it, and HeldKeys turns that into repeated steps.
 * OnFrame only refreshes the clock.
 */
namespace Zomvara;

/// <summary>The buttons on touch screens: to the left, to the right, the other shift, and the clock between them.</summary>
public sealed class MobileUI : ZVBase
{
    private const float ButtonWidth = 44;
    private const float Edge = 6;
    private const float ClockWidth = 60;
    private const double DoubleTapTime = 0.2;
    private const float InstructionSeconds = 1;

    private scnLevelSelect scene = null!;
    private Text clock = null!;
    private Button shift = null!;
    private TouchButton left = null!;
    private TouchButton right = null!;
    private Text unlockInstructions = null!;
    /// <summary>
    /// Holds the moment of the last tap, not a span. Negative infinity makes the first tap
    /// infinitely late, so it can't count as the second of a pair.
    /// </summary>
    private double timeSinceLastTap = double.NegativeInfinity;

    /// <summary>A finger rests on one of the arrows; 0 without one, -1 for the left.</summary>
    public int heldDirection
    {
        get
        {
            // With a finger on each arrow, the left one wins. HeldKeys takes 0 as letting go and
            // resets its timers.
            if (left.isHeld)
                return -1;
            if (right.isHeld)
                return 1;
            return 0;
        }
    }

    public static MobileUI Make(Transform canvas, scnLevelSelect scene)
    {
        var page = MenuStage.Page(canvas, "MobileUI");
        // The fields are filled in the callback of AddComponent, since a component takes no
        // constructor arguments here. All of them are non-null by promise only, so a new field has
        // to be set here too.
        return page.gameObject.AddComponent<MobileUI>(ui =>
        {
            ui.scene = scene;
            ui.left = TouchButton.Make(page, "<", TextAnchor.LowerLeft, Edge, ButtonWidth, scene.LeftArrowAction);
            // The offset counts from the corner, so the right arrow needs a negative one to stay
            // on the page.
            ui.right = TouchButton.Make(page, ">", TextAnchor.LowerRight, -Edge, ButtonWidth, scene.RightArrowAction);
            ui.shift = UI.Button(page, ZVString.Get("levelSelect.changeShift"), scene.UpArrowAction);
            ui.shift.rectTransform.Put(TextAnchor.UpperCenter, 0, -22, 90, UI.ButtonHeight);
            var all = UI.Button(page, "*", ui.UnlockAllLevels);
            all.rectTransform.Put(TextAnchor.UpperRight, -Edge, -22, 20, UI.ButtonHeight);
            ui.unlockInstructions = MenuWords.Make(page, "UnlockInstructions", 40, 60, MenuStage.Width - 80, Theme.Ink);
            MenuWords.Set(ui.unlockInstructions, ZVString.Get("levelSelect.unlockAll"));
            ui.unlockInstructions.gameObject.SetActive(false);
            ui.clock = MenuWords.Make(page, "Clock", (MenuStage.Width - ClockWidth) / 2, 6, ClockWidth, Theme.Ink);
        });
    }

    public void ShowShiftButton(bool visible) => shift.gameObject.SetActive(visible);

    /// <summary>Two quick taps open every level. A single one says so.</summary>
    private void UnlockAllLevels()
    {
        // Compared before the new moment is stored; the other way round the difference would be 0
        // and each tap would count as a second one. Taps at 5.00 and 5.15 make a pair, taps at
        // 5.00 and 5.25 don't.
        var isSecond = Time.unscaledTime - timeSinceLastTap < DoubleTapTime;
        timeSinceLastTap = Time.unscaledTime;
        if (isSecond)
        {
            Persistence.UnlockAllLevels();
            scnBase.GoToLevelSelect();
            return;
        }
        unlockInstructions.gameObject.SetActive(true);
        Timer.Add(() => unlockInstructions.gameObject.SetActive(false), InstructionSeconds);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Set in each frame, so a change of shift shows without a call from the scene.
        clock.text = ShiftClock.TimeAt(DateTime.Now, scene.isNight);
    }

    /// <summary>Acts as soon as it is touched, and tells whether it is still held.</summary>
    private sealed class TouchButton : Component, IPointerDown, IPointerUp
    {
        public bool isHeld;
        private Action act = null!;

        public static TouchButton Make(Transform page, string sign, TextAnchor corner, float x, float width, Action act)
        {
            var frame = Image.Make(page, sign, Theme.Frame("button_normal"), ImageType.Sliced);
            frame.rectTransform.Put(corner, x, Edge, width, UI.ButtonHeight);
            MenuWords.Set(MenuWords.Make(frame.transform, "Sign", 0, 6, width, Theme.Ink), sign);
            return frame.gameObject.AddComponent<TouchButton>(b => b.act = act);
        }

        public void OnPointerDown(PointerEvent e)
        {
            // Set before act runs, so code called by act already sees the arrow as held.
            isHeld = true;
            act();
        }

        public void OnPointerUp(PointerEvent e) => isHeld = false;
    }
}
