namespace Zomvara.Engine;

/// <summary>Which of a row of buttons are held, and which went down or up in this frame (both, when it was quick).</summary>
internal sealed class ButtonStates(int count)
{
    private readonly bool[] held = new bool[count], down = new bool[count], up = new bool[count];

    public bool AnyDown { get; private set; }
    public bool AnyHeld { get; private set; }

    public bool Held(int i) => (uint)i < (uint)held.Length && held[i];
    public bool Down(int i) => (uint)i < (uint)held.Length && down[i];
    public bool Up(int i) => (uint)i < (uint)held.Length && up[i];

    public void Set(int i, bool on)
    {
        if ((uint)i >= (uint)held.Length || held[i] == on) return;
        held[i] = on;
        if (on) down[i] = AnyDown = true;
        else up[i] = true;
        AnyHeld = Array.IndexOf(held, true) >= 0;
    }

    public void NewFrame()
    {
        Array.Clear(down);
        Array.Clear(up);
        AnyDown = false;
    }

    /// <summary>The window lost the keyboard: whatever is held counts as let go.</summary>
    public void ReleaseAll()
    {
        for (var i = 0; i < held.Length; i++) Set(i, false);
    }
}
