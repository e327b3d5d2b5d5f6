namespace Zomvara;

/// <summary>The six boxes of a classic row.</summary>
public sealed class ClassicRowController : ZVBase
{
    private const float ShineAhead = 0.4f;

    public scrBeatbox[] beatboxes = [];

    /// <summary>How far the band of light on the boxes moves in one beat.</summary>
    public float shineSpeed = 1;
    public float shine;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        shine += 1 / conductor.crotchet * shineSpeed * ZVTime.deltaTimeIndependentPauseAffected;
        foreach (var box in beatboxes)
            box.shine = shine + ShineAhead;
    }

    /// <summary>A bar begins, and the band of light starts at the first box again.</summary>
    public void LoseShine() => shine = 0;

    public void SetVisible(bool show)
    {
        foreach (var box in beatboxes)
        {
            box.visible = show;
            box.beatSkip.visible = show && box.CheckXState() != scrBeatbox.XState.Off;
        }
    }
}
