namespace Zomvara;

/// <summary>Pauses the level when a pad on which somebody plays loses its connection.</summary>
public sealed class PadBreak : ZVBase
{
    /// <summary>
    /// A player who used a pad shortly before the level still holds it when the first beats come. Other pads lie beside the keyboard, and
    /// may switch themselves off.
    /// </summary>
    private const double SecondsBeforeLevel = 60;

    private enum Loss
    {
        None,

        /// <summary>Somebody plays without a pad until the level is paused, which the story may not allow yet.</summary>
        New,

        /// <summary>The players have a pause in which they can bring a pad back or go on without one.</summary>
        Known,
    }

    private Loss loss;
    private double playsSince;

    /// <summary>Pads that were connected after a loss. Somebody plays on them, also before their first press.</summary>
    private readonly HashSet<Pad> broughtBack = [];

    /// <summary>Both players have to find their keys on the pad that is left, or on the keyboard, and don't know it yet.</summary>
    private bool sharesSinceLoss;

    /// <summary>Somebody plays without a pad, and the players may not know it yet.</summary>
    public bool hasLostPad => loss == Loss.New;

    protected override void OnCreate()
    {
        base.OnCreate();
        playsSince = Time.unscaledTime - SecondsBeforeLevel;
        Engine.Input.PadDisconnected += NoteLoss;
        Engine.Input.PadConnected += NoteReturn;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Engine.Input.PadDisconnected -= NoteLoss;
        Engine.Input.PadConnected -= NoteReturn;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (loss == Loss.New && game.needsPlayers && !game.paused)
        {
            game.PauseForLostDevice();
            loss = game.paused ? Loss.Known : Loss.New;
        }
        // Whoever loses a pad in a pause presses there to go on without it. "Continue" may have been pressed just before the loss.
        else if (loss == Loss.New && game.paused && PadPlayers.AnyButtonDown)
            loss = Loss.Known;
        // A level that begins by itself will need the players in a moment. All others wait for them.
        var beginsByItself = game is { currentLevel: not null, startTheGameCalled: false, showLoadingScreen: false };
        if (!game.paused && (loss == Loss.Known || !game.needsPlayers && !beginsByItself))
            loss = Loss.None;
        sharesSinceLoss &= GC.twoPlayerMode && !PadPlayers.eachHasPad && !ZVInput.padsHaveOneSeat;
        if (!sharesSinceLoss || game.paused || !game.startTheGameCalled)
            return;
        sharesSinceLoss = false;
        game.statusText.SetStatusText(ZVString.Get(PadPlayers.hasPad ? "status.sharedPad" : "status.sharedKeyboard"), narrate: true);
    }

    private void NoteLoss(Pad pad)
    {
        if (!broughtBack.Remove(pad) && pad.lastUsed < playsSince)
            return;
        loss = Loss.New;
        sharesSinceLoss = true;
    }

    private void NoteReturn(Pad pad)
    {
        if (loss == Loss.None)
            return;
        loss = Loss.Known;
        broughtBack.Add(pad);
    }
}
