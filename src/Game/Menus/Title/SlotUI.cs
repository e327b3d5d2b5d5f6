using System.Numerics;

namespace Zomvara;

/// <summary>
/// A save slot as a washing machine: how far its story is, and the hand of its player. The drum of the focused one turns with the music.
/// </summary>
public sealed class SlotUI : ZVBase
{
    public const float slotClosedWidth = 108;
    public const float slotOpenWidth = 254;
    public const float Height = 134;
    private const float OpenSeconds = 0.4f;
    private const float FlashSeconds = 0.4f;
    private const float FocusLift = 4;
    private const float SummaryLineHeight = 14;
    private const float HandX = -18;
    private const float HandAwayX = -44;
    private const float HandY = -44;
    private const float HandSeconds = 0.2f;
    private const float BeatNudge = 2;
    private const float SleeveShare = 0.09f;
    private const float ShortSleeve = 24;

    /// <summary>The open machine stands so far from the edge of the picture, from where the arm comes.</summary>
    private const int LongerSleeve = 40;

    /// <summary>How far the longer sleeve lies over the hand. Without that, the wall shows between them at some places.</summary>
    private const int SleeveOverlap = 1;
    private const float buttonVisiblePosX = 216;
    private const float buttonAwayPosX = 262;
    private const float DrumFramesABeat = 2;
    private const int GoldPercent = 100;
    private const int handNotPressed = 0;
    private const int handPressed = 1;

    /// <summary>The parts of the open machine that keep their size while it grows: the drum at the left, the dials at the right.</summary>
    private static readonly (int left, int right) openBorder = (106, 36);

    /// <summary>The slot's number, from 0.</summary>
    public int slot;
    public RectTransform rectTransform = null!;

    /// <summary>The numbers of passed and of perfect levels, and the completed part of the story.</summary>
    public Text stars = null!;
    public Text scrolls = null!;
    public Text percent = null!;
    public Text title = null!;
    public float originalPosX;
    public bool focused;
    public bool isGold;

    /// <summary>The player points at the machine, or clicks it.</summary>
    public MenuTarget target = null!;

    /// <summary>The running move of the whole machine.</summary>
    public Tween? moveTween;
    private Tween? sizeDeltaTween;
    private Tween? reachTween;

    private RectTransform body = null!;
    private Image machine = null!;
    private Image drum = null!;
    private Image hand = null!;
    private Image sleeve = null!;
    private RawImage arm = null!;
    private Image button = null!;
    private Image flash = null!;
    private Text summary = null!;
    private Image starIcon = null!;
    private Sprite closedMachine = null!;
    private Sprite openMachine = null!;
    private IReadOnlyList<Sprite> drumFrames = [];
    private IReadOnlyList<Sprite> buttonFrames = [];
    private Sprite[] handFrames = [];
    private GameCompletion completion = new(0, 0, 0, 0);
    private bool isOpen;
    private Routine? arrival;
    private bool isOnBeat;

