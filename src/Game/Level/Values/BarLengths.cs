using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Converts between bars with beats and columns, which count the beats since the start of the song and are the columns of the timeline. The
/// numbers are doubles, so that positions come back exactly as they were.
/// </summary>
public sealed class BarLengths
{
    private readonly List<Change> changes = [new(1, LevelBase.DefaultCrotchetsPerBar, 0)];

    /// <summary>From this bar on, bars have so many beats.</summary>
    public readonly record struct Change(int Bar, int Beats, double Column);

    public BarLengths(IEnumerable<LevelEvent_SetCrotchetsPerBar> events)
    {
        foreach (var levelEvent in events.OrderBy(static levelEvent => levelEvent.bar).ThenBy(static levelEvent => levelEvent.beat))
            if (levelEvent.crotchetsPerBar is >= 1 and <= scrConductor.MaxBeatsInBar)
                changes.Add(new Change(levelEvent.bar, levelEvent.crotchetsPerBar, FirstColumnOf(levelEvent.bar)));
    }

    public bool IsSameAs(BarLengths other) => changes.SequenceEqual(other.changes);

    public int BeatsIn(int bar) => changes[LastAt(bar)].Beats;

    public double FirstColumnOf(int bar)
    {
        var change = changes[LastAt(bar)];
        return change.Column + (double)change.Beats * (bar - change.Bar);
    }

    /// <summary>Beats after the end of their bar go on into the next ones.</summary>
    public double ColumnOf(BarAndBeat position) => FirstColumnOf(position.bar) + position.beat - 1;

    public BarAndBeat PositionAt(double column)
    {
        column = Math.Max(column, 0);
        var change = changes[LastWhere(static (change, column) => change.Column <= column, column)];
        var beats = column - change.Column;
        return new BarAndBeat(change.Bar + (int)(beats / change.Beats), (float)(beats % change.Beats) + 1);
    }

    /// <summary>The same moment with a beat inside its bar.</summary>
    public BarAndBeat Fix(BarAndBeat position) => position.beat < BeatsIn(position.bar) + 1 ? position : PositionAt(ColumnOf(position));

    private int LastAt(int bar) => LastWhere(static (change, bar) => change.Bar <= bar, bar);

    /// <summary>The last change that isn't too late. The first one never is.</summary>
    private int LastWhere<T>(Func<Change, T, bool> isEarly, T place)
    {
        var (first, end) = (0, changes.Count);
        while (end - first > 1)
        {
            var middle = (first + end) / 2;
            if (isEarly(changes[middle], place))
                first = middle;
            else
                end = middle;
        }
        return first;
    }
}
