/*
 * Builds the text for a key combination: the held modifiers as Ctrl (Cmd on macOS), Alt and Shift
 * in this fixed order, each followed by the joiner, then the key.
 */
namespace Zomvara;

/// <summary>How the editor writes keys.</summary>
public static class KeyCombos
{
    private const string Joiner = "+";

    public static string KeyComboToString(EditorCommand command) =>
        KeyComboToString(
            command.With.HasFlag(CommandKeys.Control),
            command.With.HasFlag(CommandKeys.Alt),
            command.With.HasFlag(CommandKeys.Shift),
            command.Key
        );

    public static string KeyComboToString(bool control, bool alt, bool shift, Key key)
    {
        var text = "";
        if (control)
            text += (OperatingSystem.IsMacOS() ? "Cmd" : "Ctrl") + Joiner;
        if (alt)
            text += "Alt" + Joiner;
        if (shift)
            text += "Shift" + Joiner;
        return text + NameOf(key);
    }

    /// <summary>
    /// Digits count from Digit1, with Digit0 last in the range: Digit1 gives 1 % 10 = 1, Digit0
    /// gives 10 % 10 = 0. Key.None adds nothing, so a combination of modifiers alone ends with the
    /// joiner.
    /// </summary>
    private static string NameOf(Key key) =>
        key switch
        {
            Key.None => "",
            // Players look for the sign of the key, with or without Shift.
            Key.Equals or Key.KeypadPlus => "+",
            Key.Minus or Key.KeypadMinus => "-",
            >= Key.Digit1 and <= Key.Digit0 => $"{(key - Key.Digit1 + 1) % 10}",
            _ => key.ToString(),
        };
}
