using System.Collections.Frozen;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>What the game knows of its types of events and conditions; made when somebody asks for all of them.</summary>
public static partial class GC
{
    public static FrozenDictionary<LevelEventType, LevelEventInfo> levelEventsInfo => LevelEventInfo.All;
    public static FrozenDictionary<string, ConditionalInfo> conditionalsInfo => ConditionalInfo.All;
}
