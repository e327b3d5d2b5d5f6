namespace Zomvara;

/// <summary>Which events of a tag run: the sounds have a pass of their own.</summary>
public enum TaggedEventType
{
    All,
    OnlySound,
    OnlyNonSound,
}
