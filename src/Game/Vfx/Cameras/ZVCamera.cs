using Zomvara.Engine;

namespace Zomvara;

/// <summary>How a game camera frames the logical picture: its zoom on top of 352 by 198 units.</summary>
public class ZVCamera : ZVBase
{
    public Camera camera => GetComponent<Camera>()!;
    public float zoom = 1;
}
