using System.Numerics;

namespace Zomvara;

/// <summary>
/// Shows a room's picture on the screen, where a level has several: in a band of it, moved and turned freely, or between four corners. A
/// room that fills the screen alone has no quad.
/// </summary>
public sealed class RoomQuad(ZVRoom room) : ZVClass
{
    private const int perspectiveSegmentCount = 16;
    private const float SmallestArea = 0.000001f;
    private const float CornerMoved = 0.0000000001f;
    private const float ShortRoom = 0.4f;
    private const float QuadDistance = 20;

    /// <summary>An image that is enlarged at least so far is cheaper to light before it is shown.</summary>
    private const float MuchEnlarged = 1.5f;

    /// <summary>Gaps that are smaller than this share of the screen show nothing.</summary>
    private const float SmallestGap = 0.0001f;

    /// <summary>Where the words of a song stand in a short room, from their usual height.</summary>
    private const float LyricsLower = -10;

    /// <summary>Bottom left, bottom right, top left, top right.</summary>
    private static readonly string[] cornerProperties = ["_BottomLeft", "_BottomRight", "_TopLeft", "_TopRight"];

    private static readonly Vector3[] squareCorners = [new(-0.5f, -0.5f, 0), new(0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0)];

    /// <summary>Grids that the shader spans between the corners. All rooms share them.</summary>
    private static readonly Mesh perspectiveMesh = MakeGrid(perspectiveSegmentCount);
    private static readonly Mesh straightMesh = MakeGrid(1);

    private static readonly Rect whole = new(0, 0, 1, 1);
    private static readonly Rect nothing = new(0.5f, 0.5f, 0, 0);

    /// <summary>The zoom and the place of the image inside its quad, at rest.</summary>
    private static readonly (string Name, float AtRest)[] imageMoves =
    [
        ("_Scale", 1),
        ("_PosX", 0),
        ("_PosY", 0),
        ("_Angle", 0),
        ("_Wobble", 0),
    ];

    public GameObject? renderQuad;
    public MeshRenderer? quadRenderer;
    public Material? quadMaterial;
    public RenderTexture? renderTexture;

    /// <summary>Carries the quad: its place, scale and turn are the room's on the screen. Units count from the screen's middle.</summary>
    public Transform renderQuadPivot = null!;

    public float yOffsetTarget;
    public float yOffsetPrevious;

    /// <summary>By how much of its height the picture is moved within the quad.</summary>
    public float yOffsetVisible { get; private set; }

    /// <summary>By what share of its height the room's image is moved up, by the layout and by events together.</summary>
    public float imageOffsetY => yOffsetVisible + (quadMaterial?.GetFloat("_PosY") ?? 0);

    /// <summary>The share of the picture's height that the room has when it has moved.</summary>
    public float finalHeight => finalRect.height;

    /// <summary>The corners in the quad's unit square, in the order of the properties.</summary>
    public readonly Vector3[] currentVertexPositions = [.. squareCorners];
    private readonly Vector3[] sentVertexPositions =
    [
        new(float.NegativeInfinity),
        new(float.NegativeInfinity),
        new(float.NegativeInfinity),
        new(float.NegativeInfinity),
    ];

    public Tween? positionTweenX;
    public Tween? positionTweenY;
    public Tween? scaleTweenX;
    public Tween? scaleTweenY;
    public Tween? pivotTweenX;
    public Tween? pivotTweenY;
    public Tween? opacityTween;
    public readonly Tween?[] vertexTweensX = new Tween?[4];
    public readonly Tween?[] vertexTweensY = new Tween?[4];

    /// <summary>Something beside the room's quad shows its image. It must say so in every frame.</summary>
    public bool isShownElsewhere;

    /// <summary>The room is drawn with one pixel a unit, so that its pixels are to be seen.</summary>
    public bool isCoarse;

    // Where events put the room last. A clock that jumps puts it there again. Only what was used counts.

    /// <summary>In units from the middle of the screen.</summary>
    public Vector2 moveRoomPosition;
    public Vector2 moveRoomScale;

    /// <summary>The place of the picture inside its pivot.</summary>
    public Vector2 moveRoomPivot;

    public readonly bool[] perspectiveRoomCornersUsed = new bool[4];

    /// <summary>In the order and the units of <see cref="currentVertexPositions"/>.</summary>
    public readonly Vector3[] perspectiveRoomCorners = [.. squareCorners];

    /// <summary>The part of the image that the room shows, whatever lies over it.</summary>
    private Rect shownPart = whole;

    /// <summary>Nobody but the screen needs the image, and only as it is now.</summary>
    private bool canBeLeftOut;

