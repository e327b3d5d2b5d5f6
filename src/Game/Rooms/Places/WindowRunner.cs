using System.Numerics;

namespace Zomvara;

/// <summary>Somebody who runs past a window once, behind its frame.</summary>
public static class WindowRunner
{
    /// <summary>Where a runner starts and ends, from the middle of the picture. Both points lie behind the wall.</summary>
    private const float StartX = -150;
    private const float EndX = 150;
    private const float Seconds = 2;

    /// <summary>Adds a hidden runner.</summary>
    /// <param name="middleX">The middle of the drawn runner, in pixels from the picture's left edge.</param>
    public static (GameObject Runner, SpriteAnimator Clips) Add(PlaceBuilder place, string sheet, float middleX)
    {
        const float middle = scrVfxControl.ZVWidth / 2;
        var way = place.Group("Way");
        way.localPosition = new Vector3(middle, 0, 0);
        var runner = place.Group(sheet, way);
        runner.x = StartX;
        var clips = place.Clip(sheet, runner);
        clips.transform.x = -middleX;
        runner.gameObject.SetActive(false);
        return (runner.gameObject, clips);
    }

    public static void Run(GameObject runner, SpriteAnimator clips, string clip)
    {
        runner.SetActive(true);
        clips.Play(clip);
        Tweens.Kill(runner.transform);
        runner.transform.x = StartX;
        runner.transform.TweenLocalX(EndX, Seconds, new() { ease = Ease.Linear });
    }
}
