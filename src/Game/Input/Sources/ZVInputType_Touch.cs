/*
 * Turns fingers on the screen into presses of Main, while the other actions are false. Main tries
 * the space key first. Then it asks TouchOf for the phase of the player's touch when a press
 * begins or ends, and IsTouchPressed while it lasts. With two players in a level, both go by
 * leftFinger and rightFinger of scnGame, which tell whose finger is whose.
 */
namespace Zomvara;

/// <summary>Fingers on the screen of a phone. With two players, each has one half of the screen.</summary>
public sealed class ZVInputType_Touch(int schemeIndex) : ZVInputType(schemeIndex)
{
    /// <summary>The half of the screen that belongs to this player: 0 is the left one, 1 the right one.</summary>
    private int playerIndex => 1 - schemeIndex;

    public bool blocked => ZVInput.touchBlocked || scnGame.instance.Exists() && scnGame.instance.paused;

    public override bool Main(ZVButtonState state)
    {
        // This stands before the test of blocked, so on a phone the space key presses even while
        // touch is blocked.
        if (scnBase.isMobile && ZVInput.CheckForStateInKey(Key.Space, state))
            return true;
        // A block gives false for every state, so IsUp is false then too.
        if (blocked || scnBase.instance is not scnGame)
            return false;
        return state switch
        {
            ZVButtonState.WentDown => GetTouchForPhase(playerIndex, TouchPhase.Began),
            ZVButtonState.WentUp => GetTouchForPhase(playerIndex, TouchPhase.Ended),
            ZVButtonState.IsDown => IsTouchPressed(playerIndex),
            _ => !IsTouchPressed(playerIndex),
        };
    }

    /// <summary>
    /// The number of the key isn't needed, because the inherited MainKeys sets no bit but bit 0.
    /// </summary>
    public override double TimeOf(int key, bool release)
    {
        if (ZVInput.CheckForStateInKey(Key.Space, release ? ZVButtonState.WentUp : ZVButtonState.WentDown))
            return Engine.Input.TimeOfKey(Key.Space, release);
        return TouchOf(playerIndex)?.time ?? Audio.Time;
    }

    /// <summary>
    /// Without a touch the phase is null, which equals no TouchPhase, so the answer is false.
    /// </summary>
    public bool GetTouchForPhase(int playerIndex, TouchPhase phase) => !blocked && TouchOf(playerIndex)?.phase == phase;

    public bool IsTouchPressed(int playerIndex)
    {
        // Without a level nobody assigns fingers to sides, so any touch counts for either index.
        if (!scnGame.instance.Exists())
            return Engine.Input.touches.Count > 0;
        var left = scnGame.instance.leftFinger != FingerSides.None;
        var right = scnGame.instance.rightFinger != FingerSides.None;
        // A single player may use both halves.
        if (!GC.twoPlayerMode)
            return left || right;
        return playerIndex == 0 ? left : right;
    }

    public bool GetTouchDown(int playerIndex) => GetTouchForPhase(playerIndex, TouchPhase.Began);

    public bool GetTouchUp(int playerIndex) => GetTouchForPhase(playerIndex, TouchPhase.Ended);

    public bool GetTouch(int playerIndex) => !blocked && IsTouchPressed(playerIndex);

    private static Touch? TouchOf(int playerIndex)
    {
        var touches = Engine.Input.touches;
        // Here the sides don't matter: the first touch in the list answers for both indexes.
        if (!scnGame.instance.Exists() || !GC.twoPlayerMode)
            return touches.Count > 0 ? touches[0] : null;
        var finger = playerIndex == 0 ? scnGame.instance.leftFinger : scnGame.instance.rightFinger;
        // The place in the list doesn't tell the side, so the touch is found by its id. A finger
        // that is no longer listed gives null.
        for (var i = 0; i < touches.Count; i++)
            if (touches[i].fingerId == finger)
                return touches[i];
        return null;
    }

    public override bool Cancel(ZVButtonState state) => false;

    public override bool Left(ZVButtonState state) => false;

    public override bool Right(ZVButtonState state) => false;

    public override bool Up(ZVButtonState state) => false;

    public override bool Down(ZVButtonState state) => false;

    public override bool FinerControl(ZVButtonState state) => false;

    public override bool FaceLeft(ZVButtonState state) => false;

    public override bool FaceUp(ZVButtonState state) => false;

    public override bool Select(ZVButtonState state) => false;

    public override bool Skip() => false;

    public override bool Restart() => false;

    public override bool Quit() => false;
}