    /// <summary>The part of the screen that the room covers, so that nothing beneath is seen.</summary>
    private Rect? covered;

    private Tween? rotation;

    private Tween? quadAnimation;
    private Rect finalRect = new(0, 0, 1, 1);
    private float lyricsEndY;
    private bool wasAnimated;

    /// <summary>From now on the room draws into a texture, which the quad shows.</summary>
    public void Make()
    {
        renderTexture = scrVfxControl.CreateRenderTexture((int)game.roomScale, $"Room {room.index} -> HUDCamera", 24);
        room.camera.target = renderTexture;
        renderQuadPivot = new GameObject($"Pivot {room.index}", Vfx.topObjects)
        {
            transform = { localPosition = new Vector3(0, 0, QuadDistance) },
        }.transform;
        renderQuad = new GameObject($"RenderTextureQuad {room.index}", renderQuadPivot) { layer = GC.GameHUDLayer };
        renderQuad.transform.localScale = new Vector3(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight, 1);
        quadMaterial = new Material("RoomQuad");
        quadMaterial.SetInt("_UsingPerspective", 1);
        // Movements begin at what is set here.
        quadMaterial.SetFloat("_Opacity", 1);
        quadMaterial.SetFloat("_Scale", 1);
        quadMaterial.SetInt("_Premultiply", 1);
        quadRenderer = renderQuad.AddComponent<MeshRenderer>();
        quadRenderer.material = quadMaterial;
        quadRenderer.texture = renderTexture;
        quadRenderer.sortingOrder = GC.RoomsCount - room.index;
        game.renderTextureQuads.Add(renderQuad);
        SetRenderingEnabled(room.index == 0);
        moveRoomScale = Vector2.One;
        room.moveRoomPositionXUsed = room.moveRoomScaleXUsed = true;
        room.moveRoomPositionYUsed = room.moveRoomScaleYUsed = room.index == 0;
        if (room.index != 0)
            SetNormalizedRectToQuad(finalRect = new Rect(0, 0, 1, 0));
    }

    /// <summary>The room's place in shares of the screen, from its lower left corner. The only room of a level fills the screen.</summary>
    public Rect NormalizedRect()
    {
        if (renderQuadPivot is null)
            return whole;
        var (place, scale) = (renderQuadPivot.localPosition, renderQuadPivot.localScale);
        return new Rect(
            place.X / scrVfxControl.CanvasWidth - scale.X * 0.5f + 0.5f,
            place.Y / scrVfxControl.CanvasHeight - scale.Y * 0.5f + 0.5f,
            scale.X,
            scale.Y
        );
    }

    public void SetNormalizedRectToQuad(Rect rect)
    {
        renderQuadPivot.localScale = new Vector3(rect.width, rect.height, 1);
        renderQuadPivot.localPosition = new Vector3(
            (rect.x + rect.width * 0.5f - 0.5f) * scrVfxControl.CanvasWidth,
            (rect.y + rect.height * 0.5f - 0.5f) * scrVfxControl.CanvasHeight,
            renderQuadPivot.z
        );
    }

    /// <summary>Moves the room to a place in the layout. Whatever events did to its place before is over.</summary>
    public void AnimateQuad(Rect from, Rect to, float duration, Ease ease = Ease.Unset)
    {
        KillAnimation(finish: false);
        finalRect = to;
        wasAnimated = true;
        ResetMoveRoomProperties();
        room.customTransform = false;
        room.gameObject.SetActive(true);
        yOffsetPrevious = yOffsetTarget;
        yOffsetTarget = room.yOffset != 0 && to.height < ShortRoom ? room.yOffset : 0;
        var words = room.lyrics.Exists() ? room.lyrics.textDisplay.rectTransform : null;
        var wordsStartY = words?.anchoredPosition.Y ?? 0;
        var wordsEndY = scrVfxControl.SongTextHeight + (to.height < ShortRoom ? LyricsLower : 0) + scrVfxControl.ZVHeight * yOffsetTarget;
        lyricsEndY = MathF.Floor(wordsEndY);
        if (duration == 0)
        {
            FinishAnimation();
            return;
        }
        quadAnimation = Tween.Run(
            duration,
            Step,
            new()
            {
                // An ease that swings too far must not lift a room off its neighbour.
                easing = ease == Ease.Unset ? static k => k * k * (3 - 2 * k) : k => Math.Clamp(Eases.Evaluate(ease, k), 0, 1),
                target = room,
                onComplete = FinishAnimation,
            }
        );

        void Step(float k)
        {
            yOffsetVisible = yOffsetPrevious + k * (yOffsetTarget - yOffsetPrevious);
            LayOut(new Rect(Mix(from.x, to.x), Mix(from.y, to.y), Mix(from.width, to.width), Mix(from.height, to.height)));
            if (room.rowSeparationTiedToRoomHeight)
                room.RepositionRowsAndStrips(instant: true);
            if (words.Exists())
                words.anchoredPosition = words.anchoredPosition with { Y = Mix(wordsStartY, wordsEndY) };

            float Mix(float a, float b) => a + (b - a) * k;
        }
    }

