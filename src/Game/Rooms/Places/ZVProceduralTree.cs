using System.Numerics;
using System.Runtime.InteropServices;

namespace Zomvara;

/// <summary>
/// A tree that grows for as long as it is shown, while a camera circles its crown. Levels change how it grows; older branches keep the looks
/// that they grew with.
/// </summary>
public sealed class ZVProceduralTree : ZVBase
{
    /// <summary>So many branches are there at most. The oldest ones disappear.</summary>
    private const int PoolSize = 500;
    private const int PictureOrder = -50;
    private const float TipSize = 13;

    /// <summary>
    /// The tree stands so far below the rooms that their cameras can't see it, and that its own camera can't see the light of the lower
    /// player's presses, which reaches down to -10000.
    /// </summary>
    private const float Below = -16000;
    private const float FarPlane = 5000;
    private const float FirstLook = 80;

    /// <summary>From nearer, leaves would be larger than they were drawn.</summary>
    private const float Nearest = 190;
    private const float TrunkLength = 400;

    /// <summary>How many of the newest branches sprout, and how many new ones each of them gets.</summary>
    public int branchesPerIteration = 10;
    public int branchesPerDivision = 2;

    /// <summary>At 0 the tree and its camera stand still.</summary>
    public float iterationsPerSecond = 1.5f;
    public float thickness = 2.5f;

    /// <summary>How long branches get, and by how much their lengths differ.</summary>
    public float targetLength = 24;
    public float maxDeviation = 8;

    /// <summary>Degrees between a new branch and the vertical.</summary>
    public float angle = 45;

    /// <summary>The camera's height in degrees, its distance, and how fast it turns and follows.</summary>
    public float camAngle = 20;
    public float camDistance = 300;
    public float camDegreesPerSecond = 24;
    public float camSpeed = 2;

    /// <summary>How far above the middle of the picture the newest branches grow, as a share of the camera's distance.</summary>
    public float raised;

    // Rings of another colour and thickness that move along the branches
    public float pulseIntensity;
    public float pulseRate = 0.25f;
    public float pulseWavelength = 60;
    public float pulsePhase;
    public Color restColor = Color.Rgb(0x7d4038);
    public Color pulseColor = Color.Rgb(0xc4604a);

    /// <summary>The tree isn't drawn while this room isn't.</summary>
    public ZVRoom? room
    {
        get;
        set
        {
            field = value;
            // Rooms lie so close together that the camera would see the next room's tree as a speck in the sky.
            treeContainer.parent!.x = FarPlane * (value?.index ?? 0);
        }
    }
    public Transform treeContainer = null!;
    public Camera camera = null!;
    public MeshRenderer renderTextureQuad = null!;
    public RenderTexture? renderTexture;

    private readonly Queue<TreeGeneration> generations = [];
    private readonly Dictionary<string, Tween?> edits = [];
    private readonly Mesh tips = new();
    private SpriteSheet tipPictures = null!;
    private Random RNG = new(0);
    private TreeGeneration newest = null!;
    private float time;
    private float turned;
    private Vector3 watched = new(0, FirstLook, 0);

    /// <summary>Trees with the same seed grow alike.</summary>
    public void InitRNG(int seed) => RNG = new Random(seed);

    public void InitRenderTexture()
    {
        if (renderTexture is not null)
            return;
        renderTexture = scrVfxControl.CreateRenderTexture(1, "Tree", 16);
        camera.target = renderTexture;
        renderTextureQuad.texture = renderTexture;
    }

    /// <summary>Changes a setting over time. An unknown name changes nothing.</summary>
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

    /// <summary>Leaves only the ground behind the tree, for a level that brings a tree of its own.</summary>
    public void HideTree() => enabled = camera.enabled = renderTextureQuad.enabled = false;

    /// <summary>Some of the newest branches sprout. The others stop growing.</summary>
    public void Spread(int amount)
    {
        var grown = new TreeGeneration(treeContainer);
        foreach (var parent in newest.Branches.OrderBy(_ => RNG.Next()).Take(amount))
            for (var i = 0; i < branchesPerDivision && grown.Branches.Count < PoolSize; i++)
            {
                // Twice round, as the fraction of a turn doesn't matter
                var (sinTurn, cosTurn) = MathF.SinCos(RNG.NextSingle() * 4 * MathF.PI);
                var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
                grown.Branches.Add(
                    new TreeBranch
                    {
                        From = parent.Tip,
                        Way = new Vector3(sin * sinTurn, cos, sin * cosTurn),
                        Thickness = thickness,
                        Deviation = (maxDeviation - parent.Deviation) * RNG.NextSingle(),
                    }
                );
            }
        Add(grown);
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVProceduralTree>(),
            static root =>
            {
                var place = new PlaceBuilder(root, 0);
                place.Layer("ProceduralTree_Background");
                root.AddComponent<ZVProceduralTree>(tree => tree.Build(place));
            }
        );

