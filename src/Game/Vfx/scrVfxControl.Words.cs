namespace Zomvara;

// Words over the whole picture: those that boss levels flash, and those through whose letters a room is seen.
public sealed partial class scrVfxControl
{
    private const string EmptyMask = "[blank]";
    private const float TitleLineSpacing = 0.77f;

    private scrExecuteOnCertainBeat? flashTextUIStartExecute;
    private scrExecuteOnCertainBeat? flashTextUIEndExecute;
    private Tween? maskedTextTween;

    /// <summary>A glitch over the interface, hidden at first.</summary>
    public GameObject uiFxGlitch
    {
        get
        {
            if (field.Exists())
                return field;
            var glitch = Image.Make(game.frontOfAllOverlay.transform.parent, "Glitch");
            glitch.rectTransform.Fill();
            glitch.catchesPointer = false;
            field = glitch.gameObject;
            var frames = field.AddComponent<SpriteAnimation>();
            frames.currentAnimationData = new() { sprites = [.. Resources.LoadSheet("Places/Glitch").frames] };
            field.AddComponent<Flicker>(flicker => flicker.setFps = fps => frames.singleSpriteDuration = 1 / fps);
            frames.Play();
            field.SetActive(false);
            return field;
        }
    }

    /// <summary>Developers see this line in debug mode.</summary>
    [LevelCall]
    public string debugText = "";

    /// <summary>Shows a word from one beat of this bar to another; without an end if that is 0.</summary>
    [LevelCall]
    public void FlashTextUI(string text, float startBeat, float endBeat, int size, bool flash)
    {
        if (conductor.isScrubbing)
            return;
        flashTextUIStartExecute = scrExecuteOnCertainBeat.Add(
            () =>
            {
                game.flashTextUI.font = ZVString.currentFontPack.flashFont.font;
                game.flashTextUI.gameObject.SetActive(true);
                FlashTextUIInstant(text, size, flash);
                // In the last beats of a bar, the next one is already prepared. Counted from there, the end would come a bar late.
                if (endBeat != 0)
                    flashTextUIEndExecute = scrExecuteOnCertainBeat.Add(
                        HideTextUI,
                        conductor.dueBeat + endBeat - startBeat,
                        calledCloseToNextBarMaybe: true
                    );
            },
            startBeat
        );
    }

    /// <summary>Changes the word that shows.</summary>
    [LevelCall]
    public void FlashTextUIInstant(string text, int size, bool flash)
    {
        game.flashTextUI.text = text;
        game.flashTextUI.fontSize = Math.Clamp(size, 1, CanvasHeight);
        flashTextUIEndExecute?.Remove();
        if (flash)
            GetRoomOverlay(TopCameraIndex).Flash(0.25f, Color.white.WithAlpha(0.5f).WithBrightness(AllowedFlash).a);
    }

    [LevelCall]
    public void KillFlashTextUIAnimations()
    {
        flashTextUIStartExecute?.Remove();
        flashTextUIEndExecute?.Remove();
        game.flashTextUI.gameObject.SetActive(false);
    }

    /// <summary>Covers the screen with black. Only through the letters is the first room seen, or what the level has put there.</summary>
    /// <param name="ZVoc">The style of titles.</param>
    [LevelCall]
    public void ShowMaskedText(string text, int size, float duration, bool ZVoc)
    {
        if (game is not { } scene)
            return;
        maskedTextTween?.Kill(complete: true);
        scene.maskFlash.SetActive(text != "");
        scene.textMask.lineSpacing = ZVoc ? TitleLineSpacing : 1;
        scene.textMaskTexture.color = ZVoc ? ZVUtils.ARGBToColor(ZVPresetColors.Teal) : Color.white;
        if (text == "")
            return;
        scene.textMask.text = text == EmptyMask ? "" : text;
        scene.textMask.font = ZVString.GetAppropiateFlashFontForString(text);
        scene.textMask.fontSize = Math.Clamp(size, 1, CanvasHeight);
        scene.textMaskTexture.picture ??= rooms[0].renderTexture;
        maskedTextTween = Tween.Call(duration, () => scene.maskFlash.SetActive(false), new() { target = scene.maskFlash });
    }

    [LevelCall]
    public void HideMaskedText()
    {
        maskedTextTween?.Kill(complete: true);
        game?.maskFlash.SetActive(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (debugText != "" && DebugSettings.instance.Debug)
            DebugLabels.Show("DebugVar | " + debugText);
    }

    private static void HideTextUI()
    {
        game.flashTextUI.text = "";
        game.flashTextUI.gameObject.SetActive(false);
    }
}
