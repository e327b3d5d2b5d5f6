/*
 * Answers what one player does on a pad by passing the questions to the PadPlayer of schemeIndex.
 * Buttons go through Is and stick values through Axis, while MainKeys and TimeOf ask the player
 * directly. Two flags of ZVInput.context decide which pad action Main and Cancel stand for, so
 * their buttons can change when the context does. Without a player, the answers are false, 0 or
 * the present time of the sound.
 */
namespace Zomvara;

/// <summary>The pads of one player, or the player's half of a shared pad.</summary>
public sealed class ZVInputType_Joystick(int schemeIndex) : ZVInputType(schemeIndex)
{
    /// <summary>Null after an error of the pads, which switches them off for good.</summary>
    public PadPlayer? player => ZVStartup.InputManagerUsable ? PadPlayers.Get(schemeIndex) : null;

    public bool gameplay => ZVInput.context.padPresses;
    public bool gameplayCancel => ZVInput.context.padPauses;

    public float LeftAxis => -Axis(PadAction.left);
    public float RightAxis => Axis(PadAction.right);
    public float UpAxis => Axis(PadAction.up);
    public float DownAxis => -Axis(PadAction.down);

    private PadAction main => gameplay ? PadAction.gameplayInput : PadAction.menuSelect;

    public override bool Main(ZVButtonState state) => Is(main, state);

    /// <summary>
    /// Each bit number is the value of a PadButton. TimeOf casts the number back, so bit 3 has to
    /// stand for (PadButton)3.
    /// </summary>
    public override uint MainKeys(ZVButtonState state) => player?.Buttons(main, state) ?? 0;

    public override double TimeOf(int key, bool release) => player?.TimeOf((PadButton)key, release) ?? Audio.Time;

    public override bool Cancel(ZVButtonState state) => Is(gameplayCancel ? PadAction.gameplayCancel : PadAction.menuCancel, state);

    public override bool Left(ZVButtonState state) => Is(PadAction.left, state);

    public override bool Right(ZVButtonState state) => Is(PadAction.right, state);

    public override bool Up(ZVButtonState state) => Is(PadAction.up, state);

    public override bool Down(ZVButtonState state) => Is(PadAction.down, state);

    public override bool FinerControl(ZVButtonState state) => Is(PadAction.finerControl, state);

    public override bool FaceLeft(ZVButtonState state) => Is(PadAction.faceLeft, state);

    public override bool FaceUp(ZVButtonState state) => Is(PadAction.faceUp, state);

    public override bool Skip() => false;

    public override bool Restart() => false;

    public override bool Quit() => false;

    public override bool Select(ZVButtonState state) => false;

    /// <summary>
    /// Comparing with true turns a missing player into false, even for IsUp.
    /// </summary>
    private bool Is(PadAction action, ZVButtonState state) => player?.Is(action, state) == true;

    private float Axis(PadAction action) => player?.Axis(action) ?? 0;
}
