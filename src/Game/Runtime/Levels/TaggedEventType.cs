namespace Zomvara;

/// <summary>Which events of a tag run. Events that play sounds are run separately, because they start a moment earlier.</summary>
public enum TaggedEventType
{
    All,
    OnlySound,
    OnlyNonSound,
}
