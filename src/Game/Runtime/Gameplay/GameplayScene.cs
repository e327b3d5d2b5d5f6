/*
 * Assembles the objects of the level scene in code and wires them to each other. Register hands
 * the scene list a builder, so nothing is made until the scene is asked for. Build makes the
 * manager with its HUD camera first, then the game root, its cameras, and last the canvases, which
 * need the interface camera to exist. Each camera draws its own layers, and its depth decides what
 * lies in front. The game root is returned, and the manager is reached separately.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Builds the scene in which levels play.</summary>
public static class GameplayScene
{
    /// <summary>
    /// The centre of the canvas, moved 200 units along the z axis so that the cameras look at the
    /// picture from a distance.
    /// </summary>
    private static readonly Vector3 middle = new(scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, -200);

    internal static void Register() => Scenes.Register(GC.SceneGame, static () => Build<scnGame>());

    /// <summary>Builds the scene around a root of this type. Tests use a type of their own.</summary>
    public static T Build<T>()
        where T : scnGame, new() =>
        GameObject.Assemble(static () =>
        {
            var manager = new GameObject("GameManager").AddComponent<scrGameManager>();
            manager.parentContainer = new GameObject("ParentContainer").transform;
            manager.hudCamera = new GameObject("HUDCamera") { transform = { localPosition = middle } }.AddComponent<Camera>();
            manager.hudCamera.gameObject.AddComponent<TopCamera>();
            // Depths set the drawing order, higher ones later: window edges 0, HUD 10, interface
            // 20, waiting hands 25, pause menu 30. A new camera has to fit into this row.
            manager.hudCamera.depth = 10;
            // Each layer number becomes one bit of the mask, and the shifts bind before the
            // bitwise or, so this camera sees exactly two layers.
            manager.hudCamera.layerMask = 1u << GC.GameHUDLayer | 1u << ZVLayer.WindowEdges;
            // Clears only depth: the colours that earlier cameras drew stay visible behind this
            // one.
            manager.hudCamera.clear = CameraClear.DepthOnly;
            manager.hudCamera.gameObject.AddComponent<BlitterCamera>();

            var game = new GameObject(GC.SceneGame).AddComponent<T>();
            game.muteWhenGameUnfocused = true;
            game.roomsContainer = new GameObject("Rooms").transform;
            game.listener = new GameObject("Listener").AddComponent<AudioListener>();
            game.hitStripManager = Part<HitStripManager>("HitStrips");
            var interfaceCamera = MakeCamera("UICamera", 20, ZVLayer.UI);
            game.pauseMenu = Part<PauseMenu>("PauseMenu");
            game.pauseMenu.pauseMenuCamera = MakeCamera("PauseMenuCamera", 30, ZVLayer.PauseMenu);
            // GamePause switches these off and on in the editor. The cameras for waiting hands and
            // window edges are left out, so a pause doesn't turn them on.
            game.uiCameras = [interfaceCamera, game.pauseMenu.pauseMenuCamera];
            // Draws the hands in front of the curtain while they wait for the first press.
            game.waitingHandsCamera = MakeCamera("WaitingHandsCamera", 25, ZVLayer.HandsOnTop);
            // Starts switched off, so it draws nothing until other code enables it.
            game.waitingHandsCamera.enabled = false;
            interfaceCamera.gameObject.AddComponent<UICamera>();
            game.waitingHandsCamera.gameObject.AddComponent<UICamera>();
            var windowCamera = MakeCamera("WindowCamera", 0, ZVLayer.WindowEdges);
            windowCamera.enabled = false;
            game.windowCamera = windowCamera.gameObject.AddComponent<WindowCamera>();
            // One pair of hands for each room index from 0 to 3, and one more on top of the rooms,
            // which the developer keys U and V hide and show.
            game.handController0 = scrHandController.Make(game.transform, 0);
            game.handController1 = scrHandController.Make(game.transform, 1);
            game.handController2 = scrHandController.Make(game.transform, 2);
            game.handController3 = scrHandController.Make(game.transform, 3);
            game.handControllerOnTop = scrHandController.Make(game.transform, scrHandController.OnTopRoomIndex);
            // The negative orders put the display behind the dialogue at -5, and both behind
            // canvases of order 0 and up.
            game.canvas = MakeCanvas("Display", interfaceCamera, ZVLayer.UI, game.transform, order: -10);
            game.hpController = HPBarController.Make(game.canvas.transform);
            game.notifications = RectTransform.Make("Notifications", game.canvas.transform).Fill().gameObject.AddComponent<Notifications>();
            // The manager holds the dialogue, but its canvas hangs under the game root like the
            // others.
            manager.inkDialogue = ZVInk.Make(MakeCanvas("Dialogue", interfaceCamera, ZVLayer.UI, game.transform, order: -5));
            // These lie one over the other: the results at the back, then the curtain, then the signs that ask for the first press.
            var signs = MakeCanvas("Signs", interfaceCamera, ZVLayer.UI, game.transform, order: 30);
            game.blades = LoadingBlades.Make(MakeCanvas("Blades", interfaceCamera, ZVLayer.UI, game.transform));
            game.statusText = LEDSign.Make(signs);
            game.sidesPanel = PlayerSides.Make(signs);
            // The result isn't kept: the button's object lives under the signs canvas and works
            // from its own frame updates.
            MouseBreak.Make(signs);
            game.gameObject.AddComponent<PadBreak>();
            game.gameObject.AddComponent<KeyboardBreak>();
            game.AddOverlays(interfaceCamera);
            game.rankscreen = Part<Rankscreen>("Rankscreen");
            // Needs the signs canvas from above as well as its own, so it can't move before that
            // one is made.
            game.rankscreen.Build(MakeCanvas("Results", interfaceCamera, ZVLayer.UI, game.transform, order: 10), signs);
            return game;

            // Makes a child of the game root with a single component, and returns the component
            // for wiring.
            TPart Part<TPart>(string name)
                where TPart : Component, new() => new GameObject(name, game.transform).AddComponent<TPart>();

            static Camera MakeCamera(string name, float depth, int layer)
            {
                var camera = new GameObject(name) { transform = { localPosition = middle } }.AddComponent<Camera>();
                camera.depth = depth;
                // Sees one layer only: objects that should appear in this camera must carry
                // exactly that layer.
                camera.layerMask = 1u << layer;
                camera.clear = CameraClear.DepthOnly;
                return camera;
            }
        });

    /// <summary>Makes a canvas that belongs to the picture of one camera, wherever this picture is shown.</summary>
    public static Canvas MakeCanvas(string name, Camera camera, int layer, Transform parent, int order = 0)
    {
        var canvas = Canvas.Make(name, parent, order);
        canvas.mode = CanvasMode.Camera;
        canvas.camera = camera;
        // The layer must be in the camera's mask, or the canvas stays invisible. All canvases
        // built above pair the interface camera with ZVLayer.UI for this reason.
        canvas.gameObject.layer = layer;
        return canvas;
    }
}
