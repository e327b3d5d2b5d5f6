namespace Zomvara;

/// <summary>How much of a row is seen.</summary>
public enum RowVisibilityMode
{
    Visible,
    Hidden,
    OnlyCharacter,
    OnlyRow,
}
