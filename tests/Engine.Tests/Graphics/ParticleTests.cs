using Xunit;

namespace Zomvara.Engine.Tests;

public class ParticleTests
{
    private static ParticleSystem Sparks(uint seed)
    {
        var sparks = new GameObject("Sparks").AddComponent<ParticleSystem>();
        (sparks.seed, sparks.rate, sparks.lifetime, sparks.startSpeed, sparks.playOnStart) = (seed, 50, (1, 2), (5, 20), false);
        return sparks;
    }

    [Fact]
    public void The_same_seed_flies_the_same_way()
    {
        using var game = Headless.Empty();
        var (a, b, c) = (Sparks(7), Sparks(7), Sparks(8));
        foreach (var s in new[] { a, b, c })
        {
            s.Play();
            s.Simulate(3);
        }
        Assert.InRange(a.count, 50, 100);
        Assert.Equal(a.particles.ToArray(), b.particles.ToArray());
        Assert.NotEqual(a.particles[0].position, c.particles[0].position);
    }

    [Fact]
    public void Stopped_ones_fly_on_until_their_time_is_up()
    {
        using var game = Headless.Empty();
        var sparks = Sparks(1);
        sparks.Emit(10);
        sparks.Play();
        sparks.Stop();
        sparks.Simulate(.9f);
        Assert.Equal(10, sparks.count);
        sparks.Simulate(1.2f);
        Assert.Equal(0, sparks.count);
    }
}
