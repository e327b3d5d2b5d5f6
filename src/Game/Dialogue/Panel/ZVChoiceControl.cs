using Zomvara.Ink;

namespace Zomvara;

/// <summary>One answer that a story offers.</summary>
public sealed class ZVChoiceControl : Component
{
    private const float Width = 150;
    private const float Height = 17;
    private const float Gap = 2;
    private const float Margin = 6;
    private const float PanelHeight = 68;

    /// <summary>The chosen row begins further left.</summary>
    private const float ChosenIndent = 6;

    public Image arrow = null!;
    public Text text = null!;
    public Choice? choice;

    public static ZVChoiceControl Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var row = UI.Panel(parent, "Choice", "choice");
            var chosen = UI.Panel(row.transform, "Chosen", "choice_chosen");
            chosen.rectTransform.Fill(left: -ChosenIndent);
            var words = UI.Label(row.transform, "");
            words.rectTransform.Fill(left: 12, top: 1);
            words.alignment = TextAnchor.MiddleLeft;
            return row.gameObject.AddComponent<ZVChoiceControl>(c =>
            {
                c.arrow = chosen;
                c.text = words;
            });
        });

    /// <summary>Places the row in its list, which stands over a panel at the lower edge, and else near that edge itself.</summary>
    public void Put(int row, int rows, bool isOverPanel) =>
        ((RectTransform)transform).Put(
            TextAnchor.LowerRight,
            -Margin,
            (isOverPanel ? PanelHeight : Margin) + (rows - 1 - row) * (Height + Gap),
            Width,
            Height
        );

    public void Show(bool isChosen)
    {
        arrow.gameObject.SetActive(isChosen);
        text.font = isChosen ? Fonts.Bold : ZVString.GetAppropiateFontForString(text.text);
    }
}
