/*
 * Plays the cat's animations and moves the television with them, driven by a count of idle
 * seconds. CountSleepTime raises the count, puts the cat to sleep and starts Sink, and later calls
 * Drop; OnFrame sets the count back on input and wakes a sleeping cat. Drop, BringBack and Settle
 * form a chain of tween callbacks, during which input is locked. Sway, shake, sinking and return
 * all move the same rect, so each movement has to end the one before it. OnCreate fills the table
 * of animations and must have run before an animation is chosen.
 */
namespace Zomvara;

/// <summary>
/// The names are also the names of the sprite sheets that OnCreate loads, so renaming a member
/// changes the path it asks for.
/// </summary>
public enum ChickenAnimName
{
    Idle,
    Ok,
    LevelSelectedIdle,
    Sleepy,
    Sleep,
    Wakeup,
}

/// <summary>
/// The cat on the television. The set sways a little while it purrs. When nobody plays for two minutes it falls asleep, the set sinks and
/// falls, and the cat brings it back.
/// </summary>
public sealed class DetailMascot : ZVBase
{
    private const float SleepySeconds = 120;
    /// <summary>
    /// Counted from the same zero as SleepySeconds, so the set has 20 seconds to sink before it
    /// falls.
    /// </summary>
    private const float DropSeconds = 140;
    private const float SwayHeight = 4;
    private const float SwaySeconds = 0.75f;
    private const float SinkStep = 5;
    private const float SinkSeconds = 2;
    /// <summary>
    /// Used for both axes: the television falls to y = -150 and is then put at x = 150 for its
    /// return.
    /// </summary>
    private const float OutsideX = 150;
    private const float FallSeconds = 0.4f;

    public RectTransform rect = null!;

    /// <summary>The television with all that it shows.</summary>
    public RectTransform detailTablet = null!;
    public RectTransform chicken = null!;
    public BpmSpriteAnimation chickenBpmAnimation = null!;
    public Image scanlines = null!;

    /// <summary>Seconds without a key while a list is shown and no level is selected.</summary>
    public float currentChickenSleepTime;

    private readonly Dictionary<ChickenAnimName, SpriteAnimation.SpriteAnimationData> chickenAnimations = [];
    private Routine? sinking;
    /// <summary>
    /// Zero at first, so the first frame already plays the line; after that PlayScanlines draws a
    /// new pause.
    /// </summary>
    private float timeToPlayScanlinesAnimation;
    private float scanlinesAnimCurrentTime;

    public ChickenAnimName CurrentChickenAnimName { get; private set; }
    public bool isShaking { get; private set; }

    private static float RestingY => cls.ShowingWard ? LevelDetail.IdleWardPos.Y : LevelDetail.IdleLevelsPos.Y;

    public void ChangeChickenAnimation(ChickenAnimName animation)
    {
        CurrentChickenAnimName = animation;
        chickenBpmAnimation.currentAnimData = chickenAnimations[animation];
        // Sleepy and Wakeup lead on to another animation when they stop. The others set null,
        // which also clears the action left by the animation before.
        chickenBpmAnimation.OnStopAction = animation switch
        {
            ChickenAnimName.Sleepy => () => ChangeChickenAnimation(ChickenAnimName.Sleep),
            ChickenAnimName.Wakeup => () => ChangeChickenAnimation(ChickenAnimName.Idle),
            _ => null,
        };
        chickenBpmAnimation.SetSprite(chickenAnimations[animation].sprites[0]);
        chickenBpmAnimation.Play();
    }

    /// <summary>Ends all that the television does by itself.</summary>
    public void StandStill()
    {
        // Stopping the routine alone would leave its current tween running, so the tweens of rect
        // are killed as well.
        sinking?.Stop();
        Tweens.Kill(rect);
    }

