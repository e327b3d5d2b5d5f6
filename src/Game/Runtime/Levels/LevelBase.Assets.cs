namespace Zomvara;

// Places and props that a level brings into its scene, and the background sounds of places.
public partial class LevelBase
{
    public const string LevelAssetPath = "Levels/";
    public const string PublicPrefabPath = "PublicPrefabs/";

    /// <summary>The name under which a component's template is registered, so that levels can load it by its class.</summary>
    public static string LevelAssetName<T>()
        where T : Component => $"{LevelAssetPath}{typeof(T).Name}/{typeof(T).Name}";

    /// <summary>Makes a place or prop, by a name like "ZVMainWard/ZVMainWard". Each call makes another one.</summary>
    [LevelCall]
    public GameObject LoadLevelAsset(string name) => MakeByName(LevelAssetPath + name);

    /// <summary>Makes a place or prop by the class of its controller.</summary>
    public T LoadLevelAsset<T>()
        where T : Component => (Templates.Find(LevelAssetName<T>()) ?? throw Missing(LevelAssetName<T>())).Make<T>(gm.parentContainer);

    /// <summary>Makes a thing that level files may ask for.</summary>
    [LevelCall]
    public GameObject LoadPublicPrefab(string name) => MakeByName(PublicPrefabPath + name);

    [LevelCall]
    public void StopAmbiences(float duration)
    {
        foreach (var room in game.rooms)
            room.currentEnvironment?.StopAmbiences(duration);
    }

    [LevelCall]
    public void StartAmbiences(float duration)
    {
        foreach (var room in game.rooms)
            room.currentEnvironment?.StartAmbiences(duration);
    }

    /// <summary>Level files call this too: a name is looked up and never becomes a path, and a level can't make things without end.</summary>
    private static GameObject MakeByName(string name) => Vfx.MakeForLevel(name) ?? throw Missing(name);

    private static ArgumentException Missing(string name) => new($"There is no template \"{name}\", or too many things are there");
}
