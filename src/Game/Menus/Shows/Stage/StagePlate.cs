namespace Zomvara;

/// <summary>A dark plate at the edge of the stage with a line about the selected level, and a second one that tells how it went.</summary>
public sealed class StagePlate : ZVBase
{
    public const float Top = 165;
    private const float LineHeight = 12;
    private const float Margin = 10;
    private const float MaxWidth = 330;
    private static readonly Color stateColor = Color.Rgb(0x33CCEE);

    private Text title = null!;
    private Text state = null!;
    private float middle;

    /// <param name="middle">The middle of the plate, from the left edge of the page.</param>
    public static StagePlate Make(Transform page, string name, float middle = MenuStage.Width / 2) =>
        MenuStage
            .Block(page, name, Theme.Ink, 0, Top, 0, 0)
            .gameObject.AddComponent<StagePlate>(plate =>
            {
                plate.middle = middle;
                plate.title = MenuWords.Make(plate.transform, "Title", Margin, 5, MaxWidth, Theme.Paper);
                plate.state = MenuWords.Make(plate.transform, "State", Margin, 5 + LineHeight, MaxWidth, stateColor);
            });

    /// <param name="second">The second line. The plate is lower without it.</param>
    public void Show(string first, string second = "")
    {
        title.rectTransform.SetSize(MaxWidth);
        state.rectTransform.SetSize(MaxWidth);
        MenuWords.Set(title, first);
        MenuWords.Set(state, second, bold: false);
        var width = MathF.Ceiling(MathF.Max(title.preferredWidth, state.preferredWidth));
        title.rectTransform.SetSize(width);
        state.rectTransform.SetSize(width);
        var whole = width + 2 * Margin;
        var height = second.Length > 0 ? 18 + LineHeight : 18;
        ((RectTransform)transform).Put(TextAnchor.UpperLeft, MathF.Round(middle - whole / 2), -Top, whole, height);
    }
}
