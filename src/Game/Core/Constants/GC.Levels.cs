using System.Collections.Frozen;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Tables of all event types and all conditional types, built on first use.</summary>
public static partial class GC
{
    public static FrozenDictionary<LevelEventType, LevelEventInfo> levelEventsInfo => LevelEventInfo.All;
    public static FrozenDictionary<string, ConditionalInfo> conditionalsInfo => ConditionalInfo.All;
}
