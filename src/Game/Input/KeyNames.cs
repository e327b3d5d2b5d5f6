namespace Zomvara;

/// <summary>The names of keys in texts and data files, where they differ from the engine's names.</summary>
public static class KeyNames
{
    private static readonly Dictionary<Key, string> others = new()
    {
        [Key.Up] = "UpArrow",
        [Key.Down] = "DownArrow",
        [Key.Left] = "LeftArrow",
        [Key.Right] = "RightArrow",
        [Key.Digit0] = "Alpha0",
        [Key.Digit1] = "Alpha1",
        [Key.Digit2] = "Alpha2",
        [Key.Digit3] = "Alpha3",
        [Key.Digit4] = "Alpha4",
        [Key.Digit5] = "Alpha5",
        [Key.Digit6] = "Alpha6",
        [Key.Digit7] = "Alpha7",
        [Key.Digit8] = "Alpha8",
        [Key.Digit9] = "Alpha9",
    };

    public static string Of(Key key) => others.TryGetValue(key, out var name) ? name : key.ToString();

    /// <summary>Finds a key by its name in files or by the engine's name. Upper and lower case matter.</summary>
    public static Key? Find(string name)
    {
        foreach (var (key, other) in others)
            if (other == name)
                return key;
        return Enum.TryParse(name, ignoreCase: false, out Key found) && found.ToString() == name ? found : null;
    }
}
