using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>
/// When the X server ends, as it does when some players log out, its library ends the program at once. Before that, the game saves everything.
/// </summary>
internal static unsafe partial class LostDisplay
{
    private const string Library = "libX11.so.6";

    private static bool isSaving;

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
        if (isSaving)
            return 0;
        isSaving = true;
        try
        {
            Log.Error("The display is gone, and the game ends");
            App.Quit();
            GameLoop.SaveAll();
        }
        catch (Exception e)
        {
            Log.Exception(e, nameof(LostDisplay));
        }
        return 0;
    }
}
