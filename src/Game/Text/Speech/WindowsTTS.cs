using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Zomvara;

/// <summary>Speaks through a running screen reader, or through the speech interface of Windows. Elsewhere it does nothing.</summary>
public sealed class WindowsTTS : ZVBase, ISpeechBackEnd
{
    private const string ScreenReaderLibrary = "nvdaControllerClient";
    private const int SpeakAsync = 1;
    private const int PurgeBeforeSpeak = 2;
    private const int IsNotXml = 16;
    private const int RunningStateSpeaking = 2;

    /// <summary>The screen reader doesn't tell when it is done, so the time is estimated from the length of the text.</summary>
    private const float SecondsPerCharacter = 0.015f;

    public static WindowsTTS? instance;

    /// <summary>The voice object of Windows. Tests replace it.</summary>
    internal static dynamic? spVoice;
    private static Thread? lastAsked;
    private static int voiceFailures;
    private static float m_NVDAIsSpeakingTimer = -1;

    public static bool UseNVDA { get; set; }
    public static bool IsWindowsPlatform => OperatingSystem.IsWindows();

    internal static void ResetStatics()
    {
        instance = null;
        spVoice = null;
        lastAsked = null;
        voiceFailures = 0;
        m_NVDAIsSpeakingTimer = -1;
        UseNVDA = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (OperatingSystem.IsWindows())
            PrepareVoice();
        if (instance.Exists())
            gameObject.Destroy();
        else
            instance = this;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_NVDAIsSpeakingTimer > 0)
            m_NVDAIsSpeakingTimer -= Time.unscaledDeltaTime;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance == this)
            instance = null;
    }

    void ISpeechBackEnd.Speak(string msg) => Speak(msg);

    void ISpeechBackEnd.Stop() => Stop();

    bool ISpeechBackEnd.IsSpeaking() => IsSpeaking();

    public static void Speak(string msg)
    {
        if (!IsWindowsPlatform)
            return;
        if (UseNVDA)
        {
            nvdaController_speakText(msg);
            m_NVDAIsSpeakingTimer = Math.Max(m_NVDAIsSpeakingTimer, 0) + msg.Length * SecondsPerCharacter;
        }
        else
            Ask(msg, SpeakAsync | IsNotXml);
    }

    public static void Stop()
    {
        if (!IsWindowsPlatform)
            return;
        if (UseNVDA)
        {
            nvdaController_cancelSpeech();
            m_NVDAIsSpeakingTimer = 0;
        }
        else
            Ask("", SpeakAsync | PurgeBeforeSpeak);
    }

    public static bool IsSpeaking()
    {
        if (!IsWindowsPlatform)
            return false;
        return UseNVDA ? m_NVDAIsSpeakingTimer > 0 : IsVoiceSpeaking();
    }

    /// <summary>True speaks through Windows even if a screen reader is running.</summary>
    public static void ToggleSAPI(bool on) => UseNVDA = IsWindowsPlatform && !on && IsNVDADetected();

    public static bool IsNVDADetected()
    {
        try
        {
            return IsWindowsPlatform && nvdaController_testIfRunning() == 0;
        }
        catch (Exception e) when (e is DllNotFoundException or BadImageFormatException or EntryPointNotFoundException)
        {
            Log.Info($"[Accessibility] No screen reader is used, because {ScreenReaderLibrary}.dll cannot be loaded: {e.Message}");
            return false;
        }
    }

    /// <summary>Uses the voice that the player chose for the narrator of Windows.</summary>
    [SupportedOSPlatform("windows")]
    private static void PrepareVoice()
    {
        try
        {
            spVoice = Activator.CreateInstance(Type.GetTypeFromProgID("SAPI.SpVoice")!);
            using var narrator = Registry.CurrentUser.OpenSubKey(@"SOFTWARE\Microsoft\Narrator\NoRoam");
            var wanted = narrator?.GetValue("SpeechVoice")?.ToString() ?? "";
            dynamic category = Activator.CreateInstance(Type.GetTypeFromProgID("SAPI.SpObjectTokenCategory")!)!;
            category.SetId(@"HKEY_LOCAL_MACHINE\SOFTWARE\Microsoft\Speech_OneCore\Voices", false);
            foreach (var token in category.EnumerateTokens())
            {
                string id = token.Id;
                using var key = Registry.LocalMachine.OpenSubKey(id[(id.IndexOf('\\') + 1)..]);
                if (key?.GetValue("")?.ToString() == wanted)
                    spVoice!.Voice = token;
            }
        }
        catch (Exception e)
        {
            Log.Info("Error getting user chosen voice: " + e.Message);
        }
    }

    internal static bool IsVoiceSpeaking()
    {
        try
        {
            return spVoice is not null && (int)spVoice.Status.RunningState == RunningStateSpeaking;
        }
        catch (Exception e)
        {
            NoteFailure(e);
            return false;
        }
    }

    /// <summary>Speaks on a thread of its own, because the call can block.</summary>
    internal static void Ask(string text, int flags)
    {
        if (spVoice is not { } voice)
            return;
        var before = lastAsked;
        lastAsked = new Thread(() =>
        {
            // A text that interrupts follows right after a stop. If it came first, the stop would silence it.
            before?.Join();
            try
            {
                voice.Speak(text, flags);
            }
            catch (Exception e)
            {
                // An exception that leaves the thread would end the game.
                NoteFailure(e);
            }
        });
        lastAsked.IsBackground = true;
        lastAsked.Start();
    }

    /// <summary>Logs only the first failure. A voice that fails, for example without a sound device, does so for every text.</summary>
    private static void NoteFailure(Exception e)
    {
        if (Interlocked.Increment(ref voiceFailures) == 1)
            Log.Warning("[Accessibility] The voice of Windows does not work: " + e.Message);
    }

    [DllImport(ScreenReaderLibrary)]
    private static extern int nvdaController_testIfRunning();

    [DllImport(ScreenReaderLibrary, CharSet = CharSet.Unicode)]
    private static extern int nvdaController_speakText(string text);

    [DllImport(ScreenReaderLibrary)]
    private static extern int nvdaController_cancelSpeech();
}
