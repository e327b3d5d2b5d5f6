using System.Globalization;

namespace Zomvara;

/// <summary>An action with its keys. Each key alone triggers it, or all pressed together for a combination.</summary>
public sealed record NarrationAction(NarrationActionName actionName, Key[] keys, bool combo = false)
{
    /// <summary>Keys that have a name in every language.</summary>
    private static readonly Key[] namedKeys =
    [
        Key.None,
        Key.Return,
        Key.Escape,
        Key.Space,
        Key.Up,
        Key.Down,
        Key.Right,
        Key.Left,
        Key.LeftShift,
        Key.LeftControl,
    ];

    /// <summary>"Press Return to select."</summary>
    public string GetNarration()
    {
        var text = ZVString.Get(
            combo ? "narration.pressActionCombo" : "narration.pressAction" + keys.Length.ToString(CultureInfo.InvariantCulture)
        );
        for (var i = 0; i < keys.Length; i++)
            text = text.Replace($"[key{i + 1}]", NameOf(keys[i]));
        return text.Replace("[action]", ZVString.Get("narration." + actionName));
    }

    private static string NameOf(Key key) =>
        Array.IndexOf(namedKeys, key) >= 0 ? ZVString.Get("narration." + KeyNames.Of(key)) : KeyNames.Of(key);
}
