namespace Zomvara;

/// <summary>
/// What the players press, read once a frame by the scene before anything else runs. Each player has two sources, pads or buttons and the
/// default of the device, and an emulated key through which the game itself plays.
/// </summary>
public static partial class ZVInput
{
    /// <summary>Where only taps count, a press counts as held for this many seconds.</summary>
    public const float tHold = 0.25f;

    private const double SecondsTogether = 0.25;

    /// <summary>Each source of presses has so many bits in the keys of a player.</summary>
    private const int KeysOfSource = 32;
    private const int KeysOfAll = 4 * KeysOfSource;

    public static ZVInputType? p1;

    public static ZVInputType? p2;

    public static ZVInputType? p1Default;

    public static ZVInputType? p2Default;
    public static List<ZVInputType> allInputs = [];
    public static PlayerEmuState[] emuStates = [new(0), new(1)];

    public static bool p1Press;

    public static bool p1IsPressed;

    public static bool p1Release;
    public static float p1HoldTime;
    public static bool p2Press;
    public static bool p2IsPressed;
    public static bool p2Release;
    public static float p2HoldTime;
    public static bool anyPlayerPress;
    public static bool anyPlayerIsPressed;
    public static bool anyPlayerRelease;

    public static bool skipPressed;

    public static bool restartPressed;

    public static bool quitPressed;
    public static bool cancelPress;
    public static bool cancelIsPressed;
    public static bool cancelRelease;
    public static bool leftPress;
    public static bool leftIsPressed;
    public static bool leftRelease;
    public static bool rightPress;
    public static bool rightIsPressed;
    public static bool rightRelease;
    public static bool upPress;
    public static bool upIsPressed;
    public static bool upRelease;
    public static bool downPress;
    public static bool downIsPressed;
    public static bool downRelease;
    public static bool finerControlPress;
    public static bool finerControlIsPressed;
    public static bool finerControlRelease;
    public static bool faceLeftPress;
    public static bool faceLeftIsPressed;
    public static bool faceLeftRelease;
    public static bool faceUpPress;
    public static bool faceUpIsPressed;
    public static bool faceUpRelease;
    public static bool selectPress;
    public static bool selectIsPressed;
    public static bool selectRelease;
    public static float xAxis;
    public static float yAxis;

    private static Seats seats = new();
    private static int touchBlockedFrame = -1;
    private static int lastUpdateFrame = -1;
    private static int cancelClickFrame = -1;
    private static double cancelledAt;
    private static bool didSetup;

    public static bool persistenceSwapped => Persistence.GetSwapP1AndP2Controls();
    public static bool actuallySwapped => p1?.schemeIndex == 1;
    public static int p1SetupIndex => persistenceSwapped ? 1 : 0;
    public static int p2SetupIndex => 1 - p1SetupIndex;
    public static bool editorMode => ZVBase.editorMode;

    /// <summary>
    /// What the players' devices are used for now. While the editor is open, it decides this for the level that it plays.
    /// </summary>
    public static InputContext context
    {
        get
        {
            if (editorMode)
                return ZVBase.editor.inputContext;
            return scnBase.instance.Exists() ? scnBase.instance.inputContext : default;
        }
    }
    public static bool switchJoyConPlayers => Preferences.GetInt("PlayerSwap") == 1;

    /// <summary>Set for this frame when a touch has already done something else, such as pressing a button on the screen.</summary>
    public static bool touchBlocked
    {
        get => touchBlockedFrame == Time.frameCount;
        set => touchBlockedFrame = value ? Time.frameCount : -1;
    }

    public static bool key1 => Engine.Input.GetKeyDown(Key.Digit1);
    public static bool key2 => Engine.Input.GetKeyDown(Key.Digit2);
    public static bool key3 => Engine.Input.GetKeyDown(Key.Digit3);

    /// <summary>Some key or button of any device went down, or a stick was pushed, and no function key is held with it.</summary>
    public static bool anyKeyDown
    {
        get
        {
            if (!PadPlayers.AnyButtonDown)
                return false;
            for (var key = Key.F1; key <= Key.F12; key++)
                if (Engine.Input.GetKey(key))
                    return false;
            return true;
        }
    }

    public static bool controlIsPressed => OperatingSystem.IsMacOS() ? Engine.Input.command : Engine.Input.control;

