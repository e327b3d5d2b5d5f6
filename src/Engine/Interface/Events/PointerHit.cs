using System.Numerics;

namespace Zomvara.Engine;

/// <summary>An element under the pointer, and the position of the hit relative to its pivot.</summary>
public readonly record struct PointerHit(GameObject gameObject, Graphic graphic, Canvas canvas, Vector2 local);
