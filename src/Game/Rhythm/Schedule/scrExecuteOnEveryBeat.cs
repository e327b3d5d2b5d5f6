/*
 * Keeps an action in the list of the song clock and invokes it in each OnBeat until it is removed.
 */
namespace Zomvara;

/// <summary>Runs on every beat.</summary>
public sealed class scrExecuteOnEveryBeat : ZVExecuteOn
{
    public static scrExecuteOnEveryBeat Add(Action _onBeatAction) => new() { action = _onBeatAction };

    public static void Clear() => ClearAll<scrExecuteOnEveryBeat>();

    public override void OnBeat()
    {
        if (!removed)
            action?.Invoke();
    }
}