    /// <summary>Makes the sources of both players. Later calls do nothing.</summary>
    public static void Setup()
    {
        if (didSetup)
            return;
        didSetup = true;
        Engine.Input.PadConnected -= PadPlayers.Connect;
        Engine.Input.PadConnected += PadPlayers.Connect;
        Engine.Input.PadDisconnected -= PadPlayers.Disconnect;
        Engine.Input.PadDisconnected += PadPlayers.Disconnect;

        if (scnBase.isSwitch)
            Log.Info("ZVInput: Initializing as Switch");
        var buttons = !scnBase.isSwitch && scnBase.isCustomButton;
        p1 = Source(buttons, p1SetupIndex);
        p2 = Source(buttons, p2SetupIndex);
        p1Default = DefaultSource(p1SetupIndex);
        p2Default = DefaultSource(p2SetupIndex);
        allInputs = [p1, p2, p1Default, p2Default];
        emuStates = [new PlayerEmuState(0), new PlayerEmuState(1)];
        SetPlayerSoundPanning();

        static ZVInputType Source(bool buttons, int index) =>
            buttons ? new ZVInputType_CustomButton(index) : new ZVInputType_Joystick(index);
        static ZVInputType DefaultSource(int index) => scnBase.isMobile ? new ZVInputType_Touch(index) : new ZVInputType_Keyboard(index);
    }

    public static void Reinitialize()
    {
        didSetup = false;
        Setup();
    }

    /// <summary>Reads all devices. The scene calls this first in each frame; further calls in the same frame do nothing.</summary>
    public static void Update()
    {
        if (lastUpdateFrame == Time.frameCount)
            return;
        lastUpdateFrame = Time.frameCount;
        var seatsPlayers = GC.twoPlayerMode && context.seatsPlayers;
        if (seatsPlayers)
            PadPlayers.PartHolders();
        PadPlayers.Read();
        KeyHelper.UpdateCurrentInfo(PadPlayers.lastActive);
        p1?.Update();
        p2?.Update();
        p1Default?.Update();
        p2Default?.Update();
        if (p1 is null || p2 is null || p1Default is null || p2Default is null)
            return;

        if (seatsPlayers)
            seats.Follow(held: KeysIn(ZVButtonState.IsDown, UInt128.MaxValue), down: KeysIn(ZVButtonState.WentDown, UInt128.MaxValue));
        ReadMain(ZVPlayer.P1, ref p1Press, ref p1IsPressed, ref p1Release, ref p1HoldTime);
        ReadMain(ZVPlayer.P2, ref p2Press, ref p2IsPressed, ref p2Release, ref p2HoldTime);
        anyPlayerPress = p1Press || p2Press;
        anyPlayerIsPressed = p1IsPressed || p2IsPressed;
        anyPlayerRelease = p1Release || p2Release;

        skipPressed = GetState(ZVInputAction.Skip, ZVButtonState.WentDown);
        restartPressed = GetState(ZVInputAction.Restart, ZVButtonState.WentDown);
        quitPressed = GetState(ZVInputAction.Quit, ZVButtonState.WentDown);
        var cancelWasPressed = cancelIsPressed;
        (cancelPress, cancelIsPressed, cancelRelease) = GetStates(ZVInputAction.Cancel);
        // Two players who go back at the same moment mean one step. One player alone lets go before pressing again.
        if (cancelPress && cancelWasPressed && !cancelRelease && Time.unscaledTime - cancelledAt < SecondsTogether)
            cancelPress = false;
        else if (cancelPress)
            cancelledAt = Time.unscaledTime;
        cancelPress |= cancelClickFrame >= 0 && Time.frameCount == cancelClickFrame + 1;
        cancelRelease |= cancelClickFrame >= 0 && Time.frameCount == cancelClickFrame + 2;
        (leftPress, leftIsPressed, leftRelease) = GetStates(ZVInputAction.Left);
        (rightPress, rightIsPressed, rightRelease) = GetStates(ZVInputAction.Right);
        (upPress, upIsPressed, upRelease) = GetStates(ZVInputAction.Up);
        (downPress, downIsPressed, downRelease) = GetStates(ZVInputAction.Down);
        (finerControlPress, finerControlIsPressed, finerControlRelease) = GetStates(ZVInputAction.FinerControl);
        (faceLeftPress, faceLeftIsPressed, faceLeftRelease) = GetStates(ZVInputAction.FaceLeft);
        (faceUpPress, faceUpIsPressed, faceUpRelease) = GetStates(ZVInputAction.FaceUp);
        (selectPress, selectIsPressed, selectRelease) = GetStates(ZVInputAction.Select);
        xAxis = GetAxis(xAxis: true);
        yAxis = GetAxis(xAxis: false);
        UpdateMenuKeys();
    }

