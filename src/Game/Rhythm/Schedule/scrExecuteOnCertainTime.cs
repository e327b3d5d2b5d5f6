namespace Zomvara;

/// <summary>Runs once, when visual time has passed a time of the sound clock or of the song.</summary>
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
        // Marked first, so that an action that fails is not run again in every frame.
        Remove();
        action?.Invoke();
    }
}