    /// <summary>Lets the television sway, or puts it to rest.</summary>
    public void AnimateDetailIdle(bool animate)
    {
        if (cls.detail.isMoving)
            return;
        StandStill();
        if (!animate)
        {
            rect.TweenAnchoredY(LevelDetail.IdleLevelsPos.Y, 0.3f, BrowserTween.With(Ease.InOutFlash));
            return;
        }
        // Read once, so the whole sway keeps to one height. The first tween goes 4 down in 0.375
        // seconds; the endless one then covers the 8 between y - 4 and y + 4 in 0.75 seconds each
        // way, which gives the same pace.
        var y = RestingY;
        rect.TweenAnchoredY(
            y - SwayHeight,
            SwaySeconds / 2,
            BrowserTween.With(
                Ease.InOutFlash,
                then: () =>
                    rect.TweenAnchoredY(
                        y + SwayHeight,
                        SwaySeconds,
                        BrowserTween.With(Ease.InOutFlash) with
                        {
                            loops = -1,
                            loop = LoopKind.Yoyo,
                            snap = true,
                        }
                    )
            ) with
            {
                snap = true,
            }
        );
    }

    /// <summary>The television shakes its head: there is nothing to go on to.</summary>
    public void ShakeContainer()
    {
        // While the cat brings the television back, the end of that movement gives the keys back.
        if (isShaking || !cls.CanReceiveInput)
            return;
        // Stays true until onKill clears it, and blocks a second shake until then.
        isShaking = true;
        sinking?.Stop();
        Tweens.Kill(rect);
        rect.TweenShakePosition(
            1,
            new(6, 0, 0),
            randomness: 0,
            o: BrowserTween.With(Ease.OutQuint) with
            {
                onKill = () =>
                {
                    isShaking = false;
                    // Whoever has ended the shake moves the television now.
                    if (Tweens.Of(rect).Count == 0)
                        AnimateDetailIdle(animate: true);
                },
            }
        );
    }

