using System.Numerics;

namespace Zomvara;

/// <summary>
/// One arm that reaches in from its side of the picture and presses the big button under its hand. The left one is the right one mirrored.
/// </summary>
public sealed partial class ZVArm : ZVBase
{
    public const string PressAnimation = "press";
    public const string NotPressAnimation = "notpress";

    /// <summary>How far the arm lies below its button.</summary>
    public const float HandButtonDiffY = 6;

    /// <summary>How far it reaches when one plays.</summary>
    public const float OnePlayerX = 282;

    /// <summary>How far it reaches when two play.</summary>
    public const float TwoPlayerX = 200;

    /// <summary>Out of sight.</summary>
    public const float HiddenX = -20;

    private const float ButtonRiseSeconds = 0.5f;

    private const float ShortestPress = 0.05f;

    // Set by the controller
    public scrHandController controller = null!;
    public ZVPlayer player;
    public Entity hand = null!;
    public Entity button = null!;
    public Entity buttonEffect = null!;
    public SpriteRenderer drawing = null!;

    public Entity[] allSprites = [];

    /// <summary>Sprites that get no border.</summary>
    public Entity[] dontOutline = [];

    // What was asked for last, to be done again
    public HandAction lastAction = HandAction.Unset;
    public float lastDuration;
    public bool lastTogglingBothHands;

    public bool handPressed;

    /// <summary>It stays down until the end of the beat that its computer player holds.</summary>
    public bool isHeldByComputer;

    public bool isRaised;

    public bool isShown;

    public bool isCatching;

    /// <summary>With taps only there is no release: seconds that the hand stays down.</summary>
    public float holdTime;
    public HandAction currentAction = HandAction.Hide;
    public bool cpuCanUse = true;
    public bool playerCanUse = true;

    /// <summary>The computer player whose rows this arm presses for; Zuda is nobody.</summary>
    public Character cpuOwner = Character.Zuda;

    /// <summary>The button comes and goes with the arm.</summary>
    public bool moveButtonWithArm = true;
    public Tween? xTween;
    public Tween? yTween;

    public float onePlayerX => ProcessXOffset(OnePlayerX);
    public float twoPlayerX => ProcessXOffset(TwoPlayerX);
    public float hiddenX => ProcessXOffset(HiddenX);

    /// <summary>
    /// What the arm was told during the opening, in its order. A level that begins in a later bar has told it much by then, and whether the arm
    /// is in and whether it is up can come from different commands.
    /// </summary>
    private readonly List<(HandAction Action, float Duration, bool TogglingBothHands, bool ForceRaise)> waiting = [];

    /// <summary>What the arm does or, during the opening, will do after it.</summary>
    public HandAction finalAction => waiting is [.., var last] ? last.Action : currentAction;

    private readonly HeldPress heldPress = new();

