using ZVLevelEditor;

namespace Zomvara;

/// <summary>What a level event goes on doing for a while: run each frame while its conditions hold, until the time is over.</summary>
public sealed record TimedAction(Action action, List<ConditionalID> conditionals, float timeOfEnd, LevelEvent_Base levelEvent);
