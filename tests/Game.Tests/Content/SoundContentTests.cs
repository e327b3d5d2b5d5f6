using Zomvara.Content;
using Xunit;
using Zomvara.Engine;

namespace Zomvara.Game.Tests;

/// <summary>Listens to every built sound: none may clip, be silent, or keep the player waiting.</summary>
public class SoundContentTests
{
    private const double OnsetSeconds = .002, OnsetShare = .01;

    /// <summary>These grow on purpose.</summary>
    private static readonly string[] risers = ["sndClapHitMassivePreEchoCut1", "sndTransitionOut", "sndAmbience"];

    private readonly string folder = BuiltContent.Folder;
    private readonly SoundIndex index = SoundIndex.Parse(File.ReadAllText(Path.Combine(BuiltContent.Folder, SoundIndex.FileName)));

    [Fact]
    public void EverySoundStartsAtOnceAndNeverClips()
    {
        var faults = new List<string>();
        foreach (var entry in index.Entries.Where(e => e.Path.EndsWith(".wav", StringComparison.Ordinal) && e.Name != "sndNone"))
        {
            var samples = Read(entry);
            var peak = samples.Max(Math.Abs);
            if (peak is < .01f or > .9f) faults.Add($"{entry.Name} has its peak at {peak:0.000}");
            var onset = Array.FindIndex(samples, v => Math.Abs(v) >= peak * OnsetShare) / entry.Channels / (double)entry.Frequency;
            if (onset > OnsetSeconds && !risers.Any(r => entry.Name.StartsWith(r, StringComparison.Ordinal)))
                faults.Add($"{entry.Name} begins after {onset * 1000:0.0} ms");
        }
        Assert.Empty(faults);
    }

    private float[] Read(SoundEntry entry)
    {
        using var file = SoundFile.Open(Path.Combine(folder, entry.Path));
        Assert.Equal((entry.Samples, entry.Channels, entry.Frequency), ((int)file.Frames, file.Channels, file.Frequency));
        var samples = new float[file.Frames * file.Channels];
        for (int at = 0, count; (count = file.Read(samples.AsSpan(at))) > 0; at += count) { }
        return samples;
    }
}
