using System.Numerics;

namespace Zomvara;

/// <summary>Says beside a row how each press on it was: early, late or perfect. Each row has a text of its own.</summary>
public sealed class MarginFeedback : ZVClass
{
    private scrExecuteOnHit? early;
    private scrExecuteOnHit? late;
    private scrExecuteOnHit? perfect;
    private scrExecuteOnHit? completeMiss;
    private bool hasWarned;
    private readonly Dictionary<int, CountText> words = [];

    /// <summary>If this is set, only the rows of this room are judged in words.</summary>
    public int? onlyRoom { get; set; }

    public void SetUp(RowType rowType, float lengthInCrotchets, bool flash)
    {
        early = Say(HitType.EarlyOnly, static () => "early");
        late = Say(HitType.LateOnly, static () => "late");
        completeMiss = Say(HitType.MissCompletely, () => WordForMiss(rowType));
        perfect = Say(HitType.Hit, static () => "perfect");

        scrExecuteOnHit Say(HitType type, Func<string> word) =>
            scrExecuteOnHit.AddWithRow(
                row => SayBeside(row, ZVString.Get("status." + word()), lengthInCrotchets * conductor.crotchet, flash),
                type,
                persistent: true,
                overwrite: false
            );
    }

    public void SetActive(bool active, bool keepCompleteMiss)
    {
        foreach (var feedback in (scrExecuteOnHit?[])[early, late, perfect, keepCompleteMiss ? null : completeMiss])
            if (feedback is not null)
                feedback.isActive = active;
    }

    private void SayBeside(int row, string word, float seconds, bool flash)
    {
        if (!game.currentLevel.flashTextEnabled || game.rows[row] is not { ent: { } drawn, room: var room } || room != (onlyRoom ?? room))
            return;
        if (flash)
            Vfx.Flash(room, 0.25f, 0.5f);
        if (!words.TryGetValue(row, out var text) || !text.Exists())
            words[row] = text = ZVBase.CreateIfNotFound($"Margin{row}").GetOrAddComponent<CountText>();
        var height = drawn.WordHeight;
        text.Say(word, drawn.hitstripCenter.position + new Vector3(0, height, 0), seconds, hangsBelow: height < 0);
    }

    /// <summary>Who keeps missing a classic row is reminded on which beat to press.</summary>
    private string WordForMiss(RowType rowType)
    {
        var first = !hasWarned;
        hasWarned = true;
        return rowType != RowType.Classic || first ? "late" : "seventhBeat";
    }
}
