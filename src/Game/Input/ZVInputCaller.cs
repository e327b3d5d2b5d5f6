namespace Zomvara;

/// <summary>Ends the frame for the input hub, after everybody who may press an emulated key.</summary>
public sealed class ZVInputCaller : ZVBase
{
    protected override int FrameEndOrder => 100;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        ZVInput.FrameEnd();
    }
}
