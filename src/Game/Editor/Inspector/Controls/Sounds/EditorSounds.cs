using Zomvara;

namespace ZVLevelEditor;

/// <summary>The sounds that the open level names: files in its folder, or the game's own.</summary>
internal static class EditorSounds
{
    /// <summary>
    /// 60 decibels below the loudest tone. Compressed files are never quite silent: they have faint noise before the first tone.
    /// </summary>
    private const float Audible = 0.001f;

    private static AudioSource? tried;

    /// <summary>Loads a sound. This may take some frames.</summary>
    public static IEnumerator<Wait> Load(string? name, Action<ZVAudioLoadResult> done)
    {
        if (FileOf(name) is { } file)
            return AudioManager.Instance!.FindOrLoadAudioClipExternal(file, done);
        var clip = LevelFiles.IsAudioFile(name) ? null : AudioManager.Instance!.FindOrLoadAudioClip(name ?? "");
        done(new(clip is null ? ZVAudioLoadType.ErrorFileNotFound : ZVAudioLoadType.SuccessInternalClipLoaded, clip));
        return Enumerable.Empty<Wait>().GetEnumerator();
    }

    /// <summary>Loads a sound and lets the author hear it.</summary>
    public static IEnumerator<Wait> LoadAndPlay(SoundDataStruct sound, string mixerPath) =>
        Load(
            sound.filename,
            result =>
            {
                if (result.clip is { } clip)
                    Play(sound, clip, mixerPath);
            }
        );

    /// <summary>Ends the sound that was tried out last. It may be a whole song.</summary>
    public static void Stop()
    {
        if (tried.Exists())
            tried.Stop();
    }

    /// <summary>Lets the author hear a loaded sound, and no longer the last one.</summary>
    public static AudioSource? Play(SoundDataStruct sound, AudioClip clip, string mixerPath)
    {
        Stop();
        var group = ZVUtils.GetMixerGroup(mixerPath);
        return tried = sound.IsExternalClip()
            ? AudioManager.PlayExternal(
                clip,
                0,
                // As loud as in the level
                sound.volumePercentage * scrConductor.GlobalBeatsoundVolume,
                ignoreListenerPause: true,
                group,
                sound.pitchPercentage,
                sound.panPercentage
            )
            : scrConductor.PlayImmediately(
                sound.filename,
                sound.volumePercentage,
                group,
                sound.pitchPercentage,
                sound.panPercentage,
                ignoreListenerPause: true
            );
    }

    /// <summary>The milliseconds before the first sample that can be heard.</summary>
    public static int LeadingSilence(AudioClip clip)
    {
        const int Block = 4096;
        var data = new float[Block * clip.Channels];
        for (var start = 0; start < clip.Samples; start += Block)
        {
            if (!clip.GetData(data, start))
                return 0;
            var filled = Math.Min(Block, clip.Samples - start) * clip.Channels;
            var first = data.AsSpan(0, filled).IndexOfAnyExceptInRange(-Audible, Audible);
            if (first >= 0)
                return (int)MathF.Round((start + first / clip.Channels) / (float)clip.Frequency * 1000);
        }
        return 0;
    }

    private static string? FileOf(string? name) =>
        LevelFiles.IsAudioFile(name) && ZVEditorUtils.GetCurrentLevelFolderPath() is { } folder ? LevelFiles.Find(folder, name) : null;
}
