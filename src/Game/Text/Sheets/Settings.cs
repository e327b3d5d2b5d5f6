using System.Text.Json;
using Zomvara;

namespace Tabulo;

/// <summary>The translators' documents and the address to fetch them from, read from the resource "TabuloSettings".</summary>
public sealed class Settings
{
    private static Settings? instance;

    public List<DocTemplate> docs { get; set; } = [];

    /// <summary>Scheme and host of the proxy for the sheets. The preference "sheets.address" overrides it.</summary>
    public string proxyAddress { get; set; } = "";

    /// <summary>Where the sheets are fetched from. Empty if they can't be.</summary>
    public string address => Preferences.GetString("sheets.address", proxyAddress).TrimEnd('/');

    /// <summary>The start of a document's web address, before its key.</summary>
    public string documentAddress { get; set; } = "";

    public static Settings Instance => instance ??= Load<Settings>("TabuloSettings");

    internal static void ResetStatics() => instance = null;

    public DocTemplate? GetDocByName(string name) => docs.Find(d => d.name == name);

    public DocTemplate? GetDocByKey(string key) => docs.Find(d => d.key == key);

    /// <summary>The document's index, counted from 1, or 0 if there is none.</summary>
    public int GetDocIndexByName(string name) => docs.FindIndex(d => d.name == name) + 1;

    public int GetDocIndexByKey(string key) => docs.FindIndex(d => d.key == key) + 1;

    public DocTemplate? GetDocByIndex(int i) => i >= 1 && i <= docs.Count ? docs[i - 1] : null;

    public string[] GetDocNames() => ["None", .. docs.Select(d => d.name)];

    public void AddDoc(DocTemplate doc) => docs.Add(doc);

    public void RemoveDoc(DocTemplate doc) => docs.Remove(doc);

    public void OpenDocURL(DocTemplate doc, WorksheetTemplate? worksheet) =>
        App.OpenAddress($"{documentAddress}{Uri.EscapeDataString(doc.key)}#gid={worksheet?.listId ?? 0}");

    public static string GetCachePath(string docName) => Persistence.DataPath + "/" + docName + ".txt";

    /// <summary>Reads such a resource. When it is missing or damaged, everything in it is empty.</summary>
    internal static T Load<T>(string resource)
        where T : new()
    {
        try
        {
            if (Resources.LoadText(resource) is { } text)
                return JsonSerializer.Deserialize<T>(text) ?? new();
        }
        catch (JsonException e)
        {
            Log.Warning($"{resource} cannot be read: {e.Message}");
        }
        return new T();
    }
}
