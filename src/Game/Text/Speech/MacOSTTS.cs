/*
 * Starts one process of the speech command for each text and writes the text to its standard
 * input. Speak stops the running voice and starts SpeakText as a routine, which waits for the
 * process to exit. The fields speaker and m_IsSpeaking describe the latest process only, so a new
 * text cuts off the one before it.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;

namespace Zomvara;

/// <summary>Speaks through the system's command "say".</summary>
public sealed class MacOSTTS : ZVBase, ISpeechBackEnd
{
    private const float UsualWordsAMinute = 175;

    public static MacOSTTS? instance;

    /// <summary>The command to run. Tests replace it.</summary>
    internal static string command = "say";

    private Process? speaker;
    private bool m_IsSpeaking;

    internal static void ResetStatics()
    {
        instance = null;
        command = "say";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (instance.Exists())
        {
            Log.Error("[Accessibility] Trying to create another MacOS TTS instance, when there already is one.");
            gameObject.Destroy();
            return;
        }
        instance = this;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Stop();
    }

    public void Speak(string msg)
    {
        Stop();
        StartRoutine(SpeakText(msg));
    }

    /// <summary>
    /// Kills the process, as it would otherwise speak on by itself. May be called when nothing is
    /// being spoken.
    /// </summary>
    public void Stop()
    {
        if (speaker is { HasExited: false })
            speaker.Kill();
        speaker = null;
        m_IsSpeaking = false;
    }

    public bool IsSpeaking() => m_IsSpeaking;

    public IEnumerator<Wait> SpeakText(string textToSpeak)
    {
        Process own;
        try
        {
            // The local variable keeps this routine's own process, because a later Speak replaces
            // the field while this one still waits.
            own = speaker = Process.Start(new ProcessStartInfo(command, RateArguments()) { RedirectStandardInput = true })!;
            // The volume command is put in front after the text has lost its brackets, so its own
            // brackets survive.
            own.StandardInput.Write(VolumeCommand() + WithoutCommands(textToSpeak));
            own.StandardInput.Close();
        }
        catch (Exception e) when (e is Win32Exception or IOException)
        {
            Log.Warning($"[Accessibility] The system does not speak: {e.Message}");
            yield break;
        }
        m_IsSpeaking = true;
        yield return Wait.Until(() => own.HasExited);
        // If another text has taken over, its flag must stay set, so only the current process
        // clears it.
        if (speaker == own)
            m_IsSpeaking = false;
    }

    /// <summary>A rate of 50 is the usual speed, 100 is twice as fast, and 1 about half as fast.</summary>
    private static string[] RateArguments()
    {
        if (Speech.rate == Speech.SystemRate)
            return [];
        // A rate of 75 gives a pace of about 1.414, so 175 words become 247 and the arguments "-r
        // 247".
        var words = UsualWordsAMinute * Speech.pace;
        return ["-r", ((int)MathF.Round(words)).ToString(CultureInfo.InvariantCulture)];
    }

    /// <summary>
    /// A volume of 7 gives "[[volm 0.7]] ". The invariant culture keeps the decimal point in every
    /// system language.
    /// </summary>
    private static string VolumeCommand() =>
        Speech.volume == Speech.SystemVolume ? "" : string.Create(CultureInfo.InvariantCulture, $"[[volm {Speech.volume / 10f}]] ");

    /// <summary>Texts of levels are spoken too, and must not change the voice by commands in double brackets.</summary>
    private static string WithoutCommands(string text) => text.Replace('[', ' ').Replace(']', ' ');
}
