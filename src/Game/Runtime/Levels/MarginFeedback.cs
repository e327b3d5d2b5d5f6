namespace Zomvara;

/// <summary>Says over a row how each press on it was: early, late or perfect.</summary>
public sealed class MarginFeedback : ZVClass
{
    private scrExecuteOnHit? early;
    private scrExecuteOnHit? late;
    private scrExecuteOnHit? perfect;
    private scrExecuteOnHit? completeMiss;
    private bool hasWarned;

    public void SetUp(RowType rowType, float lengthInCrotchets, bool flash)
    {
        early = Say(HitType.EarlyOnly, static () => "early");
        late = Say(HitType.LateOnly, static () => "late");
        completeMiss = Say(HitType.MissCompletely, () => WordForMiss(rowType));
        perfect = Say(HitType.Hit, static () => "perfect");

        scrExecuteOnHit Say(HitType type, Func<string> word) =>
            scrExecuteOnHit.AddWithRow(
                row => Vfx.FlashText(ZVString.Get("status." + word()), lengthInCrotchets, 1, flash, row),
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

    /// <summary>Who keeps missing a classic row is reminded on which beat to press.</summary>
    private string WordForMiss(RowType rowType)
    {
        var first = !hasWarned;
        hasWarned = true;
        return rowType != RowType.Classic || first ? "late" : "seventhBeat";
    }
}
