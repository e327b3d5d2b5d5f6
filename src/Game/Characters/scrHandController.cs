namespace Zomvara;

/// <summary>The hands of one room, or those above all rooms.</summary>
public partial class scrHandController : ZVBase
{
    /// <summary>The hand of that computer player presses.</summary>
    public virtual void cpuHandPress(Character cpuRowOwner) { }

    public virtual void cpuHandRelease(Character cpuRowOwner) { }
}
