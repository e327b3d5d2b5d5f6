using System.Numerics;

namespace Zomvara;

/// <summary>A level whose fourth room has bubbles inside of a circle (0) and a square (1), which its chart moves about.</summary>
public abstract class BubbleLevel(ZVLevelData data) : LevelBase(data)
{
    private const int BubbleRoom = 3;

    protected BubbleMask bubbleMask = null!;

    [LevelCall]
    public void RunBubbleMask() => bubbleMask.playing = true;

    [LevelCall]
    public void PauseBubbleMask() => bubbleMask.playing = false;

    [LevelCall]
    public void DisableBubbleMask() => bubbleMask.gameObject.SetActive(false);

    [LevelCall]
    public void EnableBubbleMask() => bubbleMask.gameObject.SetActive(true);

    /// <param name="x">In percent of the picture, as y.</param>
    /// <param name="duration">In seconds.</param>
    [LevelCall]
    public void MoveBubbleShape(int shapeID, float x, float y, float duration, string easeString) =>
        FindShape(shapeID)?.TweenLocalMove(ZVRoom.PlaceAt(x, y), duration, new() { ease = ZVUtils.ParseEnum(easeString, Ease.Linear) });

    /// <param name="x">The radius of the circle, or the width of the square.</param>
    /// <param name="duration">In seconds.</param>
    [LevelCall]
    public void ScaleBubbleShape(int shapeID, float x, float y, float duration, string easeString) =>
        FindShape(shapeID)?.TweenScale(new Vector3(x, y, 0), duration, new() { ease = ZVUtils.ParseEnum(easeString, Ease.Linear) });

    protected void LoadBubbleMask()
    {
        bubbleMask = LoadLevelAsset("ZVAthleteWard/Injury/BubbleMask").GetComponent<BubbleMask>()!;
        bubbleMask.shapes.Add(new GameObject("Bubble Shape Circle").AddComponent<CircleShape>());
        bubbleMask.shapes.Add(new GameObject("Bubble Shape Square").AddComponent<BoxShape>());
        bubbleMask.transform.SetParent(game.rooms[BubbleRoom].transform, keepWorldPlace: false);
        foreach (var shape in bubbleMask.shapes)
        {
            shape.transform.SetParent(bubbleMask.transform, keepWorldPlace: false);
            if (shape is CircleShape circle)
                circle.radius = 1;
        }
    }

    /// <summary>Bubbles have whole pixels. To be called before the first bar.</summary>
    protected static void SharpenBubbles() => game.rooms[BubbleRoom].quad.isCoarse = true;

    private Transform? FindShape(int shapeID)
    {
        if (bubbleMask.shapes.ElementAtOrDefault(shapeID) is { } shape)
            return shape.transform;
        Log.Warning($"There is no bubble shape {shapeID}");
        return null;
    }
}
