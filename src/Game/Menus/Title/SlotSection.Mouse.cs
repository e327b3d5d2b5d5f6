namespace Zomvara;

// The mouse does with the save slots what the keys can do at that moment.
public sealed partial class SlotSection
{
    private void ListenToMouse()
    {
        foreach (var card in slots)
        {
            card.target.onPointed = () => Click(!slotOpen && card != current, () => HighlightSlot(card.slot, sound: true));
            card.target.onClick = () => ClickSlot(card);
        }
        Listen(copy, () => !confirmingSlotToErase, () => SelectOpenSlotOption(OpenSlotOption.CopySlot));
        Listen(erase, () => !confirmingSlotToErase, () => SelectOpenSlotOption(OpenSlotOption.EraseSlot));
        Listen(eraseCancel, () => confirmingSlotToErase, () => PointAtAnswer(EraseCancel));
        Listen(eraseConfirm, () => confirmingSlotToErase, () => PointAtAnswer(EraseConfirm));

        void Listen(MenuButton button, Func<bool> canBeUsed, Action select) =>
            button.target.onClick = () =>
                Click(
                    slotOpen && !selectingSlotToCopy && canBeUsed(),
                    () =>
                    {
                        select();
                        Confirm();
                    }
                );

        static void Click(bool possible, Action action)
        {
            if (possible)
                menu.OnClickIn(MenuSection.SlotMenu, action);
        }
    }

    private void ClickSlot(SlotUI card) =>
        menu.OnClickIn(
            MenuSection.SlotMenu,
            () =>
            {
                if (!slotOpen)
                    OpenSlot();
                else if (selectingSlotToCopy && card != current)
                {
                    copySlotIndex = card.slot;
                    Copy();
                }
                else if (selectingSlotToCopy)
                    Copy();
                else if (!confirmingSlotToErase)
                {
                    SelectOpenSlotOption(OpenSlotOption.SelectSlot);
                    Confirm();
                }
            }
        );
}
