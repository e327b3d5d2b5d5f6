/*
 * Keeps four lights in parallel arrays, where places 0 and 1 are the lower lights and 2 and 3 the
 * upper ones. All of them start switched off, and OnStart sets their pivots swinging without end.
 * Show, Hide and Flash turn an index and an edge into a place and switch that container, while
 * Layout sets the heights at the end of a frame.
 */
namespace Zomvara;

/// <summary>Four spotlights that swing while oneshot rows are counted in: two at the lower edge and two at the upper one.</summary>
public sealed class OneshotSpotlights : ZVBase
{
    private const float SwingSeconds = 2;
    private const float AppearSeconds = 0.12f;
    private const float FlashSeconds = 0.1f;
    private const float FlashStays = 0.12f;
    private const float DistanceOutside = 15;
    /// <summary>
    /// The angle at which each light's swing turns back, by place. The other end is the angle that
    /// its pivot has when OnStart runs.
    /// </summary>
    private static readonly float[] swings = [-55, -122, 55, 122];

    /// <summary>The two spotlights at the lower edge come first.</summary>
    public GameObject[] containers = [];
    public Transform[] transforms = [];
    public SheetSprite[] sprites = [];
    public bool isRoomSpotlight;

    public bool isShown => Array.Exists(containers, static container => container.activeSelf);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var container in containers)
            container.SetActive(false);
        if (isRoomSpotlight)
            SetupForRooms();
    }

    protected override void OnStart()
    {
        base.OnStart();
        for (var i = 0; i < transforms.Length; i++)
        {
            var pivot = transforms[i];
            Tween.To(
                () => pivot.angle,
                v => pivot.angle = v,
                swings[i],
                SwingSeconds,
                new()
                {
                    ease = Ease.InOutQuart,
                    loops = -1,
                    loop = LoopKind.Yoyo,
                    target = this,
                }
            );
        }
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        // While the game shows windows, the heights are left alone here, so that a layout for one
        // window isn't overwritten.
        if (isRoomSpotlight || game is not { shownWindows: not null })
            Layout(-1);
    }

    public void SetupForRooms()
    {
        foreach (var sprite in sprites)
            sprite.gameObject.layer = ZVLayer.Default;
    }

    /// <summary>Places the spotlights just outside the picture of a dancing window. -1 stands for the whole picture.</summary>
    public void Layout(int windowIndex)
    {
        // No dancer has the index -1, so the scale falls back to 1. With a scale of 0.5, a picture
        // 200 high would give 0.5 * 200 / 2 + 15 = 65.
        var scale = game?.windowChoreographer?.dancers.ElementAtOrDefault(windowIndex)?.windowScale.Y ?? 1;
        var y = scale * scrVfxControl.ZVHeight / 2 + DistanceOutside;
        for (var i = 0; i < transforms.Length; i++)
            transforms[i].y = i < 2 ? -y : y;
    }

    public void Show(int index, bool fromTop) => Appear(Place(index, fromTop), AppearSeconds);

    public void Show(bool fromTop)
    {
        Show(0, fromTop);
        Show(1, fromTop);
    }

    public void Hide(int index, bool fromTop) => containers[Place(index, fromTop)].SetActive(false);

    public void Hide(bool fromTop)
    {
        Hide(0, fromTop);
        Hide(1, fromTop);
    }

    public void Flash(int index, bool fromTop)
    {
        var place = Place(index, fromTop);
        Appear(place, FlashSeconds);
        Timer.Add(() => containers[place].SetActive(false), FlashStays);
    }

    public void Flash(bool fromTop)
    {
        Flash(0, fromTop);
        Flash(1, fromTop);
    }

    /// <summary>
    /// Index 1 from the top is place 3. The index must be 0 or 1, as 2 from below would already
    /// mean an upper light.
    /// </summary>
    private static int Place(int index, bool fromTop) => fromTop ? index + 2 : index;

    private void Appear(int place, float seconds)
    {
        containers[place].SetActive(true);
        var cone = sprites[place].transform;
        // Going back to 0.8 first lets the cone widen again even if it was fully open.
        cone.localScale = cone.localScale with { X = 0.8f };
        cone.TweenScale(cone.localScale with { X = 1 }, seconds, new() { ease = Ease.OutExpo });
    }
}
