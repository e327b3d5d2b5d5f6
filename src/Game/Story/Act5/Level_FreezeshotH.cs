using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// Lucky wears a cast, just in case, and everybody signs it. Names write themselves as they appear, and the pen makes bursts of one sprite
/// along a winding path.
/// </summary>
public sealed class Level_FreezeshotH(ZVLevelData data) : LevelBase(data)
{
    private const string Handwriting = "handwrite";
    private const float WriteSeconds = 0.05f;
    private const float StaySeconds = 0.7f;
    private const float VanishSeconds = 0.3f;
    private const int MostCopies = 100;

    /// <summary>How far its left end lies to the right, in widths of the name: before, while and after it can be read.</summary>
    private static readonly (float Before, float Whole, float After) wipe = (-1.35f, 0, 1.35f);
    private static readonly Color chalk = new(0.9f, 0.9f, 0.9f);

    private CustomSprite? burstSprite;
    private float particlesPerBeat = 10;
    private int burstLengthMin = 3;
    private int burstLengthMax = 8;
    private float burstDistanceMin = 20;
    private float burstDistanceMax = 50;

    /// <summary>The largest turn of the path from one copy to the next, in degrees.</summary>
    private float burstAngleVariation = 45;
    private float particleFadeBeats = 3;
    private int currentBurst;

    /// <summary>A name that is shown writes itself, stays a moment, and is wiped away.</summary>
    public override void LevelEventWasRun(LevelEvent_Base levelEvent)
    {
        if (
            levelEvent is not LevelEvent_SetVisible { visible: true, target: { } id }
            || !sprites.TryGetValue(id, out var name)
            || !name.customAnimation.data.name.Contains(Handwriting, StringComparison.OrdinalIgnoreCase)
        )
            return;
        name.look.overlay = chalk;
        Write(name);
    }

    /// <summary>The next burst. Each play of the level draws the same ones.</summary>
    [LevelCall]
    public void DoBurst() => DoBurstSeeded(currentBurst++);

    [LevelCall]
    public void DoBurstSeeded(int seed)
    {
        if (!burstSprite.Exists() || !(particlesPerBeat > 0))
            return;
        var random = new Random(seed);
        var copies = random.Next(burstLengthMin, Math.Max(burstLengthMin, burstLengthMax) + 1);
        var stepSeconds = Seconds(1 / particlesPerBeat);
        var fadeSeconds = Seconds(particleFadeBeats);
        var at = new Vector2(random.Next(0, scrVfxControl.CanvasWidth + 1), random.Next(0, scrVfxControl.CanvasHeight + 1));
        var toMiddle = new Vector2(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight) / 2 - at;
        var angle = MathF.Atan2(toMiddle.Y, toMiddle.X) * 180 / MathF.PI + 180 * random.NextSingle() - 90;
        for (var i = 0; i < copies; i++)
        {
            Copy(burstSprite, at, i * stepSeconds, fadeSeconds);
            var step = burstDistanceMin + (burstDistanceMax - burstDistanceMin) * random.NextSingle();
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            at += new Vector2(cos, sin) * step;
            angle += burstAngleVariation * (2 * random.NextSingle() - 1);
        }
    }

    [LevelCall]
    public void SetBurstAngleVariation(float burstAngleVariation) => this.burstAngleVariation = burstAngleVariation;

    [LevelCall]
    public void SetBurstDistance(float burstDistanceMin, float burstDistanceMax) =>
        (this.burstDistanceMin, this.burstDistanceMax) = (burstDistanceMin, burstDistanceMax);

    [LevelCall]
    public void SetBurstFadeTime(float particleFadeBeats) => this.particleFadeBeats = particleFadeBeats;

    /// <param name="particlesPerBeat">Copies that appear in a beat. Without any there is no burst.</param>
    [LevelCall]
    public void SetBurstSpeed(float particlesPerBeat) => this.particlesPerBeat = particlesPerBeat;

    [LevelCall]
    public void SetBurstLength(int burstLengthMin, int burstLengthMax) =>
        (this.burstLengthMin, this.burstLengthMax) = (Math.Clamp(burstLengthMin, 0, MostCopies), Math.Clamp(burstLengthMax, 0, MostCopies));

    [LevelCall]
    public void SetBurstSprite(string spriteName) => burstSprite = sprites.GetValueOrDefault(spriteName);

    /// <param name="id">The number of the sprite in the level's list, from 0.</param>
    [LevelCall]
    public void SetBurstSpriteByIndex(int id) => burstSprite = sprites.Values.ElementAtOrDefault(id);

    private static void Write(CustomSprite name)
    {
        var print = name.renderer.material = new Material("Handwriting");
        print.SetVector("_SpecialFade", At(wipe.Before));
        Sequence.Play(
            s => s.Append(Fade(wipe.Whole, WriteSeconds)).Interval(StaySeconds).Append(Fade(wipe.After, VanishSeconds)),
            new() { target = name }
        );

        Tween Fade(float to, float seconds) => print.TweenVector("_SpecialFade", At(to), seconds, new() { ease = Ease.Linear });

        static Vector4 At(float place) => new(place, 1, 0.35f, 0);
    }

    /// <summary>Shows another one like the sprite, which fades and is gone.</summary>
    private static void Copy(CustomSprite original, Vector2 at, float delay, float fadeSeconds)
    {
        var copy = gc.customSprite.Make<CustomSprite>(original.transform.parent, "Burst");
        copy.transform.localPosition = new Vector3(at, 0);
        copy.transform.localScale = original.transform.localScale;
        copy.angle = original.angle;
        copy.renderer.sortingLayer = original.renderer.sortingLayer;
        copy.renderer.sortingOrder = original.renderer.sortingOrder;
        copy.customAnimation.data = original.customAnimation.data;
        copy.PlayExpression(GC.NeutralExpression);
        (copy.look.overlay, copy.look.border, copy.look.outline) = (original.look.overlay, original.look.border, original.look.outline);
        copy.look.opacity = 0;
        Tween.Call(delay, Appear, new() { target = copy });

        void Appear()
        {
            copy.look.opacity = 1;
            copy.opacityTween = Tween.To(
                () => copy.look.opacity,
                v => copy.look.opacity = v,
                0,
                fadeSeconds,
                new()
                {
                    ease = Ease.Linear,
                    target = copy,
                    onComplete = () => copy.gameObject.Destroy(),
                }
            );
        }
    }

    private static float Seconds(float beats) => conductor.DurationBeatsToTime(beats, calledCloseToNextBarMaybe: true);
}
