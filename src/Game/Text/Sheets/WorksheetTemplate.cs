namespace Tabulo;

/// <summary>One page of a document: a section of texts, or a dialogue.</summary>
public sealed class WorksheetTemplate
{
    public string listName { get; set; } = "";
    public int listId { get; set; }
}
