using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

/// <summary>Settings for computers without a graphics card, where Mesa draws on the processor.</summary>
internal static partial class SoftwareDrawing
{
    // Option numbers of the C library's function "mallopt"
    private const int TrimThreshold = -1;
    private const int TopPad = -2;
    private const int MapThreshold = -3;
    private const int Megabyte = 1 << 20;

    private const int FewProcessors = 4;

    /// <summary>More than Mesa ever draws at the same time</summary>
    private const int KeptFences = 256;

    private static readonly nint[] fences = new nint[KeptFences];
    private static int nextFence;
    private static bool keepsMemory;

    /// <summary>True when the processor does the drawing, which keeps all cores busy.</summary>
    public static bool isOn { get; private set; }

    /// <summary>The processors that draw have little time for each pixel.</summary>
    public static bool isSlow => isOn && Environment.ProcessorCount < FewProcessors;

    public static void Start(string renderer)
    {
        isOn = renderer.Contains("llvmpipe");
        Array.Clear(fences);
        if (isOn)
            KeepMemory();
    }

    /// <summary>
    /// Each frame allocates and frees many megabytes of C memory. By default the C library returns them to the system every time, and
    /// getting them again costs more than the drawing.
    /// </summary>
    private static void KeepMemory()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetMemoryOption(TrimThreshold, 512 * Megabyte);
            SetMemoryOption(MapThreshold, 256 * Megabyte);
            SetMemoryOption(TopPad, 16 * Megabyte);
            keepsMemory = true;
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries don't have this function.
        }
    }

    /// <summary>
    /// Must be called before the target changes or is read. Mesa then ends what was drawn with a fence, and may free that while one of its
    /// own threads still writes to it. This damages the C library's memory, and the game crashes later. So the last fences are kept here.
    /// </summary>
    public static void KeepFence(GL gl)
    {
        if (!isOn)
            return;
        ref var fence = ref fences[nextFence++ % KeptFences];
        if (fence != 0)
            gl.DeleteSync(fence);
        fence = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
    }

    /// <summary>Returns what is free now, for a moment in which nobody waits for a frame.</summary>
    public static void ReturnMemory()
    {
        if (keepsMemory)
            ReturnMemory(bytesToKeep: 0);
    }

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int ReturnMemory(nuint bytesToKeep);

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetMemoryOption(int option, int value);
}
