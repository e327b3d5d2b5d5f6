namespace Zomvara.Engine;

/// <summary>Which of a row of buttons are held, and which went down or up in this frame (both, when it was quick).</summary>
internal sealed class ButtonStates(int count)
{
    private readonly bool[] held = new bool[count];
    private readonly bool[] down = new bool[count];
    private readonly bool[] up = new bool[count];
    private bool anyDown;
    private bool anyHeld;

    public bool AnyDown => anyDown && Input.IsHeard;
    public bool AnyHeld => anyHeld && Input.IsHeard;

    public bool Held(int i) => (uint)i < (uint)held.Length && held[i] && Input.IsHeard;

    public bool Down(int i) => (uint)i < (uint)held.Length && down[i] && Input.IsHeard;

    public bool Up(int i) => (uint)i < (uint)held.Length && up[i] && Input.IsHeard;

    public void Set(int i, bool on)
    {
        if ((uint)i >= (uint)held.Length || held[i] == on)
            return;
        held[i] = on;
        if (on)
            down[i] = anyDown = true;
        else
            up[i] = true;
        anyHeld = Array.IndexOf(held, value: true) >= 0;
    }

    public void NewFrame()
    {
        Array.Clear(down);
        Array.Clear(up);
        anyDown = false;
    }

    /// <summary>Whatever is held counts as let go.</summary>
    public void ReleaseAll()
    {
        for (var i = 0; i < held.Length; i++)
            Set(i, on: false);
    }
}
