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
            // The open machine lies under the pointer again, where a click begins the story.
            card.target.secondsUntilNextClick = EventSystem.DoubleClickSeconds;
        }
        // The machine that was clicked moves away from the pointer, so the second click of a double click may land here.
        beside.gameObject.AddComponent<MenuTarget>(target =>
            target.onClick = () => Click(slotOpen && !isAsking && delay.isOverForClicks, GoBack)
        );
        Listen(copy, () => !selectingSlotToCopy && !isAsking && !hasAnswered, () => SelectOpenSlotOption(OpenSlotOption.CopySlot));
        Listen(erase, () => !selectingSlotToCopy && !isAsking && !hasAnswered, () => SelectOpenSlotOption(OpenSlotOption.EraseSlot));
        Listen(eraseCancel, () => isAsking && delay.TakesClick(), () => PointAtAnswer(EraseCancel));

        void Listen(MenuButton button, Func<bool> canBeUsed, Action select) =>
            button.target.onClick = () =>
                Click(
                    slotOpen && canBeUsed(),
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
                else if (isAsking)
                    return;
                else if (selectingSlotToCopy)
                {
                    if (card != current && card.slot != copySlotIndex)
                    {
                        copySlotIndex = card.slot;
                        MoveCurrentSlotOnTopOfCopySlot();
                    }
                    CopyIfAllowed();
                }
                else
                {
                    SelectOpenSlotOption(OpenSlotOption.SelectSlot);
                    Confirm();
                }
            }
        );
}
