/*
 * Builds the objects of the ward from code and hands them to the fields of scnLevelSelect and its
 * manager. What must travel with the view hangs on one rig, the WardCamera object; signs, details
 * and dialogue get canvases of their own outside it. The rig has to exist before MakeEffects, the
 * wipe and the listener, which are attached to it.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Builds the scene of the ward. The scene itself then puts patients and doors into it.</summary>
public static class WardScene
{
    /// <summary>
    /// The depths set the order of the cameras: signs 5, effects 10, pause menu 30. A new camera
    /// has to be fitted into this row.
    /// </summary>
    private const float SignsDepth = 5;
    private const float EffectsDepth = 10;
    private const int DetailsOrder = -5;

    internal static void Register() => Scenes.Register(GC.SceneLevelSelect, static () => Build());

    private static void Build()
    {
        var ward = MenuStage.Make<scnLevelSelect>(GC.SceneLevelSelect, WardLook.DaySky, out var manager);
        ward.gameObject.AddComponent<ZVCheatCode>();
        ward.scene = new GameObject("Scene") { transform = { localPosition = new Vector3(0, WardLook.Top, 0) } };
        // The light is made under this transform, so it moves along when the transform does.
        ward.verticalMovement = new GameObject("VerticalMovement", ward.scene.transform).transform;
        ward.selectionLight = WardLook.Spot(ward.verticalMovement, "SelectionLight", 60, 11, WardLook.Light);
        ward.selectionLight.color = Theme.Yellow;
        ward.cameraObject = new GameObject("WardCamera");
        var rig = ward.cameraObject.transform;
        // The scene slides the rig rather than the camera, as SelectCharacter does, and so carries
        // the effects camera and the listener along.
        ward.wrldCamera!.transform.SetParent(rig);
        MakeEffects(manager, rig);
        ward.transitionAnimation = new GameObject("Wipe", ward.wrldCamera.transform).AddComponent<ZVGameTransition>();
        // The music fades with the wipe, also before the first one has been reckoned.
        ward.transitionAnimation.transitionDuration = 1;
        ward.levelWipe = LevelWipe.Make(rig);
        // This camera stays off the rig, so the signs don't slide with the ward; WardSigns.Follow
        // subtracts the camera's X instead.
        var signsCamera = MenuStage.MakeCamera("SignsCamera", SignsDepth, ZVLayer.UI);
        var signs = GameplayScene.MakeCanvas("Signs", signsCamera, ZVLayer.UI, ward.transform).transform;
        ward.signs = WardSigns.Make(signs);
        var details = MenuStage.MakeCanvas(ward, "Details", order: DetailsOrder).transform;
        ward.heartMonitor = HeartMonitor.Make(details);
        ward.patientQuote = PatientQuote.Make(details);
        ward.partnerLink = PartnerLink.Make(details);
        // The rig's X is the left edge of the view: SelectCharacter subtracts half the width to
        // centre a spot. Half the width to the right, the listener is in the middle.
        var listener = new GameObject("Listener", rig) { transform = { localPosition = new Vector3(MenuStage.Width / 2, 0, 0) } };
        listener.AddComponent<AudioListener>();
        ward.storyCanvas = MenuStage.MakeCanvas(ward, "Story").transform;
        // Order 5 against -5 puts the dialogue in front of the details.
        manager.inkDialogue = ZVInk.Make(MenuStage.MakeCanvas(ward, "Dialogue", order: 5));
        ward.pauseMenu = new GameObject("PauseMenu", ward.transform).AddComponent<PauseMenu>();
        ward.pauseMenu.pauseMenuCamera = MenuStage.MakeCamera("PauseMenuCamera", 30, ZVLayer.PauseMenu);
        ward.pauseMenu.firstModeName = PauseModeName.LevelSelect;
        ward.gameObject.AddComponent<StoryDebugScreen>();
    }

    /// <summary>Spotlight, flashes and fades lie over the ward. The scene hangs them on the same rig as their camera.</summary>
    private static void MakeEffects(scrGameManager manager, Transform rig)
    {
        var camera = MenuStage.MakeCamera("HUDCamera", EffectsDepth, GC.GameHUDLayer);
        camera.transform.SetParent(rig);
        manager.hudCamera = camera;
        manager.hudRDCamera = camera.gameObject.AddComponent<TopCamera>();
    }
}
