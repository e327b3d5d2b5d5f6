namespace Zomvara;

/// <summary>Plays all sounds: it makes a source for each one, keeps the loaded clips, and removes sources that have ended.</summary>
public sealed class AudioManager : Singleton<AudioManager>
{
    private const float SecondsAfterEnd = 3.5f;
    private const float MaxMusicVolume = 0.4f;
    private const string Prefix = "snd";

    /// <summary>The loaded clips by file name. The names of clips from outside the game end with "*external".</summary>
    public Dictionary<string, AudioClip> audioLib = [];

    /// <summary>The streams that feed the clips which are playing. They must not be collected as garbage.</summary>
    public List<ZVMP3Stream> rdMP3Streams = [];
    public List<AudioSource> liveSources = [];
    public List<AudioSource> musicTracks = [];
    public List<bool> tracksActive = [];
    public int audioClipsLoaded;

    private AudioGroup? fallbackMixerGroup;

    public AudioMixer Mixer => Audio.Mixer;

    /// <summary>Schedules a sound at a time of the sound clock. It can start some seconds after its beginning.</summary>
    public static AudioSource? Play(
        string snd,
        double time,
        float volume,
        AudioGroup? group,
        float pitch,
        float pan,
        float startTruncation,
        bool ignoreListenerPause
    )
    {
        if (Manager("Play", snd)?.MakeSource(snd, null, volume, group, pitch, pan, ignoreListenerPause) is not { } source)
            return null;
        if (startTruncation != 0)
            source.time = startTruncation;
        source.PlayScheduled(time);
        return source;
    }

    public static AudioSource? PlayImmediately(
        string snd,
        float volume,
        AudioGroup? group,
        float pitch,
        float pan,
        bool ignoreListenerPause,
        bool dontActuallyPlayIt
    )
    {
        if (Manager("PlayImmediately", snd)?.MakeSource(snd, null, volume, group, pitch, pan, ignoreListenerPause) is not { } source)
            return null;
        if (!dontActuallyPlayIt)
            source.Play();
        return source;
    }

    public static AudioSource? PlayExternal(
        AudioClip customClip,
        double time,
        float volume,
        bool ignoreListenerPause,
        AudioGroup? group,
        float pitch,
        float pan
    )
    {
        if (
            Manager("PlayExternal", customClip.Name)?.MakeSource("", customClip, volume, group, pitch, pan, ignoreListenerPause)
            is not { } source
        )
            return null;
        source.PlayScheduled(time);
        return source;
    }

    public AudioGroup? GetMixerGroup(string name)
    {
        if (Mixer.Find(name) is { } group)
            return group;
        Log.Warning($"AudioMixerGroup not found: {name}!");
        return null;
    }

    /// <summary>Finds a clip of the game by its name, with or without folder and "snd", and keeps it for the next time.</summary>
    public AudioClip? FindOrLoadAudioClip(string clipName)
    {
        var name = Path.GetFileName(clipName);
        if (FestiveName(name) is { } festive)
        {
            name = festive;
            clipName = "Sfx/Other/" + festive;
        }
        if (audioLib.TryGetValue(name, out var clip) || audioLib.TryGetValue(Prefix + name, out clip))
            return clip;
        clip = name == "" ? null : SoundLibrary.Load(clipName) ?? SoundLibrary.Load(clipName.Replace(name, Prefix + name));
        if (clip is null)
        {
            Log.Warning($"FindOrLoadAudioClip(): Could not find: {clipName} in Audio Lib");
            return null;
        }
        audioClipsLoaded++;
        // The sound will probably be played soon, so decoding starts now.
        if (!Audio.NotesOnly)
            _ = clip.Load();
        return audioLib[name] = clip;
    }

