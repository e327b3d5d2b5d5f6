using System.Numerics;

namespace Zomvara;

/// <summary>Gives flat sprites a place in a deep room: it shows where on the picture a point lies, and how large things are there.</summary>
public sealed class Perspective2DRoom : Component
{
    /// <summary>Things that would be larger on the picture are too near to be seen.</summary>
    private const float LargestSize = 800;
    private const float DepthOfDrawing = 35.2f;

    public Vector3 cameraPosition = new(0, 40, 0);

    /// <summary>From side to side, in degrees.</summary>
    public float cameraFOV = 90;
    public Vector2 screenRes = new(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight);

    private Vector3 cameraOffset => new(0, 0, -screenRes.X);
    private Vector2 perspectiveOrigin => screenRes / 2;
    private float unit => screenRes.X / MathF.Tan(cameraFOV * MathF.PI / 360);

    /// <summary>Puts an object where this point is seen. Returns false and changes nothing if it can't be seen.</summary>
    public bool ApplyPerspective(Transform thing, Vector3 position, Vector3 scale)
    {
        var seen = position - cameraPosition - cameraOffset;
        if (seen.Z <= 0 || position.Y < 0 || scale.X <= 0 || scale.Y <= 0)
            return false;
        var size = unit / seen.Z;
        if (scale.X * size > LargestSize)
            return false;
        thing.localPosition = new Vector3(new Vector2(seen.X, seen.Y) * size + perspectiveOrigin, -seen.Z / DepthOfDrawing);
        thing.localScale = scale * size;
        return true;
    }

    /// <summary>The place in the room at which a sprite has this place and size on the picture.</summary>
    public Vector3 GetProjectedPosition(Perspective2DSprite obj, Vector3 screenPosition, Vector3 screenScale)
    {
        var depth = obj.scale.X * unit / screenScale.X;
        var place = (screenPosition - new Vector3(perspectiveOrigin, 0) + screenScale * obj.spritePivot) * depth / unit;
        return cameraPosition + cameraOffset + place with { Z = depth };
    }
}
