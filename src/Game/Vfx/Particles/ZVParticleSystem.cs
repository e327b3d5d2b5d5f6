/*
 * Runs a pool of particles that cross a room's picture from one side to the other. Setup has to
 * come first, as it gives the system its camera, place, sprite and speed. After that, particles
 * come from direct calls to SpawnParticle or from the stream, which OnFrame feeds by elapsed time.
 * Each spawn takes a dead particle or has MakeParticle build one, sets its look and place anew,
 * and starts it with Begin. Direct and streamed spawns raise the same count, mParticlesSpawned,
 * which decides when the next streamed one is due.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Sends sprites across a room's picture, the larger ones faster. It lies below the camera of the room.</summary>
public sealed class ZVParticleSystem : ZVBase
{
    /// <summary>
    /// Keeps the divisor in OnFrame above zero when durationBetweenSpawns is 0 or less.
    /// </summary>
    private const float ShortestInterval = 0.001f;
    private const int OrdersForSize = 1000;
    private const float Distance = 100;

    public float durationBetweenSpawns = 0.5f;
    public bool isStreaming;

    /// <summary>How many are still to come; 0 is without end.</summary>
    public float streamSpawnCount;

    /// <summary>Counts for particles that don't end at the edge of the picture.</summary>
    public float particleLifetime = 5;
    public bool diesWhenPassingScreen = true;

    /// <summary>The speed of a particle of size 1, in units a second.</summary>
    public float baseSpeed;

    /// <summary>For the particles and the time between them.</summary>
    public float speedMultiplier = 1;

    /// <summary>Larger particles are faster, by this power of their size.</summary>
    public bool parallax = true;
    public float parallaxPower = 2.5f;
    public Range yPosition;
    public Range scale = new(1, 2);

    /// <summary>Degrees a second.</summary>
    public Range angularSpeed;
    public Range startAngle = new(0, 360);

    /// <summary>The name of a <see cref="ZVSortingLayer"/>.</summary>
    public string sortingLayer = nameof(ZVSortingLayer.BackgroundParticles);
    public int sortingOrder = 11;
    public bool startFromRight;
    public float alpha = 1;
    public bool randomColors;

    /// <summary>Larger particles lie before smaller ones; or behind them.</summary>
    public bool sortingOrderFollowsScale = true;
    public bool negativeSortingOrder;

    private readonly List<ZVParticle> mParticles = [];
    private string mSpriteName = "";
    private string? mAnimationSheetName;
    private string? mAnimationName;
    private int mParticlesSpawned;
    private float mTimeElapsed;

    public IReadOnlyList<ZVParticle> particles => mParticles;

    public ZVParticleSystem Setup(
        string spriteName,
        int room,
        string? animationSheet = null,
        string? animationName = null,
        float baseSpeed = 50
    )
    {
        mSpriteName = spriteName;
        mAnimationSheetName = animationSheet;
        mAnimationName = animationName;
        this.baseSpeed = baseSpeed;
        transform.SetParent(Vfx.GetCamera(room).transform);
        // The system sits at the left edge of the picture, so a particle's local x runs from 0 to
        // ZVWidth.
        transform.localPosition = new Vector3(-scrVfxControl.ZVWidth / 2, 0, Distance);
        // Replaces any earlier range, so a different one has to be set after Setup.
        yPosition = new(-scrVfxControl.ZVHeight / 2, scrVfxControl.ZVHeight / 2);
        return this;
    }

    /// <param name="durationBetweenSpawns">Seconds; -1 keeps the last ones.</param>
    /// <param name="count">0 is without end.</param>
    public void StartStream(float durationBetweenSpawns = -1, int count = 0)
    {
        if (durationBetweenSpawns != -1)
            this.durationBetweenSpawns = durationBetweenSpawns;
        streamSpawnCount = count;
        isStreaming = true;
    }

    public void StopStream()
    {
        // The count has to go as well, or OnFrame would turn the stream on again.
        streamSpawnCount = 0;
        isStreaming = false;
    }

    public void SpawnParticles(int numberOfParticles)
    {
        for (var i = 0; i < numberOfParticles; i++)
            SpawnParticle();
    }

    public void SpawnParticle()
    {
        var particle = mParticles.Find(static p => p.isDead) ?? MakeParticle();
        var sprite = particle.sprite;
        var size = scale.RandomValue();
        if (mSpriteName != "")
            sprite.sprite = Resources.LoadSprite("Places/" + mSpriteName);
        sprite.ScaleXY(size);
        // Read only after sprite and size are set, since half this width puts the particle just
        // outside the edge.
        var outside = sprite.width / 2;
        particle.transform.localPosition = new Vector3(
            startFromRight ? scrVfxControl.ZVWidth + outside : -outside,
            yPosition.RandomValue(),
            -size
        );
        particle.transform.angle = startAngle.RandomValue();
        // With base speed 50 and power 2.5, size 1 gives 50 and size 2 gives 50 * 5.66, about 283.
        var speed = baseSpeed * (parallax ? MathF.Pow(size, parallaxPower) : 1);
        // Enum.Parse throws on a name that SortingLayer doesn't have.
        sprite.sortingLayer = Enum.Parse<SortingLayer>(sortingLayer);
        sprite.sortingOrder = OrderFor(size);
        sprite.color = (randomColors ? Vfx.GetRandomColor() : Color.white).WithAlpha(alpha);
        if (mAnimationName is not null)
            particle.animator.Play(mAnimationName);
        particle.Begin(startFromRight ? -speed : speed, angularSpeed.RandomValue(), diesWhenPassingScreen ? null : particleLifetime);
        mParticlesSpawned++;
    }

    /// <summary>
    /// negativeSortingOrder wins over the other two settings. Size 1.5 gives -1500 with it and 1500
    /// without; the cast drops anything finer than a thousandth, so nearly equal sizes can share an
    /// order.
    /// </summary>
    private int OrderFor(float size)
    {
        var orderOfSize = (int)(size * OrdersForSize);
        if (negativeSortingOrder)
            return -orderOfSize;
        return sortingOrderFollowsScale ? orderOfSize : sortingOrder;
    }

    public void KillAllParticles()
    {
        // The particles stay in the list, and a running stream goes on.
        foreach (var particle in mParticles)
            particle.Kill();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // A count written straight into the field starts the stream too.
        isStreaming |= streamSpawnCount > 0;
        if (!isStreaming)
            return;
        mTimeElapsed += Time.deltaTime * speedMultiplier;
        // Time and count both run on over the system's whole life. At 0.5 s between spawns, the
        // first is due just after 0.5 s and the second just after 1 s. One frame spawns one at
        // most, so a backlog is worked off over the following frames.
        if (mTimeElapsed / MathF.Max(durationBetweenSpawns, ShortestInterval) <= mParticlesSpawned + 1)
            return;
        SpawnParticle();
        // A count of 3 goes to 2, 1 and 0 and stops after the third spawn. A count of 0 fails the
        // first test, so that stream runs until StopStream.
        if (streamSpawnCount > 0 && --streamSpawnCount <= 0)
            StopStream();
    }

    private ZVParticle MakeParticle()
    {
        var particle = GameObject.Assemble(() =>
        {
            var made = new GameObject("Particle", transform);
            made.AddComponent<SheetSprite>();
            var animator = made.AddComponent<SpriteAnimator>();
            // The sheet is set only when a particle is made, while sprite and clip are set at each
            // spawn.
            if (!string.IsNullOrEmpty(mAnimationSheetName))
                animator.sheet = Resources.LoadSheet(mAnimationSheetName);
            return made.AddComponent<ZVParticle>();
        });
        particle.mSystem = this;
        mParticles.Add(particle);
        return particle;
    }
}
