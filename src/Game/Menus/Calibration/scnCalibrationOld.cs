/*
 * Runs one calibration as a chain of steps that hand over through two flags and one microphone.
 * The story runs first and its callback arms the space bar; the first press opens the microphone
 * and schedules the beep, the call to slam and the result. Meanwhile each frame moves new samples
 * into a shared buffer, and the second press stores its time. The last step measures buffer and
 * time together and shows the buttons, which lead back to the reset or out to the menu.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>
/// Measures the delays of a computer with its microphone: it hears a beep, and then a key that the player slams. It only shows the result. No
/// menu leads here: "--scene scnCalibrationOld" does.
/// </summary>
public sealed class scnCalibrationOld : scnBase
{
    private const string Story = "diaCalibration";
    private const string Beep = "sndDesktopBeepD5_6";
    private const float BeepSeconds = 0.3f;
    private const float RecordSeconds = 4.5f;

    /// <summary>
    /// Holds the beep's part and the key's part in one run. It is reused for each attempt, so
    /// StartRecording has to empty it.
    /// </summary>
    private readonly float[] recording = new float[SlamTest.BeepSamples + SlamTest.KeySamples];
    /// <summary>
    /// Not null only while a recording runs; Record relies on that.
    /// </summary>
    private Microphone? microphone;
    private int recorded;
    /// <summary>
    /// The moment from which the key press is counted, in seconds since startup.
    /// </summary>
    private double startTickFeedback;
    private float spacePressedAt;
    /// <summary>
    /// The next space starts a recording. It is never true together with firstTimePressingSpace, so
    /// a press has one meaning at a time.
    /// </summary>
    private bool isStartRecordingTime;

    /// <summary>The beep is over, and no key has been slammed yet.</summary>
    private bool firstTimePressingSpace;

    private Button btnRestart = null!;
    private Button btnLeave = null!;
    private Text txtInputCal = null!;
    private Text txtVisualCal = null!;
    private Text txtDialogue = null!;

    public override bool dialogueIsPlaying => ink is { isPlaying: true };

    internal static void Register() =>
        Scenes.Register(
            nameof(scnCalibrationOld),
            static () =>
            {
                var scene = MenuStage.Make<scnCalibrationOld>(nameof(scnCalibrationOld), Theme.Ink, out var manager);
                manager.inkDialogue = ZVInk.Make(MenuStage.MakeCanvas(scene, "Dialogue", order: 10));
                scene.Build(MenuStage.MakeCanvas(scene).transform);
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        ResetVariables();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        Record();
        if (Engine.Input.GetKeyDown(Key.Escape))
            GoToMainMenu();
        else if (Engine.Input.GetKeyDown(Key.Space))
            PressSpace();
        else if (DebugSettings.instance.Debug && Engine.Input.GetKeyDown(Key.D))
            DumpRecording();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        microphone?.Dispose();
    }

    private void Build(Transform canvas)
    {
        txtDialogue = MenuWords.Make(canvas, "Dialogue", 20, 40, 312, Theme.Paper, height: 40);
        txtInputCal = MenuWords.Make(canvas, "InputCal", 20, 96, 312, Theme.Yellow);
        txtVisualCal = MenuWords.Make(canvas, "VisualCal", 20, 112, 312, Theme.Yellow);
        btnRestart = UI.Button(canvas, "Again", ResetVariables);
        btnRestart.rectTransform.Put(TextAnchor.UpperLeft, 86, -150, 80, UI.ButtonHeight);
        btnLeave = UI.Button(canvas, "Leave", GoToMainMenu);
        btnLeave.rectTransform.Put(TextAnchor.UpperLeft, 186, -150, 80, UI.ButtonHeight);
        btnRestart.canBeSelected = btnLeave.canBeSelected = false;
    }

    /// <summary>
    /// Reached at the start and from the restart button, which shows only when no recording is
    /// running, so no step of an earlier attempt is still due.
    /// </summary>
    private void ResetVariables()
    {
        ShowButtons(false);
        txtInputCal.text = "Input Calibration: 0.00";
        txtVisualCal.text = "Input Visual: 0.00";
        txtDialogue.text = "";
        isStartRecordingTime = firstTimePressingSpace = false;
        startTickFeedback = spacePressedAt = 0;
        ink.Run(Story, "Start", StartWaiting);
    }

    private void StartWaiting()
    {
        isStartRecordingTime = true;
        txtDialogue.text = "Press the space bar to start the calibration and wait for the beep.";
    }

    private void PressSpace()
    {
        if (isStartRecordingTime)
            StartRecording();
        else if (firstTimePressingSpace)
        {
            firstTimePressingSpace = false;
            // The press may be older than this frame, so its age is taken off: at 13.02 s, with an
            // age of 0.02 and a start at 10, the result is 3. Without any press it stays 0.
            spacePressedAt = (float)(Time.realtimeSinceStartup - Engine.Input.pressAge - startTickFeedback);
        }
    }

    private void StartRecording()
    {
        isStartRecordingTime = false;
        recorded = 0;
        Array.Clear(recording);
        microphone = Microphone.Open(SlamTest.Frequency, out var reason);
        // Both flags are off here and nothing is scheduled, so space does nothing until the player
        // restarts.
        if (microphone is null)
        {
            Log.Info("No microphone: " + reason);
            txtDialogue.text = "There is no microphone. Plug one in and try again, or leave.";
            ShowButtons(true);
            return;
        }
        txtDialogue.text = "Wait...";
        // Taken after the microphone has opened, so the time spent on opening doesn't count
        // towards the press.
        startTickFeedback = Time.realtimeSinceStartup;
        var unscaled = new TweenOptions { unscaled = true, target = this };
        Tween.Call(SlamTest.BeepAt, static () => PlaySound(Beep), unscaled);
        Tween.Call(SlamTest.BeepAt + BeepSeconds, AskForSlam, unscaled);
        Tween.Call(RecordSeconds, ShowResult, unscaled);
    }

    private void AskForSlam()
    {
        txtDialogue.text = "<color=red>SLAM</color> they keyboard now!";
        firstTimePressingSpace = true;
    }

    /// <summary>
    /// Appends behind what is already there. When the buffer is full the span is empty, and later
    /// samples find no room.
    /// </summary>
    private void Record()
    {
        if (microphone is not null)
            recorded += microphone.Read(recording.AsSpan(recorded));
    }

    private void ShowResult()
    {
        // Fetches what came in since the last frame, which has to happen before the microphone is
        // disposed.
        Record();
        microphone?.Dispose();
        microphone = null;
        firstTimePressingSpace = false;
        var result = SlamTest.Measure(recording, spacePressedAt);
        txtDialogue.text = "";
        txtInputCal.text = result.HasFailed ? "Calibration Failed!" : $"Input Calibration: {result.Input:0.00}";
        txtVisualCal.text = result.HasFailed ? "Calibration Failed!" : $"Visual Calibration: {result.Visual:0.00}";
        ShowButtons(true);
    }

    private void ShowButtons(bool on)
    {
        btnRestart.gameObject.SetActive(on);
        btnLeave.gameObject.SetActive(on);
    }

    private void DumpRecording() =>
        ZVFile.WriteAllText(
            Path.Combine(Persistence.DataPath, "data.csv"),
            string.Concat(recording.Select(static sample => sample.ToString(CultureInfo.InvariantCulture) + ",\n"))
        );
}
