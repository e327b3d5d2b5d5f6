/*
 * Moves, turns and zooms the cameras of the chosen rooms over a duration. On the beat, Run first
 * limits the values and then picks a way for each room: MoveItself changes the camera, MovePicture
 * only shifts the material that shows the room. A position, angle or zoom that is null leaves that
 * part alone.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_MoveCamera
{
    private const float LeastPlace = -100,
        MostPlace = 200;
    private const int MostZoom = 9999,
        MostDegrees = 9999;

    public override void Run() =>
        RunOnBeat(() =>
        {
            // Writes the limited values back into the event, so both ways below work with them.
            Validate();
            foreach (var number in rooms)
            {
                // The top camera, a real movement, and a room that is missing or has no picture
                // material all move the camera itself.
                if (
                    number == scrVfxControl.TopCameraIndex
                    || realMovement
                    || game.rooms.ElementAtOrDefault(number) is not { quadMaterial: { } picture }
                )
                    MoveItself(Vfx.GetCamera(number));
                else
                    MovePicture(Vfx.GetCamera(number), picture);
            }
        });

    /// <summary>Keeps the values in their limits. A camera that really moves may go anywhere.</summary>
    public void Validate()
    {
        // At least 1 percent, so the scale never reaches zero.
        if (zoom is { } percent)
            zoom = Math.Clamp(percent, 1, MostZoom);
        if (angle is { } degrees)
            angle = Math.Clamp(degrees, -MostDegrees, MostDegrees);
        // Goes by realMovement alone, so the top camera is limited here too.
        if (!realMovement && cameraPosition is { } at)
            cameraPosition = at with { x = Math.Clamp(at.x, LeastPlace, MostPlace), y = Math.Clamp(at.y, LeastPlace, MostPlace) };
    }

    private void MoveItself(ZVCamera camera)
    {
        var (seconds, options) = (Seconds(duration), new TweenOptions { ease = ease });
        if (cameraPosition is { } at)
        {
            if (legacyOnTopMovement)
                Tweens.Kill(camera.transform);
            // Each axis has its own tween, so moving one does not replace a running move of the
            // other. The place is a share of the canvas: 50 is half its width.
            if (at.xUsed)
                Tween.Replace(
                    ref camera.moveXTween,
                    camera.transform.TweenLocalX(scrVfxControl.CanvasWidth * at.x / 100, seconds, options)
                );
            if (at.yUsed)
                Tween.Replace(
                    ref camera.moveYTween,
                    camera.transform.TweenLocalY(scrVfxControl.CanvasHeight * at.y / 100, seconds, options)
                );
        }
        if (angle is { } degrees)
            camera.Rotate(degrees, seconds, ease);
        if (zoom is { } percent)
            camera.Zoom(percent / 100f, seconds, ease);
    }

    /// <summary>The room's camera stays; its finished picture is looked at from elsewhere.</summary>
    private void MovePicture(ZVCamera camera, Material picture)
    {
        var (seconds, options) = (Seconds(duration), new TweenOptions { ease = ease });
        // The picture's offset is counted from the middle: 50 gives 0, 0 gives -0.5 and 100 gives
        // 0.5.
        if (cameraPosition is { xUsed: true } across)
            Tween.Replace(ref camera.quad_MoveXTween, picture.TweenFloat("_PosX", across.x / 100 - 0.5f, seconds, options));
        if (cameraPosition is { yUsed: true } up)
            Tween.Replace(ref camera.quad_MoveYTween, picture.TweenFloat("_PosY", up.y / 100 - 0.5f, seconds, options));
        // The material takes radians: 180 degrees become pi.
        if (angle is { } degrees)
            Tween.Replace(ref camera.quad_AngleTween, picture.TweenFloat("_Angle", degrees * MathF.PI / 180, seconds, options));
        if (zoom is { } percent)
            Tween.Replace(ref camera.quad_ZoomTween, picture.TweenFloat("_Scale", percent / 100f, seconds, options));
    }
}
