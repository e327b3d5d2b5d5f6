using System.Numerics;

namespace Zomvara;

/// <summary>Bubbles that rise over the picture, but only inside some shapes, or only outside of them.</summary>
public sealed class BubbleMask : ZVBase
{
    /// <summary>How far the bubbles reach beyond the right and the upper edge of the picture, in bubbles.</summary>
    private const int ExtraColumns = 6;
    private const int ExtraRows = 2;
    private const int Order = 90;
    private const float SecondsAhead = 5;

    /// <summary>New bubbles a second for each place that could hold one. So many are there that nothing shows between them.</summary>
    private const float RatePerPlace = 6;
    private const string TemplateName = "Levels/ZVAthleteWard/Injury/BubbleMask";

    /// <summary>Bubbles side by side over the picture's width.</summary>
    public int resolution = 10;

    /// <summary>Bubbles appear outside of the shapes.</summary>
    public bool invert;
    public List<MaskShape> shapes = [];
    public List<ParticleSystem> bubbles = [];
    public int gridSize;

    private bool _playing;

    /// <summary>False freezes all bubbles.</summary>
    public bool playing
    {
        get => _playing;
        set
        {
            _playing = value;
            foreach (var system in bubbles)
            {
                if (value)
                    system.Play();
                else
                    system.Pause();
            }
        }
    }

    internal static void Register() => Templates.Register(TemplateName, static o => o.AddComponent<BubbleMask>());

    protected override void OnCreate()
    {
        base.OnCreate();
        Time.timeScale = 1;
        gridSize = scrVfxControl.CanvasWidth / Math.Clamp(resolution, 1, scrVfxControl.CanvasWidth);
        bubbles.Add(MakeBubbles(resolution + ExtraColumns, scrVfxControl.CanvasHeight / gridSize + ExtraRows));
        playing = true;
    }

    private ParticleSystem MakeBubbles(int columns, int rows)
    {
        var area = new Vector3(columns * gridSize, rows * gridSize, 0);
        var system = new GameObject("Bubbles", transform)
        {
            layer = gameObject.layer,
            transform = { localPosition = area / 2 },
        }.AddComponent<ParticleSystem>();
        system.sprites =
        [
            Resources.LoadSprite("Places/Bubbles1", "0"),
            Resources.LoadSprite("Places/Bubbles2", "0"),
            Resources.LoadSprite("Places/Bubbles3", "0"),
        ];
        system.shape = EmitShape.Box;
        system.shapeSize = area;
        system.rate = columns * rows * RatePerPlace;
        system.capacity = (int)(system.rate * 2);
        system.lifetime = (0.8f, 1.6f);
        system.startVelocity = new Vector3(0, 12, 0);
        system.startSize = (1, 1);
        system.sortingLayer = SortingLayer.Foreground;
        system.sortingOrder = Order;
        system.mayBegin = MayBegin;
        system.Simulate(SecondsAhead);
        return system;
    }

    /// <summary>Runs for each new bubble, so it allocates nothing.</summary>
    private bool MayBegin(Vector3 point)
    {
        foreach (var shape in shapes)
            if (shape.Exists() && shape.Contains(point))
                return !invert;
        return invert;
    }
}
