/*
 * Calls an action once a frame: both frame hooks lead to Run, which goes on only for the hook that
 * lateUpdate picks, and only while the object is enabled and not removed.
 */
namespace Zomvara;

/// <summary>Runs in every frame, at its start or at its end.</summary>
public sealed class scrExecuteOnUpdate : ZVExecuteOn
{
    public bool lateUpdate;

    public static scrExecuteOnUpdate Add(Action action, bool lateUpdate = false) => new() { action = action, lateUpdate = lateUpdate };

    public static void Clear() => ClearAll<scrExecuteOnUpdate>();

    public override void OnFrame() => Run(atFrameEnd: false);

    public override void OnFrameEnd() => Run(atFrameEnd: true);

    private void Run(bool atFrameEnd)
    {
        if (!removed && enabled && lateUpdate == atFrameEnd)
            action?.Invoke();
    }
}
