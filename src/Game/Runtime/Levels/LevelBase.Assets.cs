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
    public GameObject LoadLevelAsset(string name) => MakeRegistered(LevelAssetPath + name);

    /// <summary>Makes a place or prop by the class of its controller.</summary>
    public T LoadLevelAsset<T>()
        where T : Component => MakeRegistered(LevelAssetName<T>()).GetComponent<T>()!;

    /// <summary>Makes a thing that level files may ask for.</summary>
    [LevelCall]
    public GameObject LoadPublicPrefab(string name) => MakeRegistered(PublicPrefabPath + name);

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

    /// <summary>Names come from level files too, so they are looked up and never become a path.</summary>
    private static GameObject MakeRegistered(string name) =>
        (Templates.Find(name) ?? throw new ArgumentException($"There is no template \"{name}\"")).Make(gm.parentContainer);
}
