namespace Zomvara;

/// <summary>A device as one player uses it. Two players can share a device: scheme 0 is its right half, scheme 1 its left half.</summary>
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

    /// <summary>The keys for Main that are in this state, one bit each. A source with a single one needs no more than this.</summary>
    public virtual uint MainKeys(ZVButtonState state) => Main(state) ? 1u : 0;

    /// <summary>When one of these keys, given by the number of its bit, went down in this frame (or up), on the clock of the sound.</summary>
    public abstract double TimeOf(int key, bool release);

    /// <summary>Runs in each frame, before anything is asked.</summary>
    public virtual void Update() { }

    public virtual void SwapSchemeIndex() => schemeIndex = 1 - schemeIndex;

    /// <summary>For Skip, Restart and Quit the state is ignored: they only tell whether they went down.</summary>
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
