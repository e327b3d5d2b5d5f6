namespace Zomvara;

/// <summary>Where levels that players made lie.</summary>
public static partial class LevelValidation
{
    public static string CustomLevelsPath => Path.Combine(Persistence.DataPath, "CustomLevels");

    /// <summary>Packages are unpacked here before they are installed.</summary>
    public static string TempLevelsFolder => Path.Combine(Persistence.DataPath, "Temp");
}
