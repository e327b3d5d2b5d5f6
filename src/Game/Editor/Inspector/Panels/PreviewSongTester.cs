using Zomvara;

namespace ZVLevelEditor;

/// <summary>Loads the song of the level's preview, and lets the author hear the part that players hear in the list of levels.</summary>
public sealed class PreviewSongTester : ZVEditorBase
{
    private const float SecondsBeforeLoop = 1.5f;

    private PreviewSongPlayer previewSongPlayer = null!;
    private Routine? loading;
    private string? wanted;

    /// <summary>The song, once it is loaded.</summary>
    public AudioClip? loadedClip { get; private set; }

    public bool isPlaying => previewSongPlayer.Playing;

    /// <summary>Loads a file of the level, unless it is the last one that was asked for.</summary>
    /// <param name="name">Without a name, there is no song.</param>
    /// <param name="done">Gets the result. It isn't called if another song is asked for meanwhile.</param>
    public void Load(string name, Action<ZVAudioLoadType> done)
    {
        if (wanted == name || !gameObject.activeInHierarchy)
            return;
        Stop();
        loading?.Stop();
        loadedClip = null;
        wanted = name;
        if (name != "")
            loading = StartRoutine(LoadClip(name, done));
    }

    /// <summary>The next call of <see cref="Load"/> reads the file again.</summary>
    public void Forget() => wanted = null;

    public void Play(float start, float duration)
    {
        if (loadedClip is { } clip)
            previewSongPlayer.Play(clip, start, duration, isCLS: false);
    }

    public void Stop() => previewSongPlayer.Stop(0);

    /// <summary>Jumps to where the part begins again.</summary>
    public void SeekLoop() => previewSongPlayer.SeekToEnd(-SecondsBeforeLoop);

    protected override void OnCreate()
    {
        base.OnCreate();
        previewSongPlayer = gameObject.AddComponent<PreviewSongPlayer>();
    }

    /// <summary>It gives way to the level, and to the popup that publishes it.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (isPlaying && (editor.isPlaying || editor.preview.isAboutToPlay || editor.popups.hasShade))
            Stop();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Stop();
        Forget();
    }

    private IEnumerator<Wait> LoadClip(string name, Action<ZVAudioLoadType> done)
    {
        ZVAudioLoadResult result = default;
        for (var steps = EditorSounds.Load(name, found => result = found); steps.MoveNext(); )
            yield return steps.Current;
        if (result.type == ZVAudioLoadType.SuccessExternalClipLoaded)
            loadedClip = result.clip;
        done(result.type);
    }
}
