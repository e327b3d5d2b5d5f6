namespace Zomvara;

/// <summary>
/// Every scene has one. It makes the song clock and the visual effects if the scene has none, sets the saved volumes, and keeps the lists
/// of objects that react to bars and beats.
/// </summary>
public class scrGameManager : ZVBase
{
    private const float VolumeStep = 0.1f;

    public static scrGameManager? instance;

    /// <summary>
    /// The volume settings, from 0 to 11. 10 is the normal volume. This one is for all sounds; it is 0 while the game is muted.
    /// </summary>
    public static int volume;
    public static int musicVolume;
    public static int gameplayVolume;
    public static int beatsoundsVolume;
    public static int hitsoundsVolume;
    public static int countingVoiceVolume;
    public static int cuesoundsVolume;
    public static int feedbackVolume;
    public static int interfaceVolume;
    public static int levelEditorVolume;
    public static int dialogueVolume;
    public static int ambienceVolume;

    public static bool muteInBackground;

    public Template Conductor = new("Conductor", static o => o.AddComponent<scrConductor>());
    public Template scrVfxControl = new("VfxController", static o => o.AddComponent<scrVfxControl>());
    public Template? smoke;

    /// <summary>The parent of all objects that levels make.</summary>
    public Transform? parentContainer;
    public Camera? hudCamera;
    public ZVCamera? hudRDCamera;
    public ZVInk? inkDialogue;

    /// <summary>Visible objects that react to new bars, and all objects that react to beats.</summary>
    public List<Entity> entityPool = [];
    public List<InvisibleEntity> invisibleEntityPool = [];

    internal static void ResetStatics()
    {
        instance = null;
        muteInBackground = false;
    }

    /// <summary>Reads the volume settings and hands them to the mixer.</summary>
    public static void LoadSavedVolumes()
    {
        volume = Persistence.GetGlobalVolume();
        musicVolume = Persistence.GetMusicVolume();
        gameplayVolume = Persistence.GetGameplayVolume();
        beatsoundsVolume = Persistence.GetBeatsoundsVolume();
        hitsoundsVolume = Persistence.GetHitsoundsVolume();
        countingVoiceVolume = Persistence.GetCountingVoiceVolume();
        cuesoundsVolume = Persistence.GetCuesoundsVolume();
        feedbackVolume = Persistence.GetFeedbackVolume();
        interfaceVolume = Persistence.GetInterfaceVolume();
        levelEditorVolume = Persistence.GetLevelEditorVolume();
        dialogueVolume = Persistence.GetDialogueVolume();
        ambienceVolume = Persistence.GetAmbienceVolume();
        ApplyLoadedVolumes();
    }

    public static void ApplyLoadedVolumes()
    {
        ReadOnlySpan<(string Parameter, int Steps)> all =
        [
            ("MasterVolume", volume),
            ("MusicVolume", musicVolume),
            ("GameplayVolume", gameplayVolume),
            ("BeatsoundsVolume", beatsoundsVolume),
            ("HitsoundsVolume", hitsoundsVolume),
            ("CountingVoiceVolume", countingVoiceVolume),
            ("CuesoundsVolume", cuesoundsVolume),
            ("FeedbackVolume", feedbackVolume),
            ("InterfaceVolume", interfaceVolume),
            ("DialogueVolume", dialogueVolume),
            ("AmbienceVolume", ambienceVolume),
            ("LevelEditorVolume", levelEditorVolume),
        ];
        foreach (var (parameter, steps) in all)
            ZVUtils.SetMixerVolume(parameter, steps * VolumeStep);
    }

    public static void ToggleFullMute(bool mute)
    {
        volume = mute ? 0 : Persistence.GetGlobalVolume();
        ApplyLoadedVolumes();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
        hudRDCamera = hudCamera?.GetComponent<ZVCamera>();
        LoadSavedVolumes();
        // What the last level asked for ends with it, however it was left. A level sets its own volume in each frame.
        ZVUtils.SetMixerVolume(MixerParameters.LevelMasterVolume, 1);
        muteInBackground = Persistence.GetMuteInBackground();
        CreateIfNotFound("Conductor", Conductor);
        CreateIfNotFound("VfxController", scrVfxControl);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Time.timeScale = 1;
        ZVTime.fakePauseEverything = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The scene beside which this one was loaded goes on with its own.
        if (instance == this)
            instance = GameObject.FindComponent<scrGameManager>();
    }
}
