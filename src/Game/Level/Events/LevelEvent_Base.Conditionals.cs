namespace ZVLevelEditor;

/// <summary>Which conditions hang on an event.</summary>
public partial class LevelEvent_Base
{
    public bool HasAnyConditionals => ownConditionals is { Count: > 0 } || ownGlobalConditionals is { Count: > 0 };
    public bool HasPositiveConditionals => conditionals.Exists(id => id >= 0) || globalConditionals.Exists(id => !id.StartsWith('~'));
    public bool HasNegativeConditionals => conditionals.Exists(id => id < 0) || globalConditionals.Exists(id => id.StartsWith('~'));

    /// <summary>Null: not attached; else whether it is attached negated.</summary>
    public bool? HasConditional(int id) =>
        conditionals.Contains(id) ? false
        : conditionals.Contains(~id) ? true
        : null;

    /// <summary>Null: not attached; else whether it is attached negated.</summary>
    public bool? HasGlobalConditional(string gid) =>
        globalConditionals.Contains(gid) ? false
        : globalConditionals.Contains("~" + gid) ? true
        : null;

    /// <param name="state">Whether to attach it negated; null takes it off.</param>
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

    /// <summary>Every condition attached to the event: the global ones, then the level's own.</summary>
    public List<ConditionalID> GetAllConditionals() =>
        !HasAnyConditionals
            ? []
            : [.. globalConditionals.Select(gid => new ConditionalID(gid)), .. conditionals.Select(id => new ConditionalID(id))];
}
