namespace Zomvara;

/// <summary>Names of the mixer's groups.</summary>
public static class MixerPath
{
    public const string Master = "MasterPrivate",
        LevelMaster = "LevelMaster",
        Music = "MusicParent",
        LevelMusic = "LevelMusic",
        MenuMusic = "MenuMusic",
        MenuNightMusic = "MenuNightMusic",
        OtherMusic = "OtherMusic",
        CLSPreviewMusic = "CLSPreviewMusic",
        CustomMusicSound = "CustomMusicSound";
    public const string Gameplay = "GameplaySoundsParent",
        Beatsounds = "BeatsoundsParent",
        BeatsoundsRoom00 = "BeatsoundsRoom00",
        BeatsoundsRoom01 = "BeatsoundsRoom01",
        BeatsoundsRoom02 = "BeatsoundsRoom02",
        BeatsoundsRoom03 = "BeatsoundsRoom03",
        BeatsoundsRow00 = "BeatsoundsRow00",
        BeatsoundsRow01 = "BeatsoundsRow01",
        BeatsoundsRow02 = "BeatsoundsRow02",
        BeatsoundsRow03 = "BeatsoundsRow03",
        BeatsoundsRow04 = "BeatsoundsRow04",
        BeatsoundsRow05 = "BeatsoundsRow05",
        BeatsoundsRow06 = "BeatsoundsRow06",
        BeatsoundsRow07 = "BeatsoundsRow07",
        BeatsoundsRow08 = "BeatsoundsRow08",
        BeatsoundsRow09 = "BeatsoundsRow09",
        BeatsoundsRow10 = "BeatsoundsRow10",
        BeatsoundsRow11 = "BeatsoundsRow11",
        BeatsoundsRow12 = "BeatsoundsRow12",
        BeatsoundsRow13 = "BeatsoundsRow13",
        BeatsoundsRow14 = "BeatsoundsRow14",
        BeatsoundsRow15 = "BeatsoundsRow15",
        CustomBeatSound = "CustomBeatSound";
    public const string Hitsounds = "HitsoundsParent",
        PlayerOneHitsounds = "PlayerOneHitsounds",
        PlayerTwoHitsounds = "PlayerTwoHitsounds",
        CPUHitsounds = "CPUHitsounds",
        PlayerOneClapClassic = "PlayerOneClapClassic",
        PlayerOneClapOneshot = "PlayerOneClapOneshot",
        PlayerOneClapHoldStart = "PlayerOneClapHoldStart",
        PlayerOneClapHoldEnd = "PlayerOneClapHoldEnd",
        PlayerTwoClapClassic = "PlayerTwoClapClassic",
        PlayerTwoClapOneshot = "PlayerTwoClapOneshot",
        PlayerTwoClapHoldStart = "PlayerTwoClapHoldStart",
        PlayerTwoClapHoldEnd = "PlayerTwoClapHoldEnd",
        CustomHitSound = "CustomHitSound";
    public const string Cuesounds = "CuesoundsParent",
        ZVGSVoice = "ZVGSVoice",
        ZVGSClicks = "ZVGSClicks",
        CountingVoice = "CountingVoice",
        SpecialOneshotCues = "SpecialOneshotCues",
        ElectricCues = "ElectricCues",
        Distractions = "Distractions",
        LowHealthBeeps = "LowHealthBeeps",
        CustomCueSound = "CustomCueSound";
    public const string Feedback = "FeedbackSoundsParent",
        HeartExplosions = "HeartExplosionsParent",
        HeartExplosion00 = "HeartExplosion00",
        HeartExplosion01 = "HeartExplosion01",
        HeartExplosion02 = "HeartExplosion02",
        Mistakes = "MistakesParent",
        PlayerOneMistakes = "PlayerOneMistakes",
        PlayerTwoMistakes = "PlayerTwoMistakes",
        HandPopSounds = "HandPopSounds",
        PlayerOneHandPops = "PlayerOneHandPops",
        PlayerTwoHandPops = "PlayerTwoHandPops",
        Applause = "Applause";
    public const string Interface = "InterfaceSoundsParent",
        LevelInterface = "LevelInterface",
        LevelCutscene = "LevelCutscene",
        LevelDialogue = "LevelDialogueBoxes",
        LevelResults = "LevelResults",
        MainMenu = "MainMenu",
        PauseMenu = "PauseMenu",
        StoryLevelSelect = "StoryLevelSelect",
        CustomLevelSelect = "CustomLevelSelect",
        LevelEditor = "LevelEditorParent",
        LevelEditorZuda = "LevelEditorZuda",
        LevelEditorActive = "LevelEditorActive",
        LevelEditorInspectorPanel = "LevelEditorInspectorPanel",
        LevelEditorMuteWhilePlaying = "LevelEditorMuteWhilePlaying",
        LevelEditorTabClicks = "LevelEditorTabClicks",
        LevelEditorTimeline = "LevelEditorTimeline",
        LevelEditorPassive = "LevelEditorPassive",
        MetronomeClicks = "MetronomeClicks",
        CustomOtherSound = "CustomOtherSound",
        ZirDesktop = "ZirDesktop";
    public const string Dialogue = "DialogueParent",
        Ambience = "AmbienceParent",
        Fallback = "Fallback";

    public const int ClassicIndex = 0,
        OneshotIndex = 1,
        HoldStartIndex = 2,
        HoldEndIndex = 3;

    /// <summary>One for each row.</summary>
    public static readonly string[] BeatsoundsRows = [.. Enumerable.Range(0, GC.MaxRowCount).Select(static i => $"BeatsoundsRow{i:00}")];
    public static readonly string[] PlayerOneHitSounds =
    [
        PlayerOneClapClassic,
        PlayerOneClapOneshot,
        PlayerOneClapHoldStart,
        PlayerOneClapHoldEnd,
    ];
    public static readonly string[] PlayerTwoHitSounds =
    [
        PlayerTwoClapClassic,
        PlayerTwoClapOneshot,
        PlayerTwoClapHoldStart,
        PlayerTwoClapHoldEnd,
    ];
}