    /// <summary>A button on the screen presses the cancel key for the next frame.</summary>
    public static void CancelByMouse() => cancelClickFrame = Time.frameCount;

    /// <summary>Runs at the end of each frame: emulated keys take the state that was set during the frame.</summary>
    public static void FrameEnd()
    {
        foreach (var emulated in emuStates)
            emulated.FrameEnd();
    }

    public static bool GetState(ZVInputAction action, ZVButtonState state)
    {
        foreach (var source in allInputs)
            if (source.Get(action, state))
                return true;
        return false;
    }

    /// <summary>The keys with which this player presses. Who plays alone has those of both players.</summary>
    public static MainKeys KeysOf(ZVPlayer player)
    {
        var own = player == ZVPlayer.P1 && !GC.twoPlayerMode ? UInt128.MaxValue : SeatOf(player);
        return new(KeysIn(ZVButtonState.WentDown, own), KeysIn(ZVButtonState.IsDown, own), KeysIn(ZVButtonState.WentUp, own));
    }

    /// <summary>One of two players has the pads for himself, however many there are.</summary>
    public static bool padsHaveOneSeat => seats.padsAreApart && hasSeats;

    /// <summary>
    /// When a key of <see cref="KeysOf"/>, given by the number of its bit, went down in this frame (or up), on the clock of the sound.
    /// </summary>
    public static double TimeOfKey(int bit, bool release) => SourceOf(bit)?.TimeOf(bit % KeysOfSource, release) ?? Audio.Time;

    /// <summary>The source of a key of <see cref="KeysOf"/>, given by the number of its bit.</summary>
    public static ZVInputType? SourceOf(int bit) =>
        (bit / KeysOfSource) switch
        {
            0 => p2Default,
            1 => p2,
            2 => p1Default,
            _ => p1,
        };

    /// <summary>The sum of all sticks, from left (-1) to right (1) or from down (-1) to up (1).</summary>
    public static float GetAxis(bool xAxis)
    {
        var sum = 0f;
        foreach (var source in allInputs)
            if (source is ZVInputType_Joystick pad)
                sum += xAxis ? pad.RightAxis + pad.LeftAxis : pad.UpAxis + pad.DownAxis;
        return sum;
    }

    /// <summary>Reads a key in any window of the game. A key cannot be asked whether it is up.</summary>
    public static bool CheckForStateInKey(Key key, ZVButtonState state) =>
        state switch
        {
            ZVButtonState.WentDown => Engine.Input.GetKeyDown(key),
            ZVButtonState.WentUp => Engine.Input.GetKeyUp(key),
            ZVButtonState.IsDown => Engine.Input.GetKey(key),
            _ => false,
        };

    public static bool CheckForStateInKeys(Key[] keys, ZVButtonState state)
    {
        foreach (var key in keys)
            if (CheckForStateInKey(key, state))
                return true;
        return false;
    }

    /// <summary>The two players change sides: their keys, and the sides from which their sounds come.</summary>
    public static void SwapP1AndP2Controls(bool changePersistence)
    {
        p1?.SwapSchemeIndex();
        p1Default?.SwapSchemeIndex();
        p2?.SwapSchemeIndex();
        p2Default?.SwapSchemeIndex();
        seats.Swap();
        if (changePersistence)
            scrConductor.PlayImmediately(
                GC.CursorSound,
                1,
                ZVUtils.GetMixerGroup(MixerPath.LevelInterface),
                1,
                0,
                isBeatSound: false,
                ignoreListenerPause: true
            );
        SetPlayerSoundPanning();
        if (scnGame.instance.Exists())
        {
            scnGame.instance.SwitchPlayers();
            scnGame.instance.LoadPlayerHandPopSounds();
        }
        if (!changePersistence)
            return;
        Persistence.SetSwapP1AndP2Controls(actuallySwapped);
        if (GC.twoPlayerMode)
            Narration.Say(PlayerPositions(), NarrationCategory.Navigation);
    }

    /// <summary>Lets the sounds of each player come from the side on which the player sits.</summary>
    public static void SetPlayerSoundPanning()
    {
        GC.TWO_PLAYER_PANNING_STRENGTH = Persistence.GetPanningStrength2P() * 0.01f;
        GC.PanP1 = Pan(p1);
        GC.PanP2 = Pan(p2);

        static float Pan(ZVInputType? source) =>
            source?.schemeIndex == 1 ? -GC.TWO_PLAYER_PANNING_STRENGTH : GC.TWO_PLAYER_PANNING_STRENGTH;
    }

