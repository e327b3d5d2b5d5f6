/*
 * Copies debugSettings.Debug to the graphic's enabled flag at each frame's end, leaving the object
 * active so that this component keeps running.
 */
namespace Zomvara;

/// <summary>Shows an interface element to developers only.</summary>
public class EnableGraphicIfDebug : ZVBase
{
    public Graphic? targetGraphic;

    protected override void OnCreate()
    {
        base.OnCreate();
        targetGraphic ??= GetComponent<Graphic>();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (targetGraphic.Exists())
            targetGraphic.enabled = debugSettings.Debug;
    }
}
