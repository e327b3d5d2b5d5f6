namespace Zomvara;

/// <summary>
/// Which keys belong to whom while two play. Usually, each player has one half of every device. If they take two devices, each has the whole
/// of one: a pad and the keyboard, for example, or the keyboard and the mouse.
/// </summary>
public sealed class Seats
{
    /// <summary>The keys of a player's pad or button, and behind them those of keyboard and mouse.</summary>
    private const ulong PadKeys = 0xffffffff_00000000;
    private const ulong MouseKeys = 1ul << ZVInputType_Keyboard.MouseBit;

    private static readonly UInt128 pads = new(PadKeys, PadKeys);
    private static readonly UInt128 mouse = new(MouseKeys, MouseKeys);
    private static readonly UInt128 halfOfP1 = new(ulong.MaxValue, 0);

    /// <summary>The device that one player has for himself. The other player has all others. 0 while both have halves.</summary>
    private UInt128 apart;
    private ZVPlayer owner;

    /// <summary>One player has the pads, the other one keyboard and mouse.</summary>
    public bool padsAreApart => apart == pads;

    public static UInt128 HalfOf(ZVPlayer player) => player == ZVPlayer.P1 ? halfOfP1 : ~halfOfP1;

    /// <summary>The same number for all keys of one device.</summary>
    public static int DeviceOf(UInt128 keys)
    {
        if ((keys & pads) != 0)
            return 1;
        return (keys & mouse) != 0 ? 2 : 3;
    }

    public UInt128 KeysOf(ZVPlayer player)
    {
        if (apart == 0)
            return HalfOf(player);
        return player == owner ? apart : ~apart;
    }

    /// <summary>Runs in each frame in which the players may take their devices: two that are held at the same time belong to one player each.</summary>
    public void Follow(UInt128 held, UInt128 down)
    {
        var device = (held & pads) != 0 ? pads : mouse;
        if ((held & device) != 0 && (held & ~device) != 0)
            Part(device, held, down);
        else if ((held & halfOfP1) != 0 && (held & ~halfOfP1) != 0)
            apart = 0;
    }

    /// <summary>The players change sides.</summary>
    public void Swap() => owner = Other(owner);

    private void Part(UInt128 device, UInt128 held, UInt128 down)
    {
        if (apart == device)
            return;
        // Whoever was first has heard on which side he sits, and stays there.
        var first = (held & ~down) != 0 ? held & ~down : held & device;
        var player = (first & KeysOf(ZVPlayer.P1)) != 0 ? ZVPlayer.P1 : ZVPlayer.P2;
        owner = (first & device) != 0 ? player : Other(player);
        apart = device;
    }

    private static ZVPlayer Other(ZVPlayer player) => player == ZVPlayer.P1 ? ZVPlayer.P2 : ZVPlayer.P1;
}
