namespace Zomvara;

/// <summary>
/// The keys that keep a press down: those that went down with it or after it. It ends when the last of them goes up. A key that was down
/// before, or that went down while nobody followed the keys, neither ends nor prolongs it.
/// </summary>
public sealed class HeldPress
{
    private UInt128 keys;

    /// <summary>The last key went up while nobody followed the keys, as in a pause. Nobody has pressed since.</summary>
    public bool wentUpUnseen { get; private set; }

    /// <summary>
    /// Takes the keys that went up in this frame of a pause. Whoever presses one of them again in the menu, to go on, holds no beat with it.
    /// </summary>
    public void FollowPause(MainKeys now)
    {
        if ((keys & now.Up) == 0)
            return;
        keys &= ~now.Up;
        wentUpUnseen = keys == 0;
    }

    /// <summary>Takes the keys of this frame. Returns true if the press ends.</summary>
    /// <param name="begins">The keys that went down in this frame are a new press. Otherwise they prolong the one before.</param>
    public bool Follow(MainKeys now, bool begins)
    {
        if (begins)
        {
            keys = 0;
            wentUpUnseen = false;
        }
        keys |= now.Down;
        if (keys == 0)
            return false;
        wentUpUnseen = (keys & (now.Held | now.Up)) == 0;
        keys &= now.Held;
        return keys == 0;
    }
}
