using System.Numerics;

namespace Zomvara;

/// <summary>
/// A level in the library: a bed on the big wheel, with icon, song and artist. A sheet covers it until the player opens the level for the
/// first time. The beds are reused for whatever the list shows.
/// </summary>
public sealed class CustomLevelSyringe : ZVBase, IPointerClick
{
    public const float SyringeTextMaxWidth = 109;
    public const int Middle = 5;
    public const int Positions = 2 * Middle + 1;

    private const string Pictures = "Menus/browser/";
    private const float CircleRadius = 254;
    private const float Spacing = 29;
    private const float BedX = 10;
    private const float Width = 190;
    private const float Height = 30;

    /// <summary>The bed's picture without its feet, which are a part of their own.</summary>
    private const int BedWidth = 157;
    private const float TextX = 39;
    private const float SongY = 5;
    private const float ArtistY = 15;

    private const float UsbHiddenX = 170;
    private const float UsbShownX = 179;
    private const float UsbSeconds = 0.2f;

    // A bright line on the blanket runs from the pillow to the feet when the level is selected.
    private const float LiquidStartXPos = 6.5f;
    private const float LiquidWidth = 156;
    private const float LiquidSeconds = 0.4f;
    private const Ease PlungerPressEase = Ease.OutQuint;

    private const float MaxOverlayAlpha = 0.4f;
    private const float TimeToFadeOverlay = 0.4f;

    private const float BoxFrameSeconds = 0.08f;
    private const float BoxFallSeconds = 0.5f;
    private const float BoxFallY = -130;

    /// <summary>The light in which the beds lie that aren't selected.</summary>
    private static readonly Color sleeping = Color.Rgb(0x7C66D8);

    private static readonly Vector2[] CirclePositions =
    [
        .. Enumerable.Range(0, Positions).Select(static i => OnCircle((Middle - i) * Spacing)),
    ];

    /// <summary>The level that is shown. Its path and its data belong to it.</summary>
    public CustomLevelData level = new();

    /// <summary>The place on the arc: 0 is the top, 5 the middle and 10 the bottom.</summary>
    public int currentPositionIndex;

    /// <summary>The place of the level in the list that is shown.</summary>
    public int currentDataIndex;

    /// <summary>The best rank at normal speed. A level that was never selected is covered by its sheet.</summary>
    public Rank CurrentRank = Rank.NotAvailable;

    public Text songText = null!;
    public Text artistText = null!;
    private Image syringeBodyImage = null!;
    private RawImage syringeIcon = null!;
    private Image overlayImage = null!;
    private RectTransform liquidRect = null!;
    private Image syringeUsb = null!;
    private BpmSpriteAnimation plungerAnimation = null!;
    private GameObject tag = null!;
    private SpriteAnimation boxBrokenAnimation = null!;
    private Routine? moving;
    private Routine? loadingIcon;

    double? IPointerClick.secondsUntilNextClick => cls.selection.secondsUntilNextClick;

    public RectTransform rect => (RectTransform)transform;
    public string path => level.path;
    public bool isWrapped => CurrentRank == Rank.NeverSelected;

    public static float GetCircleXPos(float radius, float y) => MathF.Round(MathF.Sqrt(radius * radius - y * y)) - radius;

