namespace Zomvara;

/// <summary>The row of shortcuts in the browser of custom levels.</summary>
public class KeyInfoPanel : ZVBase
{
    public static KeyInfoPanel? instance;

    /// <summary>Shows hints for these keys. Null builds the last row again.</summary>
    public virtual void UpdateShortcutsRow(Key[]? keys) { }
}
