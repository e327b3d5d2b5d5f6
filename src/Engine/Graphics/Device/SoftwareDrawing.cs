using System.Runtime.InteropServices;

namespace Zomvara.Engine;

/// <summary>Help for computers without a graphics card, where Mesa draws on the processor.</summary>
internal static partial class SoftwareDrawing
{
    private const int TrimThreshold = -1;
    private const int TopPad = -2;
    private const int LargestKept = -3;
    private const int Megabyte = 1 << 20;

    /// <summary>Every core is busy with the picture.</summary>
    public static bool isOn { get; private set; }

    public static void Start(string renderer)
    {
        isOn = renderer.Contains("llvmpipe");
        if (isOn)
            KeepMemory();
    }

    /// <summary>
    /// Each frame takes and frees many megabytes of C memory. Left alone, the library gives them back to the system every time, and getting
    /// them again costs more than the drawing.
    /// </summary>
    private static void KeepMemory()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetMemoryOption(TrimThreshold, 512 * Megabyte);
            SetMemoryOption(LargestKept, 256 * Megabyte);
            SetMemoryOption(TopPad, 16 * Megabyte);
        }
        catch (EntryPointNotFoundException)
        {
            // Another C library keeps its memory in its own way.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetMemoryOption(int option, int value);
}
