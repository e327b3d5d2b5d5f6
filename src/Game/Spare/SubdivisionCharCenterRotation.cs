namespace Zomvara;

/// <summary>Keeps objects upright that hang on turning lights, and lets them face the middle of the picture.</summary>
public sealed class SubdivisionCharCenterRotation : ZVBase
{
    protected override void OnFrame()
    {
        base.OnFrame();
        transform.angle = -((transform.parent?.angle ?? 0) + (transform.parent?.parent?.angle ?? 0));
        var facing = xGlobal > scrVfxControl.ZVWidth / 2 ? -1 : 1;
        transform.localScale = transform.localScale with { X = facing };
    }
}
