namespace Zomvara;

/// <summary>The kinds of rows.</summary>
public enum RowType
{
    Classic,
    Oneshot,
    Hold,
    None,
}
