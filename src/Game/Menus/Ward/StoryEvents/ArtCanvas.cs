namespace Zomvara;

/// <summary>The canvas in the art room, seen from near. The player goes back from it by cancelling, or by any press after the comment.</summary>
public sealed class ArtCanvas(scnLevelSelect scene) : ZVClass
{
    private const float FadeSeconds = 0.5f;
    private const float MaxWidth = 300;
    private const float MaxHeight = 130;

    private Image fade = null!;
    private RectTransform container = null!;
    private RawImage picture = null!;
    private Texture2D painting = null!;

    public bool isShown { get; private set; }
    public bool commentIsOver => container.gameObject.activeSelf && ink is not { isPlaying: true };

    public void Build(Transform canvas)
    {
        container = MenuStage.Page(canvas, "ArtCanvas");
        MenuStage.Picture(container, "Easel", Resources.LoadSprite("Menus/ward/easel/0"), 0, 0);
        painting = Resources.LoadTexture("Menus/ward/painting");
        picture = RawImage.Make(container, "Painting");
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
            ShowPainting();
            ink.RunFromText(Comment(), PanelSide.Bottom, PortraitSide.Left);
        });
    }

    public void Hide()
    {
        isShown = false;
        ink.Stop(instant: false);
        Cover(() =>
        {
            container.gameObject.SetActive(false);
            Timer.Add(scene.EndTalk, FadeSeconds);
        });
    }

    /// <summary>Shows the picture that came from the players. Without one, Viz has painted the samurai.</summary>
    private void ShowPainting()
    {
        var shown = FanArtLoader.art ?? painting;
        var scale = FanArtLoader.art is null ? 1 : MathF.Min(MaxWidth / shown.width, MaxHeight / shown.height);
        picture.picture = shown;
        picture.rectTransform.Put(TextAnchor.MiddleCenter, 0, 28, shown.width * scale, shown.height * scale);
    }

    private static string Comment()
    {
        var artist = FanArtLoader.art is null ? CharacterNames.ShortOf(Character.Viz) : FanArtLoader.artist;
        var comment = ZVString.Get("levelSelect.ArtCanvas.comment").Replace("[artist]", artist);
        for (var i = 0; i < FanArtLoader.tags.Length; i++)
            comment = comment.Replace($"[emotion{i}]", ZVString.Get("levelSelect.ArtCanvas." + FanArtLoader.tags[i]));
        return comment;
    }

    /// <summary>
    /// Fades to black, changes the picture, and fades back. Whoever turns back before it is black sees and hears nothing of the first change.
    /// </summary>
    private void Cover(Action change)
    {
        Tweens.Kill(fade);
        fade.gameObject.SetActive(true);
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
