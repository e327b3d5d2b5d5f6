using System.Numerics;

namespace Zomvara;

/// <summary>
/// The scissors that the Minister has sent for. They reach into his strip from the right and snap at every beat, and in the end he puts them down on his bed.
/// </summary>
public sealed class LargeScissors : ZVBase
{
    /// <summary>In front of the crowd, behind the bed.</summary>
    private const int Order = 12;

    /// <summary>The share of the picture below which a strip only has room for them beside his words, not above.</summary>
    private const float LowStrip = 0.42f;
    private const float AboveWords = 59;
    private const float BesideWords = 24;
    private const float OutOfPicture = 180;
    private const float ReachSeconds = 0.4f;
    private const float SnapSeconds = 0.12f;

    /// <summary>From the button to their middle, for each time that they come closer.</summary>
    private static readonly float[] reaches = [91, 78, 65, 52];

    // On the bed
    private const float LieX = -70;
    private const float FallSeconds = 0.2f;

    private SheetSprite drawn = null!;
    private ZVRoom room = null!;
    private Vector3 button;
    private int reached;
    private bool lies;

    public static LargeScissors Make(RowEntity bed)
    {
        var made = new GameObject("Scissors", bed.transform).AddComponent<LargeScissors>();
        made.room = game.rooms[bed.row.room];
        made.button = bed.hitstripCenter.position - bed.transform.position;
        made.transform.localPosition = made.button + new Vector3(OutOfPicture, AboveWords, 0);
        return made;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        drawn = gameObject.AddComponent<SheetSprite>();
        drawn.sortingLayer = SortingLayer.Background;
        drawn.sortingOrder = Order;
        Show(closed: false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!lies)
            transform.y = button.Y + (room.quad.finalHeight < LowStrip ? BesideWords : AboveWords);
    }

    /// <summary>They come closer.</summary>
    public void Reach()
    {
        var x = button.X + reaches[Math.Min(reached++, reaches.Length - 1)];
        transform.TweenLocalX(x, ReachSeconds, new() { ease = Ease.OutBack, snap = true });
    }

    public void Snap()
    {
        Show(closed: true);
        Timer.Add(() => Show(closed: lies), SnapSeconds);
    }

    public void PutDown()
    {
        lies = true;
        Show(closed: true);
        drawn.sortingLayer = SortingLayer.Foreground;
        Tweens.Kill(transform);
        transform.TweenLocalX(button.X + LieX, FallSeconds, new() { snap = true });
        transform.TweenLocalY(button.Y, FallSeconds, new() { ease = Ease.InQuad, snap = true });
    }

    private void Show(bool closed) => drawn.sprite = Resources.LoadSheet(PlaceBuilder.Folder + "Scissors").frames[closed ? 1 : 0];
}
