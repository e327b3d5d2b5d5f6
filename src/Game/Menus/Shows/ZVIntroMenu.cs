namespace Zomvara;

/// <summary>The first page of the show floor: the game's name, a line of options that left and right go through, and a tip.</summary>
public sealed class ZVIntroMenu : ZVBase
{
    private const float LogoRise = 40;
    private const float WordsWidth = 300;
    private const float PlateTop = 170;

    public Logo logo = null!;
    public TextSwitch textSwitch = null!;

    private Text tipText = null!;
    private CanvasGroup group = null!;

    /// <summary>The line under the options.</summary>
    public string tip
    {
        get => tipText.text;
        set => MenuWords.Set(tipText, value, bold: false);
    }

    public static ZVIntroMenu Make(Transform page) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("IntroMenu", page).Fill();
            return root.gameObject.AddComponent<ZVIntroMenu>(static menu => menu.Build());
        });

    /// <summary>Clears the stage for what comes next.</summary>
    public void FadeOut(float duration)
    {
        textSwitch.enabled = false;
        var options = new TweenOptions { unscaled = true };
        var title = (RectTransform)logo.transform;
        title.TweenAnchoredY(title.anchoredY + LogoRise, duration, options);
        group.TweenAlpha(0, duration, options);
    }

    private void Build()
    {
        group = gameObject.AddComponent<CanvasGroup>();
        logo = Logo.Make(transform);
        const float left = (MenuStage.Width - WordsWidth) / 2;
        MenuStage.Block(transform, "Plate", Theme.Ink, left, PlateTop, WordsWidth, MenuStage.Height - PlateTop);
        var line = MenuWords.Make(transform, "TextSwitch", left, PlateTop + 4, WordsWidth, Theme.Yellow);
        textSwitch = line.gameObject.AddComponent<TextSwitch>();
        tipText = MenuWords.Make(transform, "Tip", left, PlateTop + 16, WordsWidth, Theme.Paper);
        tip = ZVString.Get("expo.tip");
    }
}
