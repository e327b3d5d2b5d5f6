/*
 * Builds a room and runs its sliding doors, lanterns and vase. Register's build step calls
 * Furnish, whose objects OnCreate and the other methods rely on. OpenDoors is a coroutine: it
 * notes the new state at once, starts the clips, and sets the lanterns bobbing when the doors have
 * come to rest. PlayLanternIdle makes the bobbing tweens at the first lighting and later just
 * resumes or pauses them. Showing and hiding the lanterns moves their container, apart from the
 * bobbing of the single lanterns.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A room with sliding doors before a landscape, lanterns that hang down from above, and a vase.</summary>
public sealed class ZVSamuraiWard : ZVBase
{
    private const string Doors = "SamuraiWard_BackgroundDoorsEmpty";
    private const string Vase = "SamuraiWard_VaseSS";
    private const string Lantern = "SamuraiWard_Lantern";
    private const int OpenFrame = 3;

    /// <summary>The vase blossoms while the doors are open.</summary>
    private const int BlossomFrame = 0;
    private const int BareFrame = 3;
    private const float GlowSeconds = 0.5f;

    /// <summary>The corners of the lanterns, in pixels from the picture's upper left.</summary>
    private static readonly (int X, int Y)[] lanternCorners = [(2, 4), (31, -4), (289, -4), (319, 4)];

    public bool isOpen;

    /// <summary>Nothing is to be seen behind the doors.</summary>
    public bool isEmpty;
    public bool lanternsStarted;
    public bool openedOnce;
    public float baseLanternsY;
    public float oldLanternsY = -14;
    public float newLanternsY;
    public Vector2 oldVasePos = new(0, 14);
    public Vector2 newVasePos;
    public SpriteAnimator[] lanternTails = [];
    public Transform lanternsMasterContainer = null!;
    public Transform lanternsContainer = null!;
    public float showLanternsDuration = 2;
    public Ease showLanternsEase = Ease.OutBack;
    public float showLanternsTargetY;
    public float fastLanternsDuration = 0.5f;
    public Ease fastLanternsEase = Ease.OutQuad;

    /// <summary>When true, doors that slide leave the lanterns' tails alone.</summary>
    public bool legacyLanternBehavior = true;

    /// <summary>Half a swing, in seconds.</summary>
    public float lanternIdleDuration = 1;
    public Ease lanternIdleEase = Ease.InOutSine;
    public float lanternIdleHeight = 3;
    public SpriteAnimator[] lanterns = [];
    public SpriteAnimator backgroundDoors = null!;
    public SpriteAnimator vase = null!;
    public SpriteAnimator particleEffects = null!;
    public GameObject landscape = null!;
    public SheetSprite[] lanternGlows = [];
    public Color lanternGlowColor = Color.white;
    public SheetSprite particle1 = null!;
    public SheetSprite particle2 = null!;
    public GameObject letterBox = null!;

    private readonly List<Tween> swings = [];

    /// <summary>Behind the rows.</summary>
    private int vaseOrder;

    public void ShowLanterns() => ToggleLanternPositions(enabled: true, fast: false);

    public void ToggleLanternPositions(bool enabled, bool fast) =>
        MoveLanterns(enabled, fast ? fastLanternsDuration : showLanternsDuration, fast ? fastLanternsEase : showLanternsEase);

    /// <summary>
    /// Shows by moving to showLanternsTargetY and hides by moving to the height that OnCreate
    /// recorded. With the values set here that is from 60 down to 0, and back.
    /// </summary>
    public void MoveLanterns(bool show, float duration, Ease ease)
    {
        // Ends a move still under way, so that two tweens don't pull at the same height.
        Tweens.Kill(lanternsContainer);
        lanternsContainer.TweenLocalY(show ? showLanternsTargetY : baseLanternsY, duration, new() { ease = ease });
    }

    /// <summary>
    /// Takes the same path with no duration, so it also cancels a slower move that is still
    /// running.
    /// </summary>
    public void MoveLanternsInstant(bool show) => MoveLanterns(show, 0, Ease.Linear);

    /// <summary>Slides the doors. Nothing happens if they already stand like this.</summary>
    public IEnumerator<Wait> OpenDoors(bool opened = true, bool instant = false, bool lightLanterns = true)
    {
        // As an iterator, this runs when the caller steps it. A bare call changes nothing, not
        // even isOpen.
        if (isOpen == opened)
            yield break;
        // Set before the wait, so that a call during the slide compares with the new state: the
        // same wish ends at once, the opposite one starts a slide of its own.
        isOpen = opened;
        if (!openedOnce)
            StartShimmer();
        if (lightLanterns)
            foreach (var glow in lanternGlows)
                glow.TweenColor(opened ? lanternGlowColor : lanternGlowColor.WithAlpha(0), instant ? 0 : GlowSeconds);
        if (instant)
        {
            // The doors stand open on frame 3 and closed on 0. The vase counts the other way, with
            // blossoms on 0 and bare on 3.
            backgroundDoors.StandOn(opened ? OpenFrame : 0);
            if (!isEmpty)
                vase.StandOn(opened ? BlossomFrame : BareFrame);
            if (lightLanterns)
                PlayLanternIdle(opened);
            // No parameter has this name here: enabled is the component's own flag, so the tails
            // don't depend on whether the doors opened or closed.
            PlayLanternTailIdle(enabled);
        }
        else
        {
            // Closing plays "SamuraiWard_BackgroundDoorsEmpty_Reverse" and
            // "SamuraiWard_VaseSS_Reverse". Opening uses the names without the ending.
            var ending = opened ? "" : "_Reverse";
            backgroundDoors.Play(Doors + ending);
            if (!isEmpty)
                vase.Play(Vase + ending);
            if (lightLanterns)
                foreach (var lantern in lanterns)
                    lantern.Play(Lantern + "Turn" + (opened ? "On" : "Off"));
            // Waits for the doors' clip alone, not for those of the vase or the lanterns.
            yield return Wait.Until(() => !backgroundDoors.isPlaying);
            // While the place was hidden, the doors may have been set otherwise.
            if (lightLanterns && isOpen == opened)
                PlayLanternIdle(opened);
            if (!legacyLanternBehavior)
                PlayLanternTailIdle(enabled);
        }
        // Closing leaves it true, so the shimmer isn't started a second time after a completed
        // opening.
        openedOnce |= opened;
    }

    /// <summary>Lights the lanterns, which then bob in a wave, or puts them out.</summary>
    public void PlayLanternIdle(bool enabled)
    {
        // Without swings the lanterns have not been lit yet, so nothing needs putting out and no
        // tweens are made just to be paused.
        if (!enabled && swings.Count == 0)
            return;
        foreach (var lantern in lanterns)
            if (enabled)
                lantern.Play(Lantern + "Idle");
            else
                lantern.StandOn(0);
        // Made once, from the heights at which the lanterns hang at that moment. Four lanterns and
        // a duration of 1 give delays of 0, 0.25, 0.5 and 0.75 seconds, which makes the wave.
        // Later changes to the idle settings don't reach these tweens.
        if (swings.Count == 0)
            for (var i = 0; i < lanterns.Length; i++)
                swings.Add(Swing(lanterns[i].transform, lanternIdleDuration / lanterns.Length * i));
        foreach (var swing in swings)
            if (enabled)
                swing.Play();
            else
                swing.Pause();
        lanternsStarted = enabled;
    }

    public void PlayLanternTailIdle(bool enabled)
    {
        foreach (var tail in lanternTails)
            if (enabled)
                tail.Play("SamuraiWard_LanternTailLoop");
            else
                tail.Stop();
    }

    /// <summary>Leaves out what is behind the doors, so that the room's ground shows there.</summary>
    public void SetToEmptyVersion(bool empty)
    {
        isEmpty = empty;
        foreach (var view in (ReadOnlySpan<GameObject>)[landscape, particle1.gameObject, particle2.gameObject, particleEffects.gameObject])
            view.SetActive(!empty);
        // An empty room has a bare vase even with open doors, and OpenDoors leaves it alone while
        // isEmpty is set.
        vase.StandOn(empty || !isOpen ? BareFrame : BlossomFrame);
    }

    /// <summary>The layout of old levels: bars above and below, and what hangs and stands there moves inwards.</summary>
    public void SetOldVersion(bool old)
    {
        // Moves the outer container, so that the showing and hiding of the inner one goes on
        // undisturbed.
        lanternsMasterContainer.y = old ? oldLanternsY : newLanternsY;
        vase.transform.localPosition = new Vector3(old ? oldVasePos : newVasePos, 0);
        SetVaseForeground(!old);
        letterBox.SetActive(old);
    }

    /// <summary>Puts the vase before the rows or behind them. With two players it stays behind, because a hand presses where it stands.</summary>
    public void SetVaseForeground(bool foreground)
    {
        var drawn = vase.GetComponent<SheetSprite>()!;
        // Goes back to the background first, so that the call can be repeated and foreground =
        // false undoes an earlier true.
        drawn.sortingLayer = SortingLayer.Background;
        drawn.sortingOrder = vaseOrder;
        if (foreground && !GC.twoPlayerMode)
            PlaceBuilder.PutInFront(drawn);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Furnish must have hung the container at its hidden height by now, because this value is
        // where hiding returns to.
        baseLanternsY = lanternsContainer.y;
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVSamuraiWard>(),
            static root =>
            {
                var place = new PlaceBuilder(root, scrVfxControl.ZVWidth / 2);
                root.AddComponent<ZVSamuraiWard>(ward => ward.Furnish(place));
            }
        );

    private void Furnish(PlaceBuilder place)
    {
        const float hiddenLanternsY = 60;
        landscape = place.Layer("SamuraiWard_Landscape").gameObject;
        particle1 = place.Layer("SamuraiWard_Particle1");
        particle2 = place.Layer("SamuraiWard_Particle2");
        // Starts clear while particle1 starts visible, so that StartShimmer can fade one out as
        // the other comes in.
        particle2.color = Color.clear;
        particleEffects = place.Clip("SamuraiWard_ParticleEffects");
        backgroundDoors = place.Clip(Doors);
        place.Layer("SamuraiWard_Wall");
        letterBox = place.Layer("SamuraiWard_LetterBox").gameObject;
        letterBox.SetActive(false);

        lanternsMasterContainer = place.Group("Lanterns");
        lanternsContainer = place.Group("Hanging", lanternsMasterContainer);
        lanternsContainer.y = hiddenLanternsY;
        lanterns = new SpriteAnimator[lanternCorners.Length];
        lanternGlows = new SheetSprite[lanterns.Length];
        lanternTails = new SpriteAnimator[lanterns.Length];
        for (var i = 0; i < lanterns.Length; i++)
        {
            // Takes a place in the order before the lantern does. The glow is made later, as the
            // lantern's child, and is then given this lower order to lie behind it.
            var glowOrder = place.order++;
            lanterns[i] = place.Clip(Lantern, lanternsContainer);
            var at = lanterns[i].transform;
            // The corners count y downwards, the scene upwards: (31, -4) becomes (31, 4).
            at.localPosition = new Vector3(lanternCorners[i].X, -lanternCorners[i].Y, 0);
            lanternGlows[i] = place.Layer("SamuraiWard_LanternGlow", at);
            lanternGlows[i].sortingOrder = glowOrder;
            lanternGlows[i].transform.localPosition = new Vector3(-10, 7, 0);
            lanternGlows[i].color = lanternGlowColor.WithAlpha(0);
            lanternTails[i] = place.Clip("SamuraiWard_LanternTailLoop", at);
            lanternTails[i].transform.localPosition = new Vector3(10, -30, 0);
        }
        // Noted before the clip is made, so that SetVaseForeground can put the vase back in its
        // place among the layers.
        vaseOrder = place.order;
        vase = place.Clip(Vase);
        vase.StandOn(BareFrame);
        SetVaseForeground(true);
    }

    /// <summary>Two clouds of petals take turns behind the doors, for as long as the place is there.</summary>
    private void StartShimmer()
    {
        // One way takes 0.5 seconds here and 0.4 below, so the two clouds drift in and out of
        // step.
        particle1.TweenColor(Color.clear, 0.5f, ForEver(0));
        particle2.TweenColor(Color.white, 0.4f, ForEver(0.2f));
        particleEffects.Play("SamuraiWard_ParticleEffects");
    }

    /// <summary>
    /// Rises from the present height and comes back by the yoyo loop, so a full swing takes twice
    /// lanternIdleDuration.
    /// </summary>
    private Tween Swing(Transform lantern, float delay) =>
        lantern.TweenLocalY(lantern.y + lanternIdleHeight, lanternIdleDuration, ForEver(delay) with { ease = lanternIdleEase });

    private static TweenOptions ForEver(float delay) =>
        new()
        {
            ease = Ease.Linear,
            loops = -1,
            loop = LoopKind.Yoyo,
            delay = delay,
        };
}
