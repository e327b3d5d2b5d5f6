/*
 * Keeps the path of one chosen level file and starts it on request. PickFile sets the path,
 * ShowFile writes it on the screen, and OnFrame hands it to the level loader when Space is
 * pressed. The path is static, so a new instance of the scene finds it again in OnStart and can
 * play the same file without another choice.
 */
namespace Zomvara;

/// <summary>
/// Loads the levels of a tournament: L picks a file, Space plays it, again and again. No menu leads here: "--scene scnZVSRT" does.
/// </summary>
public sealed class ZVWrldSRT : scnBase
{
    private const string LoadLevelString = "Press L to load a level";
    private static readonly Key[] keysToForget = [Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4];

    /// <summary>The chosen level. It is still there after the level was played.</summary>
    public static string? loadedFilePath;

    public Text pressSpace = null!;
    /// <summary>
    /// Keeps a second press from starting the level again while the scene is being left. A new
    /// instance begins with false.
    /// </summary>
    private bool didPressSpace;

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Style", "IDE0051")]
    private static void ResetStatics() => loadedFilePath = null;

    internal static void Register() =>
        Scenes.Register(
            GC.SceneSRT,
            static () =>
            {
                var scene = MenuStage.Make<ZVWrldSRT>(GC.SceneSRT, Theme.Ink);
                scene.pressSpace = MenuWords.Make(
                    MenuStage.MakeCanvas(scene).transform,
                    "PressSpace",
                    20,
                    80,
                    312,
                    Theme.Paper,
                    height: 40
                );
            }
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        currentLevelSelect = GC.SceneSRT;
    }

    protected override void OnStart()
    {
        base.OnStart();
        conductor.SetBPM(82);
        ShowFile();
        // The error is appended after ShowFile, which replaces the whole text and would wipe it
        // out.
        if (errorLoadingLevel)
            pressSpace.text += "\n" + TakeLevelError();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // All four keys have to be down in the same frame. The message replaces the file's name,
        // but loadedFilePath stays, so Space still starts that level.
        if (keysToForget.All(Engine.Input.GetKey))
        {
            pressSpace.text = "<color=red>Defaults deleted</color>\n" + LoadLevelString;
            Preferences.DeleteAll();
        }
        if (Engine.Input.GetKeyDown(Key.L))
            StartRoutine(PickFile());
        else if (Engine.Input.GetKeyDown(Key.S))
            GoToSleevePaint();
        else if (Engine.Input.GetKeyDown(Key.Escape))
            GoToMainMenu();
        else if (!didPressSpace && loadedFilePath is not null && Engine.Input.GetKeyDown(Key.Space))
        {
            didPressSpace = true;
            GoToLevelWithExternalPath(loadedFilePath);
        }
        scrVfxControl.CheckKeyComboForResolutionChange();
    }

    /// <summary>
    /// Runs as a routine, so frames go on while the dialog is open. A dialog closed without a path
    /// ends it early and leaves the earlier choice and its text as they were.
    /// </summary>
    private IEnumerator<Wait> PickFile()
    {
        var dialog = FileDialog.OpenFile(
            ZVString.Get("editor.dialog.openFile"),
            scnEditor.GetLastUsedFolder(),
            kinds: new FileKind(
                ZVString.Get("editor.dialog.levelFileFormat"),
                $"{GC.LevelFileExtension};{GC.ZVZipFileExtension};{GC.JSONFileExtension}"
            )
        );
        yield return Wait.Until(() => dialog.isDone);
        if (dialog.path is not { } path)
            yield break;
        // A package is unpacked when it is played.
        loadedFilePath = path;
        ShowFile();
    }

    /// <summary>
    /// Shows the file's name without its folders, so "cup/final.zip" reads as "final.zip". Without
    /// a chosen file, just the hint for L remains.
    /// </summary>
    private void ShowFile() =>
        pressSpace.text = loadedFilePath is { } path
            ? $"{LoadLevelString}\nPress space to start <color=yellow>{Path.GetFileName(path)}</color>"
            : LoadLevelString;
}
