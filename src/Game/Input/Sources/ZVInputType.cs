namespace Zomvara;

/// <summary>
/// One kind of device for one player. The scheme index picks its half of what players share: 0 the right-hand side, 1 the left-hand one.
/// </summary>
public abstract class ZVInputType(int schemeIndex)
{
    public int schemeIndex = schemeIndex;

    public abstract bool Main(ZVButtonState state);
    public abstract bool Restart();
    public abstract bool Skip();
    public abstract bool Cancel(ZVButtonState state);
    public abstract bool Quit();
    public abstract bool Left(ZVButtonState state);
    public abstract bool Right(ZVButtonState state);
    public abstract bool Up(ZVButtonState state);
    public abstract bool Down(ZVButtonState state);
    public abstract bool FinerControl(ZVButtonState state);
    public abstract bool FaceLeft(ZVButtonState state);
    public abstract bool FaceUp(ZVButtonState state);
    public abstract bool Select(ZVButtonState state);

    /// <summary>Once a frame, before anything is asked.</summary>
    public virtual void Update() { }

    public virtual void SwapSchemeIndex() => schemeIndex = 1 - schemeIndex;

    /// <summary>Skip, Restart and Quit only know whether they went down.</summary>
    public bool Get(ZVInputAction action, ZVButtonState state) =>
        action switch
        {
            ZVInputAction.Main => Main(state),
            ZVInputAction.Cancel => Cancel(state),
            ZVInputAction.Left => Left(state),
            ZVInputAction.Right => Right(state),
            ZVInputAction.Up => Up(state),
            ZVInputAction.Down => Down(state),
            ZVInputAction.Skip => Skip(),
            ZVInputAction.Restart => Restart(),
            ZVInputAction.Quit => Quit(),
            ZVInputAction.FinerControl => FinerControl(state),
            ZVInputAction.FaceLeft => FaceLeft(state),
            ZVInputAction.FaceUp => FaceUp(state),
            ZVInputAction.Select => Select(state),
            _ => false,
        };
}
