namespace Zomvara.Content;

/// <summary>What can be measured of a rendered song.</summary>
public sealed class SongFigures
{
    public const int BarsABlock = 4;

    public SongFigures(Song song, StereoSound sound, LeadMeter lead)
    {
        Seconds = (double)sound.Length / StereoSound.Rate;
        Loudness = Content.Loudness.Of(sound);
        Target = song.Settings.Get("loudness", -14);
        TruePeak = 20 * Math.Log10(Limiter.Peaks(sound).Max() + 1e-9);
        Curve = [.. Blocks(song, sound)];
        (Sections, Lead) = lead.Measure();
    }

    public double Seconds { get; }

    /// <summary>In LUFS, like its target.</summary>
    public double Loudness { get; }
    public double Target { get; }

    /// <summary>In dB; the curve between the samples counts.</summary>
    public double TruePeak { get; }

    /// <summary>The loudness of each four bars, with their first bar from 1.</summary>
    public IReadOnlyList<(int Bar, double Loudness)> Curve { get; }

    /// <summary>From the quietest four bars to the loudest, in LU.</summary>
    public double Dynamics => Curve.Max(c => c.Loudness) - Curve.Min(c => c.Loudness);

    /// <summary>How far the lead stands above the rest while it plays, in dB.</summary>
    public double Lead { get; }
    public IReadOnlyList<LeadFigure> Sections { get; }

    private static IEnumerable<(int, double)> Blocks(Song song, StereoSound sound)
    {
        var shift = song.IsLoop ? song.Sample(0) : 0;
        for (var bar = 0; bar < song.Bars.Count; bar += BarsABlock)
        {
            var next = bar + BarsABlock;
            var start = song.Sample(song.Bars[bar]) - shift;
            var end = song.Sample(next < song.Bars.Count ? song.Bars[next] : song.Length) - shift;
            // One bar that is left over is no part of its own.
            if (bar == 0 || song.Bars.Count - bar > 1)
                yield return (bar + 1, Content.Loudness.Of(sound.Slice(start, Math.Min(sound.Length, end) - start)));
        }
    }
}
