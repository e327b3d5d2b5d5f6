using Zomvara.Engine;

namespace Zomvara;

/// <summary>Owns all sounds that play: makes their sources, keeps the clips by name, and sweeps away what has ended.</summary>
public sealed class AudioManager : Singleton<AudioManager>
{
    private const float SecondsAfterEnd = 3.5f;

    public Dictionary<string, AudioClip> audioLib = [];
    private readonly List<AudioSource> liveSources = [];

    /// <summary>Starts a sound at a time of the sound clock.</summary>
    public static AudioSource? Play(string snd, double time, float volume, AudioGroup? group, float pitch, float pan, float startTruncation, bool ignoreListenerPause)
    {
        if (Instance?.MakeSource(snd, null, volume, group, pitch, pan, ignoreListenerPause) is not { } source) return null;
        if (startTruncation != 0) source.time = startTruncation;
        source.PlayScheduled(time);
        return source;
    }

    public static AudioSource? PlayImmediately(string snd, float volume, AudioGroup? group, float pitch, float pan, bool ignoreListenerPause, bool dontActuallyPlayIt)
    {
        if (Instance?.MakeSource(snd, null, volume, group, pitch, pan, ignoreListenerPause) is not { } source) return null;
        if (!dontActuallyPlayIt) source.Play();
        return source;
    }

    public static AudioSource? PlayExternal(AudioClip customClip, double time, float volume, bool ignoreListenerPause, AudioGroup? group, float pitch, float pan)
    {
        if (Instance?.MakeSource(customClip.Name, customClip, volume, group, pitch, pan, ignoreListenerPause) is not { } source) return null;
        source.PlayScheduled(time);
        return source;
    }

    public AudioGroup? GetMixerGroup(string name)
    {
        if (Audio.Mixer.Find(name) is { } group) return group;
        Log.Warning($"AudioMixerGroup not found: {name}!");
        return null;
    }

    public AudioClip? FindOrLoadAudioClip(string clipName)
    {
        var name = Path.GetFileName(clipName);
        if (audioLib.TryGetValue(name, out var clip) || audioLib.TryGetValue("snd" + name, out clip)) return clip;
        if (Resources.FindFile(clipName, ".ogg", ".wav") is not { } file)
        {
            Log.Warning($"FindOrLoadAudioClip(): Could not find: {clipName} in Audio Lib");
            return null;
        }
        return audioLib[name] = AudioClip.FromFile(file, name);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Audio.Paused) return;
        for (var i = liveSources.Count - 1; i >= 0; i--)
        {
            var source = liveSources[i];
            if (source.Exists() && source.isPlaying) continue;
            liveSources.RemoveAt(i);
            if (source.Exists()) source.gameObject.Destroy(SecondsAfterEnd);
        }
    }

    private AudioSource MakeSource(string clipName, AudioClip? customClip, float volume, AudioGroup? group, float pitch, float pan, bool ignoreListenerPause)
    {
        var source = new GameObject(customClip is null ? $"Audio Source ({clipName})" : "Audio Source (Custom)", transform).AddComponent<AudioSource>();
        source.clip = customClip ?? FindOrLoadAudioClip(clipName);
        (source.volume, source.pitch, source.panStereo, source.ignoreListenerPause) = (volume, pitch, pan, ignoreListenerPause);
        source.outputGroup = group ?? Audio.Mixer.Find(MixerPath.Fallback);
        liveSources.Add(source);
        return source;
    }
}
