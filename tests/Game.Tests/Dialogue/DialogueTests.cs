/*
 * Plays small levels without a window and watches the dialogue panel, the portrait, the voice and
 * the log. Say() writes a level whose dialogue starts on the second beat, half a second in, and
 * returns it already begun; a test then plays frames until something is seen or a limit passes.
 * Text behind "[[ink:this]]" runs as a story, other text as plain lines. The dialogue is reached
 * through the static ZVInk.mainDialogue, which is there only while a game runs, so the Play has to
 * stay alive for the whole test.
 */
using System.Text.Json;
using Xunit;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Game.Tests.Dialogue;

/// <summary>Dialogues in a level that plays. A beat lasts half a second.</summary>
public class DialogueTests
{
    private const string Row =
        "{ \"row\": 0, \"rowType\": \"Classic\", \"player\": \"P1\", \"character\": \"Samurai\", \"pulseSound\": \"Shaker\" }";

    private static ZVInk Ink => ZVInk.mainDialogue!;

    /// <summary>Counted from the middle of the paper.</summary>
    private static float LastLineBottom
    {
        get
        {
            var last = Ink.panel.dialogue.layout.lines[^1];
            // topY is relative to the text's anchor and heights count downwards, so the height is
            // taken off.
            return Ink.panel.dialogue.rectTransform.anchoredY + last.topY - last.height;
        }
    }
    /// <summary>
    /// The text as a reader sees it, without markup.
    /// </summary>
    private static string Shown => new LineMarkup(Ink.panel.dialogueText).colorlessText;

    /// <summary>
    /// The text is written as a JSON string, so quotes and line breaks survive. What is in "more"
    /// lands inside the event: it can add a property, or close the event with "}, {" and open a
    /// second one, which the brace at the end then closes.
    /// </summary>
    private static Play Say(string text, bool pictures = false, string more = "")
    {
        var play = new Play(
            LevelTexts.Write(
                67,
                "{ \"bar\": 1, \"type\": \"PlaySong\", \"song\": { \"filename\": \"None\" }, \"bpm\": 120 }, "
                    + $"{{ \"bar\": 1, \"beat\": 2, \"type\": \"ShowDialogue\", \"text\": {JsonSerializer.Serialize(text)} {more} }}",
                Row
            ),
            pictures
        );
        return play.Begin();
    }

