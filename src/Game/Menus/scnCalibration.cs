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

    public CalibrationPage page;

    public override InputContext inputContext => new(mousePresses: page == CalibrationPage.Input, padPresses: true, padPauses: true);
}
