using System.Numerics;

namespace Zomvara;

/// <summary>Lets windows dance that the game draws on a desktop of its own, inside of its one window.</summary>
public sealed class VirtualWindowChoreographer : WindowChoreographer
{
    public SimulateWDController controller = null!;

    /// <summary>The desktop as the editor shows it, in the shape that its author chose.</summary>
    public RenderTexture? virtualDesktopRenderTexture;

    public override Int2 WindowDanceResolution => controller.size;

    protected override int LeastScale => debugSettings.RunningOnSteamDeck && SteamIntegration.IsSteamInBigPictureMode ? 2 : 1;

    public override IEnumerator<Wait> Setup(int dancerCount)
    {
        controller = game.simulateWD = SimulateWDController.Make(game.transform);
        if (editorMode)
            controller.camera.target = virtualDesktopRenderTexture = MakeDesktop(editor.view.currentWindowDanceRatio);
        controller.Setup(dancerCount);
        dancers = new WindowDancer[dancerCount];
        for (var i = 0; i < dancerCount; i++)
        {
            dancers[i] = new WindowDancer(new VirtualWindow(controller, i, this), this);
            dancers[i].SetVisible(i == 0);
            dancers[i].window.Reset(this);
        }
        setup = true;
        yield break;
    }

    /// <summary>Turns a place on the desktop into one in the window that is seen there, else in the main window. Both count from 0 to 1.</summary>
    public Vector2 ShareInWindow(Vector2 share) => WindowAt(share)?.ShareAt(share * WindowDanceResolution) ?? share;

    /// <summary>Turns a place in a window into one on the desktop.</summary>
    /// <param name="share">The place in the window.</param>
    /// <param name="seen">Where on the desktop that window is seen.</param>
    public Vector2 ShareOnDesktop(Vector2 share, Vector2 seen) => WindowAt(seen)?.PlaceOf(share) / WindowDanceResolution ?? share;

    public override void UpdateWindowZOrders()
    {
        var place = dancers.Length;
        for (var i = 0; i < zOrder.Length; i++)
            if (VisibleAt(i) is { window: VirtualWindow window })
                window.SetOrder(--place, isInFront: place == dancers.Length - 1);
    }

    public override void Rest(bool rest)
    {
        base.Rest(rest);
        controller.gameObject.SetActive(enabled && !resting);
    }

    public override void Cancel()
    {
        base.Cancel();
        controller.gameObject.SetActive(false);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        virtualDesktopRenderTexture?.Release();
    }

    protected override IEnumerator<Wait> PrepareForDancing()
    {
        changingWindowSize = true;
        CheckDancers();
        changingWindowSize = false;
        preparedFirstTime = true;
        yield break;
    }

    private VirtualWindow? WindowAt(Vector2 share)
    {
        var place = share * WindowDanceResolution;
        for (var i = 0; i < zOrder.Length; i++)
            if (VisibleAt(i)?.window is VirtualWindow window && window.ShareAt(place) is { X: >= 0 and <= 1, Y: >= 0 and <= 1 })
                return window;
        return mainDancer?.window as VirtualWindow;
    }

    private static RenderTexture MakeDesktop(float ratio)
    {
        var (width, height) = scrVfxControl.fullResolutionRenderTextureSize;
        if (ratio > scrVfxControl.DefaultAspectRatio)
            width = (int)MathF.Round(ratio * height);
        else
            height = (int)MathF.Round(width / ratio);
        return scrVfxControl.CreateRenderTexture((width, height), "VirtualDesktop", 16);
    }
}
