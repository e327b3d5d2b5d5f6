using System.Numerics;

namespace Zomvara;

/// <summary>
/// What is seen of a dialogue: a sheet of paper with the text, the speaker beside it and the name on top, or a notification with a picture.
/// </summary>
public sealed class DialoguePanel : Component
{
    public const float ShowSeconds = 0.4f;
    public const float HideSeconds = 0.15f;

    private const float SmallScale = 0.8f;
    private const float HiddenScale = 0.7f;
    private const float NotificationShade = 0.73f;

    // Units of the picture
    private const float Height = 60;
    private const float Margin = 6;
    private const float PortraitMargin = 8;
    private const float TextInset = 12;
    private const float TextTop = 12;
    private const float TextBottom = 5;
    private const float LastLineBottom = 9;
    private const float NameInset = 10;
    private const float NameHeight = 17;
    private const float NameRise = 8;
    private const float PortraitRise = 14;
    private const float EdgeGap = 4;
    private const float NotificationTextTop = 78;

    private static readonly string[] colors = ["teal", "blue", "violet", "pink", "red", "orange", "yellow", "green"];

    /// <summary>The colours of those who speak most. Everybody else has one by the order of the cast.</summary>
    private static readonly Dictionary<Character, string> ownColors = new()
    {
        [Character.Zir] = "teal",
        [Character.Vuzuz] = "violet",
        [Character.Janitor] = "blue",
        [Character.Farmer] = "orange",
        [Character.Samurai] = "red",
        [Character.SamuraiBaseball] = "red",
        [Character.SamuraiGirl] = "pink",
        [Character.SamuraiBoss] = "red",
        [Character.SamuraiBossAlt] = "orange",
        [Character.Boy] = "blue",
        [Character.Girl] = "pink",
        [Character.HoodieBoy] = "violet",
        [Character.Barista] = "green",
        [Character.ZuredaCoffee] = "green",
        [Character.Politician] = "blue",
        [Character.Rivar] = "yellow",
        [Character.Athlete] = "orange",
        [Character.Zuda] = "orange",
    };

    // Dialogue window
    public RectTransform dialogue_panelUI = null!;
    public Text dialogueTextLatinPixel = null!;
    public RichText dialogueTextVector = null!;
    public Image dialogue_downArrow = null!;
    public CustomPortrait customPortrait = null!;
    public Text characterName = null!;
    public Image characterNameBackground = null!;

    // Notification window
    public RectTransform notification_panelUI = null!;
    public Text notification_textUI = null!;
    public Image notification_image = null!;
    public Image notification_backgroundUI = null!;
    public Image notification_downArrow = null!;

    private Image paper = null!;
    private RectTransform portrait = null!;
    private PortraitSide side;
    private float? speakerX;

    public bool isNotification { get; set; }

    /// <summary>The paper leaves this much of the picture's left edge free, also without a portrait.</summary>
    public float leftRoom { get; set; }

    public RectTransform panelUI => isNotification ? notification_panelUI : dialogue_panelUI;
    public Image downArrow => isNotification ? notification_downArrow : dialogue_downArrow;
    public bool usingPixelText => dialogueTextLatinPixel.gameObject.activeSelf;
    public Text dialogue => usingPixelText ? dialogueTextLatinPixel : dialogueTextVector;
    public bool hasPortrait => portrait.gameObject.activeSelf;

    /// <summary>The panel with what rises over it, and its distance from the edge.</summary>
    public float wholeHeight => Height + RoomOverPanel + EdgeGap;

    /// <summary>How far the name and the portrait rise over the paper.</summary>
    private float RoomOverPanel => hasPortrait ? PortraitRise + Math.Max(portrait.sizeDelta.Y - Height, 0) : NameRise + 2;

    public string dialogueText
    {
        get => dialogue.text;
        set
        {
            notification_textUI.font = ZVString.GetAppropiateFontForString(value);
            dialogue.text = notification_textUI.text = value;
            TurnTo(0);
            ShowUpTo(int.MaxValue);
        }
    }

