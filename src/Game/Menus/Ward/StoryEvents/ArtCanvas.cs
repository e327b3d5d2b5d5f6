namespace Zomvara;

/// <summary>The canvas in the art room, seen from near. The player goes back from it by cancelling.</summary>
public sealed class ArtCanvas(scnLevelSelect scene) : ZVClass
{
    private const float FadeSeconds = 0.5f;
    private const float PictureScale = 3;

    private Image fade = null!;
    private RectTransform container = null!;

    public bool isShown { get; private set; }

    public void Build(Transform canvas)
    {
        container = MenuStage.Page(canvas, "ArtCanvas");
        MenuStage.Block(container, "Ground", Theme.Paper, 0, 0, MenuStage.Width, MenuStage.Height);
        var painting = Resources.LoadSprite("Menus/ward/cat/0");
        var picture = Image.Make(container, "Painting", painting);
        picture.rectTransform.Put(TextAnchor.MiddleCenter, 0, 30, painting.width * PictureScale, painting.height * PictureScale);
        container.gameObject.SetActive(false);
        fade = MenuStage.Block(canvas, "Fade", Color.clear, 0, 0, MenuStage.Width, MenuStage.Height);
        fade.gameObject.SetActive(false);
    }

    public void Show()
    {
        isShown = true;
        Cover(() =>
        {
            container.gameObject.SetActive(true);
            var artist = ZVString.Get("enum.Character.Viz.short");
            ink.RunFromText(ZVString.Get("levelSelect.ArtCanvas.comment").Replace("[artist]", artist), PanelSide.Bottom, PortraitSide.Left);
        });
    }

    public void Hide()
    {
        isShown = false;
        ink.Stop(instant: false);
        Cover(() =>
        {
            container.gameObject.SetActive(false);
            Timer.Add(() => scene.controlsAreLocked = false, FadeSeconds);
        });
    }

    /// <summary>Fades to black, changes the picture, and fades back.</summary>
    private void Cover(Action change)
    {
        fade.gameObject.SetActive(true);
        fade.color = Color.clear;
        FadeTo(
            1,
            Ease.OutExpo,
            () =>
            {
                change();
                FadeTo(0, Ease.InExpo, () => fade.gameObject.SetActive(false));
            }
        );
    }

    private void FadeTo(float alpha, Ease ease, Action then) =>
        Tween.To(
            () => fade.color.a,
            a => fade.color = Color.black.WithAlpha(a),
            alpha,
            FadeSeconds,
            new()
            {
                ease = ease,
                target = fade,
                onComplete = then,
            }
        );
}
