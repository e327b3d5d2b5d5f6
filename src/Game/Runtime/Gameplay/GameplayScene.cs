using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>Puts the scene together in which levels play.</summary>
public static class GameplayScene
{
    private static readonly Vector3 middle = new(scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, -200);

    private static void Register() => Scenes.Register(GC.SceneGame, static () => Build<scnGame>());

    /// <summary>With a scene root of this kind.</summary>
    public static T Build<T>() where T : scnGame, new() => GameObject.Assemble(static () =>
    {
        var manager = new GameObject("GameManager").AddComponent<scrGameManager>();
        manager.parentContainer = new GameObject("ParentContainer").transform;
        manager.hudCamera = new GameObject("HUDCamera") { transform = { localPosition = middle } }.AddComponent<Camera>();
        manager.hudCamera.gameObject.AddComponent<ZVCamera>();
        (manager.hudCamera.depth, manager.hudCamera.layerMask, manager.hudCamera.clear) = (10, 1u << GC.GameHUDLayer, CameraClear.DepthOnly);

        var game = new GameObject(GC.SceneGame).AddComponent<T>();
        game.roomsContainer = new GameObject("Rooms").transform;
        game.listener = new GameObject("Listener").AddComponent<AudioListener>();
        game.hitStripManager = Part<HitStripManager>("HitStrips");
        game.hpBarController = Part<HPBarController>("HealthBars");
        game.hpBarController.bossHP = Bar("BossHP");
        game.hpBarController.player1HP = Bar("Player1HP");
        game.hpBarController.player2HP = Bar("Player2HP");
        game.statusText = Part<LEDSign>("StatusSign");
        game.pauseMenu = Part<PauseMenu>("PauseMenu");
        game.rankscreen = Part<Rankscreen>("Rankscreen");
        game.blades = Part<LoadingBlades>("Blades");
        game.blades.upper = Blade("Blade_0");
        game.blades.lower = Blade("Blade_1");
        return game;

        TPart Part<TPart>(string name) where TPart : Component, new() => new GameObject(name, game.transform).AddComponent<TPart>();
        HPBar Bar(string name) => new GameObject(name, game.hpBarController.transform).AddComponent<HPBar>();

        Transform Blade(string picture)
        {
            var blade = new GameObject(picture, game.blades.transform) { layer = GC.GameHUDLayer, transform = { localPosition = middle with { Z = 1 } } };
            blade.AddComponent<SpriteRenderer>(r => (r.sprite, r.sortingLayer, r.sortingOrder) = (Resources.LoadSprite("Effects/Blade", picture), SortingLayer.Dialogue, 100));
            return blade.transform;
        }
    });
}
