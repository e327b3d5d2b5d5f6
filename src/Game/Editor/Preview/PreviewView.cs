using System.Numerics;
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Shows what the preview draws: in the free area of the editor, or over the whole screen.</summary>
public sealed class PreviewView : ZVEditorBase
{
    private const float Width = scrVfxControl.CanvasWidth / 2f;
    private const float Height = scrVfxControl.CanvasHeight / 2f;

    /// <summary>Stands for the largest scale that fits, also when the window changes.</summary>
    private const float Largest = 100;
    private const int Shadow = 3;
    private const int BeyondScreen = 1000;
    private const float VolumeStep = 0.1f;
    private const float FullscreenSeconds = 0.3f;

    public static readonly float[] ratios = [16f / 9, 22f / 9, 4f / 3, 1.6f];
    public static readonly string[] ratioText = ["16:9", "22:9", "4:3", "16:10"];

    private RectTransform frame = null!;
    private RectTransform edge = null!;
    private Tween? zooming;
    private int siblingIndex;
    private Texture? instead;

    /// <summary>0 among the panels, 1 over the whole screen.</summary>
    private float fullscreenShare;

    public RawImage gameView = null!;
    public float gamePreviewScale = 1;
    public float preferredPreviewScale = 1;
    public float maxGamePreviewScale = 1;
    public bool fullscreen;
    public bool muteActive;
    public int currentRatioIndex;
    public WindowMovement currentWindowMovement;

    public float currentWindowDanceRatio => ratios[currentRatioIndex];

    /// <summary>The pointer is over the picture while it is shown among the panels.</summary>
    public bool isPointedAt => game is not null && !fullscreen && Contains(Input.mousePosition);

    /// <summary>The pointer is over the picture, or over the free area around it.</summary>
    public bool isGroundPointedAt
    {
        get
        {
            var screen = editor.canvas.rectTransform;
            var place = screen.ScreenToLocal(Input.mousePosition) - new Vector2(screen.rect.xMin, screen.rect.yMin) - editor.uiOffset;
            return place is { X: >= 0, Y: >= 0 };
        }
    }

    public static PreviewView Make(RectTransform parent) =>
        GameObject.Assemble(() =>
        {
            var frame = RectTransform.Make("GameArea", parent);
            return frame.gameObject.AddComponent<PreviewView>(view =>
            {
                view.frame = frame;
                EditorLook.Block(frame, "Shadow", Theme.Ink.WithAlpha(0.6f)).rectTransform.Fill(Shadow, -Shadow, -Shadow, Shadow);
                view.edge = EditorLook.Block(frame, "Edge", Theme.Ink).rectTransform;
                view.gameView = RawImage.Make(frame, "GameView");
                view.gameView.rectTransform.Fill();
            });
        });

    /// <summary>Where the pointer is in the picture, from 0 to 1 and from its lower left corner. Beyond that, it is outside.</summary>
    public Vector2 ShareAt(Vector2 screen)
    {
        var rect = gameView.rectTransform;
        var local = rect.ScreenToLocal(screen);
        return new((local.X - rect.rect.xMin) / rect.width, (local.Y - rect.rect.yMin) / rect.height);
    }

    /// <summary>The same place in the window that is seen there, if the picture is a desktop.</summary>
    internal static Vector2 ShareInWindow(Vector2 share) => dance?.ShareInWindow(share) ?? share;

    /// <summary>Where the picture shows a place of the window that is seen there.</summary>
    internal static Vector2 ShareInPicture(Vector2 share, Vector2 seen) => dance?.ShareOnDesktop(share, seen) ?? share;

