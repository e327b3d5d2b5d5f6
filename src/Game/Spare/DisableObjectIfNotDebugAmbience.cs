/*
 * Compares the target's active state with debugSettings.DebugAmbience at each frame's end and
 * switches it only when they differ.
 */
namespace Zomvara;

/// <summary>Shows an object only while developers debug the ambience.</summary>
public class DisableObjectIfNotDebugAmbience : ZVBase
{
    public GameObject? targetGO;
    public bool OnlyOnDesktop;

    protected override void OnCreate()
    {
        base.OnCreate();
        targetGO ??= gameObject;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // The target keeps whatever state it has on phones.
        if (OnlyOnDesktop && scnBase.isMobile)
            return;
        if (targetGO.Exists() && targetGO.activeSelf != debugSettings.DebugAmbience)
            targetGO.SetActive(debugSettings.DebugAmbience);
    }
}
