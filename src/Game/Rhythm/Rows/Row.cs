namespace Zomvara;

/// <summary>
/// The data of a row: who plays it, how its beats sound, and which of its boxes are skipped. <see cref="ent"/> is the row as it is seen.
/// </summary>
public sealed class Row : ZVClass
{
    public const int BeatboxCount = 6;
    private const int PulseCount = 7;
    private const int OneshotCount = 10;
    private const float SpanMargin = 0.01f;

    /// <summary>For each player, the frame of the last press that counted for the average offset.</summary>
    public static readonly int[] lastHitFrame = new int[2];

    public int room;
    public RowType rowType;

    public int id;

    /// <summary>The row as it is seen. Null until the row is made.</summary>
    public RowEntity? ent;

    /// <summary>How many crotchets lie between two pulses.</summary>
    public float tick;

    /// <summary>For each box, whether its beat is played. Boxes that are skipped show an X.</summary>
    public bool[] show = [true, true, true, true, true, true];
    public int rowLengthForNarration = PulseCount;

    /// <summary>The reflection of the patient in the floor. Null until the row is reflected for the first time.</summary>
    public SpriteReflection? reflection;

    // Who plays the row, alone and with two players, and who will do so after a change that has been announced.

    public ZVPlayer singleplayer;
    public ZVPlayer multiplayer;
    public ZVPlayer singleplayerToChangeInto;
    public ZVPlayer multiplayerToChangeInto;

    /// <summary>The character that presses when the computer plays the row.</summary>
    public Character cpuCharacter = Character.Zuda;
    public Character cpuCharacterToChangeInto = Character.None;

    /// <summary>The row blinks, because another player will take over soon.</summary>
    public bool isFlashing;

    // Rows that belong together.

    /// <summary>This row has the same beats as its host, for the second player.</summary>
    public bool isShadow;

    /// <summary>A host has the number of its shadow row here, and a shadow row that of its host; -1 for none.</summary>
    public int shadowOrHostID = -1;

    /// <summary>Hits on this row count for the row with this number; -1 if they count for this one.</summary>
    public int transferTarget = -1;

    // Mistakes.

    /// <summary>How much a mistake on this row counts.</summary>
    public float mistakeWeight = 1;

    /// <summary>The frame of the last mistake. Several mistakes in one frame count once.</summary>
    public int lastMissedFrame;

    /// <summary>In a level for two players, the heart of this row broke, and the row is gone.</summary>
    public bool dead;

    /// <summary>Beats that nobody pressed cost nothing before this time: a patient who comes back is still sliding in.</summary>
    public double missesCountFrom;

    // Syncopation: one beat comes earlier than usual.

    /// <summary>The number of the beat that is syncopated, counted from 0; -1 for none.</summary>
    public int syncoBeat = -1;
    public float syncoSwing;
    public float syncoVolume = 1;
    public float syncoPitch = 1;
    public SyncoStyle syncoStyle;
    public bool syncoShouldPlayModifierOffSound;

    // Sounds.

    /// <summary>The sounds of the beats of a row. The last one belongs to the hit.</summary>
    public SoundData[] pulseSounds = new SoundData[PulseCount];

    /// <summary>The sound of a hit on this row. If it is empty, the player's own sound is used.</summary>
    public string rowSoundHitOverride = "";
    public float rowSoundHitOverrideMultiplier = 1;
    public float rowExplosionPitch = 1;
    public bool rowCountingVoiceEnabled;
    public SoundData?[] countingSounds = new SoundData?[PulseCount];
    public float rowCountingVoiceSubdivOffset = 0.5f;

    /// <summary>The patient's comes first.</summary>
    private readonly List<SpriteReflection> reflections = [];

    public Row(int index)
    {
        id = index;
        SetPulseSounds(new SoundData("sndKick"));
    }

    public static void ResetStatics() => Array.Clear(lastHitFrame);

    public string rowSound
    {
        get => pulseSounds[0].conductorFilename;
        set => SetPulseSounds(new SoundData(value));
    }

    public float rowSoundVolMultiplier
    {
        get => pulseSounds[0].volumePercentage;
        set => Each(s => s.volumePercentage = value);
    }
    public float rowSoundMinPitch
    {
        get => pulseSounds[0].minPitchPercentage;
        set => Each(s => s.minPitchPercentage = value);
    }
    public float rowSoundMaxPitch
    {
        get => pulseSounds[0].maxPitchPercentage;
        set => Each(s => s.maxPitchPercentage = value);
    }
    public float rowSoundPan
    {
        get => pulseSounds[0].panPercentage;
        set => Each(s => s.panPercentage = value);
    }
    public float rowSoundPanAdjustedFor2P => ZVUtils.OverridePanFor2P(this, rowSoundPan);

    /// <summary>The side from which a sound of this row comes. A side that the row itself has goes before the sound's.</summary>
    public float PanOf(float soundPan) =>
        soundPan != 0 && rowSoundPan == 0 ? ZVUtils.OverridePanFor2P(this, soundPan) : rowSoundPanAdjustedFor2P;

