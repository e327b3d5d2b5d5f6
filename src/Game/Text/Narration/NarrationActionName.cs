/*
 * Numbers the actions whose keys narration announces; NarrationAction appends the member's name to
 * "narration." to find its text, so ToSelect looks up "narration.ToSelect" and renaming a member
 * means renaming its text too.
 */
namespace Zomvara;

/// <summary>Actions whose keys narration can name. Texts are found by these names.</summary>
public enum NarrationActionName
{
    /// <summary>
    /// Numbering starts at 1, so the default value 0 names no action.
    /// </summary>
    ToSelect = 1, ToOpen, ToChangeHorizontal, ToGoBack, ToChangeVertical, ToConfirm, ToCancelCopy, ToCancelErase, ToCancelSpace, ToEraseSlot,
    ToNavigateVertical, ToNavigateHorizontal, ToChangeShift, ToPause, ToStart, ForLevelSpeedSlider = 17, ToChangePlayerMode, ToChangeValue,
    ToClose, ForStartButtonUp, ToCopyOrEraseSaveFile, ToSwitchPlayers, ToContinue, ToExit, ToMakeBlinksEarlier, ToMakeBlinksLater,
    ToToggleNarration, ForContextInstructions, ToRepeatLastMessage, ForGuestCredits, ForStartButtonDown, ToSearchCustomLevels, ToUnwrap,
    ToImport, ToViewSearchResults, ToConfirmMultiline, ToCancelEscape, ToConfirmReturn, ToChangeDestination = 130,
}
