namespace Tabulo;

/// <summary>A document of the translators, with its worksheets.</summary>
public sealed class DocTemplate
{
    public string key { get; set; } = "";
    public string name { get; set; } = "";
    public string docName { get; set; } = "";
    public List<WorksheetTemplate> worksheets { get; set; } = [];
    public string creationTime { get; set; } = "";

    /// <summary>The first line of the document's cache file, or an empty text without a file.</summary>
    public string CreationTime =>
        File.Exists(Settings.GetCachePath(name)) ? File.ReadLines(Settings.GetCachePath(name)).FirstOrDefault() ?? "" : "";

    /// <summary>Gives a new document a unique name and a first worksheet.</summary>
    public void InitDoc()
    {
        var docs = Settings.Instance.docs;
        var n = 1;
        while (docs.Exists(d => d.name == $"NewDocument{docs.Count + n}"))
            n++;
        name = $"NewDocument{docs.Count + n}";
        worksheets.Add(new WorksheetTemplate { listName = "Sheet1", listId = 0 });
    }

    public void AddNewWorksheet() =>
        worksheets.Add(new WorksheetTemplate { listName = $"Sheet{worksheets.Count + 1}", listId = worksheets.Count });

    public void RemoveWorksheet(WorksheetTemplate worksheet) => worksheets.Remove(worksheet);

    public int GetWorksheetId(string name) => worksheets.Find(w => w.listName == name)?.listId ?? 0;

    public string GetWorksheetName(int id) => worksheets.Find(w => w.listId == id)?.listName ?? id.ToString();

    /// <summary>True when more than one worksheet has this name.</summary>
    public bool WorksheetExist(string name) => worksheets.Count(w => w.listName == name) > 1;

    public bool WorksheetExist(int id) => worksheets.Count(w => w.listId == id) > 1;

    public string[] GetWorksheetNames() => [.. worksheets.Select(w => w.listName)];

    public void UpdateTime(string text) => creationTime = text;
}
