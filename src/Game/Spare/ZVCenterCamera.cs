using System.Numerics;

namespace Zomvara;

/// <summary>Puts its camera over the middle of the logical picture.</summary>
public sealed class ZVCenterCamera : ZVBase
{
    protected override void OnStart()
    {
        base.OnStart();
        transform.localPosition = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 0);
    }
}
