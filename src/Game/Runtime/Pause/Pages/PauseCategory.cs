namespace Zomvara;

/// <summary>One list of a page. A page without tabs has a single one.</summary>
public sealed class PauseCategory(PauseModeName modeName, string localizationKey, List<PauseMenuContentData> contentsDataList)
{
    public readonly PauseModeName modeName = modeName;

    /// <summary>The key of the title while the list is shown.</summary>
    public readonly string localizationKey = localizationKey;
    public List<PauseMenuContentData> contentsDataList = contentsDataList;

    /// <summary>The rows in the order of the entries.</summary>
    public readonly List<PauseRow> rows = [];
    public RectTransform container = null!;
    public Image? icon;

    /// <summary>Shows the saved values of some entries again. Not every computer has a row for each.</summary>
    public void UpdateValues(params ReadOnlySpan<PauseContentName> names)
    {
        foreach (var name in names)
            Find(name)?.arrows?.UpdateValue();
    }

    public PauseRow? Find(PauseContentName name) => rows.Find(row => row.entry.name == name);
}
