namespace Zomvara;

/// <summary>
/// One in every scene: makes sure that there are a song clock and a facade of effects, hands the saved volumes to the mixer, and keeps the
/// pools of what hears of bars and beats.
/// </summary>
public class scrGameManager : ZVBase
{
    private const float VolumeStep = 0.1f;

    public static scrGameManager? instance;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int volume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int musicVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int gameplayVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int beatsoundsVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int hitsoundsVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int countingVoiceVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int cuesoundsVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int feedbackVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int interfaceVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int levelEditorVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int dialogueVolume;

    /// <summary>Steps from 0 to 11; 10 leaves a group as loud as it is. The global one is 0 while the game is muted.</summary>
    public static int ambienceVolume;

    public static bool muteInBackground;

    public Template Conductor = new("Conductor", static o => o.AddComponent<scrConductor>());
    public Template scrVfxControl = new("VfxController", static o => o.AddComponent<scrVfxControl>());
    public Template? smoke;

    /// <summary>What levels make hangs under this.</summary>
    public Transform? parentContainer;
    public Camera? hudCamera;
    public ZVCamera? hudRDCamera;
    public ZVInk? inkDialogue;

    /// <summary>Everything drawn that hears of bars, and everything that moves on beats.</summary>
    public List<Entity> entityPool = [];
    public List<InvisibleEntity> invisibleEntityPool = [];

    internal static void ResetStatics()
    {
        instance = null;
        muteInBackground = false;
    }

    /// <summary>Reads the twelve volumes of the settings and hands them to the mixer.</summary>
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
        if (instance == this)
            instance = null;
    }
}
