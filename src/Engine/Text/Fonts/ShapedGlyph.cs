namespace Zomvara.Engine;

/// <summary>A glyph as shaping answers it: the character that it belongs to, its way to the next and its shift, in units.</summary>
internal readonly record struct ShapedGlyph(int Glyph, int Character, float Advance, float DX, float DY);
