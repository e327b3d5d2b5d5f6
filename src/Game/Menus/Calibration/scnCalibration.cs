namespace Zomvara;

/// <summary>Measures how late the player sees the picture and hears the sound.</summary>
public class scnCalibration : scnBase
{
    public enum CalibrationPage
    {
        None,
        Intro,
        PreferenceSelection,
        Visual,
        Input,
    }

    public static new scnCalibration? instance;

    /// <summary>Where the player goes afterwards. An empty name is the first level of a new story.</summary>
    public static string nextSceneName = "";

    public CalibrationPage page;

    internal static void ResetStatics()
    {
        instance = null;
        nextSceneName = "";
    }

    public override InputContext inputContext => new(mousePresses: page == CalibrationPage.Input, padPresses: true, padPauses: true);
}
