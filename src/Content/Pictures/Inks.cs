namespace Zomvara.Content;

/// <summary>The palette as one wearer sees it: roles such as "hair2" have inks of their own.</summary>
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
