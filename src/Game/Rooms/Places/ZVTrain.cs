/*
 * Scrolls a desert past a train with endless tweens and switches between day and night. Furnish
 * builds the layers, and OnStart takes their positions as home and starts the tweens, so they must
 * stand in place by then. What scrolls is kept in xTweens and the wheel rods in linkTweens, so
 * that UpdateReversedStatus can turn both lists round. SetNightMode and ToggleTrain switch objects
 * and then let CheckForBumpyRows decide whether the rows bob. The tumbleweed has a cycle of its
 * own: OnFrame starts a run, and its end sets the time for the next.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A train that crosses the desert, by day and at night. Without the train, the desert alone passes by.</summary>
public sealed class ZVTrain : ZVEnvironment
{
    /// <summary>The time in which the tumbleweed shows one of its pictures.</summary>
    private const float FrameDuration = 0.15f;

    private const float HomeY = 130;

    /// <summary>The landscape repeats after so many units.</summary>
    private const float Repeats = 352;
    private const float BobSeconds = 0.3f;
    private const float TracksSeconds = 0.3f;
    private const float LandSeconds = 1.5f;

    /// <summary>Hills stand far away, so they pass slowly.</summary>
    private const float HillsSeconds = 16;
    private const float GlowSeconds = 3;
    /// <summary>
    /// One full turn in four steps, so each quarter is held for 0.75 / 4, about 0.19 seconds.
    /// </summary>
    private const float TumbleSeconds = 0.75f;

    private static readonly AnimationCurve glow = AnimationCurve.Lines((0, 0), (0.5f, 0.8f), (1, 0));

    public bool isDay = true;
    public bool trainActive = true;

    /// <summary>What is there only by day, and only at night. The land has two looks.</summary>
    public GameObject dayContainer = null!;
    public GameObject nightContainer = null!;
    public Transform trainDay = null!;
    public Transform trainNight = null!;
    public float trainYDistance = 1;
    public List<Transform> wheelsLink = [];
    public float wheelsLinkAnimDuration = 0.3f;
    public float wheelsLinkXDistance = 4;
    public float wheelsLinkYDistance = 2;
    /// <summary>
    /// Runs from 0 to 1 and back while the sine below goes up, down and home. With distances of 4
    /// and 2 a rod circles through an oval, from 0 to -4 across and 2 up and down.
    /// </summary>
    public AnimationCurve wheelsLinkXCurve = Turning(static way => (1 - MathF.Cos(way)) / 2);
    public AnimationCurve wheelsLinkYCurve = Turning(MathF.Sin);
    public Transform wheels = null!;
    public Transform tracks = null!;
    public float tracksXDistance = -64;
    public Transform sand = null!;
    /// <summary>
    /// One whole repeat, so the land looks the same when the loop jumps back to its start.
    /// </summary>
    public float sandXDistance = -Repeats;
    public Transform foregroundContainer = null!;
    public float foregroundContainerXDistance = -Repeats;
    public Transform tumbleweed = null!;
    public float tumbleweedXDistance = -1160;
    public float tumbleweedMinFrameAnimDuration = 40;
    public float tumbleweedMaxFrameAnimDuration = 64;
    public float tumbleweedMinY = -186;
    public float tumbleweedMaxY = -172;
    public float tumbleweedMinScale = 0.8f;
    public float tumbleweedMaxScale = 1.2f;
    public float tumbleweedMinDelay = 2;
    public float tumbleweedMaxDelay = 7;
    public float tumbleweedStartX;
    public float tumbleweedTargetX;
    /// <summary>
    /// Compared with Time.time. It starts at 0, so the first tumbleweed doesn't wait.
    /// </summary>
    public double tumbleweedtimeToPlay;
    public bool tumbleweedAnimated;
    public Transform sandhills = null!;
    public float sandhillsXDistance = -Repeats;
    public SheetSprite[] constellations = [];
    public SheetSprite daySky = null!;
    public SheetSprite nightSky = null!;
    public SheetSprite headlightGlows = null!;

    /// <summary>What bobs with the train by day.</summary>
    public Transform? rowContainer;
    public Tween? trainTween;
    public Tween? rowTween;
    public readonly List<Tween> xTweens = [];
    public readonly List<Tween> linkTweens = [];
    public Tween? tumbleweedTween;
    private Transform tumbleweedSpin = null!;
    private PlaceLight inks = null!;
    private bool _xReversed;
    /// <summary>
    /// Holds good while rowTween runs. StopRows puts the rows back to it.
    /// </summary>
    private float rowsHomeY;

    /// <summary>Everything passes by the other way.</summary>
    public bool xReversed
    {
        get => _xReversed;
        set
        {
            // An unchanged value must stop here, because each backward turn adds many loops to the
            // tweens' elapsed time.
            if (_xReversed == value)
                return;
            _xReversed = value;
            UpdateReversedStatus();
        }
    }

    public void SetNightMode(bool night)
    {
        isDay = !night;
        inks.Set(night ? 1 : 0);
        dayContainer.SetActive(isDay);
        nightContainer.SetActive(night);
        // The rows bob by day alone, so a change of light may start or stop them.
        CheckForBumpyRows();
    }

    public void ToggleTrain(bool activeTrain)
    {
        trainActive = activeTrain;
        tracks.gameObject.SetActive(activeTrain);
        // Switches children and not the containers, whose own state belongs to SetNightMode. The
        // sky of each container is left out and stays in view without the train.
        ShowChildren(wheels, null);
        ShowChildren(dayContainer.transform, daySky);
        ShowChildren(nightContainer.transform, nightSky);
        CheckForBumpyRows();

        void ShowChildren(Transform parent, SheetSprite? except)
        {
            for (var i = 0; i < parent.childCount; i++)
                if (parent.GetChild(i) is var child && child != except?.transform)
                    child.gameObject.SetActive(activeTrain);
        }
    }

    /// <summary>The rows bob with the train while it runs by day.</summary>
    public void CheckForBumpyRows()
    {
        // Puts the rows back home first, or the height read below could be one from the middle of
        // a bob.
        StopRows();
        // Before OnStart there is no trainTween, so the call that Furnish makes through
        // SetNightMode ends here.
        if (rowContainer is null || trainTween is null || !trainActive || !isDay)
            return;
        rowsHomeY = rowContainer.y;
        rowTween = Bob(rowContainer);
        // Joins the train at its point in the loop: after 1 second that is 1 % 0.3 = 0.1 seconds
        // in.
        rowTween.Goto(trainTween.elapsed % BobSeconds);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // Home is x = 580 from AddTumbleweed, so with a distance of -1160 the target is -580.
        tumbleweedStartX = tumbleweed.x;
        tumbleweedTargetX = tumbleweedStartX + tumbleweedXDistance;
        for (var i = 0; i < constellations.Length; i++)
            Glow(constellations[i], 0.15f * i);
        Glow(headlightGlows, 0);
        // The hills pass at 352 / 16 = 22 units a second, the sand below at 352 / 1.5, about 235.
        Pass(sandhills, sandhillsXDistance, HillsSeconds);
        Pass(tracks, tracksXDistance, TracksSeconds);
        Pass(sand, sandXDistance, LandSeconds);
        Pass(foregroundContainer, foregroundContainerXDistance, LandSeconds);
        // In quarter turns, so that its pixels stay square.
        xTweens.Add(
            Tween.Run(
                TumbleSeconds,
                k => tumbleweedSpin.angle = -90 * MathF.Floor(4 * k),
                Endless(static o => o with { ease = Ease.Linear, target = null })
            )
        );
        // Has to exist before the next call, which does nothing without it.
        trainTween = Bob(trainDay);
        CheckForBumpyRows();
        // Delays are thirds of a turn: 0, 0.1 and 0.2 seconds for the first three rods, then 0
        // again.
        for (var i = 0; i < wheelsLink.Count; i++)
            MoveRod(wheelsLink[i], i % 3 * wheelsLinkAnimDuration / 3);
        // A reversal set before the start found empty lists, so it is carried out now.
        if (_xReversed)
            UpdateReversedStatus();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!tumbleweedAnimated && Time.time >= tumbleweedtimeToPlay)
            AnimateTumbleweed();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The rows are not among the things Furnish builds, so they mustn't be left halfway
        // through a bob.
        StopRows();
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVTrain>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                // Levels put the place at this height.
                root.transform.y = HomeY;
                // Makes up for the root's height, so that the two add up to ZVHeight.
                place.picture.y = scrVfxControl.ZVHeight - HomeY;
                root.AddComponent<ZVTrain>(train => train.Furnish(place));
            }
        );

    private void StopRows()
    {
        if (rowTween is { isActive: true })
        {
            rowTween.Kill();
            rowContainer!.y = rowsHomeY;
        }
        rowTween = null;
    }

    private void AnimateTumbleweed()
    {
        tumbleweedAnimated = true;
        var y = Between(tumbleweedMinY, tumbleweedMaxY);
        // The lower it rolls, the nearer and larger it is: y = -186 gives 1 and scale 1.2, -179
        // gives 0.5 and 1, -172 gives 0 and 0.8.
        var nearness = (tumbleweedMaxY - y) / (tumbleweedMaxY - tumbleweedMinY);
        tumbleweed.localPosition = new Vector3(tumbleweedStartX, MathF.Round(y), 0);
        tumbleweed.localScale = new Vector3(tumbleweedMinScale + (tumbleweedMaxScale - tumbleweedMinScale) * nearness);
        // 40 to 64 pictures of 0.15 seconds make a crossing of 6 to 9.6 seconds.
        var seconds = Between(tumbleweedMinFrameAnimDuration, tumbleweedMaxFrameAnimDuration) * FrameDuration;
        if (_xReversed)
            tumbleweed.x = tumbleweedTargetX;
        tumbleweedTween = tumbleweed.TweenLocalX(
            _xReversed ? tumbleweedStartX : tumbleweedTargetX,
            seconds,
            new() { ease = Ease.Linear, onComplete = RestTumbleweed }
        );
    }

    /// <summary>The next one comes after a while.</summary>
    private void RestTumbleweed()
    {
        // With the flag cleared, OnFrame starts the next run as soon as the time below has come, 2
        // to 7 seconds from now.
        tumbleweedAnimated = false;
        tumbleweedtimeToPlay = Time.time + Between(tumbleweedMinDelay, tumbleweedMaxDelay);
    }

    private void UpdateReversedStatus()
    {
        // Whole loops leave the position within a loop unchanged. Even the shortest, of 0.3
        // seconds, gives 30,000 seconds to run backwards.
        const int manyLoops = 100_000;
        foreach (var tween in xTweens.Concat(linkTweens))
            if (_xReversed)
            {
                // Far enough into its loops to run backwards without end.
                tween.Goto(tween.elapsed + (double)tween.loopDuration * manyLoops);
                tween.PlayBackwards();
            }
            else
            {
                tween.PlayForwards();
                // Drops the added loops again and keeps the place within the loop.
                tween.Goto(tween.elapsed % tween.loopDuration);
            }
        // A resting tumbleweed needs no change, because AnimateTumbleweed picks its ends by
        // _xReversed when it sets out.
        if (tumbleweedTween is not { isActive: true })
            return;
        // It turns round where it is.
        tumbleweedTween.Kill();
        // The run is broken off. The tumbleweed goes back to tumbleweedStartX, rests, and then
        // crosses in the new direction.
        RestTumbleweed();
        tumbleweed.x = tumbleweedStartX;
    }

    private void Furnish(PlaceBuilder place)
    {
        // PlaceLight must already sit on this object, because SetNightMode uses it at the end of
        // this method.
        inks = GetComponent<PlaceLight>()!;
        var (day, night) = (place.Group("Day"), place.Group("Night"));
        dayContainer = day.gameObject;
        nightContainer = night.gameObject;
        daySky = Sky(place, "Train_Sky", day);
        nightSky = Sky(place, "Train_Sky_Night", night);
        // As children of the night sky they stay in view when ToggleTrain hides the container's
        // other children.
        constellations = [.. Enumerable.Range(0, 3).Select(i => place.Layer("Train_Constellation", nightSky.transform, i))];
        sandhills = Land(place, "Train_Sandhills");
        sand = Land(place, "Train_Sand");
        tracks = Land(place, "Train_Tracks");
        trainDay = Train(place, day, "");
        trainNight = Train(place, night, "_Night");
        place.Layer("Train_Rattlesnake", day);
        wheels = place.Group("Wheels");
        place.Clip("Train_Wheels", wheels, "Train_Wheels");
        wheelsLink.Add(place.Layer("Train_WheelsLink", wheels).transform);
        headlightGlows = place.Layer("Train_HeadlightGlow", trainNight);
        AddTumbleweed(place);
        foregroundContainer = place.Group("Foreground");
        for (var i = -1; i < 2; i++)
            place.Front("Train_Foreground", foregroundContainer).transform.x = i * 2 * Repeats;
        place.Ambience("sndAmbienceTrain", this);
        SetNightMode(false);
    }

    private static SheetSprite Sky(PlaceBuilder place, string sheet, Transform parent)
    {
        var order = place.order;
        var sky = place.Layer(sheet, parent);
        // Copies stand at -704, -352 and 352 around the first at 0. They are its children, so
        // ToggleTrain spares them along with it.
        foreach (var i in (ReadOnlySpan<int>)[-2, -1, 1])
        {
            place.order = order;
            place.Layer(sheet, sky.transform).transform.x = i * Repeats;
        }
        return sky;
    }

    /// <summary>Wide enough for every scrolled position while it passes by.</summary>
    private static Transform Land(PlaceBuilder place, string sheet)
    {
        var land = place.Group(sheet);
        var order = place.order;
        // Copies at -704, 0 and 704 cover a shift by one repeat of 352 either way. Resetting the
        // order keeps them on one level.
        for (var i = -1; i < 2; i++)
        {
            place.order = order;
            place.Layer(sheet, land).transform.x = i * 2 * Repeats;
        }
        return land;
    }

    private static Transform Train(PlaceBuilder place, Transform parent, string light)
    {
        var train = place.Group("Train", parent);
        place.Layer("Train_Body" + light, train);
        place.Layer("Train_Lanterns", train);
        place.Clip("Train_Smoke" + light, train, "Train_Smoke");
        return train;
    }

    private void AddTumbleweed(PlaceBuilder place)
    {
        // The middle of the drawn picture, about which it turns.
        var middle = new Vector3(12, -182, 0);
        tumbleweed = place.Group("Tumbleweed");
        tumbleweed.localPosition = middle with { X = 580 };
        // A group of its own for the turning, so that the outer one can carry position and scale.
        // The picture inside is moved by -middle, which puts its centre on the pivot.
        tumbleweedSpin = place.Group("Spin", tumbleweed);
        place.Layer("Train_Tumbleweed", tumbleweedSpin).transform.localPosition = -middle;
    }

    /// <summary>
    /// Measures from the present height, so the thing must be at rest when this is called.
    /// </summary>
    private Tween Bob(Transform what) => what.TweenLocalY(what.y - trainYDistance, BobSeconds, Endless(static o => o with { snap = true }));

    private void Pass(Transform what, float distance, float seconds) =>
        xTweens.Add(what.TweenLocalX(what.x + distance, seconds, Endless(static o => o with { snap = true, ease = Ease.Linear })));

    private void MoveRod(Transform rod, float delay)
    {
        linkTweens.Add(
            rod.TweenLocalX(
                rod.x - wheelsLinkXDistance,
                wheelsLinkAnimDuration,
                Endless(o => o with { snap = true, curve = wheelsLinkXCurve, delay = delay })
            )
        );
        linkTweens.Add(
            rod.TweenLocalY(
                rod.y + wheelsLinkYDistance,
                wheelsLinkAnimDuration,
                Endless(o => o with { snap = true, curve = wheelsLinkYCurve, delay = delay })
            )
        );
    }

    /// <summary>
    /// The curve is back at 0 when a loop ends, so the restart doesn't jump. At its peak it goes
    /// 0.8 of the way to alpha 0, which leaves a light of 1 at 0.2.
    /// </summary>
    private static void Glow(SheetSprite light, float delay) =>
        light.TweenAlpha(0, GlowSeconds, Endless(o => o with { curve = glow, delay = delay }));

    private static TweenOptions Endless(Func<TweenOptions, TweenOptions> more) => more(new() { loops = -1, loop = LoopKind.Restart });

    /// <summary>
    /// NextSingle stays below 1, so the result runs from min up to about max.
    /// </summary>
    private static float Between(float min, float max) => min + (max - min) * Random.Shared.NextSingle();

    /// <summary>One turn of a wheel.</summary>
    private static AnimationCurve Turning(Func<float, float> at)
    {
        // Gives 13 points, 30 degrees apart. The last one stands at a full turn and meets the
        // first, so the loop closes.
        const int steps = 12;
        return AnimationCurve.Lines([.. Enumerable.Range(0, steps + 1).Select(i => (i / (float)steps, at(i * MathF.Tau / steps)))]);
    }
}
