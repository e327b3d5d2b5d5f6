using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Darkens the editor around the one place where the author shall click.</summary>
public sealed class TutorialMask : ZVEditorBase
{
    private const float Alpha = 0.6f;

    private readonly Image[] sides = new Image[4];

    /// <summary>Lies over the clear place at first. Whoever ends the dialogue with a double click doesn't mean what appears below it.</summary>
    private Image cover = null!;
    private AnswerDelay delay;
    private bool clicked;
    private Use use;

    private enum Use
    {
        ShowsPlace,
        WaitsForWords,
        WaitsForHand,
    }

    /// <summary>A place is clear and waits for its click.</summary>
    public bool isLit => gameObject.activeSelf && use == Use.ShowsPlace;

    /// <summary>The place was clicked.</summary>
    public Action? onClick;

    public static TutorialMask Make(RectTransform screen) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("TutorialMask", screen).Fill();
            var mask = root.gameObject.AddComponent<TutorialMask>(m =>
            {
                for (var i = 0; i < m.sides.Length; i++)
                    m.sides[i] = EditorLook.Block(root, "Side", Theme.Ink.WithAlpha(Alpha));
                m.cover = EditorLook.Block(root, "Cover", Color.clear);
                m.cover.rectTransform.Fill();
            });
            root.gameObject.SetActive(false);
            return mask;
        });

    /// <summary>Leaves a rectangle clear. The distances are those of its edges from the edges of the screen.</summary>
    public void Set(float left, float top, float right, float bottom)
    {
        gameObject.SetActive(true);
        cover.gameObject.SetActive(true);
        delay.Start();
        clicked = false;
        use = Use.ShowsPlace;
        var screen = (RectTransform)transform;
        var height = screen.height - top - bottom;
        sides[0].rectTransform.PutAcross(1, 0, top);
        sides[1].rectTransform.PutAcross(0, 0, bottom);
        sides[2].rectTransform.Put(TextAnchor.UpperLeft, 0, -top, left, height);
        sides[3].rectTransform.Put(TextAnchor.UpperRight, 0, -top, right, height);
    }

    /// <summary>Leaves a part of the editor clear.</summary>
    public void Show(RectTransform part)
    {
        var screen = (RectTransform)transform;
        var low = screen.ScreenToLocal(part.LocalToScreen(new(part.rect.xMin, part.rect.yMin)));
        var high = screen.ScreenToLocal(part.LocalToScreen(new(part.rect.xMax, part.rect.yMax)));
        var box = screen.rect;
        Set(low.X - box.xMin, box.yMax - high.Y, box.xMax - high.X, low.Y - box.yMin);
    }

    /// <summary>Darkens nothing. A click that goes on with the words does nothing to what lies below.</summary>
    public void WaitForWords()
    {
        Set(0, 0, 0, 0);
        use = Use.WaitsForWords;
    }

    /// <summary>The last words are over. Only the rest of a double click is still kept from what lies below.</summary>
    public void Leave()
    {
        Set(0, 0, 0, 0);
        use = Use.WaitsForHand;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (use != Use.ShowsPlace)
        {
            gameObject.SetActive(use == Use.WaitsForWords || !delay.hasPointerMoved && !delay.isOverForClicks);
            return;
        }
        var isOnClearArea = !Array.Exists(sides, static side => side.rectTransform.ContainsScreenPoint(Input.mousePosition));
        if (Input.GetMouseButtonDown(0))
            clicked = (delay.hasPointerMoved || delay.TakesClick()) && isOnClearArea && !cover.gameObject.activeSelf;
        // Whoever has moved the pointer to the place means it, and may be quick.
        cover.gameObject.SetActive(!delay.hasPointerMoved && !delay.isOverForClicks);
        if (!Input.GetMouseButtonUp(0) || !clicked)
            return;
        clicked = false;
        if (!isOnClearArea)
            return;
        gameObject.SetActive(false);
        onClick?.Invoke();
    }
}
