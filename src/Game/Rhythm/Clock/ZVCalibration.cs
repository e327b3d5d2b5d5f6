namespace Zomvara;

/// <summary>The corrections of time for the player's screen, sound and reactions, in seconds.</summary>
public static class ZVCalibration
{
    /// <summary>The value of settings that have never been saved.</summary>
    public const int NotSet = 999;

    /// <summary>Players who hit their key with force press this much later than players who only touch it.</summary>
    private const float SlamSeconds = 0.03f;

    /// <summary>Who presses this much later than usual has probably waited for the sound, or counts wrong.</summary>
    private const float DoubtfullyLateSeconds = 0.1f;

    /// <summary>Many people press a little early. Nobody presses this early on purpose.</summary>
    private const float DoubtfullyEarlySeconds = 0.2f;

    private const float Step = 0.01f;

    private const float FineStep = 0.001f;

    private const float LatencyStep = 0.1f;

    /// <summary>How long a sound takes from our mixer to the player's ear.</summary>
    private const float OutputSeconds = 0.02f;

    /// <summary>
    /// Half a frame. Levels once judged each press in the frame after it, and the offsets that players have measured contain this delay.
    /// </summary>
    private const double PressSeconds = 0.008;

    private readonly record struct Preset(float Latency, float Visual, float? Input = null);

    private static readonly Dictionary<Platform, Preset> presets = new()
    {
        [Platform.Mac] = new(0.6f, 0.02f),
        [Platform.Windows] = new(0.6f, 0.09f),
        [Platform.Android] = new(1.0f, 0.23f, 0.23f),
        [Platform.iOS] = new(1.0f, 0.05f, 0.07f),
        [Platform.Switch] = new(1.0f, 0.04f, 0.06f),
        [Platform.WebGL] = OperatingSystem.IsMacOS() ? new(0.6f, 0.02f) : new(0.6f, 0.09f),
    };

    /// <summary>How long before a bar its sounds are scheduled.</summary>
    public static float latency;

    public static float calibration_v;

    public static float calibration_i;

    public static float calibration_i_P2_internal;

    public static float calibration_i_P2 => GC.d_separateP2Calibration ? calibration_i_P2_internal : calibration_i;

    private static Preset PlatformPreset => presets.GetValueOrDefault(ZVBase.platform, presets[Platform.Windows]);

    private static float UsualInput => PlatformPreset.Input ?? PlatformPreset.Visual;

    internal static void ResetStatics() => latency = calibration_v = calibration_i = calibration_i_P2_internal = 0;

    /// <summary>
    /// Reads the settings. At the first start, the presets of the platform are used. The latency always comes from the platform.
    /// </summary>
    public static void Setup()
    {
        Persistence.GetCalibrationValues(out calibration_v, out calibration_i, out calibration_i_P2_internal, out latency);
        if (calibration_v == NotSet)
            SetToPresets(slam: true, saveOnlyVisualOffset: false);
        // Files of older versions lack some offsets. Without an offset no press would ever count.
        if (calibration_i == NotSet)
            calibration_i = calibration_v + SlamSeconds;
        if (calibration_i_P2_internal == NotSet)
            calibration_i_P2_internal = calibration_i;
        SetLatencyToPlatform();
        Persistence.SetLatencyValue(latency);
        // The offsets assume that sounds take as long as usual on this platform. Ours are faster, so the sound clock runs ahead by the
        // difference.
        Audio.Lead = MathF.Max(0, PlatformPreset.Visual - OutputSeconds);
        Input.Lag = PressSeconds;
    }

    public static void SetLatencyToPlatform() => latency = ZVBase.platform is Platform.Android or Platform.iOS ? 1.0f : 0.6f;

    public static void SetToPresets(bool slam, bool saveOnlyVisualOffset)
    {
        var inputBefore = calibration_i;
        var preset = PlatformPreset;
        latency = preset.Latency;
        calibration_v = preset.Visual;
        if (preset.Input is { } input)
            calibration_i = input;
        if (ZVBase.platform == Platform.Switch)
            Log.Info("Calibration set to Nintendo Switch (non-docked) defaults.");

        var force = slam ? SlamSeconds : 0;
        if (!scnBase.isMobile && ZVBase.platform != Platform.Switch)
            calibration_i = calibration_v + force;
        if (calibration_i == NotSet)
        {
            Log.Warning("CHECK YOUR isMOBILE FLAG ISNT RETURN TRUE CUZ THIS SHOULD NOT BE HAPPENING ON DESKTOPS");
            calibration_i = calibration_v + force;
        }
        if (saveOnlyVisualOffset)
            calibration_i = inputBefore;
        calibration_i_P2_internal = calibration_i;
        Save();
    }

    public static void SetToDefaultCalibrationValues(int choice)
    {
        if (choice is 1 or 2)
            SetToPresets(choice == 1, saveOnlyVisualOffset: false);
    }

    /// <summary>Whoever presses so late may have waited for the sound instead of pressing with it. A slow wireless speaker has the same effect.</summary>
    public static bool IsDoubtfullyLate(float inputOffset) => inputOffset > UsualInput + DoubtfullyLateSeconds;

    public static bool IsDoubtfullyEarly(float inputOffset) => inputOffset < UsualInput - DoubtfullyEarlySeconds;

    public static void Save() => Persistence.SetCalibrationValues(calibration_v, calibration_i, calibration_i_P2_internal, latency);

    public static void IncreaseCalibration(bool finer) => Change(ref calibration_i, finer ? FineStep : Step);

    public static void DecreaseCalibration(bool finer) => Change(ref calibration_i, finer ? -FineStep : -Step);

    public static void IncreaseCalibrationP2() => Change(ref calibration_i_P2_internal, Step);

    public static void DecreaseCalibrationP2() => Change(ref calibration_i_P2_internal, -Step);

    public static void IncreaseLatency() => Change(ref latency, LatencyStep);

    /// <summary>Sounds can't be scheduled after they begin.</summary>
    public static void DecreaseLatency() => Change(ref latency, -MathF.Min(LatencyStep, latency));

    public static void IncreaseCalibrationV() => Change(ref calibration_v, Step);

    public static void DecreaseCalibrationV() => Change(ref calibration_v, -Step);

    private static void Change(ref float value, float by)
    {
        value += by;
        Save();
    }
}
