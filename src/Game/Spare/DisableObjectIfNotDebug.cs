namespace Zomvara;

/// <summary>Shows an object to developers only.</summary>
public class DisableObjectIfNotDebug : ZVBase
{
    /// <summary>
    /// The object to show and hide: this one by default. An object that hides itself never comes back, so better set another one.
    /// </summary>
    public GameObject? targetGO;

    protected override void OnCreate()
    {
        base.OnCreate();
        targetGO ??= gameObject;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (targetGO.Exists() && targetGO.activeSelf != debugSettings.Debug)
            targetGO.SetActive(debugSettings.Debug);
    }
}
