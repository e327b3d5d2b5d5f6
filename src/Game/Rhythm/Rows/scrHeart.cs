/*
 * Drives one animated sprite whose current clip serves as the state: the crack clip stands paused
 * on a frame that stands for the mistakes, and the fracture and broken clips follow it. Setup has
 * to come first, as it picks the sprites and hooks up OnAnimEnd, which leads from the fracture to
 * the broken clip and from the infection back to the cracks. Beat, HitHappy and Explode share the
 * scale and explodeCharging. OnFrame turns the sprite by the two rotation multipliers, which the
 * infection changes.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// The heart of a patient. It sways with the song, beats with the pulses, explodes after good hits and cracks after mistakes.
/// </summary>
public sealed class scrHeart : Entity
{
    public const string HeartAnimPrefix = "Heart";
    public const string HeartBlueAnimPrefix = "HeartBlue";
    private const string CrackClip = "slowdamage";
    private const string FractureClip = "fastfracture";
    private const string BrokenClip = "chickling";
    private const string InfectionClip = "infection";
    private const float SwayDegrees = 10;
    private const float BeatScale = 1.2f;
    private const float BeatSeconds = 0.3f;

    public RowEntity ent = null!;

    /// <summary>The heart was hit and will explode in a moment.</summary>
    public bool explodeCharging;
    /// <summary>
    /// In this class only SetCrackFrame writes it. It is read when the sprites or the sheet change,
    /// so that the same cracks show again.
    /// </summary>
    public int prevCrackFrame;
    public float rotationMultiplier = 1;
    public float rotationSpeedMultiplier = 1;
    private Tween? scaleTween;

    private bool ShowsCracks => IsCurrentEntityClip(CrackClip);

    /// <summary>
    /// Hides the Setup of the base instead of overriding it, so a call through a variable of type
    /// Entity does not get here.
    /// </summary>
    public new void Setup()
    {
        base.Setup();
        animPrefixName = game.currentLevel.heartSprites;
        animator.onClipEnd = OnAnimEnd;
        ShowCrackClip(0);
        explodeCharging = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The remainder is taken before the cast to float, so the sine stays precise late in a
        // song. With both multipliers at 1, the heart sways 10 degrees to each side in about 6.28
        // seconds; with both at 2, 20 degrees in 3.14.
        sprite.Rotate2D(
            rotationMultiplier * MathF.Sin((float)(rotationSpeedMultiplier * conductor.audioPos % (2 * Math.PI))) * SwayDegrees
        );
    }

    public override void OnBeat()
    {
        base.OnBeat();
        if (IsCurrentEntityClip(BrokenClip))
            PlayAnim(BrokenClip);
    }

    /// <summary>Lets the heart beat once. With the flag, actions that wait for a heartbeat of this row run as well.</summary>
    public void Beat(bool hbAction)
    {
        // A charging heart keeps its swollen size until Explode clears the flag.
        if (ShowsCracks && !explodeCharging)
        {
            Swell();
            scaleTween = transform.TweenScale(1, BeatSeconds);
        }
        else if (IsCurrentEntityClip(BrokenClip))
            transform.localScale = Vector3.One;
        // FindAll returns a new list, so an action can add or remove others meanwhile. One that an
        // earlier action removed is skipped.
        if (hbAction)
            foreach (var e in ZVExecuteOn.FindAll<scrExecuteOnEveryHB>())
                if (!e.removed && e.isActive && (e.rowID == -1 || e.rowID == ent.rowID))
                    e.action?.Invoke();
        game.currentLevel.OnHeartBeat();
    }

    /// <summary>Reacts to a perfect hit: the heart explodes now, or glows until it does.</summary>
    public void HitHappy(bool forceInstant)
    {
        var type = game.currentLevel.heartExplodeType;
        if (type == HeartExplodeType.Disabled)
            return;
        if (forceInstant || type == HeartExplodeType.Instant)
        {
            SpriteFX.Flash(sprite, 1, 0.5f);
            Explode();
            // Explode beats without the flag, so the actions that wait for a heartbeat run only
            // here.
            Beat(hbAction: true);
            return;
        }
        explodeCharging = true;
        Swell();
        SpriteFX.ReverseFlash(sprite, 1, 1);
    }

    public void Explode()
    {
        // A heart that glows explodes, even if the level has changed its hearts since.
        if (game.currentLevel.heartExplodeType == HeartExplodeType.Disabled && !explodeCharging)
            return;
        // Cleared before Beat, which lets the heart shrink from 1.2 to 1 only while it is not
        // charging.
        explodeCharging = false;
        SpriteFX.Flash(sprite, 1, 1);
        Swell();
        Beat(hbAction: false);
        ent.room?.hits.MakeShockwave(transform.position, ent);
    }

    /// <summary>
    /// Shows as many cracks as there are mistakes. After the last one the heart breaks, except in levels with health bars.
    /// </summary>
    public void SetMisses(float misses)
    {
        if (!ShowsCracks)
            return;
        var most = game.currentLevel.missesToCrackHeart;
        if (misses < most)
        {
            // Even the smallest mistake shows frame 1, and the last frame is the highest possible.
            // With 9 frames and a limit of 4, one mistake gives 0.25 * 8 + 1 = 3, and three give
            // 7.
            SetCrackFrame(misses <= 0 ? 0 : (int)(Math.Clamp(misses / most, 0, 1) * (animator.frameCount - 1) + 1));
            return;
        }
        if (game.currentLevel.shouldMakeHealthBar)
            return;
        DoFinalCrack();
        sprite.Rotate2D(0);
    }

    public void SetCrackFrame(int frame)
    {
        animator.SetFrame(frame);
        prevCrackFrame = frame;
    }

    public void DoFinalCrack()
    {
        // Without a fracture clip the heart keeps its cracks. Otherwise the animator has to
        // resume, because the crack clip left it paused.
        if (!AnimExists(FractureClip))
            return;
        Tween.To(() => rotationMultiplier, v => rotationMultiplier = v, 0, 0.25f, new() { ease = Ease.Linear, target = this });
        animator.Resume();
        PlayAnim(FractureClip);
    }

    public void RevertAnimationsToNormal()
    {
        explodeCharging = false;
        sprite.KillAllTweens();
        sprite.flash = 0;
        scaleTween?.Kill();
        scaleTween = transform.TweenScale(1, 0.1f);
    }

    public void Infect()
    {
        // The sway dies down within a second. With a crotchet of 0.5, the infection clip starts
        // after 1 second and the stronger shake comes after 4.5. OnAnimEnd brings the sway back,
        // faster and wider.
        Tween.To(() => rotationMultiplier, v => rotationMultiplier = v, 0, 1, new() { ease = Ease.OutSine, target = this });
        var crotchet = conductor.unscaledCrotchet;
        Tween.Call(
            2 * crotchet,
            () =>
            {
                transform.TweenShakePosition(0.5f, new Vector3(2, 2, 0), 40);
                InfectAnimation();
            },
            new() { target = this }
        );
        Tween.Call(9 * crotchet, () => transform.TweenShakePosition(0.5f, new Vector3(5, 5, 0), 80), new() { target = this });
    }

    public void InfectAnimation()
    {
        animPrefixName = HeartBlueAnimPrefix;
        animator.Resume();
        PlayAnim(InfectionClip);
    }

    public void QuickInfect()
    {
        ChangeSprite(HeartBlueAnimPrefix);
        rotationSpeedMultiplier = 2;
    }

    /// <summary>Changes the sprites of the heart and keeps its cracks.</summary>
    public void ChangeSprite(string prefix)
    {
        // The prefix comes first, so that the crack clip is looked for among the new sprites. A
        // heart that was already broken shows its cracks again too.
        animPrefixName = prefix;
        ShowCrackClip(prevCrackFrame);
    }

    public void Reset()
    {
        ChangeSprite(HeartAnimPrefix);
        rotationSpeedMultiplier = 1;
    }

    /// <summary>On red cloth the heart has a white rim.</summary>
    public void UseRim(bool rim)
    {
        var sheet = Resources.LoadSheet(rim ? "Row/HeartRim" : "Row/Heart");
        if (animator.sheet == sheet)
            return;
        animator.sheet = sheet;
        if (ShowsCracks)
            ShowCrackClip(prevCrackFrame);
    }

    private void Swell()
    {
        // A tween that still runs from the last beat would pull the new scale back down.
        scaleTween?.Kill();
        transform.localScale = new Vector3(BeatScale, BeatScale, 1);
    }

    private void ShowCrackClip(int frame)
    {
        // The frame stands for the damage, not for time, so the clip must not run on by itself.
        // Whoever plays another clip after this has to resume the animator.
        PlayAnim(CrackClip);
        animator.Pause();
        animator.SetFrame(frame);
    }

    private void OnAnimEnd(string clip)
    {
        // Only the end of the name is compared, so a sprite prefix before it does not matter.
        if (clip.EndsWith(FractureClip, StringComparison.Ordinal) && AnimExists(BrokenClip))
            PlayAnim(BrokenClip);
        else if (clip.EndsWith(InfectionClip, StringComparison.Ordinal) && animPrefixName == HeartBlueAnimPrefix)
        {
            ShowCrackClip(prevCrackFrame);
            rotationSpeedMultiplier = 2;
            Tween.To(() => rotationMultiplier, v => rotationMultiplier = v, 2, 5, new() { ease = Ease.InSine, target = this });
        }
    }
}