    /// <summary>Loads a sound file of the player and calls back with the result. A file that was loaded before is not read again.</summary>
    public IEnumerator<Wait> FindOrLoadAudioClipExternal(string path, Action<ZVAudioLoadResult> done)
    {
        var key = ExternalKey(path);
        if (audioLib.TryGetValue(key, out var clip))
        {
            done(new(ZVAudioLoadType.SuccessExternalClipLoaded, clip));
            yield break;
        }
        var failure = ZVUtils.GetAudioType(Path.GetExtension(path)) switch
        {
            AudioType.OggVorbis => ZVAudioLoadType.ErrorLoadingOggVorbis,
            AudioType.WAV => ZVAudioLoadType.ErrorLoadingWAV,
            AudioType.AIFF => ZVAudioLoadType.ErrorLoadingAIFF,
            AudioType.MPEG => ZVAudioLoadType.ErrorLoadingMP3,
            _ => ZVAudioLoadType.ErrorFormatNotSupported,
        };
        if (!File.Exists(path) && failure != ZVAudioLoadType.ErrorFormatNotSupported)
            failure = ZVAudioLoadType.ErrorFileNotFound;
        if (failure is ZVAudioLoadType.ErrorFileNotFound or ZVAudioLoadType.ErrorFormatNotSupported)
        {
            done(new(failure, null));
            yield break;
        }

        if (failure == ZVAudioLoadType.ErrorLoadingMP3 && StreamsMP3 && ZVMP3Stream.TryOpen(path) is { } stream)
        {
            rdMP3Streams.Add(stream);
            clip = stream.CreateMP3Stream();
            clip.Name = key;
        }
        else
        {
            var opening = AudioClip.Open(path, key);
            yield return Wait.For(opening);
            clip = opening.Result;
            if (!Audio.NotesOnly)
                yield return Wait.For(clip.Load());
        }
        if (clip.Samples == 0)
        {
            done(new(failure, null));
            yield break;
        }
        // The same file may have been loaded by another call in the meantime.
        if (!audioLib.TryAdd(key, clip))
            clip = audioLib[key];
        done(new(ZVAudioLoadType.SuccessExternalClipLoaded, clip));
    }

    /// <summary>Who needs this file next reads it again, because it may be another one now.</summary>
    public void ForgetExternal(string path) => audioLib.Remove(ExternalKey(path));

    /// <summary>Forgets all sound files of the player, because the next level can have others under the same names.</summary>
    public void ForgetAllExternal()
    {
        foreach (var key in audioLib.Keys.Where(scrConductor.SoundIsExternal).ToList())
            audioLib.Remove(key);
    }

    /// <summary>Forgets clips of the game whose files were not there.</summary>
    public void Forget(string?[] clipNames)
    {
        foreach (var key in audioLib.Where(e => clipNames.Contains(e.Value.Name)).Select(static e => e.Key).ToList())
            audioLib.Remove(key);
    }

    public void StopAllSounds()
    {
        foreach (var source in liveSources.Where(s => s.Exists()))
            source.gameObject.Destroy();
        liveSources.Clear();
    }

    public void MuteAllSounds() => MuteAll(mute: true);

    public void UnmuteAllSounds() => MuteAll(mute: false);

    public void DestroyAllAudioSources()
    {
        for (var i = transform.childCount - 1; i >= 0; i--)
            transform.GetChild(i).gameObject.Destroy();
    }

    /// <summary>Removes all loaded clips.</summary>
    public void FlushData()
    {
        audioLib.Clear();
        rdMP3Streams.Clear();
        foreach (var source in liveSources.Concat(musicTracks).Where(s => s.Exists()))
            source.clip = null;
        DestroyAllAudioSources();
    }

    public void PrintAllAudioLibData() =>
        Log.Info(string.Concat(audioLib.Select(e => $"{e.Key} -> {e.Value is not null}{Environment.NewLine}")));

    public void AddMusicTrack(AudioSource source, bool playing)
    {
        musicTracks.Add(source);
        tracksActive.Add(playing);
    }

