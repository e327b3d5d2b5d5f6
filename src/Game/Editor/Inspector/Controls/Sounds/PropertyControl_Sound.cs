using Zomvara;

namespace ZVLevelEditor;

/// <summary>A sound. A song that the author has just chosen starts at its first tone.</summary>
public sealed class PropertyControl_Sound : PropertyControl
{
    public PropertyControl_SoundInput soundInput = null!;

    public override GameObject controlObject => soundInput.gameObject;

    private SoundAttribute controlAttribute => (SoundAttribute)propertyInfo.controlAttribute;

    public override void AddListeners(ChangeAction action)
    {
        soundInput = PropertyControl_SoundInput.Make(transform, width);
        soundInput.playsOnEdit = controlAttribute.playSoundOnEdit;
        // Of a song, it only moves the beats.
        soundInput.allowsPitch = !controlAttribute.calculateOffset;
        soundInput.onEdited = sound => action(null, sound);
        soundInput.onFileChosen = name =>
        {
            if (controlAttribute.calculateOffset && inspectorPanel.currentEventControl is { } block)
                // It must outlive the panel.
                ZVEditorBase.editor.StartRoutine(MeasureOffset(block, name));
        };
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        var options = GetOptions(levelEvent);
        soundInput.UpdateUI(
            (SoundDataStruct)GetEventValue(levelEvent)!,
            options,
            options.Select(static name => EnumChoices.TextOf(typeof(SoundEffect), name))
        );
    }

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, soundInput.soundData);

    /// <summary>The names of the built-in sounds for this use. None if only files are allowed.</summary>
    public string[] GetOptions(LevelEvent_Base levelEvent) =>
        controlAttribute.optionsMethod is { } name
            ? [.. levelEvent.GetType().GetMethod(name)!.CreateDelegate<Func<List<string>>>(levelEvent)()]
            : [];

    /// <summary>Loading takes some frames, and the author may have gone on to another event.</summary>
    private IEnumerator<Wait> MeasureOffset(LevelEventControl_Base block, string file)
    {
        ZVAudioLoadResult result = default;
        for (var loading = EditorSounds.Load(file, found => result = found); loading.MoveNext(); )
            yield return loading.Current;
        if (
            result is not { type: ZVAudioLoadType.SuccessExternalClipLoaded, clip: { } clip }
            || block.isDeleted
            || GetEventValue(block.levelEvent) is not SoundDataStruct sound
            || sound.filename != file
        )
            yield break;
        // This belongs to the choice of the file, so it is no undo step of its own.
        SetEventValue(block.levelEvent, sound.WithNewOffset(EditorSounds.LeadingSilence(clip)));
        block.UpdateUI();
    }
}