    /// <summary>The first character that the paper can't hold, counted with the text's tags. There, the next page begins.</summary>
    public int pageEnd { get; private set; } = int.MaxValue;

    public static DialoguePanel Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Dialogue", parent).Fill();
            return root.gameObject.AddComponent<DialoguePanel>(static p => p.Build());
        });

    /// <summary>Hides the text from this character on, counted with its tags.</summary>
    public void ShowUpTo(int character)
    {
        var text = isNotification ? notification_textUI : dialogue;
        text.GetComponent<TypedLetters>()!.ShowUpTo(character);
    }

    /// <summary>Shows the part of the text that begins with this character: 0, or the end of the page before.</summary>
    public void TurnTo(int first)
    {
        var text = dialogue;
        var place = text.rectTransform;
        // Three usual lines fill this height, so they stand on the same places with each alignment.
        place.Fill(left: TextInset, top: TextTop, right: TextInset + 2, bottom: LastLineBottom);
        var room = Height - TextTop - TextBottom;
        text.GetComponent<TypedLetters>()!.ShowFrom(first);
        pageEnd = int.MaxValue;
        if (isNotification || text.preferredHeight <= room)
            return;
        var lines = text.layout.lines.Where(line => line.startCharIndex >= first).ToList();
        if (lines.FindIndex(line => lines[0].topY - line.topY + line.height > room) is > 0 and var next)
            pageEnd = lines[next].startCharIndex;
        place.anchoredY += place.rect.yMax - lines[0].topY;
    }

    /// <summary>Shows whoever speaks beside the text, or nobody.</summary>
    public void ShowPortrait(bool shown)
    {
        portrait.gameObject.SetActive(shown);
        if (shown)
            portrait.sizeDelta = customPortrait.customAnimation.currentClip?.GetPortraitTransformSize() ?? portrait.sizeDelta;
        LayOut();
    }

    public void SetPortraitSide(PortraitSide newSide)
    {
        side = newSide;
        LayOut();
    }

    /// <summary>The name of whoever speaks, on a plate of that person's colour; none hides the plate.</summary>
    /// <param name="under">Where on the screen the speaker stands, from 0 (left) to 1. Without a portrait, the plate shows who of them it is.</param>
    public void ShowName(string? name, Character speaker, float? under = null)
    {
        speakerX = under;
        characterNameBackground.gameObject.SetActive(name is not null);
        if (name is null)
            return;
        characterName.font = ZVString.LatinPixelFontSupports(name) ? Fonts.Bold : ZVString.GetAppropiateFontForString(name);
        characterName.text = name;
        SetColor(ColorOf(speaker));
        LayOut();
    }

    /// <summary>The plate with somebody's name, and the colour of the letters on it.</summary>
    public static (Sprite Plate, Color Letters) NamePlateOf(Character speaker) => NamePlate(ColorOf(speaker));

    /// <param name="x">Where on the screen the speaker stands now, from 0 (left) to 1. Without one, the plate is at its usual place.</param>
    public void MoveNameUnder(float? x)
    {
        if (speakerX == x)
            return;
        speakerX = x;
        LayOut();
    }

    /// <summary>Picks the component that can draw the text, and its font; null stands for the player's language.</summary>
    public void SetActiveText(string? text)
    {
        var pack = text is null ? ZVString.currentFontPack : ZVString.GetAppropiateFontPackForString(text);
        dialogueTextLatinPixel.gameObject.SetActive(pack.usePixelFont);
        dialogueTextVector.gameObject.SetActive(!pack.usePixelFont);
        if (pack.usePixelFont)
            dialogueTextLatinPixel.font = pack.font;
        else
            dialogueTextVector.font = pack.vectorFontAsset;
    }

    /// <summary>A notification has a picture over its text. Without one, the text stands in the middle.</summary>
    public void SetNotificationPicture(Sprite? picture)
    {
        notification_image.sprite = picture;
        notification_image.gameObject.SetActive(picture is not null);
        notification_textUI.alignment = picture is null ? TextAnchor.MiddleCenter : TextAnchor.UpperCenter;
        notification_textUI.rectTransform.Fill(left: TextInset, right: TextInset, top: picture is null ? 0 : NotificationTextTop);
    }

    /// <param name="anchorY">0 for the lower edge of the picture, 1 for the upper one.</param>
    /// <param name="bottom">How far the room's picture lies above the lower edge of the screen.</param>
    /// <param name="top">How far the room's picture lies below the upper edge of the screen, as a negative number.</param>
    public void Place(float anchorY, float bottom, float top)
    {
        dialogue_panelUI.anchorMin = new Vector2(0, anchorY);
        dialogue_panelUI.anchorMax = new Vector2(1, anchorY);
        dialogue_panelUI.pivot = new Vector2(0.5f, anchorY);
        var low = bottom + EdgeGap;
        dialogue_panelUI.anchoredY = low + (top - RoomOverPanel - low) * Math.Clamp(anchorY, 0, 1);
    }

    public void Show(bool instantly)
    {
        var window = panelUI;
        Tweens.Complete(window);
        window.gameObject.SetActive(true);
        Group(window).alpha = 1;
        window.transform.localScale = new Vector3(SmallScale, SmallScale, 1);
        window.TweenScale(1, instantly ? 0 : ShowSeconds, new() { ease = Ease.OutBack, unscaled = true });
        if (!isNotification)
            return;
        Tweens.Complete(notification_backgroundUI);
        notification_backgroundUI.gameObject.SetActive(true);
        notification_backgroundUI.TweenAlpha(NotificationShade, ShowSeconds, new() { ease = Ease.Linear, unscaled = true });
    }

    public void Hide(bool instantly)
    {
        var window = panelUI;
        var seconds = instantly ? 0 : HideSeconds;
        Tweens.Kill(window);
        window.transform.localScale = Vector3.One;
        window.TweenScale(new Vector3(HiddenScale, HiddenScale, 1), seconds, new() { ease = Ease.InSine, unscaled = true });
        var group = Group(window);
        Tween.To(
            () => group.alpha,
            a => group.alpha = a,
            0,
            seconds,
            new()
            {
                ease = Ease.InSine,
                unscaled = true,
                target = window,
                onComplete = () => window.gameObject.SetActive(false),
            }
        );
        var shade = notification_backgroundUI;
        if (shade.gameObject.activeSelf)
            shade.TweenAlpha(
                0,
                seconds,
                new()
                {
                    ease = Ease.Linear,
                    unscaled = true,
                    onComplete = () => shade.gameObject.SetActive(false),
                }
            );
    }

    private static CanvasGroup Group(RectTransform window) => window.GetComponent<CanvasGroup>()!;

    private static (Sprite Plate, Color Letters) NamePlate(string color) =>
        (Theme.Frame("name_" + color), color is "yellow" or "orange" ? Theme.Ink : Theme.Paper);

    private static string ColorOf(Character speaker) =>
        ownColors.TryGetValue(speaker, out var color) ? color : colors[(int)speaker % colors.Length];

    private void SetColor(string color)
    {
        paper.sprite = Theme.Frame("speech_" + color);
        (characterNameBackground.sprite, characterName.color) = NamePlate(color);
    }

    /// <summary>The paper leaves room for the portrait on its side of the picture.</summary>
    private void LayOut()
    {
        var isLeft = side == PortraitSide.Left;
        var taken = hasPortrait ? PortraitMargin + portrait.sizeDelta.X : Margin;
        paper.rectTransform.Fill(left: Math.Max(isLeft ? taken : Margin, leftRoom), right: isLeft ? Margin : taken);
        var edge = isLeft ? 0 : 1;
        portrait.anchorMin = portrait.anchorMax = new Vector2(edge, 0);
        // Mirrored about its own middle
        portrait.pivot = new Vector2(0.5f, 0);
        portrait.anchoredPosition = new Vector2((isLeft ? 1 : -1) * (PortraitMargin + portrait.sizeDelta.X / 2), -4);
        portrait.localScale = new Vector3(isLeft ? 1 : -1, 1, 1);
        var nameWidth = characterName.preferredWidth + 13;
        var name = characterNameBackground.rectTransform;
        if (speakerX is { } x)
        {
            var width = dialogue_panelUI.rect.width;
            var farthest = Math.Max(NameInset, width - 2 * Margin - NameInset - nameWidth);
            var under = MathF.Round(width * x - Margin - nameWidth / 2);
            name.Put(TextAnchor.UpperLeft, Math.Clamp(under, NameInset, farthest), NameRise, nameWidth, NameHeight);
            return;
        }
        name.Put(isLeft ? TextAnchor.UpperLeft : TextAnchor.UpperRight, isLeft ? NameInset : -NameInset, NameRise, nameWidth, NameHeight);
    }

    private void Build()
    {
        notification_backgroundUI = Image.Make(transform, "Shade");
        notification_backgroundUI.rectTransform.Fill();
        notification_backgroundUI.color = Color.black.WithAlpha(0);
        notification_backgroundUI.gameObject.SetActive(false);

        dialogue_panelUI = Window("Panel");
        dialogue_panelUI.sizeDelta = new Vector2(0, Height);
        portrait = RawImage.Make(dialogue_panelUI, "Portrait").rectTransform;
        customPortrait = portrait.gameObject.AddComponent<CustomPortrait>();
        customPortrait.holdsExpressions = true;
        paper = UI.Panel(dialogue_panelUI, "Paper", "speech_teal");
        dialogueTextLatinPixel = Text.Make(paper.transform, "Text", "", TextAnchor.UpperLeft, Theme.Ink);
        dialogueTextVector = RichText.Make(paper.transform, "VectorText", "", TextAnchor.UpperLeft, Theme.Ink);
        AddLetters(dialogueTextLatinPixel);
        AddLetters(dialogueTextVector);
        dialogue_downArrow = DialogueArrow.Make(paper.transform);
        characterNameBackground = UI.Panel(paper.transform, "Name", "name_teal");
        characterName = UI.Label(characterNameBackground.transform, "", TextAnchor.UpperLeft, Theme.Paper, bold: true);
        characterName.rectTransform.Fill(left: 6, top: 1);
        characterName.wrap = false;

        notification_panelUI = Window("Notification");
        notification_panelUI.Put(TextAnchor.MiddleCenter, 0, 0, 240, 120);
        UI.Panel(notification_panelUI, "Paper").rectTransform.Fill();
        notification_image = Image.Make(notification_panelUI, "Picture");
        notification_image.preserveAspect = true;
        notification_image.rectTransform.Fill(left: 12, right: 12, top: 10, bottom: 44);
        notification_textUI = Text.Make(notification_panelUI, "Text", "", TextAnchor.UpperCenter, Theme.Ink);
        notification_textUI.gameObject.AddComponent<TypedLetters>();
        foreach (var text in (ReadOnlySpan<Text>)[dialogueTextLatinPixel, dialogueTextVector, notification_textUI])
        {
            text.wrap = true;
            text.evenLines = true;
        }
        SetNotificationPicture(null);
        notification_downArrow = DialogueArrow.Make(notification_panelUI);
    }

    private RectTransform Window(string name)
    {
        var window = RectTransform.Make(name, transform);
        window.gameObject.AddComponent<CanvasGroup>();
        window.gameObject.SetActive(false);
        return window;
    }

    private static void AddLetters(Text text)
    {
        text.gameObject.AddComponent<TypedLetters>();
        var letters = text.gameObject.AddComponent<LetterMovementController>();
        if (text is RichText)
            text.gameObject.AddComponent<LetterMovementTMP>(m => m.movementController = letters);
        else
            text.gameObject.AddComponent<LetterMovement>(m => m.movementController = letters);
    }
}
