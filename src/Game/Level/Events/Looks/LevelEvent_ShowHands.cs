/*
 * Describes how the players' hands appear, leave or change height, and which options matter for
 * each action. The Enable methods are named in the attributes and depend only on the action and
 * hand, so the choice of those two decides what else can be set.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Whether one hand stands alone, or where it would stand beside the other.</summary>
public enum HandExtent
{
    Full,
    Short,
}

/// <summary>Shows, hides, raises or lowers the players' hands.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop)]
public sealed partial class LevelEvent_ShowHands : LevelEvent_Base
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

    /// <summary>
    /// The condition governs only whether the option is enabled; Run passes the value on for every
    /// action.
    /// </summary>
    [JsonProperty(enableIfMethod: nameof(EnableForceRaiseIf)), Checkbox]
    public bool forceRaise { get; set; } = true;

    [JsonProperty("align"), Checkbox]
    public bool alignVisibleArea { get; set; }

    [JsonProperty, Checkbox]
    public bool instant { get; set; }

    /// <summary>
    /// With both hands the extent has no say, because Run then uses the short position for both.
    /// </summary>
    public bool EnableExtentIf() => action == HandAction.Show && hand != Hand.Both;

    public bool EnableForceRaiseIf() => action is HandAction.Show or HandAction.Hide;
}
