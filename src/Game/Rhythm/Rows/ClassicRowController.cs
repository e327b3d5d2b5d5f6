namespace Zomvara;

/// <summary>The six boxes of a classic row.</summary>
public sealed class ClassicRowController : ZVBase
{
    private const float ShineAhead = 0.4f;

    /// <summary>How far the line of light moves to either side of a box's middle.</summary>
    private const float ScanReach = 6;

    public scrBeatbox[] beatboxes = [];

    /// <summary>A line of light that runs over the screens of the boxes, one after the other. Boxes that are lit or skipped have none.</summary>
    public Entity scanLine = null!;

    /// <summary>How many boxes the line of light passes in one beat.</summary>
    public float shineSpeed = 1;
    public float shine;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        shine += 1 / conductor.crotchet * shineSpeed * ZVTime.deltaTimeIndependentPauseAffected;
        foreach (var box in beatboxes)
            box.shine = shine + ShineAhead;
        PlaceScanLine();
    }

    /// <summary>A bar begins, and the line of light starts at the first box again.</summary>
    public void LoseShine() => shine = 0;

    public void SetVisible(bool show)
    {
        foreach (var box in beatboxes)
        {
            box.visible = show;
            box.beatSkip.visible = show && box.CheckXState() != scrBeatbox.XState.Off;
        }
    }

    private void PlaceScanLine()
    {
        var index = (int)(shine + ShineAhead);
        scanLine.visible = beatboxes.ElementAtOrDefault(index) is { isQuiet: true };
        if (!scanLine.visible)
            return;
        var box = beatboxes[index];
        scanLine.transform.x = box.transform.x + MathF.Round((2 * (box.shine - index) - 1) * ScanReach);
    }
}
