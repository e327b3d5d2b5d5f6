/*
 * Counts the player in with clicks, a voice and visual beeps. Prepare adds an event to the level
 * for each word of a phrase and also remembers these events in phrase. Without a tag, the words
 * run by themselves: RunPrebar schedules Say, and Run schedules Show. When a tag triggers the
 * phrase, RunTaggedSounds and Run go through SayAll and ShowAll instead, which play the remembered
 * words at their distances from the moment of the trigger. The level's noGetSet turns off both
 * sound and picture.
 */
using Zomvara;
using static ZVLevelEditor.OneshotPhraseToSay;

namespace ZVLevelEditor;

/// <summary>What the counting voice says: a phrase of several words, or a single word.</summary>
public enum OneshotPhraseToSay
{
    /// <summary>
    /// The order of members carries meaning: Number, IsCountIn, EnableBreakIf, EnableAutomateIf and
    /// VoicePrefix compare by range or subtract members. Inserting or moving one changes what those
    /// ranges cover, which is why SayReadyGetSetGo, JustSayReady, Count9 and Count10 are named
    /// separately there.
    /// </summary>
    SayReaDyGetSetGoNew,
    SayGetSetGo,
    SayReaDyGetSetOne,
    SayGetSetOne,
    JustSayRea,
    JustSayGet,
    JustSaySet,
    JustSayGo,
    JustSayDy,
    JustSayAnd,
    JustSayStop,
    JustSayAndStop,
    Count1,
    Count2,
    Count3,
    Count4,
    Count5,
    Count6,
    Count7,
    Count8,
    SayReadyGetSetGo,
    JustSayReady,
    Count9,
    Count10,
    SaySwitch,
    SayWatch,
    SayListen,
}

/// <summary>
/// NoneBottom and NoneTop both speak nothing, yet they differ: IsNurse accepts NoneBottom alone,
/// and that decides the flag which Show passes to the beeps.
/// </summary>
public enum GameVoiceSource
{
    ZirCalm,
    ZirExcited,
    Nurse,
    NurseTired,
    ZirSlow,
    NoneBottom,
    NoneTop,
    NurseSwing,
    NurseSwingCalm,
}

/// <summary>The voice that counts oneshot rows in.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.Gameplay])]
public sealed class LevelEvent_SayReadyGetSetGo : LevelEvent_Base
{
    private const int NoCue = -1;
    /// <summary>
    /// Numbers use this cue as well, though they have no entry in words.
    /// </summary>
    private const int GoCue = 3;

    /// <summary>The words of each phrase, and on which tick each word is said.</summary>
    private static readonly Dictionary<OneshotPhraseToSay, (OneshotPhraseToSay Word, int Tick)[]> phrases = new()
    {
        [SayReaDyGetSetGoNew] = [(JustSayRea, 0), (JustSayDy, 1), (JustSayGet, 2), (JustSaySet, 3), (JustSayGo, 4)],
        [SayGetSetGo] = [(JustSayGet, 0), (JustSaySet, 1), (JustSayGo, 2)],
        [SayReaDyGetSetOne] = [(JustSayRea, 0), (JustSayDy, 1), (JustSayGet, 2), (JustSaySet, 3), (Count1, 4)],
        [SayGetSetOne] = [(JustSayGet, 0), (JustSaySet, 1), (Count1, 2)],
        [SayReadyGetSetGo] = [(JustSayReady, 0), (JustSayGet, 2), (JustSaySet, 3), (JustSayGo, 4)],
    };

