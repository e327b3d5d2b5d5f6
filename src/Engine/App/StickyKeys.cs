using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// Shift is a key of the game, and five presses of it in a row let Windows ask whether the player needs Sticky Keys. While the game has the
/// keyboard, this shortcut is off, except for somebody who uses them.
/// </summary>
internal static unsafe partial class StickyKeys
{
    private const uint Get = 0x3A;
    private const uint Set = 0x3B;
    private const uint AreOn = 1;
    private const uint HaveShortcut = 4;

    private struct Settings
    {
        public uint size;
        public uint flags;
    }

    /// <summary>What the player has set, while the game has changed it. Windows keeps the change no longer than the session.</summary>
    private static Settings? usual;

    public static void AllowShortcut(bool allowed)
    {
        if (!OperatingSystem.IsWindows() || allowed == usual is null)
            return;
        if (usual is { } before)
        {
            SystemParametersInfoW(Set, before.size, &before, 0);
            usual = null;
            return;
        }
        var now = new Settings { size = (uint)sizeof(Settings) };
        if (SystemParametersInfoW(Get, now.size, &now, 0) == 0 || (now.flags & AreOn) != 0 || (now.flags & HaveShortcut) == 0)
            return;
        usual = now;
        now.flags &= ~HaveShortcut;
        SystemParametersInfoW(Set, now.size, &now, 0);
    }

    [LibraryImport("user32.dll")]
    private static partial int SystemParametersInfoW(uint action, uint size, Settings* settings, uint profile);
}
