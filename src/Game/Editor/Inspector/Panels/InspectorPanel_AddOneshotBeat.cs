/*
 * Builds the form for a oneshot beat and writes what the author enters back into the selected
 * event. BuildLines ties each line to a getter and a setter, ShowLines then shows or hides lines
 * by the event's values, and Settle corrects the event and makes room for its cue. One number
 * field serves both the tick and the tick override of a subdivided shot; showingSubdivTick says
 * which, so whoever flips it must call Fill. The subdivision buttons are not bound lines: they
 * change the event through model.events and refill the form themselves.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Edits a oneshot beat. Its tools make other events from it.</summary>
public sealed class InspectorPanel_AddOneshotBeat : FormPanel
{
    /// <summary>Hits of a subdivided oneshot.</summary>
    private const int MostSubdivisions = 10;
    private const string Beats = "editor.beats";

    /// <summary>
    /// Index i holds the inner ground of the button for i + 1 hits. Only the ground is recoloured;
    /// the edge around it stays in ink.
    /// </summary>
    private readonly List<Image> subdivButtons = [];
    private InputField tick = null!;
    private Text tickLabel = null!;
    private InputField loopInterval = null!;
    private InputField delay = null!;
    private RectTransform subdivisionsContainer = null!;
    private Toggle subdivSound = null!;
    private Toggle heartshot = null!;
    private ToggleGroup holdCue = null!;
    private InputField beatsound = null!;
    private Button breakButton = null!;
    private Button switchToSetWave = null!;

    /// <summary>The field for the tick shows how long all hits of a burn shot take together.</summary>
    private bool showingSubdivTick;

    /// <summary>
    /// Read afresh at each use, so the lambdas made once in BuildLines follow the selection instead
    /// of holding on to one event. The cast throws if an event of another type is selected.
    /// </summary>
    private LevelEvent_AddOneshotBeat shown => (LevelEvent_AddOneshotBeat)currentLevelEvent!;
    private bool isSubdivided => shown.EnableSubdivisionsIf();

    protected override void BuildLines()
    {
        var beats = ZVString.Get(Beats);
        // This getter and SetTick branch on the same flag and must keep doing so, or a value read
        // from one member would be written to the other.
        tick = Number("tick", () => showingSubdivTick ? shown.subdivTickOverride : shown.tick, SetTick, beats);
        // The label sits two levels above the field and is found by its object name, so a change
        // to the structure of a number line breaks this lookup.
        tickLabel = tick.transform.parent!.parent!.Find("Label")!.GetComponent<Text>()!;
        tickLabel.catchesPointer = true;
        tickLabel.gameObject.AddComponent<ClickReport>().onClick = SwitchTick;
        Whole("loops", () => shown.loops, SetLoops);
        loopInterval = Number("interval", () => shown.interval, interval => shown.interval = interval, beats);
        Divider();
        CheckBox("useSubdiv", () => isSubdivided, UseSubdivisions);
        BuildSubdivisions();
        subdivSound = CheckBox("subdivSound", () => shown.subdivSound, isOn => shown.subdivSound = isOn);
        // This box and the burnshot box below share one enum field: ticking one unticks the other,
        // and unticking the ticked one gives None.
        CheckBox("freezeshot", () => shown.freezeBurnMode == FreezeBurnMode.Freezeshot, isOn => SetMode(FreezeBurnMode.Freezeshot, isOn));
        delay = Number("delay", () => shown.delay, delay => shown.delay = delay, beats);
        CheckBox("burnshot", () => shown.freezeBurnMode == FreezeBurnMode.Burnshot, isOn => SetMode(FreezeBurnMode.Burnshot, isOn));
        CheckBox("hold", () => shown.hold, isOn => shown.hold = isOn);
        holdCue = Choice("holdCue", Enum.GetValues<HoldCueType>(), () => shown.holdCue, cue => shown.holdCue = cue);
        CheckBox("skipshot", () => shown.skipshot, isOn => shown.skipshot = isOn);
        heartshot = CheckBox(
            "heartshot",
            () => shown.pulseType == OneshotPulseType.Heart,
            isOn => shown.pulseType = isOn ? OneshotPulseType.Heart : OneshotPulseType.Wave
        );
        beatsound = TextField("beatsound", () => shown.sound?.filename, SetSound);
        Divider();
        breakButton = ButtonLine("break", () => model.oneshots.BreakIntoOneshotBeats(currentEventControl!));
        ButtonLine("clone", () => model.oneshots.Clone(currentEventControl!));
        switchToSetWave = ButtonLine("switchToSetWave", SwitchControlToSetOneshotWave);
        ButtonLine("nurseCue", CreateNurseCue);
    }

    protected override void Settle()
    {
        shown.Validate();
        model.oneshots.LeaveRoomForCue(shown);
    }

    protected override void ShowLines()
    {
        // An edit can take away the right to an override while the field still shows it. The flag
        // is then dropped and Fill reloads the field with the plain tick, so the rest of this pass
        // is skipped.
        if (showingSubdivTick && !shown.EnableOverrideIf())
        {
            showingSubdivTick = false;
            Fill();
            return;
        }
        LocalizeLabel(tickLabel, showingSubdivTick ? "subdivTickOverride" : "tick", fromKey: false);
        tickLabel.color = shown.EnableOverrideIf() ? EditorLook.ColorOf(Tab.Rows) : Theme.Ink;
        ShowLine(loopInterval, shown.UsesInterval());
        subdivisionsContainer.parent!.gameObject.SetActive(isSubdivided);
        ShowLine(subdivSound, isSubdivided);
        // Any toggle of the group is enough to find the line that holds them, so the first one
        // stands for all.
        ShowLine(holdCue.toggles[0], shown.hold);
        ShowLine(delay, shown.EnableDelayIf());
        ShowLine(beatsound, ZVBase.isDev);
        // The conditions of this line and the next exclude each other: a repeating oneshot can be
        // broken up, and only one without loops can become a wave setter.
        ShowLine(breakButton, shown.loops > 0);
        ShowLine(switchToSetWave, shown.loops == 0);
        UpdateSubdivButtons(shown.subdivisions);
    }

    /// <summary>A oneshot of hearts is a secret of those who know the keys.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        var isHeld = Input.GetKey(Key.LeftShift) && Input.GetKey(Key.H);
        // The line also stays while the toggle is on, so a heart that is already set can be
        // switched off without the keys.
        ShowLine(heartshot, isHeld || heartshot.isOn);
    }

    public void UpdateSubdivButtons(int count)
    {
        // Lights the buttons up to the count: 3 colours indices 0 to 2, and 0 colours none.
        for (var i = 0; i < subdivButtons.Count; i++)
            subdivButtons[i].color = i < count ? EditorLook.ColorOf(Tab.Rows) : Theme.Paper;
    }

    /// <summary>A click, or a drag along the buttons, chooses how many hits there are.</summary>
    private void BuildSubdivisions()
    {
        subdivisionsContainer = Line("subdivisions", isWide: true);
        // Each button is one unit narrower than its step, which leaves a gap. The added 1 makes up
        // for the gap after the last button, which needs none.
        var step = (Property.propertySize + 1) / MostSubdivisions;
        for (var i = 0; i < MostSubdivisions; i++)
        {
            // The loop variable is shared by all closures and would read 10 in each of them after
            // the loop, so every button needs its own copy.
            var count = i + 1;
            var edge = EditorLook.Block(subdivisionsContainer, $"{count}", Theme.Ink);
            edge.rectTransform.Put(Corner.UpperLeft, i * step, 0, step - 1, UI.FieldHeight);
            var ground = EditorLook.Block(edge.transform, "Ground", Theme.Paper);
            ground.rectTransform.Fill(1, 1, 1, 1);
            // The ground covers nearly the whole edge, and the click and pointer reports sit on
            // the edge, so the ground must let the pointer through.
            ground.catchesPointer = false;
            subdivButtons.Add(ground);
            edge.gameObject.AddComponent<ClickReport>().onClick = () => ChooseSubdivisions(count);
            edge.gameObject.AddComponent<PointerReport>().onEnter = () =>
            {
                // The drag counts only while the left button is down and nothing is selected.
                // Comparing the count keeps a re-entered button from playing the sound and
                // changing the event again.
                if (Input.GetMouseButton(0) && EventSystem.selected is null && shown.subdivisions != count)
                    ChooseSubdivisions(count);
            };
        }
    }

    private void ChooseSubdivisions(int count)
    {
        // One hit plays the square sound; 4 hits play sndTriangleshot4. Each count from 2 to 10
        // thus needs a sound of that name.
        LevelEditorPlaySound(count == 1 ? "sndSquareshot" : $"sndTriangleshot{count}", MixerPath.LevelEditorActive);
        model.events.Change(
            currentEventControl!,
            _ =>
            {
                // Count, pulse type and validation belong to one change, so the event is not left
                // between them with values that do not fit together.
                SetSubdivisions(count);
                shown.Validate();
            }
        );
        Fill();
    }

    private void SetSubdivisions(int count)
    {
        shown.pulseType = count > 1 ? OneshotPulseType.Triangle : OneshotPulseType.Square;
        shown.subdivisions = count;
    }

    private void UseSubdivisions(bool isOn)
    {
        // Switching off changes only the pulse type and leaves the count, so switching on again
        // can return to it. A stored 0 becomes 1, which gives a square pulse.
        if (isOn)
            SetSubdivisions(Math.Max(1, shown.subdivisions));
        else
            shown.pulseType = OneshotPulseType.Wave;
    }

    private void SetMode(FreezeBurnMode mode, bool isOn) => shown.freezeBurnMode = isOn ? mode : FreezeBurnMode.None;

    private void SetTick(float beats)
    {
        if (showingSubdivTick)
            shown.subdivTickOverride = Math.Max(0, beats);
        else
            shown.tick = Math.Max(0, beats);
    }

    /// <summary>A oneshot that begins to repeat does so every two ticks.</summary>
    private void SetLoops(int loops)
    {
        // The old count must be compared before it is overwritten below. With a tick of 1.5, going
        // from 0 to 3 loops sets the interval to 3; going from 3 to 5 keeps the interval as it is.
        if (loops > 0 && shown.loops == 0)
            shown.interval = shown.tick * 2;
        shown.loops = Math.Clamp(loops, 0, OneshotEdits.MostLoops);
    }

    private void SetSound(string file) => shown.sound = file == "" ? null : new SoundDataStruct(file);

    private void SwitchTick()
    {
        // Leaving the override always works; entering it needs an event that allows one.
        showingSubdivTick = !showingSubdivTick && shown.EnableOverrideIf();
        Fill();
    }

    private void CreateNurseCue()
    {
        model.oneshots.CreateNurseCue(shown);
    }

    private static void SwitchControlToSetOneshotWave()
    {
        // Opened before the change and disposed when the method ends, so the switch of type falls
        // inside the scope.
        using var step = new SaveStateScope(model.history);
        LevelEditorPlaySound("sndEditorEventCreate", MixerPath.LevelEditorActive);
        model.events.SetLevelEventControlType(LevelEventType.SetOneshotWave, copyRow: true);
    }
}