    public void KillAnimation(bool finish = true)
    {
        quadAnimation?.Kill();
        quadAnimation = null;
        if (finish && wasAnimated)
            FinishAnimation();
    }

    public void FinishAnimation()
    {
        yOffsetVisible = yOffsetTarget;
        if (wasAnimated && room.lyrics.Exists())
            room.lyrics.textDisplay.rectTransform.anchoredPosition = room.lyrics.textDisplay.rectTransform.anchoredPosition with
            {
                Y = lyricsEndY,
            };
        LayOut(finalRect);
        EnableRenderingDependingOnRoomSize();
    }

    /// <summary>A room without an area draws nothing. True when it is too small to be seen.</summary>
    public bool EnableRenderingDependingOnRoomSize()
    {
        var seen = MathF.Abs(renderQuadPivot.localScale.X * renderQuadPivot.localScale.Y) >= SmallestArea;
        SetRenderingEnabled(seen, room.followedByWindow || CutsOutARoom());
        return !seen;
    }

    /// <summary>Another room has this one's image as its mask.</summary>
    private bool CutsOutARoom()
    {
        foreach (var other in game.rooms)
            if (other.roomMask is { } mask && mask == renderTexture)
                return true;
        return false;
    }

    public void Rotate(float to, float duration, Ease ease)
    {
        rotation?.Kill();
        room.finalAngle = to;
        room.gameObject.SetActive(true);
        rotation = Tween.To(
            () => room.angle,
            v => renderQuadPivot.angle = room.angle = v,
            room.finalAngle,
            duration,
            new() { ease = ease, target = room }
        );
    }

    /// <summary>Events that still move the room let go of it.</summary>
    public void StopMoving()
    {
        foreach (var tween in (ReadOnlySpan<Tween?>)[positionTweenX, positionTweenY, scaleTweenX, scaleTweenY, pivotTweenX, pivotTweenY])
            tween?.Kill();
    }

    /// <summary>The clock jumped: the room stands where its last layout, or its last events, end.</summary>
    public void FinishScrubbing()
    {
        if (renderQuad is null)
            return;
        Rotate(0, 0, Ease.Linear);
        // The last layout may still be bringing the picture back to its pivot.
        Tweens.Kill(renderQuad.transform);
        renderQuad.transform.localPosition = Vector3.Zero;
        KillAnimation();
        if (room.customTransform)
            SetMoveRoomEnd();
    }

    /// <summary>Hands the corners over, if one has moved.</summary>
    public void UpdateVertices()
    {
        if (quadMaterial is null)
            return;
        var changed = false;
        for (var i = 0; i < cornerProperties.Length; i++)
            changed |= !(Vector3.DistanceSquared(currentVertexPositions[i], sentVertexPositions[i]) < CornerMoved);
        if (!changed)
            return;
        for (var i = 0; i < cornerProperties.Length; i++)
        {
            sentVertexPositions[i] = currentVertexPositions[i];
            quadMaterial.SetVector(cornerProperties[i], new Vector4(currentVertexPositions[i], 0));
        }
        // Only perspective needs the grid.
        var corners = currentVertexPositions;
        var isStraight = Vector3.DistanceSquared(corners[0] + corners[3], corners[1] + corners[2]) < CornerMoved;
        quadRenderer!.mesh = isStraight ? straightMesh : perspectiveMesh;
        quadMaterial.SetInt("_SegmentCount", isStraight ? 1 : perspectiveSegmentCount);
    }

    /// <summary>Puts the room where the last events wanted it.</summary>
    public void SetMoveRoomEnd()
    {
        if (renderQuad is null)
            return;
        StopMoving();
        if (room.moveRoomPositionXUsed)
            renderQuadPivot.x = moveRoomPosition.X;
        if (room.moveRoomPositionYUsed)
            renderQuadPivot.y = moveRoomPosition.Y;
        var scale = renderQuadPivot.localScale;
        renderQuadPivot.localScale = new Vector3(
            room.moveRoomScaleXUsed ? moveRoomScale.X : scale.X,
            room.moveRoomScaleYUsed ? moveRoomScale.Y : scale.Y,
            1
        );
        if (room.moveRoomAngleUsed)
            Rotate(room.moveRoomAngle, 0, Ease.Linear);
        if (room.moveRoomPivotUsed)
            renderQuad.transform.localPosition = new Vector3(moveRoomPivot, 0);
        for (var i = 0; i < currentVertexPositions.Length; i++)
        {
            if (!perspectiveRoomCornersUsed[i])
                continue;
            vertexTweensX[i]?.Kill();
            vertexTweensY[i]?.Kill();
            currentVertexPositions[i] = perspectiveRoomCorners[i];
        }
        UpdateVertices();
    }

