namespace Zomvara.Engine;

/// <summary>Where a sprite's corners lie around its anchor (in units, y up), and where in the texture (from its lower left).</summary>
internal readonly record struct SpriteQuad(float left, float bottom, float right, float top, float u0, float v0, float u1, float v1);
