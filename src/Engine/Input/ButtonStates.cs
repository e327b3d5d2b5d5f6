namespace Zomvara.Engine;

/// <summary>
/// The states of several buttons: held, and pressed or released in this frame, with the times of both. A quick press can be both.
/// </summary>
internal sealed class ButtonStates(int count)
{
    private readonly bool[] held = new bool[count];
    private readonly bool[] down = new bool[count];
    private readonly bool[] up = new bool[count];
    private readonly double?[] downAt = new double?[count];
    private readonly double?[] upAt = new double?[count];
    private bool anyDown;
    private bool anyHeld;

    public bool AnyDown => anyDown && Input.IsListening;
    public bool AnyHeld => anyHeld && Input.IsListening;

    public bool Held(int i) => (uint)i < (uint)held.Length && held[i] && Input.IsListening;

    public bool Down(int i) => (uint)i < (uint)held.Length && down[i] && Input.IsListening;

    public bool Up(int i) => (uint)i < (uint)held.Length && up[i] && Input.IsListening;

    /// <summary>When the button first went down in this frame, or last went up, on the clock of the sound.</summary>
    public double TimeOf(int i, bool release) => Input.CountedTime(release ? upAt[i] : downAt[i]);

    /// <summary>The button already went down and up in this frame, before it goes down again at this time.</summary>
    public bool WasPressedBefore(int i, double? at) =>
        (uint)i < (uint)held.Length && down[i] && !held[i] && at - upAt[i] >= Input.BounceSeconds;

    /// <param name="at">When it happened, as <see cref="Time.realtimeSinceStartup"/>. Null: at the start of this frame.</param>
    public void Set(int i, bool on, double? at = null)
    {
        if ((uint)i >= (uint)held.Length || held[i] == on)
            return;
        held[i] = on;
        if (on)
        {
            if (!down[i])
                downAt[i] = at;
            down[i] = anyDown = true;
            Input.NotePress(at);
        }
        else
        {
            upAt[i] = at;
            up[i] = true;
        }
        anyHeld = Array.IndexOf(held, value: true) >= 0;
    }

    public void NewFrame()
    {
        Array.Clear(down);
        Array.Clear(up);
        anyDown = false;
    }

    /// <summary>Releases all buttons.</summary>
    public void ReleaseAll()
    {
        for (var i = 0; i < held.Length; i++)
            Set(i, on: false);
    }
}
