namespace Zomvara;

// How much of its image a room draws, and how finely. The screen shows the same, but without a graphics card the frame is faster.
public sealed partial class ZVRoom
{
    private static readonly Rect whole = new(0, 0, 1, 1);

    /// <summary>The zoom and the place of the image inside its quad, at rest.</summary>
    private static readonly (string Name, float AtRest)[] imageMoves =
    [
        ("_Scale", 1),
        ("_PosX", 0),
        ("_PosY", 0),
        ("_Angle", 0),
        ("_Wobble", 0),
    ];

    /// <summary>Something beside the room's quad shows its image. It must say so in every frame.</summary>
    public bool isShownElsewhere;

    /// <summary>The room is drawn with one pixel a unit, so that its pixels are to be seen.</summary>
    public bool isCoarse;

    private void DrawOnlyWhatIsSeen(float wide, float high)
    {
        var isMoved = false;
        foreach (var (property, atRest) in imageMoves)
            isMoved |= quadMaterial!.GetFloat(property) != atRest;
        var isElsewhere =
            isShownElsewhere
            || followedByWindow
            || camera.target != renderTexture
            || game.maskFlash.activeSelf && game.textMaskTexture.picture == renderTexture;
        isShownElsewhere = false;
        foreach (var room in game.rooms)
            isElsewhere |= room.roomMask is { } mask && mask == renderTexture;
        zvCamera.LetGlowBeAddedBy(quadMaterial!, isAlone: !isElsewhere);
        var isFree = isElsewhere || quadMaterial!.GetFloat("_Angle") != 0;
        SetPixels(isFree ? float.PositiveInfinity : MathF.Max(MathF.Max(wide, high), 1) * MathF.Abs(quadMaterial!.GetFloat("_Scale")));
        // Without clearing, the last image stays, and any part of it can be seen later. Pieces of glass show all parts of it, too.
        var isKept = camera.clear != CameraClear.Color || glass is not null;
        camera.seenPart = isMoved || isElsewhere || isKept || contentMode != ContentMode.Center ? whole : Middle(wide, high);
    }

    /// <summary>Draws no more pixels than the window shows of an image that is enlarged so far, or than the windows that dance.</summary>
    private void SetPixels(float enlarged)
    {
        var most = (int)game.roomScale;
        if (most == scrVfxControl.FullResolutionRenderTexture)
            return;
        var shown = MathF.Round(MathF.Ceiling(Screen.height / scrVfxControl.ZVHeight) * enlarged);
        var scale = isCoarse ? 1 : game.shownWindows?.pixelsPerUnit ?? (int)Math.Clamp(shown, 1, most);
        renderTexture!.Resize(scale * scrVfxControl.CanvasWidth, scale * scrVfxControl.CanvasHeight);
    }

    private Rect Middle(float wide, float high)
    {
        var (width, height) = (MathF.Min(wide, 1), MathF.Min(high, 1));
        var bottom = Math.Clamp((1 - high) * 0.5f + yOffsetVisible, 0, 1);
        return Rect.MinMax((1 - width) / 2, bottom, (1 + width) / 2, Math.Clamp(bottom + height, 0, 1));
    }
}
