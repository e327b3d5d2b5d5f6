/*
 * Holds the table that turns a layout and an action into a mask of pad buttons, and the bit
 * positions that such masks share with PadPlayer. PadPlayer builds its own masks in the same way,
 * with pushed sticks placed by StickBits, and ANDs them with the result of Buttons. The two split
 * layouts have no bit in common, so two players on one pad don't trigger each other's actions.
 */
namespace Zomvara;

/// <summary>Which buttons do what in each layout. Each set of buttons is a number in which every button has one bit.</summary>
internal static class PadLayouts
{
    // Each direction of a stick counts as a button too. Its bits come after those of the real buttons.
    public const int LeftStickBit = 20;
    /// <summary>
    /// StickBits fills four bits, so the left stick takes 20 to 23 and the right one 24 to 27.
    /// </summary>
    public const int RightStickBit = 24;
    private const uint StickLeft = 1;
    private const uint StickRight = 2;
    private const uint StickUp = 4;
    private const uint StickDown = 8;

    /// <summary>
    /// These four masks must stay above the table, because static fields are initialized in the
    /// order of the text and the table would read zeros.
    /// </summary>
    private static readonly uint face = Bits(PadButton.South, PadButton.East, PadButton.West, PadButton.North);
    private static readonly uint cross = Bits(PadButton.Up, PadButton.Down, PadButton.Left, PadButton.Right);
    private static readonly uint leftEdge = Bits(PadButton.LeftShoulder, PadButton.LeftTrigger);
    private static readonly uint rightEdge = Bits(PadButton.RightShoulder, PadButton.RightTrigger);

    /// <summary>The buttons for each action. The first index is the layout, the second one the action.</summary>
    private static readonly uint[][] buttons =
    [
        Row(
            menuCancel: Bits(PadButton.East),
            menuSelect: Bits(PadButton.South, PadButton.Start),
            gameplayInput: face | cross | leftEdge | rightEdge,
            finerControl: Bits(PadButton.LeftShoulder, PadButton.RightShoulder),
            gameplayCancel: Bits(PadButton.Start, PadButton.Back),
            faceLeft: Bits(PadButton.West),
            faceUp: Bits(PadButton.North),
            withCross: true,
            LeftStickBit
        ),
        Row(
            menuCancel: Bits(PadButton.Back),
            menuSelect: Bits(PadButton.LeftTrigger),
            gameplayInput: cross | leftEdge,
            finerControl: Bits(PadButton.LeftShoulder),
            gameplayCancel: Bits(PadButton.Back),
            faceLeft: 0,
            faceUp: 0,
            withCross: true,
            LeftStickBit
        ),
        Row(
            menuCancel: Bits(PadButton.East),
            menuSelect: Bits(PadButton.South, PadButton.Start),
            gameplayInput: face | rightEdge,
            finerControl: Bits(PadButton.RightShoulder),
            gameplayCancel: Bits(PadButton.Start),
            faceLeft: Bits(PadButton.West),
            faceUp: Bits(PadButton.North),
            withCross: false,
            RightStickBit
        ),
    ];

    /// <summary>
    /// The rows follow the order of PadLayout. PadAction starts at 52, so menuSelect, which is 53,
    /// has index 1. An empty mask, as for faceUp in SplitLeft, never counts as pressed.
    /// </summary>
    public static uint Buttons(PadLayout layout, PadAction action) => buttons[(int)layout][action - PadAction.menuCancel];

    /// <summary>The directions in which a stick is pushed, as four bits.</summary>
    public static uint StickBits(float x, float y, float point)
    {
        // With a point of 0.5, x = -0.6 and y = 0.7 give 1 + 4 = 5, left and up together. The
        // point must be above 0, or a centred stick would push in all directions.
        uint bits = 0;
        if (x <= -point)
            bits |= StickLeft;
        if (x >= point)
            bits |= StickRight;
        if (y >= point)
            bits |= StickUp;
        if (y <= -point)
            bits |= StickDown;
        return bits;
    }

    private static uint[] Row(
        uint menuCancel,
        uint menuSelect,
        uint gameplayInput,
        uint finerControl,
        uint gameplayCancel,
        uint faceLeft,
        uint faceUp,
        bool withCross,
        int stick
    )
    {
        // The order must match PadAction, because Buttons finds an entry by its position alone.
        return
        [
            menuCancel,
            menuSelect,
            gameplayInput,
            finerControl,
            Direction(PadButton.Up, StickUp),
            Direction(PadButton.Down, StickDown),
            Direction(PadButton.Left, StickLeft),
            Direction(PadButton.Right, StickRight),
            gameplayCancel,
            faceLeft,
            faceUp,
        ];

        // The shift binds tighter than the OR, so only the stick's bit moves: StickUp on the left
        // stick becomes bit 22.
        uint Direction(PadButton button, uint way) => (withCross ? Bits(button) : 0) | way << stick;
    }

    private static uint Bits(params ReadOnlySpan<PadButton> set)
    {
        uint bits = 0;
        foreach (var b in set)
            bits |= 1u << (int)b;
        return bits;
    }
}
