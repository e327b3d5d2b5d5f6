using System.Numerics;

namespace Zomvara;

/// <summary>Lets baseballs fall into the stadium.</summary>
public sealed class BaseballRainSpawner : ZVBase
{
    private const float MaxBallsPerSecond = 1000;

    public Template baseballPrefab = null!;

    /// <summary>Balls appear anywhere in this box of the perspective room.</summary>
    public Vector3 boundsMin = new(-170, 230, -30);
    public Vector3 boundsMax = new(170, 300, 250);

    /// <summary>There is at most one new ball in each frame.</summary>
    public float ballsPerSecond;
    public Transform baseballHolder = null!;

    /// <summary>The balls that are still there.</summary>
    public readonly List<GameObject> objList = [];
    private float timer;

    /// <summary>Removes all balls. New ones go on falling.</summary>
    public void Kill()
    {
        foreach (var ball in objList.ToArray())
            ball.Destroy();
        objList.Clear();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        ballsPerSecond = Math.Clamp(ballsPerSecond, 0, MaxBallsPerSecond);
        timer += Time.deltaTime;
        if (ballsPerSecond == 0 || timer < 1 / ballsPerSecond)
            return;
        timer = 0;
        Spawn();
    }

    private void Spawn()
    {
        var ball = baseballPrefab.Make(baseballHolder);
        ball.GetComponent<Perspective2DSprite>()!.position = new Vector3(
            RXRandom.Range(boundsMin.X, boundsMax.X),
            RXRandom.Range(boundsMin.Y, boundsMax.Y),
            RXRandom.Range(boundsMin.Z, boundsMax.Z)
        );
        ball.GetComponent<FallingBaseball>()!.onDestroy = () => objList.Remove(ball);
        objList.Add(ball);
    }
}
