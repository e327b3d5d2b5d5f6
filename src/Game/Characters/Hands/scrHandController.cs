/*
 * Builds a pair of arms and turns commands for the pair into calls on each ZVArm: sliding
 * sideways, rising and sinking, and presses for computer rows. Make wires the objects together,
 * and OnCreate then sets the arms up and colours them. While the controller above all rooms has
 * startingAnimation set, arms of the rooms queue their Toggle calls; OnTopHandForceUpdate clears
 * the flag and lets them catch up. A slide raises slidingIn until Settle lowers it, and the arms
 * read that flag when they are pressed.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>The arms of one room, or those above all rooms: player 1 presses with the right one, player 2 with the left one.</summary>
public sealed class scrHandController : ZVBase
{
    public const int OnTopRoomIndex = 4;

    /// <summary>The height of raised arms.</summary>
    public const float DefaultVisibleY = 50;

    /// <summary>The height of lowered arms.</summary>
    public const float HiddenY = 0;

    /// <summary>How many seconds the arms need to slide in.</summary>
    public const float MoveTime = 0.75f;

    /// <summary>How many seconds the arms need to rise or sink.</summary>
    public const float ChangeYDuration = 0.25f;

    /// <summary>A slide has slowed down so much by then that the arm seems to have arrived.</summary>
    private const float SettledBeforeEnd = 0.38f;
    private const int SettleJitterCount = 10;
    private const int SettleJitterAmount = 2;
    private const float ComputerPressSeconds = 0.1f;
    private const float LongComputerPressSeconds = 0.3f;

    // The pieces of a hand are drawn in front of all rows.
    public const int ButtonOrder = 500;
    /// <summary>
    /// Higher orders lie in front: the effect covers the button, the hand covers the effect, and
    /// the sleeve covers the hand.
    /// </summary>
    private const int EffectOrder = 501;
    private const int HandOrder = 502;
    private const int SleeveOrder = 503;

    public ZVArm leftArm = null!;

    public ZVArm rightArm = null!;

    /// <summary>0 to 3, or <see cref="OnTopRoomIndex"/>.</summary>
    public int room;

    /// <summary>Only the hands above all rooms move; the others remember what they were told.</summary>
    public bool startingAnimation = true;
    /// <summary>
    /// While this is set, presses and releases change the hand's pose but leave the button's clip
    /// alone. Arms of the rooms also heed the flag of the controller above them.
    /// </summary>
    public bool slidingIn;

    /// <summary>Off: hands that are lowered stay there.</summary>
    public bool shouldShow = true;
    /// <summary>
    /// Arms read it when they are told to move, so changing it does not by itself shift an arm that
    /// is already up.
    /// </summary>
    public float currentVisibleY = DefaultVisibleY;
    public bool rightArmIsCPU;
    /// <summary>
    /// What Show last carried out. A raise refused by shouldShow and a lowering from a cutscene
    /// leave it unchanged.
    /// </summary>
    public HandAction lastHandAction = HandAction.Lower;

    /// <summary>
    /// Null until aligning is first switched on; after that the same component is kept and merely
    /// enabled or disabled.
    /// </summary>
    private scrExecuteOnUpdate? alignWithRoomComp;
    private Tween? settleDelayedCall;

    public bool isOnTop => room == OnTopRoomIndex;
    /// <summary>
    /// When off, the arms move and hide without their buttons, so a button can stand alone.
    /// </summary>
    public bool moveButtonsWithArms
    {
        set => leftArm.moveButtonWithArm = rightArm.moveButtonWithArm = value;
    }

    public static scrHandController Make(Transform parent, int room) =>
        GameObject.Assemble(() =>
        {
            var hands = new GameObject($"Hands {room}", parent).AddComponent<scrHandController>();
            hands.room = room;
            // Room 2, for example, stands at twice RoomsXOffset, while the hands above all rooms
            // stay at the parent's origin.
            if (room != OnTopRoomIndex)
                hands.transform.x = room * ZVRoom.RoomsXOffset;
            // The negative scale does more than mirror the picture: ZVArm reads its sign to decide
            // from which edge the arm reaches in.
            hands.leftArm = Arm("LeftArm", ZVPlayer.P2, -1);
            hands.rightArm = Arm("RightArm", ZVPlayer.P1, 1);
            return hands;

            ZVArm Arm(string name, ZVPlayer player, float side)
            {
                var arm = new GameObject(name, hands.transform)
                {
                    transform = { localScale = new Vector3(side, 1, 1) },
                }.AddComponent<ZVArm>();
                // ZVArm.SetUp works out its hidden position through the controller and its button
                // through the player, so both must be assigned before it runs.
                arm.controller = hands;
                arm.player = player;
                arm.hand = Piece("Hand", arm.transform, "HandGrey_Hand_Indexed", HandOrder);
                arm.drawing = new GameObject("Sleeve", arm.transform).AddComponent<SpriteRenderer>();
                arm.drawing.sprite = Resources.LoadSprite("Hands/Sleeve", "sleeve");
                arm.drawing.sortingOrder = SleeveOrder;
                // The button hangs beside the arm, not under it, so that it can stay when the arm
                // moves. It therefore needs its own copy of the mirroring scale.
                arm.button = Piece(name + "Button", hands.transform, "HandGreyButton", ButtonOrder);
                arm.button.transform.localScale = arm.transform.localScale;
                arm.buttonEffect = Piece("Effect", arm.button.transform, "HandGreyButtonEffect", EffectOrder);
                // Empty at first, so the effect shows nothing until a press plays its clip.
                arm.buttonEffect.sprite.sprite = null;
                return arm;
            }

            static Entity Piece(string name, Transform parent, string sheet, int order) =>
                RowTemplate.Piece(parent, name, "Hands/" + sheet, order);
        });

    protected override void OnCreate()
    {
        base.OnCreate();
        // Setting up comes first: it makes the materials that SetSkin fills and the sprite list
        // that SetHandsInFront walks through. SetUp runs its body once, so the arms' own OnCreate
        // does not repeat it.
        leftArm.SetUp();
        rightArm.SetUp();
        rightArm.SetSkin(Persistence.p1Skin);
        leftArm.SetSkin(Persistence.p2Skin);
        SetHandsInFront(isOnTop, beforeGameStart: false);
    }

    public void SetHandsInFront(bool inFront, bool beforeGameStart)
    {
        leftArm.SetHandsInFront(inFront, beforeGameStart);
        rightArm.SetHandsInFront(inFront, beforeGameStart);
    }

    public void HideInstant()
    {
        if (!gameObject.activeInHierarchy)
            return;
        // The pending Settle would shake the picture for a slide that no longer happens. As it
        // will not run, slidingIn has to be cleared here, or the buttons would stop answering
        // presses.
        settleDelayedCall?.Kill();
        slidingIn = false;
        leftArm.HideInstant();
        rightArm.HideInstant();
    }

    public void SlideIn(float moveTimeMultiplier = 1) =>
        UpdateHandsPositions(GC.twoPlayerMode ? HandUpdateType.BothHands : HandUpdateType.RightHand, moveTimeMultiplier);

    /// <summary>
    /// An arm that the type does not name is sent out of sight in the same time as the other comes
    /// in.
    /// </summary>
    public void UpdateHandsPositions(HandUpdateType handType, float moveTimeMultiplier = 1, bool shakeOnSettle = true)
    {
        if (!gameObject.activeInHierarchy)
            return;
        var seconds = moveTimeMultiplier * MoveTime;
        // Short arms reach to TwoPlayerX (200) instead of OnePlayerX (282). BothHands counts as
        // short because the two share the picture.
        var isShort = handType is HandUpdateType.LeftHandShort or HandUpdateType.RightHandShort or HandUpdateType.BothHands;
        Move(leftArm, handType is HandUpdateType.LeftHand or HandUpdateType.LeftHandShort or HandUpdateType.BothHands);
        Move(rightArm, handType is HandUpdateType.RightHand or HandUpdateType.RightHandShort or HandUpdateType.BothHands);
        slidingIn = true;
        // At the usual speed Settle comes after 0.75 - 0.38 = 0.37 seconds, with a multiplier of 2
        // after 1.12. A multiplier of 0.5 would give a negative delay, hence the floor of 0. A new
        // slide replaces the call that is still pending.
        Tween.Replace(
            ref settleDelayedCall,
            Tween.Call(MathF.Max(0, seconds - SettledBeforeEnd), () => Settle(shakeOnSettle), new() { target = this })
        );

        void Move(ZVArm arm, bool shows) => arm.Toggle(shows ? HandAction.Show : HandAction.Hide, seconds, shows && isShort);
    }

    public void Settle(bool shake)
    {
        if (!gameObject.activeInHierarchy)
            return;
        // Lowered even when no shake is wanted, since the buttons wait for it.
        slidingIn = false;
        if (!shake)
            return;
        ZVUtils.Shake(gm?.hudCamera, SettleJitterCount, SettleJitterAmount);
        // Before the first press the curtain hides all that this camera shows, and the hands lie on it.
        if (isOnTop && game is { waitingHandsCamera: { enabled: true } hands })
            ZVUtils.Shake(hands, SettleJitterCount, SettleJitterAmount);
    }

    /// <summary>The buttons rise where the hands will come to.</summary>
    public void ShowHandButtons()
    {
        // When one plays alone, the left button is not raised.
        if (GC.twoPlayerMode)
            leftArm.ShowHandButtons(leftArm.twoPlayerX);
        rightArm.ShowHandButtons(GC.twoPlayerMode ? rightArm.twoPlayerX : rightArm.onePlayerX);
    }

    /// <summary>Raises or lowers both arms.</summary>
    public void Show(
        bool show,
        bool instant = false,
        bool deactivateAfterHiding = false,
        bool updateHandsAfterHiding = false,
        bool fromCutscene = false
    )
    {
        if (!gameObject.activeInHierarchy)
            return;
        // Instant still goes through Toggle and the delayed call below, with a duration of 0.
        var seconds = instant ? 0 : ChangeYDuration;
        if (show)
        {
            // Blocks raising alone; lowering goes ahead whatever shouldShow says.
            if (!shouldShow)
                return;
            Both(HandAction.Raise);
            lastHandAction = HandAction.Raise;
            return;
        }
        Both(HandAction.Lower);
        if (!fromCutscene)
            lastHandAction = HandAction.Lower;
        // Runs on unscaled time, so a slowed or stopped game clock does not hold it back.
        Tween.Call(
            seconds,
            () =>
            {
                // The hands are let go after the time for sinking has passed, not at its start.
                // Depress does nothing for a hand that is not pressed.
                leftArm.Depress();
                rightArm.Depress();
                // Deactivating wins if both options are given; the update is then left out.
                if (deactivateAfterHiding)
                    gameObject.SetActive(false);
                else if (updateHandsAfterHiding)
                    OnTopHandForceUpdate();
            },
            new() { unscaled = true, target = this }
        );

        void Both(HandAction action)
        {
            leftArm.Toggle(action, seconds);
            rightArm.Toggle(action, seconds);
        }
    }

    /// <summary>The opening is over: all hands do what they were told meanwhile.</summary>
    public void OnTopHandForceUpdate()
    {
        if (startingAnimation && isOnTop)
        {
            // Takes the hands from the layer over the curtain to the HUD layer before the waiting
            // camera is switched off.
            SetHandsInFront(inFront: true, beforeGameStart: false);
            game.waitingHandsCamera.enabled = false;
        }
        // Must come before ToggleLast: while the top controller's flag is set, arms of the rooms
        // would queue their commands again instead of moving.
        startingAnimation = false;
        // The bound is this controller's own index. Called on the one above all rooms it covers 0
        // to 4, itself last; called on room 1 it covers rooms 0 and 1.
        for (var i = 0; i <= room; i++)
        {
            game.GetHandControllerFromInt(i).leftArm.ToggleLast();
            game.GetHandControllerFromInt(i).rightArm.ToggleLast();
        }
    }

    /// <summary>
    /// Also drops what the arms have queued, so a later ToggleLast does nothing until an arm is
    /// told something new.
    /// </summary>
    public void UnsetLastArmActions()
    {
        leftArm.UnsetLast();
        rightArm.UnsetLast();
    }

    /// <summary>The hands stand on the lower edge of what their room shows of its picture.</summary>
    public void ToggleAlignWithRoomComp(bool enableAlign)
    {
        // The hands above all rooms have no single room whose edge they could stand on.
        if (isOnTop)
            return;
        if (enableAlign)
            alignWithRoomComp ??= scrExecuteOnUpdate.Add(AlignWithRoom);
        if (alignWithRoomComp is { } running)
            running.enabled = enableAlign;
        // AlignWithRoom no longer writes the height once it is disabled, so the last value would
        // otherwise remain.
        if (!enableAlign)
            transform.y = 0;
    }

    /// <summary>
    /// With one player, p1 is the right hand and p2 the left, whether or not the controls are
    /// swapped. With two, swapping exchanges them, so p1 and p2 are on opposite sides in each case.
    /// </summary>
    public bool DoesEnumTargetLeftHand(Hand hand) =>
        hand switch
        {
            Hand.Left or Hand.Both => true,
            Hand.p1 => GC.twoPlayerMode && ZVInput.actuallySwapped,
            Hand.p2 => !GC.twoPlayerMode || !ZVInput.actuallySwapped,
            _ => false,
        };

    /// <summary>
    /// The right hand is meant whenever the left is not; Both is the one value that means the two
    /// together.
    /// </summary>
    public bool DoesEnumTargetRightHand(Hand hand) => hand == Hand.Both || !DoesEnumTargetLeftHand(hand);

    /// <summary>The arms that are meant, left before right.</summary>
    public IEnumerable<ZVArm> Targets(Hand hand)
    {
        if (DoesEnumTargetLeftHand(hand))
            yield return leftArm;
        if (DoesEnumTargetRightHand(hand))
            yield return rightArm;
    }

    public void cpuHandPress(Character cpuRowOwner)
    {
        if (!gameObject.activeInHierarchy)
            return;
        foreach (var arm in ArmsOf(cpuRowOwner))
        {
            // A tap ends an earlier hold; if the flag stayed set, the delayed call below would
            // leave the hand down.
            arm.isHeldByComputer = false;
            arm.Press();
            Tween.Call(
                cpuRowOwner == Character.Vuzuz ? LongComputerPressSeconds : ComputerPressSeconds,
                () =>
                {
                    // Meanwhile, a held beat may have begun.
                    if (!arm.isHeldByComputer)
                        arm.Depress();
                },
                new() { unscaled = true, target = arm }
            );
        }
    }

    public void cpuHandHoldDown(Character cpuRowOwner)
    {
        if (!gameObject.activeInHierarchy)
            return;
        foreach (var arm in ArmsOf(cpuRowOwner))
        {
            // Set so that the release of an earlier tap passes this arm by. After a tap at 0
            // seconds and a hold at 0.05, the tap's call at 0.1 finds the flag and leaves the hand
            // down.
            arm.isHeldByComputer = true;
            arm.Press();
        }
    }

    /// <summary>
    /// Unlike pressing, this works while the object is inactive, so a hold can still end after the
    /// hands were deactivated.
    /// </summary>
    public void cpuHandRelease(Character cpuRowOwner)
    {
        foreach (var arm in ArmsOf(cpuRowOwner))
        {
            arm.isHeldByComputer = false;
            arm.Depress();
        }
    }

    /// <summary>Left before right. Zuda owns no arm, not even for rows of his own.</summary>
    private IEnumerable<ZVArm> ArmsOf(Character cpuRowOwner)
    {
        // Zuda is the default owner of an arm and cpuCanUse starts as true, so without this check
        // his rows would press arms that belong to nobody.
        if (cpuRowOwner == Character.Zuda)
            yield break;
        if (leftArm.cpuCanUse && leftArm.cpuOwner == cpuRowOwner)
            yield return leftArm;
        if (rightArm.cpuCanUse && rightArm.cpuOwner == cpuRowOwner)
            yield return rightArm;
    }

    private void AlignWithRoom()
    {
        // A room index beyond the last room falls back to the last one.
        var shown = game.rooms[Math.Min(room, game.rooms.Length - 1)];
        // The share of the height that is cut off. A scale of 1 at zoom 2 leaves half of the
        // picture, so cropped is 0.5.
        var cropped = 1 - shown.quad.renderQuadPivot.localScale.Y / shown.zvCamera.zoom;
        // In a picture that is upside down, the room's camera shows the hands at the other end.
        var offset = shown.quad.imageOffsetY * (shown.zvCamera.GetFilter("Flip")["_FlipY"] > 0 ? -1 : 1);
        // Half of the cut lies at the lower edge: with cropped 0.5 and no offset, the hands rise
        // by a quarter of CanvasHeight. The offset is a share of that height too.
        transform.y = (cropped / 2 + offset) * scrVfxControl.CanvasHeight;
    }
}