    public static CustomLevelSyringe Make(Transform list, int index) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Level" + index, list).Put(TextAnchor.MiddleLeft, 0, 0, Width, Height);
            return root.gameObject.AddComponent<CustomLevelSyringe>(static syringe => syringe.Build());
        });

    void IPointerClick.OnPointerClick(PointerEvent e)
    {
        if (e.button == 0)
            cls.selection.Click(this);
    }

    /// <summary>The place on the arc for the current position.</summary>
    public Vector2 GetPosition() => CirclePositions[Math.Clamp(currentPositionIndex, 0, Positions - 1)];

    /// <summary>Moves along the circle to the current position. A direction above 0 leads down.</summary>
    /// <param name="timeToMove">0 or less places the bed at once.</param>
    public void Move(int direction, float timeToMove)
    {
        StopMove();
        if (timeToMove <= 0)
            rect.anchoredPosition = GetPosition();
        else
            moving = StartRoutine(MoveAlongCircle(direction, timeToMove));
    }

    public void StopMove()
    {
        Tweens.Kill(rect);
        moving?.Stop();
    }

    /// <summary>Shows a level.</summary>
    public void UpdateInfo(CustomLevelData data)
    {
        level = data;
        CurrentRank = Persistence.GetCustomLevelRank(data.Hash, 1);
        if (!data.isLegacyLevel && CurrentRank == Rank.NotAvailable)
            CurrentRank = Rank.NeverSelected;
        ShowLook();
        MenuWords.SetInFont(songText, (data.settings.song ?? "").RemoveNewLines(), bold: true);
        MenuWords.SetInFont(artistText, (data.settings.artist ?? "").RemoveNewLines());
        MakeRoomForAccents();
        AnchorTexts();
        LoadSyringeIcon();
        if (!cls.carousel.scrollingFaster && !cls.search.Searching)
            FadeOverlay(fadeOut: currentDataIndex == cls.carousel.CurrentLevelIndex, animate: false);
    }

    /// <summary>Places both texts at the start of their room, where they are read from.</summary>
    public void AnchorTexts()
    {
        SetTextAnchoredPosition(songText.rectTransform);
        SetTextAnchoredPosition(artistText.rectTransform);
    }

    /// <summary>Lets the texts run if they are too long for the bed, or stops them.</summary>
    public void ToggleScrolling(bool scroll)
    {
        if (scroll)
            AnchorTexts();
        Toggle(songText, level.settings.song);
        Toggle(artistText, level.settings.artist);

        void Toggle(Text text, string? words)
        {
            if (scroll)
                TextScrolling.CheckTextScrolling(text.rectTransform, text, words ?? "", SyringeTextMaxWidth);
            else
                TextScrolling.CheckStopTextScrolling(text.rectTransform, text, SyringeTextMaxWidth, 0.1f, -SyringeTextMaxWidth);
        }
    }

    /// <summary>Darkens the bed, or shows it in its own colours.</summary>
    public void FadeOverlay(bool fadeOut, bool animate)
    {
        Tweens.Kill(overlayImage);
        var alpha = fadeOut ? 0 : MaxOverlayAlpha;
        if (animate)
            overlayImage.TweenAlpha(alpha, TimeToFadeOverlay, new() { ease = Ease.OutExpo, unscaled = true });
        else
            overlayImage.color = sleeping.WithAlpha(alpha);
    }

    /// <summary>The feet stretch out of the bed, towards the television, or back under the blanket.</summary>
    public void ToggleSyringeUsb(bool showing, bool moveInstantly)
    {
        Tweens.Kill(syringeUsb.rectTransform);
        syringeUsb.rectTransform.TweenAnchoredX(
            showing ? UsbShownX : UsbHiddenX,
            moveInstantly ? 0 : UsbSeconds,
            new() { ease = Ease.OutFlash, unscaled = true }
        );
    }

    public void ToggleLiquidPressing(bool pressing, bool deletedLevel)
    {
        if (pressing)
            PlayPlungerIdle(play: false);
        Tweens.Kill(liquidRect);
        liquidRect.TweenAnchoredX(
            LiquidStartXPos + (pressing ? LiquidWidth : 0),
            LiquidSeconds,
            new()
            {
                ease = PlungerPressEase,
                unscaled = true,
                onComplete = () =>
                {
                    if (!pressing && !deletedLevel && !cls.search.Searching && this == cls.carousel.CurrentLevel)
                        PlayPlungerIdle(play: true);
                },
            }
        );
    }

    /// <summary>The toes of the current bed move to the beat of its song.</summary>
    public void PlayPlungerIdle(bool play)
    {
        if (!play)
            plungerAnimation.Stop();
        else if (!isWrapped)
            plungerAnimation.Play();
    }

    /// <summary>The sheet flies off, and the level can be seen for the first time.</summary>
    public void PlayUnwrapAnimation(Action onDone)
    {
        scrConductor.PlayImmediately("sndLibrarySyringeUnwrap", 1, ZVUtils.GetMixerGroup(MixerPath.CustomLevelSelect));
        ShowLook();
        var sheet = (RectTransform)boxBrokenAnimation.transform;
        var rest = sheet.anchoredY;
        sheet.gameObject.SetActive(true);
        boxBrokenAnimation.Play();
        sheet.TweenAnchoredY(
            BoxFallY,
            BoxFallSeconds,
            new()
            {
                ease = Ease.InFlash,
                delay = (boxBrokenAnimation.currentAnimationData.sprites.Length + 1) * BoxFrameSeconds,
                unscaled = true,
                onComplete = () =>
                {
                    sheet.gameObject.SetActive(false);
                    sheet.anchoredY = rest;
                    PlayPlungerIdle(play: true);
                    onDone();
                },
            }
        );
    }

    /// <summary>The tag on the bed of a level that nobody has opened yet.</summary>
    internal static Image MakeTag(Transform parent, float x, float y)
    {
        var tag = MenuStage.Picture(parent, "Tag", Resources.LoadSprite(Pictures + "tag/0"), x, y);
        var words = MenuWords.Make(tag.transform, "Words", 5, 8, 21, Theme.Paper);
        words.font = Fonts.Small;
        words.text = ZVString.Get("customLevelSelect.newLevel");
        return tag;
    }

    private static Vector2 OnCircle(float y) => new(GetCircleXPos(CircleRadius, y), y);

    /// <summary>The accents of capital letters would lie on the bright edge of the blanket, or on the letters of the song.</summary>
    private void MakeRoomForAccents()
    {
        var songY = HasHighCapital(songText) ? SongY + 2 : SongY;
        var artistY = Math.Max(ArtistY, songY + (HasHighCapital(artistText) ? 11 : 9));
        songText.rectTransform.anchoredY = MenuWords.AboveCapitals - songY;
        artistText.rectTransform.anchoredY = MenuWords.AboveCapitals - artistY;

        static bool HasHighCapital(Text text) => text.text.Any(static letter => char.IsUpper(letter) && PlainLetters.Of(letter) != letter);
    }

    private static void SetTextAnchoredPosition(RectTransform textRect)
    {
        Tweens.Kill(textRect);
        textRect.anchoredX = -SyringeTextMaxWidth;
    }

    private void Build()
    {
        var feet = Resources.LoadSheet(Pictures + "feet").frames;
        var end = RectTransform.Make("End", transform).Put(TextAnchor.UpperLeft, BedX, -1, 0, 0);
        syringeUsb = MenuStage.Picture(end, "Feet", feet[0], 0, 0);
        syringeUsb.rectTransform.pivot = new(1, 1);
        syringeUsb.rectTransform.anchoredX = UsbHiddenX;
        syringeUsb.catchesPointer = true;
        plungerAnimation = syringeUsb.gameObject.AddComponent<BpmSpriteAnimation>(animation =>
            animation.currentAnimData = new() { sprites = [.. feet] }
        );
        syringeBodyImage = MenuStage.Picture(transform, "Bed", null, BedX, 1);
        syringeBodyImage.rectTransform.sizeDelta = new(BedWidth, Height);
        syringeBodyImage.catchesPointer = true;
        var blanket = RectTransform.Make("Blanket", transform).Put(TextAnchor.UpperLeft, BedX + 36, -3, BedWidth - 38, 23);
        blanket.gameObject.AddComponent<ClipRect>();
        liquidRect = MenuStage.Block(blanket, "Liquid", Theme.Yellow, 0, 20, LiquidWidth, 2).rectTransform;
        // At the start, the whole line lies left of the blanket.
        liquidRect.pivot = new(1 + LiquidStartXPos / LiquidWidth, 1);
        liquidRect.anchoredX = LiquidStartXPos;
        var pillow = RectTransform.Make("IconContainer", transform).Put(TextAnchor.UpperLeft, BedX + 7, -7, 19, 15);
        pillow.gameObject.AddComponent<ClipRect>();
        syringeIcon = RawImage.Make(pillow, "Icon");
        syringeIcon.catchesPointer = false;
        var room = RectTransform.Make("Texts", transform).Put(TextAnchor.UpperLeft, BedX + TextX, 0, SyringeTextMaxWidth, Height);
        room.gameObject.AddComponent<ClipRect>();
        songText = Line("Song", SongY);
        artistText = Line("Artist", ArtistY);
        overlayImage = MenuStage.Picture(transform, "Overlay", null, BedX, 1);
        overlayImage.rectTransform.sizeDelta = syringeBodyImage.rectTransform.sizeDelta;
        var label = MakeTag(transform, BedX + 146, 4);
        label.catchesPointer = true;
        tag = label.gameObject;
        var sheet = MenuStage.Picture(transform, "Sheet", Resources.LoadSprite(Pictures + "boxBroken/0"), BedX, -17);
        boxBrokenAnimation = sheet.gameObject.AddComponent<SpriteAnimation>(static animation =>
        {
            animation.currentAnimationData = new()
            {
                sprites = [.. Resources.LoadSheet(Pictures + "boxBroken").frames],
                loops = 1,
                defaultSpriteIndex = 2,
            };
            animation.singleSpriteDuration = BoxFrameSeconds;
        });
        sheet.gameObject.SetActive(false);

        Text Line(string name, float y)
        {
            var line = MenuWords.Make(room, name, 0, y, 0, Theme.Ink, TextAnchor.MiddleLeft);
            line.wrap = false;
            // Anchored at the end of its room, the text begins one width before it.
            line.rectTransform.anchorMin = line.rectTransform.anchorMax = new(1, 1);
            return line;
        }
    }

    private void ShowLook()
    {
        var look = isWrapped ? new BedLook("box", Color.white, Theme.Plum) : BedLook.Of(level);
        var picture = Resources.LoadSprite($"{Pictures}level_{look.bed}/0");
        syringeBodyImage.sprite = overlayImage.sprite = WithoutFeet(picture);
        syringeBodyImage.color = look.tint;
        songText.color = artistText.color = look.words;
        tag.SetActive(isWrapped);
        liquidRect.gameObject.SetActive(!isWrapped);
        syringeIcon.gameObject.SetActive(!isWrapped && syringeIcon.picture is not null);
    }

    private static Sprite WithoutFeet(Sprite bed) =>
        new()
        {
            texture = bed.texture,
            x = bed.x,
            y = bed.y,
            width = BedWidth,
            height = bed.height,
        };

    private void LoadSyringeIcon()
    {
        loadingIcon?.Stop();
        ShowIcon(level.syringeIcon);
        if (level.syringeIcon is not null || string.IsNullOrEmpty(level.settings.syringeIconName))
            return;
        if (LevelValidation.GetSignatureImageError(level.path, level.settings) != LevelErrorName.None)
            return;
        var file = DesktopLevelLoader.GetValidImageInPath(level.path, level.settings.syringeIconName);
        var shown = level;
        loadingIcon = StartRoutine(
            DesktopLevelLoader.LoadImageAsyncFromPath(
                file,
                icon =>
                {
                    icon.filter = Engine.TextureFilter.Point;
                    cls.carousel.KeepIcon(shown, icon);
                    ShowIcon(icon);
                }
            )
        );
    }

    private void ShowIcon(Texture? icon)
    {
        syringeIcon.picture = icon;
        syringeIcon.gameObject.SetActive(icon is not null && !isWrapped);
        if (icon is null)
            return;
        syringeIcon.rectTransform.sizeDelta = LevelValidation.GetImageFixedSize(
            new(icon.width, icon.height),
            LevelValidation.SyringeIconRecommendedDimensions
        );
    }

    private IEnumerator<Wait> MoveAlongCircle(int direction, float timeToMove)
    {
        var target = GetPosition();
        var start = rect.anchoredY;
        var way = -direction * MathF.Abs(start - target.Y);
        for (var time = 0f; time < timeToMove; )
        {
            time += ZVTime.unscaledDeltaTime;
            var share = MathF.Min(time / timeToMove, 1);
            rect.anchoredPosition = OnCircle(start + way * share * share * (3 - 2 * share));
            yield return Wait.Frame;
        }
        rect.anchoredPosition = target;
    }
}
