namespace Tabulo;

/// <summary>Reads the sheets from which texts are made.</summary>
public static partial class Reader
{
    /// <summary>Goes out with requests, and nowhere else.</summary>
    public static string localizationPassword = "";
}
