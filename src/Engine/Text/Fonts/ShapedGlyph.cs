namespace Zomvara.Engine;

/// <summary>A glyph as the result of shaping: the character that it belongs to, its advance and its offset, in units.</summary>
internal readonly record struct ShapedGlyph(int Glyph, int Character, float Advance, float DX, float DY);
