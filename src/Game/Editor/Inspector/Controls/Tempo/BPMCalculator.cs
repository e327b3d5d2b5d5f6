/*
 * Finds a tempo by counting presses while the level plays. A click on the button goes through
 * Switch to Initialize, which remembers the selected event and starts playback at its bar. OnFrame
 * then feeds presses to a TapTempo until that yields a tempo, playback ends or the selection
 * changes. No count runs while taps is null. Each way out of a count leads through End, which
 * drops taps, restores the volume and pauses. Only a finished count calls onBeatsPerMinuteUpdated.
 */
using System.Globalization;
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Plays the level from the event's bar, and finds the tempo from the author's presses.</summary>
public sealed class BPMCalculator : ZVEditorBase
{
    private const float BeatsUntilKeys = 1.5f;

    private TapTempo? taps;
    /// <summary>
    /// Playback may not run yet in the frames after Initialize. Until it has been seen running, a
    /// level that stands still is not taken for one that is over.
    /// </summary>
    private bool hasStartedPlaying;
    private LevelEventControl_Base? currentControl;
    private Button calculateBPMButton = null!;
    private Text percentageText = null!;
    /// <summary>
    /// One second at first. A found tempo replaces it, and that value stays for later counts.
    /// </summary>
    private double secondsUntilKeys = 1;
    private double keysCountFrom;

    /// <summary>Authors tap with whatever key they like. Whoever taps on after the last tap that counts means no command.</summary>
    public bool takesKeys => taps is not null || Time.unscaledTime < keysCountFrom;

    /// <summary>Called with the tempo, which is a whole number.</summary>
    public Action<float>? onBeatsPerMinuteUpdated;

    public static BPMCalculator Make(Transform parent, float width, float height) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("TapTempo", parent);
            root.Put(Corner.UpperLeft, 0, -height, width, 2 * height);
            return root.gameObject.AddComponent<BPMCalculator>(b =>
            {
                b.calculateBPMButton = UI.ToolButton(root, "Tap", b.Switch);
                b.calculateBPMButton.rectTransform.Put(Corner.UpperLeft, 0, 0, width, height - 2);
                // The presses are those of the player, and some of them would click a selected button.
                b.calculateBPMButton.canBeSelected = false;
                b.calculateBPMButton.secondsUntilNextClick = EventSystem.DoubleClickSeconds;
                b.percentageText = Text.Make(root, "Status", "", Corner.MiddleCenter, Theme.Plum);
                b.percentageText.rectTransform.Put(Corner.UpperLeft, 0, -height, width, height);
            });
        });

    protected override void OnStart()
    {
        base.OnStart();
        ShowIdle(ZVString.Get("editor.BPMCalculator.instructions"));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (taps is null)
        {
            // Each further press starts the wait anew, so takesKeys turns false only after a pause
            // in the tapping.
            if (takesKeys && Input.anyKeyDown)
                WaitForKeys();
            return;
        }
        if (editor.isPlaying && model.selection.selectedControl == currentControl)
            hasStartedPlaying = true;
        else if (hasStartedPlaying)
        {
            // The song is over, and the author still taps. A click on the pause is no tap.
            if (model.selection.selectedControl == currentControl && !Input.GetMouseButtonUp(0))
                WaitForKeys();
            StopBPMCalculation();
            return;
        }
        var isClick = Input.GetMouseButtonDown(0) || Input.GetMouseButtonDown(1) || Input.GetMouseButtonDown(2);
        var isKey = Input.anyKeyDown && !isClick && !EventSystem.isTyping;
        // What autoplay presses looks like a player's press, too.
        var isPress = debugSettings.Auto || EventSystem.isTyping ? PadPlayers.AnyPadButtonDown : ZVInput.anyPlayerPress;
        if (hasStartedPlaying && (isKey || isPress))
            UpdateBPMValues(taps);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // Without this, the hand pops would stay muted and the level would play on.
        if (taps is not null)
            StopBPMCalculation();
    }

    private void Switch()
    {
        if (taps is null)
            Initialize();
        else
            StopBPMCalculation();
    }

    private void Initialize()
    {
        if (model.selection.selectedControl is not { } block)
            return;
        currentControl = block;
        hasStartedPlaying = false;
        taps = new TapTempo();
        editor.tempoFinder = this;
        if (!editor.isPlaying)
            editor.ScrubToBar(block.bar, playAfterScrubbing: true);
        ZVUtils.SetMixerVolume(MixerParameters.HandPopSoundsVolume, 0);
        if (editor.transport.metronomeActive)
            editor.MetronomeButtonClick();
        ((Text)calculateBPMButton.words!).text = ZVString.Get("editor.BPMCalculator.stop");
        ShowProgress(taps);
    }

    private void UpdateBPMValues(TapTempo counted)
    {
        // The age of the press is taken off, so it counts from when it happened and not from this
        // frame. The first 19 counted presses give null, the twentieth the mean of the 19 tempos
        // between them.
        if (counted.Press(conductor.audioPos - Input.pressAge) is not { } tempo)
        {
            ShowProgress(counted);
            return;
        }
        // At 120 beats per minute, this is 1.5 * 60 / 120 = 0.75 seconds. The wait must be set by
        // the time End clears taps, because takesKeys then rests on keysCountFrom alone.
        secondsUntilKeys = BeatsUntilKeys * 60 / tempo;
        WaitForKeys();
        // A tempo of 128.34 is shown as 128.3 and passed on as 128. The listener is called after
        // End, when no count runs any more.
        var shown = MathF.Round(tempo * 10) / 10;
        End(ZVString.Get("editor.BPMCalculator.result").Replace("[bpm]", shown.ToString(CultureInfo.InvariantCulture)));
        onBeatsPerMinuteUpdated?.Invoke(MathF.Round(shown));
    }

    private void WaitForKeys() => keysCountFrom = Time.unscaledTime + secondsUntilKeys;

    private void StopBPMCalculation() => End(ZVString.Get("editor.BPMCalculator.instructions"));

    private void End(string status)
    {
        taps = null;
        ZVUtils.SetMixerVolume(MixerParameters.HandPopSoundsVolume, 1);
        ShowIdle(status);
        editor.PauseIfUnpaused();
    }

    private void ShowIdle(string status)
    {
        percentageText.text = status;
        ((Text)calculateBPMButton.words!).text = ZVString.Get("editor.BPMCalculator.calculateBPM");
    }

    private void ShowProgress(TapTempo counted) =>
        percentageText.text = ZVString.Get("editor.BPMCalculator.progress").Replace("[percent]", $"{counted.percent}");
}