    /// <summary>In the last frame the player held a beat. Further presses belong to it.</summary>
    private bool wasHolding;
    private bool setup;
    private bool isMirrored => transform.localScale.X < 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        SetUp();
    }

    /// <summary>Once; the controller needs its arms before their turn comes.</summary>
    public void SetUp()
    {
        if (setup)
            return;
        setup = true;
        allSprites = [hand, button, buttonEffect];
        dontOutline = [buttonEffect];
        buttonEffect.usesOwnShaderData = true;
        hand.nonChildRenderersToUpdate.Add(drawing);
        SetUpLook();
        Toggle(HandAction.Hide, 0, togglingBothHands: false, forceRaise: true);
        UpdateVisibility();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (playerCanUse && game is { paused: false } play && (play.receptive || play.levelFinishedLoading))
            FollowPlayer();
    }

    /// <summary>
    /// Coming in and leaving (sideways) don't disturb rising and sinking, so an arm that is told both in one frame does both.
    /// </summary>
    public void Toggle(HandAction action, float duration, bool togglingBothHands = false, bool forceRaise = true)
    {
        lastAction = action;
        lastDuration = duration;
        lastTogglingBothHands = togglingBothHands;
        // The opening belongs to the hands above all rooms; the others take their places after it.
        var opening = game?.handControllerOnTop is { startingAnimation: true };
        if (opening && !controller.isOnTop)
        {
            waiting.Add((action, duration, togglingBothHands, forceRaise));
            return;
        }
        foreach (var sprite in allSprites)
            sprite.sprite.KillAllTweens();
        switch (action)
        {
            case HandAction.Show:
                // Who was told to rise and then to come in has not risen yet.
                if (!isShown || currentAction is HandAction.Hide or HandAction.Lower)
                {
                    SetX(hiddenX);
                    if (forceRaise)
                    {
                        yTween?.Kill();
                        isRaised = true;
                        SetY(controller.currentVisibleY);
                    }
                }
                isShown = true;
                UpdateVisibility();
                DOMoveX(togglingBothHands ? twoPlayerX : onePlayerX, duration);
                break;
            case HandAction.Hide:
                DOMoveX(hiddenX, duration, () => Leave(ref isShown));
                break;
            case HandAction.Raise:
                isRaised = true;
                UpdateVisibility();
                DOMoveY(controller.currentVisibleY, duration);
                break;
            case HandAction.Lower:
                DOMoveY(scrHandController.HiddenY, duration, () => Leave(ref isRaised), unscaled: opening);
                break;
        }
        currentAction = action;
    }

    /// <summary>Does again what was asked for last, and before that what has waited for the end of the opening.</summary>
    public void ToggleLast()
    {
        if (lastAction == HandAction.Unset)
            return;
        var told = waiting.ToArray();
        waiting.Clear();
        foreach (var (action, _, both, raises) in told.SkipLast(1))
            Toggle(action, 0, both, raises);
        if (told is [.., var last])
            Toggle(last.Action, last.Duration, last.TogglingBothHands, last.ForceRaise);
        else
            Toggle(lastAction, lastDuration, lastTogglingBothHands);
    }

    public void UnsetLast()
    {
        lastAction = HandAction.Unset;
        waiting.Clear();
    }

    public void HideInstant()
    {
        KillMovementTweens();
        Toggle(HandAction.Hide, 0);
    }

    public void KillMovementTweens()
    {
        xTween?.Kill();
        yTween?.Kill();
    }

    public void SetX(float x)
    {
        transform.x = x;
        if (moveButtonWithArm)
            button.transform.x = x;
    }

    public void SetY(float y)
    {
        transform.y = y - HandButtonDiffY;
        if (moveButtonWithArm)
            button.transform.y = y;
    }

    public void DOMoveX(float xTarget, float duration, Action? then = null) =>
        Tween.Replace(
            ref xTween,
            Tween.To(
                () => transform.x,
                SetX,
                xTarget,
                duration,
                new()
                {
                    ease = Ease.OutExpo,
                    target = this,
                    onComplete = then,
                }
            )
        );

    public void DOMoveY(float yTarget, float duration, Action? then = null, bool unscaled = false) =>
        Tween.Replace(
            ref yTween,
            Tween.To(
                () => transform.y + HandButtonDiffY,
                SetY,
                yTarget,
                duration,
                new()
                {
                    target = this,
                    onComplete = then,
                    unscaled = unscaled,
                }
            )
        );

    /// <summary>Shows the button without its arm. It rises from the lower edge of the picture, at this x.</summary>
    public void ShowHandButtons(float x)
    {
        button.gameObject.SetActive(true);
        button.transform.localPosition = new Vector3(x, 0, 0);
        button.transform.TweenLocalY(controller.currentVisibleY, ButtonRiseSeconds);
    }

    public void Press()
    {
        handPressed = true;
        holdTime = ShortestPress;
        ShowPose();
        if (IsSlidingIn)
            return;
        button.PlayAnim(PressAnimation);
        buttonEffect.PlayAnim(PressAnimation);
    }

    public void Depress()
    {
        if (!handPressed)
            return;
        handPressed = false;
        holdTime = 0;
        ShowPose();
        if (!IsSlidingIn)
            button.PlayAnim(NotPressAnimation);
    }

    /// <summary>With force it is in and up, or neither; otherwise the picture alone changes.</summary>
    public void SetVisible(bool visible, bool force)
    {
        if (force)
            isShown = isRaised = visible;
        gameObject.SetActive(visible);
        if (moveButtonWithArm)
            button.gameObject.SetActive(visible);
    }

    public void UpdateVisibility() => SetVisible(isRaised && isShown, force: false);

    private bool IsSlidingIn => controller.slidingIn || game?.handControllerOnTop is { slidingIn: true };

    private void Leave(ref bool state)
    {
        state = false;
        UpdateVisibility();
    }

    /// <summary>From the arm's own edge of the picture, which may be narrower than usual.</summary>
    private float ProcessXOffset(float offset)
    {
        var width = scrVfxControl.ZVWidth;
        var scale = 1f;
        if (!controller.isOnTop)
            scale = game?.rooms.ElementAtOrDefault(controller.room)?.zvCamera.customScale.X ?? FirstWindowScale;
        var beyond = width * (scale - 1) * 0.5f;
        return isMirrored ? offset - beyond : width + beyond - offset;
    }

    private static float FirstWindowScale => game?.shownWindows?.dancers[0].windowScale.X ?? 1;

    private void FollowPlayer()
    {
        var emulated = ZVInput.emuStates[player == ZVPlayer.P2 ? 1 : 0];
        // While one plays alone, only the game itself moves the second player's arm.
        var keys = player == ZVPlayer.P2 && !GC.twoPlayerMode ? default : ZVInput.KeysOf(player);
        var press = keys.Down != 0 || emulated.GetKey(ZVInput.PlayerEmuKey.Down);
        var isNew = press && !wasHolding;
        var release = heldPress.Follow(keys, isNew) || emulated.GetKey(ZVInput.PlayerEmuKey.Up);
        wasHolding = game?.playerCaughtHoldBeat[(int)player] is not null;

        holdTime = MathF.Max(0, holdTime - Time.unscaledDeltaTime);
        if (press && (!handPressed || isNew))
            Press();
        else if (
            handPressed
            && (release && !scnGame.tapsOnly || scnGame.tapsOnly && holdTime == 0)
            && !scrPlayerbox.ListAll().Exists(static box => box.holdAssist)
        )
            Depress();
    }
}
