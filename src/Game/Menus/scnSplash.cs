/*
 * Registers a scene made of a camera and one component, whose frame step calls ZVInput.Update, so
 * that input is kept current while the splash is up.
 */
using Zomvara.Engine;

namespace Zomvara;

/// <summary>The very first picture.</summary>
public class scnSplash : ZVBase
{
    private static void Register() => Scenes.Register(GC.SceneSplash, () =>
    {
        new GameObject("Camera") { transform = { localPosition = new(176, 99, -200) } }.AddComponent<Camera>();
        new GameObject(GC.SceneSplash).AddComponent<scnSplash>();
    });

    protected override int FrameOrder => -100;

    protected override void OnFrame()
    {
        base.OnFrame();
        ZVInput.Update();
    }
}
