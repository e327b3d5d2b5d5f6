using Zomvara;

namespace ZVLevelEditor;

/// <summary>Which events stand on which tab, from the table "LevelEditorProperties" that is part of the program.</summary>
public static partial class ZVEditorConstants
{
    private const string TableName = "LevelEditorProperties";

    private static readonly bool[] sharesTabs = new bool[Enum.GetValues<LevelEventType>().Length];

    public static readonly Dictionary<Tab, List<LevelEventType>> levelEventTabs = [];

    /// <summary>Stand on a tab, but not in its list of events to choose from.</summary>
    public static readonly Dictionary<Tab, List<LevelEventType>> hiddenEvents = [];

    /// <summary>Offered only while the editor's advanced features are on.</summary>
    public static readonly Dictionary<Tab, List<LevelEventType>> advancedEvents = [];

    /// <summary>A key's name and whether shift goes with it; beside each event of <see cref="levelEventTabs"/>.</summary>
    public static readonly Dictionary<Tab, List<(string? key, bool shift)>> eventKeyCodes = [];

    /// <summary>A sound type that stands for several.</summary>
    public static readonly Dictionary<GameSoundType, GameSoundType[]> gameSoundGroups = [];

    static ZVEditorConstants() => LoadTable();

    public static bool TabHolds(Tab tab, LevelEventType type) => levelEventTabs.TryGetValue(tab, out var types) && types.Contains(type);

    /// <summary>The event can stand on several tabs, so files say on which.</summary>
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
