using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetRowXs
{
    public override void RunPrebar()
    {
        if (string.IsNullOrEmpty(tag)) ForRows(SetPattern);
    }

    public override void Run() => ForRows(r => RunOnBeat(() =>
    {
        if (!string.IsNullOrEmpty(tag)) SetPattern(r);
        r.SetSyncopationAesthetic(syncoBeat);
        r.SetBeatSkipsAesthetic(Row.ShowBeatsFromString(pattern ?? ""));
    }));

    private void ForRows(Action<Row> action)
    {
        foreach (var r in game.rows)
            if (game.currentLevel.RowGetsBeat(row, r.id, tag)) action(r);
    }

    private void SetPattern(Row r)
    {
        r.SetSyncopationCueStyle(syncoStyle);
        r.SetSyncopation(syncoBeat, syncoSwing);
        r.SetBeatSkips(Row.ShowBeatsFromString(pattern ?? ""));
    }
}
