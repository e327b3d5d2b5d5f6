namespace Zomvara;

/// <summary>Who sets the pace of a dialogue.</summary>
public enum ZVInkType
{
    /// <summary>Lines go on by themselves.</summary>
    Passive,

    /// <summary>Typed like a passive dialogue, but each line waits for a press.</summary>
    Accelerable,

    /// <summary>A press speeds up the typing, and each line waits for one.</summary>
    Active,
}
