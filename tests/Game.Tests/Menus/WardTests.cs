/*
 * Plays the ward through real scenes, with presses, clicks and game time. The helpers at the end
 * prepare it: PassEverythingUpTo starts a game and cures the road up to a level, OpenWard goes in
 * by keys from the title, ComeBackFrom and OpenWardAt enter as if from a level, and ReadOn presses
 * through talks until the player is free. They start a new game, so a test has to set its own
 * marks after them and before it enters the ward again. Last level, game result and cutscene marks
 * together decide which talk or scene opens the ward.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>The ward as a player uses it: from the title into the ward, into a level, and back.</summary>
public sealed class WardTests : MenuPlay
{
    /// <summary>
    /// Reads the instance at each use. Entering the ward again makes a new scene, so a test that
    /// kept the old one would look at a ward that is gone.
    /// </summary>
    private static scnLevelSelect Ward => scnLevelSelect.instance!;

    [Theory]
    [InlineData(true, "Vuzuz")]
    [InlineData(false, "Zir")]
    public void Vuzuz_finds_the_ice_stall_only_if_she_has_stayed(bool vuzuzStays, string speaker)
    {
        // Comes first because it starts the game. The ending and the last level belong to that
        // game and have to follow.
        PassEverythingUpTo(Level.Blurred);
        Persistence.SetVuzuzEnding(vuzuzStays);
        Persistence.SetLevelRank(Level.Lounge, Rank.B, force: true);
        Persistence.SetLastPlayedLevel(Level.Lounge);
        scnBase.GoToLevelSelect();
        Wait(3);
        // Both endings play the same talk, so the name on the panel is what tells them apart.
        Assert.Equal("Level_Lounge_Passed", ZVBase.ink.currentKnot);
        Assert.Equal(speaker, ZVBase.ink.panel.characterName.text);
    }

    [Fact]
    public void Keys_lead_from_the_title_through_the_ward_into_a_level_and_back()
    {
        // NotFinished opens the patient without curing anybody, as for somebody who has only
        // begun.
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        Assert.Equal("1-1", Ward.selectedEntity.id);
        // The first press opens the details of the patient, the second one starts the level.
        Press(Key.Space, 1);
        Assert.True(Ward.heartMonitor.visible);
        Press(Key.Space);
        Assert.True(Game.Until(() => SceneName == GC.SceneGame, 6));
        Assert.Equal(nameof(Level.OrientalTechno), scnGame.internalIdentifier);

        // The level isn't played: its rank is written as if it had been, and the way back to the
        // ward follows.
        Persistence.SetLevelRank(Level.OrientalTechno, Rank.A);
        scnBase.GoToLevelSelect();
        Wait(1);
        Assert.Equal(GC.SceneLevelSelect, SceneName);
        Assert.Equal("1-1", Ward.selectedEntity.id);
        Assert.Contains(Ward.signs.rows, static row => row.Contains(">A<"));
        // The cure of the first patient has to open the next level.
        Assert.False(ZVUtils.Locked(Level.OrientalDubstep));
    }

    /// <summary>Each change of the picture is half a flash, and three flashes a second are the limit.</summary>
    [Fact]
    public void With_a_calm_picture_a_held_arrow_changes_the_picture_at_most_six_times_a_second()
    {
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        Persistence.SetReducedFlash(true);
        InputFeed.KeyDown(Key.Right);
        var changes = 0;
        // A frame lasts a sixtieth of a second, so 120 frames are two seconds, and six changes in
        // each make 12. The lower limit shows that the held key moves the picture at all.
        for (var i = 0; i < 120; i++)
        {
            var before = Ward.cameraObject.transform.x;
            Game.Frame();
            // Compares the camera before and after one frame, so a jump counts once and a smooth
            // movement would count in each frame.
            changes += Ward.cameraObject.transform.x == before ? 0 : 1;
        }
        InputFeed.KeyUp(Key.Right);
        Assert.InRange(changes, 5, 12);
    }

    [Fact]
    public void After_a_failure_in_the_first_level_Zir_helps_once()
    {
        OpenWard((Level.OrientalTechno, Rank.F));
        // The call does more than ask: it goes through a failed level and comes back. So the
        // second call below is a second failure, for which he must not come again.
        Assert.True(ComesBackAndMeetsZir());
        // Who can't see the ward hears him before its name.
        Assert.Equal("Loading. ", Speech.Spoken[^2]);
        for (var i = 0; i < 5; i++)
            Press(Key.Space, 1);
        Assert.StartsWith("The Long Ward", Speech.Spoken[^1], StringComparison.Ordinal);
        // The presses that read the talk must not have opened the chart or left the controls
        // locked.
        Assert.False(Ward.dialogueIsPlaying || Ward.controlsAreLocked || Ward.heartMonitor.visible);
        Assert.False(ComesBackAndMeetsZir());

        // Enters the level, notes a failure without playing, returns and waits for the talk. The
        // name of the knot matters, since another talk could be playing as well.
        bool ComesBackAndMeetsZir()
        {
            scnBase.GoToLevelWithEnum(Level.OrientalTechno);
            Assert.True(Game.Until(static () => SceneName == GC.SceneGame, 6));
            PlayerAdvice.NoteResult(nameof(Level.OrientalTechno), isCured: false);
            scnBase.GoToLevelSelect();
            Wait(4);
            return Ward.dialogueIsPlaying && ZVInk.mainDialogue!.currentKnot == "Zir_EasierButton";
        }
    }

    [Fact]
    public void Each_return_begins_the_song_a_verse_further_on()
    {
        OpenWard((Level.OrientalTechno, Rank.A));
        // The ward is already open for verse 0, so only the later rounds go back to it. The fourth
        // return, for example, has to begin between beats 128 and 132, because a verse has 32
        // beats.
        for (var verse = 0; verse < 6; verse++)
        {
            if (verse > 0)
            {
                scnBase.GoToLevelSelect();
                Wait(1);
            }
            // The ward has been open for about a second.
            Assert.InRange(SongBeat() - 32 * verse, 0, 4);
        }
        // After the last verse comes the first one.
        Wait(32 * ZVBase.conductor.crotchet);
        // The sixth verse began at beat 160. Another 32 beats lead past 192, where the song has to
        // start from 0.
        Assert.InRange(SongBeat(), 0, 4);

        // Turns seconds into beats, so the limits don't depend on the tempo.
        static double SongBeat() => ZVBase.conductor.currentSong!.time / ZVBase.conductor.crotchet;
    }

    [Fact]
    public void A_locked_patient_says_who_comes_first()
    {
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        // The patient 1-2 is locked because 1-1 isn't cured yet, and the text must name 1-1.
        var text = EntityTexts.OfPatient((SelectableCharacter)Ward.GetSelectableEntity("1-2")!, Difficulty.Normal);
        Assert.Contains(text.Rows, static row => row.Contains("1-1"));
    }

    [Fact]
    public void A_click_on_what_the_patient_says_closes_the_chart()
    {
        OpenWard((Level.OrientalTechno, Rank.A));
        // The chart gets time to show the quote, which is then clicked.
        Press(Key.Space, 4);
        Click(Ward.patientQuote);
        Assert.False(Ward.heartMonitor.visible);
    }

    [Fact]
    public void Escape_pressed_twice_closes_what_is_open_and_not_the_ward_for_a_break()
    {
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        Press(Key.Space, 1);
        Assert.True(Ward.heartMonitor.visible);
        // The second Escape follows after 0.15 seconds and must not open the break menu behind the
        // chart. The third one, a second later, does open it.
        Press(Key.Escape, 0.15);
        Press(Key.Escape, 1);
        Assert.False(Ward.heartMonitor.visible || Ward.pauseMenu.showing);
        Press(Key.Escape, 1);
        Assert.True(Ward.pauseMenu.showing);
        // The same in the other direction: the first Escape closes the break menu, and the quick
        // second one must not open it again.
        Press(Key.Escape, 0.25);
        Press(Key.Escape, 1);
        Assert.False(Ward.pauseMenu.showing);
    }

    [Fact]
    public void A_change_to_the_pad_brings_back_no_hint_for_keys_that_do_nothing_now()
    {
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        var hints = KeyInfoPanel.instance!;
        // Shows that the strip can be seen, as a contrast for the end, and then empties it.
        hints.UpdateShortcutsRow([Key.Up]);
        Wait(1);
        Assert.True(hints.shortcutsPanel.rect.anchoredX < 0);
        hints.UpdateShortcutsRow([]);
        Wait(1);
        var pad = InputFeed.ConnectPad("One", family: PadFamily.Xbox);
        // The button makes the pad the device in use, for which the hints are written anew. The
        // strip was emptied before and must stay put away at 0.
        InputFeed.PadDown(pad, PadButton.West);
        Wait(1);
        Assert.Equal(0, hints.shortcutsPanel.rect.anchoredX);
    }

    /// <summary>The talk was in the ward, or in the scene before it.</summary>
    [Theory]
    [InlineData(GameResult.LevelJustPassed)]
    [InlineData(GameResult.LevelAlreadyWasPassed)]
    public void Whoever_presses_on_after_the_last_line_of_a_talk_chooses_nobody(GameResult result)
    {
        PassEverythingUpTo(Level.Garden);
        Persistence.SetLastPlayedLevel(Level.Garden);
        Persistence.SetGameResult(result);
        // Makes the two cases of the summary. A level just passed is followed by its talk in the
        // ward, and the other case pretends that the player comes out of a cutscene.
        scnGame.levelToLoadSource = result == GameResult.LevelJustPassed ? LevelSource.InternalPath : LevelSource.CutscenesPath;
        scnBase.GoToLevelSelect();
        Wait(0.2);
        // Presses as fast as a hasty player until the controls are free. The limit keeps a talk
        // that never ends from hanging the test.
        for (var i = 0; i < 600 && Ward.controlsAreLocked; i++)
            Press(Key.Space, 0.1);
        // Ten more presses without a pause belong to the same haste and must choose nobody. After
        // half a second of rest, a press counts again.
        for (var i = 0; i < 10; i++)
            Press(Key.Space, 0.1);
        Assert.False(Ward.heartMonitor.visible);
        Wait(0.5);
        Press(Key.Space, 1);
        Assert.True(Ward.heartMonitor.visible);
    }

    /// <summary>The hand still stands on the boss, who was cured a moment ago.</summary>
    [Fact]
    public void One_press_too_many_after_the_talk_behind_a_boss_does_not_choose_the_boss()
    {
        ComeBackFrom(Level.Boss2, GameResult.LevelJustPassed);
        Wait(0.2);
        // Presses only while a line is there to be read and otherwise lets single frames pass. So
        // the press behind the loop is the only one too many.
        while (Ward.controlsAreLocked)
            if (Ward.dialogueIsPlaying)
                Press(Key.Space, 0.1);
            else
                Game.Frame();
        Press(Key.Space, 0.1);
        Assert.False(Ward.heartMonitor.visible);
        // The player moves on at once: that is meant.
        Press(Key.Left, 0.1);
        Press(Key.Space, 0.1);
        Assert.True(Ward.heartMonitor.visible);
    }

    [Fact]
    public void Whoever_presses_again_and_again_after_a_level_opens_the_chart_as_soon_as_the_ward_is_seen()
    {
        PassEverythingUpTo(Level.Garden);
        Persistence.SetLastPlayedLevel(Level.OrientalTechno);
        // The level was passed before, so no talk begins and only the opening of the ward itself
        // can hold a press back.
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(0.2);
        // This press comes 0.2 seconds after the ward was asked for and is ignored. The next one,
        // 0.4 seconds later, opens the chart.
        Press(Key.Space, 0.4);
        Assert.False(Ward.heartMonitor.visible);
        Press(Key.Space, 0.4);
        Assert.True(Ward.heartMonitor.visible);
    }

    /// <summary>Whatever a dialogue, an act or a door does, in the end the player can move again.</summary>
    [Theory]
    [InlineData(Level.Garden, "3-2")]
    [InlineData(Level.OrientalInsomniac, "1-X")]
    [InlineData(Level.Lofi, "2-2")]
    [InlineData(Level.Boss2, "2-X")]
    [InlineData(Level.DistantDuet, "3-X")]
    [InlineData(Level.Diduza, "VuzuzChair")]
    [InlineData(Level.KnowYou, "4-4")]
    [InlineData(Level.InsomniacHard, "1-X")]
    [InlineData(Level.LuckyBreak, "5-2")]
    [InlineData(Level.AthleteFinale, "5-X")]
    [InlineData(Level.Blurred, "7-1")]
    public void After_a_cure_the_story_leads_on_and_gives_the_controls_back(Level level, string to)
    {
        ComeBackFrom(level, GameResult.LevelJustPassed);
        Wait(0.2);
        // Locked controls and hidden signs show that a scene has begun. Without this, a story that
        // doesn't start could pass unnoticed.
        Assert.True(Ward.controlsAreLocked);
        Assert.False(Ward.signs.isShown);
        Assert.Equal(level == Level.LuckyBreak, Ward.isInDream);
        ReadOn(90);
        Assert.Equal(to, Ward.selectedEntity.id);
        Assert.DoesNotContain(Game.Lines, static line => line.StartsWith("Exception") || line.StartsWith("Error"));
    }

    [Theory]
    [InlineData("GoToBasement", "ExitBasement", Level.OrientalInsomniac)]
    [InlineData("GoToSVTWard", "ExitSVTWard", Level.Lofi)]
    [InlineData("GoToTrain", "ExitTrain", Level.Diduza)]
    [InlineData("ExitTrain", "1-X", Level.KnowYou)]
    [InlineData("GoToAthleteWard", "2-1", Level.InsomniacHard)]
    [InlineData("MainElevator", "6-1", Level.AthleteFinale)]
    [InlineData("ExitRecordsRoom", "2-X", Level.Blurred)]
    public void Doors_lead_on(string door, string to, Level upTo)
    {
        PassEverythingUpTo(upTo);
        // These doors need the level after it to be opened but not yet finished.
        if (upTo == Level.InsomniacHard)
            Persistence.SetLevelRank(Level.CareLess, Rank.NotFinished, force: true);
        // Compares the values of the enum, so this depends on the order in which the levels are
        // declared.
        if (upTo >= Level.InsomniacHard)
            Persistence.SetPlayedPreAct5Cutscene(value: true);
        // Scenes already seen and an old level keep the ward from playing a story of its own,
        // which would move the selection away from the door.
        Persistence.SetPlayedPostAct2Cutscene(value: true);
        Persistence.SetPlayedPostAct3Cutscene(value: true);
        Persistence.SetLastPlayedLevel(Level.OrientalTechno);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(0.6);
        ReadOn(60);
        // Puts the selection on the door directly, as walking there would depend on the order of
        // the beds. UpdateUI then has to bring the signs in line with it.
        Ward.MoveCamera(Ward.selectableEntities.FindIndex(e => e.id == door), animateCamera: false);
        Ward.UpdateUI();
        Press(Key.Space);
        // A talk may wait behind the door, so it is read before the place is checked.
        ReadOn(60);
        Assert.Equal(to, Ward.selectedEntity.id);
    }

    [Fact]
    public void Whoever_comes_by_night_where_it_is_always_day_hears_where_they_are()
    {
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.A));
        Narration.ForceNarrationOn(feedback: false);
        // Changes to the night first. The cellar has only a day, which is why the announcement has
        // to name the shift.
        Ward.ChangeDifficulty(scnLevelSelect.Direction.Up, force: true);
        Ward.MoveCamera(Ward.selectableEntities.FindIndex(static e => e.id == "GoToBasement"), animateCamera: false);
        Press(Key.Space, 3);
        Assert.StartsWith("Moving to The Cellar, the day shift", Speech.Spoken[^1], StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_still_presses_behind_a_door_does_not_go_back(bool isFast)
    {
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.A));
        Persistence.SetFastMenu(isFast);
        Ward.MoveCamera(Ward.selectableEntities.FindIndex(static e => e.id == "GoToBasement"), animateCamera: false);
        // Fifteen presses take about three seconds and go on after the door has been passed.
        // Behind it the way back is selected, so any press that counted would lead out again.
        for (var press = 0; press < 15; press++)
            Press(Key.Space, 0.2);
        Wait(2);
        Assert.Equal("ExitBasement", Ward.selectedEntity.id);
        // After the pause a press counts, and the same door leads back.
        Press(Key.Space, 3);
        Assert.Equal("GoToBasement", Ward.selectedEntity.id);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_hammers_on_after_a_level_for_two_leaves_time_to_read_the_mistakes_and_opens_nothing_in_the_ward(bool clicks)
    {
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.A));
        // The place of the patient in the picture is his place in the ward less that of the
        // camera.
        var patient = Ward.selectedEntity.gamePosition.X - Ward.cameraObject.transform.x;
        // Scales from the width of the menu stage to that of the screen. The pointer rests on the
        // patient, so in the case with clicks each one would open his chart if it counted.
        InputFeed.MouseMove(new(patient / MenuStage.Width * Screen.width, Screen.height / 2));
        GC.twoPlayerMode = true;
        scnBase.GoToLevelWithEnum(Level.OrientalTechno);
        // The level has to be loaded and the hand at rest before the end of the level can be
        // shown.
        Assert.True(Game.Until(static () => scnGame.instance is { levelFinishedLoading: true, handControllerOnTop.slidingIn: false }, 20));
        // Takes the rank screen on to the mistakes without any key, so the hammering starts from a
        // known step.
        for (var step = 0; step < 3; step++)
            scnGame.instance.rankscreen.AdvanceGameover(isPlayer: false);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        var curtain = scnGame.instance.blades.left.gameObject;
        // Hidden by hand, so that its return marks the moment at which the screen is left.
        curtain.SetActive(false);
        // The mistakes must stay for at least two seconds despite the presses, and yet no longer
        // than three.
        Assert.InRange(Hammer(() => curtain.activeSelf), 2, 3);
        Hammer(static () => SceneName == GC.SceneLevelSelect);
        var start = Time.unscaledTime;
        // Ends as soon as the chart opens, so that the next check fails at once, and otherwise
        // after 1.5 seconds.
        Hammer(() => Time.unscaledTime > start + 1.5 || Ward.heartMonitor.visible);
        Assert.False(Ward.heartMonitor.visible);
        Wait(1);
        // One calm press opens the chart, which shows that the earlier ones would have had a
        // target.
        PressOnce();
        Wait(1);
        Assert.True(Ward.heartMonitor.visible);

        // Holds the button or the key for one frame. Both are released whichever was pressed.
        void PressOnce()
        {
            if (clicks)
                InputFeed.MouseDown(0);
            else
                InputFeed.KeyDown(Key.Space);
            Game.Frame();
            InputFeed.MouseUp(0);
            InputFeed.KeyUp(Key.Space);
            Game.Frame();
        }

        // Returns the seconds until the condition held. It presses at least once, looks for 0.4
        // seconds whether the condition comes true, and then presses again. After ten seconds it
        // gives up, which the range of 2 to 3 would notice.
        double Hammer(Func<bool> until)
        {
            const double SecondsBetweenPresses = 0.4;
            var start = Time.unscaledTime;
            do PressOnce();
            while (!Game.Until(until, SecondsBetweenPresses) && Time.unscaledTime < start + 10);
            return Time.unscaledTime - start;
        }
    }

    [Fact]
    public void With_fast_menus_too_the_signs_make_room_for_a_talk_behind_the_door()
    {
        PassEverythingUpTo(Level.AthleteFinale);
        Persistence.SetFastMenu(true);
        Persistence.SetPlayedPreAct5Cutscene(value: true);
        Persistence.SetLastPlayedLevel(Level.OrientalTechno);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(2);
        Ward.MoveCamera(Ward.selectableEntities.FindIndex(static e => e.id == scnLevelSelect.MainElevator), animateCamera: false);
        Ward.UpdateUI();
        Press(Key.Space, 0.5);
        // Half a second behind the door the talk is on already. With fast menus there is little
        // time for the signs to go, so they are checked right here.
        Assert.Equal("Act6_VododiDuet_Appears", ZVBase.ink.currentKnot);
        Assert.False(Ward.signs.isShown);
        ReadOn(60);
        Assert.True(Ward.signs.isShown);
    }

    [Fact]
    public void Lucky_walks_to_whoever_is_selected_and_stands_still_there()
    {
        PassEverythingUpTo(Level.AthleteTherapy);
        Persistence.SetPlayedPreAct5Cutscene(value: true);
        Persistence.SetLastPlayedLevel(Level.LuckyBreak);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(2);
        // Lucky is the first of the walking characters once this part of the story is reached.
        var lucky = Ward.walkingCharacters[0].person;
        Press(Key.Right, 0.5);
        // Half a second after the key he is on his way, and two seconds later he has to have
        // arrived.
        Assert.True(lucky.isWalking);
        Wait(2);
        Assert.False(lucky.isWalking);
        // The card of the patient on the left would cover his face.
        Assert.True(lucky.body.sprite.sortingOrder > WardLook.Cards);
    }

    /// <summary>Whoever closed the game before Act 5 began sees its card as soon as the ward opens.</summary>
    [Fact]
    public void The_card_before_Act_5_is_typed_in_silence()
    {
        // The level counts as passed long ago, so no thanks are due. The card comes only because
        // its scene hasn't been marked as seen.
        ComeBackFrom(Level.InsomniacHard, GameResult.LevelAlreadyWasPassed);
        Wait(3);
        Assert.True(Ward.controlsAreLocked);
        // The song must wait for the card, and it plays after everything has been read.
        Assert.False(ZVBase.conductor.IsSongPlaying());
        ReadOn(60);
        Assert.True(ZVBase.conductor.IsSongPlaying());
    }

    /// <summary>
    /// The second value lists the marked doors in the order of the ward, and an empty text means
    /// that none is marked. Without a third value, the level passed last is also the one played
    /// last. The cases for InsomniacHard show that the answer depends on where the player stands:
    /// there are two doors from the first ward and none after Lofi.
    /// </summary>
    [Theory]
    [InlineData(Level.OrientalInsomniac, "GoToSVTWard")]
    [InlineData(Level.Smokin, "GoToSVTWard", Level.OrientalTechno)]
    [InlineData(Level.Boss2, "ExitSVTWard")]
    [InlineData(Level.Diduza, "ExitBasement", Level.MeetAndTweet)]
    [InlineData(Level.KnowYou, "ExitTrain")]
    [InlineData(Level.InsomniacHard, "GoToSVTWard GoToAthleteWard", Level.OrientalTechno)]
    [InlineData(Level.InsomniacHard, "", Level.Lofi)]
    [InlineData(Level.Blurred, "GoToSVTWard", Level.OrientalTechno)]
    [InlineData(Level.Bitterness, "MainElevator", Level.OrientalTechno)]
    public void A_card_marks_the_door_behind_which_the_story_goes_on(Level passed, string doors, Level? lastPlayed = null)
    {
        PassEverythingUpTo(passed);
        if (passed == Level.InsomniacHard)
            Persistence.SetLevelRank(Level.CareLess, Rank.NotFinished, force: true);
        if (passed >= Level.InsomniacHard)
            Persistence.SetPlayedPreAct5Cutscene(value: true);
        // Somebody who was treated, but not cured, still keeps the story waiting.
        if (passed == Level.Smokin)
            Persistence.SetLevelRank(Level.SongOfTheSea, Rank.C, force: true);
        // Without a third value and after MeetAndTweet, the scenes aren't marked, so ReadOn has to
        // get through those that are due. The other cases look at the doors alone.
        if (lastPlayed is not (null or Level.MeetAndTweet))
            SeeAllScenes();
        Persistence.SetLastPlayedLevel(lastPlayed ?? passed);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(3);
        ReadOn(60);
        var marked = Ward.selectableEntities.OfType<SelectableObject>().Where(IsMarked).ToList();
        Assert.Equal(doors, string.Join(' ', marked.Select(static thing => thing.id)));

        // A door counts as marked only if the card can be seen: the object has to be active, the
        // part visible, and its picture the first one of "rank_new".
        static bool IsMarked(SelectableObject thing) =>
            thing.gameObject is { activeInHierarchy: true } shown
            && shown
                .GetComponentsInChildren<SpriteRenderer>()
                .Exists(static part => part.visible && part.sprite == WardLook.Frames("rank_new")[0]);
    }

    /// <summary>The second boss waits by night. By day he is cured, and nobody would look for the story there.</summary>
    [Fact]
    public void The_ward_tells_when_the_story_goes_on_in_the_other_shift()
    {
        PassEverythingUpTo(Level.Blurred);
        SeeAllScenes();
        // Lofi brings the player into the ward of the second boss by day.
        Persistence.SetLastPlayedLevel(Level.Lofi);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(3);
        Assert.Contains("Night shift", StoryPlate(), StringComparison.Ordinal);
        // The door has no other shift, but whoever comes in stands there.
        Ward.MoveCamera(Ward.selectableEntities.FindIndex(static e => e.id == "ExitSVTWard"), animateCamera: false);
        // Up changes to the night. The plate has done its work there and goes, and the selection
        // moves from the door to the boss.
        Press(Key.Up);
        Assert.Equal((null, "2-X"), (StoryPlate(), Ward.selectedEntity.id));

        // Gives null both for a plate that is missing and for one that is hidden, since the player
        // sees nothing in either case.
        static string? StoryPlate() =>
            Ward.signs.transform.Find("Shift/Story") is { gameObject.activeSelf: true } plate
                ? plate.GetComponentInChildren<Text>()!.text
                : null;
    }

    [Theory]
    [InlineData(GC.SceneSleevePaint)]
    [InlineData(GC.SceneZirDesktop)]
    public void The_computer_in_the_cellar_leads_to_its_programs_and_back(string program)
    {
        PassEverythingUpTo(Level.Lofi);
        Persistence.SetLastPlayedLevel(Level.OrientalTechno);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(0.6);
        ReadOn(60);
        Ward.MoveCamera(Ward.selectableEntities.FindIndex(static e => e.id == scnLevelSelect.BasementComputer), animateCamera: false);
        Ward.UpdateUI();
        // The computer offers two programs, and Up chooses the desktop instead of the paint
        // program.
        if (program == GC.SceneZirDesktop)
            Press(Key.Up);
        Press(Key.Space, 3);
        Assert.Equal(program, SceneName);
        Press(Key.Escape, 2);
        // The way back leads to the computer, and not to the patient who was played last.
        Assert.Equal((GC.SceneLevelSelect, scnLevelSelect.BasementComputer), (SceneName, Ward.selectedEntity.id));
    }

    [Theory]
    [InlineData(Level.AthleteFinale, "Act 6")]
    [InlineData(Level.PaigesReckoning, "Act 7")]
    [InlineData(Level.Bitterness, "Finale")]
    public void The_later_acts_begin_at_the_lift(Level level, string act)
    {
        PassEverythingUpTo(level);
        Persistence.SetPlayedPreAct5Cutscene(value: true);
        Persistence.SetPlayedPreAct6Cutscene(value: true);
        // The three marks tell the acts apart. For Act 6 none is set, for Act 7 the first two, and
        // for the finale the first and the last.
        Persistence.SetPlayedAct6Intro(act != "Act 6");
        Persistence.SetPlayedPassedLevelCutscene(act == "Act 7");
        Persistence.SetPlayedRooftopCutscene(act == "Finale");
        Persistence.SetLastPlayedLevel(level);
        scnBase.GoToLevelSelect();
        Wait(3);
        if (act == "Act 6")
        {
            // Whoever closes the game in the middle hears the talk again.
            Persistence.SaveAll();
            Start(GC.SceneLevelSelect);
            Wait(3);
            Assert.Equal("Act6_Start", ZVBase.ink.currentKnot);
        }
        ReadOn(60);
        // Whichever act begins, the selection has to end at the lift, from where the player goes
        // on.
        Assert.Equal("MainElevator", Ward.selectedEntity.id);
        if (act != "Finale")
            return;
        // Whoever plays an old level before the finale finds the ward as it was.
        Persistence.SetPlayedPassedLevelCutscene(false);
        var old = (SelectableCharacter)Ward.GetSelectableEntity("1-1")!;
        // Coming out of an old level starts nothing, while the same question from the title leads
        // to the finale below.
        Assert.Equal(WardOpening.None, WardStory.Next(old, Level.OrientalTechno));
        // Who was cured just before the game was closed gives thanks first.
        Persistence.SetGameResult(GameResult.LevelJustPassed);
        Assert.Equal(WardOpening.LevelJustPassed, WardStory.Next(old, Level.OrientalTechno, isFromTitle: true));
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        Assert.Equal(WardOpening.FinaleIntro, WardStory.Next(old, Level.OrientalTechno, isFromTitle: true));
        // The lift goes to the top floor now. Three things lie there, and then there is a bed.
        Press(Key.Space, 3);
        Assert.Equal("ExitVoid", Ward.selectedEntity.id);
        // Who goes down again finds the lift as it was, and is back with one press.
        Press(Key.Space, 3);
        Assert.Equal("MainElevator", Ward.selectedEntity.id);
        Press(Key.Space, 3);
        Assert.Equal("ExitVoid", Ward.selectedEntity.id);
        // The three things are passed one by one to the right, and the talk about each is read
        // before the next step, as a running talk would take the key.
        for (var item = 1; item <= 3; item++)
        {
            Press(Key.Right, 1.2);
            Assert.Equal("VoidItem" + item, Ward.selectedEntity.id);
            Press(Key.Space, 1);
            ReadOn(60);
            // She has been under one of the sheets.
            Assert.Equal(item == 3, GameObject.Find("Pip") is not null);
        }
        // One step further to the right stands the bed, whose chart must open like any other.
        Press(Key.Right, 1.2);
        Assert.Equal("7-X", Ward.selectedEntity.id);
        Press(Key.Space, 1);
        Assert.True(Ward.heartMonitor.visible);
    }

    /// <summary>Who held her hand has heard it in Records before.</summary>
    [Theory]
    [InlineData(false, "Level_PaigesReckoning_Passed")]
    [InlineData(true, "Level_Blurred_New")]
    public void Whoever_let_her_fly_hears_too_whose_bed_grew(bool vuzuzStays, string firstTalk)
    {
        PassEverythingUpTo(Level.PaigesReckoning);
        // With true, the talk about her flight is left out, and the ward opens with the new bed at
        // once.
        Persistence.SetVuzuzEnding(vuzuzStays);
        Persistence.SetPlayedPassedLevelCutscene(value: true);
        Persistence.SetPlayedPreAct5Cutscene(value: true);
        Persistence.SetPlayedPreAct6Cutscene(value: true);
        Persistence.SetPlayedAct6Intro(value: true);
        Persistence.SetLastPlayedLevel(Level.PaigesReckoning);
        scnBase.GoToLevelSelect();
        Wait(3);
        Assert.Equal(firstTalk, ZVBase.ink.currentKnot);
        // Saved in the middle of the talk. It must not count as heard yet, or the next start would
        // leave it out.
        Persistence.SaveAll();

        // Whoever closes the game in the middle hears it again, and after its end no more.
        Start(GC.SceneLevelSelect);
        Wait(3);
        Assert.Equal(firstTalk, ZVBase.ink.currentKnot);
        ReadOn(60);
        // The new patient is open only after the talk has been read to its end.
        Assert.False(ZVUtils.Locked(Level.Blurred));
    }

    [Fact]
    public void Whoever_closes_the_game_after_the_last_fight_is_taken_home_the_next_time()
    {
        PassEverythingUpTo(Level.Bitterness);
        Persistence.SetLevelRank(Level.Montage, Rank.BossClear);
        Persistence.SetLevelRank(Level.Montage2, Rank.BossClear);
        // No game result is written here: the finished last fight alone has to bring up the talk.
        Persistence.SetLastPlayedLevel(Level.Montage2);
        scnBase.GoToLevelSelect();
        Wait(2);
        Assert.Equal("Level_Montage2_Passed", ZVBase.ink.currentKnot);
        Persistence.SaveAll();

        Start(GC.SceneLevelSelect);
        // ReadOn doesn't fit here, because it expects the player to be free in the ward at the
        // end, and this talk leads into another scene.
        for (var i = 0; i < 60 && SceneName != GC.SceneGame; i++)
            Press(Key.Space, 1);
        Assert.Equal("cutscene_rivar", scnGame.internalIdentifier);
    }

    [Fact]
    public void A_new_language_holds_for_the_signs_and_the_people_of_the_ward()
    {
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.NotFinished));
        var english = Words();
        ZVString.ChangeLanguage(SystemLanguage.German, setLanguageForVoice: false);
        // The open ward has to translate itself, without being entered again.
        Ward.Localize();
        var german = Words();
        Assert.Empty(english.Intersect(german));
        // Nothing is left for the next patient to change.
        scnBase.GoToLevelSelect();
        Wait(1);
        Assert.Equal(Words(), german);

        // Takes only texts of three or more characters. Short ones such as a rank can be the same
        // in both languages and would spoil the comparison.
        static List<string> Words() =>
            [.. Ward.signs.GetComponentsInChildren<Text>().Select(static text => text.text).Where(static words => words.Length > 2)];
    }

    [Fact]
    public void The_wished_number_of_players_comes_back_after_a_level_for_another_number()
    {
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        // The library and the editor leave it like this.
        foreach (var goBack in (Action[])[scnBase.GoToMainMenu, scnBase.GoToLevelSelect])
        {
            // Stands for a level for two whose scene left the mode on. The player hasn't wished
            // for two, so both ways back have to return to one.
            GC.twoPlayerMode = true;
            goBack();
            Wait(1);
            Assert.False(GC.twoPlayerMode);
        }
        Press(Key.Space, 1);
        // Now the player chooses two in the chart, and this is the wish to be remembered.
        Press(Key.Right, 0.5);
        Assert.True(GC.twoPlayerMode);
        // Stands for a level for one, after which the ward has to bring the two players back.
        GC.twoPlayerMode = false;
        scnBase.GoToLevelSelect();
        Wait(1);
        Assert.True(GC.twoPlayerMode);
        // A chart for one player only changes the mode just as long as it is open. Closing it
        // restores the wish.
        Ward.heartMonitor.Show(Ward.selectedPatient!, LevelSpeed.Normal, Difficulty.Normal, LevelPlayMode.OnePlayerOnly);
        Assert.False(GC.twoPlayerMode);
        Ward.heartMonitor.Hide();
        Assert.True(GC.twoPlayerMode);
    }

    [Fact]
    public void Who_presses_on_a_locked_patient_is_told_so_after_twenty_times()
    {
        OpenWard((Level.OrientalTechno, Rank.B), (Level.Intimate, Rank.NotFinished));
        // Two steps lead past 1-2, who is open, to the next patient, who is still locked.
        Press(Key.Right, 0.2);
        Press(Key.Right, 0.2);
        Assert.True(ZVUtils.Locked(Ward.selectedPatient!.levels[Difficulty.Normal]));
        // Nineteen presses change nothing. The twentieth locks the controls for a talk, and ReadOn
        // checks that they come back.
        for (var i = 0; i < 19; i++)
            Press(Key.Space, 0.05);
        Assert.False(Ward.controlsAreLocked);
        Press(Key.Space, 0.05);
        Assert.True(Ward.controlsAreLocked);
        ReadOn(10);
    }

    [Theory]
    [InlineData(Difficulty.Normal)]
    [InlineData(Difficulty.Hard)]
    public void The_rank_of_whoever_is_selected_is_in_the_picture(Difficulty shift)
    {
        PassEverythingUpTo(Level.Bitterness);
        scnBase.GoToLevelSelect();
        Wait(1);
        // Up leads to the night and Down to the day. It is forced, so the shift is right whatever
        // the ward opened with.
        Ward.ChangeDifficulty(shift == Difficulty.Hard ? scnLevelSelect.Direction.Up : scnLevelSelect.Direction.Down, force: true);
        foreach (var patient in Ward.selectableEntities.OfType<SelectableCharacter>())
        {
            // The card is found by its name and also if it is hidden, so the check covers patients
            // of other wards too.
            var card = patient
                .gameObject!.GetComponentsInChildren<SpriteRenderer>(includeInactive: true)
                .First(static r => r.name == "ward/rank_locked");
            // The right edge of the picture when the camera stands at this patient: its left edge
            // and the width of the picture. The card, from its own place and over its full width,
            // has to end before it.
            var edge = scnLevelSelect.CameraXFor(patient) + scrVfxControl.ZVWidth;
            Assert.True(card.transform.position.X + card.sprite!.width <= edge, patient.id);
        }
    }

    [Fact]
    public void The_hen_waits_while_the_player_looks_at_her_on_her_rounds()
    {
        PassEverythingUpTo(Level.Lofi);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(0.2);
        ReadOn(60);
        Ward.MoveCamera(Ward.selectableEntities.FindIndex(static e => e.id == "ExitSVTWard"), animateCamera: false);
        Ward.UpdateUI();
        // A fixed seed makes the random visits the same in each run.
        RXRandom.Seed(1);
        // Each roll may bring her or not, so it is repeated until she appears, with four seconds
        // for each try.
        for (var i = 0; i < 60 && Ward.GetSelectableEntity("Hen") is null; i++)
        {
            Ward.events.Roll("ExitSVTWard");
            Wait(4);
        }
        var hen = Ward.GetSelectableEntity("Hen")!;
        // She is in the list before she can be selected, so the test waits for that.
        Assert.True(Game.Until(() => hen.normalEnabled, 5));

        Press(Key.Left, 1.5);
        Assert.Same(hen, Ward.selectedEntity);
        // Kept to show that she doesn't walk on while she is selected and spoken to.
        var place = hen.gamePosition;
        Press(Key.Space, 3);
        Assert.Equal("Hen", ZVBase.ink.currentKnot);
        ReadOn(10);
        Assert.Equal(place, hen.gamePosition);

        // Leaving her sets her going again. When she is gone, Left must not find her any more.
        Press(Key.Right, 1);
        Assert.True(hen.gamePosition.X > place.X);
        Assert.True(Game.Until(() => !hen.normalEnabled, 30));
        Press(Key.Left, 1);
        Assert.NotSame(hen, Ward.selectedEntity);
    }

    [Fact]
    public void A_held_key_runs_through_the_ward_and_gives_a_headache()
    {
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        InputFeed.KeyDown(Key.Right);
        Wait(1);
        Assert.NotEqual("1-1", Ward.selectedEntity.id);
        // After about six seconds of holding the key, the complaint begins. Releasing the key ends
        // it within half a second.
        Wait(5);
        Assert.True(ZVBase.ink.isPlaying);
        InputFeed.KeyUp(Key.Right);
        Wait(0.5);
        Assert.False(ZVBase.ink.isPlaying);
    }

    [Fact]
    public void The_ward_has_a_floor_down_to_the_edge_also_while_it_jumps()
    {
        // Must be set before the ward opens, because the picture itself is read later.
        Draws = true;
        OpenWard((Level.OrientalTechno, Rank.NotFinished));
        // The picture comes out of the dark.
        Wait(2.5);
        Press(Key.Up, 0.1);
        // Makes sure that the ward is in the middle of its jump, as the gap could only show then.
        Assert.Equal(5, Ward.verticalMovement.localPosition.Y);
        // A pixel has four bytes, so a chunk is one row, and the last one is the lower edge.
        var rows = GraphicsDevice.ReadBack(GraphicsDevice.Screen).Chunk(4 * Screen.width).ToArray();
        var sky = Ward.wrldCamera!.backgroundColor;
        // The background colour in the form of the pixels: parts from 0 to 1 become bytes, so that
        // 1 gives 255 for the opacity. If a pixel of the lowest row had this value, the floor
        // would end too early.
        byte[] behind = [.. ((float[])[sky.r, sky.g, sky.b, 1]).Select(static part => (byte)MathF.Round(part * 255))];
        Assert.DoesNotContain(rows[^1].Chunk(4), pixel => pixel.SequenceEqual(behind));
    }

    [Fact]
    public void A_touch_screen_has_buttons()
    {
        DebugSettings.instance.EmulateMobile = true;
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.NotFinished));
        // OpenWard starts a game, so the setting is made again before the ward is entered a second
        // time. Its touch buttons are read only after that.
        DebugSettings.instance.EmulateMobile = true;
        scnBase.GoToLevelSelect();
        Wait(1);
        Click(Ward.mobileUI!.GetComponentsInChildren<Image>().First(static image => image.name == ">"));
        Assert.Equal("1-2", Ward.selectedEntity.id);
        // A tap on the description does what Space does: it opens the chart of the selected
        // patient.
        Click(Ward.signs.description);
        Assert.True(Ward.heartMonitor.visible);
    }

    [Fact]
    public void A_double_press_on_continue_opens_no_chart()
    {
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.NotFinished));
        Press(Key.Escape, 1);
        Assert.True(Ward.pauseMenu.showing);
        // The first press takes "continue", and the second one, 0.3 seconds later, must not go
        // through to the patient behind the menu. A press after a pause does.
        Press(Key.Space, 0.3);
        Press(Key.Space, 0.4);
        Assert.Equal((false, false), (Ward.pauseMenu.showing, Ward.heartMonitor.visible));
        Press(Key.Space, 1);
        Assert.True(Ward.heartMonitor.visible);
    }

    [Fact]
    public void The_mouse_alone_selects_a_patient_opens_the_chart_and_leads_out()
    {
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.NotFinished));
        // The patient 1-1 is selected at the start, so this order makes both clicks a real change.
        foreach (var id in (string[])["1-2", "1-1"])
        {
            ClickOn(id);
            Wait(1.5);
            // One click on somebody else selects them and leaves the chart closed.
            Assert.Equal((id, false), (Ward.selectedEntity.id, Ward.heartMonitor.visible));
        }
        // A double click opens it too.
        ClickOn("1-1");
        ClickOn("1-1");
        Wait(1);
        Assert.True(Ward.heartMonitor.visible);
        Press(Key.Escape, 1);
        Click(Ward.signs.GetComponentsInChildren<MenuTarget>().First(static target => target.name == "Break"));
        Assert.True(Ward.pauseMenu.showing);

        // Finds the patient in the picture from the camera and scales that to the screen. Move,
        // down and up each get a frame of their own, so the game sees them one after the other.
        void ClickOn(string id)
        {
            var x = Ward.GetSelectableEntity(id)!.gamePosition.X - Ward.cameraObject.transform.x;
            InputFeed.MouseMove(new(x / MenuStage.Width * Screen.width, Screen.height / 2));
            Game.Frame();
            InputFeed.MouseDown(0);
            Game.Frame();
            InputFeed.MouseUp(0);
            Game.Frame();
        }
    }

    /// <summary>The second click of a double click does nothing. From half a second after the first one on, each click counts.</summary>
    /// <param name="height">Below the feet, the arrows pass under the pointer.</param>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.3f)]
    public void Quick_clicks_go_through_the_ward_and_all_disturb_a_patient_whose_turn_has_not_come(float height)
    {
        // With None nobody is cured, so the patients further on are locked.
        OpenWardAt("1-1", passed: Level.None);
        // The clicks run one by one as the list is filled, so each id is read right after its
        // click. The clicks come at 0, 0.3, 0.6 and 0.9 seconds: the second is the other half of a
        // double click and does nothing, the third and fourth move on.
        string[] met = [.. QuickClicks(264, 4, height).Select(static _ => Ward.selectedEntity.id)];
        Assert.Equal(["1-2", "1-2", "1-X", "TalkToJanitor1"], met);
        Press(Key.Left, 1.5);
        // The same rule for a locked patient: the second click isn't counted, the later ones are.
        int[] presses = [.. QuickClicks(176, 5).Select(static _ => Ward.lockedLevelPresses)];
        Assert.Equal([1, 1, 2, 3, 4], presses);
    }

    /// <summary>At the end of a ward, the camera hardly moves.</summary>
    [Theory]
    [InlineData(0.25)]
    [InlineData(0.6)]
    public void A_double_click_opens_a_chart_and_does_nothing_in_it_also_right_after_the_patient_was_selected(double pause)
    {
        OpenWardAt("ExitSVTWard", passed: Level.Lofi);
        // The click selects only. Single also makes the click happen, as QuickClicks does nothing
        // until it is read through.
        Assert.Single(QuickClicks(132, 1));
        Assert.Equal(("2-1", false), (Ward.selectedEntity.id, Ward.heartMonitor.visible));
        Wait(pause);
        // Count runs through the clicks. The first opens the chart and the second must do nothing
        // in it, so the scene is still the ward.
        Assert.Equal(2, QuickClicks(132, 2).Count());
        Wait(1);
        Assert.Equal((true, GC.SceneLevelSelect), (Ward.heartMonitor.visible, SceneName));
    }

    /// <summary>The last patient of a ward comes under the pointer and stays there.</summary>
    [Fact]
    public void Quick_clicks_open_no_chart_right_after_they_have_selected_a_patient()
    {
        OpenWardAt("TalkToJanitor6", passed: Level.Blurred);
        (string, bool)[] met = [.. QuickClicks(294, 6).Select(static _ => (Ward.selectedEntity.id, Ward.heartMonitor.visible))];
        // The first three clicks lead along the ward and aren't compared. The fourth selects the
        // last patient, the fifth comes too soon to open the chart, and the sixth opens it.
        Assert.Equal([("7-1", false), ("7-1", false), ("7-1", true)], met[3..]);
    }

    /// <summary>Comes from the last level that was passed, and goes to the left until somebody is selected.</summary>
    private void OpenWardAt(string id, Level passed)
    {
        // Starts the game and therefore comes before the other marks.
        PassEverythingUpTo(passed);
        Persistence.SetDidCalibration(true);
        Persistence.SetLastPlayedLevel(passed);
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        scnBase.GoToLevelSelect();
        Wait(3);
        ReadOn(20);
        // Nine steps at most, so an id that isn't there fails at the check below instead of
        // looping for ever.
        for (var i = 0; i < 9 && Ward.selectedEntity.id != id; i++)
            Press(Key.Left, 1.5);
        Assert.Equal(id, Ward.selectedEntity.id);
    }

    /// <summary>Clicks so many units from the left edge, with 0.3 seconds from one to the next.</summary>
    private IEnumerable<int> QuickClicks(float x, int count, float height = 0.5f)
    {
        // The horizontal place is in units of the menu stage, the height a part of the screen from
        // 0 at its lower edge to 1.
        InputFeed.MouseMove(new(x / MenuStage.Width * Screen.width, height * Screen.height));
        Game.Frame();
        for (var click = 1; click <= count; click++)
        {
            InputFeed.MouseDown(0);
            Game.Frame();
            InputFeed.MouseUp(0);
            // With the frame before it, 18 frames pass from click to click, which is 0.3 seconds.
            // The caller gets its turn only after them and sees what the click has done.
            Game.Frames(17);
            yield return click;
        }
    }

    /// <summary>Presses until the player has the controls.</summary>
    private void ReadOn(double seconds)
    {
        // Each round presses once and waits a second, so the limit in seconds is also the number
        // of presses. It goes on while a talk runs, even if the controls are free already.
        for (var i = 0; i < seconds && (Ward.controlsAreLocked || Ward.dialogueIsRunning); i++)
            Press(Key.Space, 1);
        // Fails if the time ran out, so callers may rely on a ward that is free, with its signs
        // shown.
        Assert.False(Ward.controlsAreLocked);
        Assert.True(Ward.signs.isShown);
    }

    /// <summary>Who runs through the ward isn't told each step while Zir complains, but everything after it.</summary>
    [Theory]
    [InlineData("released")]
    [InlineData("read to its end")]
    [InlineData("left behind")]
    public void After_the_complaint_the_menus_are_read_aloud_again(string complaint)
    {
        OpenWard((Level.OrientalTechno, Rank.A), (Level.Intimate, Rank.A));
        // The key stays down until the complaint has switched the reading of steps off. It is
        // released only below, in all three cases.
        InputFeed.KeyDown(Key.Right);
        Assert.True(Game.Until(static () => !Narration.CheckCategoryEnabled(NarrationCategory.Navigation), 8));
        // For "released" no branch applies, and only letting go of the key ends the complaint. The
        // other two end it while the key is still down: by reading, or by leaving the ward.
        if (complaint == "read to its end")
        {
            Wait(3);
            Press(Key.Space, 2);
            Assert.False(ZVBase.ink.isPlaying);
            Assert.False(Ward.controlsAreLocked);
        }
        else if (complaint == "left behind")
            scnBase.GoToMainMenu();
        Wait(1);
        InputFeed.KeyUp(Key.Right);
        Wait(0.5);
        Assert.True(Narration.CheckCategoryEnabled(NarrationCategory.Navigation));
    }

    /// <summary>
    /// Marks the scenes between the acts as seen, so that they don't begin when the ward opens.
    /// Call it after PassEverythingUpTo, which starts the game. PlayedPassedLevelCutscene isn't
    /// among them.
    /// </summary>
    private static void SeeAllScenes()
    {
        Persistence.SetPlayedPreAct5Cutscene(value: true);
        Persistence.SetPlayedPostAct2Cutscene(value: true);
        Persistence.SetPlayedPostAct3Cutscene(value: true);
        Persistence.SetPlayedPostAct4Cutscene(value: true);
        Persistence.SetPlayedPreAct6Cutscene(value: true);
        Persistence.SetPlayedAct6Intro(value: true);
        Persistence.SetPlayedVododiDuetIntroduction(value: true);
        Persistence.SetPlayedPreBitternessCutscene(value: true);
        Persistence.SetPlayedRooftopCutscene(value: true);
    }

    /// <summary>Cures everybody on the way to a level, and the level itself.</summary>
    private void PassEverythingUpTo(Level level)
    {
        // Begins a new game, so everything a test sets for itself has to come after this method.
        Start(GC.SceneMainMenu);
        Persistence.currentSlotIndex = 0;
        Persistence.SetFirstTimePlaying(false);
        // Takes the road up to and including the level. For one that isn't on the road, IndexOf
        // gives -1, so nobody is cured. Levels beside the road stay as they are.
        foreach (var passed in WardStory.road.Take(Array.IndexOf(WardStory.road, level) + 1))
            Persistence.SetLevelRank(passed, Rank.B, force: true);
    }

    /// <summary>
    /// Goes the whole way by keys, with just the given ranks in the first slot. Use it when the
    /// progress is small and PassEverythingUpTo when the story has to be further on.
    /// </summary>
    private void OpenWard(params (Level Level, int Rank)[] ranks)
    {
        Start(GC.SceneMainMenu);
        Persistence.currentSlotIndex = 0;
        Persistence.SetFirstTimePlaying(false);
        // Without this mark, the presses below would end in the calibration and not in the ward.
        Persistence.SetDidCalibration(true);
        foreach (var (level, rank) in ranks)
            Persistence.SetLevelRank(level, rank, force: true);
        // Keeps the ward from opening with the thanks of somebody just cured.
        Persistence.SetGameResult(GameResult.LevelAlreadyWasPassed);
        Wait(1);
        // The title, the options, the slot and its start
        Press(Key.Space, Key.Space, Key.Space, Key.Space);
        Assert.True(Game.Until(() => SceneName == GC.SceneLevelSelect, 5));
        Wait(1);
    }

    /// <summary>Enters the ward after the last level that was passed.</summary>
    private void ComeBackFrom(Level level, GameResult result)
    {
        // Doesn't wait at the end, so the caller can look at the first moments of the ward.
        PassEverythingUpTo(level);
        Persistence.SetLastPlayedLevel(level);
        Persistence.SetGameResult(result);
        scnBase.GoToLevelSelect();
    }
}
