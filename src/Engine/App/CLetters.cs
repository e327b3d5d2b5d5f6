using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// Tells the C library that texts are UTF-8, which .NET doesn't do. X11 measures the letters of input methods with it, and would never come to
/// an end with a Latin letter before a Japanese one.
/// </summary>
internal static partial class CLetters
{
    /// <summary>The category for letters. Numbers and dates stay as they are.</summary>
    private const int CharacterTypes = 0;

    public static void UseUtf8()
    {
        if (!OperatingSystem.IsLinux())
            return;
        // Older systems only have the languages that were installed.
        if (SetLocale(CharacterTypes, "C.UTF-8") == 0)
            SetLocale(CharacterTypes, "");
    }

    [LibraryImport("libc", EntryPoint = "setlocale", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint SetLocale(int category, string name);
}
