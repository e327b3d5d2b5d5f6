using Zomvara;

namespace ZVLevelEditor;

/// <summary>The pattern of skipped boxes in a held beat.</summary>
public enum SetXs
{
    NoChange,
    ThreeBeat,
    FourBeat,
}

/// <summary>A classic beat: seven pulses, and the player presses on the last one.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, defaultRow: 0, rowKind: RowKind.Classic)]
public sealed class LevelEvent_AddClassicBeat : LevelEvent_Base
{
    private const int FullLength = 7;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float tick { get; set; } = 1;

    /// <summary>Beats from a swung pulse to the next one.</summary>
    [JsonProperty(enableIfMethod: nameof(EnableSwingIf)), Slider("beats", expandInputBy: 16, multiline: true)]
    public float swing { get; set; }

    /// <summary>For how many beats the player holds the seventh beat; 0 for a tap.</summary>
    [JsonProperty, InputField("beats")]
    public float hold { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableSetXsIf))]
    public SetXs setXs { get; set; }

    [JsonProperty(saveIfMethod: nameof(SaveLegacyIf)), DontShow]
    public bool legacy { get; set; }

    [JsonProperty(enableIfMethod: nameof(EnableLengthIf)), IntInfo(1, FullLength), Off]
    public int? length { get; set; } = FullLength;

    [JsonProperty(customLocalizationKey: "editor.MakeRow.pulseSound"), Sound(optionsMethod: nameof(SoundOptions)), Off]
    public SoundDataStruct? sound { get; set; } = new("Shaker");

    [JsonProperty(enableIfMethod: nameof(EnableSwitchIf)), Button(nameof(SwitchToSetRowXs), "editor.AddClassicBeat.switchToSetRowXs")]
    public string? switchToSetRowXs => null;

    [JsonProperty, Button(nameof(BreakIntoFreeTime), "editor.AddClassicBeat.breakIntoFreeTime")]
    public string? breakIntoFreeTime => null;

    public bool EnableSwingIf() => hold == 0;

    public bool EnableSetXsIf() => hold != 0 && (length ?? FullLength) == FullLength;

    public bool EnableSwitchIf() => !EnableSetXsIf();

    public bool SaveLegacyIf() => legacy;

    public bool EnableLengthIf() => isAdvanced || length.HasValue;

    public List<string> SoundOptions() => SoundChoices.BeatSounds;

    // Buttons of the editor
    public void SwitchToSetRowXs() => editor.conversions.SwitchToSetRowXs();

    public void BreakIntoFreeTime() => editor.conversions.BreakIntoFreeTime(this);

    /// <summary>Which boxes a held beat skips.</summary>
    public static string PatternOf(SetXs skips) => skips == SetXs.ThreeBeat ? "-xx-xx" : "-x-x-x";

    protected override void Decode(EventFields fields)
    {
        if (!fields.Has(nameof(legacy)))
            legacy = fields.Version <= 28 && fields[nameof(swing)] is { Exists: true } s && s.DecodeFloat() != 0;
        base.Decode(fields);
        Validate();
    }

    /// <summary>The editor calls this too when the event is dragged to another length.</summary>
    public void Validate()
    {
        tick = Math.Max(tick, 0);
        swing = Math.Clamp(swing, 0, 2 * tick);
    }

    /// <summary>How many pulses the pattern has, with the one on which the player presses.</summary>
    public int GetLength => Math.Clamp(length ?? FullLength, 1, FullLength);

    /// <summary>How many beats after the first pulse another one comes. In older levels, the swing counts from the start of the bar.</summary>
    public float PulseOffset(int pulse)
    {
        var place = legacy && tick > 0 ? MathF.Round((beat - 1) / tick + pulse) : pulse;
        return swing != 0 && place % 2 == 1 ? tick * (pulse + 1) - swing : tick * pulse;
    }

    private SoundData? ownSound;

    /// <summary>The pattern of skipped boxes that belongs to this held beat. The file doesn't contain it.</summary>
    private LevelEvent_SetRowXs? linkedSetRowXs;

    private SwingBeatType SwingType
    {
        get
        {
            if (swing == 0)
                return SwingBeatType.Normal;
            return legacy ? SwingBeatType.SwingCustom : SwingBeatType.SwingCustomNew;
        }
    }

    public override IEnumerator<Wait> Prepare()
    {
        Validate();
        if (hold != 0 && setXs != SetXs.NoChange)
        {
            linkedSetRowXs = new LevelEvent_SetRowXs
            {
                bar = bar,
                beat = beat,
                row = row,
                pattern = PatternOf(setXs),
                prepared = true,
            };
            LoadHoldSounds();
        }
        ownSound = sound?.ToSoundData();
        return PrepareSounds(ownSound);
    }

    /// <summary>The first hold of a level must not wait for its sounds.</summary>
    private static void LoadHoldSounds()
    {
        if (game.currentLevel.loadedHeldBeatSounds)
            return;
        game.currentLevel.loadedHeldBeatSounds = true;
        List<GameSoundType> types =
        [
            GameSoundType.PulseSoundHoldStart,
            GameSoundType.PulseSoundHoldStartAlt,
            GameSoundType.ClapSoundHoldLongStart,
        ];
        if (GC.twoPlayerMode)
            types.AddRange([
                GameSoundType.PulseSoundHoldStartP2,
                GameSoundType.PulseSoundHoldStartAltP2,
                GameSoundType.ClapSoundHoldLongStartP2,
            ]);
        foreach (var type in types)
            if (ZVGameSounds.Get(type).filename is var name && !scrConductor.SoundIsExternal(name))
                AudioManager.Instance?.FindOrLoadAudioClip(name);
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // The pattern comes and goes with its beat, whose tag or conditions may keep it back.
            linkedSetRowXs?.RunPrebar();
            linkedSetRowXs?.Run();
            var pulses = GetLength;
            foreach (var r in game.currentLevel.RowsWithBeatsOf(this))
            {
                var start = StartBeat(BeatsToPress(r));
                // Rows that copy this one keep their own sound.
                var pulse = r.id == row ? ownSound : null;
                if (hold != 0)
                    game.AddBeatHold(r.id, start, tick, hold, pulses, pulse);
                else
                    game.AddBeat(r.id, start, tick, SwingType, swing, 0, pulses, pulse);
            }
        });

    private float BeatsToPress(Row r)
    {
        var last = GetLength - 1;
        return hold != 0
            ? tick * last
            : BeatClassic.PulseBeat(last, beat - 1, tick, SwingType, swing, r.syncoBeat, r.syncoSwing) - (beat - 1);
    }
}
