/*
 * Build makes the panel hidden and wires its buttons. StartErrorProcess then replaces the folder
 * of the previous report and starts Report, which spreads its work over frames: first the
 * screenshot, then the copy of the log, and last the panel with the message. That order keeps the
 * panel out of its own screenshot.
 */
namespace Zomvara;

/// <summary>
/// Turns a grave error into a report that a player can send: a folder with a screenshot and the log, and a panel that opens it.
/// </summary>
public sealed class ErrorCanvas : ZVBase
{
    public const string ErrorsDirectoryName = "Errors";
    public const string ScreenshotName = "Screenshot.png";
    public const string LogFileName = "errorOutput.log";

    /// <summary>
    /// Build fills this and errorText.
    /// </summary>
    public GameObject containerImage = null!;
    public Text errorText = null!;

    /// <summary>
    /// Report sets this before it shows the panel, so the path is there when the button can be
    /// pressed.
    /// </summary>
    private string originalLogPath = "";

    public static string ErrorDirectoryPath => Path.Combine(Persistence.DataPath, ErrorsDirectoryName);

    /// <summary>The template: a panel over everything, with two buttons.</summary>
    public static void Build(GameObject root)
    {
        var canvas = Canvas.Make("Errors", root.transform, 30000, 2);
        var panel = UI.Panel(canvas.transform);
        panel.rectTransform.Fill(20, 20, 20, 20);
        root.AddComponent<ErrorCanvas>(screen =>
        {
            screen.containerImage = panel.gameObject;
            screen.errorText = UI.Label(panel.transform, "");
            screen.errorText.rectTransform.Fill(10, 40, 10, 10);
            screen.errorText.wrap = true;
            screen.errorText.truncate = true;
            UI.Button(panel.transform, "Quit", screen.Quit).rectTransform.Put(TextAnchor.LowerRight, -10, 10, 60, UI.ButtonHeight);
            UI.Button(panel.transform, "Show the files", screen.ShowInputFileLocation)
                .rectTransform.Put(TextAnchor.LowerLeft, 10, 10, 100, UI.ButtonHeight);
            panel.gameObject.SetActive(false);
        });
    }

    /// <summary>
    /// Deletes the old folder first, so that it holds one report at a time. If this step throws,
    /// the error is only logged and Report doesn't start.
    /// </summary>
    public void StartErrorProcess(string message)
    {
        try
        {
            if (Directory.Exists(ErrorDirectoryPath))
            {
                ZVUtils.SetDirectoryAttributes(ErrorDirectoryPath);
                Directory.Delete(ErrorDirectoryPath, recursive: true);
            }
            Directory.CreateDirectory(ErrorDirectoryPath);
            StartRoutine(Report(message));
        }
        catch (Exception e)
        {
            Log.Info("StartErrorProcess: " + e.Message);
        }
    }

    public void Quit() => App.Quit();

    /// <summary>
    /// Opens the folder of the game's own log, not ErrorDirectoryPath, where the copy lies.
    /// </summary>
    public void ShowInputFileLocation() => ZVUtils.RevealInExplorer(Path.GetDirectoryName(originalLogPath));

    private IEnumerator<Wait> Report(string message)
    {
        // The picture is taken at the end of the frame, while the panel is still inactive.
        yield return Wait.FrameEnd;
        GraphicsDevice.SavePng(GraphicsDevice.Finished, Path.Combine(ErrorDirectoryPath, ScreenshotName));
        yield return Wait.Frame;
        originalLogPath = Path.Combine(Persistence.DataPath, GameStart.LogFileName);
        var copyPath = Path.Combine(ErrorDirectoryPath, LogFileName);
        try
        {
            // Without a log the report has only the screenshot. A failed copy is logged and
            // caught, so the player still gets the panel.
            if (File.Exists(originalLogPath))
                File.Copy(originalLogPath, copyPath, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"Error copying output log from {originalLogPath} to {copyPath}:  {e.Message}");
        }
        containerImage.SetActive(true);
        errorText.text = message;
    }
}
