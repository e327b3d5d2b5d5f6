using System.Collections.Concurrent;
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Zomvara;

/// <summary>Speaks through the speech dispatcher's command, one text after the other, on a thread of its own.</summary>
public sealed class LinuxTTS : ZVBase, ISpeechBackEnd
{
    /// <summary>Runs a command of the host system from inside the store's container.</summary>
    private const string ContainerCommand = "steam-runtime-launch-client";
    private static readonly string[] containerArguments = ["--alongside-steam", "--host", "--"];

    public static LinuxTTS? instance;

    /// <summary>The command to run. Tests replace it.</summary>
    internal static string command = "spd-say";

    /// <summary>The texts for the thread. A null text cancels the one that is being spoken.</summary>
    private BlockingCollection<(string? Text, int Rate, int Volume)>? speechQueue;

    internal static void ResetStatics()
    {
        instance = null;
        command = "spd-say";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (instance.Exists())
        {
            Log.Error("[Accessibility] Trying to create another Linux TTS instance, when there already is one.");
            gameObject.Destroy();
            return;
        }
        instance = this;
        var queue = speechQueue = [];
        new Thread(() => Work(queue, command)) { IsBackground = true, Name = "Speech" }.Start();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (instance != this)
            return;
        Stop();
        speechQueue?.CompleteAdding();
        speechQueue = null;
        instance = null;
    }

    public void Speak(string msg) => speechQueue?.Add((msg, Speech.rate, Speech.volume));

    public void Stop()
    {
        while (speechQueue?.TryTake(out _) == true) { }
        speechQueue?.Add((null, 0, 0));
    }

    /// <summary>Always false, because the thread speaks the texts in their order by itself.</summary>
    public bool IsSpeaking() => false;

    internal static string[] SpeakArguments(int rate, int volume)
    {
        // With the dispatcher's usual priority, each new line cuts off the one before it.
        var arguments = new List<string> { "-e", "-P", "message" };
        if (rate != Speech.SystemRate)
            arguments.AddRange(["-r", Percent(rate / 100f)]);
        if (volume != Speech.SystemVolume)
            arguments.AddRange(["-i", Percent((volume - 1) / 9f)]);
        return [.. arguments];

        static string Percent(float share) => ((int)(-100 + 200 * Math.Clamp(share, 0, 1))).ToString(CultureInfo.InvariantCulture);
    }

    private static void Work(BlockingCollection<(string? Text, int Rate, int Volume)> queue, string command)
    {
        var inContainer = false;
        if (!Run(command, inContainer: false, ["--version"]))
        {
            inContainer = true;
            if (!Run(command, inContainer: true, ["--version"]))
            {
                Log.Warning("Failed to run `spd-say`; try running `sudo apt-get install speech-dispatcher`");
                return;
            }
        }
        foreach (var (text, rate, volume) in queue.GetConsumingEnumerable())
        {
            if (text is null)
                Run(command, inContainer, ["-C"]);
            // A line that begins with "!-!" would be an order to the dispatcher, and levels write what is spoken.
            else
                Run(command, inContainer, SpeakArguments(rate, volume), text.Replace("!-", "! -", StringComparison.Ordinal));
        }
    }

    /// <summary>Runs the command to its end. False when it could not be started.</summary>
    private static bool Run(string command, bool inContainer, string[] arguments, string? input = null)
    {
        var start = inContainer
            ? new ProcessStartInfo(ContainerCommand, [.. containerArguments, command, .. arguments])
            : new ProcessStartInfo(command, arguments);
        start.RedirectStandardInput = start.RedirectStandardOutput = start.RedirectStandardError = true;
        start.StandardInputEncoding =
            start.StandardOutputEncoding =
            start.StandardErrorEncoding =
                new UTF8Encoding(encoderShouldEmitUTF8Identifier: false);
        try
        {
            using var process = Process.Start(start)!;
            process.BeginOutputReadLine();
            process.BeginErrorReadLine();
            if (input is not null)
                process.StandardInput.Write(input);
            process.StandardInput.Close();
            process.WaitForExit();
            return true;
        }
        catch (Exception e) when (e is Win32Exception or IOException or InvalidOperationException)
        {
            return false;
        }
    }
}
