namespace Zomvara;

/// <summary>A heading in the list of the import panel, with the lines below it. Without lines it is hidden.</summary>
public sealed class LevelImporterInfoSection : ZVBase
{
    public List<ImportLevel> levels = [];
    public string titleKey = "";
    public Text titleText = null!;

    /// <summary>Adds a line directly below the heading.</summary>
    public void Add(ImportLevel level, string text)
    {
        level.SetInfo(text);
        // Behind the heading, the line can't shift it.
        level.transform.SetAsLastSibling();
        level.transform.SetSiblingIndex(transform.siblingIndex + 1);
        levels.Add(level);
        UpdateTitle();
    }

    /// <summary>Adds a line that is as high as its text needs, with room for a button behind it.</summary>
    public void AddWhole(ImportLevel level, string text)
    {
        Add(level, text);
        level.infoText.wrap = true;
        level.infoText.rectTransform.Fill(left: 3, right: 20, bottom: 2);
        var height = MathF.Max(LevelImporter.ContentHeight, MathF.Ceiling(level.infoText.preferredHeight) + 2);
        ((RectTransform)level.transform).SetSize(height: height);
    }

    public void Remove(ImportLevel level)
    {
        levels.Remove(level);
        UpdateTitle();
    }

    public void Clear()
    {
        foreach (var level in levels)
            level.gameObject.Destroy();
        levels = [];
        UpdateTitle();
    }

    private void UpdateTitle()
    {
        titleText.text = $"{ZVString.Get(titleKey)} ({levels.Count})";
        gameObject.SetActive(levels.Count > 0);
    }
}
