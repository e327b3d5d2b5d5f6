/*
 * Puts the state of the save slots into words for the narration. The rest of the class calls these
 * methods after it has changed something. Each one takes a translated sentence, fills its
 * placeholders from the fields and the texts on the screen, and hands it to Say with the actions
 * that are possible at that moment. Because several of them read the sign aloud, slotInstructions
 * must be up to date before they are called.
 */
namespace Zomvara;

// What the narration says about the save slots.
public sealed partial class SlotSection
{
    /// <param name="includeSlotSelection">The message begins with what can be done here.</param>
    /// <param name="actionSuccess">What has just been done, or nothing.</param>
    public void NarrateSlot(bool includeSlotSelection, string actionSuccess)
    {
        // The list and its length are set first, then the current slot is said as one of its
        // entries.
        if (includeSlotSelection)
            Narration.Set(
                AfterSuccess("narration.slotSelection", actionSuccess)
                    .Replace("[selectSlot]", ZVString.Get("slotMenu.instructions.selectSlot")),
                ElementType.HorizontalList,
                slots.Length
            );
        var begun = current.isOnlyBegun ? Narration.LongPause + ZVString.Get("slotMenu.summaryBegun").Replace('\n', ' ') : "";
        // Slots count from 0 in the code and from 1 in speech. The percent sign is cut off, so 45%
        // goes into the sentence as 45.
        Say(
            ZVString
                .Get("narration.slotDescription")
                .Replace("[index]", $"{currentSlotIndex + 1}")
                .Replace("[slotsLength]", $"{slots.Length}")
                .Replace("[starsNumber]", current.stars.text)
                .Replace("[scrollsNumber]", current.scrolls.text)
                .Replace("[percentage]", current.percent.text.TrimEnd('%')) + begun,
            NarrationActionName.ToSelect,
            NarrationActionName.ToNavigateHorizontal,
            NarrationActionName.ToGoBack
        );
    }

    private void NarrateOption(bool cameFromSlot)
    {
        if (openSlotSelectedOption == OpenSlotOption.SelectSlot)
        {
            var success = justErasedSlot ? ZVString.Get("narration.eraseSuccess").Replace("[index]", $"{currentSlotIndex + 1}") : "";
            // Cleared as soon as it is used, so the success is told once and not on each return to
            // the machine.
            justErasedSlot = false;
            Say(
                AfterSuccess("narration.slotSelected", success)
                    .Replace("[index]", $"{currentSlotIndex + 1}")
                    .Replace("[pressToConfirm]", slotInstructions.text),
                NarrationActionName.ToStart,
                NarrationActionName.ToCopyOrEraseSaveFile,
                NarrationActionName.ToGoBack
            );
            return;
        }
        // The two buttons are announced as a list only when the player arrives from the machine,
        // not when moving between them.
        if (cameFromSlot)
            Narration.Set(ZVString.Get("narration.copyOrErase"), ElementType.HorizontalList, 2);
        var isCopy = openSlotSelectedOption == OpenSlotOption.CopySlot;
        Say(
            ZVString
                .Get("narration.slotAction")
                .Replace("[slotAction]", (isCopy ? copy : erase).text)
                .Replace("[actionDescription]", slotInstructions.text),
            NarrationActionName.ToConfirm,
            NarrationActionName.ToNavigateHorizontal,
            isCopy ? NarrationActionName.ToCancelCopy : NarrationActionName.ToCancelErase,
            NarrationActionName.ToGoBack
        );
    }

    private void NarrateQuestion(string question)
    {
        Narration.Set(question, ElementType.HorizontalList, 2);
        // Both callers have pointed at the answer that keeps the slot, so that one is read out
        // with the question.
        Say(eraseCancel.text, NarrationActionName.ToCancelSpace, toOtherAnswer, NarrationActionName.ToGoBack);
    }

    private NarrationActionName toOtherAnswer =>
        confirmingCopy ? NarrationActionName.ToNavigateHorizontal : NarrationActionName.ToEraseSlot;

    private void NarrateAnswer()
    {
        // The keeping answer needs one press. The other one must be held, so how to do that is
        // said along with it.
        if (confirmUIOption == EraseCancel)
            Say(eraseCancel.text, NarrationActionName.ToConfirm, toOtherAnswer, NarrationActionName.ToGoBack);
        else
            Say(
                eraseConfirm.text + Narration.LongPause + HeldAnswer.TextFor(holdingKey),
                NarrationActionName.ToConfirm,
                NarrationActionName.ToGoBack
            );
    }

    /// <summary>
    /// The text depends on whether the button is held, so this serves both the start of holding and
    /// letting go too early.
    /// </summary>
    private void NarrateHolding() => Say(HeldAnswer.TextFor(holdingKey), NarrationActionName.ToGoBack);

    /// <summary>
    /// The sign must already name the new target, because it is all that is said here.
    /// </summary>
    private void NarrateCopyTarget() =>
        Say(slotInstructions.text, NarrationActionName.ToConfirm, NarrationActionName.ToNavigateHorizontal, NarrationActionName.ToGoBack);

    /// <summary>A text that begins with what has just been done. If that is nothing, its full stop goes as well.</summary>
    private static string AfterSuccess(string key, string success) =>
        ZVString.Get(key).Replace("[actionSuccess]", success).TrimStart('.', '。', ' ');

    private static void Say(string text, params NarrationActionName[] actions) =>
        Narration.Say(text, NarrationCategory.Navigation, actions: actions);
}
