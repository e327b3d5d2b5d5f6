namespace Zomvara.Content;

/// <summary>How far the tune of each section stands above everything else, in the band in which the ear looks for it.</summary>
/// <param name="Lead">The track that leads, with those that double it.</param>
/// <param name="IsTune">Whether it plays a tune, and not only a signal of a few notes.</param>
public readonly record struct LeadFigure(string Section, int Bar, string Lead, double Decibels, bool IsTune);

/// <summary>Listens to the tracks of a song one by one.</summary>
public sealed class LeadMeter(Song song)
{
    private const double LowHertz = 300;
    private const double HighHertz = 4000;
    private const int Block = 2400;

    /// <summary>Tunes around lower notes are basses.</summary>
    private const int LowestLead = 55;

    /// <summary>Two tracks that share so many starts of notes, at the octave or not, play the same tune.</summary>
    private const double SharedStarts = .7;

    /// <summary>Fewer notes, or fewer heights, are a signal or a rhythm, unless they are so long that they fill most of the section.</summary>
    private const int FewestNotes = 6;
    private const int FewestHeights = 3;
    private const double MostOfSection = .6;

    /// <summary>The power of each track in the band, a number for each block of samples.</summary>
    private readonly Dictionary<string, double[]> powers = [];

    public void Listen(string track, StereoSound sound)
    {
        var band = new double[(sound.Length + Block - 1) / Block];
        foreach (var side in (float[][])[sound.Left, sound.Right])
        {
            foreach (var filter in (Biquad[])[Biquad.HighPass(LowHertz), Biquad.LowPass(HighHertz)])
            {
                filter.Run(side);
                filter.Run(side);
            }
            for (var i = 0; i < side.Length; i++)
                band[i / Block] += side[i] * side[i];
        }
        powers[track] = band;
    }

    /// <summary>A figure for each section that has a tune, and one for the whole song.</summary>
    public (List<LeadFigure> Sections, double Whole) Measure()
    {
        var sections = new List<LeadFigure>();
        double allLead = 0;
        double allRest = 0;
        for (var i = 0; i < song.Marks.Count; i++)
        {
            var (start, name) = song.Marks[i];
            var end = i + 1 < song.Marks.Count ? song.Marks[i + 1].Beat : song.Length;
            if (LeadOf(start, end) is not { Length: > 0 } lead)
                continue;
            var (leadPower, restPower) = Compare(lead, start, end);
            allLead += leadPower;
            allRest += restPower;
            var bar = song.Bars.IndexOf(start) + 1;
            sections.Add(new LeadFigure(name, bar, string.Join('+', lead), Ratio(leadPower, restPower), IsTune(lead[0], start, end)));
        }
        return (sections, Ratio(allLead, allRest));
    }

    /// <summary>The loudest tune of a section and the tracks that double it.</summary>
    private string[] LeadOf(double start, double end)
    {
        var tunes = new Dictionary<string, HashSet<(double, int)>>();
        foreach (var (track, notes) in song.Notes)
        {
            var own = notes.Where(n => n.Origin == NoteOrigin.Tune && n.Beat >= start && n.Beat < end).ToArray();
            if (own.Length > 0 && own.Average(n => n.Midi) >= LowestLead)
                tunes[track] = [.. own.Select(n => (Math.Round(n.Beat, 3), n.Midi % 12))];
        }
        if (tunes.Count == 0)
            return [];
        var first = tunes.Keys.MaxBy(track => Power(track, start, end));
        var lead = tunes[first!];
        return [first!, .. tunes.Keys.Where(t => t != first && tunes[t].Count(lead.Contains) >= SharedStarts * tunes[t].Count)];
    }

    private bool IsTune(string track, double start, double end)
    {
        var notes = song.Notes[track].Where(n => n.Origin == NoteOrigin.Tune && n.Beat >= start && n.Beat < end).ToArray();
        var starts = notes.DistinctBy(n => n.Beat).ToArray();
        return starts.Length >= FewestNotes && notes.DistinctBy(n => n.Midi).Count() >= FewestHeights
            || starts.Sum(n => n.Beats) >= MostOfSection * (end - start);
    }

    /// <summary>Only the time in which the first of the lead's tracks has a note counts.</summary>
    private (double LeadPower, double RestPower) Compare(string[] lead, double start, double end)
    {
        double leadPower = 0;
        double restPower = 0;
        var blocks = new HashSet<int>();
        foreach (var note in song.Notes[lead[0]].Where(n => n.Beat >= start && n.Beat < end))
            for (var block = BlockAt(note.Beat); block < Math.Max(BlockAt(note.Beat) + 1, BlockAt(note.Beat + note.Beats)); block++)
                blocks.Add(block);
        foreach (var (track, power) in powers)
        {
            var sum = blocks.Sum(b => b < power.Length ? power[b] : 0);
            if (lead.Contains(track))
                leadPower += sum;
            else
                restPower += sum;
        }
        return (leadPower, restPower);
    }

    private double Power(string track, double start, double end)
    {
        double sum = 0;
        for (var block = BlockAt(start); block < BlockAt(end) && block < powers[track].Length; block++)
            sum += powers[track][block];
        return sum;
    }

    private int BlockAt(double beat) => (song.Sample(beat) - (song.IsLoop ? song.Sample(0) : 0)) / Block;

    private static double Ratio(double lead, double rest) => 10 * Math.Log10((lead + 1e-9) / (rest + 1e-9));
}