    internal static void ResetStatics()
    {
        p1 = p2 = p1Default = p2Default = null;
        allInputs = [];
        emuStates = [new(0), new(1)];
        touchBlockedFrame = lastUpdateFrame = cancelClickFrame = -1;
        didSetup = false;
        seats = new();
        p1Press = p1IsPressed = p1Release = p2Press = p2IsPressed = p2Release = false;
        anyPlayerPress = anyPlayerIsPressed = anyPlayerRelease = skipPressed = restartPressed = quitPressed = false;
        p1HoldTime = p2HoldTime = xAxis = yAxis = 0;
        cancelledAt = lastPressAt = openedAt = 0;
        menuPress = lastPress = openingPress = 0;
        keptPresses.Clear();
        confirmPress = false;
        (cancelPress, cancelIsPressed, cancelRelease) =
            (leftPress, leftIsPressed, leftRelease) =
            (rightPress, rightIsPressed, rightRelease) =
            (upPress, upIsPressed, upRelease) =
            (downPress, downIsPressed, downRelease) =
            (finerControlPress, finerControlIsPressed, finerControlRelease) =
            (faceLeftPress, faceLeftIsPressed, faceLeftRelease) =
            (faceUpPress, faceUpIsPressed, faceUpRelease) =
            (selectPress, selectIsPressed, selectRelease) =
                (false, false, false);
    }

    /// <summary>In the editor, and while the only pad is lost, both players have halves of what is there.</summary>
    private static bool hasSeats => GC.twoPlayerMode && !editorMode && (!seats.padsAreApart || PadPlayers.hasPad);

    private static UInt128 SeatOf(ZVPlayer player) => hasSeats ? seats.KeysOf(player) : Seats.HalfOf(player);

    /// <summary>Those of these keys that are in this state. Each source has its own bits.</summary>
    private static UInt128 KeysIn(ZVButtonState state, UInt128 among)
    {
        UInt128 keys = 0;
        for (var bit = 0; bit < KeysOfAll; bit += KeysOfSource)
            if ((uint)(among >> bit) is not 0 and var ofSource && SourceOf(bit) is { } source)
                keys |= (UInt128)(source.MainKeys(state) & ofSource) << bit;
        return keys;
    }

    /// <summary>Some key with which this player presses is in this state.</summary>
    private static bool IsMain(ZVPlayer player, ZVButtonState state)
    {
        var own = SeatOf(player);
        for (var bit = 0; bit < KeysOfAll; bit += KeysOfSource)
            if (
                (uint)(own >> bit) is not 0 and var ofSource
                && SourceOf(bit) is { } source
                && source.Main(state)
                && (source.MainKeys(state) & ofSource) != 0
            )
                return true;
        return false;
    }

    private static void ReadMain(ZVPlayer player, ref bool press, ref bool isPressed, ref bool release, ref float holdTime)
    {
        var emulated = emuStates[(int)player];
        press = IsMain(player, ZVButtonState.WentDown) || emulated.GetKey(PlayerEmuKey.Down);
        if (!scnGame.tapsOnly)
        {
            isPressed = IsMain(player, ZVButtonState.IsDown) || emulated.GetKey(PlayerEmuKey.IsDown);
            release = IsMain(player, ZVButtonState.WentUp) || emulated.GetKey(PlayerEmuKey.Up);
            return;
        }
        // A held beat ends with a second tap, so the releases of the game's own presses count as taps too.
        press = press || emulated.GetKey(PlayerEmuKey.Up);
        holdTime = press ? tHold : MathF.Max(holdTime - ZVTime.deltaTimeIndependentPauseAffected, 0);
        isPressed = holdTime > 0;
        release = false;
    }

    private static (bool press, bool isPressed, bool release) GetStates(ZVInputAction action) =>
        (GetState(action, ZVButtonState.WentDown), GetState(action, ZVButtonState.IsDown), GetState(action, ZVButtonState.WentUp));

    /// <summary>Tells who plays on which side, for players who listen.</summary>
    public static string PlayerPositions()
    {
        var (one, two) = (ZVString.Get("narration.gameplay.player1"), ZVString.Get("narration.gameplay.player2"));
        return ZVString
            .Get("narration.gameplay.playerPositions")
            .Replace("[playerRight]", actuallySwapped ? two : one)
            .Replace("[playerLeft]", actuallySwapped ? one : two);
    }
}
