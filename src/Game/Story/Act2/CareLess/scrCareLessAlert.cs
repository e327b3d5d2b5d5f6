namespace Zomvara;

/// <summary>A box that asks something, or only tells it. Its buttons are pictures: the chart says which one is lit.</summary>
public sealed class scrCareLessAlert : ZVBase
{
    public const string TemplateName = LevelBase.LevelAssetPath + "ZVHoodieBoyWard/CareLess/CareLessAlert";

    /// <summary>Each kind of box has three rows of buttons: none lit, OK lit, Cancel lit.</summary>
    private const int ModesOfButtons = 3;
    private const int Order = 20;
    private const float AboveRow = 24;
    private const float AboveTwoRows = 32;
    private const float ButtonsY = -13;
    private const float LabelsY = -17;
    private const float OkX = -31;
    private const float CancelX = 29;

    /// <summary>The middle of what the warning sign leaves free.</summary>
    private const float QuestionX = 14;

    private static readonly Color selectedColor = CareLessText.Ink;
    private static readonly Color unselectedColor = Color.Rgb(0x5b3374);

    /// <summary>What is made wider and narrower.</summary>
    public Transform canvasRect = null!;
    public SheetSprite boxImg = null!;
    public SheetSprite buttonsImg = null!;
    public TextMesh ok1Text = null!;
    public TextMesh ok2Text = null!;
    public TextMesh cancelText = null!;
    private TextMesh question = null!;
    private Sprite[] boxSpr = [];
    private Sprite[] buttonsSpr = [];

    internal static void Register() => Templates.Register(TemplateName, static root => root.AddComponent<scrCareLessAlert>(a => a.Build()));

    /// <param name="mode">0 lights no button, 1 "OK", 2 "Cancel".</param>
    /// <param name="type">0 is the box with two buttons, 1 that with one.</param>
    public void SetButtons(int mode, int type)
    {
        if (mode is < 0 or >= ModesOfButtons || buttonsSpr.ElementAtOrDefault(type * ModesOfButtons + mode) is not { } buttons)
            return;
        buttonsImg.sprite = buttons;
        ok1Text.color = ok2Text.color = mode == 1 ? selectedColor : unselectedColor;
        cancelText.color = mode == 2 ? selectedColor : unselectedColor;
    }

    public void SetBox(int type)
    {
        boxImg.sprite = boxSpr.ElementAtOrDefault(type) ?? boxImg.sprite;
        ok1Text.gameObject.SetActive(type == 0);
        cancelText.gameObject.SetActive(type == 0);
        ok2Text.gameObject.SetActive(type == 1);
        question.text = ZVString.Get(type == 0 ? "CareLess.question" : "CareLess.answer");
    }

    public void SetWidth(float width) => canvasRect.ScaleX(width / boxImg.sprite!.width);

    private void Build()
    {
        boxSpr = [.. Resources.LoadSheet(PlaceBuilder.Folder + "CareLess_Alert").frames];
        buttonsSpr = [.. Resources.LoadSheet(PlaceBuilder.Folder + "CareLess_Buttons").frames];
        // The box stands higher than its object, so that no row covers its buttons.
        var y = GC.twoPlayerMode ? AboveTwoRows : AboveRow;
        canvasRect = new GameObject("Canvas", transform) { transform = { y = y } }.transform;
        boxImg = Picture("Box", 0, Order);
        buttonsImg = Picture("Buttons", ButtonsY, Order + 1);
        question = Words("", QuestionX, 10);
        ok1Text = Words(ZVString.Get("CareLess.ok"), OkX, LabelsY);
        ok2Text = Words(ZVString.Get("CareLess.ok"), 0, LabelsY);
        cancelText = Words(ZVString.Get("CareLess.cancel"), CancelX, LabelsY);
        SetBox(0);
        SetButtons(0, 0);
    }

    private SheetSprite Picture(string name, float y, int order)
    {
        var picture = new GameObject(name, canvasRect) { transform = { y = y } }.AddComponent<SheetSprite>();
        picture.sortingLayer = SortingLayer.Background;
        picture.sortingOrder = order;
        return picture;
    }

    private TextMesh Words(string words, float x, float y)
    {
        var text = CareLessText.Make(canvasRect, words, TextAnchor.MiddleCenter, Order + 2);
        text.transform.localPosition = new(x, y, 0);
        return text;
    }
}
