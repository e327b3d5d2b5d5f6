namespace Zomvara;

/// <summary>Runs when a press on its row (-1: any row) is judged as it waits for.</summary>
public sealed class scrExecuteOnHit : ZVExecuteOn
{
    public delegate void OnHitActionWithRow(int rowID);
    public delegate void OnHitActionWithBeat(Beat beat);

    public OnHitActionWithRow? hitActionWithRow;
    public OnHitActionWithBeat? hitActionWithBeat;
    public HitType hitType;
    public bool isActive = true;
    public bool persistent;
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

    /// <summary>A beat was judged: runs all whose row and type fit, and drops those that have done their work.</summary>
    public static void RunMatching(Beat beat, Predicate<HitType> matches)
    {
        var row = beat.rowID;
        // Callbacks may add actions: these wait for the next judgement.
        var count = executes.Count;
        for (var i = 0; i < count && i < executes.Count; i++)
        {
            if (executes[i] is not scrExecuteOnHit { isActive: true, removed: false } e || e.rowID != -1 && e.rowID != row)
                continue;
            var runs = matches(e.hitType);
            if (runs)
                e.Execute(beat);
            if (runs && !e.persistent || e.autodelete)
                e.Remove();
        }
    }

    /// <summary>Without the flag, those that may not be replaced stay.</summary>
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
        foreach (var e in executes)
            if (e is scrExecuteOnHit { overwritable: true } other && other != this && other.hitType == type && other.rowID == row)
                other.Remove();
        return this;
    }
}
