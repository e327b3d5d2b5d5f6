using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// When the X server ends, as it does when some players log out, its library ends the program at once. Before that, the game saves everything.
/// </summary>
internal static unsafe partial class LostDisplay
{
    private const string Library = "libX11.so.6";

    public static void Watch()
    {
        if (NativeLibrary.TryLoad(Library, out _))
            XSetIOErrorHandler(&Save);
    }

    [LibraryImport(Library)]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Save(nint display)
    {
        GameLoop.SaveForSuddenEnd("The display is gone, and the game ends");
        return 0;
    }
}
