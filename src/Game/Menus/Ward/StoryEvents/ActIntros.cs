namespace Zomvara;

/// <summary>The beginnings of the later acts: a typed text in the dark, or a talk at the lift.</summary>
public sealed class ActIntros(scnLevelSelect scene) : ZVClass
{
    private const string File = scnLevelSelect.LevelSelectDialogueFile;
    private const string caret = "|";
    private const string invisibleCaret = "<color=#0000>|</color>";
    private const float BlinkSeconds = 0.5f;
    private const float FadeSeconds = 2;
    private const float MusicSeconds = 2.5f;

    public CanvasGroup act5TransitionCanvasGroup = null!;
    public Text act5TransitionText = null!;

    /// <summary>Adds the dark screen on which the text is typed.</summary>
    public void Build(Transform canvas)
    {
        var page = MenuStage.Page(canvas, "Act5Transition");
        act5TransitionCanvasGroup = page.gameObject.AddComponent<CanvasGroup>();
        act5TransitionCanvasGroup.alpha = 0;
        act5TransitionCanvasGroup.blocksPointer = false;
        var ground = MenuStage.Block(page, "Ground", Theme.Ink, 0, 0, MenuStage.Width, MenuStage.Height);
        act5TransitionText = Text.Make(ground.transform, "Text", "", TextAnchor.UpperCenter, Theme.Paper);
        act5TransitionText.rectTransform.Fill();
        act5TransitionText.font = Fonts.Bold;
    }

    public void Play(WardOpening opening)
    {
        scene.controlsAreLocked = scene.dialogueIsRunning = true;
        if (opening == WardOpening.Act5Intro)
            scene.StartRoutine(Act5IntroCo(instant: true));
        else
            scene.StartRoutine(AtTheLiftCo(opening));
    }

    /// <param name="instant">The player comes from the title, and not from the level: the screen is dark at once.</param>
    public IEnumerator<Wait> Act5IntroCo(bool instant)
    {
        scene.controlsAreLocked = scene.dialogueIsRunning = true;
        scene.SetUIVisible(false);
        scene.MoveCamera(scene.GetCharacterIndexFromLevel(Level.OrientalInsomniac), animateCamera: false);
        var key = instant ? "levelSelect.act4CompleteTransitionAlternate" : "levelSelect.act4CompleteTransition";
        var script = new TypedScript(ZVString.Get(key));
        // The first line stands where it belongs before there is a second one.
        act5TransitionText.text = script.Last;
        act5TransitionText.rectTransform.Put(TextAnchor.MiddleCenter, 0, 0, MenuStage.Width, act5TransitionText.preferredHeight);
        act5TransitionText.text = "";
        if (instant)
        {
            scene.SetDifficulty(Difficulty.Hard);
            conductor.StopSong();
            scene.StopAllAmbiences(0);
            act5TransitionCanvasGroup.alpha = 1;
            yield return Wait.Seconds(1);
        }
        else
        {
            yield return Wait.Seconds(0.5);
            conductor.StopSong(MusicSeconds);
            scene.StopAllAmbiences(MusicSeconds);
            yield return Wait.For(Fade(1));
        }
        scene.SetDifficulty(Difficulty.Normal);
        scene.SetUIVisible(false);
        yield return Run(BlinkCaret("", 2));
        yield return Run(Type(script));
        Narration.StopSpeaking();
        Narration.Say(script.Last, NarrationCategory.Notification);
        scene.StartRoutine(BlinkCaret(script.Last, 6));
        yield return Wait.Seconds(4);
        scene.StartConductor();
        scene.StartAllAmbiences(3);
        yield return Wait.For(Fade(0));
        yield return Say("Act5_Start");
        scene.EndStoryScene();
    }

    /// <summary>The later acts begin at the lift, with a talk.</summary>
    private IEnumerator<Wait> AtTheLiftCo(WardOpening opening)
    {
        scene.MoveCamera(scene.selectableEntities.FindIndex(static e => e.id == scnLevelSelect.MainElevator), animateCamera: false);
        if (opening == WardOpening.FinaleIntro)
            scene.selectedVerticalIndex = 1;
        scene.SetDifficulty(Difficulty.Normal);
        scene.UpdateMusic(scene.selectedEntity, changedArea: true);
        scene.SetUIVisible(false);
        yield return Wait.RealSeconds(PassedLevelScenes.FadeInSeconds);
        // Whoever let her fly saw the airport instead of this talk, without which nobody knows whose bed grew.
        if (opening == WardOpening.Act7Intro && !Persistence.GetVuzuzEnding())
            yield return Say($"Level_{Level.PaigesReckoning}_Passed");
        yield return Say(
            opening switch
            {
                WardOpening.Act6Intro => "Act6_Start",
                WardOpening.Act7Intro => "Level_Blurred_New",
                _ => "Level_Montage_New",
            }
        );
        scene.EndStoryScene();
    }

    private IEnumerator<Wait> Type(TypedScript script)
    {
        var (elapsed, last) = (0f, -1);
        while (last < script.Length)
        {
            var progress = script.ProgressAt(elapsed);
            var shown = script.Shown(progress);
            act5TransitionText.text = shown + caret;
            if (progress != last)
            {
                scene.PlayTypingSound(MixerPath.StoryLevelSelect);
                last = progress;
                if (progress == script.Break || progress == script.Break - 1)
                    yield return Run(BlinkCaret(shown, 1));
            }
            elapsed += Time.deltaTime;
            yield return Wait.Frame;
        }
    }

    private IEnumerator<Wait> BlinkCaret(string text, float seconds)
    {
        for (var elapsed = 0f; elapsed < seconds; )
        {
            elapsed += Time.deltaTime;
            act5TransitionText.text = text + (elapsed % BlinkSeconds < BlinkSeconds / 2 ? caret : invisibleCaret);
            yield return Wait.Frame;
        }
    }

    private Tween Fade(float alpha) =>
        Tween.To(
            () => act5TransitionCanvasGroup.alpha,
            a => act5TransitionCanvasGroup.alpha = a,
            alpha,
            FadeSeconds,
            new() { target = act5TransitionCanvasGroup }
        );

    private Wait Say(string knot) => Run(ink.RunAndWait(File, knot));

    private Wait Run(IEnumerator<Wait> steps) => Wait.For(scene.StartRoutine(steps));
}
