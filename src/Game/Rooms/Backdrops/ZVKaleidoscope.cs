/*
 * Runs a scene of particle emitters that has a camera of its own. The templates all go through
 * Build, which makes the camera, then the mirror if one is wanted, then an emitter for each
 * description. While the volume tracker is on, it hands the loudness to Shine, which colours the
 * first two emitters from colorA and colorB through SetColor. The other setters act on all
 * emitters at once or on the mirror, and those for the mirror change nothing in a scene without
 * one.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Small things that fly through the depth behind a room's rows. The plain kaleidoscope also mirrors them and follows the music.</summary>
public sealed class ZVKaleidoscope : ZVBase
{
    // The emitters of the one with crosses
    public const int StraightCrosses = 0;
    /// <summary>
    /// These numbers are positions in the list that Cross gives to Build. Both must change
    /// together, or ShowOnly and the overlays reach the wrong emitter.
    /// </summary>
    public const int FallingCrosses = 1;
    public const int DistantCrosses = 2;
    public const int FallingCubes = 3;

    private const float MaxPerSecond = 300;
    private const int Segments = 8;
    private const float ColorsForLoudness = 10;

    /// <summary>What is brighter than the screen can show gets whiter, up to this share.</summary>
    private const float Whitest = 0.45f;
    /// <summary>
    /// The share of white grows by a 40th for each unit of brightness above 1, so it reaches its
    /// limit of 0.45 at 19.
    /// </summary>
    private const float WhitestAt = 40;
    private const float Dimmest = 0.001f;

    private static readonly Color rose = new(1, 0, 0.4f);
    private static readonly Color azure = new(0, 0.4f, 1);

    /// <summary>
    /// Two like emitters, because Shine gives the first colorA and the second colorB.
    /// </summary>
    public static readonly Template Plain = new(
        "Kaleidoscope",
        static root =>
            Build(
                root,
                [new("Rosette", 26) { Spins = true, Scale = 0.5f }, new("Rosette", 26) { Spins = true, Scale = 0.5f }],
                mirrored: true
            )
    );

    public static readonly Template Cross = new(
        "KaleidoscopeCross",
        static root =>
            Build(
                root,
                [
                    new("Cross", 9),
                    new("Cross", 9) { Spins = true, Falls = true },
                    new("Cross", 4) { Tint = Color.Rgb(0xc35353) },
                    new("Cube", 9) { TurnFrames = 4, Falls = true },
                ],
                mirrored: false
            )
    );

    public static readonly Template Embers = new(
        "KaleidoscopeEmbers",
        static root => Build(root, [new("Embers", 26) { TurnFrames = 4 }], mirrored: false)
    );

    /// <summary>Units a second at which the things come nearer.</summary>
    public float speed;
    public ParticleSystem[] particleSystems = [];
    public scrVolumeTracker? volumeTracker;
    public Camera kaleidoCam = null!;
    public MirrorEffect? mirrorComp;
    public Tween? offsetTween;
    public Tween? rollTween;
    public Tween? colorATween;
    public Tween? colorBTween;
    public float colorPowerA = 30;
    public float colorPowerB = 30;
    public Color colorA = rose;
    public Color colorB = azure;
    private VideoBloom? _bloom;

    /// <summary>Lets bright things glow. It is switched off until somebody wants it.</summary>
    public VideoBloom bloom
    {
        get
        {
            // Merely reading the property adds the effect to the camera, still switched off.
            if (_bloom is null)
                kaleidoCam.AddEffect(_bloom = new VideoBloom { enabled = false, KernelSize = 24 });
            return _bloom;
        }
    }

    /// <summary>
    /// Asks the field and not the property, which would make an effect only to switch it off.
    /// </summary>
    public void StopGlowing() => _bloom?.enabled = false;

    /// <summary>Shows these emitters and no others.</summary>
    public void ShowOnly(params ReadOnlySpan<int> emitters)
    {
        // Numbers without an emitter are ignored, and an empty list hides everything.
        for (var i = 0; i < particleSystems.Length; i++)
            particleSystems[i].gameObject.SetActive(emitters.Contains(i));
    }

    /// <summary>Lets the two colours pulse with the music, or leaves them at full strength.</summary>
    public void ToggleVolumeTracker(bool on)
    {
        // The old tracker goes first, so that two never drive the colours together.
        if (volumeTracker.Exists())
            volumeTracker.Delete(finalValue: 1);
        volumeTracker = null;
        if (!on)
            return;
        var (quiet, loud) = game is { reducedFlash: true } ? (0.035f, 0.18f) : (0.03f, 0.3f);
        volumeTracker = scrVolumeTracker.Add(Shine, quiet, loud);
        // Sets the colours at once, without waiting for the tracker's first call.
        Shine(quiet);
    }

    /// <param name="brightness">How much more the things shine than the colour alone.</param>
    public void SetColor(int index, Color color, float brightness)
    {
        // As unsigned numbers, negative ones become huge, so one comparison rejects both ends.
        // Embers has a single emitter, so there index 1 does nothing.
        if ((uint)index >= (uint)particleSystems.Length)
            return;
        var strength = 1 + brightness;
        var brightest = strength * MathF.Max(color.r, MathF.Max(color.g, color.b));
        // Scales the colour until its largest channel is 1; what is lost or gained comes back as
        // white or ink. Red 0.2 with brightness 1 gives strength 2 and brightest 0.4, so it is
        // scaled by 5 to full red and then shown 40% of the way from ink. The lower limit avoids a
        // division by zero for black, which ends as pure ink.
        var fits = strength / MathF.Max(brightest, Dimmest);
        var full = Color.Lerp(
            new Color(color.r * fits, color.g * fits, color.b * fits),
            Color.white,
            Math.Clamp((brightest - 1) / WhitestAt, 0, Whitest)
        );
        // Shades go over into ink, as in all pictures, and not into black.
        particleSystems[index].startColor = particleSystems[index].endColor = Color.Lerp(Theme.Ink, full, MathF.Min(brightest, 1));
    }

    /// <summary>
    /// Moves only the field. The emitters take the colour over when Shine runs next.
    /// </summary>
    public void SetColorA(Color color, float durationBeats, Ease ease) =>
        Tween.Replace(ref colorATween, Tween.To(() => colorA, v => colorA = v, color, Seconds(durationBeats), Eased(ease)));

    public void SetColorB(Color color, float durationBeats, Ease ease) =>
        Tween.Replace(ref colorBTween, Tween.To(() => colorB, v => colorB = v, color, Seconds(durationBeats), Eased(ease)));

    public void SetSpeed(float speed)
    {
        this.speed = speed;
        foreach (var things in particleSystems)
        {
            // Only the depth part changes, so falling things go on falling. Those already on their
            // way get the new velocity too, or old and new ones would fly at different speeds.
            things.startVelocity = things.startVelocity with { Z = -speed };
            foreach (ref var thing in things.particles)
                thing.velocity = things.startVelocity;
        }
    }

    public void SetEmissionRate(float rate = 100)
    {
        // All emitters get the same rate, in place of their own from the template.
        foreach (var things in particleSystems)
            things.rate = Math.Clamp(rate, 0, MaxPerSecond);
    }

    public void SetGravity(float grav)
    {
        foreach (var things in particleSystems)
            things.gravity = new Vector3(0, -grav, 0);
    }

    public void SetSimulationSpeed(float speed)
    {
        foreach (var things in particleSystems)
            things.simulationSpeed = speed;
    }

    public void SetRepeat(int repeat) => mirrorComp?.repeat = repeat;

    public void SetOffset(float offset, float durationBeats, Ease ease)
    {
        if (mirrorComp is { } mirror)
            Tween.Replace(
                ref offsetTween,
                Tween.To(() => mirror.offset, v => mirror.offset = v, offset, Seconds(durationBeats), Eased(ease))
            );
    }

    public void SetRoll(float roll, float durationBeats, Ease ease)
    {
        if (mirrorComp is { } mirror)
            Tween.Replace(ref rollTween, Tween.To(() => mirror.roll, v => mirror.roll = v, roll, Seconds(durationBeats), Eased(ease)));
    }

    public bool ToggleSymmetry(bool on)
    {
        mirrorComp?.symmetry = on;
        return on;
    }

    /// <summary>Shows the same as another one from now on.</summary>
    public void SyncSeed(ZVKaleidoscope other)
    {
        for (var i = 0; i < Math.Min(particleSystems.Length, other.particleSystems.Length); i++)
        {
            // The same seed is not enough: both are restarted and run for the same time, so that
            // they also stand at the same moment. The other scene therefore jumps as well.
            var (own, theirs) = (particleSystems[i], other.particleSystems[i]);
            own.seed = theirs.seed;
            foreach (var things in (ReadOnlySpan<ParticleSystem>)[own, theirs])
            {
                things.Restart();
                things.Simulate(own.lifetime.max);
            }
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The tracker holds Shine as its callback and must not outlive the emitters which that
        // colours.
        if (volumeTracker.Exists())
            volumeTracker.Delete();
    }

    private void Shine(float loudness)
    {
        // Loudness counts twice, in the colour and in the brightness. With rose and a power of 30,
        // 0.03 gives a colour of 0.3 and a strength of 1.9, so 57% of the way from ink; 0.3 gives
        // 3 and 10, far beyond the limit for white.
        SetColor(0, Louder(colorA), colorPowerA * loudness);
        SetColor(1, Louder(colorB), colorPowerB * loudness);

        Color Louder(Color color)
        {
            var by = ColorsForLoudness * loudness;
            return new Color(color.r * by, color.g * by, color.b * by);
        }
    }

    private TweenOptions Eased(Ease ease) => new() { ease = ease, target = this };

    /// <summary>
    /// Beats are converted once, at the tempo of the call.
    /// </summary>
    private static float Seconds(float beats) => conductor.DurationBeatsToTime(beats);

    private static void Build(GameObject root, FlyingThings[] things, bool mirrored)
    {
        var eye = BackdropCamera.Add(root).camera;
        root.AddComponent<ZVKaleidoscope>(made =>
        {
            made.kaleidoCam = eye;
            if (mirrored)
            {
                made.mirrorComp = new MirrorEffect(eye, Segments);
                // The pleats are larger than the picture, as the camera turns.
                BackdropCamera.AddGround(root.transform, "Rosette_Ground");
            }
            // Seeds count from 1. With equal seeds, the two like emitters of Plain would put their
            // things in the same places.
            made.particleSystems = [.. things.Select((t, i) => t.Make(root.transform, (uint)i + 1))];
            // Things fly towards negative Z, so the sign is turned. The first emitter speaks for
            // all and has to be one that flies.
            made.speed = -made.particleSystems[0].startVelocity.Z;
        });
    }
}
