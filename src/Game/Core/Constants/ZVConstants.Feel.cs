using System.Numerics;

namespace Zomvara;

// Durations in seconds, curves and eases: how the game moves and sounds.
public sealed partial class ZVConstants
{
    // Beat sounds
    public float volTrackerMultiplier = 1;
    public bool playExplosionFileVariations = true;
    public bool playExplosionPitchVariations = true;
    public bool dontplaysametime = true;
    public BeatSoundMode beatSoundMode = BeatSoundMode.NoMods;
    public float beat_audibleSkipBeatGainMultiplier = 0.5f;
    public float beat_firstBeatPitch = 1.1f;
    public float beat_firstBeatVolume = 1;

    /// <summary>One for each box, and one for the hit.</summary>
    public float[] beat_customBeatPitches = [1, 1, 1, 1, 1, 1, 1];
    public float[] beat_customBeatVolumes = [1, 1, 1, 1, 1, 1, 1];

    // Pulses and beat boxes
    public AnimationCurve pulseCam = new(new(0, 0, 0, 8), new(0.12f, 1), new(1, 0));
    public AnimationCurve beatPull = new(new(0, 0), new(1, 1, 2, 0));
    public AnimationCurve beatPullQuick = new(new(0, 0, 0, 3), new(1, 1));
    public AnimationCurve beatRelease = new(new(0, 0, 0, 6), new(0.3f, 1.25f), new(0.6f, 0.9f), new(1, 1));
    public AnimationCurve beatReleaseNoSpring = new(new(0, 0, 0, 3), new(1, 1));

    /// <summary>For a picture in a picture that is a fifth as large: on each beat, and without end.</summary>
    public AnimationCurve curveInfiniteZoomPulse = ZVBeatLegion.Steady(5);
    public AnimationCurve curveLinear = ZVBeatLegion.Steady(5);
    public float bananaPullMaxDuration = 0.5f;
    public float bananaReleaseMaxDuration = 0.5f;
    public float bananaReleaseNoSpringMaxDuration = 0.5f;

    /// <summary>As a share of the pull's duration.</summary>
    public float bananaBeatboxDelay = 0.2f;

    public Vector2 beatboxSmokeSpeed = new(0.5f, 0.25f);
    public float noiseMultiplier = 1;

    // Blur, blades and bars between scenes
    public float bladeRotationDuration = 0.6f;
    public float bladeRotationCloseDuration = 0.4f;
    public float bladeSpritesFinalAngle = 90;
    public Ease bladeRotationEase = Ease.OutCubic;
    public Ease bladeRotationCloseEase = Ease.InCubic;

    // Freeze shots, and the shadows that run ahead of oneshots
    public Texture[] freezeshot_textures = [];
    public float freezeshot_animationFPS = 12;
    public bool useShadows = true;
    public int shadowsNumber = 4;
    public float rushAnimMinPercentage = 0.2f;
    public float rushAnimMaxPercentage = 0.8f;
    public float shadowFadeDuration = 0.25f;
    public float shadowDurationDifference = 0.05f;
    public float minOneshotLengthForShadows = 0.4f;
    public Ease shadowFadeEase = Ease.OutQuad;
    public float shadowStartMinAlpha = 0.15f;
    public float shadowStartMaxAlpha = 0.5f;
    public float shadowOffsetPer = 6;

    // Windows
    public Ease windowEase = Ease.OutQuad;

    // Values of single story levels, named after the level
    public float techno_openDoorsBeat = 0;
    public float techno_rowFlyBeat = 6.25f;
    public float techno_rowFly2Beat = 0;
    public float techno_rowFlyDuration = 0.5f;
    public float techno_rowFly2Duration = 0.8f;
    public Ease techno_rowFlyEase = Ease.InQuad;
    public Ease techno_rowFly2Ease = Ease.OutQuad;
    public float svt_slowDownDuration = 1;
    public float svt_slowDownTo = 0.2f;
    public Ease svt_ease = Ease.OutQuad;
    public float intimate_skyScrollX = -0.05f;
    public float intimate_cityBackScrollX = -0.15f;
    public float intimate_cityFrontScrollX = -0.4f;
    public float intimate_shadowDelayDenominator = 4;
    public float opening_rooftopYDistance = 198;
    public float opening_rooftopYDuration = 4;
    public Ease opening_rooftopYEase = Ease.InOutSine;

    // The editor
    public float copiedLabel_animDistance = 12;
    public float copiedLabel_animDuration = 0.5f;
    public Ease copiedLabel_animEase = Ease.OutQuad;
    public float roomsSelectionPopup_showAnimDuration = 0.15f;
    public float roomsSelectionPopup_hideAnimDuration = 0.1f;
    public Ease roomsSelectionPopup_showAnimEase = Ease.OutBack;
    public Ease roomsSelectionPopup_hideAnimEase = Ease.InQuad;

    /// <summary>Icons of the editor's alarm clock: two for its sleep, and one for the moment in which it wakes up.</summary>
    public string[] toolsSleepingFrames = ["autoplaySleep1", "autoplaySleep2", "autoplayWake"];
    public float timeForToolsToSleep = 30;
}
