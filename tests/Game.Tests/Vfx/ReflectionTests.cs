/*
 * Checks how level calls create and hide the mirror image below a row, and how that image moves
 * with its character. Each test gets its own running level in play, which Dispose ends, and lets a
 * frame pass after a change before it reads where the image is.
 */
using Xunit;
using Zomvara.Game.Tests.Rooms;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Vfx;

public sealed class ReflectionTests : IDisposable
{
    private readonly Play play = new Play(RoomLevel.Text([0, 1])).Begin();

    public void Dispose() => play.Dispose();

    [Fact]
    public void Level_calls_switch_the_reflections_of_a_room()
    {
        var level = play.Scene.currentLevel;
        level.DisableRowReflections(0);
        Assert.Null(play.Scene.rows[0].reflection);
        level.EnableRowReflections(0);
        play.Frame();
        Assert.True(play.Scene.rows[0].reflection is { gameObject.activeSelf: true });
        Assert.Null(play.Scene.rows[1].reflection);
        level.ToggleRowReflection(0, enabled: false);
        Assert.False(play.Scene.rows[0].reflection!.gameObject.activeSelf);
    }

    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, -10)]
    public void A_reflection_goes_down_when_its_patient_jumps_if_the_level_says_so(bool jumping, float change)
    {
        // Raising the container by 10 moves the image 10 the same way, or 10 the opposite way with
        // rowReflectionsJumping.
        var row = play.Scene.rows[0];
        play.Scene.currentLevel.rowReflectionsJumping = jumping;
        row.ToggleReflections(enable: true);
        play.Frame();
        var before = row.reflection!.transform.position.Y;
        Assert.True(before < row.ent!.character.transform.position.Y - 40);
        row.ent.characterContainer.y += 10;
        play.Frame();
        Assert.Equal(before + change, row.reflection.transform.position.Y, 0.01f);
        // The raised place becomes the new origin, so both cases end at before + 10.
        row.UpdateReflectionOrigin();
        play.Frame();
        Assert.Equal(before + 10, row.reflection.transform.position.Y, 0.01f);
    }
}
