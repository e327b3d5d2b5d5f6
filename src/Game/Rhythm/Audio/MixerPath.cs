/*
 * Gives code the names by which groups are looked up in the mixer. The values are plain names
 * without their parents, and each constant must match a name that MasterMixer makes from its tree.
 * AudioManager.GetMixerGroup answers an unknown name with a warning and null, and a source made
 * without a group plays into Fallback. The arrays at the end let code pick a group by row or by
 * kind of hit sound.
 */
namespace Zomvara;

/// <summary>The names of the groups of the mixer.</summary>
public static class MixerPath
{
    /// <summary>
    /// The root of the tree, whose name becomes the mixer's master group. Constants for groups with
    /// others below them often drop the "Parent" or "Private" of the real name.
    /// </summary>
    public const string Master = "MasterPrivate";
    public const string LevelMaster = "LevelMaster";
    public const string Music = "MusicParent";
    public const string LevelMusic = "LevelMusic";
    public const string MenuMusic = "MenuMusic";
    public const string MenuNightMusic = "MenuNightMusic";
    public const string OtherMusic = "OtherMusic";
    public const string CLSPreviewMusic = "CLSPreviewMusic";
    /// <summary>
    /// The custom groups are spread over the tree, so each follows the volume of its own kind: this
    /// one music, CustomBeatSound beats, CustomHitSound hits, CustomCueSound cues and
    /// CustomOtherSound the interface.
    /// </summary>
    public const string CustomMusicSound = "CustomMusicSound";
    public const string Gameplay = "GameplaySoundsParent";
    public const string Beatsounds = "BeatsoundsParent";
    public const string BeatsoundsRoom00 = "BeatsoundsRoom00";
    public const string BeatsoundsRoom01 = "BeatsoundsRoom01";
    public const string BeatsoundsRoom02 = "BeatsoundsRoom02";
    public const string BeatsoundsRoom03 = "BeatsoundsRoom03";
    /// <summary>
    /// The tree makes the row groups from one entry with a count, and always with two digits.
    /// </summary>
    public const string BeatsoundsRow00 = "BeatsoundsRow00";
    public const string BeatsoundsRow01 = "BeatsoundsRow01";
    public const string BeatsoundsRow02 = "BeatsoundsRow02";
    public const string BeatsoundsRow03 = "BeatsoundsRow03";
    public const string BeatsoundsRow04 = "BeatsoundsRow04";
    public const string BeatsoundsRow05 = "BeatsoundsRow05";
    public const string BeatsoundsRow06 = "BeatsoundsRow06";
    public const string BeatsoundsRow07 = "BeatsoundsRow07";
    public const string BeatsoundsRow08 = "BeatsoundsRow08";
    public const string BeatsoundsRow09 = "BeatsoundsRow09";
    public const string BeatsoundsRow10 = "BeatsoundsRow10";
    public const string BeatsoundsRow11 = "BeatsoundsRow11";
    public const string BeatsoundsRow12 = "BeatsoundsRow12";
    public const string BeatsoundsRow13 = "BeatsoundsRow13";
    public const string BeatsoundsRow14 = "BeatsoundsRow14";
    /// <summary>
    /// The tree stops at this row. If GC.MaxRowCount rises above 16, the count in the tree must
    /// rise too, or BeatsoundsRows names groups that don't exist.
    /// </summary>
    public const string BeatsoundsRow15 = "BeatsoundsRow15";
    public const string CustomBeatSound = "CustomBeatSound";
    public const string Hitsounds = "HitsoundsParent";
    public const string PlayerOneHitsounds = "PlayerOneHitsounds";
    public const string PlayerTwoHitsounds = "PlayerTwoHitsounds";
    /// <summary>
    /// Has no groups below it, unlike the hit sounds of the two players, which are split into four
    /// kinds.
    /// </summary>
    public const string CPUHitsounds = "CPUHitsounds";
    public const string PlayerOneClapClassic = "PlayerOneClapClassic";
    public const string PlayerOneClapOneshot = "PlayerOneClapOneshot";
    public const string PlayerOneClapHoldStart = "PlayerOneClapHoldStart";
    public const string PlayerOneClapHoldEnd = "PlayerOneClapHoldEnd";
    public const string PlayerTwoClapClassic = "PlayerTwoClapClassic";
    public const string PlayerTwoClapOneshot = "PlayerTwoClapOneshot";
    public const string PlayerTwoClapHoldStart = "PlayerTwoClapHoldStart";
    public const string PlayerTwoClapHoldEnd = "PlayerTwoClapHoldEnd";
    public const string CustomHitSound = "CustomHitSound";
    public const string Cuesounds = "CuesoundsParent";
    public const string ZVGSVoice = "ZVGSVoice";
    public const string ZVGSClicks = "ZVGSClicks";
    public const string CountingVoice = "CountingVoice";
    public const string SpecialOneshotCues = "SpecialOneshotCues";
    public const string ElectricCues = "ElectricCues";
    public const string Distractions = "Distractions";
    public const string LowHealthBeeps = "LowHealthBeeps";
    public const string CustomCueSound = "CustomCueSound";
    public const string Feedback = "FeedbackSoundsParent";
    public const string HeartExplosions = "HeartExplosionsParent";
    /// <summary>
    /// The three numbered groups come from "HeartExplosion{3}" in the tree and have no volume
    /// parameters of their own.
    /// </summary>
    public const string HeartExplosion00 = "HeartExplosion00";
    public const string HeartExplosion01 = "HeartExplosion01";
    public const string HeartExplosion02 = "HeartExplosion02";
    public const string Mistakes = "MistakesParent";
    public const string PlayerOneMistakes = "PlayerOneMistakes";
    public const string PlayerTwoMistakes = "PlayerTwoMistakes";
    public const string HandPopSounds = "HandPopSounds";
    public const string PlayerOneHandPops = "PlayerOneHandPops";
    public const string PlayerTwoHandPops = "PlayerTwoHandPops";
    public const string Applause = "Applause";
    public const string Interface = "InterfaceSoundsParent";
    public const string LevelInterface = "LevelInterface";
    public const string LevelCutscene = "LevelCutscene";
    /// <summary>
    /// Belongs to the interface sounds, so DialogueVolume doesn't act on it. The group for that is
    /// Dialogue.
    /// </summary>
    public const string LevelDialogue = "LevelDialogueBoxes";
    public const string LevelResults = "LevelResults";
    public const string MainMenu = "MainMenu";
    public const string PauseMenu = "PauseMenu";
    public const string StoryLevelSelect = "StoryLevelSelect";
    public const string CustomLevelSelect = "CustomLevelSelect";
    public const string LevelEditor = "LevelEditorParent";
    public const string LevelEditorZuda = "LevelEditorZuda";
    public const string LevelEditorActive = "LevelEditorActive";
    public const string LevelEditorInspectorPanel = "LevelEditorInspectorPanel";
    public const string LevelEditorMuteWhilePlaying = "LevelEditorMuteWhilePlaying";
    public const string LevelEditorTabClicks = "LevelEditorTabClicks";
    public const string LevelEditorTimeline = "LevelEditorTimeline";
    public const string LevelEditorPassive = "LevelEditorPassive";
    /// <summary>
    /// Lies beside LevelEditorMuteWhilePlaying and not below it, so that group's volume leaves the
    /// clicks alone.
    /// </summary>
    public const string MetronomeClicks = "MetronomeClicks";
    public const string CustomOtherSound = "CustomOtherSound";
    public const string ZirDesktop = "ZirDesktop";
    /// <summary>
    /// MasterMixer.Build looks this group up to attach the echo and the reverb, so the tree can't
    /// do without it.
    /// </summary>
    public const string Dialogue = "DialogueParent";
    public const string Ambience = "AmbienceParent";
    /// <summary>
    /// Takes the sources that were given no group. AudioManager also checks for it to see whether
    /// the mixer is built already, so without it in the tree each new manager would build again and
    /// lose the player's volumes.
    /// </summary>
    public const string Fallback = "Fallback";

