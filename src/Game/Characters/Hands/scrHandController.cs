namespace Zomvara;

/// <summary>The hands of one room, or those above all rooms.</summary>
public partial class scrHandController : ZVBase
{
    /// <summary>The level wants to see hands.</summary>
    public bool shouldShow;

    /// <summary>They came in last, and did not leave.</summary>
    public bool WasShown { get; private set; }

    /// <summary>They are on their way in.</summary>
    public virtual bool IsSliding => false;

    public virtual void Show(bool show, bool animate) => WasShown = show;

    /// <summary>The hand of that computer player presses.</summary>
    public virtual void cpuHandPress(Character cpuRowOwner) { }

    public virtual void cpuHandRelease(Character cpuRowOwner) { }
}