    public void ResetMoveRoomProperties()
    {
        room.moveRoomPositionXUsed = room.moveRoomPositionYUsed = false;
        room.moveRoomScaleXUsed = room.moveRoomScaleYUsed = false;
        room.moveRoomAngleUsed = room.moveRoomPivotUsed = false;
        moveRoomPivot = default;
    }

    /// <summary>Fits the room's image into the quad, and draws only what is seen of it. Runs once a frame.</summary>
    public void FitPicture()
    {
        var (wide, high) = (MathF.Abs(renderQuadPivot.localScale.X), MathF.Abs(renderQuadPivot.localScale.Y));
        // Center crops, AspectFill squeezes, and for Real the camera itself looks at a part of that shape. No room knows the others.
        if (room.contentMode is ContentMode.Center or ContentMode.AspectFill or ContentMode.Real)
        {
            var part =
                room.contentMode == ContentMode.Center
                    ? new Vector4(wide, high, (1 - wide) * 0.5f, (1 - high) * 0.5f + yOffsetVisible)
                    : new Vector4(1, 1, 0, 0);
            quadMaterial!.SetVector("_MainTex_ST", part);
            room.zvCamera.customScale = room.contentMode == ContentMode.Real ? new Vector2(wide, high) : Vector2.One;
        }
        EnableRenderingDependingOnRoomSize();
        DrawOnlyWhatIsSeen(wide, high);
        LeaveOutCoveredRooms();
    }

    /// <summary>Brings the room to a place in the layout. What an event has moved since the layout began stays with that event.</summary>
    private void LayOut(Rect rect)
    {
        var (place, scale) = (renderQuadPivot.localPosition, renderQuadPivot.localScale);
        SetNormalizedRectToQuad(rect);
        if (room.moveRoomPositionXUsed)
            renderQuadPivot.x = place.X;
        if (room.moveRoomPositionYUsed)
            renderQuadPivot.y = place.Y;
        renderQuadPivot.localScale = new Vector3(
            room.moveRoomScaleXUsed ? scale.X : rect.width,
            room.moveRoomScaleYUsed ? scale.Y : rect.height,
            1
        );
    }

    private void SetRenderingEnabled(bool enabled, bool leaveCameraOn = false)
    {
        room.camera.enabled = enabled || leaveCameraOn;
        quadRenderer!.visible = enabled;
    }

    /// <summary>The screen shows the same as if the room drew all of its image, but without a graphics card the frame is faster.</summary>
    private void DrawOnlyWhatIsSeen(float wide, float high)
    {
        var isMoved = false;
        foreach (var (property, atRest) in imageMoves)
            isMoved |= quadMaterial!.GetFloat(property) != atRest;
        var isElsewhere =
            isShownElsewhere
            || room.followedByWindow
            || CutsOutARoom()
            || room.camera.target != renderTexture
            || game.maskFlash.activeSelf && game.textMaskTexture.picture == renderTexture;
        isShownElsewhere = false;
        var isPlain = !isMoved && IsPlain();
        quadMaterial!.SetInt("_Plain", isPlain ? 1 : 0);
        quadMaterial.SetInt("_Shaded", quadRenderer!.color == Color.white && quadMaterial.GetFloat("_Opacity") == 1 ? 0 : 1);
        var isFree = isElsewhere || quadMaterial.GetFloat("_Angle") != 0;
        var enlarged = MathF.Max(MathF.Max(wide, high), 1) * MathF.Abs(quadMaterial.GetFloat("_Scale"));
        SetPixels(isFree ? float.PositiveInfinity : enlarged);
        room.zvCamera.LetGlowBeAddedBy(
            quadMaterial,
            isAlone: !isElsewhere,
            isCheaper: GraphicsDevice.Screen.height * enlarged < MuchEnlarged * renderTexture!.height
        );
        // Without clearing, the last image stays, and any part of it can be seen later. Pieces of glass show all parts of it, too.
        var isKept = room.camera.clear != CameraClear.Color || room.glass is not null;
        canBeLeftOut = !isElsewhere && !isKept;
        shownPart = isMoved || !canBeLeftOut || room.contentMode != ContentMode.Center ? whole : Middle(wide, high);
        var isSolid = isPlain && IsSolid();
        quadMaterial.blend = isSolid ? Blend.Replace : Blend.Normal;
        covered = isSolid && quadRenderer is { visible: true, enabled: true } && IsUpright() ? NormalizedRect() : null;
    }

