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

    private readonly ZVLevelEditor.SliderField[] sliders = new ZVLevelEditor.SliderField[settings.Length];
    private RectTransform offsetContainer = null!;
    private InputField audioOffsetInputField = null!;
    private Text messageText = null!;
    private RectTransform? button;
    private Action<SoundDataStruct, string?>? onChanged;
    private ZVLevelEditor.LevelEvent_Base? shownFor;
    private SoundDataStruct sound;
    private bool sliderMoved;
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
    public void Toggle(RectTransform beside, SoundDataStruct shown, bool showOffset, Action<SoundDataStruct, string?> changed)
    {
        var wasOpen = isOpen && button == beside;
        Hide();
        if (wasOpen)
            return;
        button = beside;
        onChanged = changed;
        shownFor = model.selection.selectedControl?.levelEvent;
        openedInFrame = Time.frameCount;
        offsetContainer.gameObject.SetActive(showOffset);
        messageText.text = "";
        UpdateData(shown);
        Open(beside, Width, Height);
    }

    /// <summary>Whether the popup was opened by this button.</summary>
    public bool IsFor(RectTransform opener) => isOpen && button == opener;

    public void UpdateData(SoundDataStruct shown)
    {
        sound = shown;
        ReadOnlySpan<int> values = [shown.volume, shown.pitch, shown.pan];
        for (var i = 0; i < settings.Length; i++)
            sliders[i].Show(values[i]);
        audioOffsetInputField.SetSilently(shown.offset.ToString(CultureInfo.InvariantCulture));
    }

    protected override void Build()
    {
        for (var i = 0; i < settings.Length; i++)
        {
            var ((key, min, max), y) = (settings[i], -Margin - i * LineHeight);
            Label(panel, "editor." + key, Margin, y);
            var pair = sliders[i] = new ZVLevelEditor.SliderField(panel, min, max, isWhole: true);
            pair.Put(Margin + LabelWidth, y, SliderWidth + FieldWidth, FieldWidth);
            pair.slider.onValueChanged += _ => sliderMoved = true;
            pair.field.onEndEdit += _ => TakeFields("sndEditorValueChange");
        }
        offsetContainer = RectTransform.Make("Offset", panel);
        offsetContainer.Put(Corner.UpperLeft, 0, -Margin - settings.Length * LineHeight, Width, LineHeight);
        Label(offsetContainer, "editor.soundOffset", Margin, 0);
        audioOffsetInputField = UI.Field<ZVInputField>(offsetContainer, "offset");
        audioOffsetInputField.contentType = ContentType.Integer;
        audioOffsetInputField.rectTransform.Put(Corner.UpperLeft, Margin + Width - FieldWidth, 0, FieldWidth, UI.FieldHeight);
        audioOffsetInputField.onEndEdit += _ => TakeFields("sndEditorValueChange");
        messageText = Text.Make(panel, "Message", "", color: Theme.Red);
    }

    protected override void OnHide()
    {
        // Escape in the middle of a drag takes it back. Otherwise, the popup would report a change when it opens again.
        sliderMoved = false;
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
        // A slider that is dragged makes one change, when it is released.
        if (sliderMoved && !Input.GetMouseButton(0))
            TakeFields("sndSliderGrab");
        audioSources.RemoveAll(static source => !source.Exists());
        var selected = model.selection.selectedControl?.levelEvent;
        if (selected != shownFor)
            FollowOrClose(selected);
        else if (Input.GetMouseButtonUp(0) && openedInFrame != Time.frameCount && !isPointed)
            Hide();
    }

    /// <summary>The popup's own button opens and closes it by itself.</summary>
    private bool isPointed =>
        panel.ContainsScreenPoint(Input.mousePosition) || button is { } opener && opener.ContainsScreenPoint(Input.mousePosition);

    private float Height =>
        settings.Length * LineHeight
        + (offsetContainer.gameObject.activeSelf ? LineHeight : 0)
        + (messageText.text == "" ? 0 : messageText.preferredHeight);

    /// <summary>The panel of another event of the same type has the same button. Any other panel closes the popup.</summary>
    private void FollowOrClose(ZVLevelEditor.LevelEvent_Base? selected)
    {
        if (selected is null || selected.type != shownFor?.type)
            Hide();
        else
            shownFor = selected;
    }

    private void TakeFields(string widgetSound)
    {
        sliderMoved = false;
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
        var below = Height - (messageText.text == "" ? 0 : messageText.preferredHeight);
        messageText.rectTransform.Put(Corner.UpperLeft, Margin, -Margin - below, Width, messageText.preferredHeight);
        if (isOpen && button is { } beside)
            Place(beside, Width, Height);
    }

    private static void Label(Transform parent, string key, float x, float y) =>
        Text.Make(parent, "Label", ZVString.Get(key), Corner.MiddleLeft, Theme.Ink)
            .rectTransform.Put(Corner.UpperLeft, x, y, LabelWidth + SliderWidth, UI.FieldHeight);
}
