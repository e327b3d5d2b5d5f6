using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Zomvara.Published.Tests;

/// <summary>Compiles the game ahead of time, as players get it.</summary>
public static class Publishing
{
    /// <summary>The folder of the whole project.</summary>
    public static readonly string Top = Path.GetFullPath("../..", Path.GetDirectoryName(ThisFile())!);

    /// <summary>Returns the path of the program.</summary>
    public static string Publish()
    {
        using var publish = Process.Start(Path.Combine(Top, ".ci", "publish"))!;
        publish.WaitForExit();
        if (publish.ExitCode != 0)
            throw new InvalidOperationException("The game could not be published");
        return Path.Combine(Top, "build", "game", "zomvara.dll");
    }

    private static string ThisFile([CallerFilePath] string path = "") => path;
}
