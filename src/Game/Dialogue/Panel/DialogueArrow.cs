namespace Zomvara;

/// <summary>The arrow that asks for a press. It bobs every half beat.</summary>
public sealed class DialogueArrow : ZVBase
{
    private const float QuietSeconds = 0.3f;

    private Image image = null!;

    /// <summary>Puts it into the lower right corner, hidden.</summary>
    public static Image Make(Transform parent)
    {
        var arrow = Image.Make(parent, "Arrow", Theme.Frame("more_1"));
        arrow.SetNativeSize();
        arrow.rectTransform.Put(TextAnchor.LowerRight, -13, 7, arrow.rectTransform.width, arrow.rectTransform.height);
        arrow.gameObject.AddComponent<DialogueArrow>();
        arrow.gameObject.SetActive(false);
        return arrow;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        image = GetComponent<Image>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var half = conductor.Exists() && conductor.crotchet > 0 ? conductor.crotchet / 2 : QuietSeconds;
        image.sprite = Theme.Frame((int)(Time.unscaledTime / half) % 2 == 0 ? "more_1" : "more_2");
    }
}