    /// <summary>Called in each frame in which the player could do something.</summary>
    public void CountSleepTime()
    {
        currentChickenSleepTime += ZVTime.unscaledDeltaTime;
        // Tested first, because a count past 140 is also past 120. Drop locks input, and the count
        // stays high until input or Settle clears it.
        if (currentChickenSleepTime >= DropSeconds)
            Drop();
        else if (currentChickenSleepTime >= SleepySeconds && CurrentChickenAnimName == ChickenAnimName.Idle)
        {
            ChangeChickenAnimation(ChickenAnimName.Sleepy);
            sinking?.Stop();
            sinking = StartRoutine(Sink());
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var name in Enum.GetValues<ChickenAnimName>())
        {
            var frames = Resources.LoadSheet("Menus/browser/" + name).frames;
            var loops = name switch
            {
                ChickenAnimName.Sleepy => 8,
                ChickenAnimName.Wakeup => 4,
                _ => 0,
            };
            chickenAnimations[name] = new()
            {
                sprites = [.. frames],
                speedMultiplier = 2,
                loops = loops,
                // A sleepy cat goes on to sleep, and a frightened one calms down, so these have no frame to rest on.
                defaultSpriteIndex = loops > 0 ? frames.Count : 0,
            };
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        ChangeChickenAnimation(ChickenAnimName.Idle);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        scanlinesAnimCurrentTime += ZVTime.unscaledDeltaTime;
        if (scanlinesAnimCurrentTime >= timeToPlayScanlinesAnimation)
            PlayScanlines();
        // Scrolling the wheel counts as activity just as a key does.
        if (!ZVInput.anyKeyDown && Engine.Input.mouseScroll == default)
            return;
        currentChickenSleepTime = 0;
        // The count is cleared in any case, but a cat that is awake keeps its animation and the
        // set its movement.
        if (CurrentChickenAnimName is not (ChickenAnimName.Sleepy or ChickenAnimName.Sleep))
            return;
        ChangeChickenAnimation(ChickenAnimName.Wakeup);
        AnimateDetailIdle(animate: true);
    }

    /// <summary>A bright line runs down the screen now and then.</summary>
    private void PlayScanlines()
    {
        scanlinesAnimCurrentTime = 0;
        timeToPlayScanlinesAnimation = RXRandom.Range(8f, 16f);
        var height = ((RectTransform)scanlines.transform.parent!).height;
        Tweens.Kill(scanlines.rectTransform);
        // Starts one line height up and runs to the parent's full height below, so the distance
        // fits the size of the screen.
        scanlines.rectTransform.anchoredY = scanlines.rectTransform.height;
        scanlines.rectTransform.TweenAnchoredY(-height, 0.6f, BrowserTween.With(Ease.Linear) with { snap = true });
    }

    private IEnumerator<Wait> Sink()
    {
        // Each round ends about 5 lower. From 0, the first goes to -5 and back up to between 0 and
        // 1, the second to -10 and up to between -5 and -4. A round takes 4 seconds, so about five
        // fit in before the drop. The loop has no end of its own and must be stopped from outside.
        var start = rect.anchoredY;
        for (var step = 1; ; step++)
        {
            var lower = start - SinkStep * step;
            Tweens.Kill(rect);
            yield return Wait.For(rect.TweenAnchoredY(lower, SinkSeconds, BrowserTween.With(Ease.InOutBack)));
            yield return Wait.For(rect.TweenAnchoredY(lower + RXRandom.Range(5f, 6f), SinkSeconds, BrowserTween.With(Ease.InOutBounce)));
        }
    }

    private void Drop()
    {
        cls.CanReceiveInput = false;
        sinking?.Stop();
        Tweens.Kill(rect);
        ChangeChickenAnimation(ChickenAnimName.Wakeup);
        // The ticket stands behind the television and would be left in the air.
        cls.detail.speed.rankTicket.gameObject.SetActive(false);
        detailTablet.TweenRotate(-15, FallSeconds, BrowserTween.With(Ease.InCirc));
        detailTablet.TweenAnchoredY(
            -OutsideX,
            FallSeconds,
            BrowserTween.With(
                Ease.InFlash,
                then: () =>
                {
                    // Finishes the turn, which lasts as long as the fall, so that it cannot
                    // overwrite the angle set next.
                    Tweens.Complete(detailTablet);
                    detailTablet.localEulerAngles = default;
                    detailTablet.anchoredPosition = new(OutsideX, 0);
                }
            )
        );
        chicken.TweenAnchoredY(-20, FallSeconds, BrowserTween.With(Ease.InOutFlash));
        chicken.TweenAnchoredX(OutsideX - 1, 0.96f, BrowserTween.With(Ease.InOutSine, delay: 0.64f));
        // Starts after the cat's first fall of 0.4 seconds is over, so the two do not compete for
        // y. It ends together with the sideways move, at 1.6 seconds, and then starts the return.
        chicken.TweenAnchoredY(-4, 0.96f, BrowserTween.With(Ease.InOutBack, delay: 0.64f, then: BringBack));
    }

    private void BringBack()
    {
        ChangeChickenAnimation(ChickenAnimName.Idle);
        rect.TweenAnchoredY(LevelDetail.IdleLevelsPos.Y, 2, BrowserTween.With(Ease.OutBack));
        var ticket = cls.detail.speed.rankTicket.gameObject;
        detailTablet.TweenAnchoredX(0, 1, BrowserTween.With(Ease.OutBack, then: () => ticket.SetActive(true)));
        chicken.TweenAnchoredPosition(default, 1, BrowserTween.With(Ease.OutBack));
        rect.localEulerAngles = new(0, 0, 5);
        // The two turns take 0.4 + 1.6 = 2 seconds, as long as the rise of rect, so Settle starts
        // the sway when the set is back at its height.
        rect.TweenRotate(
            -10,
            0.4f,
            BrowserTween.With(Ease.OutBack, then: () => rect.TweenRotate(0, 1.6f, BrowserTween.With(Ease.OutBack, then: Settle)))
        );
    }

    private void Settle()
    {
        // Cleared before input is given back, otherwise the next count would still be past the
        // limit and drop the set again.
        currentChickenSleepTime = 0;
        AnimateDetailIdle(animate: true);
        cls.CanReceiveInput = true;
    }
}
