namespace Zomvara;

/// <summary>What the players press, read once a frame.</summary>
public static partial class ZVInput
{
    public static bool LastUsedIsGamepad => Engine.Input.lastActivePad is not null;
}
