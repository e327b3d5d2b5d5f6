namespace Zomvara;

/// <summary>Something that the author can do by a key or in a menu.</summary>
/// <param name="Id">Its name in the code. The menu shows the text "editor.menu." and this.</param>
/// <param name="Key">None for commands without a key.</param>
/// <param name="With">What is held down with the key.</param>
/// <param name="Exact">Nothing else may be held down. This always holds for a key alone.</param>
/// <param name="Flashes">The key lights up the button of the menu, where the command is too.</param>
/// <param name="WithPopup">What its key does while a popup is open.</param>
public readonly record struct EditorCommand(
    string Id,
    Key Key,
    CommandKeys With,
    Action Run,
    bool Exact = false,
    bool Flashes = false,
    WithPopup WithPopup = WithPopup.ClosesMenu
)
{
    public bool Matches(CommandKeys held) =>
        Input.GetKeyDown(Key) && (Exact || With == CommandKeys.None ? held == With : (held & With) == With);
}

[Flags]
public enum CommandKeys
{
    None = 0,
    Control = 1,
    Shift = 2,
    Alt = 4,
}

/// <summary>What a command of the whole editor does while a popup is open.</summary>
public enum WithPopup
{
    /// <summary>It closes the menu, which shows its key, and waits for all other popups.</summary>
    ClosesMenu,

    /// <summary>It can be tried out while the menu stays open.</summary>
    StaysInMenu,

    /// <summary>It closes any popup: what was chosen there is saved, too.</summary>
    ClosesAll,

    /// <summary>The same, but in a text the key is for its letters.</summary>
    ClosesAllUnlessTyping,
}
