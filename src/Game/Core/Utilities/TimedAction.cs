using ZVLevelEditor;

namespace Zomvara;

/// <summary>The action of a level event with conditions. It runs when they come true, until its time is over.</summary>
/// <param name="timeOfEnd">On the clock of game seconds.</param>
public sealed class TimedAction(Action action, List<ConditionalID> conditionals, float timeOfEnd, LevelEvent_Base levelEvent)
{
    public Action action = action;
    public List<ConditionalID> conditionals = conditionals;
    public float timeOfEnd = timeOfEnd;
    public LevelEvent_Base levelEvent = levelEvent;

    /// <summary>The conditions held when they were checked last.</summary>
    public bool conditionsHold;
}
