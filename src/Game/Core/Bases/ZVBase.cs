namespace Zomvara;

/// <summary>Base of the game's components: shortcuts to what runs now. Each asks anew; where nothing runs, it is null.</summary>
public abstract class ZVBase : ZVBaseDllDummy
{
    public static Platform platform;

    /// <summary>The game lies in the store client's library: saves then stay beside it.</summary>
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

    /// <summary>Developers see more. Asked anew each time, because the store and the chat service answer late.</summary>
    public static bool isDev => DeveloperGate.IsOpen;

    public static bool isAdvanced => isDev || Persistence.GetAdvancedEditorFeatures();

    // Private, so that derived classes have one of their own. The start of the game finds it by name.
    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics()
    {
        platform = Platform.None;
        appIsInSteamLibrary = false;
        Vfx = null!;
    }

    /// <summary>The active object of that name, or a new one under the game manager: empty, or a copy that keeps the name of a copy.</summary>
    public static GameObject CreateIfNotFound(string name, Template? original = null)
    {
        if (GameObject.Find(name) is { } found)
            return found;
        var parent = scrGameManager.instance?.parentContainer;
        return original is null ? new GameObject(name, parent) : original.Make(parent);
    }

    /// <summary>Shows a text for this frame, to developers.</summary>
    public static void ShowGUIText(string text) => DebugLabels.Show(text);

    /// <summary>Plays a sound now. It waits while the listener is paused.</summary>
    public static void PlaySound(string sound, float volume = 1, AudioGroup? group = null, float pitch = 1, float pan = 0) =>
        scrConductor.PlayImmediately(sound, volume, group, pitch, pan);

    /// <summary>The 24th of October and the ten days from there; fourteen in 2024.</summary>
    public static bool IsHalloweenWeek() => IsHalloweenWeek(DateTime.Now);

    internal static bool IsHalloweenWeek(DateTime now)
    {
        var first = new DateTime(now.Year, 10, 24);
        return now >= first && now < first.AddDays(now.Year == 2024 ? 14 : 10);
    }

    public static bool IsAprilFoolsDay() => DateTime.Now is { Month: 4, Day: 1 };
}