    /// <summary>
    /// The four indices are positions in PlayerOneHitSounds and PlayerTwoHitSounds, and must change
    /// together with the order there.
    /// </summary>
    public const int ClassicIndex = 0;

    /// <summary>
    /// PlayerTwoHitSounds[1], for example, is "PlayerTwoClapOneshot".
    /// </summary>
    public const int OneshotIndex = 1;

    public const int HoldStartIndex = 2;

    public const int HoldEndIndex = 3;

    /// <summary>One for each row.</summary>
    public static readonly string[] BeatsoundsRows = [.. Enumerable.Range(0, GC.MaxRowCount).Select(static i => $"BeatsoundsRow{i:00}")];
    /// <summary>
    /// The order must follow ClassicIndex, OneshotIndex, HoldStartIndex and HoldEndIndex, or a
    /// sound plays into the group of another kind.
    /// </summary>
    public static readonly string[] PlayerOneHitSounds =
    [
        PlayerOneClapClassic,
        PlayerOneClapOneshot,
        PlayerOneClapHoldStart,
        PlayerOneClapHoldEnd,
    ];
    /// <summary>
    /// Has the same order as the array of player one, so one index fits both players.
    /// </summary>
    public static readonly string[] PlayerTwoHitSounds =
    [
        PlayerTwoClapClassic,
        PlayerTwoClapOneshot,
        PlayerTwoClapHoldStart,
        PlayerTwoClapHoldEnd,
    ];
}
