using System.Numerics;

namespace Zomvara;

/// <summary>The café's counter with its ninety cups, on its way out. It stands in the first room, behind the rows, and goes up with them.</summary>
public sealed class RunawayCounter : ZVClass
{
    private const int Order = 1;
    private const float TopY = 144;
    private const int Width = 92;
    private const int CupWidth = 7;
    private const int Gap = 1;

    /// <summary>Each cup stands a little inside the ones below it.</summary>
    private const int CupStep = 6;

    /// <summary>How many cups stand in each row of the tower, from the lowest one up.</summary>
    private static readonly int[] rows = [11, 11, 11, 11, 10, 10, 9, 9, 8];

    // The cup that doesn't stay on it. It falls past the button, where everybody looks, and breaks beside the player's hand.
    private const float FallFromX = 214;
    private const float FallFromY = 150;
    private const float FloorX = 168;
    private const float FloorY = 22;

    private readonly Transform counter;
    private readonly SheetSprite fallingCup;

    public RunawayCounter()
    {
        counter = new GameObject("Counter", game.rooms[0].rowContainer)
        {
            transform = { localPosition = new Vector3(0, TopY, 0) },
        }.transform;
        // The picture knows where it stands in the café.
        var top = Resources.LoadSprite(PlaceBuilder.Folder + "CoffeeShop_Countertop").anchor.Y;
        Add("CoffeeShop_Countertop", counter, new Vector3(0, -top, 0), Order);
        for (var row = 0; row < rows.Length; row++)
            Stack(row);
        fallingCup = new GameObject("FallingCup", game.rooms[0].transform).AddComponent<SheetSprite>();
        fallingCup.sortingLayer = SortingLayer.Foreground;
        Show(false);
        fallingCup.gameObject.SetActive(false);
    }

    public void Show(bool show) => counter.gameObject.SetActive(show);

    /// <param name="x">Of its left end, from the left edge of the picture.</param>
    public void Slide(float x, float seconds) => counter.TweenLocalX(x, seconds, new() { ease = Ease.InOutSine });

    /// <summary>The cups clink: their rows jump, each a little later than the one below it.</summary>
    public void Clink()
    {
        const float jump = 4;
        const float seconds = 0.15f;
        const float wave = 0.015f;
        for (var i = 1; i < counter.childCount; i++)
        {
            var row = counter.GetChild(i);
            if (Tweens.Of(row).Count == 0)
                row.TweenJump(row.localPosition, jump, 1, seconds, new() { delay = i * wave });
        }
    }

    /// <summary>One cup falls, and breaks after so many seconds.</summary>
    public void DropCup(float seconds)
    {
        var looks = Resources.LoadSheet(PlaceBuilder.Folder + "FallingCup").frames;
        fallingCup.gameObject.SetActive(true);
        fallingCup.sprite = looks[0];
        fallingCup.transform.localPosition = new Vector3(FallFromX, FallFromY, 0);
        fallingCup.transform.TweenLocalX(FloorX, seconds, new() { ease = Ease.Linear });
        fallingCup.transform.TweenLocalY(FloorY, seconds, new() { ease = Ease.InQuad, onComplete = () => fallingCup.sprite = looks[1] });
    }

    private void Stack(int row)
    {
        var cups = new GameObject("Cups", counter) { transform = { localPosition = new Vector3(0, CupStep * row, 0) } }.transform;
        var first = (Width - (CupWidth + Gap) * (rows[row] - 1)) / 2;
        for (var i = 0; i < rows[row]; i++)
            Add("CoffeeShop_Cup", cups, new Vector3(first + (CupWidth + Gap) * i, CupWidth / 2f, 0), Order + 1);
    }

    private static void Add(string picture, Transform parent, Vector3 place, int order)
    {
        var part = new GameObject(picture, parent) { transform = { localPosition = place } }.AddComponent<SheetSprite>();
        part.sprite = Resources.LoadSprite(PlaceBuilder.Folder + picture);
        part.sortingLayer = SortingLayer.Background;
        part.sortingOrder = order;
    }
}
