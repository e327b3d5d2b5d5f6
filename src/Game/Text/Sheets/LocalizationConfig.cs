namespace Tabulo;

/// <summary>Which document holds the texts of the interface, read from the resource "LocalizationSettings".</summary>
public sealed class LocalizationConfig
{
    private static LocalizationConfig? instance;

    public string LocalizationDocKey { get; set; } = "";

    public static LocalizationConfig Instance => instance ??= Settings.Load<LocalizationConfig>("LocalizationSettings");

    internal static void ResetStatics() => instance = null;

    public DocTemplate? LocalizationDoc => Settings.Instance.GetDocByKey(LocalizationDocKey);
}
