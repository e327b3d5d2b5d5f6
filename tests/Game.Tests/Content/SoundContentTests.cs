/*
 * Measures the built sound effects and checks that the names used elsewhere lead to a sound. The
 * index of the content folder is parsed anew for each test and serves as the list of what exists.
 * Read decodes an entry's file and holds it against what the index says about it. Faults of level
 * and onset are gathered first, so one run names all the sounds concerned.
 */
using System.Text.Json;
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

/// <summary>Listens to every built sound: none may clip, be silent, or keep the player waiting.</summary>
public class SoundContentTests
{
    /// <summary>
    /// A sound begins at the first sample that reaches OnsetShare of its own peak, so quiet and
    /// loud sounds are judged alike. That must happen within this time.
    /// </summary>
    private const double OnsetSeconds = .002;
    private const double OnsetShare = .01;

    /// <summary>These grow on purpose.</summary>
    private static readonly string[] risers = ["sndClapHitMassivePreEchoCut1", "sndTransitionOut", "sndAmbience"];

    private readonly string folder = BuiltContent.Folder;
    private readonly SoundIndex index = SoundIndex.Parse(File.ReadAllText(Path.Combine(BuiltContent.Folder, SoundIndex.FileName)));

    [Fact]
    public void EverySoundStartsAtOnceAndNeverClips()
    {
        var faults = new List<string>();
        // Music has tests of its own, and sndNone is left out of the measuring.
        foreach (var entry in index.Entries.Where(e => e.Path.StartsWith("Sfx/", StringComparison.Ordinal) && e.Name != "sndNone"))
        {
            var samples = Read(entry);
            var peak = samples.Max(Math.Abs);
            if (peak is < .01f or > .9f)
                faults.Add($"{entry.Name} has its peak at {peak:0.000}");
            // Channels lie interleaved, so the index is divided by their number to get a frame,
            // then by the frequency to get seconds. Index 200 in stereo at 48000 is frame 100, or
            // 2.08 ms, which is just too late.
            var onset = Array.FindIndex(samples, v => Math.Abs(v) >= peak * OnsetShare) / entry.Channels / (double)entry.Frequency;
            if (onset > OnsetSeconds && !risers.Any(r => entry.Name.StartsWith(r, StringComparison.Ordinal)))
                faults.Add($"{entry.Name} begins after {onset * 1000:0.0} ms");
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void EverySoundThatTheGameNamesIsThere()
    {
        // IsLiteral has to be asked first, as GetRawConstantValue throws for a field that is no
        // constant. A field with "Count" in its name stands for a numbered set: its value with 1
        // to 10 added, and all ten must exist.
        var named = typeof(GC)
            .GetFields()
            .Where(f => f.IsLiteral && f.GetRawConstantValue() is string name && name.StartsWith("snd", StringComparison.Ordinal))
            .SelectMany(f =>
                f.Name.Contains("Count")
                    ? Enumerable.Range(1, 10).Select(n => (string)f.GetRawConstantValue()! + n)
                    : [(string)f.GetRawConstantValue()!]
            );
        // The editor's lists hold names without "snd", which is added before the lookup.
        var picked = (
            (SoundEffect[][])
                [
                    ZVEditorConstants.BeatSounds,
                    ZVEditorConstants.PlaySounds,
                    ZVEditorConstants.ClapSoundsP1,
                    ZVEditorConstants.ClapSoundsP2,
                    ZVEditorConstants.ClapSoundsCPU,
                ]
        )
            .SelectMany(list => list)
            .Select(sound => "snd" + sound);
        Assert.All(named.Concat(picked), name => Assert.True(index.Find(name, out _), name));
    }

    [Fact]
    public void EveryRoleHasItsSound()
    {
        using var table = JsonDocument.Parse(File.ReadAllText(Path.Combine(folder, "ZVGameSounds.json")));
        var roles = table.RootElement.GetProperty("sounds").EnumerateArray().Select(row => row.GetProperty("type").GetString());
        // Both sides are sorted and compared as sequences, so a missing role, an unknown one and
        // one listed twice all fail.
        Assert.Equal(Enum.GetNames<GameSoundType>().Order(), roles.Order());
    }

    private float[] Read(SoundEntry entry)
    {
        using var file = SoundFile.Open(Path.Combine(folder, entry.Path));
        // An index that disagrees with its file fails here, before anything is measured.
        Assert.Equal((entry.Samples, entry.Channels, entry.Frequency), ((int)file.Frames, file.Channels, file.Frequency));
        var samples = new float[file.Frames * file.Channels];
        for (int at = 0, count; (count = file.Read(samples.AsSpan(at))) > 0; at += count) { }
        return samples;
    }
}
