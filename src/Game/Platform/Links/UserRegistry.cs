using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Zomvara;

/// <summary>A value that Windows keeps for the current user.</summary>
/// <param name="Name">Empty for the key's own value.</param>
/// <param name="Value">A text or a whole number.</param>
internal readonly record struct RegistryEntry(string Key, string Name, object Value);

/// <summary>Where Windows keeps the settings of the current user. Other systems never load the types behind it.</summary>
[SupportedOSPlatform("windows")]
internal static class UserRegistry
{
    public static void Write(IEnumerable<RegistryEntry> entries)
    {
        foreach (var (path, name, value) in entries)
        {
            using var key = Registry.CurrentUser.CreateSubKey(path);
            key.SetValue(name, value);
        }
    }

    public static bool HasKey(string path)
    {
        using var key = Registry.CurrentUser.OpenSubKey(path);
        return key is not null;
    }

    public static object? Read(string path, string name)
    {
        using var key = Registry.CurrentUser.OpenSubKey(path);
        return key?.GetValue(name);
    }
}
