/*
 * Builds the game's sound mixer from an indented text, in which a line's indentation decides the
 * parent of its groups. Build walks the lines with a stack of the groups above the current one,
 * and Count turns each entry into names and parameters. The dialogue effects are added last,
 * because their group must exist first. AudioManager runs this when its present mixer has no
 * Fallback group.
 */
namespace Zomvara;

/// <summary>The tree of all sound groups. Each group plays into the group above it that is indented less.</summary>
public static class MasterMixer
{
    /// <summary>
    /// Each entry is a name. After a colon follows the parameter that sets the group's volume. A name with braces stands for several
    /// numbered groups.
    /// </summary>
    private const string Tree = """
        MasterPrivate: MasterVolume
          LevelMaster: LevelMasterVolume
            MusicParent: MusicVolume
              LevelMusic, MenuMusic: MenuMusicVolume, MenuNightMusic: MenuNightMusicVolume, OtherMusic, CLSPreviewMusic, CustomMusicSound
            GameplaySoundsParent: GameplayVolume
              BeatsoundsParent: BeatsoundsVolume
                BeatsoundsRoom00: BeatsoundsRoom00Volume, BeatsoundsRoom01: BeatsoundsRoom01Volume
                BeatsoundsRoom02: BeatsoundsRoom02Volume, BeatsoundsRoom03: BeatsoundsRoom03Volume
                BeatsoundsRow{16}: BeatsoundsRow{16}, CustomBeatSound
              HitsoundsParent: HitsoundsVolume
                PlayerOneHitsounds: PlayerOneHitsoundsVolume
                  PlayerOneClapClassic, PlayerOneClapOneshot, PlayerOneClapHoldStart, PlayerOneClapHoldEnd
                PlayerTwoHitsounds: PlayerTwoHitsoundsVolume
                  PlayerTwoClapClassic, PlayerTwoClapOneshot, PlayerTwoClapHoldStart, PlayerTwoClapHoldEnd
                CPUHitsounds: CPUHitsoundsVolume, CustomHitSound
              CuesoundsParent: CuesoundsVolume
                ZVGSVoice, ZVGSClicks, CountingVoice: CountingVoiceVolume, SpecialOneshotCues, ElectricCues, Distractions
                LowHealthBeeps, CustomCueSound
              FeedbackSoundsParent: FeedbackVolume
                HeartExplosionsParent
                  HeartExplosion{3}
                MistakesParent
                  PlayerOneMistakes: PlayerOneMistakesVolume, PlayerTwoMistakes: PlayerTwoMistakesVolume
                HandPopSounds: HandPopSoundsVolume
                  PlayerOneHandPops, PlayerTwoHandPops
                Applause
          InterfaceSoundsParent: InterfaceVolume
            LevelInterface, LevelCutscene, LevelDialogueBoxes, LevelResults, MainMenu, PauseMenu, StoryLevelSelect, CustomLevelSelect
            CustomOtherSound, ZirDesktop
            LevelEditorParent: LevelEditorVolume
              LevelEditorZuda, MetronomeClicks: MetronomeClicksVolume
              LevelEditorMuteWhilePlaying: LevelEditorMuteWhilePlayingVolume
                LevelEditorActive, LevelEditorInspectorPanel, LevelEditorTabClicks, LevelEditorTimeline, LevelEditorPassive
          DialogueParent: DialogueVolume
          AmbienceParent: AmbienceVolume
          Fallback
        """;

    public static AudioMixer Build()
    {
        // Stays null until the first line of the tree makes the mixer.
        AudioMixer mixer = null!;
        var above = new Stack<(int Depth, AudioGroup Group)>();
        foreach (var line in Tree.Split('\n'))
        {
            // The literal drops the indentation of its closing quotes, so MasterPrivate has depth
            // 0 and LevelMaster depth 2.
            var text = line.TrimStart();
            var depth = line.Length - text.Length;
            // Leaves only shallower lines on the stack, so its top is the parent. At
            // PlayerTwoHitsounds (depth 8), the claps (10) and PlayerOneHitsounds (8) go, and
            // HitsoundsParent (6) remains.
            while (above.TryPeek(out var top) && top.Depth >= depth)
                above.Pop();
            AudioGroup? last = null;
            foreach (var entry in text.TrimEnd().Split(", "))
            foreach (var (name, parameter) in Count(entry))
            {
                // Only the root may meet an empty stack. A second entry beside it, or another line
                // at depth 0, would start a new mixer and lose the groups made so far.
                if (above.Count == 0)
                    last = (mixer = new AudioMixer(name)).Master;
                else
                    last = mixer.AddGroup(name, above.Peek().Group);
                if (parameter != "")
                    mixer.Expose(parameter, last);
            }
            // Only the last group of a line is kept as a parent, so a group with children must end
            // its line.
            above.Push((depth, last!));
        }

        var dialogue = mixer.Find(MixerPath.Dialogue)!;
        var echo = dialogue.AddEffect(new Echo(delaySeconds: 0.16f, decay: 0.4f));
        var reverb = dialogue.AddEffect(new Reverb(seconds: 1.2f));
        // The tree can only name volumes of groups, so the wet levels of the effects are exposed
        // here, with callbacks that pass new values on.
        mixer.Expose(MixerParameters.DialogueEchoWet, AudioMixer.SilentDecibels, v => echo.WetDecibels = v);
        mixer.Expose(MixerParameters.DialogueReverbWet, AudioMixer.SilentDecibels, v => reverb.WetDecibels = v);
        return mixer;
    }

    /// <summary>
    /// "HeartExplosion{3}" gives HeartExplosion00 to HeartExplosion02, each with an empty
    /// parameter, which Build doesn't expose.
    /// </summary>
    private static IEnumerable<(string Name, string Parameter)> Count(string entry)
    {
        var brace = entry.IndexOf('{');
        // An entry without braces is returned once, unchanged, because it holds no "{1}" to
        // replace.
        var count = brace < 0 ? 1 : int.Parse(entry[(brace + 1)..entry.IndexOf('}')]);
        for (var i = 0; i < count; i++)
        {
            // Replacing before splitting puts the number into both the name and the parameter.
            var parts = entry.Replace($"{{{count}}}", i.ToString("00")).Split(": ");
            yield return (parts[0], parts.Length > 1 ? parts[1] : "");
        }
    }
}
