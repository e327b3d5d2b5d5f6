using System.Numerics;
using Zomvara.Engine;

namespace Zomvara;

/// <summary>Puts the scene together in which levels play.</summary>
public static class GameplayScene
{
    private static void Register() => Scenes.Register(GC.SceneGame, static () => Build<scnGame>());

    /// <summary>With a scene root of this kind.</summary>
    public static T Build<T>() where T : scnGame, new() => GameObject.Assemble(static () =>
    {
        var manager = new GameObject("GameManager").AddComponent<scrGameManager>();
        manager.parentContainer = new GameObject("ParentContainer").transform;
        new GameObject("Conductor").AddComponent<scrConductor>();
        new GameObject("VfxController").AddComponent<scrVfxControl>();

        var game = new GameObject(GC.SceneGame).AddComponent<T>();
        game.rooms = [MakeRoom(0)];
        game.wrldCamera = game.rooms[0].camera;
        game.hitStripManager = Part<HitStripManager>("HitStrips");
        game.hpBarController = Part<HPBarController>("HealthBars");
        game.hpBarController.bossHP = Bar("BossHP");
        game.hpBarController.player1HP = Bar("Player1HP");
        game.hpBarController.player2HP = Bar("Player2HP");
        game.statusText = Part<LEDSign>("StatusSign");
        return game;

        TPart Part<TPart>(string name) where TPart : Component, new() => new GameObject(name, game.transform).AddComponent<TPart>();
        HPBar Bar(string name) => new GameObject(name, game.hpBarController.transform).AddComponent<HPBar>();
    });

    private static ZVRoom MakeRoom(int index)
    {
        var room = new GameObject($"Room {index}").AddComponent<ZVRoom>();
        room.index = index;
        room.transform.localPosition = new Vector3(index * ZVRoom.RoomsXOffset, 0, 0);
        room.rowContainer = new GameObject($"Rows {index}", room.transform).transform;
        room.camera = new GameObject($"Camera {index}", room.transform).AddComponent<Camera>();
        room.camera.transform.localPosition = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, -200);
        return room;
    }
}
