using Zomvara;

namespace ZVLevelEditor;

/// <summary>Whether the hit waits for a frozen pulse, or comes after a burning one.</summary>
public enum FreezeBurnMode
{
    None,
    Freezeshot,
    Burnshot,
}

public enum HoldCueType
{
    Auto,
    Early,
    Late,
}

/// <summary>A cue that runs along a oneshot row's line; the player presses one tick later.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, defaultRow: 0, rowKind: RowKind.Oneshot, block: "AddOneshotBeat")]
public sealed class LevelEvent_AddOneshotBeat : LevelEvent_Base
{
    /// <summary>A hold is announced early when a tick is shorter than this.</summary>
    private const float ShortTickSeconds = 0.666f;

    internal const int MaxSubdivisions = 10;

    /// <summary>A file can ask for endless loops.</summary>
    private const int MaxLoopsInTag = 1000;

    [JsonProperty, ToggleGroup(icons: true)]
    public OneshotPulseType pulseType { get; set; }

    [JsonProperty(saveIfMethod: nameof(SaveModeIf)), ToggleGroup(icons: true)]
    public FreezeBurnMode freezeBurnMode { get; set; }

    /// <summary>Between loops; for freeze, burn and hold shots from the cue to the end.</summary>
    [JsonProperty(enableIfMethod: nameof(UsesInterval)), InputField("beats")]
    public float interval { get; set; } = 2;

