using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>Tells a chat service where the player is, and which level is played, as far as the player wants this to be known.</summary>
public sealed partial class ZVRichPresence : ZVBase
{
    /// <summary>The game's number at the chat service. Without one nothing is sent.</summary>
    private const string ApplicationIdKey = "presence.applicationId";

    public static ZVRichPresence? instance;

    public ZVRichPresenceHandler? richPresenceHandler;
    public string cachedSong = "";

    // The level that plays, or played last
    public string cachedLevelName = "";
    public LevelType cachedLevelType;
    public bool isCustomLevel;

    internal static void ResetStatics() => instance = null;

    public static bool IsAvailable => scnBase.isDesktop || scnBase.isXbox;
    public static string? UserName => instance?.richPresenceHandler?.UserName;

    /// <summary>The player's account number at the chat service, or null without one.</summary>
    public static long? UserId => instance?.richPresenceHandler?.UserId is >= 0 and var id ? id : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (!IsAvailable || instance.Exists() || Preferences.GetString(ApplicationIdKey, "") is not { Length: > 0 } application)
        {
            gameObject.Destroy();
            return;
        }
        instance = this;
        richPresenceHandler = new ZVRichPresence_Discord(application);
        richPresenceHandler.Setup();
        gameObject.SurviveSceneLoads();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        richPresenceHandler?.Update();
        var song = editorMode ? SongInEditor() : "";
        if (song == cachedSong)
            return;
        cachedSong = song;
        UpdatePresence();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        richPresenceHandler?.ClearPresence();
        richPresenceHandler?.Dispose();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance == this)
            instance = null;
    }

    /// <summary>Shows which level is played.</summary>
    public void PublishLevel(string name, LevelType type, bool madeByPlayers)
    {
        cachedLevelName = name;
        cachedLevelType = type;
        isCustomLevel = madeByPlayers;
        UpdatePresence();
    }

    /// <summary>Shows where the player is now. Scenes call it when they start, the settings when the player changes them.</summary>
    public void UpdatePresence()
    {
        if (richPresenceHandler is not { } handler)
            return;
        if (handler.Mode == DiscordPresence.Disabled)
        {
            handler.ClearPresence();
            return;
        }
        var (state, details) = Choose(
            editorMode ? PresencePlace.Editor : scnBase.instance?.presencePlace ?? PresencePlace.Elsewhere,
            handler
        );
        handler.SetPresence(state, details);
    }

    internal (string State, string Details) Choose(PresencePlace place, ZVRichPresenceHandler handler)
    {
        var mode = handler.Mode;
        switch (place)
        {
            case PresencePlace.CustomLevelSelect:
                return ("", "inCustomLevelSelect");
            case PresencePlace.Weightlifting:
                return (mode == DiscordPresence.Never ? "" : handler.GetRWState(), "rozezoZideruzedori");
            case PresencePlace.MainMenu:
                return ("", "inMainMenu");
            case PresencePlace.Editor:
                return (mode == DiscordPresence.Full ? handler.GetEditorState(cachedSong) : "", "inLevelEditor");
            case PresencePlace.LevelSelect:
            case PresencePlace.Level when cachedLevelType == LevelType.Cutscene:
                return ("", "inLevelSelect");
            case PresencePlace.Level when cachedLevelType == LevelType.Tutorial:
                return (ZVString.Get("discord.tutorial"), "");
            case PresencePlace.Level:
                var isNamed =
                    mode is DiscordPresence.Full or DiscordPresence.NoEditor || mode == DiscordPresence.NoCustom && !isCustomLevel;
                return (isNamed ? handler.GetGameState(cachedLevelName) : "", "defibrillating");
            default:
                return ("", "");
        }
    }

    /// <summary>The name of the song that is edited. Until it has one, the level's file stands for it.</summary>
    private static string SongInEditor()
    {
        var song = ColorTag().Replace(editor.model.document.levelSettings.song ?? "", "");
        return song == "" ? Path.GetFileName(editor.openedFilePath) : song;
    }

    [GeneratedRegex(@"<\/?color.*?>")]
    private static partial Regex ColorTag();
}
