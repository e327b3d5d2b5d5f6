/*
 * Style bits that combine with OR; VectorFont also uses them as indexes.
 */
namespace Zomvara.Engine;

[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldAndItalic = 3,
}
