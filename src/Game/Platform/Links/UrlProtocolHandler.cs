using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Zomvara;

/// <summary>Makes links that begin with "zomvara://" open the game.</summary>
public static class UrlProtocolHandler
{
    private const string Protocol = "zomvara";

    public static void SetupProtocol()
    {
        if (OperatingSystem.IsWindows())
            WriteRegistry();
    }

    /// <summary>What the link says with which the game was started, without its protocol. Empty if there was none.</summary>
    public static string GetArgument() =>
        App.arguments.FirstOrDefault(static a => a.StartsWith(Protocol, StringComparison.Ordinal))?.Replace(Protocol + "://", "") ?? "";

    /// <summary>What the system keeps for the protocol: keys below the user's own, names and values.</summary>
    internal static (string Key, string Name, string Value)[] Entries(string program) =>
        [
            ("", "", $"URL:{Protocol} Protocol"),
            ("", "URL Protocol", ""),
            (@"\DefaultIcon", "", program + ",1"),
            (@"\Shell\Open\Command", "", $"\"{program}\" \"%1\""),
        ];

    /// <summary>A method of its own, so that other systems never load the types of the registry.</summary>
    [SupportedOSPlatform("windows")]
    private static void WriteRegistry()
    {
        try
        {
            foreach (var (path, name, value) in Entries(Environment.ProcessPath ?? ""))
            {
                using var key = Registry.CurrentUser.CreateSubKey(@"Software\Classes\" + Protocol + path);
                key.SetValue(name, value);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            Log.Error("Error setting up zomvara protocol: " + e.Message);
        }
    }
}
