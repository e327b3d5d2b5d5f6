/*
 * Builds one sign of the entrance menu and switches it between its resting and its chosen look.
 * Make sets up two nested objects, a stand that keeps the place in the row and a sign inside it
 * that slides, and then calls Build for picture, words and flash. Show and Hide are counterparts
 * over the same slide, word colour and animation, while Flash only touches its own overlay.
 */
namespace Zomvara;

/// <summary>
/// The member names are data too: Make and Build put them into picture paths, and TextOf turns them
/// into text keys, so renaming one also changes what is loaded.
/// </summary>
public enum WardOptionName
{
    Library,
    OpenSteamWorkshop,
    ImportLevels,
    Exit,
}

/// <summary>A sign at the entrance of the browser. The chosen one comes forward, and what it shows moves.</summary>
public sealed class WardOption : ZVBase
{
    public const float Height = 41;

    private const string Pictures = "Menus/browser/";
    private const float WardOptionUnselectedX = -13;
    private const float WardOptionAnimDuration = 0.3f;
    private const float SecondsAFrame = 0.3f;
    private const float X = 16;
    private const float Top = 11;
    private const float FlashSeconds = 1;

    public WardOptionName optionName;

    private Image sign = null!;
    private Image flash = null!;
    private Text words = null!;
    private Sprite unselected = null!;
    private SpriteAnimation animation = null!;

    public RectTransform rect => (RectTransform)transform;
    public string nameKey => $"customLevelSelect.ward.{TextOf(optionName)}";
    public string descriptionKey => nameKey + "Description";

    /// <param name="place">The place in the row of signs, from top to bottom.</param>
    public static WardOption Make(Transform parent, WardOptionName name, int place) =>
        GameObject.Assemble(() =>
        {
            var off = Resources.LoadSprite($"{Pictures}{name}_off/0");
            // Places count from 0 downwards: place 2 stands at -11 - 41 * 2 = -93.
            var stand = RectTransform
                .Make(name.ToString(), parent)
                .Put(TextAnchor.UpperLeft, X, -Top - Height * place, off.width, off.height);
            var option = new GameObject("Sign", stand, new RectTransform()).transform;
            var rect = ((RectTransform)option).Put(TextAnchor.UpperLeft, WardOptionUnselectedX, 0, off.width, off.height);
            return rect.gameObject.AddComponent<WardOption>(sign =>
            {
                // Name and still picture must be set before Build, which reads both.
                sign.optionName = name;
                sign.unselected = off;
                sign.Build();
            });
        });

    public void Show(Action? onShown)
    {
        // Ends a slide that is still running, so that a quick change of choice doesn't leave two
        // of them pulling at the same sign.
        Tweens.Kill(rect);
        rect.TweenAnchoredX(0, WardOptionAnimDuration, BrowserTween.With(Ease.OutBack, then: onShown));
        words.color = Theme.Paper;
        animation.Play();
    }

    public void Hide()
    {
        Tweens.Kill(rect);
        rect.TweenAnchoredX(WardOptionUnselectedX, WardOptionAnimDuration, BrowserTween.With(Ease.OutBack));
        words.color = Theme.Plum;
        animation.Stop();
        // The animation may have stopped at any frame, so the still picture is put back.
        sign.sprite = unselected;
    }

    /// <summary>The sign lights up because it was pressed.</summary>
    public void Flash()
    {
        Tweens.Kill(flash);
        flash.color = Color.white;
        flash.TweenAlpha(0, FlashSeconds, BrowserTween.With(Ease.OutQuint));
    }

    /// <summary>
    /// Library gives "library" by the last case, and so the key "customLevelSelect.ward.library".
    /// </summary>
    private static string TextOf(WardOptionName name) =>
        name switch
        {
            WardOptionName.OpenSteamWorkshop => "workshop",
            WardOptionName.ImportLevels => "import",
            _ => name.ToString().ToLowerInvariant(),
        };

    private void Build()
    {
        sign = MenuStage.Picture(transform, "Picture", unselected, 0, 0);
        sign.catchesPointer = true;
        animation = sign.gameObject.AddComponent<SpriteAnimation>(a =>
        {
            a.currentAnimationData = new() { sprites = [.. Resources.LoadSheet(Pictures + optionName).frames] };
            a.singleSpriteDuration = SecondsAFrame;
        });
        words = MenuWords.Make(transform, "Words", 46, 14, 90, Theme.Plum, TextAnchor.MiddleLeft);
        MenuWords.Set(words, ZVString.Get(nameKey));
        flash = MenuStage.Block(transform, "Flash", Color.clear, 3, 4, 136, 26);
    }
}
