namespace Zomvara;

/// <summary>Pauses the level when a pad on which somebody plays loses its connection.</summary>
public sealed class PadBreak : ZVBase
{
    /// <summary>
    /// A player who used a pad shortly before the level still holds it when the first beats come. Other pads lie beside the keyboard, and
    /// may switch themselves off.
    /// </summary>
    private const double SecondsBeforeLevel = 60;

    private double playsSince;

    /// <summary>Pads that were connected in the pause after a loss. Somebody plays on them, also before their first press.</summary>
    private readonly HashSet<Pad> broughtBack = [];

    private bool waitsForPads;

    /// <summary>
    /// Somebody plays without a pad until the level is paused. The story may not allow that yet, or somebody has just pressed "Continue" in the
    /// pause before.
    /// </summary>
    public bool hasLostPad { get; private set; }

    /// <summary>Both players have to find their buttons on the pad that is left, and don't know it yet.</summary>
    private bool sharesSinceLoss;

    protected override void OnCreate()
    {
        base.OnCreate();
        playsSince = Time.unscaledTime - SecondsBeforeLevel;
        Engine.Input.PadDisconnected += NoteLoss;
        Engine.Input.PadConnected += ForgetLoss;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Engine.Input.PadDisconnected -= NoteLoss;
        Engine.Input.PadConnected -= ForgetLoss;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (hasLostPad && game.needsPlayers && !game.paused)
        {
            game.PauseForLostDevice();
            hasLostPad = !game.paused;
        }
        // A level that begins by itself will need the players in a moment. All others wait for them.
        var beginsByItself = game is { currentLevel: not null, startTheGameCalled: false, showLoadingScreen: false };
        // Whoever presses in a pause after the loss goes on without the pad.
        hasLostPad &= game.paused ? !PadPlayers.AnyButtonDown : game.needsPlayers || beginsByItself;
        waitsForPads &= game.paused || hasLostPad;
        sharesSinceLoss &= PadPlayers.isShared;
        if (!sharesSinceLoss || game.paused || !game.startTheGameCalled)
            return;
        sharesSinceLoss = false;
        game.statusText.SetStatusText(ZVString.Get("status.sharedPad"), narrate: true);
    }

    private void NoteLoss(Pad pad)
    {
        if (broughtBack.Remove(pad) || pad.lastUsed >= playsSince)
            hasLostPad = sharesSinceLoss = waitsForPads = true;
    }

    private void ForgetLoss(Pad pad)
    {
        hasLostPad = false;
        if (waitsForPads)
            broughtBack.Add(pad);
    }
}
