using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Chooses a sound from a list or a file of the author's own, with its settings. What is chosen can be heard at once.</summary>
public sealed class PropertyControl_SoundInput : ZVEditorBase
{
    private const string BuiltInPrefix = "snd";
    private const int ButtonWidth = 18;

    private string[] values = [];
    private Dropdown optionsDropdown = null!;
    private InputField filenameInputField = null!;
    private Button switchButton = null!;
    private Button settingsButton = null!;
    private float width;

    public SoundDataStruct soundData { get; private set; }

    /// <summary>The mixer group in which the sound is tried out.</summary>
    public string mixerPath = "CustomCueSound";

    /// <summary>What is played while no sound is chosen.</summary>
    public string? overrideSoundFilename;

    /// <summary>Each change is heard.</summary>
    public bool playsOnEdit = true;

    /// <summary>Only files of the level have an offset, and not all uses of them.</summary>
    public bool allowsOffset = true;

    /// <summary>Its pitch means something. Otherwise, only one that isn't the usual can be changed.</summary>
    public bool allowsPitch = true;

    /// <summary>Called after a change, with the sound that the widget makes.</summary>
    public Action<string?>? onEdited;

    /// <summary>Called after the author has chosen another file, with its name.</summary>
    public Action<string>? onFileChosen;

    private SoundSettingsPopup popup => editor.popups.Get<SoundSettingsPopup>();

    /// <summary>A file, or a name that isn't in the list.</summary>
    private bool usesFilename => Array.IndexOf(values, soundData.filename) < 0;

