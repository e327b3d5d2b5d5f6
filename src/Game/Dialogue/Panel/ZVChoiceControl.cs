using Zomvara.Ink;

namespace Zomvara;

/// <summary>One answer that a story offers.</summary>
public sealed class ZVChoiceControl : Component
{
    private const float Width = 150;
    private const float MaxWidth = 330;
    private const float LineHeight = 17;
    public const float Gap = 2;
    private const float Margin = 6;

    /// <summary>The hands lie there, and some questions are about them.</summary>
    private const float HandsHeight = 46;
    private const float PanelHeight = 76;
    private const float TextInset = 12;

    /// <summary>The chosen row begins further left.</summary>
    private const float ChosenIndent = 6;

    public Image arrow = null!;
    public Text text = null!;
    public Choice? choice;
    private bool isBoldWhenChosen;

    public static ZVChoiceControl Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var row = UI.Panel(parent, "Choice", "choice");
            var chosen = UI.Panel(row.transform, "Chosen", "choice_chosen");
            chosen.rectTransform.Fill(left: -ChosenIndent);
            var words = UI.Label(row.transform, "");
            words.rectTransform.Fill(left: TextInset, bottom: 2);
            words.alignment = TextAnchor.MiddleLeft;
            return row.gameObject.AddComponent<ZVChoiceControl>(c =>
            {
                c.arrow = chosen;
                c.text = words;
            });
        });

    /// <summary>The width that the text needs in one line. Longer texts are wrapped.</summary>
    public float NeededWidth()
    {
        // Bold letters are wider: a long text does without them.
        isBoldWhenChosen = ZVString.LatinPixelFontSupports(text.text);
        Show(isChosen: true);
        if (text.preferredWidth + 2 * TextInset > MaxWidth)
        {
            isBoldWhenChosen = false;
            Show(isChosen: true);
        }
        return Math.Clamp(text.preferredWidth + 2 * TextInset, Width, MaxWidth);
    }

    /// <summary>Places the row over the one below, whose top edge is given. Returns its own.</summary>
    public float Put(float below, float width)
    {
        var row = (RectTransform)transform;
        row.Put(TextAnchor.LowerRight, -Margin, below + Gap, width, LineHeight);
        var height = Math.Max(LineHeight, text.preferredHeight + Gap * 2);
        row.SetSize(width, height);
        return below + Gap + height;
    }

    /// <summary>
    /// Where a list of this height begins: over a panel at the lower edge, and else over the hands. Without room for that, it begins near
    /// the edge, so that all answers are seen.
    /// </summary>
    public static float Bottom(float height, bool isOverPanel)
    {
        var hasRoom = isOverPanel || HandsHeight + height <= scrVfxControl.CanvasHeight - PanelHeight;
        var wanted = isOverPanel ? PanelHeight : HandsHeight;
        return Math.Min((hasRoom ? wanted : Margin) - Gap, scrVfxControl.CanvasHeight - height);
    }

    public void Show(bool isChosen)
    {
        arrow.gameObject.SetActive(isChosen);
        text.font = isChosen && isBoldWhenChosen ? Fonts.Bold : ZVString.GetAppropiateFontForString(text.text);
    }
}
