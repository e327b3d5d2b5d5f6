namespace Zomvara;

/// <summary>Fonts that go with the language.</summary>
public static partial class ZVString
{
    public static void UpdateFontPack() { }
}
