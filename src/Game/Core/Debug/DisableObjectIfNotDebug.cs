namespace Zomvara;

/// <summary>Shows an object to developers only.</summary>
public class DisableObjectIfNotDebug : ZVBase
{
    /// <summary>This object unless told otherwise. An object that hides itself could never come back, so give it another one.</summary>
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
