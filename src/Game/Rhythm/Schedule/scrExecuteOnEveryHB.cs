namespace Zomvara;

/// <summary>Runs on every heartbeat of a row; -1 stands for all rows. The hearts start it.</summary>
public sealed class scrExecuteOnEveryHB : ZVExecuteOn
{
    public int rowID = -1;
    public bool isActive = true;

    public static scrExecuteOnEveryHB Add(Action _onHeartBeatAction, int _rowID = -1) =>
        new() { action = _onHeartBeatAction, rowID = _rowID };

    public static void Clear() => ClearAll<scrExecuteOnEveryHB>();
}
