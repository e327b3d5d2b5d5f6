using System.Numerics;

namespace Zomvara;

// Where a room's picture lies on the screen: in a band of it, moved and turned freely, or between four corners of its own.
public sealed partial class ZVRoom
{
    private const int perspectiveSegmentCount = 16;
    private const float SmallestArea = 0.000001f;
    private const float CornerMoved = 0.0000000001f;
    private const float ShortRoom = 0.4f;
    private const float QuadDistance = 20;

    /// <summary>Where the words of a song stand in a short room, from their usual height.</summary>
    private const float LyricsLower = -10;

    /// <summary>Bottom left, bottom right, top left, top right.</summary>
    private static readonly string[] cornerProperties = ["_BottomLeft", "_BottomRight", "_TopLeft", "_TopRight"];

    private static readonly Vector3[] squareCorners = [new(-0.5f, -0.5f, 0), new(0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0)];

    public GameObject? renderQuad;
    public MeshRenderer? quadRenderer;
    public Material? quadMaterial;
    public RenderTexture? renderTexture;

    /// <summary>Carries the quad: its place, scale and turn are the room's on the screen. Units count from the screen's middle.</summary>
    public Transform renderQuadPivot = null!;

    /// <summary>An event moved, scaled, turned or bent the room: layouts leave it alone then.</summary>
    [LevelCall]
    public bool customTransform;

    [LevelCall]
    public bool roomMovedByLevelEvent;

    /// <summary>A desktop window shows this room.</summary>
    [LevelCall]
    public bool followedByWindow;

    /// <summary>By how much short rooms move their picture, as a share of it.</summary>
    [LevelCall]
    public float yOffset;
    public float yOffsetTarget;
    public float yOffsetPrevious;

    /// <summary>By how much of its height the picture is moved within the quad.</summary>
    public float yOffsetVisible { get; private set; }

    /// <summary>By what share of its height the room's image is moved up, by the layout and by events together.</summary>
    public float imageOffsetY => yOffsetVisible + (quadMaterial?.GetFloat("_PosY") ?? 0);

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

    [LevelCall]
    public float angle;

    private Tween? rotation;

    private Tween? quadAnimation;
    private Rect finalRect = new(0, 0, 1, 1);
    private float lyricsEndY;
    private bool wasAnimated;

    /// <summary>The room's place in shares of the screen, from its lower left corner.</summary>
    public Rect NormalizedRect()
    {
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
        customTransform = false;
        gameObject.SetActive(true);
        yOffsetPrevious = yOffsetTarget;
        yOffsetTarget = yOffset != 0 && to.height < ShortRoom ? yOffset : 0;
        var words = lyrics.Exists() ? lyrics.textDisplay.rectTransform : null;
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
                target = this,
                onComplete = FinishAnimation,
            }
        );

        void Step(float k)
        {
            yOffsetVisible = yOffsetPrevious + k * (yOffsetTarget - yOffsetPrevious);
            SetNormalizedRectToQuad(new Rect(Mix(from.x, to.x), Mix(from.y, to.y), Mix(from.width, to.width), Mix(from.height, to.height)));
            if (rowSeparationTiedToRoomHeight)
                RepositionRowsAndStrips(instant: true);
            if (words.Exists())
                words.anchoredPosition = words.anchoredPosition with { Y = Mix(wordsStartY, wordsEndY) };

            float Mix(float a, float b) => a + (b - a) * k;
        }
    }

    [LevelCall]
    public void KillAnimation(bool finish = true)
    {
        quadAnimation?.Kill();
        quadAnimation = null;
        if (finish && wasAnimated)
            FinishAnimation();
    }

    [LevelCall]
    public void FinishAnimation()
    {
        yOffsetVisible = yOffsetTarget;
        if (wasAnimated && lyrics.Exists())
            lyrics.textDisplay.rectTransform.anchoredPosition = lyrics.textDisplay.rectTransform.anchoredPosition with { Y = lyricsEndY };
        SetNormalizedRectToQuad(finalRect);
        EnableRenderingDependingOnRoomSize();
    }

    /// <summary>A room without an area draws nothing. True when it is too small to be seen.</summary>
    [LevelCall]
    public bool EnableRenderingDependingOnRoomSize()
    {
        var seen = MathF.Abs(renderQuadPivot.localScale.X * renderQuadPivot.localScale.Y) >= SmallestArea;
        SetRenderingEnabled(seen, followedByWindow);
        return !seen;
    }

    public void Rotate(float finalAngle, float duration, Ease ease)
    {
        rotation?.Kill();
        this.finalAngle = finalAngle;
        gameObject.SetActive(true);
        rotation = Tween.To(
            () => angle,
            v => renderQuadPivot.angle = angle = v,
            finalAngle,
            duration,
            new() { ease = ease, target = this }
        );
    }

    /// <summary>Events that still move the room let go of it.</summary>
    public void StopMoving()
    {
        foreach (var tween in (ReadOnlySpan<Tween?>)[positionTweenX, positionTweenY, scaleTweenX, scaleTweenY, pivotTweenX, pivotTweenY])
            tween?.Kill();
    }

    /// <summary>The clock jumped: the room stands where its last layout, or its last events, end.</summary>
    [LevelCall]
    public void FinishScrubbing()
    {
        if (renderQuad is null)
            return;
        Rotate(0, 0, Ease.Linear);
        renderQuad.transform.localPosition = Vector3.Zero;
        KillAnimation();
        if (customTransform)
            SetMoveRoomEnd();
    }

    /// <summary>Hands the corners over, if one has moved.</summary>
    [LevelCall]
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

    private void ShowThroughQuad()
    {
        renderTexture = scrVfxControl.CreateRenderTexture((int)game.roomScale, $"Room {index} -> HUDCamera", 24);
        camera.target = renderTexture;
        renderQuadPivot = new GameObject($"Pivot {index}", Vfx.topObjects)
        {
            transform = { localPosition = new Vector3(0, 0, QuadDistance) },
        }.transform;
        renderQuad = new GameObject($"RenderTextureQuad {index}", renderQuadPivot) { layer = GC.GameHUDLayer };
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
        quadRenderer.sortingOrder = GC.RoomsCount - index;
        game.renderTextureQuads.Add(renderQuad);
        SetRenderingEnabled(index == 0);
        moveRoomScale = Vector2.One;
        moveRoomPositionXUsed = moveRoomScaleXUsed = true;
        moveRoomPositionYUsed = moveRoomScaleYUsed = index == 0;
        if (index != 0)
            SetNormalizedRectToQuad(finalRect = new Rect(0, 0, 1, 0));
    }

    private void SetRenderingEnabled(bool enabled, bool leaveCameraOn = false)
    {
        camera.enabled = enabled || leaveCameraOn;
        quadRenderer!.visible = enabled;
    }

    /// <summary>Grids that the shader spans between the corners. All rooms share them.</summary>
    private static readonly Mesh perspectiveMesh = MakeGrid(perspectiveSegmentCount);
    private static readonly Mesh straightMesh = MakeGrid(1);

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
