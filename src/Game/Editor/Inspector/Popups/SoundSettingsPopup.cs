using System.Globalization;
using Corner = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>The volume, pitch, side and offset of a sound. It stops what it made heard when it closes.</summary>
public sealed class SoundSettingsPopup : EditorPopup
{
    private const int LineHeight = 19;
    private const int LabelWidth = 42;
    private const int SliderWidth = 74;
    private const int FieldWidth = 34;
    private const int Width = LabelWidth + SliderWidth + FieldWidth;

    private static readonly (string Key, int Min, int Max)[] settings = [("volume", 0, 300), ("pitch", 0, 300), ("pan", -100, 100)];

    private const int Pitch = 1;
    private const int UsualPitch = 100;

    private readonly ZVLevelEditor.SliderField[] sliders = new ZVLevelEditor.SliderField[settings.Length];

    /// <summary>One for each setting, and the last one for the offset. Those that are shown lie below each other.</summary>
    private readonly RectTransform[] lines = new RectTransform[settings.Length + 1];
    private InputField audioOffsetInputField = null!;
    private Text messageText = null!;
    private RectTransform? button;
    private Action<SoundDataStruct, string?>? onChanged;
    private ZVLevelEditor.LevelEvent_Base? shownFor;
    private SoundDataStruct sound;
    private int openedInFrame;

    /// <summary>The sounds that were started while the popup was open.</summary>
    public List<AudioSource> audioSources = [];

    /// <summary>Why the sound can't be heard. Empty if it can.</summary>
    public string message
    {
        set
        {
            messageText.text = value;
            Arrange();
        }
    }

    internal override bool usesShade => false;
    protected override string openSound => "sndEditorPopupSmall";

    /// <summary>When a sound breaks off, that is heard enough.</summary>
    protected override string closeSound => audioSources.Count == 0 ? "sndEditorPopdownSmall" : "";

    /// <summary>Opens beside the button, or closes.</summary>
    /// <param name="beside">The button that was clicked.</param>
    /// <param name="shown">The sound as it is.</param>
    /// <param name="showOffset">Only files of the level have an offset.</param>
    /// <param name="changed">Gets the sound with each change, and the name of the sound that the widget makes.</param>
    /// <param name="showPitch">False for songs: it moves their beats and not their tones. One that has been changed can be put back.</param>
    public void Toggle(
        RectTransform beside,
        SoundDataStruct shown,
        bool showOffset,
        Action<SoundDataStruct, string?> changed,
        bool showPitch = true
    )
    {
        var wasOpen = isOpen && button == beside;
        Hide();
        if (wasOpen)
            return;
        button = beside;
        onChanged = changed;
        shownFor = model.selection.selectedControl?.levelEvent;
        openedInFrame = Time.frameCount;
        lines[^1].gameObject.SetActive(showOffset);
        lines[Pitch].gameObject.SetActive(showPitch);
        message = "";
        UpdateData(shown);
        Open(beside, Width, Height);
    }

    /// <summary>Whether the popup was opened by this button.</summary>
    public bool IsFor(RectTransform opener) => isOpen && button == opener;

    public void UpdateData(SoundDataStruct shown)
    {
        sound = shown;
        // It stays when it has been put back, or the line below would come under the pointer.
        if (shown.pitch != UsualPitch && !lines[Pitch].gameObject.activeSelf)
        {
            lines[Pitch].gameObject.SetActive(true);
            Arrange();
        }
        ReadOnlySpan<int> values = [shown.volume, shown.pitch, shown.pan];
        for (var i = 0; i < settings.Length; i++)
            sliders[i].Show(values[i]);
        audioOffsetInputField.SetSilently(shown.offset.ToString(CultureInfo.InvariantCulture));
    }

    protected override void Build()
    {
        for (var i = 0; i < settings.Length; i++)
        {
            var (key, min, max) = settings[i];
            lines[i] = Line("editor." + key);
            var pair = sliders[i] = new ZVLevelEditor.SliderField(lines[i], min, max, isWhole: true);
            pair.Put(LabelWidth, 0, SliderWidth + FieldWidth, FieldWidth);
            pair.slider.gameObject.AddComponent<SliderReport>().onReleased = _ => TakeSlider();
            pair.field.onEndEdit += _ => TakeFields("sndEditorValueChange");
        }
        lines[^1] = Line("editor.soundOffset");
        audioOffsetInputField = UI.Field<ZVInputField>(lines[^1], "offset");
        audioOffsetInputField.contentType = ContentType.Integer;
        audioOffsetInputField.rectTransform.Put(Corner.UpperLeft, Width - FieldWidth, 0, FieldWidth, UI.FieldHeight);
        audioOffsetInputField.onEndEdit += _ => TakeFields("sndEditorValueChange");
        messageText = Text.Make(panel, "Message", "", color: Theme.Red);
    }

    protected override void OnHide()
    {
        foreach (var source in audioSources)
            if (source.Exists())
                source.Stop();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isOpen)
        {
            audioSources.Clear();
            return;
        }
        audioSources.RemoveAll(static source => !source.Exists());
        var selected = model.selection.selectedControl?.levelEvent;
        // The panel of another event of the same type has the same button, unless that event has fewer sounds. Any other panel hides it.
        if (button is not { gameObject.activeInHierarchy: true })
            Hide();
        else if (selected != shownFor)
            shownFor = selected;
        else if (Input.GetMouseButtonUp(0) && openedInFrame != Time.frameCount && !isPointed)
            Hide();
    }

    /// <summary>The popup's own button opens and closes it by itself.</summary>
    private bool isPointed =>
        panel.ContainsScreenPoint(Input.mousePosition) || button is { } opener && opener.ContainsScreenPoint(Input.mousePosition);

    private float HeightOfLines => lines.Count(static line => line.gameObject.activeSelf) * LineHeight;

    private float Height => HeightOfLines + (messageText.text == "" ? 0 : messageText.preferredHeight);

    /// <summary>Whoever closes the popup in the middle of a drag takes it back.</summary>
    private void TakeSlider()
    {
        if (isOpen)
            TakeFields("sndSliderGrab");
    }

    private void TakeFields(string widgetSound)
    {
        sound = (
            sound with
            {
                volume = Number(sliders[0].field, sound.volume),
                pitch = Number(sliders[1].field, sound.pitch),
                pan = Number(sliders[2].field, sound.pan),
                offset = Number(audioOffsetInputField, sound.offset),
            }
        ).Validated();
        UpdateData(sound);
        onChanged?.Invoke(sound, widgetSound);
    }

    private static int Number(InputField field, int known) => int.TryParse(field.text, CultureInfo.InvariantCulture, out var n) ? n : known;

    private void Arrange()
    {
        messageText.rectTransform.Put(Corner.UpperLeft, Margin, 0, Width, 0);
        messageText.rectTransform.Put(Corner.UpperLeft, Margin, -Margin - HeightOfLines, Width, messageText.preferredHeight);
        var y = -Margin;
        foreach (var line in lines)
            if (line.gameObject.activeSelf)
            {
                line.Put(Corner.UpperLeft, Margin, y, Width, LineHeight);
                y -= LineHeight;
            }
        if (isOpen && button is { } beside)
            Place(beside, Width, Height);
    }

    private RectTransform Line(string key)
    {
        var line = RectTransform.Make(key, panel);
        var label = Text.Make(line, "Label", ZVString.Get(key), Corner.MiddleLeft, Theme.Ink);
        label.rectTransform.Put(Corner.UpperLeft, 0, 0, LabelWidth + SliderWidth, UI.FieldHeight);
        return line;
    }
}
