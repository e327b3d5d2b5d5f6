/*
 * Starts tweens of position, zoom and angle for the cameras of the event's rooms when its beat
 * comes. Run first calls Validate, then chooses for each room between MoveItself, which tweens the
 * camera, and MoveFinishedImage, which tweens values of a material. A null position, zoom or angle
 * leaves that part as it is. Decode adapts events of older format versions and sets
 * legacyOnTopMovement, which MoveItself reads.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Moves, rotates and zooms the cameras of rooms.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.CamFX])]
public sealed class LevelEvent_MoveCamera : LevelEvent_Base, IDurationHaver
{
    /// <summary>
    /// In percent of the canvas. These limits repeat those in the attribute of cameraPosition, so
    /// change both together.
    /// </summary>
    private const float LeastPlace = -100;
    private const float MaxPlace = 200;
    private const int MaxZoom = 9999;
    private const int MaxDegrees = 9999;

    [JsonProperty, Float2Info(-100, -100, 200, 200), PositionPicker]
    public Float2? cameraPosition { get; set; } = new Float2(50, 50);

    [JsonProperty, IntInfo(1, 9999), InputField("%"), Off]
    public int? zoom { get; set; } = 100;

    [JsonProperty, FloatInfo(-9999, 9999), InputField("º"), Off]
    public float? angle { get; set; } = 0;

    [JsonProperty, InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Unset;

    /// <summary>Moves the camera itself instead of the finished image, so other parts of the room come into view.</summary>
    [
        JsonProperty(
            "real",
            customLocalizationKey: "editor.MoveCamera.realMovement",
            enableIfMethod: nameof(EnableRealMovementIf),
            saveIfMethod: nameof(SaveRealMovementIf)
        ),
        Checkbox
    ]
    public bool realMovement { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableRealMovementWindowIf)), IntInfo(-1, 3)]
    public int window { get; set; } = -1;

    /// <summary>Levels from before version 53 stopped every movement of the top camera first.</summary>
    public bool legacyOnTopMovement { get; private set; }

    /// <summary>
    /// A box that is already ticked stays enabled without isAdvanced, so it can still be unticked.
    /// </summary>
    public bool EnableRealMovementIf() => isAdvanced || realMovement;

    /// <summary>
    /// Only true is saved; false is the default that a missing key leaves.
    /// </summary>
    public bool SaveRealMovementIf() => realMovement;

    /// <summary>
    /// At the default of -1 this is false even with realMovement on.
    /// </summary>
    public bool EnableRealMovementWindowIf() => realMovement && window != -1;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            realMovement ? ZVString.Get("editor.MoveCamera.realMovement") : null,
            TooltipText.Named("editor.MoveCamera.cameraPosition", cameraPosition),
            TooltipText.Named("editor.MoveCamera.zoom", zoom),
            TooltipText.Named("editor.MoveCamera.angle", angle)
        );

    protected override void Decode(EventFields fields)
    {
        // The base reads first, so that the rooms set below for old versions replace what it read.
        base.Decode(fields);
        legacyOnTopMovement = fields.Version < 53;
        if (fields.Version <= 24)
            rooms = [ZVEditorConstants.OnTopIndex];
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // Has to come before the loop, since both ways of moving read the clamped properties.
            Validate();
            foreach (var number in rooms)
            {
                var camera = Vfx.GetCamera(number);
                // && binds tighter than ||, so the top camera moves itself whatever window says.
                // Next, a window number goes before the room's own material: with window 2 and
                // only two dancers the material is null and nothing moves. A room without a quad
                // material falls back to its camera.
                if (number == scrVfxControl.TopCameraIndex || realMovement && window == -1)
                    MoveItself(camera);
                else if (window != -1)
                    MoveFinishedImage(camera, game.windowChoreographer?.dancers.ElementAtOrDefault(window)?.window.material);
                else if (game.rooms.ElementAtOrDefault(number) is { quadMaterial: { } material })
                    MoveFinishedImage(camera, material);
                else
                    MoveItself(camera);
            }
        });

    /// <summary>Keeps the values within their limits. A camera that moves itself has none.</summary>
    public void Validate()
    {
        // Null stays null; a zoom of 0 becomes 1, so the scale can't reach zero.
        if (zoom is { } percent)
            zoom = Math.Clamp(percent, 1, MaxZoom);
        if (angle is { } degrees)
            angle = Math.Clamp(degrees, -MaxDegrees, MaxDegrees);
        // Only realMovement lifts this limit: with it off, an x of 250 becomes 200, also for the
        // top camera.
        if (!realMovement && cameraPosition is { } at)
            cameraPosition = at with { x = Math.Clamp(at.x, LeastPlace, MaxPlace), y = Math.Clamp(at.y, LeastPlace, MaxPlace) };
    }

    private void MoveItself(ZVCamera camera)
    {
        var seconds = Seconds(duration);
        if (cameraPosition is { } at)
        {
            // Must precede the new moves, or it could stop them as well.
            if (legacyOnTopMovement)
                Tweens.Kill(camera.transform);
            // Each axis moves only if it is used; an x of 50 is half the canvas width.
            if (at.xUsed)
                camera.MoveX(scrVfxControl.CanvasWidth * at.x / 100, seconds, ease);
            if (at.yUsed)
                camera.MoveY(scrVfxControl.CanvasHeight * at.y / 100, seconds, ease);
        }
        if (angle is { } degrees)
            camera.Rotate(degrees, seconds, ease);
        // The float divisor avoids whole-number division: 150 gives 1.5, not 1.
        if (zoom is { } percent)
            camera.Zoom(percent / 100f, seconds, ease);
    }

    /// <summary>Moves the finished image of the room, or of a window; the room's camera stays in its place.</summary>
    /// <param name="material">Null for a window that isn't there.</param>
    private void MoveFinishedImage(ZVCamera camera, Material? material)
    {
        if (material is null)
            return;
        var seconds = Seconds(duration);
        var options = new TweenOptions { ease = ease };
        // The running tween is kept on the camera, one for each value, so a new move replaces the
        // old one on that axis and leaves the others running. The offset counts from the middle:
        // 50 gives 0, and 100 gives 0.5.
        if (cameraPosition is { xUsed: true } across)
            Tween.Replace(ref camera.quad_MoveXTween, material.TweenFloat("_PosX", across.x / 100 - 0.5f, seconds, options));
        if (cameraPosition is { yUsed: true } up)
            Tween.Replace(ref camera.quad_MoveYTween, material.TweenFloat("_PosY", up.y / 100 - 0.5f, seconds, options));
        // The material takes radians, so 180 degrees become pi.
        if (angle is { } degrees)
            Tween.Replace(ref camera.quad_AngleTween, material.TweenFloat("_Angle", degrees * MathF.PI / 180, seconds, options));
        if (zoom is { } percent)
            Tween.Replace(ref camera.quad_ZoomTween, material.TweenFloat("_Scale", percent / 100f, seconds, options));
    }
}
