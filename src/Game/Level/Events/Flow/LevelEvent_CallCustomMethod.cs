using Zomvara;

namespace ZVLevelEditor;

/// <summary>Calls a method or changes a variable of the level, in one line of text.</summary>
[LevelEventInfo(categories: [EventCategory.Utility])]
public sealed class LevelEvent_CallCustomMethod : LevelEvent_Base
{
    [JsonProperty, InputField(characterLimit: 1000, inputFieldHeight: 28, autocomplete: true, multiline: true)]
    public string? methodName { get; set; } = "";

    [JsonProperty("executionTime"), ToggleGroup]
    public LevelEventExecutionTime chosenExecutionTime { get; set; } = LevelEventExecutionTime.OnBar;

    /// <summary>Among the events on the same beat, those with a smaller number run first.</summary>
    [JsonProperty("sortOffset")]
    public int chosenSortOffset
    {
        get => sortOrderOffset;
        set => sortOrderOffset = value;
    }

    private CustomMethodCall? call;

    public override bool runsInEachFrame => true;

    public override string? GetTooltipText() => methodName;

    /// <summary>Works out the formulas in curly brackets once, before the level starts. All others are worked out at each run.</summary>
    public override IEnumerator<Wait> Prepare()
    {
        methodName = game.currentLevel.EvaluateCurlyBracketsInString(methodName ?? "");
        executionTime = chosenExecutionTime;
        call = new CustomMethodCall(methodName, game.currentLevel, $"bar {bar}, beat {beat}");
        return base.Prepare();
    }

    public override void Run() => RunOnBeat(() => call?.Run());
}
