using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara;

/// <summary>A tree that grows for as long as it is shown, while an eye circles its crown. Levels change how it grows.</summary>
public sealed class ZVProceduralTree : ZVBase
{
    private const int PoolSize = 500;
    private const int Corners = 4;
    private const int Order = -50;

    // Rooms stand beside each other; nobody looks this far down.
    private const float Below = -8000;
    private const float FirstLook = 80;

    /// <summary>Newest branches that sprout, and what each of them sprouts.</summary>
    /// <summary>Newest branches that sprout, and what each of them sprouts.</summary>
    public int branchesPerIteration = 10;

    /// <summary>Newest branches that sprout, and what each of them sprouts.</summary>
    public int branchesPerDivision = 2;
    public float iterationsPerSecond = 1.5f;
    public float thickness = 2.5f;

    /// <summary>How long branches get, and how far that differs.</summary>
    /// <summary>How long branches get, and how far that differs.</summary>
    public float targetLength = 24;

    /// <summary>How long branches get, and how far that differs.</summary>
    public float maxDeviation = 8;

    /// <summary>Degrees from upright, of new branches and of the eye's height.</summary>
    /// <summary>Degrees from upright, of new branches and of the eye's height.</summary>
    public float angle = 45;

    /// <summary>Degrees from upright, of new branches and of the eye's height.</summary>
    public float camAngle = 20;
    public float camDistance = 300;
    public float camDegreesPerSecond = 24;
    public float camSpeed = 2;

    // Rings of colour and thickness that run along the branches

    // Rings of colour and thickness that run along the branches
    public float pulseIntensity;

    // Rings of colour and thickness that run along the branches
    public float pulseRate = 0.25f;

    // Rings of colour and thickness that run along the branches
    public float pulseWavelength = 60;

    // Rings of colour and thickness that run along the branches
    public float pulsePhase;
    public Color restColor = Color.Rgb(0x8a4b2a);
    public Color pulseColor = Color.Rgb(0xe07f17);

    private struct Branch
    {
        public Vector3 From;
        public Vector3 Way;
        public float Thickness;
        public float Length;
        public float Deviation;

        public readonly Vector3 Tip => From + Way * Length;
    }

    private readonly Branch[] branches = new Branch[PoolSize];
    private readonly Mesh mesh = new()
    {
        vertices = new Vector3[PoolSize * Corners * 2],
        normals = new Vector3[PoolSize * Corners * 2],
        triangles = Sides(),
    };
    private readonly Material bark = new("Branch") { depthTest = true, depthWrite = true };
    private readonly Dictionary<string, Tween?> edits = [];
    private Random RNG = null!;
    private ZVRoom room = null!;
    private Camera eye = null!;
    private RenderTexture picture = null!;
    private List<int> newest = [0];
    private int next = 1;
    private float time;
    private float turned;
    private Vector3 watched = new(0, FirstLook, 0);

    public static ZVProceduralTree Make(ZVRoom room, Transform place) =>
        GameObject.Assemble(() =>
        {
            var tree = new GameObject("Tree", place).AddComponent<ZVProceduralTree>();
            tree.room = room;
            tree.RNG = new Random(room.index);
            tree.Build();
            return tree;
        });

    /// <summary>Changes a setting over time; a name that is none changes nothing.</summary>
    public void Edit(string property, float to, float seconds, Ease ease)
    {
        if (Setting(property) is var (get, set))
            Replace(property, Tween.To(get, set, to, seconds, new() { ease = ease, target = this }));
    }