    /// <summary>The sound of each word, and which of the four steps of the count (0 to 3) it shows.</summary>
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
    /// This list sets the order of the menu, which is independent of the order of the enum.
    /// </summary>
    [
        JsonProperty,
        Dropdown(
            [
                nameof(OneshotPhraseToSay.SayReaDyGetSetGoNew),
                nameof(OneshotPhraseToSay.SayGetSetGo),
                nameof(OneshotPhraseToSay.SayReaDyGetSetOne),
                nameof(OneshotPhraseToSay.SayGetSetOne),
                nameof(OneshotPhraseToSay.JustSayAnd),
                nameof(OneshotPhraseToSay.JustSayStop),
                nameof(OneshotPhraseToSay.JustSayAndStop),
                nameof(OneshotPhraseToSay.JustSayRea),
                nameof(OneshotPhraseToSay.JustSayDy),
                nameof(OneshotPhraseToSay.JustSayGet),
                nameof(OneshotPhraseToSay.JustSaySet),
                nameof(OneshotPhraseToSay.JustSayGo),
                nameof(OneshotPhraseToSay.SaySwitch),
                nameof(OneshotPhraseToSay.SayWatch),
                nameof(OneshotPhraseToSay.SayListen),
                nameof(OneshotPhraseToSay.Count1),
                nameof(OneshotPhraseToSay.Count2),
                nameof(OneshotPhraseToSay.Count3),
                nameof(OneshotPhraseToSay.Count4),
                nameof(OneshotPhraseToSay.Count5),
                nameof(OneshotPhraseToSay.Count6),
                nameof(OneshotPhraseToSay.Count7),
                nameof(OneshotPhraseToSay.Count8),
                nameof(OneshotPhraseToSay.Count9),
                nameof(OneshotPhraseToSay.Count10),
                nameof(OneshotPhraseToSay.SayReadyGetSetGo),
                nameof(OneshotPhraseToSay.JustSayReady),
            ],
            multiline: true
        )
    ]
    public OneshotPhraseToSay phraseToSay { get; set; }

    [
        JsonProperty,
        Dropdown(
            [
                nameof(GameVoiceSource.Nurse),
                nameof(GameVoiceSource.NurseTired),
                nameof(GameVoiceSource.NurseSwing),
                nameof(GameVoiceSource.NurseSwingCalm),
                nameof(GameVoiceSource.ZirExcited),
                nameof(GameVoiceSource.ZirCalm),
                nameof(GameVoiceSource.ZirSlow),
                nameof(GameVoiceSource.NoneBottom),
                nameof(GameVoiceSource.NoneTop),
            ],
            multiline: true
        )
    ]
    public GameVoiceSource voiceSource { get; set; } = GameVoiceSource.Nurse;

    /// <summary>
    /// The length of one step in the phrases table. It also scales the period given to the beeps,
    /// so it still matters for a single word.
    /// </summary>
    [JsonProperty, InputField("beats")]
    public float tick { get; set; } = 1;

    /// <summary>
    /// Affects the voice alone, as Say plays the click at a fixed 1. A value of 150 becomes 1.5.
    /// </summary>
    [JsonProperty, IntInfo(0, 200), Slider("%")]
    public int volume { get; set; } = 100;

    [JsonProperty("break", enableIfMethod: nameof(EnableBreakIf)), Button(nameof(BreakPhrase), "editor.SayReadyGetSetGo.break")]
    public string? breakButton => null;

    [JsonProperty("automate", enableIfMethod: nameof(EnableAutomateIf)), Button(nameof(Automate), "editor.SayReadyGetSetGo.automate")]
    public string? automateButton => null;

    /// <summary>Only phrases of several words are said in a rhythm.</summary>
    public bool EnableIfPhraseHasTick() => phrases.ContainsKey(phraseToSay);

    /// <summary>
    /// Has to accept the same five values that are keys of phrases: the first four members of the
    /// enum, and SayReadyGetSetGo, which is declared far behind them.
    /// </summary>
    public bool EnableBreakIf() => phraseToSay is <= OneshotPhraseToSay.SayGetSetOne or OneshotPhraseToSay.SayReadyGetSetGo;

    public bool EnableAutomateIf() =>
        phraseToSay
            is >= OneshotPhraseToSay.Count1
                and <= OneshotPhraseToSay.Count8
                or OneshotPhraseToSay.Count9
                or OneshotPhraseToSay.Count10;

    public override string GetTooltipText() => $"{ZVString.GetEnumValue(voiceSource)}\n{volume}%";

