using System.Numerics;

namespace Zomvara;

/// <summary>Lets the mouse pause a level. The button for it is only there while the mouse moves, so that it hides nothing from the players.</summary>
public sealed class MouseBreak : ZVBase
{
    private const float ShownSeconds = 2;

    /// <summary>In units of the picture. A hand that clicks to the music moves the mouse a little too.</summary>
    private const float LeastWay = 12;

    private GameObject button = null!;
    private Vector2? restingPlace;
    private double hidesAt;

    public static MouseBreak Make(Canvas canvas) =>
        GameObject.Assemble(() =>
        {
            var place = RectTransform.Make("MouseBreak", canvas.transform).Fill().gameObject.AddComponent<MouseBreak>();
            place.button = CornerButton.MakeBreak(place.transform).gameObject;
            place.button.SetActive(false);
            return place;
        });

    protected override void OnFrame()
    {
        base.OnFrame();
        var pointer = Engine.Input.mousePosition / Screen.width * MenuStage.Width;
        restingPlace ??= pointer;
        if ((pointer - restingPlace.Value).Length() >= LeastWay)
        {
            restingPlace = pointer;
            hidesAt = Time.unscaledTime + ShownSeconds;
        }
        // The editor and phones have buttons of their own, and a click on the results leads on.
        var triesAgain = game.rankscreen.asksForAnotherTry;
        var hasOwnWay = editorMode || scnBase.isMobile || game.rankscreen.isLedByPresses && !triesAgain;
        var canPause = !hasOwnWay && !game.paused && !scnGame.pauseBlocked;
        button.SetActive(canPause && (Time.unscaledTime < hidesAt || CornerButton.isPointed || triesAgain));
    }
}
