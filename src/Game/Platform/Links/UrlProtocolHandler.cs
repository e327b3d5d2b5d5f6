using System.Text.RegularExpressions;

namespace Zomvara;

/// <summary>Makes links that begin with "zomvara://" open the game.</summary>
public static partial class UrlProtocolHandler
{
    private const string Protocol = "zomvara";

    public static void SetupProtocol()
    {
        if (!OperatingSystem.IsWindows())
            return;
        try
        {
            UserRegistry.Write(Entries(Environment.ProcessPath ?? ""));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            Log.Error("Error setting up zomvara protocol: " + e.Message);
        }
    }

    /// <summary>
    /// A link on a web page can have quotes in it, and everything behind them would be options of its own. So beside a link, no other argument
    /// counts.
    /// </summary>
    public static string[] WithoutForeignOptions(string[] arguments) => Array.Find(arguments, IsLink) is { } link ? [link] : arguments;

    public static bool IsLink(string argument) => argument.StartsWith(Protocol + ":", StringComparison.OrdinalIgnoreCase);

    /// <summary>What the link says with which the game was started, without its protocol. Empty if there was none.</summary>
    public static string GetArgument()
    {
        var link = App.arguments.FirstOrDefault(static a => a.StartsWith(Protocol, StringComparison.Ordinal));
        var said = link?.Replace(Protocol + "://", "") ?? "";
        // To web browsers, "https:" in "zomvara://https://..." is a host with an empty port, and they leave out the colon.
        return BareScheme().Replace(said, "$1://");
    }

    [GeneratedRegex("^(https?)//")]
    private static partial Regex BareScheme();

    internal static RegistryEntry[] Entries(string program)
    {
        const string Key = @"Software\Classes\" + Protocol;
        return
        [
            new(Key, "", $"URL:{Protocol} Protocol"),
            new(Key, "URL Protocol", ""),
            new(Key + @"\DefaultIcon", "", program + ",1"),
            new(Key + @"\Shell\Open\Command", "", $"\"{program}\" \"%1\""),
        ];
    }
}
