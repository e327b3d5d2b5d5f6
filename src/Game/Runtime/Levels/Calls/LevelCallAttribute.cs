namespace Zomvara;

/// <summary>
/// Level files may call this method, change this field, or set this property by calling "set_" and its name. Level files come from
/// strangers: whatever lacks the mark does not exist for them.
/// </summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class LevelCallAttribute : Attribute;
