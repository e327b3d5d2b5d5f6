namespace Zomvara;

/// <summary>The scene of the level editor.</summary>
public class scnEditor : ZVBase
{
    private const string LastFilePathKey = "LastFilePathKey";

    public static scnEditor? instance;
    public static scnGame? gameInstance;
    public readonly EditorModel model = new();

    /// <summary>The document as text.</summary>
    public string zvlevelText = "";
    public bool userIsEditingAnInputField;
    public bool playAsSoonItReloads;
    public bool xmasSeason;

    /// <summary>The bar from which the level is played.</summary>
    public int startBar = 1;

    public bool alwaysShowTooltips = Persistence.GetLevelEditorAlwaysShowTooltips();
    public bool commentPlaybackEnabled = Persistence.GetCommentPlaybackEnabled();
    public bool undoEnabled = Persistence.GetUndoEnabled();

    /// <summary>The preview of dialogues.</summary>
    public ZVInk? inkEditor;

    /// <summary>What the editor, and the level that it plays, use the players' devices for.</summary>
    public InputContext inputContext
    {
        get
        {
            var isPlaying = game is { paused: false };
            return new InputContext(inkEditor is { visible: true }, padPresses: isPlaying, padPauses: isPlaying, hasShortcuts: true);
        }
    }

    public static string GetLastUsedFilePath() => Preferences.GetString(LastFilePathKey, "");

    /// <summary>The folder in which file dialogs begin. Empty if it is gone.</summary>
    public static string GetLastUsedFolder() =>
        Path.GetDirectoryName(GetLastUsedFilePath()) is { } folder && Directory.Exists(folder) ? folder : "";

    public static void SaveLastUsedFile(string path) => Preferences.SetString(LastFilePathKey, path);

    public virtual void OnBeat() { }

    /// <summary>Shows the tab for windows only if the level or the player's settings need it.</summary>
    public virtual void TryHideWindowTab() { }

    /// <summary>Asks what becomes of changes that aren't saved, and then goes on, unless the author wants to stay.</summary>
    public virtual void CheckIfNeedsToSaveFile(Action goOn) => goOn();

    /// <summary>Closes the editor and then goes on.</summary>
    public virtual void DoSceneChange(Action goOn) => goOn();

    public virtual void ShowLevelLoadingError(LevelErrorName error) { }
}
