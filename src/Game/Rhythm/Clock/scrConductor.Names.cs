/*
 * Forwards names to the bars `coming` and `seen` by ref, so assigning one, such as startOfNextBar,
 * writes into the bar itself.
 */
namespace Zomvara;

// The names by which levels, events and rows reach the two bars.
public sealed partial class scrConductor
{
    public ref int barNumber => ref coming.number;
    public ref double startOfNextBar => ref coming.start;
    public ref float barLength => ref coming.length;
    public ref float bpm => ref coming.bpm;
    /// <summary>
    /// This is the live list; SongBar.Change keeps it in beat order and sets newestChange, a direct
    /// Add does neither.
    /// </summary>
    public List<BPMChange> bpmChangesInBar => coming.changes;

    public ref int barNumberUpdateOnBar => ref seen.number;
    public ref double startOfNextBarRefreshOnlyOnBar => ref seen.start;
    public ref float barLengthRefreshOnBar => ref seen.length;
    public ref int crotchetsPerBarOnBar => ref seen.beats;
    /// <summary>
    /// Computed as 60 / bpm, so 120 gives 0.5 seconds; tempo changes inside the bar don't count.
    /// </summary>
    public float crotchetRefreshOnlyOnBar => seen.crotchet;
    public List<BPMChange> bpmChangesInBarRefreshOnBar => seen.changes;
    public bool hasCalculatedBPMChangeTimesOnBar => hasSeenBar;
}
