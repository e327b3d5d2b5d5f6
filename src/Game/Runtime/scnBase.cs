/*
 * Reads the players' devices at the start of each frame, answers questions about the platform, and
 * passes each new bar on to the entities in the game manager's pool. A derived scene that
 * overrides OnFrame or OnNewBar must call the base method, or input stops updating or the entities
 * miss the bar.
 */
using Zomvara.Engine;

namespace Zomvara;

/// <summary>The root of a scene.</summary>
public abstract class scnBase : ZVBase
{
    public static scnBase? instance;

    public Camera? wrldCamera;

    public static bool isMac => platform == Platform.Mac;
    public static bool isWindows => platform == Platform.Windows;
    public static bool isLinux => platform == Platform.Linux;
    public static bool isDesktop => isMac || isWindows || isLinux;
    /// <summary>
    /// Emulation makes this true on a PC too, so isDesktop and isMobile can both hold.
    /// </summary>
    public static bool isMobile => DebugSettings.instance.EmulateMobile || platform is Platform.Android or Platform.iOS;
    public static bool isSwitch => Persistence.GetSwitchFlag() || platform == Platform.Switch;
    public static bool isSteamDeck => Persistence.GetFeatureSet() == FeatureSet.SteamDeck;
    public static bool isConsole => isSwitch || isSteamDeck;
    public static bool isBooth => ZVC.booth;
    public static bool isCustomButton => Persistence.GetCustomButtonFlag();
    public static bool isXbox => false;
    public static bool isMicrosoft => false;
    public static bool isDivekick => false;

    /// <summary>A pad was used last.</summary>
    public static bool isGamepad => ZVStartup.InputManagerUsable && (DebugSettings.instance.RunningOnSteamDeck || PadPlayers.lastActive is not null);

    protected override int FrameOrder => -100;

    protected override void OnFrame()
    {
        base.OnFrame();
        ZVInput.Update();
    }

    /// <summary>The song clock prepares a bar.</summary>
    public virtual void OnPreBar() { }

    public virtual void OnBeat() { }

    /// <summary>A bar begins.</summary>
    public virtual void OnNewBar()
    {
        // Looping over a copy lets entities join or leave the pool meanwhile: newcomers wait for
        // the next bar, and Exists skips those destroyed.
        foreach (var entity in gm?.entityPool.ToArray() ?? [])
            if (entity.Exists()) entity.OnNewBar();
    }
}
