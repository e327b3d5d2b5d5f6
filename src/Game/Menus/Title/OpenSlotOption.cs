namespace Zomvara;

/// <summary>What is chosen in an open save slot.</summary>
public enum OpenSlotOption
{
    SelectSlot,
    EraseSlot,
    CopySlot,
}
