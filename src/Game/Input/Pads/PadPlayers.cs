namespace Zomvara;

/// <summary>
/// Shares the pads out between two players. A single pad is split in halves; several go to the players in turn.
/// </summary>
public static class PadPlayers
{
    private static readonly PadPlayer[] players = [new(), new()];
    private static readonly List<Pad> connected = [];

    /// <summary>
    /// The place of each pad, counted from 0. The even ones belong to player 0. A new pad takes the first free place, so nobody changes sides
    /// when pads drop out for a moment.
    /// </summary>
    private static readonly Dictionary<Pad, int> places = [];

    private static bool lostPadSinceRead;

    /// <summary>A pad has dropped out since the last frame. The buttons that were held on it count as released.</summary>
    public static bool lostPad { get; private set; }

    /// <summary>The pad that was used last. Null if the player has used keyboard or mouse since.</summary>
    public static Pad? lastActive { get; private set; }

    public static bool hasPad => connected.Count > 0;

    /// <summary>Neither player has to share a pad with the other.</summary>
    public static bool eachHasPad => connected.Count >= 2;

    /// <summary>A button of any device went down in this frame, keyboard and mouse included.</summary>
    public static bool AnyButtonDown => Engine.Input.anyKeyDown || AnyPadButtonDown;

    /// <summary>A button of a pad went down in this frame, or a stick was pushed.</summary>
    public static bool AnyPadButtonDown
    {
        get
        {
            foreach (var pad in connected)
                if (pad.anyButtonDown)
                    return true;
            return Array.Exists(players, static player => player.pushedStick);
        }
    }

    /// <summary>The button that pauses a level went down in this frame, whatever it does in menus.</summary>
    public static bool PauseButtonDown =>
        Array.Exists(players, static player => player.Is(PadAction.gameplayCancel, ZVButtonState.WentDown));

    /// <summary>All buttons that went down in this frame on the pads of either player, one bit each.</summary>
    public static uint buttonsDown => players[0].buttonsDown | players[1].buttonsDown;

    public static PadPlayer Get(int number) => players[number];

    internal static void ResetStatics()
    {
        players[0] = new PadPlayer();
        players[1] = new PadPlayer();
        connected.Clear();
        places.Clear();
        lastActive = null;
        lostPad = lostPadSinceRead = false;
    }

    public static void Connect(Pad pad)
    {
        var place = 0;
        while (places.ContainsValue(place))
            place++;
        places[pad] = place;
        connected.Add(pad);
        ShareOut();
    }

    public static void Disconnect(Pad pad)
    {
        lostPadSinceRead = true;
        connected.Remove(pad);
        places.Remove(pad);
        if (lastActive == pad)
            lastActive = null;
        ShareOut();
    }

    /// <summary>
    /// Runs before <see cref="Read"/> while the players take their pads. If both have taken pads of the same player, beside a spare one, the one
    /// who pressed last gets the place of the spare pad.
    /// </summary>
    internal static void PartHolders()
    {
        if (connected.Count <= players.Length)
            return;
        var held = connected.FindAll(IsHeld);
        if (held.Count < players.Length || held.Exists(pad => places[pad] % 2 != places[held[0]] % 2))
            return;
        var last = held.MaxBy(static pad => pad.lastUsed)!;
        if (connected.Find(pad => places[pad] % 2 != places[last] % 2) is not { } spare)
            return;
        (places[last], places[spare]) = (places[spare], places[last]);
        ShareOut();
    }

    /// <summary>Reads all pads. Runs at the start of each frame.</summary>
    internal static void Read()
    {
        (lostPad, lostPadSinceRead) = (lostPadSinceRead, false);
        if (Engine.Input.anyKeyDown)
            lastActive = null;
        foreach (var pad in connected)
            if (pad.anyButtonDown || Engine.Input.lastActivePad == pad && StickIsOut(pad))
                lastActive = pad;
        foreach (var player in players)
            player.Read();
    }

    private static bool IsHeld(Pad pad)
    {
        for (var button = PadButton.South; button <= PadButton.RightTrigger; button++)
            if (pad.Get(button))
                return true;
        return false;
    }

    private static bool StickIsOut(Pad pad) => MathF.Max(pad.leftStick.LengthSquared(), pad.rightStick.LengthSquared()) > 0.25f;

    private static void ShareOut()
    {
        foreach (var player in players)
            player.pads.Clear();
        foreach (var pad in connected)
            players[places[pad] % 2].pads.Add(pad);
        // Whoever has none gets the one that is most likely a spare. If it is the only one, both have it.
        if (connected.Count > 0 && Array.Find(players, static player => player.pads.Count == 0) is { } other)
        {
            var spare = connected.MaxBy(static pad => places[pad])!;
            if (connected.Count > 1)
                players[places[spare] % 2].pads.Remove(spare);
            other.pads.Add(spare);
        }
        // If two players share a pad, player 0 gets its right half.
        players[0].layout = connected.Count == 1 ? PadLayout.SplitRight : PadLayout.Default;
        players[1].layout = connected.Count == 1 ? PadLayout.SplitLeft : PadLayout.Default;
    }
}
