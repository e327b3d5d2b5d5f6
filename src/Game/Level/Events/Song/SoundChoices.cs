using Zomvara;

namespace ZVLevelEditor;

internal static class SoundChoices
{
    public static List<string> BeatSounds => Names(ZVEditorConstants.BeatSounds);

    /// <summary>The names of several lists, one after the other.</summary>
    public static List<string> Names(params SoundEffect[][] lists) => [.. lists.SelectMany(list => list).Select(sound => sound.ToString())];
}
