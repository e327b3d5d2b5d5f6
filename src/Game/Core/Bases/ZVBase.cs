namespace Zomvara;

/// <summary>
/// Base of the game's components, with shortcuts to the running scene and its parts. A shortcut is null while that part doesn't exist.
/// </summary>
public abstract class ZVBase : ZVBaseDllDummy
{
    public static Platform platform;

    /// <summary>True when the game is installed in the store client's library. Saves then lie beside the game.</summary>
    public static bool appIsInSteamLibrary;

    public static scrVfxControl Vfx = null!;

    public static scrConductor conductor => scrConductor.instance;
    public static scnBase scnCurrent => scnBase.instance!;
    public static scnGame game => (scnBase.instance as scnGame)!;
    public static scnMenu menu => (scnBase.instance as scnMenu)!;
    public static scnCLS cls => scnCLS.instance!;
    public static scrGameManager gm => scrGameManager.instance!;
    public static ZVInk ink => scrGameManager.instance?.inkDialogue!;
    public static Camera mainCamera => scnBase.instance?.wrldCamera!;
    public static ZVConstants gc => ZVConstants.data;
    public static bool editorMode => scnEditor.instance is not null;
    public static scnEditor editor => scnEditor.instance!;
    public static Rect guiRect => GC.GUIRect;
    public static string currentSceneName => Scenes.Active.name;
    public static DebugSettings debugSettings => DebugSettings.instance;
    public static PlatformHelper platformHelper => PlatformHelper.instance!;

    public float xGlobal
    {
        get => transform.position.X;
        set => transform.position = transform.position with { X = value };
    }
    public float yGlobal
    {
        get => transform.position.Y;
        set => transform.position = transform.position with { Y = value };
    }
    public float x
    {
        get => transform.x;
        set => transform.x = value;
    }
    public float y
    {
        get => transform.y;
        set => transform.y = value;
    }

    /// <summary>True for developers, who see more. It is not cached, because the store and the chat service answer late.</summary>
    public static bool isDev => DeveloperGate.IsOpen;

    public static bool isAdvanced => isDev || Persistence.GetAdvancedEditorFeatures();

    // Private, so that each derived class can have its own. The start of the game finds it by name.
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        platform = Platform.None;
        appIsInSteamLibrary = false;
        Vfx = null!;
    }

    /// <summary>
    /// Finds the active object of this name, or makes one under the game manager: an empty one, or a copy under the template's own name.
    /// </summary>
    public static GameObject CreateIfNotFound(string name, Template? original = null)
    {
        if (GameObject.Find(name) is { } found)
            return found;
        var parent = scrGameManager.instance?.parentContainer;
        return original is null ? new GameObject(name, parent) : original.Make(parent);
    }

    /// <summary>Shows developers a text on the screen during this frame.</summary>
    public static void ShowGUIText(string text) => DebugLabels.Show(text);

    /// <summary>Plays a sound at once, or after the pause while the listener is paused.</summary>
    public static void PlaySound(string sound, float volume = 1, AudioGroup? group = null, float pitch = 1, float pan = 0) =>
        scrConductor.PlayImmediately(sound, volume, group, pitch, pan);

    /// <summary>True for ten days from 24 October on, and for fourteen in 2024.</summary>
    public static bool IsHalloweenWeek() => IsHalloweenWeek(DateTime.Now);

    internal static bool IsHalloweenWeek(DateTime now)
    {
        var first = new DateTime(now.Year, 10, 24);
        return now >= first && now < first.AddDays(now.Year == 2024 ? 14 : 10);
    }

    public static bool IsAprilFoolsDay() => DateTime.Now is { Month: 4, Day: 1 };
}
