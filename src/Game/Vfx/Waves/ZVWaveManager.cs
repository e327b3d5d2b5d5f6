using Zomvara.Engine;

namespace Zomvara;

/// <summary>The pulses of a oneshot row, and the line that they run on.</summary>
public sealed class ZVWaveManager : ZVBase
{
    public RowEntity ent = null!;
    public ZVWave[] allWaves = [];
    public WaveType waveType;

    public ZVWave? firstWave => allWaves.Length > 0 ? allWaves[0] : null;

    private Tween? positionTween;

    protected override void OnCreate()
    {
        base.OnCreate();
        allWaves = [new GameObject("Wave", transform).AddComponent<ZVWave>(w => w.manager = this)];
    }

    public void PlayWobble() { }

    public void SetPositionOverride(float posOverride, float dur, Ease ease) => Override(w => w.positionOverride, (w, v) => w.positionOverride = v, posOverride, dur, ease);

    public void SetPositionOverrideLerp(float posOverrideLerp, float dur, Ease ease) =>
        Override(w => w.positionOverrideLerp, (w, v) => w.positionOverrideLerp = v, posOverrideLerp, dur, ease);

    public void FlattenAll()
    {
        foreach (var wave in allWaves) wave.Flatten();
    }

    public void HideShadows() { }
    public void MakeShadows(int count, Transform container) { }
    public void SetVisible(bool visible) { }
    public void Resize(float width) { }

    private void Override(Func<ZVWave, float> get, Action<ZVWave, float> set, float to, float seconds, Ease ease)
    {
        positionTween?.Complete();
        if (firstWave is { } wave) positionTween = Tween.To(() => get(wave), v => set(wave, v), to, seconds, new() { ease = ease, target = wave });
    }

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
