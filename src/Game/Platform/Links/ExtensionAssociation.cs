using System.Globalization;
using System.Runtime.InteropServices;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Makes level files open in the editor, on systems with a registry.</summary>
public static class ExtensionAssociation
{
    /// <summary>The program in the system's lists of programs. There is no file of this name: the game itself opens as the editor.</summary>
    private const string ProgramName = "Zomvara Editor.exe";
    private const string LevelClass = @"Software\Classes\.zvlevel";
    private const string Program = @"Software\Classes\Applications\" + ProgramName;
    private const string Explorer = @"Software\Microsoft\Windows\CurrentVersion\Explorer\FileExts\.zvlevel";
    private const string OpenCommand = Program + @"\shell\open\command";
    private const string VersionName = "version";
    private const int AssociationsChanged = 0x8000000;

    /// <summary>Tells the system about the editor, unless it knows this version already.</summary>
    public static void CheckExtensionAssociation()
    {
        if (!OperatingSystem.IsWindows())
            return;
        try
        {
            if (UserRegistry.HasKey(Explorer + @"\UserChoice") && IsCurrent(UserRegistry.Read(OpenCommand, VersionName)))
                return;
            UserRegistry.Write(Entries(Environment.ProcessPath ?? ""));
            SHChangeNotify(AssociationsChanged, 0, 0, 0);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or System.Security.SecurityException)
        {
            Log.Error("Level files cannot be made to open in the editor: " + e.Message);
        }
    }

    /// <summary>The first argument of the program that has this extension anywhere, or null. A link can have it too, but is no file.</summary>
    public static string? CheckForFileExtension(string extension) =>
        App.arguments.FirstOrDefault(argument =>
            argument.Contains(extension, StringComparison.Ordinal) && !UrlProtocolHandler.IsLink(argument)
        );

    [DllImport("shell32.dll")]
    public static extern void SHChangeNotify(int eventId, uint flags, nint item1, nint item2);

    internal static bool IsCurrent(object? version) =>
        int.TryParse(Convert.ToString(version, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out var known)
        && known >= ZVEditorConstants.CurrentVersion;

    internal static RegistryEntry[] Entries(string program)
    {
        var icon = program + ",0";
        var command = $"\"{program}\" --scene scnEditor \"%1\"";
        return
        [
            new(LevelClass + @"\DefaultIcon", "", icon),
            new(LevelClass + @"\PerceivedType", "", "Text"),
            new(Program, "", "Zomvara Level"),
            new(OpenCommand, "", command),
            new(OpenCommand, VersionName, ZVEditorConstants.CurrentVersion),
            new(Program + @"\shell\edit\command", "", command),
            new(Program + @"\DefaultIcon", "", icon),
            .. new[] { "", "a", "b", "c", "d" }.Select(static name => new RegistryEntry(Explorer + @"\OpenWithList", name, ProgramName)),
            new(Explorer + @"\OpenWithList", "MRUList", "abcde"),
        ];
    }
}
