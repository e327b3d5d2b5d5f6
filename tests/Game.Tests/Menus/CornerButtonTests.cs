/*
 * Clicks the corner button in several scenes and checks where it leads, when it is missing and how
 * it shares the mouse with the game's own input. The tests start a scene through MenuPlay, let it
 * settle and then look the button up. In a level there is no button until the mouse moves, so
 * those tests move the pointer first.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The way out of scenes for players who have only a mouse.</summary>
public sealed class CornerButtonTests : MenuPlay
{
    /// <summary>
    /// Looked up on each use, as the button comes and goes while a level runs. Tests that expect
    /// none call FindComponent themselves and check for null.
    /// </summary>
    private static CornerButton Corner => GameObject.FindComponent<CornerButton>()!;

    [Theory]
    [InlineData(GC.SceneZirDesktop)]
    [InlineData(GC.SceneSleevePaint)]
    [InlineData(GC.SceneRozezoZideruzedori)]
    public void A_click_in_the_corner_leads_back_to_the_ward(string scene)
    {
        Start(scene);
        Wait(2);
        Click(Corner);
        Wait(2);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
    }

    [Fact]
    public void A_click_on_the_way_out_of_the_password_is_no_tap()
    {
        Start(GC.SceneZirDesktop);
        Wait(1);
        var place = (RectTransform)Corner.transform;
        InputFeed.MouseMove(place.LocalToScreen(place.rect.center));
        Game.Frame();
        InputFeed.MouseDown(0);
        Wait(0.1);
        // The mouse button is still down here, so it is the press itself that must not count, not
        // only the whole click.
        Assert.False(((scnZirDesktop)scnBase.instance!).firstPress);
    }

    [Fact]
    public void A_click_in_the_corner_leads_from_the_save_slots_to_the_main_menu()
    {
        Start(GC.SceneMainMenu);
        Wait(1);
        // The two presses lead from the title to the save slots, which the next assertion makes
        // sure of before the click.
        Press(Key.Space, 2);
        Press(Key.Space, 2);
        Assert.Equal(MenuSection.SlotMenu, Menu.section);
        Click(Corner);
        Wait(2);
        Assert.Equal(MenuSection.MainMenu, Menu.section);
    }

    [Fact]
    public void A_press_that_is_held_may_end_on_the_button()
    {
        Start(GC.SceneGame, "--set", "switcherCustomLevel=BeatClassic");
        Wait(2);
        // The first move sets a known position, the second is the movement that brings the button
        // out.
        InputFeed.MouseMove(new Vector2(10, 10));
        Game.Frame();
        InputFeed.MouseMove(new Vector2(200, 100));
        Wait(0.1);
        InputFeed.MouseDown(0);
        Wait(0.1);
        // The press begins away from the button and so belongs to player one. Moving onto the
        // button must not end it, and the release there must still reach the game, or a held beat
        // would be lost.
        Assert.True(ZVInput.p1IsPressed);
        var place = (RectTransform)Corner.transform;
        InputFeed.MouseMove(place.LocalToScreen(place.rect.center));
        Wait(0.1);
        Assert.True(CornerButton.isPointed);
        Assert.True(ZVInput.p1IsPressed);
        InputFeed.MouseUp(0);
        Game.Frame();
        Assert.True(ZVInput.p1Release);
    }

    [Fact]
    public void A_moving_mouse_can_pause_a_level()
    {
        Start(GC.SceneGame, "--set", "switcherCustomLevel=BeatClassic");
        Wait(2);
        Assert.Null(GameObject.FindComponent<CornerButton>());
        InputFeed.MouseMove(new Vector2(10, 10));
        Game.Frame();
        InputFeed.MouseMove(new Vector2(200, 100));
        Wait(0.1);
        Click(Corner);
        Wait(0.5);
        Assert.True(scnGame.instance.paused);
        // Once the level is paused the button is gone again.
        Assert.Null(GameObject.FindComponent<CornerButton>());
    }

    [Fact]
    public void A_moving_mouse_finds_no_pause_on_the_results()
    {
        Start(GC.SceneGame, "--set", "switcherCustomLevel=BeatClassic");
        Wait(2);
        // Jumps to the results without playing. The movement below is the one that brings out the
        // button in a running level.
        scnGame.instance.rankscreen.AdvanceGameover(isPlayer: true);
        InputFeed.MouseMove(new Vector2(10, 10));
        Game.Frame();
        InputFeed.MouseMove(new Vector2(200, 100));
        Wait(0.1);
        Assert.Null(GameObject.FindComponent<CornerButton>());
    }
}
