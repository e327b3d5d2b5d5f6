using System.Numerics;

namespace Zomvara;

/// <summary>
/// A wall of bubbles that hangs over the picture, with foam at its lower edge and single bubbles that come loose. It sinks over the picture
/// while something changes behind it.
/// </summary>
public sealed class scrInjuryBubbles : ZVBase
{
    private const string TemplateName = "Levels/ZVAthleteWard/Injury/BubbleParticles";
    private const int Order = 95;
    private const float Foam = 24;
    private const float SecondsAhead = 3;

    public ParticleSystem[] allSystems = [];

    /// <summary>Bubbles without a gap between them, as high as the picture.</summary>
    public Transform bubbleWallTrans = null!;

    /// <summary>Single bubbles under the wall.</summary>
    public Transform bubbleTrans = null!;

    /// <summary>The foam that hides the wall's edge.</summary>
    public Transform barrierTrans = null!;

    public void ToggleSystems(bool on)
    {
        bubbleWallTrans.gameObject.SetActive(on);
        foreach (var system in allSystems)
        {
            if (!on)
            {
                system.Stop(clear: true);
                continue;
            }
            system.Play();
            system.Simulate(SecondsAhead);
        }
    }

    internal static void Register() =>
        Templates.Register(
            TemplateName,
            static root =>
                root.AddComponent<scrInjuryBubbles>(static bubbles =>
                {
                    var (width, height) = (scrVfxControl.ZVWidth, scrVfxControl.ZVHeight);
                    var wall = bubbles.Make("Wall", new Vector3(width, height, 0), 2600, (1, 1.5f));
                    var loose = bubbles.Make("Loose", new Vector3(width, Foam, 0), 30, (0.5f, 1));
                    var foam = bubbles.Make("Foam", new Vector3(width, Foam, 0), 500, (1, 1.75f));
                    wall.transform.localPosition = new Vector3(0, height / 2, 0);
                    loose.startVelocity = new Vector3(0, -24, 0);
                    bubbles.allSystems = [wall, loose, foam];
                    bubbles.bubbleWallTrans = wall.transform.parent!;
                    bubbles.bubbleTrans = loose.transform.parent!;
                    bubbles.barrierTrans = foam.transform.parent!;
                })
        );

    private ParticleSystem Make(string name, Vector3 area, float rate, (float, float) size)
    {
        var system = new GameObject("Bubbles", new GameObject(name, transform).transform).AddComponent<ParticleSystem>();
        system.sprites = [.. Enumerable.Range(1, 3).Select(static i => Resources.LoadSprite($"Places/Bubbles{i}", "0"))];
        system.shape = EmitShape.Box;
        system.shapeSize = area;
        system.rate = rate;
        system.capacity = (int)(rate * 2);
        system.lifetime = (0.8f, 1.6f);
        system.startVelocity = new Vector3(0, 8, 0);
        system.startSize = size;
        system.sortingLayer = SortingLayer.Foreground;
        system.sortingOrder = Order;
        system.playOnStart = false;
        return system;
    }
}
