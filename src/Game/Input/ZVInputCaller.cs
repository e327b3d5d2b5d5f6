namespace Zomvara;

/// <summary>Ends the frame of the input hub, after everything that can press an emulated key.</summary>
public sealed class ZVInputCaller : ZVBase
{
    protected override int FrameEndOrder => 100;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        ZVInput.FrameEnd();
    }
}
