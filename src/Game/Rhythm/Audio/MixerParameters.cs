namespace Zomvara;

/// <summary>Names of what can be set on the mixer. All are in decibels.</summary>
public static class MixerParameters
{
    public const string MasterVolume = "MasterVolume",
        LevelMasterVolume = "LevelMasterVolume",
        MusicVolume = "MusicVolume",
        MenuMusicVolume = "MenuMusicVolume",
        MenuNightMusicVolume = "MenuNightMusicVolume",
        GameplayVolume = "GameplayVolume";
    public const string BeatsoundsVolume = "BeatsoundsVolume",
        BeatsoundsRoom00Volume = "BeatsoundsRoom00Volume",
        BeatsoundsRoom01Volume = "BeatsoundsRoom01Volume",
        BeatsoundsRoom02Volume = "BeatsoundsRoom02Volume",
        BeatsoundsRoom03Volume = "BeatsoundsRoom03Volume";
    public const string BeatsoundsRow00 = "BeatsoundsRow00",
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
        BeatsoundsRow15 = "BeatsoundsRow15";
    public const string HitsoundsVolume = "HitsoundsVolume",
        PlayerOneHitsoundsVolume = "PlayerOneHitsoundsVolume",
        PlayerTwoHitsoundsVolume = "PlayerTwoHitsoundsVolume",
        CPUHitsoundsVolume = "CPUHitsoundsVolume";
    public const string CountingVoiceVolume = "CountingVoiceVolume",
        CuesoundsVolume = "CuesoundsVolume",
        FeedbackVolume = "FeedbackVolume",
        PlayerOneMistakesVolume = "PlayerOneMistakesVolume",
        PlayerTwoMistakesVolume = "PlayerTwoMistakesVolume",
        HandPopSoundsVolume = "HandPopSoundsVolume";
    public const string InterfaceVolume = "InterfaceVolume",
        LevelEditorVolume = "LevelEditorVolume",
        LevelEditorMuteWhilePlayingVolume = "LevelEditorMuteWhilePlayingVolume",
        MetronomeClicksVolume = "MetronomeClicksVolume";
    public const string DialogueVolume = "DialogueVolume",
        DialogueEchoWet = "DialogueEchoWet",
        DialogueReverbWet = "DialogueReverbWet",
        AmbienceVolume = "AmbienceVolume";
}
