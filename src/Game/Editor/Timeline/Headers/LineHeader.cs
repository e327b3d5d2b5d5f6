using System.Numerics;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>
/// The box beside a line of the timeline that says whose it is: a number, a face and a name. The one below the last line adds another.
/// </summary>
public abstract class LineHeader : ZVEditorBase
{
    protected const int Left = 20;
    private const int Width = EditorLook.SidePanelWidth - Left - 2;
    private const int NumberWidth = 10;
    private const int NameX = NumberWidth + 2;
    private const int FaceWidth = 26;
    private const int BadgeWidth = 13;
    private const int BadgeHeight = 7;

    /// <summary>Where the eyes of a character are, as a share of its height from the top.</summary>
    private const float FaceTop = 0.54f;

    /// <summary>How high the game's own characters are, in pixels.</summary>
    private const float UsualHeight = 54;

    /// <summary>Makes paper look like that of the headers that aren't selected.</summary>
    private static readonly Color unselected = new(0.95f, 0.81f, 0.78f);

    /// <summary>The line of the timeline, from the top.</summary>
    public int index;
    public Image background = null!;
    public Button addButton = null!;
    public Text rowNumberText = null!;

    private Image paper = null!;
    private Image numberGround = null!;
    private RawImage face = null!;
    private Text label = null!;
    private Text badge = null!;

    protected RectTransform box => background.rectTransform;

    /// <summary>The line is high enough for icons and the usual letters.</summary>
    protected static bool isHigh => cellHeight >= TimelineGrid.DefaultCellSize;

    /// <summary>The part at the right edge that the name leaves free.</summary>
    protected virtual int ToolsWidth => 0;

    protected static T Make<T>(Transform parent, int index)
        where T : LineHeader, new() =>
        GameObject.Assemble(() =>
        {
            var background = EditorLook.Block(parent, "rowHeader" + index, Theme.Ink);
            return background.gameObject.AddComponent<T>(header =>
            {
                header.index = index;
                header.background = background;
                header.Build();
            });
        });

    /// <summary>Moves the header beside its line, which the author can scroll and shrink.</summary>
    internal void Place()
    {
        var y = index * cellHeight - model.grid.scrollY;
        box.Put(TextAnchor.UpperLeft, Left, -y, Width, cellHeight);
        label.font = isHigh ? Fonts.Plain : Fonts.Small;
        label.rectTransform.Fill(NameX + 2, right: ToolsWidth + 1);
    }

    public void AddButtonClick()
    {
        model.selection.DeselectAllEventControls(sound: false);
        Add();
        LevelEditorPlaySound("sndEditorPanelCreate", MixerPath.LevelEditorActive);
        Select();
    }

    public void ShowButtonClick() => Select();

    /// <summary>Selects the row or decoration and shows its panel.</summary>
    public abstract void Select();

    protected abstract void Add();

    /// <summary>Adds what only this kind of header has.</summary>
    protected virtual void BuildMore() { }

    /// <param name="isActive">The line has a row.</param>
    /// <param name="isNext">The line is the first one without.</param>
    protected void Show(bool isActive, bool isNext)
    {
        gameObject.SetActive(isActive || isNext);
        addButton.gameObject.SetActive(isNext);
        paper.gameObject.SetActive(isActive);
        numberGround.gameObject.SetActive(isActive);
        rowNumberText.gameObject.SetActive(isActive);
        label.gameObject.SetActive(isActive);
        face.gameObject.SetActive(false);
        badge.transform.parent!.gameObject.SetActive(false);
    }

    /// <param name="isSelected">The line is the one that new events get.</param>
    /// <param name="isHidden">What the line stands for isn't visible when the level begins.</param>
    protected void ShowState(bool isSelected, bool isHidden)
    {
        paper.sprite = isHidden ? Theme.Frame("block_disabled") : null;
        paper.type = ImageType.Tiled;
        var light = isHidden ? Color.white : RowTones.Paper;
        paper.color = isSelected ? light : light * unselected;
        background.color = isSelected ? Theme.Yellow : Theme.Ink;
    }

    protected void ShowNumber(int number, Color ground, Color color)
    {
        rowNumberText.text = $"{number}";
        rowNumberText.font = number < 10 && isHigh ? Fonts.Bold : Fonts.Small;
        rowNumberText.color = color;
        numberGround.color = ground;
    }

