namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetBeatsPerMinute
{
    private const float AtOnce = 0.001f;

    /// <summary>Whatever its tag: everything else in the bar rests on it.</summary>
    public override void Run()
    {
        if (MathF.Abs(beat - 1) < AtOnce)
            conductor.SetBPM(beatsPerMinute);
        conductor.AddBPMChange(beat - 1, beatsPerMinute);
    }
}
