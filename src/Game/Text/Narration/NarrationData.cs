using static Zomvara.Engine.Key;
using static Zomvara.NarrationActionName;

namespace Zomvara;

/// <summary>The keys of each action, as narration announces them.</summary>
public sealed class NarrationData
{
    // The scenes read the same keys, so that narration never names a wrong one.
    private static readonly Key back = ZVInputType_Keyboard.KeyOf(ZVInputAction.Cancel);
    private static readonly Key left = ZVInputType_Keyboard.KeyOf(ZVInputAction.Left);
    private static readonly Key right = ZVInputType_Keyboard.KeyOf(ZVInputAction.Right);
    private static readonly Key up = ZVInputType_Keyboard.KeyOf(ZVInputAction.Up);
    private static readonly Key down = ZVInputType_Keyboard.KeyOf(ZVInputAction.Down);

    public NarrationAction[] actions =
    [
        new(ToSelect, [Return]),
        new(ToOpen, [Return]),
        new(ToConfirm, [Return]),
        new(ToStart, [Return]),
        new(ToContinue, [Space]),
        new(ToConfirmReturn, [Return]),
        new(ToConfirmMultiline, [LeftControl, Return], combo: true),
        new(ToUnwrap, [Space]),
        new(ToImport, [ZVInputType_Keyboard.ImportKey]),
        new(ToGoBack, [back]),
        new(ToClose, [back]),
        new(ToExit, [back]),
        new(ToPause, [back]),
        new(ToCancelCopy, [back]),
        new(ToCancelErase, [back]),
        new(ToCancelEscape, [back]),
        new(ToCancelSpace, [Space]),
        new(ToChangeHorizontal, [left, right]),
        new(ToNavigateHorizontal, [left, right]),
        new(ToChangeValue, [left, right]),
        new(ToChangePlayerMode, [left, right]),
        new(ToSwitchPlayers, [left, right]),
        new(ToChangeVertical, [up, down]),
        new(ToNavigateVertical, [up, down]),
        new(ToChangeShift, [up, down]),
        new(ToChangeDestination, [up, down]),
        // The panel of a level has the speed below the button that starts it, and the guests above.
        new(ForStartButtonUp, [up]),
        new(ForStartButtonDown, [down]),
        new(ForLevelSpeedSlider, [down]),
        new(ForGuestCredits, [up]),
        new(ToSearchCustomLevels, [ZVInputType_Keyboard.SearchKey]),
        new(ToViewSearchResults, [Return]),
        new(ToCopyOrEraseSaveFile, [down]),
        // The question whether to erase stands on "no" at first, and "yes" is to the right of it.
        new(ToEraseSlot, [right]),
        new(ToMakeBlinksEarlier, [left]),
        new(ToMakeBlinksLater, [right]),
        new(ForContextInstructions, [F1]),
        new(ToRepeatLastMessage, [F5]),
        new(ToToggleNarration, [F8]),
    ];
}
