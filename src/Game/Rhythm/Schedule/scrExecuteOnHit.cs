/*
 * Holds actions that wait for the result of a press. The Add methods put one of three kinds of
 * callback into a new entry, and Setup fills in the rest and marks the entries that it replaces.
 * RunMatching then goes through the shared list for a beat, runs what fits and marks what is used
 * up.
 */
namespace Zomvara;

/// <summary>Runs when a press on a row has a certain result. -1 stands for all rows.</summary>
public sealed class scrExecuteOnHit : ZVExecuteOn
{
    public delegate void OnHitActionWithRow(int rowID);
    public delegate void OnHitActionWithBeat(Beat beat);

    public OnHitActionWithRow? hitActionWithRow;
    public OnHitActionWithBeat? hitActionWithBeat;
    public HitType hitType;
    public bool isActive = true;
    public bool persistent;
    /// <summary>
    /// Removes the entry after the next press on its row, even if the result was a different one.
    /// </summary>
    public bool autodelete;
    public int rowID = -1;
    public bool overwritable;

    public static scrExecuteOnHit Add(
        Action hitAction,
        HitType hitType,
        bool persistent,
        bool autoDelete = false,
        int rowID = -1,
        bool overwrite = true
    ) => new scrExecuteOnHit { action = hitAction }.Setup(hitType, persistent, autoDelete, rowID, overwrite);

    public static scrExecuteOnHit AddWithRow(
        OnHitActionWithRow hitAction,
        HitType hitType,
        bool persistent,
        bool autoDelete = false,
        int rowID = -1,
        bool overwrite = true
    ) => new scrExecuteOnHit { hitActionWithRow = hitAction }.Setup(hitType, persistent, autoDelete, rowID, overwrite);

    public static scrExecuteOnHit AddWithBeat(
        OnHitActionWithBeat hitAction,
        HitType hitType,
        bool persistent,
        bool autoDelete = false,
        int rowID = -1,
        bool overwrite = true
    ) => new scrExecuteOnHit { hitActionWithBeat = hitAction }.Setup(hitType, persistent, autoDelete, rowID, overwrite);

    /// <summary>
    /// Protects the entry from later ones and from a Clear without the flag. What it replaced when
    /// it was added stays removed.
    /// </summary>
    public scrExecuteOnHit MakeUnoverridable()
    {
        overwritable = false;
        return this;
    }

    public void Execute(Beat beat)
    {
        if (removed || !enabled)
            return;
        if (hitActionWithRow is not null)
            hitActionWithRow(beat.rowID);
        else if (hitActionWithBeat is not null)
            hitActionWithBeat(beat);
        else
            action?.Invoke();
    }

    /// <summary>Runs the actions that wait for this result on this row, and removes those that should run only once.</summary>
    public static void RunMatching(Beat beat, Predicate<HitType> matches)
    {
        var row = beat.rowID;
        // An action can add others. They wait for the next press.
        var count = executes.Count;
        // The list is counted again in each round, because an action can clear entries at once and
        // make it shorter.
        for (var i = 0; i < count && i < executes.Count; i++)
        {
            if (executes[i] is not scrExecuteOnHit { isActive: true, removed: false } e || e.rowID != -1 && e.rowID != row)
                continue;
            var runs = matches(e.hitType);
            if (runs)
                e.Execute(beat);
            // An entry for Hit that is not persistent outlasts a miss and goes after its first
            // hit; with autodelete, the miss removes it as well.
            if (runs && !e.persistent || e.autodelete)
                e.Remove();
        }
    }

    /// <summary>Removes all actions of this kind. Without the flag, those that were marked as permanent stay.</summary>
    public static void Clear(bool clearUnoverwritables = true) =>
        executes.RemoveAll(e => e is scrExecuteOnHit hit && (clearUnoverwritables || hit.overwritable));

    private scrExecuteOnHit Setup(HitType type, bool stays, bool autoDelete, int row, bool overwrite)
    {
        hitType = type;
        persistent = stays;
        autodelete = autoDelete;
        rowID = row;
        overwritable = overwrite;
        if (!overwrite)
            return this;
        // The constructor has already put this entry into the list, so it must leave itself out.
        // Remove only marks, which keeps the loop valid. The row must be equal: an entry for -1
        // does not replace one for row 2.
        foreach (var e in executes)
            if (e is scrExecuteOnHit { overwritable: true } other && other != this && other.hitType == type && other.rowID == row)
                other.Remove();
        return this;
    }
}
