using ZVLevelEditor;

namespace Zomvara;

/// <summary>An event's work that may run for a while, in every frame in which its conditions hold.</summary>
/// <param name="timeOfEnd">On the clock of game seconds.</param>
public sealed class TimedAction(Action action, List<ConditionalID> conditionals, float timeOfEnd, LevelEvent_Base levelEvent)
{
    public Action action = action;
    public List<ConditionalID> conditionals = conditionals;
    public float timeOfEnd = timeOfEnd;
    public LevelEvent_Base levelEvent = levelEvent;
}
