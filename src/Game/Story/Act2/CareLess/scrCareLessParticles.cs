/*
 * Makes and steers the particle systems of flying files: two swarms that cross the picture in
 * opposite directions, a rain and a spiral of three arms. Build creates them without starting
 * them, and Toggle then shows and plays one or stops and hides it. Several effects rest on running
 * a system ahead by hand: the spiral is simulated until it is full, and a swarm is replayed to its
 * old time after a sprite changes. OnFrame keeps the spiral's arms turning.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Files that fly about: two swarms from the edges of the picture, a rain, and a spiral.</summary>
public sealed class scrCareLessParticles : ZVBase
{
    public const string TemplateName = LevelBase.LevelAssetPath + "ZVHoodieBoyWard/CareLess/CareLessParticles";
    private const int Order = 5;
    private const int Seeds = 50;
    private const int Arms = 3;
    private const float TurnOfSpiral = 70;
    private const float SpiralSeconds = 20;

    public ParticleSystem upperSystem = null!;
    public ParticleSystem lowerSystem = null!;
    public ParticleSystem rainSystem = null!;
    public ParticleSystem[] spiralSystems = [];
    public Transform spiralTrans = null!;

    /// <summary>What takes the place of the files of the swarms.</summary>
    public Sprite[] musicSprites = [];

    private ParticleSystem[] swarms => [upperSystem, lowerSystem];

    internal static void Register() =>
        Templates.Register(TemplateName, static root => root.AddComponent<scrCareLessParticles>(p => p.Build()));

    public void ToggleSwarm(bool toggle)
    {
        foreach (var swarm in swarms)
            Toggle(swarm, toggle);
    }

    public void ToggleIconRain(bool toggle) => Toggle(rainSystem, toggle);

    /// <summary>The files that fall already leave twice as fast.</summary>
    public void DeactivateIconRain()
    {
        rainSystem.Stop();
        rainSystem.simulationSpeed = 2;
    }

    /// <summary>The spiral is full at once.</summary>
    public void ToggleIconSpiral(bool toggle)
    {
        // Each arm is run ahead for 20 seconds, more than two of its files' lifetimes of 8, so it
        // is as full as it will get. The small steps matter: the arm turns 7 degrees before each
        // one, which bends the trail, while one long step would send the files out in a single
        // direction.
        foreach (var arm in spiralSystems)
        {
            Toggle(arm, toggle);
            if (!toggle)
                continue;
            const float step = 0.1f;
            arm.Restart();
            for (var seconds = 0f; seconds < SpiralSeconds; seconds += step)
            {
                arm.arcStart += TurnOfSpiral * step;
                arm.Simulate(step);
            }
        }
    }

    public void ReplaceSwarmSprite(int index)
    {
        // An index outside the list, negative ones included, changes nothing.
        if (musicSprites.ElementAtOrDefault(index) is not { } music)
            return;
        foreach (var swarm in swarms)
        {
            if (index < swarm.sprites.Length)
                swarm.sprites[index] = music;
            // The time is read before Restart sets it back. Simulating that far again, with the
            // swarm's fixed seed, brings the files back to where they were, now with the new
            // sprite among them.
            var passed = swarm.time;
            swarm.Restart();
            swarm.Simulate(passed);
        }
    }

    /// <summary>The swarms fall out of the picture, faster and faster.</summary>
    public void DropSwarm(float finalSpeed, float duration)
    {
        foreach (var swarm in swarms)
            Drop(swarm, finalSpeed, duration);
    }

    /// <summary>
    /// Changes only whether the objects are active; it neither plays nor stops them.
    /// </summary>
    public void ToggleAllSystemsActive(bool toggleActive)
    {
        foreach (var system in (ReadOnlySpan<ParticleSystem>)[upperSystem, lowerSystem, rainSystem, .. spiralSystems])
            system.gameObject.SetActive(toggleActive);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // A full turn takes a little over 5 seconds; the remainder keeps the angle below 360.
        foreach (var arm in spiralSystems)
            arm.arcStart = (arm.arcStart + TurnOfSpiral * Time.deltaTime) % 360;
    }

    /// <summary>Shows a system and lets it emit, or hides it.</summary>
    internal static void Toggle(ParticleSystem system, bool on)
    {
        // The object is made active before it plays. Switching off hides the files in flight as
        // well.
        system.gameObject.SetActive(on);
        if (on)
            system.Play();
        else
            system.Stop();
    }

    /// <summary>
    /// Stops new files and steers those in flight by hand. Downward speed grows with the share of
    /// the time passed: with a finalSpeed of 200 it is 100 halfway. When the time is up, the swarm
    /// is hidden.
    /// </summary>
    private static void Drop(ParticleSystem swarm, float finalSpeed, float duration)
    {
        const float kick = 40;
        var isFirst = true;
        swarm.Stop();
        Tween.Run(
            duration,
            share =>
            {
                // The sideways kick is added on the first step only; repeated on each step, it
                // would make the files jitter instead of scatter.
                foreach (ref var file in swarm.particles)
                    file.velocity = new Vector3(
                        file.velocity.X + (isFirst ? RXRandom.Range(-kick, kick) : 0),
                        -finalSpeed * share,
                        file.velocity.Z
                    );
                isFirst = false;
            },
            new() { target = swarm, onComplete = () => swarm.gameObject.SetActive(false) }
        );
    }

    private void Build()
    {
        // Both swarms get this one seed, which is at least 1.
        var seed = (uint)RXRandom.Range(0, Seeds) + 1;
        Sprite[] files = [.. Resources.LoadSheet(PlaceBuilder.Folder + "CareLess_Icon").frames];
        // Takes the sheet's third and fourth frames in turn (0 gives 2, 1 gives 3, 2 gives 2), so
        // the sheet needs four frames or more.
        musicSprites = [.. files.Select((_, i) => files[2 + i % 2])];
        upperSystem = Swarm("Upper", 1);
        lowerSystem = Swarm("Lower", -1);
        rainSystem = Make("Rain", transform);
        rainSystem.shape = EmitShape.Line;
        // Files start along a line as wide as the picture and fall 224 in their 3.2 seconds.
        rainSystem.shapeSize = new Vector3(scrVfxControl.ZVWidth, 0, 0);
        rainSystem.startVelocity = new Vector3(0, -70, 0);
        rainSystem.lifetime = (3.2f, 3.2f);
        rainSystem.rate = 14;
        spiralTrans = new GameObject("Spiral", transform).transform;
        spiralSystems = new ParticleSystem[Arms];
        for (var i = 0; i < Arms; i++)
        {
            // The arms start at 0, 120 and 240 degrees. An arc of 1 degree keeps each a thin
            // stream, so that turning it draws a spiral.
            var arm = spiralSystems[i] = Make("Arm" + i, spiralTrans);
            arm.arcStart = i * 360f / Arms;
            arm.arc = 1;
            arm.startSpeed = (28, 28);
            arm.lifetime = (8, 8);
            arm.rate = 4;
        }

        ParticleSystem Swarm(string name, int way)
        {
            var swarm = Make(name, transform);
            swarm.seed = seed;
            swarm.shape = EmitShape.Box;
            swarm.shapeSize = new Vector3(0, 50, 0);
            // The sign of way sets the direction: 1 flies right, -1 left.
            swarm.startVelocity = new Vector3(way * 46, 0, 0);
            swarm.lifetime = (8.2f, 8.2f);
            // Its time must not begin anew: when files are replaced, it tells how far the others have flown.
            swarm.duration = float.PositiveInfinity;
            swarm.rate = 5;
            return swarm;
        }

        ParticleSystem Make(string name, Transform parent)
        {
            var system = new GameObject(name, parent).AddComponent<ParticleSystem>();
            // Each system has its own copy of the sprites, so replacing one in a swarm leaves rain
            // and spiral alone.
            system.sprites = [.. files];
            system.sortingLayer = SortingLayer.Background;
            system.sortingOrder = Order;
            system.playOnStart = false;
            return system;
        }
    }
}
