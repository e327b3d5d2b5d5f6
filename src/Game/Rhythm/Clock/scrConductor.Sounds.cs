namespace Zomvara;

// Plays sounds: on a beat, at a time, or at once.
public sealed partial class scrConductor
{
    public const float GlobalExternalSoundVolume = 0.4f;
    public const float EARLY_MISTAKE_PITCH = 1;
    public const float EARLY_MISTAKE_VOLUME = 1;
    public const float LATE_MISTAKE_PITCH = 0.8f;
    public const float LATE_MISTAKE_VOLUME = 1.25f;

    /// <summary>Within this time, a player hears only one sound for small mistakes and one for big ones.</summary>
    private const float MistakeSoundSeconds = 0.05f;

    public static float GlobalPanningStrength = 1;

    public static float GlobalPanningInvert = 1;

    public static float BeatsoundPitchVarianceMultiplier = 1;
    public static bool BeatsoundPitchMode;
    public static float smallMistakeTimerP1;
    public static float bigMistakeTimerP1;
    public static float smallMistakeTimerP2;
    public static float bigMistakeTimerP2;

    public readonly ScheduledSounds scheduledSounds = new();

    /// <summary>The time on the sound clock for which the running action starts sounds. Null if they start at once.</summary>
    public double? soundsDue;

    /// <summary>When the running action was due; it runs up to a frame later. Null for code that no beat has started.</summary>
    internal double? actionDue;

    /// <summary>By how many seconds the hit that led to the running code was late. Below 0 it was early, and without a hit this is 0.</summary>
    internal double hitLate;

    /// <summary>The sounds of exploding hearts, and when they start. Hearts that explode together share one sound.</summary>
    public Dictionary<AudioSource, double> explosionAudioSources = [];

    /// <summary>The sounds that the level brings with it.</summary>
    public Dictionary<string, SongOffset> externalSoundData = [];

    public static ZVSongOffsets songOffsets => ZVSongOffsets.instance;
    public static float GlobalSongVolume => songOffsets.GlobalSongVolumeDebug * GC.VolSongs;
    public static float GlobalBeatsoundVolume => songOffsets.GlobalBeatsoundVolumeDebug * GC.VolBeatsounds;
    public static float GlobalOtherSoundVolume => songOffsets.GlobalNonBeatSoundVolumeDebug * GC.VolMenuSounds;

    public static bool SoundIsExternal(string sound) => sound.Contains(GC.ExternalSoundSuffix, StringComparison.Ordinal);

    /// <summary>Schedules a sound, in seconds from the start of the coming bar, or starts a song. For a song the time must be 0.</summary>
    public AudioSource? Play(
        string? sound,
        double timeFSAB,
        bool isSong,
        float gain,
        AudioGroup? group,
        float pitch = 1,
        float pan = 0,
        float startTruncation = 0
    )
    {
        if (string.IsNullOrEmpty(sound) || pitch == 0 && !isSong)
            return null;
        if (pitch == 0)
            pitch = MinSongPitch;
        var entry = Find(sound);
        var header = entry.Offset / pitch;
        gain *= entry.Volume;
        if (isSong)
        {
            if (timeFSAB != 0)
                Log.Error("Time should be 0f when playing song! Use prebarbeats and prebartime if needed.");
            return StartSong(sound, gain, group, pitch, pan, startTruncation, entry, header);
        }
        if (!debugSettings.BeatSounds)
            return null;
        lastScheduledTime = coming.start + timeFSAB - header;
        startTruncation += LeaveOutStart(ref lastScheduledTime, header, pitch);
        return AudioManager.Play(
            entry.File,
            lastScheduledTime,
            gain,
            group,
            pitch,
            PlayedPan(pan),
            startTruncation,
            ignoreListenerPause: false
        );
    }

    /// <summary>
    /// Schedules a sound, in seconds from the start of the coming bar. During a jump of the song clock, only sounds that players need are
    /// scheduled.
    /// </summary>
    public AudioSource? PlayBeat(
        string? sound,
        float time,
        float gain_multiplier = 1,
        AudioGroup? group = null,
        float min_pitch = 1,
        float max_pitch = 1,
        float pan = 0,
        float start_truncation = 0,
        bool useGlobalBeatSound = true,
        bool isGameplayBeat = false
    )
    {
        if (isScrubbing && !isGameplayBeat || string.IsNullOrEmpty(sound))
            return null;
        var gain = useGlobalBeatSound ? gain_multiplier * GlobalBeatsoundVolume : gain_multiplier;
        if (Play(sound, time, isSong: false, gain, group, max_pitch, pan, start_truncation) is not { } source)
            return null;
        scheduledSounds.Add(source, lastScheduledTime);
        return source;
    }