    public bool cpuControlled => GetCurrentPlayer() == ZVPlayer.CPU;
    public scrBeatbox[]? beatboxes => rowType == RowType.Classic ? ent?.classicRowController.beatboxes : null;
    public scrPlayerbox? playerBox => ent?.playerBox;

    /// <summary>A press could hit a beat of this row now, or just miss one.</summary>
    public bool hasBeatsWithinMargin
    {
        get
        {
            if (playerBox is null)
                return false;
            foreach (var beat in game.beats)
                if (beat.row == this && beat.WindowFor(beat.player).Reaches(conductor.audioPos - beat.inputTime))
                    return true;
            return false;
        }
    }

    public void SetPulseSounds(SoundData sound) => Array.Fill(pulseSounds, sound);

    /// <summary>Sets the voice that counts the beats: to ten for oneshots, to seven for classic beats.</summary>
    public void SetCountingSounds(CountingVoiceSource voiceSource, float volume)
    {
        countingSounds = new SoundData?[rowType == RowType.Oneshot ? OneshotCount : PulseCount];
        for (var i = 0; i < countingSounds.Length; i++)
            countingSounds[i] = new SoundData(GC.GetCountingSoundFilename(voiceSource, useInternalFilename: true) + (i + 1))
            {
                volume = (int)(volume * 100),
            };
    }

    public ZVPlayer GetCurrentPlayer() => GC.twoPlayerMode ? multiplayer : singleplayer;

    public ZVPlayer GetPlayerWeAreGoingToChangeInto() => GC.twoPlayerMode ? multiplayerToChangeInto : singleplayerToChangeInto;

    /// <summary>The players that were announced take over the row at once.</summary>
    public void RefreshRowPlayersScrub()
    {
        isFlashing = false;
        singleplayer = singleplayerToChangeInto;
        multiplayer = multiplayerToChangeInto;
        if (cpuCharacterToChangeInto != Character.None)
            cpuCharacter = cpuCharacterToChangeInto;
        ent?.TintIfCPU(isEntrance: false);
        ent?.UpdatePlayerSprites();
    }

    /// <summary>Reads a pattern such as "--x--x": "-" is a beat that is played, "x" one that is skipped.</summary>
    public static bool[] ShowBeatsFromString(string s)
    {
        var flags = new bool[BeatboxCount];
        for (var i = 0; i < BeatboxCount; i++)
            flags[i] = i >= s.Length || s[i] != 'x';
        return flags;
    }

    public static string StringFromShowBeats(bool[] flags) => string.Concat(flags.Select(static f => f ? '-' : 'x'));

    public string showBeats
    {
        set => show = ShowBeatsFromString(value);
    }

    public void SetBeatSkips(bool[] flags) => show = flags;

    public void SetBeatSkipsAesthetic(bool[] flags)
    {
        foreach (var box in ent?.classicRowController.beatboxes ?? [])
            box.SetBeatSkip(flags[box.index]);
    }

    public void RefreshBeatSkipAesthetic() => SetBeatSkipsAesthetic(show);

    /// <summary>Sets which boxes are skipped. It counts at once, but is shown only from this beat on.</summary>
    public void SetBeatSkipsLegacy(string pattern, float beat)
    {
        showBeats = pattern;
        var flags = (bool[])show.Clone();
        scrExecuteOnCertainBeat.Add(() => SetBeatSkipsAesthetic(flags), beat);
    }

    public void SetSyncopation(int beat, float swing)
    {
        syncoBeat = beat;
        syncoSwing = swing;
    }

    public void SetSyncopationCueStyle(SyncoStyle style) => syncoStyle = style;

    public void SetSyncopationAesthetic(int beat)
    {
        foreach (var box in ent?.classicRowController.beatboxes ?? [])
            box.SetSynco(beat == box.index);
    }

    public void RefreshSyncopationAesthetic() => SetSyncopationAesthetic(syncoBeat);

    /// <summary>While this beat is held, it also hits another beat of the row.</summary>
    public bool HasBeatsAutohitByHeldbeat(Beat held)
    {
        foreach (var beat in game.beats)
            if (beat.row == this && beat.inputTime >= held.inputTime - SpanMargin && beat.inputTime <= held.releaseTime + SpanMargin)
                return true;
        return false;
    }

    /// <summary>Shows or hides the reflection of the patient and the bed.</summary>
    public void ToggleReflections(bool enable)
    {
        if (!reflection.Exists())
        {
            if (!enable || ent is null)
                return;
            reflections.Clear();
            reflections.AddRange(ent.MakeReflections());
            reflection = reflections[0];
        }
        foreach (var part in reflections)
            part.gameObject.SetActive(enable);
    }

    /// <summary>The row was put somewhere else. Its reflections take that for the floor, and not for a jump.</summary>
    public void UpdateReflectionOrigin()
    {
        foreach (var part in reflections)
            part.updateOriginY = true;
    }

    private void Each(Action<SoundData> change)
    {
        foreach (var sound in pulseSounds)
            change(sound);
    }
}