    /// <summary>From the cue to the hit.</summary>
    [JsonProperty, InputField("beats")]
    public float tick { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableDelayIf)), InputField("beats")]
    public float delay { get; set; }

    [JsonProperty(saveIfMethod: nameof(SaveLoopsIf)), IntInfo(0)]
    public int loops { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSubdivisionsIf)), IntInfo(1, MaxSubdivisions)]
    public int subdivisions { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSubdivisionsIf)), Checkbox]
    public bool subdivSound { get; set; } = true;

    [JsonProperty(saveIfMethod: nameof(SaveSkipshotIf)), Checkbox]
    public bool skipshot { get; set; }

    [JsonProperty(saveIfMethod: nameof(SaveHoldIf)), Checkbox]
    public bool hold { get; set; }

    [JsonProperty(enableIfMethod: nameof(SaveHoldIf)), ToggleGroup]
    public HoldCueType holdCue { get; set; }

    /// <summary>How long the hits of a burn shot take together; 0 for the usual time.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableOverrideIf), saveIfMethod: nameof(SaveOverrideIf)), InputField("beats")]
    public float subdivTickOverride { get; set; }

    [JsonProperty, Sound(optionsMethod: nameof(SoundOptions)), Off]
    public SoundDataStruct? sound { get; set; } = new("Shaker");

    public bool UsesInterval() => freezeBurnMode != FreezeBurnMode.None || loops > 0 || skipshot || hold;

    public bool SaveModeIf() => freezeBurnMode != FreezeBurnMode.None;

    public bool EnableDelayIf() => freezeBurnMode == FreezeBurnMode.Freezeshot;

    public bool SaveLoopsIf() => loops > 0;

    public bool EnableSubdivisionsIf() => pulseType is OneshotPulseType.Square or OneshotPulseType.Triangle;

    public bool SaveSkipshotIf() => skipshot;

    public bool SaveHoldIf() => hold;

    public bool EnableOverrideIf() =>
        freezeBurnMode == FreezeBurnMode.Burnshot && pulseType == OneshotPulseType.Triangle && subdivisions >= 2;

    public bool SaveOverrideIf() => subdivTickOverride > 0;

    public List<string> SoundOptions() => SoundChoices.BeatSounds;

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (fields["squareSound"] is { Exists: true } square)
            subdivSound = square.DecodeBool();
        if (freezeBurnMode == FreezeBurnMode.None && delay > 0)
        {
            // In old files frozen oneshots have no mode, their interval includes the delay, and they are placed where the cue begins.
            freezeBurnMode = FreezeBurnMode.Freezeshot;
            interval -= delay;
            beat += interval - tick;
        }
        if (freezeBurnMode == FreezeBurnMode.Burnshot && delay > 0)
        {
            tick -= delay;
            delay = 0;
        }
        if (fields.Version <= 58 && freezeBurnMode == FreezeBurnMode.None && loops <= 0 && skipshot && interval == 2)
            interval = 2 * tick;
        Validate();
    }

    public override void Encode(LevelText text)
    {
        Validate();
        base.Encode(text);
    }

    /// <summary>Brings the numbers in line with the kind of shot.</summary>
    public void Validate()
    {
        loops = Math.Max(loops, 0);
        tick = Math.Max(tick, 0);
        if (freezeBurnMode == FreezeBurnMode.Freezeshot)
        {
            if (!(delay > 0))
                delay = 0.5f;
            interval = Math.Max(interval, 0);
        }
        else
        {
            delay = 0;
            interval = UsesInterval() ? Math.Max(interval, 0) : 2 * tick;
        }
        subdivisions = pulseType switch
        {
            OneshotPulseType.Square => 1,
            OneshotPulseType.Triangle => Math.Clamp(subdivisions, 1, MaxSubdivisions),
            _ => 0,
        };
        if (!EnableOverrideIf())
            subdivTickOverride = 0;
    }

    // What announces the beat ahead of its bar. When the beat turns out not to come, it falls silent and dark.
    private readonly List<AudioSource> prebarAudioSrcs = [];
    private readonly List<scrExecuteOnCertainBeat> prebarLights = [];
    private SoundData? ownSound;

    /// <summary>On which beat of the coming bar the cue begins, from 0.</summary>
    private float startBeat;

    /// <summary>By how many beats the cue starts before the place that the file names.</summary>
    private float cueOffset;

    /// <summary>The beat of the song, from its start, on which the last hit falls.</summary>
    public float absoluteClapPos => BarAndBeatToAbsoluteBeat(barAndBeat, game.currentLevel.crotchetsInEachBar) + HitPosition;

    private bool IsFreezeshot => freezeBurnMode == FreezeBurnMode.Freezeshot;
    private bool IsBurnshot => freezeBurnMode == FreezeBurnMode.Burnshot;

    /// <summary>How many beats after the cue the last hit comes.</summary>
    private float HitPosition => tick + cueOffset + interval * loops + delay;

    /// <summary>For a subdivided oneshot: how many beats lie between its first and its last hit.</summary>
    private float SubdivisionSpan
    {
        get
        {
            if (!IsBurnshot)
                return tick;
            return subdivTickOverride > 0 ? subdivTickOverride : interval / 2;
        }
    }

    public override IEnumerator<Wait> Prepare()
    {
        Validate();
        var level = game.currentLevel;
        var start = BarAndBeatToAbsoluteBeat(barAndBeat, level.crotchetsInEachBar);
        cueOffset = CueOffset(IsFreezeshot || hold && holdCue != HoldCueType.Late);
        start = Math.Max(start - cueOffset, 0);
        if (cueOffset != 0)
            barAndBeat = AbsoluteBeatToBarAndBeat(start, level.crotchetsInEachBar);
        // Without an interval, all loops would fall on the same hit. Those of a tag come when it is run.
        for (var i = 1; i <= loops && interval > 0 && !waitsForTag; i++)
            if (!level.AddDynamically(Loop(AbsoluteBeatToBarAndBeat(start + interval * i, level.crotchetsInEachBar))))
                break;

        ownSound = sound?.ToSoundData();
        return PrepareSounds(ownSound);
    }

    public override void RunPrebar()
    {
        prebarAudioSrcs.Clear();
        prebarLights.Clear();
        // When its tag is run, there is no bar ahead in which the oneshot could be announced.
        if (waitsForTag || game.currentLevel.RowEvent(row) is { muteBeats: true })
            return;
        foreach (var r in game.currentLevel.RowsWithBeatsOf(this))
        {
            if (skipshot)
                CueSkipshot(r);
            if (subdivisions > 0 && r.rowCountingVoiceEnabled)
                CountSubdivisions(r);
        }
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            startBeat = StartBeat(cueOffset + tick + delay);
            foreach (var r in game.currentLevel.RowsWithBeatsOf(this))
            {
                AddShots(r);
                if (skipshot)
                    ShowSkipshot(r);
            }
            if (!game.currentLevel.runningFromTag || interval <= 0)
                return;
            for (var i = 0; i < Math.Min(loops, MaxLoopsInTag); i++)
            {
                startBeat += interval;
                foreach (var r in game.currentLevel.RowsWithBeatsOf(this))
                    AddShots(r);
            }
        });

    protected override void OnConditionsFailed()
    {
        foreach (var source in prebarAudioSrcs)
            if (source.Exists())
                source.mute = true;
        foreach (var light in prebarLights)
            light.Remove();
        foreach (var r in game.currentLevel.RowsWithBeatsOf(this))
            for (var part = 0; part < subdivisions; part++)
                r.ent!.subdivisionSpotlightController.AdvanceSubdiv(bar, beat, part);
    }

    /// <summary>Another shot for the same rows, under the same conditions.</summary>
    private LevelEvent_AddOneshotBeat Loop(BarAndBeat place)
    {
        var loop = new LevelEvent_AddOneshotBeat
        {
            barAndBeat = place,
            row = row,
            pulseType = pulseType,
            freezeBurnMode = freezeBurnMode,
            interval = interval,
            tick = tick,
            delay = delay,
            subdivisions = subdivisions,
            subdivSound = subdivSound,
            hold = hold,
            sortOrderOffset = sortOrderOffset,
            cueOffset = cueOffset,
            executionTime = LevelEventExecutionTime.OnPrebar,
            usesPrepare = false,
            prepared = true,
        };
        loop.CopyBasePropertiesFrom(this, copyBarAndBeat: false, copyRow: false);
        return loop;
    }

    // Ahead of the bar

    private void CueSkipshot(Row r)
    {
        var cue = ZVGameSounds.Get(GameSoundType.Skipshot);
        var late = subdivisions >= 2 ? (1 - 1f / subdivisions) * tick : 0;
        Keep(
            conductor.PlayBeatInCrotchets(
                cue.filename,
                beat - 1 + HitPosition + late,
                cue.volume * r.rowSoundVolMultiplier,
                ZVUtils.GetMixerGroup("SpecialOneshotCues"),
                cue.maxPitch,
                r.PanOf(cue.pan)
            )
        );
    }

    /// <summary>By how many beats the cue is ahead of the event's own beat.</summary>
    private float CueOffset(bool cueBeforeTick)
    {
        if (cueBeforeTick)
            return interval - tick;
        return IsBurnshot ? interval : 0;
    }

    /// <summary>Announces a subdivided oneshot: a voice says the number of its hits, and the row shows as many lights.</summary>
    private void CountSubdivisions(Row r)
    {
        var early = subdivisions == 1 ? 0 : SubdivisionSpan * r.rowCountingVoiceSubdivOffset;
        early -= CueOffset(IsFreezeshot);
        var at = beat - 1 - early;
        if (at is >= -1 and < 0)
            at = 0;
        if (scrExecuteOnCertainBeat.Add(() => r.ent!.subdivisionSpotlightController.DoSubdiv(bar, beat, subdivisions), at) is { } light)
            prebarLights.Add(light);
        // A voice of the level's own may not count this far.
        if (r.countingSounds.ElementAtOrDefault(subdivisions - 1) is not { } count)
            return;
        Keep(
            conductor.PlayBeatInCrotchets(
                count.conductorFilename,
                at,
                count.volumePercentage,
                ZVUtils.GetMixerGroup("ZVGSVoice"),
                count.pitchPercentage,
                r.PanOf(count.panPercentage)
            )
        );
    }

    private void Keep(AudioSource? source)
    {
        if (source is not null)
            prebarAudioSrcs.Add(source);
    }

    // The shots

    private void AddShots(Row r)
    {
        if (pulseType == OneshotPulseType.Triangle)
            AddTriangle(r);
        else
            AddShot(r);
    }

    private void AddShot(Row r)
    {
        var hit = pulseType == OneshotPulseType.Square && subdivSound ? "sndSquareshot" : ownSound?.conductorFilename ?? "";
        game.currentLevel.AddBeatOneshot(
            r.id,
            startBeat,
            tick,
            pulseType,
            hit,
            delay,
            cueOffset,
            0,
            1,
            0,
            IsBurnshot,
            hold ? interval - (tick + delay) : 0,
            HoldCueOffset()
        );
        if (pulseType == OneshotPulseType.Square)
            PutOutLight(r, 0, startBeat);
    }

    private void AddTriangle(Row r)
    {
        var step = SubdivisionSpan / subdivisions;
        // If one hit of a cue is missed, the others count less. Each of two players has hits of their own.
        List<BeatOneshot> own = [];
        List<BeatOneshot> paired = [];
        for (var part = 0; part < subdivisions; part++)
        {
            var start = startBeat + step * part;
            var hit = subdivSound ? $"sndTriangleshot{part + 1}" : ownSound?.conductorFilename ?? "";
            var holdBeats = hold && part == subdivisions - 1 ? interval - (step * part + tick + delay) : 0;
            var (made, copy) = game.currentLevel.AddBeatOneshot(
                r.id,
                start,
                tick,
                pulseType,
                hit,
                delay,
                cueOffset,
                startBeat + tick,
                subdivisions,
                part,
                IsBurnshot,
                holdBeats,
                HoldCueOffset() + step * (subdivisions - 1)
            );
            copy?.JoinBuddies(paired);
            if (made is null)
                continue;
            made.JoinBuddies(own);
            PutOutLight(r, part, start);
        }
    }

    private void PutOutLight(Row r, int part, float start) =>
        scrExecuteOnCertainBeat.Add(
            () => r.ent!.subdivisionSpotlightController.AdvanceSubdiv(bar, beat, part),
            start + delay + tick + cueOffset
        );

    /// <summary>By how many beats a hold is announced before its usual time.</summary>
    private float HoldCueOffset()
    {
        var early =
            holdCue == HoldCueType.Early
            || holdCue == HoldCueType.Auto && conductor.DurationBeatsToTime(startBeat, tick) <= ShortTickSeconds;
        if (!early)
            return 0;
        return IsBurnshot ? interval : interval - tick;
    }

    private void ShowSkipshot(Row r)
    {
        var late = pulseType == OneshotPulseType.Triangle ? tick * (1 - 1f / subdivisions) : 0;
        scrExecuteOnCertainBeat.Add(
            () => r.ent!.oneshotRowController.PlaySkipshotAnimation(conductor.DurationBeatsToTime(beat, interval - late)),
            startBeat + HitPosition + late
        );
    }
}
