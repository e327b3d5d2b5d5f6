using static Zomvara.Engine.Key;
using static Zomvara.NarrationActionName;

namespace Zomvara;

/// <summary>The keys of each action, as narration announces them.</summary>
public sealed class NarrationData
{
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
        new(ToImport, [Return]),
        new(ToGoBack, [Escape]),
        new(ToClose, [Escape]),
        new(ToExit, [Escape]),
        new(ToPause, [Escape]),
        new(ToCancelCopy, [Escape]),
        new(ToCancelErase, [Escape]),
        new(ToCancelEscape, [Escape]),
        new(ToCancelSpace, [Space]),
        new(ToChangeHorizontal, [Left, Right]),
        new(ToNavigateHorizontal, [Left, Right]),
        new(ToChangeValue, [Left, Right]),
        new(ToChangePlayerMode, [Left, Right]),
        new(ForLevelSpeedSlider, [Left, Right]),
        new(ToChangeDestination, [Left, Right]),
        new(ToChangeVertical, [Up, Down]),
        new(ToNavigateVertical, [Up, Down]),
        new(ForStartButtonUp, [Up]),
        new(ForStartButtonDown, [Down]),
        new(ForGuestCredits, [Down]),
        new(ToChangeShift, [Tab]),
        new(ToSwitchPlayers, [Tab]),
        new(ToSearchCustomLevels, [Tab]),
        new(ToViewSearchResults, [Down]),
        new(ToCopyOrEraseSaveFile, [Tab]),
        new(ToEraseSlot, [Delete]),
        new(ToMakeBlinksEarlier, [Left]),
        new(ToMakeBlinksLater, [Right]),
        new(ForContextInstructions, [F1]),
        new(ToRepeatLastMessage, [F5]),
        new(ToToggleNarration, [F8]),
    ];
}