    /// <summary>The character's clips, or null if one of the level's own can't be loaded.</summary>
    protected static CustomAnimationData? FindCharacter(Character character, string? customCharacter)
    {
        var data = editor.characters.Find(character, customCharacter);
        if (data is null && character == Character.Custom)
            Log.Info($"Custom character data for {customCharacter} hasn't been loaded.");
        return data;
    }

    /// <summary>Shows the eyes of a character. Without its pictures, the name takes their place.</summary>
    /// <param name="data">The character.</param>
    /// <param name="name">Its name.</param>
    /// <param name="note">A few letters in the corner.</param>
    protected void ShowFace(CustomAnimationData? data, string name, string note = "")
    {
        badge.transform.parent!.gameObject.SetActive(note != "");
        badge.text = note;
        var frame = data?.mainTexture is null ? null : data.GetUVsForSheetFrame(data.rowPreviewFrame);
        face.gameObject.SetActive(frame is not null);
        label.text = frame is null ? name : "";
        if (frame is not { } place)
            return;
        var sheet = new Vector2(data!.mainTexture!.width, data.mainTexture.height);
        Vector2 frameSize = data.spriteSize;
        var scale = data.rowPreviewScale > 0 ? data.rowPreviewScale : MathF.Min(1, UsualHeight / frameSize.Y);
        var size = Vector2.Min(new Vector2(FaceWidth, cellHeight - 2), frameSize * scale);
        var part = size / scale;
        var left = MathF.Floor((frameSize.X - part.X) / 2) + data.rowPreviewOffset.X;
        var top = MathF.Round((frameSize.Y - part.Y) * FaceTop) - data.rowPreviewOffset.Y;
        var bottom = frameSize.Y - top - part.Y;
        face.picture = data.mainTexture;
        face.uvRect = new Rect(place.x + left / sheet.X, place.y + bottom / sheet.Y, part.X / sheet.X, part.Y / sheet.Y);
        face.rectTransform.Put(TextAnchor.UpperLeft, NameX, -1, size.X, size.Y);
    }

    private void Build()
    {
        background.gameObject.AddComponent<ClipRect>();
        background.gameObject.AddComponent<ClickReport>().onClick = ShowButtonClick;
        paper = EditorLook.Block(box, "Paper", Theme.Paper);
        paper.rectTransform.Fill(1, 1, 1, 1);
        numberGround = EditorLook.Block(box, "NumberGround", Theme.Ink);
        numberGround.rectTransform.anchorMin = Vector2.Zero;
        numberGround.rectTransform.anchorMax = new Vector2(0, 1);
        numberGround.rectTransform.offsetMin = new Vector2(1, 1);
        numberGround.rectTransform.offsetMax = new Vector2(1 + NumberWidth, -1);
        rowNumberText = Text.Make(numberGround.transform, "Number", "", TextAnchor.MiddleCenter, Theme.Paper);
        rowNumberText.wrap = false;
        rowNumberText.rectTransform.Fill();
        face = RawImage.Make(box, "Face");
        label = Text.Make(box, "Name", "", TextAnchor.MiddleLeft, Theme.Ink);
        label.wrap = false;
        label.shorten = true;
        var corner = EditorLook.Block(box, "Badge", Theme.Ink);
        corner.rectTransform.Put(TextAnchor.LowerLeft, NameX + FaceWidth - BadgeWidth, 1, BadgeWidth, BadgeHeight);
        badge = Text.Make(corner.transform, "Note", "", TextAnchor.MiddleCenter, Theme.Yellow);
        badge.font = Fonts.Small;
        badge.wrap = false;
        badge.rectTransform.Fill();
        corner.catchesPointer = badge.catchesPointer = false;
        paper.catchesPointer = numberGround.catchesPointer = face.catchesPointer = false;
        rowNumberText.catchesPointer = label.catchesPointer = false;
        BuildMore();
        addButton = GameObject.Assemble(() =>
        {
            var ground = Image.Make(box, "Add", Theme.Frame("block_disabled"), ImageType.Tiled);
            ground.rectTransform.Fill();
            var plus = Image.Make(ground.transform, "Plus", Resources.LoadSprite("UI/Tools", "plus"));
            plus.catchesPointer = false;
            plus.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, plus.sprite!.width, plus.sprite.height);
            return ground.gameObject.AddComponent<Button>(b =>
            {
                b.canBeSelected = false;
                b.onClick = AddButtonClick;
            });
        });
    }
}
