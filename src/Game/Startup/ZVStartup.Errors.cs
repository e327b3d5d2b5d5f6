namespace Zomvara;

// Shows the error screen when the log reports a serious error. It is not connected to the log yet.
public static partial class ZVStartup
{
    public static ErrorCanvas? errorCanvas;

    public static void LogMessageReceived(LogKind type, string text, string stackTrace)
    {
        if (type < LogKind.Error)
            return;
        if (!errorCanvas.Exists())
            errorCanvas = ZVC.data.errorCanvas?.Make<ErrorCanvas>();
        errorCanvas?.StartErrorProcess($"{type}:\n{text}\n{stackTrace}");
    }

    public static void ClearErrorDictionary()
    {
        try
        {
            if (!Directory.Exists(ErrorCanvas.ErrorDirectoryPath))
                return;
            ZVUtils.SetDirectoryAttributes(ErrorCanvas.ErrorDirectoryPath);
            Directory.Delete(ErrorCanvas.ErrorDirectoryPath, recursive: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Error deleting errors folder: " + e.Message);
        }
    }
}
