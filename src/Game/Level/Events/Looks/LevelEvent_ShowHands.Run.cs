/*
 * Moves the hands of each listed room on the beat, choosing the travel time from the action and
 * the arms from the hand setting. Showing one hand while the other is out moves both.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_ShowHands
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var place in rooms)
                Show(game.GetHandControllerFromInt(place));
        });

    private void Show(scrHandController hands)
    {
        hands.lastHandAction = action;
        hands.ToggleAlignWithRoomComp(alignVisibleArea);
        // Zero makes the change immediate; otherwise showing and hiding use MoveTime, and raising
        // and lowering use ChangeYDuration.
        var seconds =
            instant ? 0
            : action is HandAction.Show or HandAction.Hide ? scrHandController.MoveTime
            : scrHandController.ChangeYDuration;
        var (meant, other) = hands.DoesEnumTargetLeftHand(hand) ? (hands.leftArm, hands.rightArm) : (hands.rightArm, hands.leftArm);
        // Showing the left hand while the right one's current action is Show skips this branch;
        // hiding the left one never disturbs the right.
        if (hand != Hand.Both && (action != HandAction.Show || other.currentAction != HandAction.Show))
        {
            meant.Toggle(action, seconds, action == HandAction.Show && extent == HandExtent.Short, forceRaise);
            return;
        }
        // Two arms that are out leave each other room.
        hands.leftArm.Toggle(action, seconds, true, forceRaise);
        hands.rightArm.Toggle(action, seconds, true, forceRaise);
    }
}