    public AudioSource? PlayBeat(
        GameSoundType gst,
        float time,
        AudioGroup? group = null,
        float min_pitch_multiplier = 1,
        float max_pitch_multiplier = 1,
        float pan = 0,
        float additional_gain_multiplier = 1,
        float startTruncation = 0,
        bool isGameplayBeat = false
    )
    {
        var data = ZVGameSounds.Get(gst);
        return PlayBeat(
            data.filename,
            time,
            data.volume * additional_gain_multiplier,
            group,
            data.minPitch * min_pitch_multiplier,
            data.maxPitch * max_pitch_multiplier,
            pan == 0 ? data.pan : pan,
            startTruncation,
            useGlobalBeatSound: true,
            isGameplayBeat
        );
    }

    public AudioSource? PlayBeatInCrotchets(
        string sound,
        float crotchets,
        float gain_multiplier = 1,
        AudioGroup? group = null,
        float pitch = 1,
        float pan = 0
    ) => PlayBeat(sound, BeatToTime(crotchets), gain_multiplier, group, pitch, pitch, pan);

    public AudioSource? PlayBeatFromSongStart(
        string? sound,
        double time,
        float gain_multiplier = 1,
        AudioGroup? group = null,
        float pitch = 1,
        float pan = 0
    ) =>
        string.IsNullOrEmpty(sound)
            ? null
            : Play(sound, time - coming.start + startOfSong, isSong: false, GlobalBeatsoundVolume * gain_multiplier, group, pitch, pan);

    /// <summary>Schedules a sound at a time of the sound clock.</summary>
    public AudioSource? PlayAbs(
        string? sound,
        double time,
        float gain = 1,
        bool isBeatSound = false,
        AudioGroup? group = null,
        float pitch = 1,
        float pan = 0,
        bool ignoreListenerPause = false
    )
    {
        if (string.IsNullOrEmpty(sound) || pitch == 0 || isBeatSound && !debugSettings.BeatSounds)
            return null;
        var entry = Find(sound);
        if (!entry.IsExternal)
            gain *= entry.Volume * (isBeatSound ? GlobalBeatsoundVolume : GlobalOtherSoundVolume);
        return AudioManager.Play(entry.File, time - entry.Offset / pitch, gain, group, pitch, PlayedPan(pan), 0, ignoreListenerPause);
    }

    public static AudioSource? PlayImmediately(
        string? sound,
        float gain_multiplier = 1,
        AudioGroup? group = null,
        float pitch = 1,
        float pan = 0,
        bool isBeatSound = false,
        bool ignoreListenerPause = false,
        bool dontActuallyPlayIt = false
    )
    {
        if (string.IsNullOrEmpty(sound) || isBeatSound && !debugSettings.BeatSounds)
            return null;
        // During a jump of the song clock, sounds wait, and would all be heard together at its end.
        if (Audio.Paused && !ignoreListenerPause && instance is { isScrubbing: true })
            return null;
        if (SoundIsExternal(sound))
            return AudioManager.Instance?.audioLib.GetValueOrDefault(sound) is { } clip
                ? AudioManager.PlayExternal(
                    clip,
                    0,
                    gain_multiplier * GlobalExternalSoundVolume,
                    ignoreListenerPause,
                    group,
                    pitch,
                    PlayedPan(pan)
                )
                : null;
        var entry = songOffsets.Get(sound);
        var gain = gain_multiplier * entry.volume * (isBeatSound ? GlobalBeatsoundVolume : GlobalOtherSoundVolume);
        return AudioManager.PlayImmediately(
            FileOf(sound, entry),
            gain,
            group,
            pitch,
            PlayedPan(pan),
            ignoreListenerPause,
            dontActuallyPlayIt
        );
    }

    /// <summary>As loud as <see cref="PlayImmediately"/>, but the beat of the sound falls on <see cref="soundsDue"/>.</summary>
    public AudioSource? PlayWhenDue(string? sound, float gain, AudioGroup? group, float pitch, float pan)
    {
        if (soundsDue is not { } due)
            return PlayImmediately(sound, gain, group, pitch, pan);
        if (isScrubbing || string.IsNullOrEmpty(sound) || pitch == 0)
            return null;
        var entry = Find(sound);
        gain *= SoundIsExternal(sound) ? GlobalExternalSoundVolume : songOffsets.Get(sound).volume * GlobalOtherSoundVolume;
        var start = due - entry.Offset / pitch;
        var leftOut = LeaveOutStart(ref start, entry.Offset / pitch, pitch);
        var source = AudioManager.Play(entry.File, start, gain, group, pitch, PlayedPan(pan), leftOut, ignoreListenerPause: false);
        // The coming bar can still be called off.
        if (source is not null && runsAheadOfBar)
            scheduledSounds.Add(source, start);
        return source;
    }

    public static AudioSource? PlayImmediatelyIgnoringTimeScale(
        string sound,
        float gainMultiplier = 1,
        AudioGroup? group = null,
        float pitch = 1,
        float pan = 0
    ) => PlayImmediately(sound, gainMultiplier, group, pitch, pan, isBeatSound: false, ignoreListenerPause: true);

