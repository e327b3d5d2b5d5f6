namespace Zomvara;

/// <summary>Runs once, when the picture has reached a time of the sound clock or of the song.</summary>
public sealed class scrExecuteOnCertainTime : ZVExecuteOn
{
    public double actionTime;
    public bool isFromSongStart;

    public static scrExecuteOnCertainTime Add(
        Action _onBeatAction,
        double _actionTime,
        bool isFromSongStart = false,
        bool divideBySpeed = false
    ) =>
        new()
        {
            action = _onBeatAction,
            actionTime = divideBySpeed ? _actionTime / ZVTime.speed : _actionTime,
            isFromSongStart = isFromSongStart,
        };

    public static void Clear() => ClearAll<scrExecuteOnCertainTime>();

    public override void OnFrame()
    {
        if (removed || !(isFromSongStart ? conductor.HasReachedVisualFromSongStart(actionTime) : conductor.HasReachedVisual(actionTime)))
            return;
        // The action is removed before it runs. If it fails, it must not run again in each frame.
        Remove();
        action?.Invoke();
    }
}
