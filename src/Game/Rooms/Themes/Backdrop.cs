/*
 * Builds a scene of flying pictures or a turning model under a room and films it with a
 * perspective camera of its own. Make looks the theme up, sets room and scene, and calls Build,
 * which creates the camera, then the mirror filter, the flights and the model. After that OnFrame
 * turns the model and OnFrameEnd copies the room camera's settings to the eye. The setters for
 * levels work on the tinted flights and on the mirror, which are filled only for a scene with
 * slices.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>A scene with depth behind a room's rows: things fly towards the eye, or a model of boxes turns. It has a camera of its own.</summary>
public sealed class Backdrop : ZVBase
{
    /// <summary>Pictures that fly: how many a second, turning or not, in their own colours or in this one.</summary>
    private readonly record struct Flight(string Sheet, float Rate, bool Turns = false, Color? Tint = null);

    /// <param name="Slices">Of a kaleidoscope; 0 is none.</param>
    /// <param name="Speed">Degrees a second that the model turns.</param>
    /// <param name="Tilt">Degrees that it leans towards the eye.</param>
    private sealed record Scene(Flight[] Flights, Func<Mesh>? Model = null, int Slices = 0, float Speed = 20, float Tilt = 0);

    // Rooms stand beside each other; nobody looks this far down.
    private const float Below = -6000;
    /// <summary>
    /// Flights start at this depth and vanish at Near, so at FlightSpeed each picture lives (900 -
    /// 170) / 130, about 5.6 seconds.
    /// </summary>
    private const float Far = 900;
    private const float Near = 170;
    private const float FlightSpeed = 130;

    private const float ModelDistance = 420;
    /// <summary>
    /// The limit holds for each tinted flight by itself, so the two of a kaleidoscope can reach 600
    /// a second together.
    /// </summary>
    private const float MostASecond = 300;
    private const float QuietMusic = 0.03f;
    private const float LoudMusic = 0.3f;
    /// <summary>
    /// Tint multiplies the volume by this: 0.05 gives half of a colour, and from 0.1 on a full
    /// channel stays at 1.
    /// </summary>
    private const float ColorsForLoudness = 10;

    private static readonly Color rose = new(1, 0, 0.4f);

    private static readonly Color azure = new(0, 0.4f, 1);
    private static readonly Flight hearts = new("SmallHeart", 5);
    private static readonly Flight brokenHearts = new("SmallHeartBroken", 5);
    private static readonly Flight cubes = new("Cube", 10);

    /// <summary>
    /// Static fields are set in the order of the text, so the colours and shared flights above must
    /// stay before this table. Models are functions, so a mesh is made only when its scene is
    /// built.
    /// </summary>
    private static readonly Dictionary<ZVTheme, Scene> scenes = new()
    {
        [ZVTheme.Kaleidoscope] = new([new("Diamonds", 40, Turns: true, rose), new("Diamonds", 40, Turns: true, azure)], Slices: 8),
        [ZVTheme.CrossesStraight] = new([new("Cross", 9), new("Embers", 14)]),
        [ZVTheme.CrossesFalling] = new([new("Cross", 9, Turns: true), new("Embers", 14)]),
        [ZVTheme.CubesFalling] = new([cubes]),
        [ZVTheme.CubesFallingNiceBlue] = new([cubes, new("Cross", 5, Turns: false, Color.Rgb(0x3566ee))]),
        [ZVTheme.FloatingHeart] = new([], BoxModels.Heart),
        [ZVTheme.FloatingHeartWithCubes] = new([hearts], BoxModels.Heart),
        [ZVTheme.FloatingHeartBroken] = new([], BoxModels.BrokenHeart),
        [ZVTheme.FloatingHeartBrokenWithCubes] = new([brokenHearts], BoxModels.BrokenHeart),
        [ZVTheme.ZenGarden] = new([], BoxModels.ZenGarden, Speed: 10, Tilt: 35),
    };

    /// <summary>The second looks of themes are those of their neighbours.</summary>
    private static readonly Dictionary<ZVTheme, ZVTheme> secondLooks = new()
    {
        [ZVTheme.CrossesStraight] = ZVTheme.CrossesFalling,
        [ZVTheme.CubesFalling] = ZVTheme.CubesFallingNiceBlue,
        [ZVTheme.FloatingHeart] = ZVTheme.FloatingHeartWithCubes,
        [ZVTheme.FloatingHeartBroken] = ZVTheme.FloatingHeartBrokenWithCubes,
    };

    /// <summary>Things that take one of two colours, and these.</summary>
    private readonly List<ParticleSystem> tinted = [];
    /// <summary>
    /// An index here means the same flight as in tinted, so the order of the tinted flights in the
    /// scene decides which colour SetColor changes. Tint reads these values at its next call.
    /// </summary>
    private readonly Color[] tints = [rose, azure];
    /// <summary>
    /// One slot for each colour, so a new fade replaces only the one that runs on the same colour.
    /// </summary>
    private readonly Tween?[] tintTweens = new Tween?[2];
    /// <summary>
    /// Null unless the scene has slices. SetRepeat, SetSymmetry, SetOffset and SetRoll rely on it
    /// being there.
    /// </summary>
    private Filter? mirror;
    private Tween? speedTween;
    private Tween? offsetTween;
    private Tween? rollTween;
    private float speed = FlightSpeed;
    private ZVRoom room = null!;
    private Scene scene = null!;
    private Camera eye = null!;
    private Transform? model;
    private scrVolumeTracker? loudness;
    private float angle;

    /// <summary>None for a theme without such a scene.</summary>
    public static Backdrop? Make(ZVTheme theme, int variant, ZVRoom room)
    {
        // Only variant 1 is a second look. A theme without an entry keeps its own scene:
        // FloatingHeart gains its cubes, ZenGarden stays as it is.
        if (variant == 1)
            theme = secondLooks.GetValueOrDefault(theme, theme);
        return !scenes.TryGetValue(theme, out var scene)
            ? null
            : GameObject.Assemble(() =>
            {
                var made = new GameObject("Backdrop " + theme, room.transform)
                {
                    transform = { localPosition = new Vector3(0, Below, 0) },
                }.AddComponent<Backdrop>();
                // Build reads both fields, and OnEnable reads scene, so they have to be set first.
                made.room = room;
                made.scene = scene;
                made.Build();
                return made;
            });
    }

    // What levels change in a kaleidoscope

    public void SetColor(int which, Color color, float seconds, Ease ease) =>
        Tween.Replace(
            ref tintTweens[which],
            Tween.To(() => tints[which], v => tints[which] = v, color, seconds, new() { ease = ease, target = this })
        );

    public void SetSpeed(float to, float seconds, Ease ease) =>
        Tween.Replace(
            ref speedTween,
            Tween.To(
                () => speed,
                v =>
                {
                    // startVelocity covers pictures still to come, and the loop covers those
                    // already flying; ref writes into the particles themselves. Lifetimes don't
                    // change, so speed also decides how near pictures get: at 65 a new one covers
                    // 365 units and vanishes at depth 535.
                    speed = v;
                    foreach (var things in tinted)
                    {
                        things.startVelocity = new Vector3(0, 0, -v);
                        foreach (ref var thing in things.particles)
                            thing.velocity = things.startVelocity;
                    }
                },
                to,
                seconds,
                new() { ease = ease, target = this }
            )
        );

    public void SetEmissionRate(float rate)
    {
        foreach (var things in tinted)
            things.rate = Math.Clamp(rate, 0, MostASecond);
    }

    /// <summary>
    /// The divisor is the angle of one slice in radians: 8 gives 0.785, or 45 degrees. Zero and
    /// negative numbers count as 1, a full turn, which avoids a division by zero.
    /// </summary>
    public void SetRepeat(int repeat) => mirror!["_Divisor"] = MathF.Tau / Math.Max(repeat, 1);

    public void SetSymmetry(bool on) => mirror!["_Symmetry"] = on ? 1 : 0;

    public void SetOffset(float degrees, float seconds, Ease ease) => Turn(ref offsetTween, "_Offset", degrees, seconds, ease);

    public void SetRoll(float degrees, float seconds, Ease ease) => Turn(ref rollTween, "_Roll", degrees, seconds, ease);

    /// <summary>Both show the same from now on.</summary>
    public void SyncSeed(Backdrop other)
    {
        // Equal seeds match only from an equal start, so both sides restart and run ahead by one
        // lifetime, which fills the scene at once. The other backdrop needs at least as many
        // tinted flights as this one.
        for (var i = 0; i < tinted.Count; i++)
            foreach (var things in (ParticleSystem[])[tinted[i], other.tinted[i]])
            {
                things.seed = other.tinted[i].seed;
                things.Restart();
                things.Simulate((Far - Near) / FlightSpeed);
            }
    }

    /// <summary>
    /// Takes degrees but stores radians: 90 becomes 1.571. The caller passes its own tween slot, so
    /// offset and roll can run side by side while a new turn of either replaces its last one.
    /// </summary>
    private void Turn(ref Tween? running, string value, float degrees, float seconds, Ease ease) =>
        Tween.Replace(
            ref running,
            Tween.To(() => mirror![value], v => mirror![value] = v, degrees * MathF.PI / 180, seconds, new() { ease = ease, target = this })
        );

    private void Build()
    {
        eye = new GameObject("Eye", transform).AddComponent<Camera>();
        eye.perspective = true;
        // The margin of 100 keeps pictures that have just started at Far inside the view.
        eye.farPlane = Far + 100;
        eye.layerMask = room.camera.layerMask;
        if (scene.Slices > 0)
        {
            mirror = new Filter("Mirror");
            mirror["_Divisor"] = MathF.Tau / scene.Slices;
            mirror["_Symmetry"] = 1;
            eye.AddEffect(mirror);
        }
        foreach (var flight in scene.Flights)
            LetFly(flight);
        if (scene.Model is not null)
            ShowModel(scene.Model());
        // Sets the eye up now, since OnFrameEnd does it only at the end of a frame.
        LookOut();
    }

    private void LetFly(Flight flight)
    {
        var things = new GameObject(flight.Sheet, transform)
        {
            transform = { localPosition = new Vector3(0, 0, Far) },
        }.AddComponent<ParticleSystem>();
        things.sprites = [.. Resources.LoadSheet(PlaceLook.Folder + flight.Sheet).frames];
        things.shape = EmitShape.Box;
        // The box has no depth, so all pictures start exactly at Far and, with equal lifetimes,
        // end at the same distance.
        things.shapeSize = new Vector3(1800, 1000, 0);
        things.rate = flight.Rate;
        things.startVelocity = new Vector3(0, 0, -FlightSpeed);
        things.startSize = (2, 4);
        var seconds = (Far - Near) / FlightSpeed;
        things.lifetime = (seconds, seconds);
        if (flight.Turns)
        {
            things.startAngle = (0, 360);
            things.spin = (-60, 60);
        }
        // The count keeps two flights of one sheet apart: the Diamonds get 0 + 8 and 1 + 8. With
        // equal seeds and rates they would fly in the same places.
        things.seed = (uint)(tinted.Count + flight.Sheet.Length);
        if (flight.Tint is { } tint)
        {
            // Outside a kaleidoscope the tint is fixed, as for the blue crosses; only flights in
            // tinted are recoloured later.
            things.startColor = things.endColor = tint;
            if (scene.Slices > 0)
                tinted.Add(things);
        }
        things.Play();
        // Running one whole lifetime ahead fills the depth from Far to Near, so the scene doesn't
        // begin empty.
        things.Simulate(seconds);
    }

    private void ShowModel(Mesh mesh)
    {
        var boxes = new GameObject("Model", transform).AddComponent<MeshRenderer>();
        boxes.mesh = mesh;
        // With depth test and write, nearer boxes hide farther ones in whatever order they are
        // drawn.
        boxes.material = new Material("Lit") { depthTest = true, depthWrite = true };
        model = boxes.transform;
        model.localPosition = new Vector3(0, 0, ModelDistance);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // The colours of a kaleidoscope pulse with the music.
        if (scene.Slices > 0)
            loudness = scrVolumeTracker.Add(Tint, QuietMusic, LoudMusic);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Ends what OnEnable began, so that turning the backdrop off and on doesn't pile up
        // trackers. Scenes without slices have none to delete.
        if (loudness.Exists())
            loudness!.Delete();
        loudness = null;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (model is null)
            return;
        angle += Time.deltaTime * scene.Speed;
        // The right-hand rotation applies first: the model spins about its upright axis and is
        // then leaned. The other way round, the lean would travel around with the spin.
        model.localRotation =
            Quaternion.CreateFromAxisAngle(Vector3.UnitX, -scene.Tilt * MathF.PI / 180)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        LookOut();
    }

    /// <summary>It draws first into what the room's camera draws into.</summary>
    private void LookOut()
    {
        eye.target = room.camera.target;
        eye.depth = room.camera.depth - 1;
        eye.enabled = room.camera.enabled;
        eye.backgroundColor = room.camera.backgroundColor;
    }

    private void Tint(float volume)
    {
        // Each channel is capped by itself, so loud music shifts the hue too: at volume 0.3 the
        // strength is 3, and rose (1, 0, 0.4) becomes (1, 0, 1).
        var strength = ColorsForLoudness * volume;
        for (var i = 0; i < tinted.Count; i++)
            tinted[i].startColor = tinted[i].endColor = new Color(
                MathF.Min(1, tints[i].r * strength),
                MathF.Min(1, tints[i].g * strength),
                MathF.Min(1, tints[i].b * strength)
            );
    }
}