    /// <summary>Lets an author hear a sound in the editor. The player's volume settings don't change it.</summary>
    public static AudioSource? PlayImmediatelyLevelEditor(string sound, AudioGroup? group, float gain = 1, float pitch = 1)
    {
        var entry = songOffsets.Get(sound);
        return AudioManager.PlayImmediately(
            FileOf(sound, entry),
            gain * entry.volume,
            group,
            pitch,
            0,
            ignoreListenerPause: true,
            dontActuallyPlayIt: false
        );
    }

    /// <summary>Plays one of the game's sounds now. With a player's number it comes from this player's side; -1 stands for none.</summary>
    public static AudioSource? PlayFeedback(
        GameSoundType soundType,
        float multiplier = 1,
        AudioGroup? group = null,
        float pitch = 1,
        int playerPanOverride = -1,
        bool isBeatSound = false,
        bool ignoreListenerPause = false
    )
    {
        if (soundType is GameSoundType.BigMistake or GameSoundType.SmallMistake)
        {
            ref var timer = ref MistakeTimer(soundType, playerPanOverride);
            if (timer > 0)
                return null;
            timer = MistakeSoundSeconds;
        }
        var data = ZVGameSounds.Get(soundType);
        var pan = playerPanOverride == -1 ? 0 : ZVUtils.OverridePanFor2P((ZVPlayer)playerPanOverride, 0);
        return PlayImmediately(
            data.filename,
            data.volume * multiplier,
            group,
            data.maxPitch * pitch,
            pan == 0 ? data.pan : pan,
            isBeatSound,
            ignoreListenerPause
        );
    }

    public static void LoadSavedAudioSettings()
    {
        GlobalPanningStrength = Persistence.GetPanningStrength() * 0.01f;
        GlobalPanningInvert = Persistence.GetPanningInvert() ? -1 : 1;
        BeatsoundPitchVarianceMultiplier = 1 - Persistence.GetBeatsoundPitchVariance() * 0.01f;
        BeatsoundPitchMode = Persistence.GetBeatsoundPitchMode();
        ZVInput.SetPlayerSoundPanning();
    }

    /// <summary>
    /// What is known about a sound: its file, where the beat lies in it, how loud it is, and how many beats it counts in.
    /// </summary>
    private readonly record struct SoundEntry(string File, float Offset, float Volume, int PrebarBeats, bool IsExternal);

    private SoundEntry Find(string sound)
    {
        if (externalSoundData.TryGetValue(sound, out var own))
            return new SoundEntry(
                own.isInternal ? FileOf(sound, songOffsets.Get(sound)) : sound,
                own.offset,
                own.volume,
                0,
                !own.isInternal
            );
        var entry = songOffsets.Get(sound);
        return new SoundEntry(FileOf(sound, entry), entry.offset, entry.volume, entry.prebarBeats, SoundIsExternal(sound));
    }

    /// <summary>
    /// A sound that swells for longer than it is scheduled ahead would have to start before now. It starts now, without the first part of its
    /// swell, so that its beat is in time. Returns the length of this part, in seconds of the file.
    /// </summary>
    /// <param name="swell">How many seconds the sound plays before its beat.</param>
    private float LeaveOutStart(ref double start, double swell, float pitch)
    {
        var late = audioPos - start;
        if (late <= 0 || swell <= 0)
            return 0;
        start = audioPos;
        return (float)Math.Min(late, swell) * pitch;
    }

    private static string FileOf(string sound, SongOffset entry)
    {
        if (SoundIsExternal(sound))
            return sound;
        return ZVUtils.HasAudioFileExtension(sound) ? Path.ChangeExtension(sound, null) : entry.fullPath;
    }

    private static float PlayedPan(float pan) => GlobalPanningStrength * pan * GlobalPanningInvert;

    private static ref float MistakeTimer(GameSoundType type, int player)
    {
        if (player == (int)ZVPlayer.P2)
            return ref type == GameSoundType.BigMistake ? ref bigMistakeTimerP2 : ref smallMistakeTimerP2;
        return ref type == GameSoundType.BigMistake ? ref bigMistakeTimerP1 : ref smallMistakeTimerP1;
    }

    private static void CountMistakeTimers()
    {
        bigMistakeTimerP1 = MathF.Max(0, bigMistakeTimerP1 - Time.unscaledDeltaTime);
        smallMistakeTimerP1 = MathF.Max(0, smallMistakeTimerP1 - Time.unscaledDeltaTime);
        bigMistakeTimerP2 = MathF.Max(0, bigMistakeTimerP2 - Time.unscaledDeltaTime);
        smallMistakeTimerP2 = MathF.Max(0, smallMistakeTimerP2 - Time.unscaledDeltaTime);
    }
}
