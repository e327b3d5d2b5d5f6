/*
 * Checks how conditions of a level are read from its text, found by reference and answered, plain
 * and negated. Conditions take the state of play from the static Conditional.level, so each test
 * that calls Check first puts a PlayedLevel there and sets it to null at the end. PlayedLevel
 * gives fixed answers, and the expected results follow from them.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests;

public class ConditionalTests
{
    /// <summary>
    /// Stands in for a running level. Tests change only the hits and variables; the other answers
    /// are chosen so that similar questions differ, such as French for Language and English for
    /// VoiceLanguage.
    /// </summary>
    private sealed class PlayedLevel : ILevelState
    {
        public List<OffsetType> hits = [];
        public Dictionary<string, object> variables = new() { ["i0"] = 12, ["b0"] = false };

        /// <summary>
        /// Only row 0 and the question for all rows have hits. Other rows get an empty list, not
        /// null.
        /// </summary>
        public IReadOnlyList<OffsetType> HitsOfRow(int row) => row is LevelEvent_Base.AllRows or 0 ? hits : [];

        public Rank CurrentRank { get; set; } = Rank.Aminus;
        public int ButtonPressCount { get; set; } = 5;
        public bool ReducedFlash => true;
        public bool TwoPlayerMode => false;
        public bool NarrationEnabled => false;
        public SystemLanguage Language => SystemLanguage.French;
        public SystemLanguage VoiceLanguage => SystemLanguage.English;

        public bool Passed(Level level) => level == Level.InsomniacHard;

        public bool IsBooth => false;
        public bool VuzuzLeaves => true;

        public string EvaluateCurlyBracketsInString(string text) => text.Replace("{i0}", "12");

        /// <summary>
        /// Trims the text, then reads true and false, then looks for a variable. An unknown name
        /// comes back as its own text, so "i0" gives 12, but "many" gives "many".
        /// </summary>
        public object EvalStringWithVariables(string expression) =>
            expression.Trim() switch
            {
                "true" => true,
                "false" => false,
                var name => variables.GetValueOrDefault(name, name),
            };

        public object? GetVariable(string name) => variables.GetValueOrDefault(name);
    }

    [Theory]
    [InlineData("i0 > 10", true)]
    [InlineData("{i0} != 12", false)]
    [InlineData("b0 != true", true)]
    [InlineData("b0 == false", true)]
    [InlineData("var(i0==12)", true)]
    [InlineData("buttonPressCount > 2", true)]
    [InlineData("buttonPressCount > 20", false)]
    [InlineData("atLeastNPerfects(4,3)", true)]
    [InlineData("atLeastNPerfects(4,4)", false)]
    [InlineData("atLeastRank(A)", true)]
    [InlineData("atLeastRank(S+)", false)]
    [InlineData("passedLevel(InsomniacHard)", true)]
    [InlineData("passedLevel(Nowhere)", false)]
    [InlineData(" 1pMode ", true)]
    [InlineData("neverRun", true)]
    [InlineData("voiceLanguage == English", true)]
    public void Custom_conditions_are_answered(string expression, bool answer)
    {
        // Four of the five hits are perfect, but any four in a row hold only three. So
        // atLeastNPerfects(4,3) is true and (4,4) is false, which it wouldn't be if all hits were
        // counted.
        var level = new PlayedLevel
        {
            hits = [OffsetType.Perfect, OffsetType.VeryLate, OffsetType.Perfect, OffsetType.Perfect, OffsetType.Perfect],
        };
        // The count is put among the variables too, because the evaluation above would otherwise
        // return the name "buttonPressCount" as text.
        level.variables["buttonPressCount"] = 5;
        Conditional.level = level;
        var condition = new Conditional_Custom { customExpression = expression };

        // For an expression that can be read, negation just turns the answer round.
        Assert.Equal(answer, condition.Check(new LevelEvent_Flash(), negated: false));
        Assert.Equal(!answer, condition.Check(new LevelEvent_Flash(), negated: true));
        Conditional.level = null;
    }

    [Fact]
    public void A_number_that_cannot_be_read_fails_either_way()
    {
        Conditional.level = new PlayedLevel();
        // "many" is neither a variable nor a number, so there is nothing to compare. Both answers
        // are false: negated must not turn a failure into a yes.
        var condition = new Conditional_Custom { customExpression = "i0 > many" };

        Assert.False(condition.Check(new LevelEvent_Flash(), negated: false));
        Assert.False(condition.Check(new LevelEvent_Flash(), negated: true));
        Conditional.level = null;
    }

    [Theory]
    [InlineData(OffsetType.AnyEarlyOrLate, OffsetType.SlightlyLate, true, false)]
    [InlineData(OffsetType.AnyEarlyOrLate, OffsetType.Missed, false, true)]
    [InlineData(OffsetType.Perfect, OffsetType.Perfect, true, false)]
    [InlineData(OffsetType.Perfect, OffsetType.Null, false, false)]
    [InlineData(OffsetType.Perfect, null, false, false)]
    public void The_last_hit_decides(OffsetType asked, OffsetType? last, bool plain, bool negated)
    {
        // A very early hit comes before the last one. With AnyEarlyOrLate asked and Missed last,
        // the answer is false, though the earlier hit would fit. A null for last gives an empty
        // list.
        Conditional.level = new PlayedLevel { hits = last is { } hit ? [OffsetType.VeryEarly, hit] : [] };
        var condition = new Conditional_LastHit { row = 0, resultType = asked };

        // Without hits, or with Null as the last one, both answers are false, so a negated
        // condition also waits for a real hit.
        Assert.Equal(
            (plain, negated),
            (condition.Check(new LevelEvent_Flash(), negated: false), condition.Check(new LevelEvent_Flash(), negated: true))
        );
        Conditional.level = null;
    }

    [Fact]
    public void A_condition_of_an_unknown_kind_is_not_fulfilled()
    {
        // "Moon" is no known type. The condition must still be kept with its id, so that both
        // references find it; the tilde marks the second one as negated.
        var level = LevelTexts.Read(
            67,
            "{ \"type\": \"Flash\", \"if\": \"1d0\" }, { \"type\": \"Flash\", \"if\": \"~1d0\" }",
            more: "\"conditionals\": [{ \"type\": \"Moon\", \"id\": 1, \"name\": \"Full moon\", \"tag\": \"1\" }]"
        );
        Conditional.level = new PlayedLevel();
        // The unknown condition answers false, and here negation does turn that into true, unlike
        // for an unreadable number.
        Assert.Equal(
            [false, true],
            level.levelEvents.Select(levelEvent =>
            {
                var reference = levelEvent.GetAllConditionals().Single();
                return Conditionals.Find(reference, level.conditionals)!.Check(levelEvent, reference.negated);
            })
        );
        Conditional.level = null;
        // The file keeps what only a later version can read.
        Assert.True(level.somethingLeftOut);
    }

    [Fact]
    public void References_find_their_conditions()
    {
        // Three references are joined by "&". A tilde before one negates it and isn't part of its
        // id, and neither is the "d0" at the end: "~7d0" gives id "7".
        var level = LevelTexts.Read(
            67,
            "{ \"type\": \"Flash\", \"if\": \"~o&h&~7d0\" }",
            more: "\"conditionals\": [{ \"type\": \"TimesExecuted\", \"id\": 7, \"name\": \"x\", \"tag\": \"\", \"maxTimes\": 2, }]"
        );
        var references = level.levelEvents.Single().GetAllConditionals();

        Assert.Equal([("o", true), ("h", false), ("7", true)], references.Select(reference => (reference.id, reference.negated)));
        // "o" is found as a TimesExecuted condition, though the text defines only number 7. "h" is
        // known to nobody and gives null instead of an exception.
        Assert.IsType<Conditional_TimesExecuted>(Conditionals.Find(references[0], level.conditionals));
        Assert.Null(Conditionals.Find(references[1], level.conditionals));
        Assert.Same(level.conditionals[0], Conditionals.Find(references[2], level.conditionals));
        Assert.Equal("7", level.conditionals[0].tag);
        // A copy under a new id keeps the settings of its kind, here maxTimes.
        Assert.Equal(2, ((Conditional_TimesExecuted)level.conditionals[0].CopyWithId(8)).maxTimes);
    }
}