    public void CycleGamePreviewScale()
    {
        var before = gamePreviewScale;
        var isLargest = MathF.Abs(before - maxGamePreviewScale) < 1e-4f;
        gamePreviewScale = isLargest ? 1 : MathF.Min(before + 1, maxGamePreviewScale);
        preferredPreviewScale = gamePreviewScale == maxGamePreviewScale ? Largest : gamePreviewScale;
        Persistence.SetLevelEditorGamePreviewScale(preferredPreviewScale);
        LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditorActive, pitch: gamePreviewScale >= before ? 1.4f : 1);
    }

    /// <summary>Lets the picture fill the screen, or shows the editor again.</summary>
    public void ToggleFullscreen()
    {
        fullscreen = !fullscreen;
        LevelEditorPlaySound(
            "sndEditorToggleFullscreen",
            MixerPath.LevelEditorPassive,
            pitch: ZVUtils.PitchSemitonesToPercent(fullscreen ? 3 : -2)
        );
        if (fullscreen)
        {
            editor.popups.HideAll();
            // Its next key would choose an event that nobody sees.
            if (editor.model.selection.selectedControl is { isBase: true })
                editor.model.selection.DeselectAllEventControls(sound: false);
            // Over the panels, but behind the curtain.
            frame.SetSiblingIndex(editor.fadeTransitionImage.transform.siblingIndex - 1);
        }
        Pointer.visible = !fullscreen;
        zooming?.Kill();
        zooming = Tween.To(
            () => fullscreenShare,
            share => fullscreenShare = share,
            fullscreen ? 1 : 0,
            FullscreenSeconds,
            new()
            {
                ease = Ease.OutQuad,
                unscaled = true,
                id = GC.NoKillOnReload,
                onComplete = () =>
                {
                    if (!fullscreen)
                        frame.SetSiblingIndex(siblingIndex);
                },
            }
        );
    }

    /// <summary>Shows another picture in this frame, for example that of one room.</summary>
    public void ShowInstead(Texture picture) => instead = picture;

    public void ToggleMute() => muteActive = !muteActive;

    /// <summary>Writes the picture beside the level's file.</summary>
    public void TakeScreenshot()
    {
        if (editor.openedFilePath == "")
        {
            editor.files.AskUserToSaveLevel(ZVString.Get("editor.takeScreenshot.levelIsNotSaved"), TakeScreenshot);
            LevelEditorPlaySound("sndEditorErrorLarge", MixerPath.LevelEditorPassive);
            return;
        }
        if (visiblePicture is not { } picture || game is null)
        {
            Log.Error("Texture is null");
            return;
        }
        var file = ZVUtils.GetAvailableFilename(Path.Combine(editor.levelFolder!, "screenshot"), ".png");
        try
        {
            GraphicsDevice.SavePng(picture, file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            editor.dialog.Tell(FileErrors.Describe(e));
            return;
        }
        LevelEditorPlaySound("sndEditorScreenshot", MixerPath.LevelEditorActive);
    }

    /// <summary>Lets windows dance on the desktop, or on one that the preview draws. The next play follows it.</summary>
    public void CycleWindowDance()
    {
        var own = Persistence.GetWindowMovement();
        var real = own is WindowMovement.Full or WindowMovement.OneScreen ? own : WindowMovement.Full;
        currentWindowMovement = currentWindowMovement == WindowMovement.Simulate ? real : WindowMovement.Simulate;
        editor.preview.MarkOld();
    }

    /// <summary>Gives the desktop that the preview draws another shape. The next play follows it.</summary>
    public void CycleWindowDanceRatio()
    {
        currentRatioIndex = (currentRatioIndex + 1) % ratios.Length;
        editor.preview.MarkOld();
    }

    public void SaveWindowDance()
    {
        if (editor.LevelUsesWindowDance)
            Persistence.SetLevelEditorWindowMovement(currentWindowMovement);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        siblingIndex = frame.siblingIndex;
        gamePreviewScale = preferredPreviewScale = Persistence.GetLevelEditorGamePreviewScale();
        var stored = Persistence.GetLevelEditorWindowMovement();
        currentWindowMovement = stored is WindowMovement.Full or WindowMovement.OneScreen ? Persistence.GetWindowMovement() : stored;
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        UpdateGamePreviewScale();
        SetVolumes();
        // A level that was taken away before its start still waits for it, and so does its picture.
        if (game is not null)
            gameView.picture = instead ?? visiblePicture;
        else if (gameView.picture != editor.preview.picture)
            gameView.picture = null;
        instead = null;
        gameView.color = gameView.picture is null ? Theme.Plum : Color.white;
    }

    /// <summary>The level's picture, or the desktop on which its windows dance.</summary>
    internal RenderTexture? visiblePicture => dance?.virtualDesktopRenderTexture ?? editor.preview.picture;

    private static VirtualWindowChoreographer? dance =>
        game is { windowDancing: true, windowChoreographer: VirtualWindowChoreographer { virtualDesktopRenderTexture: not null } windows }
            ? windows
            : null;

    /// <summary>The editor is silent while the level plays. Each preview, and each other window, sets the saved volumes again.</summary>
    private void SetVolumes()
    {
        ZVUtils.SetMixerVolume(MixerParameters.MasterVolume, muteActive ? 0 : scrGameManager.volume * VolumeStep);
        ZVUtils.SetMixerVolume(MixerParameters.LevelEditorMuteWhilePlayingVolume, editor.isPlaying ? 0 : 1);
    }

    private void UpdateGamePreviewScale()
    {
        // In full screen, nothing else is seen beside the picture.
        var border = fullscreen ? -BeyondScreen : -1;
        edge.Fill(border, border, border, border);
        var size = SizeOf(visiblePicture);
        var screen = editor.canvas.rectTransform.size;
        var free = screen - editor.uiOffset - new Vector2(EditorLook.ToolColumnWidth, 0);
        maxGamePreviewScale = MathF.Max(0, MathF.Min(free.X / size.X, free.Y / size.Y));
        gamePreviewScale = Math.Clamp(preferredPreviewScale, 0, maxGamePreviewScale);
        var full = MathF.Min(screen.X / size.X, screen.Y / size.Y);
        var shown = size * float.Lerp(gamePreviewScale, full, fullscreenShare);
        var middle = Vector2.Lerp(editor.uiOffset + free / 2, screen / 2, fullscreenShare);
        var corner = Vector2.Round(middle - shown / 2);
        frame.Put(TextAnchor.LowerLeft, corner.X, corner.Y, shown.X, shown.Y);
        if (visiblePicture is { } picture)
            picture.filter =
                gamePreviewScale >= 2 && gamePreviewScale % 1 == 0 || fullscreen
                    ? Engine.TextureFilter.Point
                    : Engine.TextureFilter.Bilinear;
    }

    /// <summary>The size at scale 1. The desktop of dancing windows can have another shape than the game.</summary>
    private static Vector2 SizeOf(RenderTexture? picture)
    {
        if (picture is null)
            return new(Width, Height);
        var shape = (float)picture.width / picture.height;
        return shape > Width / Height ? new(shape * Height, Height) : new(Width, Width / shape);
    }

    private bool Contains(Vector2 screen)
    {
        var share = ShareAt(screen);
        return share is { X: >= 0 and < 1, Y: >= 0 and < 1 };
    }
}
