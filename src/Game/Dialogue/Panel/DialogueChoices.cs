using Zomvara.Ink;

namespace Zomvara;

/// <summary>The answers that a story offers, one of which is selected.</summary>
public sealed class DialogueChoices : Component
{
    private readonly List<ZVChoiceControl> mChoices = [];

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
            row.choice = choice;
            row.text.text = choice.Text.Trim();
            mChoices.Add(row);
        }
        var width = mChoices.Max(static row => row.NeededWidth());
        var height = Stack(0, width);
        Stack(ZVChoiceControl.Bottom(height, isOverPanel), width);
        Select(0);
    }

    /// <summary>After the last row comes the first. A list that is higher than the picture moves with the selection.</summary>
    public void Select(int row)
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

    public void Hide()
    {
        foreach (var row in mChoices)
            row.gameObject.Destroy();
        mChoices.Clear();
    }

    /// <summary>Places the rows over this height, the last one at the bottom. Returns the upper edge of the first.</summary>
    private float Stack(float height, float width)
    {
        for (var i = mChoices.Count - 1; i >= 0; i--)
            height = mChoices[i].Put(height, width);
        return height;
    }
}