    protected override void OnFrame()
    {
        base.OnFrame();
        if (iterationsPerSecond <= 0)
            return;
        var period = 1 / iterationsPerSecond;
        time += Time.deltaTime;
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref var branch in CollectionsMarshal.AsSpan(newest.Branches))
        {
            branch.Length += Time.deltaTime * (targetLength + branch.Deviation - maxDeviation / 2) / period;
            low = Vector3.Min(low, branch.Tip);
            high = Vector3.Max(high, branch.Tip);
        }
        newest.Shape();
        newest.Wear(this);
        if (newest.Branches.Count > 0)
            Follow(low, high);
        if (time < period)
            return;
        time %= period;
        Spread(branchesPerIteration);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        camera.enabled = room is not { camera.enabled: false };
        if (!camera.enabled)
            return;
        treeContainer.localPosition = Vector3.UnitY * (raised * camera.transform.localPosition.Length()) - watched;
        foreach (var generation in generations)
            generation.KeepPulse(treeContainer.position.Y);
        PlaceTips();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        renderTexture?.Release();
    }

    private void Replace(string setting, Tween edit) =>
        Tween.Replace(ref CollectionsMarshal.GetValueRefOrAddDefault(edits, setting, out _), edit);

    private void Build(PlaceBuilder place)
    {
        var grove = new GameObject("Grove", transform) { transform = { localPosition = new Vector3(0, Below, 0) } };
        treeContainer = new GameObject("Tree", grove.transform).transform;
        camera = new GameObject("Camera", grove.transform).AddComponent<Camera>();
        camera.perspective = true;
        camera.farPlane = FarPlane;
        camera.layerMask = ZVRoom.shownLayers;
        camera.depth = -10;
        camera.backgroundColor = Color.clear;
        tipPictures = Resources.LoadSheet(PlaceBuilder.Folder + "ProceduralTree_BranchTip");
        new GameObject("Tips", treeContainer).AddComponent<MeshRenderer>(m =>
        {
            m.mesh = tips;
            m.texture = tipPictures.texture;
            m.material = new Material("Leaf") { depthTest = true, depthWrite = true };
        });
        renderTextureQuad = new GameObject("Picture", place.picture)
        {
            transform =
            {
                localPosition = new Vector3(scrVfxControl.ZVWidth / 2, -scrVfxControl.ZVHeight / 2, 0),
                localScale = new Vector3(scrVfxControl.ZVWidth, scrVfxControl.ZVHeight, 1),
            },
        }.AddComponent<MeshRenderer>(static m =>
        {
            m.mesh = Mesh.square;
            m.sortingLayer = SortingLayer.Background;
            m.sortingOrder = PictureOrder;
        });
        var trunk = new TreeGeneration(treeContainer);
        trunk.Branches.Add(
            new TreeBranch
            {
                From = -Vector3.UnitY * TrunkLength,
                Way = Vector3.UnitY,
                Length = TrunkLength,
                Thickness = thickness,
            }
        );
        trunk.Shape();
        trunk.Wear(this);
        Add(trunk);
        var sprout = new TreeGeneration(treeContainer);
        sprout.Branches.Add(new TreeBranch { Way = Vector3.UnitY, Thickness = thickness });
        Add(sprout);
    }

    private void Add(TreeGeneration next)
    {
        generations.Enqueue(newest = next);
        while (generations.Sum(static g => g.Branches.Count) > PoolSize)
            generations.Dequeue().Remove();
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
        var away = camera.transform.localPosition.Length();
        away = away == 0 ? Nearest : away + (MathF.Max(Nearest, camDistance) - away) * share;
        // The tree moves past the camera: if it grew for an hour, it would reach the rooms.
        camera.transform.localRotation = look;
        camera.transform.localPosition = Vector3.Transform(new Vector3(0, 0, -away), look);
    }

    /// <summary>Every branch ends in a bud, a leaf, a blossom or a fruit that faces the camera.</summary>
    private void PlaceTips()
    {
        if (tips.vertices.Length == 0)
        {
            tips.vertices = new Vector3[PoolSize * 4];
            tips.uv = new Vector2[PoolSize * 4];
            tips.triangles = [.. Enumerable.Range(0, PoolSize).SelectMany(static i => Mesh.square.triangles.Select(t => i * 4 + t))];
        }
        var right = Vector3.Transform(Vector3.UnitX, camera.transform.localRotation) * TipSize / 2;
        var up = Vector3.Transform(Vector3.UnitY, camera.transform.localRotation) * TipSize / 2;
        var next = 0;
        foreach (var generation in generations)
            for (var i = 0; i < generation.Branches.Count; i++)
            {
                // Branches that still grow have buds.
                var picture = tipPictures.frames[generation == newest ? 0 : 1 + i % (tipPictures.frames.Count - 1)];
                AddTip(next++, generation.Branches[i].Tip, right, up, picture);
            }
        Array.Clear(tips.vertices, next * 4, tips.vertices.Length - next * 4);
        tips.Apply();
    }

    private void AddTip(int tip, Vector3 at, Vector3 right, Vector3 up, Sprite picture)
    {
        var size = new Vector2(picture.texture.width, picture.texture.height);
        var corner = new Vector2(picture.x, size.Y - picture.y - picture.height) / size;
        var part = new Vector2(picture.width, picture.height) / size;
        for (var i = 0; i < 4; i++)
        {
            var (x, y) = (i % 2, i / 2);
            tips.vertices[tip * 4 + i] = at + right * (2 * x - 1) + up * (2 * y - 1);
            tips.uv[tip * 4 + i] = corner + part * new Vector2(x, y);
        }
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
