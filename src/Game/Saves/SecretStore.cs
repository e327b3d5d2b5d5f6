using System.ComponentModel;
using System.Diagnostics;

namespace Zomvara;

/// <summary>Keeps a secret in the desktop's keyring, through its command "secret-tool". Without a keyring nothing is stored.</summary>
internal static class SecretStore
{
    private const int TimeoutMilliseconds = 2000;

    /// <summary>The command to run. Tests replace it.</summary>
    internal static string Command { get; set; } = "secret-tool";

    internal static void ResetStatics() => Command = "secret-tool";

    public static string? Find(string name) =>
        Run(["lookup", "application", "zomvara", "key", name], null) is { Length: > 0 } found ? found : null;

    /// <summary>Stores a secret. An empty text deletes it.</summary>
    public static bool Keep(string name, string secret) =>
        secret.Length == 0
            ? Run(["clear", "application", "zomvara", "key", name], null) is not null
            : Run(["store", "--label=Zomvara", "application", "zomvara", "key", name], secret) is not null;

    /// <summary>
    /// Runs the command, and returns null if it fails. The secret goes through standard input, because every program can read arguments.
    /// </summary>
    private static string? Run(string[] arguments, string? input)
    {
        if (!OperatingSystem.IsLinux())
            return null;
        try
        {
            using var process = Process.Start(
                new ProcessStartInfo(Command, arguments)
                {
                    RedirectStandardInput = true,
                    RedirectStandardOutput = true,
                    RedirectStandardError = true,
                }
            )!;
            if (input is not null)
                process.StandardInput.Write(input);
            process.StandardInput.Close();
            var output = process.StandardOutput.ReadToEndAsync();
            if (process.WaitForExit(TimeoutMilliseconds) && process.ExitCode == 0)
                return output.GetAwaiter().GetResult();
            if (!process.HasExited)
                process.Kill();
        }
        catch (Exception e) when (e is Win32Exception or IOException or InvalidOperationException)
        {
            Log.Info("[SecretStore] No keyring here; secrets last for this run.");
        }
        return null;
    }
}
