/*
 * Reads and writes four timing corrections in the general preferences, plus a flag that
 * calibration was done. Load relies on both: for settings of release 1 or older it copies the
 * first player's input value to the second, if the flag is set.
 */
namespace Zomvara;

// The timing corrections, in seconds.
public static partial class Persistence
{
    /// <summary>What was never stored reads as <see cref="ZVCalibration.NotSet"/>.</summary>
    public static void GetCalibrationValues(out float visual, out float input, out float inputP2, out float latency)
    {
        // Callers must compare with NotSet before they calculate with a value.
        visual = generalPrefs.GetFloat("calibration_v", ZVCalibration.NotSet);
        input = generalPrefs.GetFloat("calibration_i", ZVCalibration.NotSet);
        inputP2 = generalPrefs.GetFloat("calibration_i_P2", ZVCalibration.NotSet);
        latency = generalPrefs.GetFloat("latency", ZVCalibration.NotSet);
    }

    public static void SetCalibrationValues(float visual, float input, float inputP2, float latency)
    {
        generalPrefs.Set("calibration_i", input);
        generalPrefs.Set("calibration_i_P2", inputP2);
        generalPrefs.Set("latency", latency);
        generalPrefs.Set("calibration_v", visual);
        // One save after all four, so the file gets them together.
        generalPrefs.Save();
    }

    /// <summary>
    /// Does not save, unlike SetCalibrationValues.
    /// </summary>
    public static void SetLatencyValue(float latency) => generalPrefs.Set("latency", latency);

    public static readonly Setting<bool> didCalibration = Setting.Switch("did_calibration", false, savesAtOnce: true);

    public static bool GetDidCalibration() => didCalibration.value;

    public static void SetDidCalibration(bool value) => didCalibration.value = value;
}
