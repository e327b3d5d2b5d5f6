using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

/// <summary>
/// Draws the frames with OpenGL. The screen is a texture of our own that keeps its content from frame to frame; windows show a copy.
/// Without a graphics device, all methods do nothing.
/// </summary>
public static partial class GraphicsDevice
{
    private static readonly DrawList frameList = new();

    /// <summary>For cameras that are drawn outside of the frame's list.</summary>
    private static DrawList? spareList;
    private static readonly Stopwatch watch = new();
    private static GL gl = null!;
    private static int run;
    private static RenderTexture? screen;

    /// <summary>The enlarged image of the screen, with all pixels of the window, for cameras that need them.</summary>
    private static RenderTexture? enlarged;
    private static bool isEnlarged;

    internal static readonly List<Camera> Cameras = [];
    internal static readonly KeptBorders Borders = new();

    /// <summary>The beginning of the log line with the time from the program's start to the first frame.</summary>
    public const string FirstPicture = "First picture after";

    private static bool hasPresented;

    public static bool isRunning { get; private set; }

    /// <summary>
    /// The screen's image has at most this height, and the window enlarges it. 0 is the height of the window. What is read closely can
    /// still be drawn with all pixels: see <see cref="Camera.needsAllPixels"/>.
    /// </summary>
    public static int mostRows { get; set; }

    /// <summary>What the cameras draw into.</summary>
    public static RenderTexture Screen
    {
        get
        {
            var (width, height) = (Engine.Screen.width, Engine.Screen.height);
            if (mostRows > 0 && height > mostRows)
                (width, height) = ((int)MathF.Round((float)width * mostRows / height), mostRows);
            return Fit(ref screen, width, height);
        }
    }

    /// <summary>The finished image of the last frame.</summary>
    public static RenderTexture Finished => isEnlarged ? enlarged! : Screen;

    /// <summary>Seconds that the last frame needed for its draw list, before any call to the graphics card.</summary>
    public static double listSeconds { get; private set; }

    /// <summary>Seconds that the last frame needed to send the list to OpenGL.</summary>
    public static double drawSeconds { get; private set; }

    /// <summary>The number of draw calls in the last frame, without copies and effects.</summary>
    public static int drawCalls { get; private set; }

    /// <summary>Takes over the OpenGL context that is current on this thread.</summary>
    public static void Start(Func<string, nint> getProcAddress)
    {
        gl = GL.GetApi(getProcAddress);
        SoftwareDrawing.Start(gl.GetStringS(StringName.Renderer));
        run++;
        isRunning = true;
        StartLists();
        StartTextures();
        Borders.Reset();
    }

    public static void Stop()
    {
        if (!isRunning)
            return;
        ShaderProgram.DeleteAll();
        StopTextures();
        buffers.Delete();
        DrawOrder.Reset();
        screen = enlarged = null;
        isEnlarged = isRunning = false;
        gl.Dispose();
    }

    /// <summary>Draws all cameras by depth, each with its effects, and then what lies over the screen.</summary>
    public static void DrawFrame()
    {
        if (!isRunning)
            return;
        pool.BeginFrame();
        Borders.BeginFrame();
        DeleteForgotten();
        watch.Restart();
        SortCameras();
        DrawOrder.Sort();
        frameList.Clear();
        for (var i = 0; i < Cameras.Count; i++)
            List(frameList, Cameras[i]);
        List(frameList, null);
        listSeconds = watch.Elapsed.TotalSeconds;
        drawCalls = 0;
        isEnlarged = false;
        Draw(frameList);
        drawSeconds = watch.Elapsed.TotalSeconds - listSeconds;
    }

    /// <summary>There is no graphics card, and too few processors to draw each pixel of a large window several times.</summary>
    public static bool isSlow => SoftwareDrawing.isSlow;

    /// <summary>Copies a texture over the whole current window. The desktop shines through its clear parts.</summary>
    public static void PresentSeeThrough(int width, int height, Texture picture)
    {
        if (!isRunning)
            return;
        DrawIntoWindow((0, 0, width, height), Color.clear);
        Fill(picture, null);
    }

    /// <summary>Copies a finished picture into a rectangle of the current window. The rest of the window is black.</summary>
    public static void Present((int X, int Y, int Width, int Height) place, Texture picture)
    {
        if (!isRunning)
            return;
        DrawIntoWindow(place, Color.black);
        // A stretched picture would show pixels of unequal size.
        picture.filter = Engine.Screen.height == place.Height ? TextureFilter.Point : TextureFilter.Bilinear;
        Fill(picture, null, opaque: true);
        if (hasPresented)
            return;
        hasPresented = true;
        using var self = Process.GetCurrentProcess();
        Log.Info($"{FirstPicture} {(DateTime.Now - self.StartTime).TotalMilliseconds:0} ms");
    }

    private static void DrawIntoWindow((int X, int Y, int Width, int Height) place, Color around)
    {
        BindTarget(0);
        Clear(around);
        gl.Viewport(place.X, place.Y, (uint)place.Width, (uint)place.Height);
    }

    /// <summary>Waits until the graphics card has finished all draw calls. For measurements.</summary>
    public static void Finish()
    {
        if (isRunning)
            gl.Finish();
    }

    /// <summary>
    /// The image that a camera without a target draws into. Null stands for what lies over the screen. From the first camera that needs all
    /// pixels on, it is the enlarged one.
    /// </summary>
    internal static RenderTexture ScreenOf(Camera? camera)
    {
        if (Screen.height < Engine.Screen.height)
            foreach (var other in Cameras)
                if (other is { needsAllPixels: true, target: null } && (camera is null || camera.depth >= other.depth))
                    return Fit(ref enlarged, Engine.Screen.width, Engine.Screen.height);
        return Screen;
    }

    private static RenderTexture Fit(ref RenderTexture? image, int width, int height)
    {
        if (image is { isReleased: false } && (image.width, image.height) == (width, height))
            return image;
        image?.Release();
        return image = new RenderTexture(width, height, 24) { name = "Screen" };
    }

    private static void Enlarge(RenderTexture to)
    {
        // As the window would show it
        Screen.filter = TextureFilter.Point;
        Blit(Screen, to);
        isEnlarged = true;
    }

    /// <summary>Draws one camera at once, outside of the frame.</summary>
    internal static void Render(Camera camera)
    {
        if (!isRunning)
            return;
        // A camera may have another one drawn while it is drawn itself.
        var list = spareList ?? new DrawList();
        spareList = null;
        DrawOrder.Sort();
        list.Clear();
        List(list, camera);
        Draw(list);
        spareList?.Free();
        spareList = list;
    }

    private static void List(DrawList list, Camera? camera)
    {
        list.Begin(camera);
        DrawOrder.Collect(list, camera);
        list.End();
    }

    /// <summary>Sorts by insertion, which allocates nothing and is fast for a few cameras that are mostly in order.</summary>
    private static void SortCameras()
    {
        for (var i = 1; i < Cameras.Count; i++)
        for (var j = i; j > 0 && Before(Cameras[j], Cameras[j - 1]); j--)
            (Cameras[j], Cameras[j - 1]) = (Cameras[j - 1], Cameras[j]);
    }

    private static bool Before(Camera a, Camera b) => a.depth != b.depth ? a.depth < b.depth : a.Age < b.Age;
}
