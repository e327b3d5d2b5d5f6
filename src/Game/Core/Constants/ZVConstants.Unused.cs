/*
 * Holds public fields whose only role is to be found by name. ZVConstants.Read looks up each
 * member of the JSON resource with GetField, and a name without a public instance field is logged
 * as a warning. Renaming or removing a field here therefore brings that warning back for resources
 * that name it.
 */
namespace Zomvara;

// Values that nothing reads: changing them changes nothing. They stay so that files with them are read without complaints.
public sealed partial class ZVConstants
{
    public float customSpeed = 1;
    /// <summary>
    /// Needs its initializer, because the zero value of ZVBool is On. In the resource it is a
    /// string matched with its case: "Off" is accepted, "off" is not.
    /// </summary>
    public ZVBool instantPulses = ZVBool.Off;
    public Texture? beatboxSmokeTexture;
    public Ease pulse_ease = Ease.OutQuad;
    public bool changeRandomCharEveryBeat;
    public bool allSilhouettes;
    public Ease rowSeparationTiedWithRoomEase = Ease.OutQuad;
    public float blurDecayDuration = 0.4f;
    public Ease blurDecayEase = Ease.OutQuad;
    public float transitionBars_animationDuration = 0.4f;
    public float transitionBars_animationDelay = 0.05f;
    public Ease transitionBars_animationEase = Ease.OutCubic;
    public float windowAnimation_duration = 0.3f;
    public Ease playground_pulse_ease = Ease.OutQuad;
    public float playground_pulse_tick = 1;
    public float playground_pulse_zoom = 1.05f;
    /// <summary>
    /// Read accepts only whole numbers for an int, so 4.5 is logged and this default stays.
    /// </summary>
    public int playground_pulse_count = 4;
    public bool forceNewWindowEnabled;
    public Texture? defaultCustomWindowIcon;
    public Color beatboxColor = Color.white;
    public Color playerboxColor = Color.white;
    /// <summary>
    /// Starts from the private palette, which the resource cannot reach. Overriding another colour
    /// leaves this one alone; it changes only under its own name, with a hex string.
    /// </summary>
    public Color oneshotSquareDefaultTint = yellow;
    public Color oneshotWaveNormalColor = Color.white;
    public Color hitStripP1Color = blue;
    public Color hitStripP2Color = orange;
    public Color hitStripHoldParticleColor = yellow;
    public Color lowHealthHPBarColor = deepRed;
    public Color zvsrtLateColor = orange;
    public Color zvsrtPerfectColor = green;
    public Color desktop_green = green;
    public Color desktop_purple = deepViolet;
    public Color desktop_violet = violet;
    public Color metronome_onColor = green;
    public Color metronome_offColor = steel;
    public Color metronomeXmas_onColor = red;
    public Color metronomeXmas_offColor = deepGreen;
    public Color twoPlayer_onColor = blue;
    public Color twoPlayer_offColor = steel;
    public Color autoplay_onColor = yellow;
    public Color autoplay_offColor = steel;
    public Color followPlayhead_onColor = teal;
    public Color followPlayhead_offColor = steel;
    public Color eventTagStripColor = violet;
    public Color eventTagRunStripColor = yellow;
    public Color beatControl_yellowPulseNormal = deepYellow;
    public Color beatControl_yellowPulseHighlighted = yellow;
    public Color beatControl_greenPulseNormal = deepGreen;
    public Color beatControl_greenPulseHighlighted = green;
    public float ink_PauseTimeBeforePortrait = 0.1f;
    public float ink_PauseTimeAfterPortrait = 0.2f;
}
