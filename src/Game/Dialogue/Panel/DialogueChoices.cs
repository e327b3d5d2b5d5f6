using Zomvara.Ink;

namespace Zomvara;

/// <summary>The answers that a story offers, one of which is selected.</summary>
public sealed class DialogueChoices : Component
{
    /// <summary>Whoever presses twice for the last line has not seen the answers when the second press comes.</summary>
    private const float SecondsToSee = 0.5f;

    private readonly List<ZVChoiceControl> mChoices = [];

    /// <summary>Presses count from then on.</summary>
    private double seenAt;

    public int index { get; private set; }
    public bool isShown => mChoices.Count > 0;
    public ZVChoiceControl chosen => mChoices[index];

    public static DialogueChoices Make(Transform parent) =>
        RectTransform.Make("Choices", parent).Fill().gameObject.AddComponent<DialogueChoices>();

    public void Show(IReadOnlyList<Choice> offered, bool isOverPanel)
    {
        Hide();
        foreach (var choice in offered)
        {
            var row = ZVChoiceControl.Make(transform);
            var place = mChoices.Count;
            row.gameObject.AddComponent<MenuTarget>().onPointed = () => SelectByPlayer(place);
            row.choice = choice;
            // Most answers are said afterwards, and bring the speaker and the tags of that line.
            row.text.text = new LineMarkup(LineTyper.WordsOf(choice.Text.Trim())).coloredText;
            mChoices.Add(row);
        }
        var width = mChoices.Max(static row => row.NeededWidth());
        var height = Stack(0, width);
        Stack(ZVChoiceControl.Bottom(height, isOverPanel), width);
        Select(0);
        Introduce(afterQuestion: true);
        seenAt = Time.unscaledTime + SecondsToSee;
    }

    /// <summary>Says that there are answers, and which one is selected.</summary>
    /// <param name="afterQuestion">It waits until the question has been read aloud.</param>
    public void Introduce(bool afterQuestion)
    {
        Narration.Set("", ElementType.VerticalMenu, mChoices.Count);
        Narrate(afterQuestion);
    }

    /// <summary>Whoever looks through the answers has seen them.</summary>
    public void SelectByPlayer(int row)
    {
        seenAt = 0;
        Select(row);
        Narrate(afterQuestion: false);
    }

    /// <summary>Whether a press of this frame is an answer. A click has to meet a row, and means that one.</summary>
    public bool TakesPress()
    {
        if (Time.unscaledTime < seenAt)
        {
            // Somebody who keeps pressing isn't reading yet.
            seenAt = Time.unscaledTime + SecondsToSee;
            return false;
        }
        if (!Input.GetMouseButtonDown(0) && !Input.GetMouseButtonDown(1))
            return true;
        var clicked = mChoices.FindIndex(static row => EventSystem.IsPointedAt(row.gameObject));
        if (clicked >= 0)
            Select(clicked);
        return clicked >= 0;
    }

    public void Hide()
    {
        foreach (var row in mChoices)
            row.gameObject.Destroy();
        mChoices.Clear();
    }

    private void Narrate(bool afterQuestion) =>
        Narration.Say(
            chosen.text.text.RemoveRichTextColorTags(),
            NarrationCategory.Navigation,
            index + 1,
            mChoices.Count,
            ElementType.None,
            flipCategoryQueueBehaviour: afterQuestion
        );

    /// <summary>After the last row comes the first. A list that is higher than the picture moves with the selection.</summary>
    private void Select(int row)
    {
        index = (row + mChoices.Count) % mChoices.Count;
        for (var i = 0; i < mChoices.Count; i++)
            mChoices[i].Show(i == index);
        var place = (RectTransform)chosen.transform;
        var beyond = Math.Max(0, place.anchoredY + place.height - scrVfxControl.CanvasHeight);
        var below = Math.Min(0, place.anchoredY - ZVChoiceControl.Gap);
        foreach (var shown in mChoices)
            ((RectTransform)shown.transform).anchoredY -= beyond + below;
    }

    /// <summary>Places the rows over this height, the last one at the bottom. Returns the upper edge of the first.</summary>
    private float Stack(float height, float width)
    {
        for (var i = mChoices.Count - 1; i >= 0; i--)
            height = mChoices[i].Put(height, width);
        return height;
    }
}