    /// <summary>The order in which rooms are placed isn't fixed, so each looks at all of them.</summary>
    private static void LeaveOutCoveredRooms()
    {
        foreach (var other in game.rooms)
            if (other.quad is { quadMaterial: not null } quad)
                other.camera.seenPart =
                    quad.canBeLeftOut && quad.IsUpright() && quad.IsCovered(quad.NormalizedRect(), 0) ? nothing : quad.shownPart;
    }

    /// <summary>Whether the rooms over this one, from a certain one on, leave nothing free of an area of the screen.</summary>
    private bool IsCovered(Rect area, int from)
    {
        if (area.width < SmallestGap || area.height < SmallestGap)
            return true;
        for (var i = from; i < game.rooms.Length; i++)
        {
            var over = game.rooms[i].quad;
            if (over?.covered is not { } c || over.quadRenderer!.sortingOrder <= quadRenderer!.sortingOrder || !c.Overlaps(area))
                continue;
            // What sticks out on each side must lie under the others.
            var (bottom, top) = (MathF.Max(area.yMin, c.yMin), MathF.Min(area.yMax, c.yMax));
            return IsCovered(Rect.MinMax(area.xMin, area.yMin, area.xMax, bottom), i + 1)
                && IsCovered(Rect.MinMax(area.xMin, top, area.xMax, area.yMax), i + 1)
                && IsCovered(Rect.MinMax(area.xMin, bottom, c.xMin, top), i + 1)
                && IsCovered(Rect.MinMax(c.xMax, bottom, area.xMax, top), i + 1);
        }
        return false;
    }

    /// <summary>Neither turned, mirrored nor in perspective, and no part of it is beside its place.</summary>
    private bool IsUpright()
    {
        if (renderQuadPivot.angle != 0 || renderQuadPivot.localScale is { X: < 0 } or { Y: < 0 })
            return false;
        if (renderQuad!.transform.localPosition != Vector3.Zero)
            return false;
        return currentVertexPositions.AsSpan().SequenceEqual(squareCorners);
    }

    /// <summary>Whether nothing can be seen through the image.</summary>
    private bool IsSolid()
    {
        for (var i = 0; i < room.camera.Effects.Count; i++)
            if (room.camera.Effects[i] is { enabled: true, changesNothing: false } and not VideoBloom)
                return false;
        return room.camera.clear == CameraClear.Color
            && room.camera.backgroundColor.a >= 1
            && quadRenderer!.color.a >= 1
            && quadMaterial!.GetFloat("_Opacity") >= 1
            && quadMaterial.GetFloat("_UsingMask") == 0
            && quadMaterial.GetFloat("_UsingChromaKey") == 0;
    }

    /// <summary>Whether the quad shows nothing beside the image.</summary>
    private bool IsPlain()
    {
        var part = quadMaterial!.GetVector("_MainTex_ST");
        return part.Z >= 0 && part.W >= 0 && part.X + part.Z <= 1 && part.Y + part.W <= 1 && quadMaterial.GetFloat("_Premultiply") != 0;
    }

    /// <summary>Draws no more pixels than the window shows of an image that is enlarged so far, or than the windows that dance.</summary>
    private void SetPixels(float enlarged)
    {
        var most = (int)game.roomScale;
        if (most == scrVfxControl.FullResolutionRenderTexture)
            return;
        most = Math.Min(most, scrVfxControl.mostPixelsAUnit ?? most);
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

    private static Mesh MakeGrid(int segments)
    {
        var points = segments + 1;
        var mesh = new Mesh { vertices = new Vector3[points * points], uv = new Vector2[points * points] };
        for (var i = 0; i < mesh.vertices.Length; i++)
        {
            mesh.vertices[i] = new Vector3(i % points, i / points, 0);
            mesh.uv[i] = new Vector2(i % points, i / points) / segments;
        }
        var triangles = new List<int>(segments * segments * 6);
        for (var row = 0; row < segments; row++)
        for (var column = 0; column < segments; column++)
        {
            var b = row * points + column;
            triangles.AddRange([b, b + points, b + 1, b + points, b + points + 1, b + 1]);
        }
        mesh.triangles = [.. triangles];
        return mesh;
    }
}
