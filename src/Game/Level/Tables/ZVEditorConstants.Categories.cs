namespace ZVLevelEditor;

// How the editor groups event types. What a type belongs to stands at its class.
public static partial class ZVEditorConstants
{
    private static readonly Lazy<IReadOnlyDictionary<EventCategory, LevelEventType[]>> typesByCategory = new(static () =>
        Enum.GetValues<EventCategory>()
            .Where(static category => category != EventCategory.All)
            .ToDictionary(static category => category, static category => TypesWith(info => info.categories.Contains(category)))
    );
    private static readonly Lazy<LevelEventType[]> typesThatChangeTiming = new(static () => TypesWith(static info => info.changesTiming));

    /// <summary>The types of each category. A type can be in two.</summary>
    public static IReadOnlyDictionary<EventCategory, LevelEventType[]> eventCategories => typesByCategory.Value;

    /// <summary>Bars and beats lie elsewhere once one of these has changed.</summary>
    public static LevelEventType[] levelEventsThatUpdateTimeline => typesThatChangeTiming.Value;

    private static LevelEventType[] TypesWith(Func<LevelEventInfoAttribute, bool> fits) =>
        [.. LevelEventInfo.All.Values.Where(info => fits(info.attribute)).Select(static info => info.eventTypeEnum).Order()];
}
