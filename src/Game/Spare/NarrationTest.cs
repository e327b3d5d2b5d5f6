/*
 * Speaks typed text in two ways: the two public methods pass a field straight to Speech, while the
 * frame check compares the fields with the last snapshot and passes changes to Narration.
 */
namespace Zomvara;

/// <summary>A scene for developers: says what is typed into its fields.</summary>
public sealed class NarrationTest : scnBase
{
    public string sayString = "";
    public string sayStringInterruptable = "";
    public int sayInt;
    public int elementItemsNumber;
    public float sayFloat;
    public int speechRate;
    public ElementType elementType;

    private (string text, ElementType type, int items) last;

    public void Uninterruptable() => Speech.Say(sayString);

    public void Interruptable() => Speech.Say(sayStringInterruptable);

    protected override void OnStart()
    {
        base.OnStart();
        Speech.enabled = true;
        // This snapshot keeps the initial values from counting as a change in the first frame.
        last = (sayString, elementType, elementItemsNumber);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (sayString != last.text)
            Narration.Say(sayString, NarrationCategory.Notification);
        // A frame that changes both the text and the element makes two calls, the second with the
        // element's details.
        if (elementType != last.type || elementItemsNumber != last.items)
            Narration.Say(sayString, NarrationCategory.Notification, -1, -1, elementType, elementItemsNumber);
        last = (sayString, elementType, elementItemsNumber);
    }
}
