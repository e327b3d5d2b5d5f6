namespace Zomvara.Content;

/// <summary>Maps the letters of a grid to palette entries for one person. Roles such as "hair2" differ from person to person.</summary>
public sealed class Inks(Palette palette)
{
    private readonly Dictionary<string, byte> roles = [];

    public byte this[string role]
    {
        get => Find(role, Palette.Path, 0);
        set => roles[role] = value;
    }

    public byte Find(string name, string file, int line) => roles.TryGetValue(name, out var ink) ? ink : palette.Find(name, file, line);
}
