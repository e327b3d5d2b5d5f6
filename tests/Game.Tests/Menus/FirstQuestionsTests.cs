/*
 * Goes through the setup page of the logo scene with keys and clicks, and checks which answers are
 * stored and when the page comes back. Begin opens the page with the language row selected, and
 * the key sequences count from there. Calling Begin or Start again within a test acts as a restart
 * that keeps the stored answers.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The page that asks for language, voice and letters when the game is started for the first time.</summary>
public sealed class FirstQuestionsTests : MenuPlay
{
    private static PauseMenu Questions => scnLogo.instance!.firstTimeSetupMenu;
    private static PauseContentName Selected => Questions.currentMode!.CurrentContentData.name;

    [Fact]
    public void A_press_or_a_click_turns_a_switch_for_good()
    {
        Begin();
        // Down leads from the language to the voice, which is on at first, so the first Space
        // turns it off.
        Press(Key.Down, Key.Space);
        Assert.False(Persistence.GetNarration());
        Press(Key.Space);
        Assert.True(Persistence.GetNarration());
        // The arrow key has turned it already, so the press doesn't turn it back.
        Press(Key.Right, Key.Space);
        Assert.False(Persistence.GetNarration());
        // The label and the arrows are separate places to click for one switch: the first click
        // turns it on, the second off again.
        Click(Questions.currentMode!.CurrentCategory.Find(PauseContentName.InstantReducePixelFontUsage)!.label!);
        Wait(1);
        Assert.True(Persistence.GetReducePixelFontUsage());
        Click(Questions.currentMode!.CurrentCategory.Find(PauseContentName.InstantReducePixelFontUsage)!.arrows!);
        Wait(1);
        Assert.False(Persistence.GetReducePixelFontUsage());
    }

    [Theory]
    [InlineData(Key.Down)]
    [InlineData(Key.Escape)]
    public void What_was_chosen_holds_when_the_player_goes_on(Key goesOn)
    {
        Begin();
        Press(Key.Right);
        // Right has moved on to Spanish, and no key confirms it. Leaving the row must be enough to
        // keep it.
        Press(goesOn, 1);
        Assert.Equal(SystemLanguage.Spanish, ZVString.language);
    }

    [Fact]
    public void A_click_on_the_last_row_keeps_the_language()
    {
        Begin();
        Press(Key.Right);
        // The click jumps over the rows between, so the language must hold although its row was
        // not left by a key.
        Click(Questions.currentMode!.CurrentCategory.Find(PauseContentName.StartGame)!.label!);
        Wait(2);
        Assert.Equal((SystemLanguage.Spanish, false), (ZVString.language, Questions.showing));
    }

    [Fact]
    public void Escape_leads_to_the_end_and_then_out()
    {
        Begin();
        // The second Escape comes after only 0.12 seconds. It must not close the page, which has
        // just jumped to its last row; the third one does.
        Press(Key.Escape, 0.12);
        Press(Key.Escape);
        Assert.Equal((true, PauseContentName.StartGame), (Questions.showing, Selected));
        Press(Key.Escape);
        Assert.False(Questions.showing);
    }

    [Fact]
    public void The_questions_come_until_they_were_answered_once_and_the_voice_keeps_to_its_answer()
    {
        Begin();
        Assert.True(Narration.IsEnabled);
        Press(Key.Down, Key.Space);
        // The page was left without finishing, so it comes again, but the voice that was turned
        // off stays off.
        Begin();
        Assert.False(Narration.IsEnabled);
        Press(Key.Escape, Key.Escape);
        Assert.False(Questions.showing);
        Start(GC.SceneLogo);
        Wait(1);
        Assert.False(Questions.showing || Narration.IsEnabled);
        // Answering these questions doesn't count as having done the calibration.
        Assert.False(Persistence.GetDidCalibration());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Asked_for_again_the_questions_are_read_aloud_also_after_somebody_who_had_declined_the_voice(bool wantsVoice)
    {
        Begin();
        Press(Key.Down, Key.Space);
        Press(Key.Escape, Key.Escape);
        Persistence.SetForceFirstTimeSetup(true);
        Begin();
        // The stored answer is no, yet the voice is on while the questions are asked, so that
        // somebody who needs it can hear them.
        Assert.True(Narration.IsEnabled);
        var said = Speech.Spoken.Count;
        Press(Key.F1);
        Assert.NotEqual(said, Speech.Spoken.Count);
        // Turning the switch makes the voice stay. Left alone, the earlier refusal holds again
        // once the page closes.
        if (wantsVoice)
            Press(Key.Down, Key.Space);
        Press(Key.Escape, Key.Escape);
        Assert.Equal((false, wantsVoice), (Questions.showing, Narration.IsEnabled));
    }

    private void Begin()
    {
        Start(GC.SceneLogo);
        Wait(1);
        // Makes sure that the page is open at its first row; otherwise the keys that follow would
        // act on the wrong row.
        Assert.Equal(PauseContentName.Language, Selected);
    }
}
