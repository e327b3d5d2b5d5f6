namespace ZVLevelEditor;

// The conditions of an event.
public partial class LevelEvent_Base
{
    public bool HasAnyConditionals => conditions is { Any: true };
    public bool HasPositiveConditionals => conditionals.Exists(id => id >= 0) || globalConditionals.Exists(id => !id.StartsWith('~'));
    public bool HasNegativeConditionals => conditionals.Exists(id => id < 0) || globalConditionals.Exists(id => id.StartsWith('~'));

    /// <summary>Whether the event has this condition in its negated form. Null when it doesn't have it at all.</summary>
    public bool? HasConditional(int id)
    {
        if (conditionals.Contains(id))
            return false;
        return conditionals.Contains(~id) ? true : null;
    }

    /// <summary>Whether the event has this condition in its negated form. Null when it doesn't have it at all.</summary>
    public bool? HasGlobalConditional(string gid)
    {
        if (globalConditionals.Contains(gid))
            return false;
        return globalConditionals.Contains("~" + gid) ? true : null;
    }

    /// <param name="state">Whether the event gets the condition in its negated form; null removes it.</param>
    public void SetConditional(int id, string? gid, bool? state)
    {
        if (string.IsNullOrEmpty(gid))
        {
            conditionals.RemoveAll(other => other == id || other == ~id);
            if (state is { } negated)
                conditionals.Add(negated ? ~id : id);
            return;
        }
        if (!Conditionals.usedGlobalConditionals.Contains(gid))
            return;
        globalConditionals.RemoveAll(other => other == gid || other == "~" + gid);
        if (state is { } negatedGlobal)
            globalConditionals.Add(negatedGlobal ? "~" + gid : gid);
    }

    /// <summary>All conditions of the event: first those that every level has, then the level's own.</summary>
    public List<ConditionalID> GetAllConditionals() => conditions?.All ?? [];
}
