/*
 * Shows a message box over the logo scene and checks which answers it reports and in what order.
 * Open makes the box, and Ask shows a question whose answer writes its index to the list told and
 * hides the box; when it is hidden, "done" follows. The tests mostly compare that list. A new box
 * ignores input for a moment, so Ask waits before it returns.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>A message box gives one answer for each time that it is shown.</summary>
public sealed class DialogTests : MenuPlay
{
    private readonly List<string> told = [];
    private ZVDialog dialog = null!;

    [Fact]
    public void A_double_click_answers_once_and_the_action_runs_when_the_box_is_gone()
    {
        Open();
        dialog.onHideComplete = () => told.Add("after");
        Ask("Really?", "Yes", "No");
        // Asked while the first question is still open, so it must not replace it: the answer
        // below is still the second of two.
        Ask("Another one?", "Maybe");
        Click(dialog.buttons[1]);
        Click(dialog.buttons[1]);
        // Only the index is there yet, since hiding takes time. The callback given to Hide then
        // runs before onHideComplete.
        Assert.Equal(["1"], told);
        Wait(0.4);
        Assert.Equal(["1", "done", "after"], told);
        Assert.False(dialog.gameObject.activeSelf);
    }

    [Theory]
    [InlineData(Key.Return)]
    [InlineData(Key.KeypadEnter)]
    public void Arrows_choose_and_return_confirms(Key enter)
    {
        Open();
        Ask("Really?", "Yes", "No", "Perhaps");
        Assert.Equal("Really? menu with 3 entries side by side. Yes. ", Speech.Spoken[^1]);
        // Left from the first entry goes round to the last, so the index is 2.
        Press(Key.Left, enter);
        Assert.Equal(["2", "done"], told);
    }

    [Fact]
    public void What_was_pressed_twice_does_not_answer()
    {
        Open();
        Ask("Really?", 0.2, "Yes", "No");
        // The box is only 0.2 seconds old, so neither this key nor the click after it may answer.
        Press(Key.Return, waitSeconds: 0.2);
        Click(dialog.buttons[1]);
        Assert.Empty(told);
        // The early click has selected nothing, and whoever clicks on hasn't read the question yet.
        Wait(0.3);
        // More than 0.6 seconds have passed since the box came, which is enough elsewhere. The
        // early input has put off the moment from which it listens.
        Click(dialog.buttons[1]);
        Assert.Empty(told);
        Assert.Equal([true, false], dialog.buttons.Take(2).Select(static button => button.border.enabled));
        Wait(0.5);
        Click(dialog.buttons[1]);
        Assert.Equal(["1"], told);
    }

    [Fact]
    public void A_box_that_comes_to_a_resting_pointer_keeps_its_first_answer()
    {
        Open();
        Ask("Really?", "Yes", "No");
        Click(dialog.buttons[1]);
        Wait(0.4);
        Ask("And now?", "Yes", "No");
        // A hand lies on the mouse.
        InputFeed.MouseMove(Input.mousePosition + new Vector2(1, 1));
        // The pointer still rests on the second button from the click before. A move of one unit
        // doesn't select it, so Return gives 0; the move of six units further down does.
        Game.Frame();
        Press(Key.Return);
        Assert.Equal(["1", "done", "0", "done"], told);
        Ask("Well?", "Yes", "No");
        InputFeed.MouseMove(Input.mousePosition + new Vector2(6, 0));
        Game.Frame();
        Press(Key.Return);
        // Index 4 is the first entry after the four compared above.
        Assert.Equal("1", told[4]);
    }

    [Fact]
    public void A_box_that_return_closes_reports_nothing()
    {
        Open();
        // Return now closes the box without choosing, so neither an index nor "done" is written
        // and only onHideComplete runs.
        dialog.hideOnEnterPressed = true;
        dialog.onHideComplete = () => told.Add("after");
        Ask("It failed.", "Well");
        Press(Key.Return);
        Assert.Equal(["after"], told);
    }

    [Fact]
    public void Too_many_answers_are_refused()
    {
        Open();
        // Three answers are accepted in the test with the arrows; with four the box stays hidden
        // and a line goes to the log.
        Ask("Which?", "a", "b", "c", "d");
        Assert.False(dialog.gameObject.activeSelf);
        Assert.Contains(Game.Lines, static l => l.Contains("too many options (4), please set less options than 3"));
    }

    private void Open()
    {
        Start(GC.SceneLogo);
        Wait(0.1);
        dialog = ZVDialog.Make(scnLogo.instance!.transform);
    }

    /// <summary>
    /// 0.6 seconds is long enough for the box to listen. Tests of early input pass a shorter time.
    /// </summary>
    private void Ask(string question, params string[] answers) => Ask(question, 0.6, answers);

    private void Ask(string question, double waitSeconds, params string[] answers)
    {
        dialog.Show(
            question,
            answers,
            answer =>
            {
                told.Add($"{answer}");
                dialog.Hide(() => told.Add("done"));
            }
        );
        Wait(waitSeconds);
    }
}
