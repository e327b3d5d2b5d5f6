using System.ComponentModel;
using System.Diagnostics;

namespace Zomvara;

/// <summary>Speaks through the system's command "say".</summary>
public sealed class MacOSTTS : ZVBase, ISpeechBackEnd
{
    public static MacOSTTS? instance;

    private Process? speaker;
    private bool m_IsSpeaking;

    internal static void ResetStatics() => instance = null;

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
            own = speaker = Process.Start(new ProcessStartInfo("say") { RedirectStandardInput = true })!;
            own.StandardInput.Write(textToSpeak);
            own.StandardInput.Close();
        }
        catch (Exception e) when (e is Win32Exception or IOException)
        {
            Log.Warning($"[Accessibility] The system does not speak: {e.Message}");
            yield break;
        }
        m_IsSpeaking = true;
        yield return Wait.Until(() => own.HasExited);
        if (speaker == own)
            m_IsSpeaking = false;
    }
}
