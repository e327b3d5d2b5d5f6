using System.Collections.Frozen;
using ZVLevelEditor;

namespace Zomvara;

// Tables of all event types and all conditional types, built on first use.
public static partial class GC
{
    public static FrozenDictionary<LevelEventType, LevelEventInfo> levelEventsInfo => LevelEventInfo.All;
    public static FrozenDictionary<string, ConditionalInfo> conditionalsInfo => ConditionalInfo.All;
}
