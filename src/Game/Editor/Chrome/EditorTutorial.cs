namespace Zomvara;

/// <summary>
/// Zuda shows new authors where a level begins. After each scene, one place is lit, and a click there goes on. Escape leaves at any time.
/// </summary>
public sealed class EditorTutorial : ZVEditorBase
{
    private const string Story = "diaEditor";
    private const float SecondsBefore = 0.5f;
    private const int LastScene = 2;

    /// <summary>How high the words lie, from 0 to 1. Most are about the timeline, and some about the panel in the upper left.</summary>
    private const float AboveTimeline = 0.45f;

    /// <summary>The site that explains the editor, from the preferences. Empty if there is none.</summary>
    public static string siteAddress => Preferences.GetString(ZVString.isChinese ? "tutorial.address.chinese" : "tutorial.address", "");

    private TutorialMask mask = null!;
    private Tween? next;
    private int tutorialStep;
    private bool hadPreview;

    private AnswerDelay endDelay;

    public bool isRunning { get; private set; }

    /// <summary>Presses go on with the words, also the second one of a double press on the last.</summary>
    public bool takesPresses => isRunning || !endDelay.isOverForKeys;

    /// <summary>Nothing lies over the words.</summary>
    public bool hasKeys => editor.keysAreFor == KeyOwner.Lesson;

    public static EditorTutorial Make(scnEditor editor) =>
        GameObject.Assemble(() =>
        {
            var canvas = Canvas.Make("Tutorial", editor.transform, order: 1);
            canvas.referenceSize = new(scrVfxControl.CanvasWidth, scrVfxControl.CanvasHeight);
            editor.inkEditor = ZVInk.Make(canvas);
            editor.inkEditor.isEditorTutorial = true;
            editor.inkEditor.SetPanelAnchor(AboveTimeline);
            var mask = TutorialMask.Make(editor.canvas.rectTransform);
            return editor.gameObject.AddComponent<EditorTutorial>(tutorial =>
            {
                tutorial.mask = mask;
                mask.onClick = tutorial.TutorialAdvance;
            });
        });

    public void Begin()
    {
        if (isRunning)
            return;
        // The picture or a long panel would cover the places that light up.
        editor.LeaveFullscreen();
        if (editor.leftPanelIsExpanded)
            editor.inspectorPanelManager.ToggleHeight();
        tutorialStep = 0;
        hadPreview |= game is not null;
        isRunning = true;
        // The keys that go on with the words are no letters.
        EventSystem.selected = null;
        // The keys that go on with the dialogue would start the level too.
        editor.preview.UnloadGameScene(loadGameSceneAfterwards: false);
        Play();
    }

    public void TutorialAdvance()
    {
        tutorialStep++;
        Play();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (isRunning && hasKeys && Input.GetKeyDown(Key.Escape))
            Leave();
    }

    private void Play()
    {
        next?.Kill();
        mask.WaitForWords();
        next = Tween.Call(
            SecondsBefore,
            () => editor.inkEditor!.Run(Story, "Scene" + tutorialStep, LightUp),
            new() { unscaled = true, id = GC.NoKillOnReload }
        );
    }

    private void Leave()
    {
        next?.Kill();
        mask.gameObject.SetActive(false);
        tutorialStep = LastScene;
        editor.inkEditor!.Stop(instant: true);
        End();
    }

    private void End()
    {
        if (hadPreview)
        {
            // A new preview ends all animations.
            editor.inkEditor!.HidePanel(instant: true);
            editor.ReloadGameScene(playAsSoonItReloads: false, isNewlyOpenedFile: false);
        }
        isRunning = hadPreview = false;
        endDelay.Start();
        Persistence.SetPlayTutorial(false);
    }

    private void LightUp()
    {
        if (tutorialStep == 0)
            mask.Show(editor.tabSections[SongTabIndex].button);
        else if (tutorialStep < LastScene)
            mask.Show((RectTransform)editor.timelineScript.scrollRect.transform);
        else
        {
            mask.Leave();
            End();
        }
    }
}
