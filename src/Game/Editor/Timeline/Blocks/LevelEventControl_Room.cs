using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event that changes one room. Each room has a line.</summary>
public sealed class LevelEventControl_Room(LevelEvent_Base levelEvent) : LevelEventControl_Base(levelEvent);
