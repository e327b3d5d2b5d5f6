using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_CallCustomMethod
{
    private LevelCall? call;

    /// <summary>What stands in curly brackets is settled here, and everything else at each run.</summary>
    public override IEnumerator<Wait> Prepare()
    {
        methodName = game.currentLevel.EvaluateCurlyBracketsInString(methodName ?? "");
        (executionTime, sortOrderOffset) = (chosenExecutionTime, chosenSortOffset);
        call = new LevelCall(methodName, game.currentLevel);
        return base.Prepare();
    }

    public override void Run() => RunOnBeat(() => call?.Run());
}
