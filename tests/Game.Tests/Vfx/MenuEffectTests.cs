/*
 * Runs the visual effects in a scene that has a camera and a manager but no rooms, as a menu has.
 * The scene is registered as a function that builds it, loaded, and given two frames before the
 * effects are called. Overlay and spotlight are then checked, together with the messages the game
 * wrote.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Vfx;

public sealed class MenuEffectTests
{
    private sealed class WardScene : scnBase;

    [Fact]
    public void Menus_without_rooms_fade_and_light_their_picture()
    {
        using var game = new Headless(GameStart.Options);
        Scenes.Register(
            "Ward",
            static () =>
            {
                // The camera comes first because the manager is given it as its HUD camera.
                var camera = new GameObject("HUDCamera")
                {
                    transform = { localPosition = new Vector3(176, 99, -200) },
                }.AddComponent<Camera>();
                camera.gameObject.AddComponent<ZVCamera>();
                new GameObject("GameManager").AddComponent<scrGameManager>(m => m.hudCamera = camera);
                new GameObject("Root").AddComponent<WardScene>();
            }
        );
        Scenes.LoadNow("Ward");
        game.Frames(2);
        // Counting the lines after loading keeps messages from the start of the game out of the
        // final comparison.
        var (vfx, before) = (ZVBase.Vfx, game.Lines.Count);
        vfx.FadeOut(0.1f, scrVfxControl.AllRooms);
        game.Frames(12);
        Assert.Equal(1, vfx.hudCameraOverlay.sprite.color.a);
        vfx.FadeIn(0.1f, scrVfxControl.AllRooms);
        vfx.SpotlightFocusIn(100, animated: true, brightMode: false, playSound: false, 0.1f, 0.5f, null);
        vfx.ShakeCam(3, 2, scrVfxControl.TopCameraIndex);
        vfx.ShoutEffect();
        vfx.SetHorizontalStripsVisible(visible: false);
        game.Frames(12);
        Assert.Equal((0f, 100f), (vfx.hudCameraOverlay.sprite.color.a, vfx.spotlight.transform.position.X));
        vfx.SpotlightInstantOff(darkenScene: true, playSwitchSound: false, noSound: true);
        Assert.Equal((true, false), (vfx.matrixMode, vfx.spotlight.activeSelf));
        vfx.SetVignette(enabled: true, 0);
        // Only the vignette asks for a particular room, number 0, and is refused with an error.
        // The effects for all rooms and for the top camera must pass without complaint.
        Assert.Equal(
            ["Error: [scrVfxControl] There is no room 0"],
            game.Lines.Skip(before).Where(static l => l.StartsWith("Error") || l.StartsWith("Warn"))
        );
    }
}
