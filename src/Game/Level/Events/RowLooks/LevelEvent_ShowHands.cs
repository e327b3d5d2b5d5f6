/*
 * Passes a show, hide, raise or lower action to the hands of each chosen room. Show picks the time
 * the move takes, then decides whether one arm or both must be toggled, because a hand shown
 * beside a visible one concerns the place of both.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Whether a single hand is in the middle, or where it would be beside the other one.</summary>
public enum HandExtent
{
    Full,
    Short,
}

/// <summary>Shows, hides, raises or lowers the players' hands.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.Gameplay])]
public sealed class LevelEvent_ShowHands : LevelEvent_Base
{
    [JsonProperty, Hand]
    public Hand hand { get; set; } = Hand.Right;

    [
        JsonProperty,
        ToggleGroup(options: [nameof(HandAction.Show), nameof(HandAction.Hide), nameof(HandAction.Raise), nameof(HandAction.Lower)])
    ]
    public HandAction action { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableExtentIf)), ToggleGroup]
    public HandExtent extent { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableForceRaiseIf)), Checkbox]
    public bool forceRaise { get; set; } = true;

    [JsonProperty("align"), Checkbox]
    public bool alignVisibleArea { get; set; }

    [JsonProperty, Checkbox]
    public bool instant { get; set; }

    /// <summary>
    /// The extent counts only here: for both hands, or for hiding, raising and lowering, Show
    /// doesn't use it.
    /// </summary>
    public bool EnableExtentIf() => action == HandAction.Show && hand != Hand.Both;

    public bool EnableForceRaiseIf() => action is HandAction.Show or HandAction.Hide;

    public override string GetTooltipText() => $"{ZVString.GetEnumValue(hand)}\n{ZVString.GetEnumValue(action)}";

    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var roomIndex in rooms)
                Show(game.GetHandControllerFromInt(roomIndex));
        });

    private void Show(scrHandController hands)
    {
        hands.lastHandAction = action;
        hands.ToggleAlignWithRoomComp(alignVisibleArea);
        var seconds = action is HandAction.Show or HandAction.Hide ? scrHandController.MoveTime : scrHandController.ChangeYDuration;
        if (instant)
            seconds = 0;
        // For Hand.Both the pair has no effect, as the branch below is skipped.
        var (meant, other) = hands.DoesEnumTargetLeftHand(hand) ? (hands.leftArm, hands.rightArm) : (hands.rightArm, hands.leftArm);
        // One arm is toggled alone unless it is to be shown while the other's finalAction is Show.
        // Showing the right hand beside a shown left one goes on to the two calls below, while
        // hiding it ends in this branch.
        if (hand != Hand.Both && (action != HandAction.Show || other.finalAction != HandAction.Show))
        {
            meant.Toggle(action, seconds, action == HandAction.Show && extent == HandExtent.Short, forceRaise);
            return;
        }
        // When both arms are visible, they keep a distance from each other.
        hands.leftArm.Toggle(action, seconds, togglingBothHands: true, forceRaise);
        hands.rightArm.Toggle(action, seconds, togglingBothHands: true, forceRaise);
    }
}
