/*
 * Tests the particles, titles, light strips and layers that a level file can call up, and above
 * all their limits: a short file may ask for something a thousand times, and the number of living
 * objects has to stay bounded. The calls go in as events of the level, as CustomMethodCall, or
 * directly to a room or to the effects. What exists afterwards is counted among the game's
 * objects.
 */
using Xunit;
using Zomvara.Game.Tests.Rooms;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Vfx;

public sealed class ParticleTests : IDisposable
{
    /// <summary>
    /// Level files count rooms from 1, so "room2" is rooms[1]. The third event names a path outside
    /// the particle folder and must produce neither a burst nor a complaint.
    /// </summary>
    private readonly Play play = new Play(
        RoomLevel.Text(
            [0, 1],
            """ "bar": 1, "beat": 1, "type": "Comment", "text": "()=>create(CustomParticles/Hearts, 50, 25)" """,
            """ "bar": 1, "beat": 1, "type": "CallCustomMethod", "methodName": "room2.SpawnParticle(str:Petals, 50.0, 50.0, 2.0)", "executionTime": "OnBar" """,
            """ "bar": 1, "beat": 1, "type": "CallCustomMethod", "methodName": "room1.SpawnParticle(str:../Secrets, 50.0, 50.0, 2.0)", "executionTime": "OnBar" """
        )
    ).Begin();

    public void Dispose() => play.Dispose();

    [Fact]
    public void Level_files_throw_particles_that_the_game_knows()
    {
        play.RunTo(0.2);
        Assert.Empty(play.Complaints);
        var thrown = ZVBase.gm.parentContainer!.gameObject.GetComponentsInChildren<ParticleBurst>(includeInactive: false);
        // Positions are percentages of a picture of 352 by 198: 50 and 25 give 176 and 49.5. The
        // second room lies 3000 further to the right, hence 3176.
        Assert.Equal(
            [(176f, 49.5f, 1f), (3176, 99, 2)],
            thrown.Select(static t => (t.transform.x, t.transform.y, t.transform.localScale.X)).Order()
        );
        play.RunTo(3);
        Assert.All(thrown, static t => Assert.False(t.Exists()));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void A_small_file_cannot_flood_the_game_with_particles()
    {
        play.RunTo(0.2);
        for (var i = 0; i < 1000; i++)
            play.Scene.rooms[0].SpawnParticle("Hearts", 50, 50, 1);
        // The lower bound matters too: a limit that is too tight would take particles away from
        // honest levels.
        Assert.InRange(
            ZVBase.gm.parentContainer!.gameObject.GetComponentsInChildren<ParticleBurst>(includeInactive: false).Count,
            100,
            200
        );
    }

    [Fact]
    public void A_small_file_cannot_flood_the_game_with_titles_or_strips_of_light()
    {
        play.RunTo(0.2);
        for (var i = 0; i < 1000; i++)
        {
            new CustomMethodCall("room2.ShowBossStageText(0, 0, str:ff0000)", play.Scene.currentLevel).Run();
            new CustomMethodCall($"room{i % 2 + 1}.LoadLightStrip()", play.Scene.currentLevel).Run();
        }
        Assert.InRange(GameObject.FindComponents<ZVBossStageText>().Count, 100, 200);
        // Each room is asked for a strip 500 times and still has one, the same that its hits refer
        // to.
        Assert.Equal(
            [play.Scene.rooms[0].hits.lightStrip!, play.Scene.rooms[1].hits.lightStrip!],
            GameObject.FindComponents<ZVLightStrip>(includeInactive: true)
        );
        // Titles that have left the picture make room for others.
        play.RunTo(5);
        Assert.Empty(GameObject.FindComponents<ZVBossStageText>());
        play.Scene.rooms[1].ShowBossStageText(10, 20, "ff0000");
        var title = Assert.Single(GameObject.FindComponents<ZVBossStageText>());
        Assert.Equal((3161f, 119f, 20f), (title.transform.x, title.transform.y, title.transform.position.Z));
    }

    /// <summary>
    /// One sprite is due each 2 s, and those already there count towards the schedule: after five,
    /// the first of the stream comes at (5 + 1) * 2 = 12 s. They don't count towards the number
    /// ordered, so the second row ends with 5 + 2.
    /// </summary>
    [Theory]
    [InlineData(0, 3, "2.1 4.1 6.1", 3)]
    [InlineData(5, 2, "12.1 14.1", 2)]
    public void A_stream_sends_so_many_sprites_and_stops(int before, int count, string times, int spawned)
    {
        play.RunTo(0.2);
        var stream = ZVBase.Vfx.SpawnParticles("SmallHeart", 0, "", "", 0);
        stream.SpawnParticles(before);
        stream.StartStream(2, count);
        foreach (var time in times.Split(' '))
        {
            // Taken before time moves on, so each step must add exactly one sprite.
            var wanted = stream.particles.Count + 1;
            play.RunTo(0.2 + double.Parse(time, System.Globalization.CultureInfo.InvariantCulture));
            Assert.Equal(wanted, stream.particles.Count);
        }
        // Five seconds would be enough for two more sprites, so an unchanged count proves that the
        // stream has stopped.
        play.RunTo(play.Now + 5);
        Assert.Equal((before + spawned, false), (stream.particles.Count, stream.isStreaming));
    }

    [Fact]
    public void Sprites_that_have_left_the_picture_are_used_again()
    {
        play.RunTo(0.2);
        var stream = ZVBase.Vfx.SpawnParticles("SmallHeart", 0, "", "", 500);
        // Without a count the stream goes on. In 5.8 s it sends about 58 sprites, so at most 20
        // objects means that old ones are reused.
        stream.StartStream(0.1f);
        play.RunTo(6);
        Assert.InRange(stream.particles.Count, 2, 20);
    }

    [Theory]
    [InlineData("AddMatrixBackgrounds(0, 1, 1)")]
    [InlineData("AddObstruction(str:SkySS, 3, 1, false)")]
    [InlineData("SpawnParticles(str:SmallHeart, 0, str:, str:, 1)")]
    public void A_small_file_cannot_flood_the_game_with_layers(string call)
    {
        play.RunTo(0.2);
        for (var i = 0; i < 1000; i++)
            new CustomMethodCall("vfx." + call, play.Scene.currentLevel).Run();
        // One sum serves the three rows, whichever of the two collections a call fills.
        Assert.InRange(ZVBase.Vfx.backgrounds.Count + GameObject.FindComponents<ZVParticleSystem>().Count, 100, 202);
    }
}