    public void SetTrackActivity(int trackNum, bool newState)
    {
        if (trackNum >= 0 && trackNum < tracksActive.Count)
            tracksActive[trackNum] = newState;
        else
            Log.Warning("[AudioManager]\n\tTried to alter a track that does not exist.\n");
    }

    /// <summary>Moves the volume a little towards full or silent. Runs in each frame of a fade.</summary>
    public void CrossFadeAudioSource(AudioSource? source, bool fadingIn)
    {
        if (!source.Exists())
            return;
        if (fadingIn)
            source.volume =
                source.volume < MaxMusicVolume - 0.1f
                    ? source.volume + (MaxMusicVolume - source.volume) * Math.Clamp(0.75f * Time.deltaTime, 0, 1)
                    : MaxMusicVolume;
        else
            source.volume = source.volume > 0.05f ? source.volume * (1 - Math.Clamp(Time.deltaTime, 0, 1)) : 0;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The groups with the volumes that the player has set stay when this object is made again.
        if (Mixer.Find(MixerPath.Fallback) is null)
            Audio.Mixer = MasterMixer.Build();
        fallbackMixerGroup = Mixer.Find(MixerPath.Fallback);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Audio.Paused)
            return;
        for (var i = liveSources.Count - 1; i >= 0; i--)
            if (HasEnded(liveSources[i]))
                liveSources.RemoveAt(i);
        for (var i = musicTracks.Count - 1; i >= 0; i--)
        {
            if (HasEnded(musicTracks[i]))
            {
                musicTracks.RemoveAt(i);
                tracksActive.RemoveAt(i);
            }
            else
                CrossFadeAudioSource(musicTracks[i], tracksActive[i]);
        }
    }

    /// <summary>A source stays for a moment after its end, because its caller may still use it.</summary>
    private static bool HasEnded(AudioSource source)
    {
        if (!source.Exists())
            return true;
        if (source.isPlaying)
            return false;
        source.gameObject.Destroy(SecondsAfterEnd);
        return true;
    }

    private static bool StreamsMP3 => editorMode ? GC.levelEditor_streamMP3Loading : cls.Exists() && GC.customLevelSelect_streamMP3Loading;

    /// <summary>The name under which a sound file of the player is kept.</summary>
    private static string ExternalKey(string path) => Path.GetFileName(path) + GC.ExternalSoundSuffix;

    private static AudioManager? Manager(string operation, string snd)
    {
        if (Instance is { } manager)
            return manager;
        Log.Warning($"[AudioManager] {operation}('{snd}') ignored: no AudioManager instance yet.");
        return null;
    }

    private AudioSource MakeSource(
        string clipName,
        AudioClip? customClip,
        float volume,
        AudioGroup? group,
        float pitch,
        float pan,
        bool ignoreListenerPause
    )
    {
        var source = new GameObject(
            customClip is null ? $"Audio Source ({clipName})" : "Audio Source (Custom)",
            transform
        ).AddComponent<AudioSource>();
        source.clip = customClip ?? FindOrLoadAudioClip(clipName);
        source.volume = volume;
        source.pitch = pitch;
        source.panStereo = pan;
        source.ignoreListenerPause = ignoreListenerPause;
        source.outputGroup = group ?? fallbackMixerGroup;
        liveSources.Add(source);
        return source;
    }

    private void MuteAll(bool mute)
    {
        liveSources.RemoveAll(s => !s.Exists());
        foreach (var source in liveSources)
            source.mute = mute;
    }

    /// <summary>On the first of April, the menus have sounds of their own.</summary>
    private static string? FestiveName(string name)
    {
        var festive = name switch
        {
            "sndPagerCursorMove" => "sndRerizoWeh",
            "sndPagerButton" or "sndMenuSelect" or "sndMenuSelectBoss" => "sndRerizoHehehe",
            _ => null,
        };
        return festive is not null && IsAprilFoolsDay() && Persistence.firstActPassedByAnySlot ? festive : null;
    }
}
