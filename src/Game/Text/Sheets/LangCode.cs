namespace Tabulo;

/// <summary>The languages of a text, in the order of its columns.</summary>
public enum LangCode
{
    English,
    ChineseSimplified,
    ChineseTraditional,
    Spanish,
    Korean,
    Portuguese,
    Polish,
    Japanese,
    French,
    German,
    Arabic,
}
