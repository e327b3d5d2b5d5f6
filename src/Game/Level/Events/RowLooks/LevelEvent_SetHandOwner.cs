/*
 * Sets the chosen hands to one character's look in each of the event's rooms.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Gives a hand the look of a character.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.Gameplay])]
public sealed class LevelEvent_SetHandOwner : LevelEvent_Base
{
    [JsonProperty, Hand]
    public Hand hand { get; set; } = Hand.Right;

    [
        JsonProperty,
        ToggleGroup(
            options: [nameof(Character.Player), nameof(Character.Zir), nameof(Character.Vuzuz), nameof(Character.Rivar)],
            multiline: true
        )
    ]
    public Character character { get; set; } = Character.Player;

    public override string GetTooltipText() => $"{ZVString.GetEnumValue(hand)}\n{CharacterNames.Of(character)}";

    public override void Run() =>
        RunOnBeat(() =>
        {
            // The controller is looked up for each room, and Targets turns hand into the arms to
            // change, so one event can reach several arms.
            foreach (var roomIndex in rooms)
            foreach (var arm in game.GetHandControllerFromInt(roomIndex).Targets(hand))
                arm.SetToCharacter(character);
        });
}
