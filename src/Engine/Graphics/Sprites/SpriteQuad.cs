namespace Zomvara.Engine;

/// <summary>The edges of a sprite relative to its anchor (in units, y up), and in the texture (from its lower left).</summary>
internal readonly record struct SpriteQuad(float left, float bottom, float right, float top, float u0, float v0, float u1, float v1);
