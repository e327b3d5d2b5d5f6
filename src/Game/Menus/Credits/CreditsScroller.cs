namespace Zomvara;

/// <summary>Moves a page of the credits up until its last line has left. Up and down hurry and rewind it.</summary>
public sealed class CreditsScroller : ZVBase
{
    private const float ControlFactor = 5;
    private const float UpFactor = 15;
    private const float StartOfFirstPage = 50;

    /// <summary>Units a second.</summary>
    public float speed = 14;
    public bool finished;
    public RectTransform rt = null!;
    public float targetPosY;

    private static CreditsScroller[] pages => scnMenu.instance?.creditsPages ?? [];
    private bool isFirst => pages.Length == 0 || pages[0] == this;
    private bool isLast => pages.Length == 0 || pages[^1] == this;

    protected override void OnCreate()
    {
        base.OnCreate();
        rt = (RectTransform)transform;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Rewind();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The text can have been written anew in another language since the last time.
        targetPosY = GetComponentInChildren<Text>()!.preferredHeight + (isLast ? rt.height : rt.height / 5);
        var step = speed * Time.unscaledDeltaTime;
        if (ZVInput.controlIsPressed)
            step *= ControlFactor;
        if (ZVInput.upIsPressed)
            step *= UpFactor;
        if (ZVInput.downIsPressed)
        {
            if (!isFirst || rt.anchoredY > StartOfFirstPage)
                rt.anchoredY -= step * UpFactor;
        }
        else if (!finished)
            rt.anchoredY += step;
        finished = rt.anchoredY >= targetPosY;
    }

    private void Rewind()
    {
        finished = false;
        rt.anchoredPosition = new(rt.anchoredPosition.X, isFirst ? StartOfFirstPage : 0);
    }
}
