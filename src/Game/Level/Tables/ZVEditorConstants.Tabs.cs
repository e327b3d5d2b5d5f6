using Zomvara;

namespace ZVLevelEditor;

// The events on each tab of the editor, from the built-in table "LevelEditorProperties".
public static partial class ZVEditorConstants
{
    private const string TableName = "LevelEditorProperties";

    private static readonly bool[] sharesTabs = new bool[Enum.GetValues<LevelEventType>().Length];

    public static readonly Dictionary<Tab, List<LevelEventType>> levelEventTabs = [];

    /// <summary>Events that a tab shows but doesn't offer for new events.</summary>
    public static readonly Dictionary<Tab, List<LevelEventType>> hiddenEvents = [];

    /// <summary>Events that the editor offers only with its advanced features on.</summary>
    public static readonly Dictionary<Tab, List<LevelEventType>> advancedEvents = [];

    /// <summary>The key that adds each event of <see cref="levelEventTabs"/>, and whether Shift is held with it.</summary>
    public static readonly Dictionary<Tab, List<(string? key, bool shift)>> eventKeyCodes = [];

    /// <summary>The sound types that stand for a group of sounds.</summary>
    public static readonly Dictionary<GameSoundType, GameSoundType[]> gameSoundGroups = [];

    static ZVEditorConstants() => LoadTable();

    public static bool TabHolds(Tab tab, LevelEventType type) => levelEventTabs.TryGetValue(tab, out var types) && types.Contains(type);

    /// <summary>Whether events of the type can be on several tabs. Then files say on which one.</summary>
    public static bool SharesTabs(LevelEventType type) => sharesTabs[(int)type];

    private static void LoadTable()
    {
        using var stream = typeof(ZVEditorConstants).Assembly.GetManifestResourceStream(TableName)!;
        var table = JsonValue.Parse(new StreamReader(stream).ReadToEnd());
        foreach (var tabEntry in table["tabs"].Members)
        {
            var tab = Enum.Parse<Tab>(tabEntry.Key);
            var types = levelEventTabs[tab] = [];
            hiddenEvents[tab] = [];
            advancedEvents[tab] = [];
            eventKeyCodes[tab] = [];
            foreach (var entry in tabEntry.Value.Members)
            {
                var type = Enum.Parse<LevelEventType>(entry.Key);
                sharesTabs[(int)type] = levelEventTabs.Values.Any(others => others.Contains(type));
                types.Add(type);
                eventKeyCodes[tab].Add((entry.Value["key"].DecodeString(), entry.Value["shift"].IsTrue));
                if (entry.Value["unlisted"].IsTrue)
                    hiddenEvents[tab].Add(type);
                if (entry.Value["advanced"].IsTrue)
                    advancedEvents[tab].Add(type);
            }
        }
        foreach (var group in table["gameSoundGroups"].Members)
        {
            var members = new List<GameSoundType>();
            foreach (var member in group.Value.Elements)
                members.Add(Enum.Parse<GameSoundType>(member.DecodeString()!));
            gameSoundGroups[Enum.Parse<GameSoundType>(group.Key)] = [.. members];
        }
    }
}
