using Zomvara.Engine;

namespace Zomvara;

/// <summary>The pulses of a oneshot row, and the line that they run on.</summary>
public sealed class ZVWaveManager : ZVBase
{
    public RowEntity ent = null!;
    public ZVWave[] allWaves = [];
    public WaveType waveType;

    public ZVWave? firstWave => allWaves.Length > 0 ? allWaves[0] : null;

    public void PlayWobble() { }

    public void FlattenAll()
    {
        foreach (var wave in allWaves) wave.Flatten();
    }

    public void HideShadows() { }
    public void MakeShadows(int count, Transform container) { }
    public void SetVisible(bool visible) { }
    public void Resize(float width) { }

    protected override void OnFrame()
    {
        base.OnFrame();
        foreach (var live in game.beats)
        {
            if (live is not BeatOneshot { phase: 0 } beat || beat.row != ent.row || beat.dead || !conductor.HasReachedVisual(beat.boomTimeAbs)) continue;
            beat.phase = 1;
            beat.assignedToWave = firstWave;
            if (firstWave is { } wave) wave.assignedBeat = beat;
            ent.heart.Beat(true);
            game.hitStripManager.PingRow(ent.row);
        }
    }
}