    public static SlotUI Make(Transform parent, int slot, float x)
    {
        var rect = RectTransform.Make("Slot" + slot, parent).Put(TextAnchor.MiddleCenter, x, 0, slotClosedWidth, Height);
        var card = rect.gameObject.AddComponent<SlotUI>();
        card.slot = slot;
        card.rectTransform = rect;
        card.originalPosX = x;
        card.body = RectTransform.Make("Body", rect).Fill();
        card.drum = MenuStage.Picture(card.body, "contents", null, 26, 38);
        card.drum.rectTransform.sizeDelta = new(56, 56);
        card.machine = Image.Make(card.body, "border", null, ImageType.Tiled);
        card.machine.rectTransform.Fill();
        card.target = card.machine.gameObject.AddComponent<MenuTarget>();
        card.title = MenuWords.Make(card.body, "title", 9, 8, 42, Theme.Paper, TextAnchor.MiddleLeft);
        MakeIcon("♥", 13, Theme.Red);
        card.stars = MenuWords.Make(card.body, "stars", 22, 108, 18, Theme.Ink, TextAnchor.MiddleLeft);
        card.starIcon = MakeIcon("★", 41, Color.Rgb(0xE07F1D));
        card.scrolls = MenuWords.Make(card.starIcon.transform, "scrolls", 9, 0, 18, Theme.Ink, TextAnchor.MiddleLeft);
        card.percent = MenuWords.Make(card.body, "percent", 0, 0, 32, Theme.Ink, TextAnchor.MiddleRight);
        card.percent.rectTransform.Put(TextAnchor.UpperRight, -12, -105, 32, MenuWords.LineHeight);
        card.summary = MenuWords.Make(card.body, "summary", 114, 38, 128, Theme.Paper, TextAnchor.UpperLeft, height: 56);
        card.summary.lineSpacing = SummaryLineHeight / MenuWords.LineHeight;
        card.button = MenuStage.Picture(card.body, "button", null, buttonAwayPosX, 80);
        card.button.rectTransform.sizeDelta = new(22, 14);
        card.flash = MenuStage.Block(card.body, "flashBackground", Color.white, 2, 0, 1, 126);
        card.flash.rectTransform.PutAcross(1, 0, 126, left: 2, right: 4);
        card.flash.enabled = false;
        card.hand = MenuStage.Picture(card.body, "hand", null, HandX, -HandY);
        card.hand.rectTransform.sizeDelta = new(60, 30);
        card.sleeve = MenuStage.Picture(card.hand.transform, "sleeve", null, -LongerSleeve, 0);
        card.sleeve.rectTransform.sizeDelta = new(LongerSleeve + SleeveOverlap, 30);
        card.arm = RawImage.Make(card.hand.transform, "arm");
        card.arm.catchesPointer = false;
        card.FitSleeve();
        return card;

        Image MakeIcon(string icon, float x, Color color)
        {
            var place = MenuStage.Block(card.body, icon, Color.clear, x, 108, 8, 8);
            MenuWords.Make(place.transform, "Icon", 0, 0, 10, color, TextAnchor.MiddleLeft).text = icon;
            return place;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        LoadSlotData();
        SetFocused(on: false);
        ShowMachine();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        ShowMachine();
        if (focused && drumFrames.Count > 0 && scrConductor.instance is { songStarted: true } clock)
            drum.sprite = drumFrames[(int)MathF.Max(0, clock.currentBeat * DrumFramesABeat) % drumFrames.Count];
    }

    /// <summary>Reads the figures and the colours of the slot.</summary>
    public void LoadSlotData()
    {
        SetSkin(Persistence.skins[slot, (int)ZVPlayer.P1]);
        completion = Persistence.GetGameCompletion(slot);
        var whole = (int)MathF.Round(completion.percentCompletion, MidpointRounding.ToEven);
        isGold = whole >= GoldPercent;
        stars.text = $"{(int)completion.passedLevels}";
        scrolls.text = $"{(int)completion.perfectLevels}";
        percent.text = $"{whole}%";
        foreach (var figure in (Text[])[stars, scrolls, percent])
            figure.font = Fonts.Bold;
        var kind = isGold ? "gold" : $"{slot}";
        closedMachine = isGold ? Resources.LoadSprite("Menus/menu/slot_gold/0") : Resources.LoadSprite("Menus/menu/slot", kind);
        openMachine = Resources.LoadSprite($"Menus/menu/slot_{kind}_open/0").WithBorder(openBorder.left, 0, openBorder.right, 0);
        drumFrames = Resources.LoadSheet("Menus/menu/drum_" + kind).frames;
        drum.sprite = drumFrames[0];
        buttonFrames = Resources.LoadSheet(isGold ? "Menus/menu/button_gold" : "Menus/menu/button").frames;
        button.sprite = buttonFrames[0];
        Summarize();
    }

    public void SetSkin(ArmSkin skin)
    {
        handFrames = SlotHand.Print(skin);
        hand.sprite = handFrames[handNotPressed];
        sleeve.sprite = SlotHand.PrintSleeve(skin, LongerSleeve + SleeveOverlap);
        arm.picture = skin.drawing ?? gc.emptyTexture;
    }

    private void FitSleeve()
    {
        sleeve.gameObject.SetActive(isOpen);
        var longer = isOpen ? LongerSleeve : 0;
        arm.rectTransform.Put(TextAnchor.UpperLeft, -longer, -6, ShortSleeve + longer, 18);
        // The drawing begins at the wrist of a hand that points to the left. This one points to the right.
        var share = SleeveShare * (1 + longer / ShortSleeve);
        arm.uvRect = new Rect(share, 0, -share, 1);
    }

    public void Localize()
    {
        MenuWords.Set(title, ZVString.Get("slotMenu.slotSelect.title").Replace("[number]", $"{slot + 1}"));
        Summarize();
    }

    public void SetFocused(bool on)
    {
        if (on && !focused)
            ReachOut();
        focused = on;
        Stack();
        arrival?.Stop();
        hand.gameObject.SetActive(on);
        title.color = on ? Theme.Yellow : Theme.Paper;
        body.anchoredPosition = new Vector2(0, on && !isOpen ? FocusLift : 0);
    }

    /// <summary>Before another machine, the arm would begin in mid-air. It is there again when the machine opens or goes back.</summary>
    public void HideHand()
    {
        arrival?.Stop();
        hand.gameObject.SetActive(false);
    }

    /// <summary>The machine moves to its place before or among the others. The hand reaches out when it has arrived.</summary>
    public void BringHand()
    {
        Stack();
        HideHand();
        arrival = StartRoutine(Arrive());

        IEnumerator<Wait> Arrive()
        {
            yield return Wait.RealSeconds(OpenSeconds);
            hand.gameObject.SetActive(focused);
            ReachOut();
        }
    }

    public void SetOpen(bool on)
    {
        isOpen = on;
        FitSleeve();
        sizeDeltaTween?.Kill();
        sizeDeltaTween = rectTransform.TweenSize(
            new(on ? slotOpenWidth : slotClosedWidth, Height),
            OpenSeconds,
            new()
            {
                // The machine is drawn for its two sizes, so it neither swings beyond them nor stays between them.
                ease = on ? Ease.OutCubic : Ease.InCubic,
                unscaled = true,
                snap = true,
            }
        );
        BringHand();
        hand.sprite = handFrames[on ? handNotPressed : handPressed];
        button.sprite = buttonFrames[0];
        Tweens.Kill(button.rectTransform);
        button.rectTransform.TweenAnchoredX(
            on ? buttonVisiblePosX : buttonAwayPosX,
            OpenSeconds,
            new() { ease = Ease.OutQuad, unscaled = true }
        );
        starIcon.rectTransform.anchoredX = on ? 61 : 41;
        body.anchoredPosition = new Vector2(0, focused && !on ? FocusLift : 0);
    }

    /// <summary>The machine on the left covers where the arm begins. An open machine covers the others.</summary>
    private void Stack()
    {
        if (isOpen)
            transform.SetAsLastSibling();
        else if (focused)
            transform.SetAsFirstSibling();
    }

    /// <summary>Makes room in the open machine for a question.</summary>
    public void ShowSummary(bool on) => summary.enabled = on;

    public void PressButton()
    {
        button.sprite = buttonFrames[1];
        hand.sprite = handFrames[handPressed];
        Flash();
    }

    public void Flash() => FlashImage(flash);

    public static void FlashImage(Image image)
    {
        image.enabled = true;
        image.color = ZVUtils.WithBrightness(Color.white, Persistence.GetFlashIntensity() / 100f);
        Tweens.Kill(image);
        image.TweenAlpha(
            0,
            FlashSeconds,
            new()
            {
                ease = Ease.InQuad,
                unscaled = true,
                onComplete = () => image.enabled = false,
            }
        );
    }

    public void OnBeat(bool on)
    {
        isOnBeat = on;
        if (reachTween is not { isActive: true })
            hand.rectTransform.anchoredX = HandX + (isOnBeat ? BeatNudge : 0);
    }

    /// <summary>While the machine grows, the open one takes over as soon as its ends have room.</summary>
    private void ShowMachine()
    {
        var shown = rectTransform.width >= openBorder.left + openBorder.right + 2 ? openMachine : closedMachine;
        machine.sprite = shown;
        machine.type = shown == openMachine ? ImageType.Tiled : ImageType.Simple;
        summary.gameObject.SetActive(isOpen && rectTransform.width >= slotOpenWidth - 2);
        button.gameObject.SetActive(summary.gameObject.activeSelf);
    }

    private void ReachOut()
    {
        hand.rectTransform.anchoredX = HandAwayX;
        reachTween?.Kill();
        reachTween = hand.rectTransform.TweenAnchoredX(HandX, HandSeconds, new() { ease = Ease.OutBack, unscaled = true });
    }

    /// <summary>Somebody has begun the story here, and all figures are still 0.</summary>
    public bool isOnlyBegun => completion.passedLevels == 0 && Persistence.HasProgress(slot);

    private void Summarize()
    {
        var key = completion.passedLevels > 0 ? "slotMenu.summary" : "slotMenu.summaryNew";
        if (isOnlyBegun)
            key = "slotMenu.summaryBegun";
        MenuWords.Set(summary, ZVString.Get(key).Replace("[passed]", stars.text).Replace("[perfect]", scrolls.text), bold: false);
    }
}
