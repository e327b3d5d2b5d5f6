namespace Zomvara;

/// <summary>The row of shortcuts in the browser of custom levels.</summary>
public class KeyInfoPanel : ZVBase
{
    public static KeyInfoPanel? instance;

    /// <summary>Shows hints for these keys; null makes the last row anew.</summary>
    public virtual void UpdateShortcutsRow(Key[]? keys) { }
}