    [Fact]
    public void Lines_of_a_level_are_typed_and_go_on_by_themselves()
    {
        // Nobody is not in the cast, so the name stays in the text and the second line has no
        // portrait.
        using var play = Say("Zir_happy: There's a draught.\nNobody: stays in the text");
        Assert.True(play.Until(static () => Ink.visible, 2));
        Assert.Equal(0.5, play.Now, 0.05);
        Assert.Equal(MixerPath.Dialogue, Ink.speechSource.outputGroup!.Name);
        Assert.Equal("Zir", Ink.panel.characterName.text);
        Assert.Equal("happy", Ink.customPortrait.customAnimation.currentClip!.name);
        Assert.Equal("There's a draught.", Shown);
        var held = "happy";
        Assert.True(
            play.Until(
                () =>
                {
                    // The condition also takes notes: held keeps the face from the last check
                    // before the second line, so a face that changed too early is noticed.
                    if (Shown.StartsWith("Nobody", StringComparison.Ordinal))
                        return true;
                    held = Ink.customPortrait.customAnimation.currentClip!.name;
                    return false;
                },
                5
            )
        );
        Assert.Equal("happy", held);
        Assert.False(Ink.panel.hasPortrait);
        Assert.True(play.Until(static () => !Ink.isPlaying, 8));
        Assert.False(Ink.visible);
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void Letters_without_pixels_wave_on_while_others_are_typed()
    {
        using var play = Say("Zir: <wave>Good evening, everybody.</wave>");
        // Switched over before the dialogue appears at half a second, so its text is drawn with
        // the other font from the start.
        Persistence.SetReducePixelFontUsage(true);
        ZVString.UpdateFontPack();
        Assert.True(play.Until(static () => Ink.visible, 2));
        var text = Ink.panel.dialogueTextVector;
        for (var frame = 0; frame < 40; frame++)
        {
            play.Frame();
            var offset = text.GetComponent<LetterMovementController>()!.charOffsets[0].Y;
            // The first letter's drawn corner minus its place in the layout is the movement that
            // really arrived. It has to match in each frame, also in those where typing rebuilds
            // the text.
            Assert.Equal(offset, text.Shape[0].position.Y - text.layout.vertices[0].position.Y, 0.001f);
        }
    }

    /// <summary>
    /// Once as plain lines and once as a story.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[[ink:this]]")]
    public void When_the_song_jumps_past_a_dialogue_its_last_line_is_gone(string kind)
    {
        using var play = Say(kind + "Zir: Go on.\nFarmer: After lunch.");
        Assert.True(play.Until(static () => Ink.visible, 2));
        // The jump comes during the first line, so the second one has not been shown and must not
        // appear afterwards.
        ZVBase.conductor.ScrubToBarNumNoCoroutine(6);
        Assert.True(play.Until(static () => !Ink.isPlaying, 0.1));
        Assert.False(Ink.visible);
    }

    /// <summary>
    /// A name can have underscores of its own: in Nora_Lee_very_calm neither the first nor the last
    /// one parts name and expression, only the known name does.
    /// </summary>
    [Theory]
    [InlineData("Nora", "Nora", true)]
    [InlineData("Nora", "Nora", false)] // The log tells the author where the voice belongs.
    [InlineData("Nora_Lee", "Nora_Lee", true)]
    [InlineData("Nora_Lee", "Nora_Lee_very_calm", true)]
    [InlineData("Nora", "[[ink:this]]Nora", true)]
    public void Patients_of_the_level_speak_in_their_own_voice_though_a_row_showed_them_first(string name, string speaker, bool hasVoice)
    {
        // The row shows the character on beat 1, half a second before the dialogue needs the same
        // one, so the voice has to be found although the character is loaded already.
        using var level = new LevelFolder(
            LevelTexts.Write(
                67,
                $$"""
                { "bar": 1, "type": "PlaySong", "song": { "filename": "None" }, "bpm": 120 },
                { "bar": 1, "beat": 1, "type": "ChangeCharacter", "row": 0, "character": "Custom", "customCharacter": "{{name}}" },
                { "bar": 1, "beat": 2, "type": "ShowDialogue", "text": "{{speaker}}: Good evening." }
                """,
                Row
            )
        ).AddPicture(name + ".png", 64);
        if (hasVoice)
            level.AddSilence(name + ".wav", 1);
        File.WriteAllText(
            Path.Combine(level.Folder, name + ".json"),
            """{ "size": [32, 32], "clips": [{ "name": "neutral", "frames": [0], "fps": 0, "loop": "no" }] }"""
        );
        using var play = new Play(level.Level).Begin();
        Assert.True(play.Until(static () => Ink.visible, 2));
        if (hasVoice)
            Assert.Equal(name + ".wav" + GC.ExternalSoundSuffix, Ink.speechSource.clip?.Name);
        // Row and dialogue both use the character, yet the missing voice is reported once only.
        Assert.Equal(hasVoice ? 0 : 1, play.Complaints.Count(line => line.Contains($"Could not find file: \"{name}.wav")));
    }

    /// <summary>Their characters are loaded with the level, and are in its package.</summary>
    [Theory]
    [InlineData("* [Nora: Yes.]")]
    [InlineData("* (yes) Nora: Yes.")]
    [InlineData("+ {not yes} {asked > 1} Nora: Yes.")]
    [InlineData("{yes: Nora: Yes.}")]
    [InlineData("{yes: No.|Nora: Yes.}")]
    [InlineData("* [Yes.] Nora: Good.")]
    [InlineData("* [Nora: Yes.] -> END")]
    [InlineData("- else: Nora: Yes.")]
    public void A_story_knows_its_speakers_whenever_they_speak(string line)
    {
        // The event is built by hand and no game is needed, because the speakers are found in the
        // text alone. "Who?" has no speaker and must not add one.
        var dialogue = new ZVLevelEditor.LevelEvent_ShowDialogue { text = $"[[ink:this]]Who?\n{line}\n-> END" };
        Assert.Equal(["Nora"], dialogue.speakers);
    }

    /// <summary>
    /// An expression with a voice of its own uses it. Others fall back to the plain voice, and that
    /// without a complaint.
    /// </summary>
    [Theory]
    [InlineData("Zir_happy", "sndSpeechZir_happy")]
    [InlineData("Zir_explaining", "sndSpeechZir")]
    [InlineData("Zir", "sndSpeechZir")]
    public void A_mood_is_heard_in_the_voice(string speaker, string voice)
    {
        using var play = Say($"{speaker}: The lamp is on.");
        Assert.True(play.Until(static () => Ink.visible, 2));
        Assert.Equal(voice, Ink.speechSource.clip?.Name);
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void What_stands_behind_a_pause_waits_for_it()
    {
        // The game does not know the tag [flsh], so its complaint shows the moment at which the
        // tag is reached.
        using var play = Say("Zir: [6][flsh]Boo!");
        Assert.True(play.Until(static () => Ink.visible, 2));
        // After one second the pause still holds; two seconds later it is over.
        play.RunTo(play.Now + 1);
        Assert.Empty(play.Complaints);
        play.RunTo(play.Now + 2);
        Assert.Contains(play.Complaints, static line => line.Contains("[flsh]"));
    }

    [Theory]
    [InlineData(9, 1)]
    [InlineData(11, 2)]
    [InlineData(27, 3)]
    public void What_the_paper_cannot_hold_is_said_on_further_pages(int sentences, int pages)
    {
        using var play = Say("Zir: " + string.Join(' ', Enumerable.Repeat("The lamp is on.", sentences)));
        // Nine sentences already need more than one line, so this waits until the layout is there
        // and not just the panel.
        Assert.True(play.Until(static () => Ink.visible && Ink.panel.dialogue.lineCount > 1, 2));
        var seen = 1;
        // pageEnd is int.MaxValue on the last page. Each change before that is one more page, so
        // 27 sentences pass through two changes and give 3.
        for (var end = Ink.panel.pageEnd; end != int.MaxValue; end = Ink.panel.pageEnd, seen++)
            Assert.True(play.Until(() => Ink.panel.pageEnd != end, 20));
        Assert.Equal(pages, seen);
        Assert.InRange(LastLineBottom, -60, 60);
    }

    [Theory]
    [InlineData(TextAnchor.UpperLeft)]
    [InlineData(TextAnchor.MiddleCenter)]
    [InlineData(TextAnchor.LowerRight)]
    public void Aligned_lines_stay_clear_of_the_frame(TextAnchor alignment)
    {
        // The paper reaches from -30 to 30 around its middle. With a frame of 8, the last line may
        // not go below -22.
        const float halfPaper = 30;
        const float frame = 8;
        // One sentence and nine, as a short text and a full page are placed differently.
        foreach (var sentences in (int[])[1, 9])
        {
            using var play = Say("Zir: " + string.Join(' ', Enumerable.Repeat("The lamp is on.", sentences)));
            // Set before the dialogue appears, so the first layout already uses it.
            Ink.textAlignment = alignment;
            Assert.True(play.Until(static () => Ink.visible, 2));
            Assert.InRange(LastLineBottom, frame - halfPaper, halfPaper);
        }
    }

    [Fact]
    public void A_long_list_of_answers_moves_with_the_selection()
    {
        // Fifteen answers make a list that has to scroll. setDialogueType("Active") lets the story
        // wait for the player.
        using var play = Say(
            "[[ink:this]]~ setDialogueType(\"Active\")\n" + string.Concat(Enumerable.Repeat("* [Yes.]\n  Soft.\n", 15)) + "- -> END"
        );
        Assert.True(play.Until(static () => Ink.story?.CurrentChoices.Count == 15, 2));
        foreach (var key in (Key[])[Key.Up, Key.Up, Key.Down, Key.Down])
        {
            play.Tap(key);
            var chosen = (RectTransform)Ink.panel.transform.parent!.GetComponentInChildren<DialogueChoices>()!.chosen.transform;
            // The row's own height is taken off the upper limit, so that the whole row is on the
            // canvas and not only its lower edge.
            Assert.InRange(chosen.anchoredY, 0, scrVfxControl.CanvasHeight - chosen.height);
        }
    }

    [Fact]
    public void Names_that_a_level_has_wrong_are_in_the_log()
    {
        // The added text closes the dialogue's event and opens an AdvanceText event with an id
        // that belongs to no dialogue.
        using var play = Say("Zir_hapy: Hello.", more: "}, { \"bar\": 1, \"beat\": 2, \"type\": \"AdvanceText\", \"id\": 7");
        play.RunTo(2);
        // An unknown expression shows the neutral face, and the line is still said.
        Assert.Equal("neutral", Ink.customPortrait.customAnimation.currentClip!.name);
        foreach (var wrong in (string[])["Zir has no expression \"hapy\"", "id 7"])
            Assert.Contains(play.Complaints, line => line.Contains(wrong));
    }

    [Fact]
    public void A_story_in_the_level_offers_choices_and_remembers_them()
    {
        using var play = Say(
            "[[ink:this]]~ setDialogueType(\"Active\")\nGently?\n* Zir_happy: <shake><bold>No.</bold></shake>\n  Loud.\n* [Yes.]\n  Soft.\n- -> END"
        );
        // The arrow appears when the line is typed out and waits for a key.
        Assert.True(play.Until(static () => Ink.panel.downArrow.gameObject.activeSelf, 5));
        Assert.True(ZVInk.activeDialoguePresent);
        play.Tap(Key.KeypadEnter);
        Assert.True(play.Until(static () => Ink.story!.CurrentChoices.Count == 2, 2));
        // Speaker and markup of the answer are left out of what is read aloud. The first
        // announcement has the size of the menu and the position, later moves only the entry.
        Assert.True(play.Until(static () => Speech.Spoken[^1] == "menu with 2 entries. No. 1 of 2. ", 1));
        play.Tap(Key.Down);
        Assert.Equal("Yes. ", Speech.Spoken[^1]);
        // After a break, the voice says only where the player is.
        play.Tap(Key.Escape);
        // The condition stays false, so this simply lets a second pass.
        play.Until(static () => false, 1);
        // Pressed during the break, this must not move the answer: the announcement after it still
        // says 2 of 2.
        play.Tap(Key.Down);
        // Counted just before the break ends, so that the check sees only what is said on the
        // return.
        var said = Speech.Spoken.Count;
        play.Tap(Key.Escape);
        play.Until(static () => false, 1);
        Assert.Equal(["menu with 2 entries. Yes. 2 of 2. "], Speech.Spoken.Skip(said));
        play.Tap(Key.KeypadEnter);
        Assert.True(play.Until(static () => Shown == "Soft.", 2));
        Assert.True(play.Until(static () => Ink.panel.downArrow.gameObject.activeSelf, 5));
        // The last line needs a press as well, and only then is the dialogue over.
        play.Tap(Key.Space);
        Assert.True(play.Until(static () => !Ink.isPlaying && !ZVInk.activeDialoguePresent, 3));
        Assert.Empty(play.Complaints);
    }

    [Fact]
    public void On_a_pad_only_the_button_that_selects_in_menus_answers()
    {
        using var play = Say("[[ink:this]]~ setDialogueType(\"Active\")\n* [No.]\n  Loud.\n* [Yes.]\n  Soft.\n- -> END");
        var pad = InputFeed.ConnectPad("Pad");
        Assert.True(play.Until(static () => Ink.waitsForAnswer, 2));
        // Presses right after the answers appear do not count, as the next test shows, so the pad
        // waits a second first.
        play.RunTo(play.Now + 1);
        // South comes last. The check at the top of each round proves that the buttons before it
        // changed nothing, and the one after the loop that South did.
        foreach (var button in (PadButton[])[PadButton.East, PadButton.West, PadButton.South])
        {
            Assert.True(Ink.waitsForAnswer);
            InputFeed.PadDown(pad, button);
            play.Frame();
            InputFeed.PadUp(pad, button);
            play.Frame();
        }
        Assert.False(Ink.waitsForAnswer);
    }

    [Fact]
    public void A_press_too_many_is_no_answer_and_a_click_means_the_row_below_the_pointer()
    {
        using var play = Say("[[ink:this]]~ setDialogueType(\"Active\")\nGently?\n* [No.]\n  Loud.\n* [Yes.]\n  Soft.\n- -> END");
        Assert.True(play.Until(static () => Ink.panel.downArrow.gameObject.activeSelf, 5));
        // Four presses a second, by somebody who skips the text.
        for (var frame = 0; frame < 90; frame++)
            if (frame % 15 == 0)
                play.Tap(Key.Space);
            else
                play.Frame();
        // Six presses in 90 frames: the first ends the line, the later ones fall into the time
        // when the answers are new. Both answers are still there afterwards.
        var rows = Ink.panel.transform.parent!.GetComponentsInChildren<ZVChoiceControl>();
        Assert.Equal(2, rows.Count);
        // A second without a press, so that the clicks are no longer taken for hurried ones.
        for (var frame = 0; frame < 60; frame++)
            play.Frame();
        // A corner away from the rows. A click there must not choose the selected answer.
        Click(new(5, 5));
        Assert.Equal(2, Ink.story!.CurrentChoices.Count);
        var yes = (RectTransform)rows[1].transform;
        Click(yes.LocalToScreen(yes.rect.center));
        Assert.True(play.Until(static () => Shown == "Soft.", 2));

        // Move, press and release get a frame each, so the game knows the place before the button
        // goes down.
        void Click(System.Numerics.Vector2 place)
        {
            InputFeed.MouseMove(place);
            play.Frame();
            InputFeed.MouseDown(0);
            play.Frame();
            InputFeed.MouseUp(0);
            play.Frame();
        }
    }

    /// <summary>
    /// A missing knot, a missing story and a text that cannot be read. In the last the open brace
    /// is in the second line, which is the number the log has to give.
    /// </summary>
    [Theory]
    [InlineData("[[ink:diaIntro,nowhere]]", "diaIntro has no knot nowhere")]
    [InlineData("[[ink:diaNowhere,part1]]", "diaNowhere")]
    [InlineData("[[ink:this]]One.\n{ broken", "log 2: ")]
    public void A_dialogue_that_cannot_run_ends_at_once_and_names_the_fault(string text, string fault)
    {
        using var play = Say(text);
        play.RunTo(2);
        Assert.False(Ink.isPlaying);
        Assert.Contains(play.Complaints, line => line.Contains(fault));
        var ended = false;
        // No frame is played between the call and the check: a dialogue that fails calls back at
        // once, so whoever waits for its end is not left hanging.
        Ink.Run("nowhere", () => ended = true);
        Assert.True(ended);
    }

    [Fact]
    public void A_story_calls_functions_once_and_only_what_levels_may_call()
    {
        using var play = Say("[[ink:this]]One.\n~ runLevelMethod(\"SkipLevelNow\")\n~ translate(\"Rooms\", 5, 0, 0)\nTwo.");
        // Taken before the story begins at half a second. A call that ran twice would move the
        // rooms by 10 and not by 5.
        var before = GameObject.Find("Rooms")!.transform.localPosition.X;
        Assert.True(play.Until(static () => Shown == "Two.", 8));
        Assert.Equal(before + 5, GameObject.Find("Rooms")!.transform.localPosition.X);
        // A method that levels may not call is reported like one that does not exist, and the
        // story goes on to "Two."
        Assert.Contains(play.Complaints, static line => line.Contains("Method SkipLevelNow doesn't exist"));
    }

    [Fact]
    public void A_dialogue_is_not_slow_because_the_last_one_was_cut_off_in_a_slow_line()
    {
        using var play = Say("[[ink:this]]~ setWordByWord()\nOne word after the other.");
        Assert.True(play.Until(static () => Ink.isWordByWord, 2));
        // Stopped in the middle of the slow line, before anything in the story could set the speed
        // back.
        Ink.Stop(instant: true);
        Ink.RunInlineInk("~ setDialogueType(\"Active\")\nOne word after the other.");
        Assert.True(play.Until(static () => Ink.panel.downArrow.gameObject.activeSelf, 3));
    }

    [Fact]
    public void A_new_dialogue_ends_one_that_waits_for_an_answer()
    {
        using var play = Say("Hello.");
        var ended = new List<string>();
        Ink.RunInlineInk("* [Yes]\n* [No]\n- Good.");
        // Starting "Last" ends the question, whose callback starts a dialogue of its own. That one
        // has to end too, with its callback, before "Last" is shown, hence the order question,
        // callback.
        Ink.onComplete = () =>
        {
            ended.Add("question");
            Ink.RunFromText("From the callback", PanelSide.Bottom, PortraitSide.Left);
            Ink.onComplete = () => ended.Add("callback");
        };
        Ink.RunFromText("Last", PanelSide.Bottom, PortraitSide.Left);
        Assert.Equal(["question", "callback"], ended);
        Assert.Equal("Last", Shown);
        Ink.Stop(instant: true);
        // Still before the level's own dialogue at half a second, which would open the panel
        // again.
        play.RunTo(0.4);
        Assert.False(Ink.panel.dialogue_panelUI.gameObject.activeSelf);
    }

    [Fact]
    public void A_function_can_end_the_dialogue_that_calls_it()
    {
        using var play = Say("[[ink:this]]One.\n~ runLevelMethod(\"StopDialogue\")\nTwo.");
        Assert.True(play.Until(static () => Ink.isPlaying, 2));
        Assert.True(play.Until(static () => !Ink.isPlaying, 8));
        // Time enough for "Two." to appear if the story had gone on after the call that stopped
        // it.
        play.RunTo(play.Now + 0.5);
        Assert.Equal(("One.", false), (Shown, Ink.visible));
    }

    [Fact]
    public void A_story_in_circles_without_lines_to_show_can_be_stopped()
    {
        // The line is for a pad and is filtered out here, so the circle has nothing to wait for.
        // That RunTo comes back at all shows that the story lets frames pass.
        using var play = Say("[[ink:this]]-> circle\n=== circle\n[GAMEPAD]Never shown.\n-> circle");
        play.RunTo(1);
        Assert.True(Ink.isPlaying);
        Ink.Stop(instant: true);
        play.RunTo(1.2);
        Assert.False(Ink.isPlaying);
    }

    [Fact]
    public void A_story_loads_again_after_one_that_failed()
    {
        using var play = Say("Hello.");
        Ink.Load("diaIntro");
        Ink.Load("diaNowhere");
        // A failed load leaves no story behind, not even the one from before.
        Assert.Null(Ink.story);
        Ink.Load("diaIntro");
        Assert.NotNull(Ink.story);
    }

    [Fact]
    public void A_story_of_the_writers_own_folder_follows_the_language()
    {
        var folder = Directory.CreateTempSubdirectory("dialogues").FullName;
        File.WriteAllText(Path.Combine(folder, "diaOwn_English.ink"), "=== greet ===\nHello.\n-> END");
        File.WriteAllText(Path.Combine(folder, "diaOwn_French.ink"), "=== greet ===\nSalut.\n-> END");
        using var play = Say("Before.");
        try
        {
            Persistence.SetCustomDialogueFolder(folder);
            Ink.Run("diaOwn", "greet");
            Assert.Equal("Hello.", Shown);
            ZVString.ChangeLanguage(SystemLanguage.French, setLanguageForVoice: false);
            // Only the knot is named, so the story that is loaded stays the same and has to change
            // to its French file.
            Ink.Run("greet");
            Assert.Equal("Salut.", Shown);
            // This path leads to the same folder, but by leaving it first, and is not loaded.
            Ink.Load($"../{Path.GetFileName(folder)}/diaOwn");
            Assert.Null(Ink.story);
        }
        finally
        {
            // Setting and language outlive the test, so they are put back even if a check fails.
            Persistence.SetCustomDialogueFolder("");
            ZVString.ChangeLanguage(SystemLanguage.English, setLanguageForVoice: false);
            Headless.DeleteFolder(folder);
        }
    }

    /// <summary>
    /// Case does not matter, and the name comes back as written. Enum.TryParse also reads lists
    /// with commas and signed numbers, so "Boy,Girl" and "+3" have to be turned away separately.
    /// </summary>
    [Theory]
    [InlineData("zir_happy", true, "zir", "happy")]
    [InlineData("Note", false, "Note", GC.NeutralExpression)]
    [InlineData("New", false, "New", GC.NeutralExpression)]
    [InlineData("Boy,Girl", false, "Boy,Girl", GC.NeutralExpression)]
    [InlineData("+3", false, "+3", GC.NeutralExpression)]
    public void Only_names_of_the_cast_speak(string prefix, bool speaks, string name, string expression)
    {
        Assert.Equal(speaks, LineTyper.ParsePortrait(prefix, out _, out var foundName, out var foundExpression));
        Assert.Equal((name, expression), (foundName, foundExpression));
    }

    /// <summary>
    /// The line stays if its tokens are among the given ones, and an exclamation mark reverses
    /// that. Null means that the line is not shown; otherwise tokens and outer blanks are gone.
    /// </summary>
    [Theory]
    [InlineData("[DESKTOP]Press a key.", "Press a key.")]
    [InlineData("[GAMEPAD]Press a button.", null)]
    [InlineData("[!DESKTOP]Tap.", null)]
    [InlineData("[!NX]Hello.", "Hello.")]
    [InlineData("[DESKTOP][1P] Alone. ", "Alone.")]
    public void Lines_are_for_some_devices(string line, string? expected) =>
        Assert.Equal(expected, PlatformLines.Filter(line, [ZVInk.DesktopToken, ZVInk.OnePlayerModeToken]));

    [Fact]
    public void Markup_is_parted_from_the_text()
    {
        // Places count letters without markup: "wild" starts at 2, "hen" at 7 and "!" at 10. The
        // speed that is not closed runs to the end, which makes 4 letters, and [fast] becomes a
        // speed of 1.5 from 10 on instead of an action.
        var line = new LineMarkup("[shout]A <bold>wild</bold> <speed = 2>hen[fast]!");
        Assert.Equal("A wild hen!", line.colorlessText);
        Assert.Equal([new InlineAction("shout", 0)], line.actions);
        Assert.Contains(line.tags, static t => t is { name: "bold", start: 2, length: 4 });
        Assert.Contains(line.tags, static t => t is { name: "speed", value: "2", start: 7, length: 4 });
        Assert.Contains(line.tags, static t => t is { name: "speed", value: "1.5", start: 10 });
        Assert.Equal("A <color=#EE3350>wild</color> hen!", line.coloredText);
        // PlaceOf turns a place in the plain text into one in the coloured text: letter 7 is at 30
        // there, behind the two colour tags.
        Assert.Equal('h', line.coloredText[line.PlaceOf(7)]);
    }

    [Theory]
    [InlineData("PauseMenu")]
    [InlineData("PauseMenuCamera")]
    [InlineData(GC.SceneGame)]
    public void A_story_cannot_hide_the_pause_menu(string name)
    {
        using var play = Say($"[[ink:this]]~ scale(\"{name}\", 0, 0)\nTwo.");
        Assert.True(play.Until(static () => Shown == "Two.", 8));
        // lossyScale includes the parents, so a scaled parent would be noticed as well.
        Assert.NotEqual(0, GameObject.Find(name)!.transform.lossyScale.X);
    }

    [Fact]
    public void When_the_song_jumps_past_two_dialogues_of_a_bar_the_second_is_over_too()
    {
        // The second dialogue starts at beat 2.5, a quarter of a second after the first. At 0.2
        // seconds neither has begun, so the jump to bar 2 passes both at once.
        using var play = Say("Zir: Well?", more: "}, { \"bar\": 1, \"beat\": 2.5, \"type\": \"ShowDialogue\", \"text\": \"Zir: Go on.\"");
        play.RunTo(0.2);
        ZVBase.conductor.ScrubToBarNumNoCoroutine(2);
        Assert.True(play.Until(static () => !Ink.isPlaying, 0.2));
    }
}