    public override void OnCreate()
    {
        base.OnCreate();
        rooms = [ZVEditorConstants.OnTopIndex];
    }

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // Checked after the base has decoded, so that a file without rooms gets the same room as a
        // newly created event.
        if (!fields.Has(roomsKey))
            rooms = [ZVEditorConstants.OnTopIndex];
    }

    /// <summary>
    /// Count1 gives 0 + 1 = 1 and Count10 gives 1 + 9 = 10. The result 0 stands for "not a number"
    /// and is tested as such throughout.
    /// </summary>
    private int Number =>
        phraseToSay switch
        {
            >= Count1 and <= Count8 => phraseToSay - Count1 + 1,
            Count9 or Count10 => phraseToSay - Count9 + 9,
            _ => 0,
        };

    /// <summary>
    /// Covers Rea, Get, Set, Go and Dy by their place in the enum, but not JustSayReady.
    /// </summary>
    private bool IsCountIn => phraseToSay is >= JustSayRea and <= JustSayDy;
    private bool IsNurse =>
        voiceSource
            is GameVoiceSource.Nurse
                or GameVoiceSource.NurseTired
                or GameVoiceSource.NoneBottom
                or GameVoiceSource.NurseSwing
                or GameVoiceSource.NurseSwingCalm;

    /// <summary>The words of a phrase, and how many beats after its start each is said.</summary>
    private readonly List<(LevelEvent_SayReadyGetSetGo Word, float Beats)> phrase = [];

    /// <summary>Replaces a phrase by one event for each word.</summary>
    public override IEnumerator<Wait> Prepare()
    {
        var level = game.currentLevel;
        var start = BarAndBeatToAbsoluteBeat(barAndBeat, level.crotchetsInEachBar);
        foreach (var said in Words(beats => AbsoluteBeatToBarAndBeat(start + beats, level.crotchetsInEachBar)))
        {
            // The words are marked as prepared because they are single words with nothing to
            // split.
            said.usesPrepare = false;
            said.prepared = true;
            level.AddDynamically(said);
            // The distance is measured back from the position the word really got, not taken as
            // tick * at, so a tagged run keeps the spacing of the placed words. A second call
            // would append the words again.
            phrase.Add((said, BarAndBeatToAbsoluteBeat(said.barAndBeat, level.crotchetsInEachBar) - start));
        }
        return base.Prepare();
    }

    /// <summary>An event for each word of a phrase. None if it is a single word.</summary>
    /// <param name="positionAfter">Gives the position that lies so many beats after this event.</param>
    public IEnumerable<LevelEvent_SayReadyGetSetGo> Words(Func<float, BarAndBeat> positionAfter)
    {
        foreach (var (word, at) in phrases.GetValueOrDefault(phraseToSay, []))
        {
            var said = new LevelEvent_SayReadyGetSetGo
            {
                phraseToSay = word,
                voiceSource = voiceSource,
                tick = tick,
                volume = volume,
            };
            said.CopyBasePropertiesFrom(this, copyBarAndBeat: true, copyRow: false);
            // Overwrites the position just copied from the phrase. With a tick of 2, the "set" of
            // SayGetSetGo has step 1 and lies 2 beats after the start.
            said.barAndBeat = positionAfter(tick * at);
            yield return said;
        }
    }

    // Buttons of the editor
    public void BreakPhrase() => editor.conversions.BreakPhrase(this);

    public void Automate() => editor.conversions.Automate(this);

    /// <summary>Schedules the sound, ahead of the bar.</summary>
    public override void RunPrebar()
    {
        // A phrase has no sound of its own here; each of its words passes through this method as a
        // separate event.
        if (game.currentLevel.noGetSet || phrases.ContainsKey(phraseToSay))
            return;
        // The words of the count-in and "ready" leave the number of times run as it is; numbers
        // and calls raise it.
        var counts = Number > 0 || !IsCountIn && phraseToSay != JustSayReady;
        RunOnBeat(Say, forcePrebar: true, forceNoIncrementTimesRun: !counts);
    }

    public override TaggedEventType partsInTag => TaggedEventType.All;

    /// <summary>A tag knows the phrase and not its words, so that they are chosen, switched off and spaced together.</summary>
    public override void RunTaggedSounds()
    {
        if (!game.currentLevel.noGetSet)
            RunOnBeat(SayAll, forceNoIncrementTimesRun: true);
    }

    private void SayAll()
    {
        // An empty list means a single word, which is said directly; the loop below then has
        // nothing to do.
        if (phrase.Count == 0)
            Say();
        // All words are timed from one common start. The moment the sounds are due is preferred,
        // and the visual position serves when there is none.
        var start = conductor.soundsDue ?? conductor.visualPos;
        foreach (var (word, beats) in phrase)
            scrExecuteOnCertainBeat.AddSounds(word.Say, conductor.TimeAfter(start, beats));
    }

    /// <summary>Shows the step of the count, on the beat.</summary>
    public override void Run()
    {
        var level = game.currentLevel;
        if (level.noGetSet)
            return;
        // A tagged phrase must get through although its own Cue is NoCue, since ShowAll still has
        // its words to show. Outside a tag, an event without a cue is not scheduled at all.
        if (level.runningFromTag)
            RunOnBeat(ShowAll);
        else if (Cue != NoCue)
            RunOnBeat(Show, forceCheckConditionsEarlier: true);
    }

    /// <summary>
    /// Phrases are missing from words and need the explicit default; a plain default tuple would
    /// hold cue 0, the ready beep.
    /// </summary>
    private int Cue => Number > 0 ? GoCue : words.GetValueOrDefault(phraseToSay, (null, "", NoCue)).Cue;

    private void ShowAll()
    {
        // Does nothing for a phrase, which has no cue, and is all that happens for a single word,
        // whose list is empty.
        Show();
        foreach (var (word, beats) in phrase)
            scrExecuteOnCertainBeat.AddAfter(word.Show, beats);
    }

    private void Show()
    {
        // Numbers pass a period of 0. For words it is the length of a step: a crotchet of 0.5 and
        // a tick of 2 give 1.
        var (cue, period) = (Cue, Number > 0 ? 0 : conductor.crotchet * tick);
        if (cue == NoCue)
            return;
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
        var time = SoundTime;
        // Numbers have no click and build their file name from the value, as in "CountEnglish4".
        // Any other phraseToSay must be a key of words, or the lookup throws, so phrases may not
        // reach this point.
        var (click, voice, _) = Number > 0 ? (null, $"CountEnglish{Number}", GoCue) : words[phraseToSay];
        conductor.PlayBeat(click, time, 1, ZVUtils.GetMixerGroup("ZVGSClicks"));
        // The click is already scheduled, so these cases drop just the voice. The bar is compared
        // only when the sounds do not follow a tag, because a tag can trigger the event in a bar
        // other than its own.
        if (conductor.isScrubbing || !soundsFollowTag && conductor.barNumber != bar || phraseToSay == JustSayReady && !IsNurse)
            return;
        if (VoicePrefix() is { } prefix)
            conductor.PlayBeat(prefix + voice, time, volume / 100f, ZVUtils.GetMixerGroup("ZVGSVoice"));
    }

    /// <summary>Finds the sound of a word. When the voice lacks it, the event takes another voice and keeps it.</summary>
    private string? VoicePrefix()
    {
        // Holds for "and", "stop", "and stop" and everything from SaySwitch on, so a member added
        // at the end of the enum counts as a call.
        var isCall = phraseToSay is >= JustSayAnd and <= JustSayAndStop or >= SaySwitch;
        // A slow "switch" thus ends at "sndZirCalm - Switch", while a slow "stop" ends at "sndZir
        // - AndStop_Stop".
        if (voiceSource == GameVoiceSource.ZirSlow && isCall)
            voiceSource = GameVoiceSource.ZirCalm;
        // This leaves NurseSwingCalm to the count-in. Count3 becomes NurseTired, matches neither
        // of its conditions below and falls through to "sndQoru - ".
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
