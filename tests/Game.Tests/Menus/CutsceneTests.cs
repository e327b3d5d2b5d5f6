/*
 * Presses Space through cutscenes at half-second steps. One test takes each level file in the
 * cutscene folder and demands that the game leaves it; the other notes whether a speaker has a
 * portrait. Both begin in the level select scene.
 */
using Xunit;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Every cutscene can be read to its end, and leads back into the story.</summary>
public sealed class CutsceneTests : MenuPlay
{
    /// <summary>
    /// Limits the presses, so that a cutscene that hangs fails its test after about a minute of
    /// game time instead of running on.
    /// </summary>
    private const int LongestTalk = 120;

    public static TheoryData<string> Cutscenes
    {
        get
        {
            var folder = Path.Combine(BuiltContent.Folder, scnBase.PathForCutscene(""));
            var files = Directory.GetFiles(folder, "*.zvlevel", SearchOption.AllDirectories);
            // Makes names such as folder/name, without extension and with forward slashes on all
            // systems, because they are compared with internalIdentifier below.
            return [.. files.Select(f => Path.ChangeExtension(Path.GetRelativePath(folder, f), null).Replace('\\', '/'))];
        }
    }

    [Theory]
    [MemberData(nameof(Cutscenes))]
    public void Talk_ends_and_the_story_goes_on(string name)
    {
        Start(GC.SceneLevelSelect);
        Wait(0.5);
        scnBase.GoToCutscene(name);
        Assert.True(Game.Until(() => scnGame.instance.Exists() && scnGame.internalIdentifier == name, 5));
        for (var presses = 0; presses < LongestTalk && scnGame.internalIdentifier == name && SceneName == GC.SceneGame; presses++)
            Press(Key.Space, 0.5);
        // Another level or another scene both count as an end.
        Assert.False(scnGame.internalIdentifier == name && SceneName == GC.SceneGame, $"{name} doesn't end");
    }

    [Theory]
    [InlineData("Intimate_passed", "Zir", "Watchman")]
    // Three rooms stand side by side: she is in the middle one, and he in another, which its camera has moved.
    [InlineData("cutscene_airport", "Nurse", null)]
    [InlineData("cutscene_airport", "Zir", null)]
    public void Who_is_in_the_picture_speaks_from_there_and_others_have_a_portrait(string cutscene, string seenThere, string? unseen)
    {
        Start(GC.SceneLevelSelect);
        Wait(0.5);
        scnBase.GoToCutscene(cutscene);
        var seen = new Dictionary<string, bool>();
        // Without a second speaker the first name is simply checked twice.
        for (var presses = 0; presses < LongestTalk && !(seen.ContainsKey(seenThere) && seen.ContainsKey(unseen ?? seenThere)); presses++)
        {
            Press(Key.Space, 0.5);
            // TryAdd keeps what was true when a name first appeared; later lines of the same
            // speaker don't change it.
            if (ZVInk.mainDialogue is { visible: true, panel: var panel })
                seen.TryAdd(panel.characterName.text, panel.hasPortrait);
        }
        // Also fails if the speaker never appeared, as the lookup then throws.
        Assert.False(seen[seenThere]);
        if (unseen is not null)
            Assert.True(seen[unseen]);
    }
}
