/*
 * Edits the player's calibration and which hand plays which player, reading and writing
 * ZVCalibration and Persistence directly instead of a level event. Offset builds the four time
 * lines, each a field in milliseconds over a value in seconds, with two step buttons. Typed values
 * pass through OnEdited, which also saves the calibration, while buttons go through Change or
 * SwapHands. All these paths end in Fill, because the fields do not notice a change in the
 * settings by themselves.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Edits the corrections of time for this player's screen, sound and hands. They belong to the game, not to the level.</summary>
public sealed class InspectorPanel_Calibration : FormPanel
{
    /// <summary>
    /// The second hand starts at HandWidth + 2, so the two grounds cover 0 to 76 and 78 to 154.
    /// </summary>
    private const int HandWidth = 76;
    private const string Milliseconds = "ms";

    /// <summary>No screen and no player is slower.</summary>
    private const int MostMilliseconds = 2000;

    private Image leftHandBg = null!;
    private Image rightHandBg = null!;
    private Text leftHand = null!;
    private Text rightHand = null!;

    protected override void BuildLines()
    {
        // Latency alone has a floor of 0: typing -50 stores 0. The other three offsets may be
        // negative.
        Offset(
            "latency",
            static () => ZVCalibration.latency,
            static value => ZVCalibration.latency = MathF.Max(0, value),
            Change(ZVCalibration.DecreaseLatency),
            Change(ZVCalibration.IncreaseLatency)
        );
        Offset(
            "visualOffset",
            static () => ZVCalibration.calibration_v,
            static value => ZVCalibration.calibration_v = value,
            Change(ZVCalibration.DecreaseCalibrationV),
            Change(ZVCalibration.IncreaseCalibrationV)
        );
        Offset(
            "p1InputOffset",
            static () => ZVCalibration.calibration_i,
            static value => ZVCalibration.calibration_i = value,
            Change(static () => ZVCalibration.DecreaseCalibration(finer: false)),
            Change(static () => ZVCalibration.IncreaseCalibration(finer: false))
        );
        Offset(
            "p2InputOffset",
            static () => ZVCalibration.calibration_i_P2_internal,
            static value => ZVCalibration.calibration_i_P2_internal = value,
            Change(ZVCalibration.DecreaseCalibrationP2),
            Change(ZVCalibration.IncreaseCalibrationP2)
        );
        Divider();
        ButtonLine("slamDefaults", Change(static () => ZVCalibration.SetToPresets(slam: true, saveOnlyVisualOffset: false)));
        ButtonLine("tapDefaults", Change(static () => ZVCalibration.SetToPresets(slam: false, saveOnlyVisualOffset: false)));
        Divider();
        var hands = Line("", 20);
        (leftHandBg, leftHand) = Hand(hands, 0);
        (rightHandBg, rightHand) = Hand(hands, HandWidth + 2);
        ButtonLine("swapHands", SwapHands);
    }

    protected override void ShowLines()
    {
        // Without a swap the left hand belongs to the second player and the right hand to the
        // first. Passing opposite flags keeps the two hands from showing the same player.
        var swapped = Persistence.GetSwapP1AndP2Controls();
        ShowHand(leftHandBg, leftHand, isSecond: !swapped);
        ShowHand(rightHandBg, rightHand, isSecond: swapped);
    }

    protected override void OnEdited(Action? then, string? sound)
    {
        if (sound is not null)
            LevelEditorPlaySound(sound, defaultGroup);
        // The edit is taken over first, then the calibration is saved, and Fill comes last so that
        // the fields show the values as kept, such as a latency raised to 0.
        SaveEdited();
        ZVCalibration.Save();
        Fill();
    }

    /// <summary>The game's settings may have changed the values meanwhile.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        Fill();
    }

    /// <summary>
    /// Wraps a change made by a button, which alters the settings behind the fields' backs. Without
    /// the Fill they would go on showing the numbers from before the click.
    /// </summary>
    private Action Change(Action change) =>
        () =>
        {
            change();
            Fill();
        };

    private void SwapHands()
    {
        // Writes the opposite of the stored setting, so two clicks restore it. Fill then recolours
        // and renames both hands.
        Persistence.SetSwapP1AndP2Controls(!Persistence.GetSwapP1AndP2Controls());
        LevelEditorPlaySound("sndPagerCursorMove", defaultGroup);
        Fill();
    }

    /// <summary>A time in milliseconds, with a button for a step down and one for a step up.</summary>
    private void Offset(string key, Func<float> get, Action<float> set, Action less, Action more)
    {
        // A stored 0.0254 is shown as 25, and typing 5000 is held to 2000 and stored as 2. The
        // divisor must stay a float, since whole division would turn anything under a second into
        // 0.
        var field = Whole(
            key,
            () => (int)MathF.Round(get() * 1000),
            value => set(Math.Clamp(value, -MostMilliseconds, MostMilliseconds) / 1000f),
            Milliseconds
        );
        field.rectTransform.SetSize(32);
        var place = field.transform.parent!;
        // The step buttons need the room of the unit: the field is 32 wide, and the buttons, 18
        // wide each, stand at 34 and 54.
        place.Find("Unit")!.gameObject.SetActive(false);
        StepButton(place, "minus", 34, less);
        StepButton(place, "plus", 54, more);
    }

    private static void StepButton(Transform place, string icon, float x, Action step)
    {
        var button = UI.ToolButton(place, icon, Resources.LoadSprite("UI/Tools", icon), step);
        button.rectTransform.Put(Corner.UpperLeft, x, 0, 18, UI.FieldHeight);
        button.canBeSelected = false;
    }

    private static (Image, Text) Hand(Transform place, float x)
    {
        var ground = EditorLook.Block(place, "Hand", Color.white);
        ground.rectTransform.Put(Corner.UpperLeft, x, 0, HandWidth, 18);
        var name = Text.Make(ground.transform, "Player", "", Corner.MiddleCenter, Theme.Paper);
        name.rectTransform.Fill();
        return (ground, name);
    }

    /// <summary>
    /// Colour and name both follow from the one flag, so they cannot disagree.
    /// </summary>
    private static void ShowHand(Image ground, Text name, bool isSecond)
    {
        ground.color = isSecond ? constants.player2StripColor : constants.player1StripColor;
        name.text = ZVString.GetEnumValue(isSecond ? ZVPlayer.P2 : ZVPlayer.P1);
    }
}