    public static PropertyControl_SoundInput Make(Transform parent, float width) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("Sound", parent);
            root.Put(Corner.UpperLeft, 0, 0, width, UI.FieldHeight);
            return root.gameObject.AddComponent<PropertyControl_SoundInput>(s =>
            {
                s.width = width;
                s.Build();
            });
        });

    /// <param name="sound">The event's sound.</param>
    /// <param name="options">The names in the list. Without any, there is only the field for a file.</param>
    /// <param name="texts">How the list shows them.</param>
    public void UpdateUI(SoundDataStruct sound, string[] options, IEnumerable<string> texts)
    {
        soundData = sound;
        values = options;
        optionsDropdown.SetOptions(texts.Append(ZVString.Get("editor.edit")));
        ShowValue();
        if (popup.IsFor(settingsButton.rectTransform))
            popup.UpdateData(sound);
    }

    /// <summary>Plays the sound, or tells in the popup why it can't be heard.</summary>
    public void PlaySoundOnEdit()
    {
        if (playsOnEdit && gameObject.activeInHierarchy)
            StartRoutine(Check(plays: true));
    }

    private void Build()
    {
        optionsDropdown = UI.Dropdown(transform, "List", []);
        optionsDropdown.rectTransform.Put(Corner.UpperLeft, 0, 0, width - 2 * ButtonWidth - 1, UI.FieldHeight);
        optionsDropdown.onValueChanged = Choose;
        optionsDropdown.gameObject.AddComponent<ClickReport>().onAnyClick = SwitchByRightClick;
        filenameInputField = UI.Field(transform, "File");
        filenameInputField.onEndEdit += text =>
        {
            if (text != (soundData.filename ?? ""))
                ChangeFile(text, "sndEditorValueChange");
        };
        filenameInputField.gameObject.AddComponent<ClickReport>().onAnyClick = SwitchByRightClick;
        switchButton = Tool("list", 2, SwitchToList);
        Tool("open", 1, Browse);
        settingsButton = Tool("soundOn", 0, ShowSoundSettings);
    }

    private void ShowValue()
    {
        optionsDropdown.gameObject.SetActive(!usesFilename);
        filenameInputField.gameObject.SetActive(usesFilename);
        switchButton.gameObject.SetActive(usesFilename && values.Length > 0);
        optionsDropdown.SetSilently(usesFilename ? values.Length : Array.IndexOf(values, soundData.filename));
        filenameInputField.SetSilently(soundData.filename ?? "");
        var buttons = values.Length > 0 ? 3 : 2;
        filenameInputField.rectTransform.Put(Corner.UpperLeft, 0, 0, width - buttons * ButtonWidth - 1, UI.FieldHeight);
    }

    private void Choose(int place)
    {
        if (place == values.Length)
            SwitchToFile();
        else
            Change(soundData.WithNewFilename(values[place]), "sndListClick");
    }

    /// <summary>The field begins with the file of the listed sound.</summary>
    private void SwitchToFile() => Change(soundData.WithNewFilename(BuiltInPrefix + soundData.filename), "sndListClick");

    private void SwitchToList()
    {
        var listed = (soundData.filename ?? "").Replace(BuiltInPrefix, "");
        Change(soundData.WithNewFilename(values.Contains(listed) ? listed : values[0]), "sndListClick");
    }

    private void SwitchByRightClick(int button)
    {
        if (button != 1 || values.Length == 0)
            return;
        if (usesFilename)
            SwitchToList();
        else
            SwitchToFile();
    }

    private void Browse() =>
        FileSelectors.ShowFileSelectorForAudio(
            ZVString.Get("editor.dialog.selectSound"),
            FileSelectors.NoLimit,
            name =>
            {
                // A new export of the same song keeps what the author has set for it.
                var isAnother = name != soundData.filename;
                ChangeFile(name, null);
                if (isAnother)
                    onFileChosen?.Invoke(name);
            }
        );

    private void ShowSoundSettings()
    {
        popup.Toggle(
            settingsButton.rectTransform,
            soundData,
            allowsOffset && soundData.IsExternalClip(),
            (sound, widgetSound) => Change(sound.WithNewFilename(soundData.filename ?? ""), widgetSound),
            allowsPitch
        );
        if (popup.IsFor(settingsButton.rectTransform))
            StartRoutine(Check(plays: false));
    }

    private void Change(SoundDataStruct sound, string? widgetSound)
    {
        soundData = sound.Validated();
        ShowValue();
        onEdited?.Invoke(widgetSound);
        PlaySoundOnEdit();
    }

    /// <summary>A file that can't be played is named at once, also where the sound isn't tried out.</summary>
    private void ChangeFile(string name, string? widgetSound)
    {
        Change(soundData.WithNewFilename(name), widgetSound);
        // It must outlive the panel.
        editor.StartRoutine(
            EditorSounds.Load(
                name,
                result =>
                {
                    if (ProblemOf(result) is { Length: > 0 } problem && name is not ("" or nameof(SoundEffect.None)))
                        editor.files.Tell($"{name}{ZVString.colon}{problem}");
                }
            )
        );
    }

    /// <summary>Tells in the popup why the sound can't be heard.</summary>
    /// <param name="plays">If it can, the author hears it.</param>
    private IEnumerator<Wait> Check(bool plays)
    {
        var sound = soundData;
        if (string.IsNullOrEmpty(sound.filename))
            sound = sound.WithNewFilename(overrideSoundFilename ?? "");
        if (sound.filename is "" or nameof(SoundEffect.None))
            yield break;
        ZVAudioLoadResult result = default;
        for (var loading = EditorSounds.Load(sound.filename, found => result = found); loading.MoveNext(); )
            yield return loading.Current;
        if (popup.IsFor(settingsButton.rectTransform))
            popup.message = ProblemOf(result);
        if (plays && result.clip is { } clip && EditorSounds.Play(sound, clip, mixerPath) is { } source)
            popup.audioSources.Add(source);
    }

    /// <summary>Why the sound can't be heard, or not to its end.</summary>
    private static string ProblemOf(ZVAudioLoadResult result)
    {
        if (result.clip is not { } clip)
            return ZVString.GetEnumValue(result.type);
        return clip.IsCut ? ZVString.Get("editor.soundTooLong") : "";
    }

    private Button Tool(string icon, int fromRight, Action onClick)
    {
        var button = UI.ToolButton(transform, icon, Resources.LoadSprite("UI/Tools", icon), onClick);
        button.rectTransform.Put(Corner.UpperRight, -fromRight * ButtonWidth, 0, ButtonWidth - 1, UI.FieldHeight);
        return button;
    }
}
