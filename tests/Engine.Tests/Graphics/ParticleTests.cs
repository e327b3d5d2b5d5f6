/*
 * Checks the flight of particles without drawing any, by calling Simulate with chosen times and
 * looking at the count and the places. Sparks sets up a system with a fixed seed, so the outcome
 * of a run can be repeated.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Engine.Tests;

public class ParticleTests
{
    private static ParticleSystem Sparks(uint seed)
    {
        var sparks = new GameObject("Sparks").AddComponent<ParticleSystem>();
        sparks.seed = seed;
        sparks.rate = 50;
        sparks.lifetime = (1, 2);
        sparks.startSpeed = (5, 20);
        sparks.playOnStart = false;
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
        // At 50 a second with lives of 1 to 2 seconds, between 50 and 100 are alive at a time.
        Assert.InRange(a.count, 50, 100);
        Assert.Equal(a.particles.ToArray(), b.particles.ToArray());
        Assert.NotEqual(a.particles[0].position, c.particles[0].position);
    }

    [Fact]
    public void The_flight_is_the_same_at_every_frame_rate()
    {
        using var game = Headless.Empty();
        var (slow, fast) = (Sparks(7), Sparks(7));
        slow.gravity = fast.gravity = new(0, -100, 0);
        slow.Simulate(2);
        // 480 steps of 1 / 240 second make the same 2 seconds.
        for (var i = 0; i < 480; i++)
            fast.Simulate(1 / 240f);
        Assert.Equal(slow.count, fast.count, 1f);
        // Sorted by age, because the two systems may store their particles in different orders.
        Vector3[] Places(ParticleSystem s) => [.. s.particles.ToArray().OrderBy(p => p.age).Take(40).Select(p => p.position)];
        Assert.All(Places(slow).Zip(Places(fast)), p => Assert.InRange(Vector3.Distance(p.First, p.Second), 0, .05f));
    }

    [Fact]
    public void Stopped_ones_fly_on_until_their_time_is_up()
    {
        using var game = Headless.Empty();
        var sparks = Sparks(1);
        sparks.Emit(10);
        sparks.Play();
        sparks.Stop();
        // At .9 seconds even the shortest life, 1, is not over; at 2.1 the longest, 2, is.
        sparks.Simulate(.9f);
        Assert.Equal(10, sparks.count);
        sparks.Simulate(1.2f);
        Assert.Equal(0, sparks.count);
    }

    [Fact]
    public void Rockets_end_in_sparks_where_they_are()
    {
        using var game = Headless.Empty();
        var (rocket, burst) = (Sparks(1), Sparks(2));
        rocket.startSpeed = (0, 0);
        rocket.startVelocity = new(0, 10, 0);
        rocket.lifetime = (1, 1);
        rocket.afterwards = burst;
        rocket.afterwardsCount = 5;
        burst.startSpeed = (0, 0);
        rocket.transform.x = 50;
        rocket.rate = 0;
        rocket.Emit(1);
        rocket.Simulate(1.01f);
        Assert.Equal((0, 5), (rocket.count, burst.count));
        // The rocket rises 10 a second for 1 second from x = 50, while the burst's own object was
        // not moved there, so its sparks take the rocket's place.
        Assert.Equal(50, burst.particles[0].position.X, .01f);
        Assert.Equal(10, burst.particles[0].position.Y, .5f);
    }
}
