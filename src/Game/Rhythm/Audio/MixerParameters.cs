/*
 * Gives code the keys under which MasterMixer exposes the settings of its mixer. Apart from the
 * two wet levels of the dialogue, each value must equal a word after a colon in the tree there,
 * letter for letter. The compiler doesn't compare the two, so a rename on one side leaves a key
 * that the mixer doesn't know.
 */
namespace Zomvara;

/// <summary>The names of the parameters of the mixer. All of them are in decibels.</summary>
public static class MixerParameters
{
    public const string MasterVolume = "MasterVolume";
    /// <summary>
    /// Acts on the music and gameplay groups, but not on interface, dialogue or ambience, which are
    /// beside LevelMaster in the tree.
    /// </summary>
    public const string LevelMasterVolume = "LevelMasterVolume";
    public const string MusicVolume = "MusicVolume";
    public const string MenuMusicVolume = "MenuMusicVolume";
    public const string MenuNightMusicVolume = "MenuNightMusicVolume";
    public const string GameplayVolume = "GameplayVolume";
    public const string BeatsoundsVolume = "BeatsoundsVolume";
    public const string BeatsoundsRoom00Volume = "BeatsoundsRoom00Volume";
    public const string BeatsoundsRoom01Volume = "BeatsoundsRoom01Volume";
    public const string BeatsoundsRoom02Volume = "BeatsoundsRoom02Volume";
    public const string BeatsoundsRoom03Volume = "BeatsoundsRoom03Volume";
    /// <summary>
    /// The row keys have no "Volume" at the end and equal the names of their groups, because the
    /// tree writes "BeatsoundsRow{16}" on both sides of the colon.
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
    /// The last row, since the 16 numbers start at 00.
    /// </summary>
    public const string BeatsoundsRow15 = "BeatsoundsRow15";
    public const string HitsoundsVolume = "HitsoundsVolume";
    public const string PlayerOneHitsoundsVolume = "PlayerOneHitsoundsVolume";
    public const string PlayerTwoHitsoundsVolume = "PlayerTwoHitsoundsVolume";
    public const string CPUHitsoundsVolume = "CPUHitsoundsVolume";
    public const string CountingVoiceVolume = "CountingVoiceVolume";
    public const string CuesoundsVolume = "CuesoundsVolume";
    public const string FeedbackVolume = "FeedbackVolume";
    public const string PlayerOneMistakesVolume = "PlayerOneMistakesVolume";
    public const string PlayerTwoMistakesVolume = "PlayerTwoMistakesVolume";
    public const string HandPopSoundsVolume = "HandPopSoundsVolume";
    public const string InterfaceVolume = "InterfaceVolume";
    public const string LevelEditorVolume = "LevelEditorVolume";
    /// <summary>
    /// Its group lies inside the level editor's, so both volumes act on the sounds below it.
    /// </summary>
    public const string LevelEditorMuteWhilePlayingVolume = "LevelEditorMuteWhilePlayingVolume";
    public const string MetronomeClicksVolume = "MetronomeClicksVolume";
    public const string DialogueVolume = "DialogueVolume";
    /// <summary>
    /// Not in the tree: Build uses this constant itself and ties it to the echo on the dialogue
    /// group.
    /// </summary>
    public const string DialogueEchoWet = "DialogueEchoWet";
    public const string DialogueReverbWet = "DialogueReverbWet";
    public const string AmbienceVolume = "AmbienceVolume";
}
