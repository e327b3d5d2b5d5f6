/*
 * Turns a counting event into clicks, voice and visual cues. Prepare splits a phrase into events
 * of a single word and adds them to the level; the phrase itself then sounds and shows nothing. A
 * single word or number goes through RunPrebar to Say for its audio, and through Run to Show for
 * the level's beep. The phrases and words tables drive both paths, and the level's noGetSet stops
 * both.
 */
using Zomvara;
using static ZVLevelEditor.OneshotPhraseToSay;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SayReadyGetSetGo
{
    /// <summary>
    /// Must stay outside 0 to 3, the cues that Show can be given.
    /// </summary>
    private const int NoCue = -1,
        GoCue = 3;

    /// <summary>The words of each phrase, and the tick on which each is said.</summary>
    private static readonly Dictionary<OneshotPhraseToSay, (OneshotPhraseToSay Word, int Tick)[]> phrases = new()
    {
        [SayReaDyGetSetGoNew] = [(JustSayRea, 0), (JustSayDy, 1), (JustSayGet, 2), (JustSaySet, 3), (JustSayGo, 4)],
        [SayGetSetGo] = [(JustSayGet, 0), (JustSaySet, 1), (JustSayGo, 2)],
        [SayReaDyGetSetOne] = [(JustSayRea, 0), (JustSayDy, 1), (JustSayGet, 2), (JustSaySet, 3), (Count1, 4)],
        [SayGetSetOne] = [(JustSayGet, 0), (JustSaySet, 1), (Count1, 2)],
        [SayReadyGetSetGo] = [(JustSayReady, 0), (JustSayGet, 2), (JustSaySet, 3), (JustSayGo, 4)],
    };

    /// <summary>How a word sounds, and which of the four cues its spotlights and singers show.</summary>
    private static readonly Dictionary<OneshotPhraseToSay, (string? Click, string Voice, int Cue)> words = new()
    {
        [JustSayRea] = ("sndClickLow", "ZVGS_Rea", 0),
        [JustSayDy] = ("sndClickLow", "ZVGS_Dy", 0),
        [JustSayReady] = ("sndClickLow", "ZVGS_Ready", NoCue),
        [JustSayGet] = ("sndClickMid", "ZVGS_Get", 1),
        [JustSaySet] = ("sndClickMid", "ZVGS_Set", 2),
        [JustSayGo] = ("sndClickHi", "ZVGS_Go", GoCue),
        [JustSayStop] = ("sndClickHi", "AndStop_Stop", NoCue),
        [JustSayAnd] = (null, "AndStop_And", NoCue),
        [JustSayAndStop] = (null, "AndStop_AndStop", NoCue),
        [SaySwitch] = (null, "Switch", NoCue),
        [SayWatch] = (null, "Watch", NoCue),
        [SayListen] = (null, "Listen", NoCue),
    };

    /// <summary>
    /// Two ranges are needed because Count9 does not directly follow Count8 in the enum. Count3
    /// gives 3, Count10 gives 1 + 9 = 10, and 0 means that nothing is counted.
    /// </summary>
    private int Number =>
        phraseToSay switch
        {
            >= Count1 and <= Count8 => phraseToSay - Count1 + 1,
            Count9 or Count10 => phraseToSay - Count9 + 9,
            _ => 0,
        };

    /// <summary>
    /// Covers Rea, Get, Set, Go and Dy, which are declared in that order. JustSayReady lies outside
    /// the range and is tested by name where it matters.
    /// </summary>
    private bool IsCountIn => phraseToSay is >= JustSayRea and <= JustSayDy;
    private bool IsNurse =>
        voiceSource
            is GameVoiceSource.Nurse
                or GameVoiceSource.NurseTired
                or GameVoiceSource.NoneBottom
                or GameVoiceSource.NurseSwing
                or GameVoiceSource.NurseSwingCalm;

    /// <summary>A phrase becomes one event a word.</summary>
    public override IEnumerator<Wait> Prepare()
    {
        var level = game.currentLevel;
        var start = BarAndBeatToAbsoluteBeat(barAndBeat, level.crotchetsInEachBar);
        foreach (var (word, at) in phrases.GetValueOrDefault(phraseToSay, []))
        {
            var said = new LevelEvent_SayReadyGetSetGo
            {
                phraseToSay = word,
                voiceSource = voiceSource,
                tick = tick,
                volume = volume,
                usesPrepare = false,
                prepared = true,
            };
            said.CopyBasePropertiesFrom(this, copyBarAndBeat: false, copyRow: false);
            // Set after the copy, which leaves the position out. With a tick of 0.5, the "get" of
            // SayReadyGetSetGo has step 2 and lands 0.5 * 2 = 1 beat after the start.
            said.barAndBeat = AbsoluteBeatToBarAndBeat(start + tick * at, level.crotchetsInEachBar);
            level.AddDynamically(said);
        }
        return base.Prepare();
    }

    /// <summary>What is heard.</summary>
    public override void RunPrebar()
    {
        // A phrase stops here because its words are events of their own; going on would also make
        // Say look up a key that words does not have.
        if (game.currentLevel.noGetSet || phrases.ContainsKey(phraseToSay))
            return;
        // The words of the count-in and "ready" do not raise the number of times run; numbers and
        // calls such as "switch" do.
        var counts = Number > 0 || !IsCountIn && phraseToSay != JustSayReady;
        RunOnBeat(Say, forcePrebar: true, forceNoIncrementTimesRun: !counts);
    }

    /// <summary>What is seen.</summary>
    public override void Run()
    {
        // The explicit default matters for phrases, which are missing from words: a plain default
        // tuple would hold cue 0 and show the ready beep.
        var cue = Number > 0 ? GoCue : words.GetValueOrDefault(phraseToSay, (null, "", NoCue)).Cue;
        if (game.currentLevel.noGetSet || cue == NoCue)
            return;
        RunOnBeat(() => Show(cue, Number > 0 ? 0 : conductor.crotchet * tick), forceCheckConditionsEarlier: true);
    }

    private void Show(int cue, float period)
    {
        var level = game.currentLevel;
        Action<float, bool, int[]?> beep = cue switch
        {
            0 => level.BeepReady,
            1 => level.BeepGet,
            2 => level.BeepSet,
            _ => level.BeepGo,
        };
        beep(period, !IsNurse, rooms);
    }

    private void Say()
    {
        // The event's beat counts from 1, the conductor's from 0.
        var time = conductor.BeatToTime(beat - 1);
        var (click, voice, _) = Number > 0 ? (null, $"CountEnglish{Number}", GoCue) : words[phraseToSay];
        conductor.PlayBeat(click, time, 1, ZVUtils.GetMixerGroup("ZVGSClicks"));
        // The click is already scheduled, so these cases lose just the voice. "Ready" is spoken
        // only for the sources that IsNurse accepts.
        if (conductor.isScrubbing || conductor.barNumber != bar || phraseToSay == JustSayReady && !IsNurse)
            return;
        if (VoicePrefix() is { } prefix)
            conductor.PlayBeat(prefix + voice, time, volume / 100f, ZVUtils.GetMixerGroup("ZVGSVoice"));
    }

    /// <summary>Not every mood has every word: some fall back to another one, and stay with it.</summary>
    private string? VoicePrefix()
    {
        // The range holds "and", "stop" and "and stop"; everything from SaySwitch on is a call
        // too, so a new member at the end of the enum would become one.
        var isCall = phraseToSay is >= JustSayAnd and <= JustSayAndStop or >= SaySwitch;
        if (voiceSource == GameVoiceSource.ZirSlow && isCall)
            voiceSource = GameVoiceSource.ZirCalm;
        // Count3 with NurseSwingCalm becomes NurseTired, which has a prefix of its own just for
        // count-ins and calls, so the sound ends up as "sndQoru - CountEnglish3".
        if (voiceSource == GameVoiceSource.NurseSwingCalm && !IsCountIn)
            voiceSource = GameVoiceSource.NurseTired;
        return voiceSource switch
        {
            GameVoiceSource.ZirExcited => "sndZir - ",
            GameVoiceSource.ZirCalm => isCall && phraseToSay != SaySwitch ? "sndZir - " : "sndZirCalm - ",
            GameVoiceSource.ZirSlow => "sndZirSlow - ",
            GameVoiceSource.NurseTired when IsCountIn || isCall => "sndQoruTired - ",
            GameVoiceSource.NurseSwing when IsCountIn => "sndQoruSwing - ",
            GameVoiceSource.NurseSwingCalm => "sndQoruSwingCalm - ",
            GameVoiceSource.NoneBottom or GameVoiceSource.NoneTop => null,
            _ => "sndQoru - ",
        };
    }
}