    public void EditColor(bool pulse, Color to, float seconds, Ease ease)
    {
        var options = new TweenOptions { ease = ease, target = this };
        if (pulse)
            Replace(nameof(pulseColor), Tween.To(() => pulseColor, v => pulseColor = v, to, seconds, options));
        else
            Replace(nameof(restColor), Tween.To(() => restColor, v => restColor = v, to, seconds, options));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (iterationsPerSecond <= 0)
            return;
        var period = 1 / iterationsPerSecond;
        time += Time.deltaTime;
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var i in newest)
        {
            branches[i].Length += Time.deltaTime * (targetLength + branches[i].Deviation - maxDeviation / 2) / period;
            low = Vector3.Min(low, branches[i].Tip);
            high = Vector3.Max(high, branches[i].Tip);
        }
        if (newest.Count > 0)
            Follow(low, high);
        if (time < period)
            return;
        time %= period;
        Spread(branchesPerIteration);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        eye.enabled = room.camera.enabled;
        for (var i = 0; i < PoolSize; i++)
            Shape(i);
        mesh.Apply();
        foreach (
            var (name, value) in (ReadOnlySpan<(string, float)>)
                [
                    ("_ExtrusionIntensity", pulseIntensity),
                    ("_PulseRate", pulseRate),
                    ("_PulseWavelength", pulseWavelength),
                    ("_PulsePhaseShift", pulsePhase + watched.Y / MathF.Max(1, pulseWavelength)),
                ]
        )
            bark.SetFloat(name, value);
        bark.SetColor("_RestColor", restColor);
        bark.SetColor("_PulseColor", pulseColor);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        picture.Release();
    }

    private void Replace(string setting, Tween edit) =>
        Tween.Replace(ref CollectionsMarshal.GetValueRefOrAddDefault(edits, setting, out _), edit);

    private void Build()
    {
        branches[0] = new Branch { Way = Vector3.UnitY, Thickness = thickness };
        picture = scrVfxControl.CreateRenderTexture(1, "Tree", 16);
        var grove = new GameObject("Grove", transform) { transform = { localPosition = new Vector3(0, Below, 0) } };
        var wood = new GameObject("Branches", grove.transform).AddComponent<MeshRenderer>();
        wood.mesh = mesh;
        wood.material = bark;
        eye = new GameObject("Eye", grove.transform).AddComponent<Camera>();
        eye.perspective = true;
        eye.farPlane = 5000;
        eye.layerMask = room.camera.layerMask;
        eye.target = picture;
        eye.depth = room.camera.depth - 1;
        eye.backgroundColor = Color.clear;
        var shown = new GameObject("Picture", transform)
        {
            transform =
            {
                localPosition = new Vector3(scrVfxControl.ZVWidth / 2, -scrVfxControl.ZVHeight / 2, 0),
                localScale = new Vector3(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight, 1),
            },
        }.AddComponent<MeshRenderer>();
        shown.mesh = Mesh.square;
        shown.texture = picture;
        shown.sortingLayer = SortingLayer.Background;
        shown.sortingOrder = Order;
    }

    /// <summary>Some of the newest branches sprout; the others stop growing.</summary>
    private void Spread(int amount)
    {
        var grown = new List<int>();
        foreach (var parent in newest.OrderBy(_ => RNG.Next()).Take(amount).ToArray())
        {
            var (from, deviation) = (branches[parent].Tip, branches[parent].Deviation);
            for (var i = 0; i < branchesPerDivision && grown.Count < PoolSize / 2; i++)
            {
                var (sinTurn, cosTurn) = MathF.SinCos(RNG.NextSingle() * 4 * MathF.PI);
                var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
                branches[next] = new Branch
                {
                    From = from,
                    Way = new Vector3(sin * sinTurn, cos, sin * cosTurn),
                    Thickness = thickness,
                    Deviation = (maxDeviation - deviation) * RNG.NextSingle(),
                };
                grown.Add(next);
                // The oldest ones make room.
                next = (next + 1) % PoolSize;
            }
        }
        newest = grown;
    }

    private void Follow(Vector3 low, Vector3 high)
    {
        var size = high - low;
        camDistance = MathF.Max(size.X, MathF.Max(size.Y, size.Z));
        var share = 1 - MathF.Pow(2, -Time.deltaTime * camSpeed);
        watched = Vector3.Lerp(watched, (low + high) / 2, share);
        turned += camDegreesPerSecond * Time.deltaTime;
        var look =
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, turned * MathF.PI / 180)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, camAngle * MathF.PI / 180);
        var away = eye.transform.localPosition.Length();
        away = away == 0 ? FirstLook : away + (MathF.Max(FirstLook, camDistance) - away) * share;
        // The branches move past the eye: a tree that grows for an hour would reach the rooms.
        eye.transform.localRotation = look;
        eye.transform.localPosition = Vector3.Transform(new Vector3(0, 0, -away), look);
    }

    private void Shape(int i)
    {
        ref readonly var branch = ref branches[i];
        var side =
            branch.Way == default
                ? default
                : Vector3.Normalize(Vector3.Cross(branch.Way, MathF.Abs(branch.Way.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ));
        var other = Vector3.Cross(branch.Way, side);
        for (var c = 0; c < Corners; c++)
        {
            var outwards = c switch
            {
                0 => side,
                1 => other,
                2 => -side,
                _ => -other,
            };
            var first = (i * Corners + c) * 2;
            mesh.normals[first] = mesh.normals[first + 1] = outwards;
            mesh.vertices[first] = branch.From - watched + outwards * branch.Thickness;
            mesh.vertices[first + 1] = branch.Tip - watched + outwards * branch.Thickness;
        }
    }

    private static int[] Sides()
    {
        var triangles = new List<int>();
        for (var i = 0; i < PoolSize; i++)
        for (var c = 0; c < Corners; c++)
        {
            var (a, b) = ((i * Corners + c) * 2, (i * Corners + (c + 1) % Corners) * 2);
            triangles.AddRange([a, a + 1, b, a + 1, b + 1, b]);
        }
        return [.. triangles];
    }

    private (Func<float> Get, Action<float> Set)? Setting(string name) =>
        name switch
        {
            // Halves go to the even number.
            "branchesPerIteration" => (() => branchesPerIteration, v => branchesPerIteration = (int)MathF.Round(v)),
            "branchesPerDivision" => (() => branchesPerDivision, v => branchesPerDivision = (int)MathF.Round(v)),
            "iterationsPerSecond" => (() => iterationsPerSecond, v => iterationsPerSecond = v),
            "thickness" => (() => thickness, v => thickness = v),
            "targetLength" => (() => targetLength, v => targetLength = v),
            "maxDeviation" => (() => maxDeviation, v => maxDeviation = v),
            "angle" => (() => angle, v => angle = v),
            "camAngle" => (() => camAngle, v => camAngle = v),
            "camDistance" => (() => camDistance, v => camDistance = v),
            "camDegreesPerSecond" => (() => camDegreesPerSecond, v => camDegreesPerSecond = v),
            "camSpeed" => (() => camSpeed, v => camSpeed = v),
            "pulseIntensity" => (() => pulseIntensity, v => pulseIntensity = v),
            "pulseRate" => (() => pulseRate, v => pulseRate = v),
            "pulseWavelength" => (() => pulseWavelength, v => pulseWavelength = v),
            "pulsePhase" => (() => pulsePhase, v => pulsePhase = v),
            _ => null,
        };
}
