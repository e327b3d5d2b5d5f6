/*
 * Turns the errors of a level into one text and shows it in a scroll view. ShowErrors groups them
 * by setting, fits the content's height to the text and returns to the top at the end of the
 * frame. Scroll then moves the view by hand, frame by frame.
 */
using System.Text;

namespace Zomvara;

/// <summary>Lists what is wrong with a level, under headings, in a text that scrolls.</summary>
public sealed class LevelErrorPresentation : ZVBase
{
    /// <summary>
    /// Units of content, not a share of it, so long and short lists scroll equally fast.
    /// </summary>
    private const float UnitsASecond = 90;

    public Text errorsText = null!;
    public ScrollView scrollRect = null!;

    private Routine? scrolling;

    /// <param name="mainZVLevelPath">The name of the level's file, for faults of the file itself.</param>
    public void ShowErrors(IReadOnlyCollection<LevelErrorName> levelErrors, in ZVLevelSettings levelSettings, string mainZVLevelPath)
    {
        Log.Info($"level with name: {levelSettings.levelName} has {levelErrors.Count} errors");
        var text = new StringBuilder();
        foreach (var setting in LevelErrorContainer.Shared.showableErrors)
        {
            // The order comes from the shared container, not from the level's own collection.
            var found = setting.errors.FindAll(error => levelErrors.Contains(error.name));
            if (!setting.required || found.Count == 0)
                continue;
            text.Append(ZVString.Get(setting.settingNameToken)).Append(": \n");
            foreach (var error in found)
                text.Append(error.GetLocalized(FileOf(error.name, levelSettings, mainZVLevelPath))).Append('\n');
            text.Append('\n');
        }
        MenuWords.SetInFont(errorsText, text.ToString());
        // Read after the text is set, as the preferred height depends on it.
        scrollRect.content.SetSize(height: errorsText.preferredHeight);
        scrolling?.Stop();
        scrolling = StartRoutine(ScrollToTop());
    }

    /// <summary>Scrolls up (-1) or down (1) as long as this is called in every frame.</summary>
    public void Scroll(int direction)
    {
        // The position runs from 1 at the top to 0, so a distance is divided by the hidden height:
        // with 100 hidden, 0.02 seconds move it by 1.8 / 100 = 0.018. If all fits, nothing moves
        // and nothing is divided by zero.
        var hidden = scrollRect.content.height - scrollRect.viewport.height;
        if (hidden > 0)
            scrollRect.verticalNormalizedPosition -= direction * UnitsASecond * Time.unscaledDeltaTime / hidden;
    }

    private IEnumerator<Wait> ScrollToTop()
    {
        yield return Wait.FrameEnd;
        scrollRect.verticalNormalizedPosition = 1;
    }

    /// <summary>
    /// Errors that concern no file, and settings without a name, give an empty text.
    /// </summary>
    private static string FileOf(LevelErrorName error, in ZVLevelSettings settings, string mainFile) =>
        error switch
        {
            LevelErrorName.PreviewImageFileNotFound => settings.previewImageName,
            LevelErrorName.SyringeIconFileNotFound => settings.syringeIconName,
            LevelErrorName.PreviewSongFileNotFound => settings.previewSongName,
            LevelErrorName.Separate2PLevelNotFound => settings.separate2PLevelFilename,
            LevelErrorName.LevelDataNull
            or LevelErrorName.LevelSettingsNull
            or LevelErrorName.LevelEventsNull
            or LevelErrorName.LevelRowsNull => mainFile,
            _ => null,
        } ?? "";
}
