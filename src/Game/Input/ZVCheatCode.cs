/*
 * Checks once at the end of each frame whether the player has taken the next step of a fixed
 * series, and tells the current scene when the last one is done. CheatCode holds the progress as
 * an index into its keys or actions. OnStart must have built the series before the first
 * OnFrameEnd.
 */
namespace Zomvara;

/// <summary>Waits for a secret series of steps to the left and right. Several scenes then let dogs sing.</summary>
public sealed class ZVCheatCode : ZVBase
{
    private const ZVInputAction L = ZVInputAction.Left;
    private const ZVInputAction R = ZVInputAction.Right;

    private CheatCode levelLounge = null!;

    /// <summary>Compares the player's presses with a secret series. After a wrong press the player has to start again.</summary>
    public sealed class CheatCode
    {
        private readonly Key[] keys = [];
        private readonly ZVInputAction[] actions = [];
        /// <summary>
        /// Selects both what counts as a press at all and what the step is compared with: the
        /// keyboard for keys, the buttons of pads for actions.
        /// </summary>
        private readonly bool usingKeys;

        public CheatCode(Key[] keyCodes)
        {
            keys = keyCodes;
            usingKeys = true;
        }

        public CheatCode(ZVInputAction[] actions) => this.actions = actions;

        public int currentIndex { get; private set; }
        /// <summary>
        /// A series needs at least one step, because CheckCheatCode reads the entry at index 0 on
        /// the first press.
        /// </summary>
        public int length => actions.Length > 0 ? actions.Length : keys.Length;
        public bool completed => currentIndex == length;

        /// <summary>Runs in each frame. True in the frame in which the series is complete.</summary>
        public bool CheckCheatCode()
        {
            // After 16 of 16 steps the index is 16, which is past the end, so it has to go back to
            // 0 before the next step is read.
            if (completed)
                currentIndex = 0;
            var anyPress = usingKeys ? Engine.Input.anyKeyDown : PadPlayers.AnyButtonDown;
            // Frames without a press keep the progress, so there is no time limit between steps.
            if (!anyPress)
                return false;
            var isRight = usingKeys ? Engine.Input.GetKeyDown(keys[currentIndex]) : ActionPressed(actions[currentIndex]);
            // A wrong press isn't tried as a first step. After left, left, a third left sets the
            // index to 0, and the series begins with the press after it.
            currentIndex = isRight ? currentIndex + 1 : 0;
            return completed;
        }

        private static bool ActionPressed(ZVInputAction action)
        {
            // Apart from anyPlayerPress, these flags are rewritten by ZVInput.TellMenus, so a
            // press that a menu has taken reads as false here and ends the progress.
            switch (action)
            {
                case ZVInputAction.Main:
                    return ZVInput.anyPlayerPress;
                case ZVInputAction.Cancel:
                    return ZVInput.cancelPress;
                case ZVInputAction.Left:
                    return ZVInput.leftPress;
                case ZVInputAction.Right:
                    return ZVInput.rightPress;
                case ZVInputAction.Up:
                    return ZVInput.upPress;
                case ZVInputAction.Down:
                    return ZVInput.downPress;
                case ZVInputAction.Skip:
                    return ZVInput.skipPressed;
                case ZVInputAction.Restart:
                    return ZVInput.restartPressed;
                case ZVInputAction.Quit:
                    return ZVInput.quitPressed;
                default:
                    Log.Info($"Cheatcode action not found: {action}");
                    return false;
            }
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        levelLounge = new CheatCode([L, L, R, R, L, R, L, R, L, L, L, R, R, R, L, R]);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (levelLounge.CheckCheatCode())
            scnCurrent.OnDogCheat();
    }
}
