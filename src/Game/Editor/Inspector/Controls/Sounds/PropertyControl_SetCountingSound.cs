/*
 * Edits an array with one sound per counted number, one number at a time. The number buttons set
 * selectedSoundIndex, and ShowCount hands that entry to the single sound input; an edit there
 * replaces the entry in a copy of the array and reports the change, and Save writes the array to
 * the event. The row's type decides both which voices are offered and how many numbers there are,
 * so UpdateUI works these out again for each event.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A voice of the author's own that counts a row: a sound for each number. The buttons choose the number.</summary>
public sealed class PropertyControl_SetCountingSound : PropertyControl
{
    /// <summary>
    /// Also the number of buttons in a line, whatever the type of the row.
    /// </summary>
    private const int ClassicCounts = 7;
    private const int OneshotCounts = 10;
    private const int Step = 22;
    private const int ButtonHeight = 16;

    private static readonly CountingVoiceSource[] countingVoiceSources =
    [
        CountingVoiceSource.QoruCount,
        CountingVoiceSource.QoruCountFast,
        CountingVoiceSource.QoruCountCalm,
        CountingVoiceSource.QoruCountTired,
        CountingVoiceSource.QoruCountVeryTired,
        CountingVoiceSource.QoruCountJapanese,
        CountingVoiceSource.ZirCount,
        CountingVoiceSource.ZirCountFast,
        CountingVoiceSource.ZirCountCalm,
        CountingVoiceSource.ZirCountSlow,
        CountingVoiceSource.ZirCountSlower,
        CountingVoiceSource.WhistleCount,
        CountingVoiceSource.BirdCount,
        CountingVoiceSource.ParrotCount,
        CountingVoiceSource.OwlCount,
        CountingVoiceSource.OrioleCount,
        CountingVoiceSource.WrenCount,
        CountingVoiceSource.CanaryCount,
        CountingVoiceSource.SpearCount,
        CountingVoiceSource.QoruCountLegacy,
    ];

    private static readonly CountingVoiceSource[] subdivisionVoiceSources =
    [
        CountingVoiceSource.QoruCountEnglish,
        CountingVoiceSource.ZirCountEnglish,
        CountingVoiceSource.ZirCountEnglishCalm,
        CountingVoiceSource.ZirCountEnglishSlow,
    ];

    private ToggleGroup soundToggle = null!;
    private PropertyControl_SoundInput soundInput = null!;
    private CountingVoiceSource[] voices = countingVoiceSources;
    /// <summary>
    /// May be the very array that the event holds, so its entries must not be changed in place.
    /// </summary>
    private SoundDataStruct[] sounds = [];
    private int selectedSoundIndex;

    public override GameObject controlObject => soundInput.gameObject;

    /// <summary>The voices that can count a row.</summary>
    public static CountingVoiceSource[] VoicesFor(int row) =>
        ZVEditorBase.model.document.rowsData.ElementAtOrDefault(row)?.rowType == RowType.Oneshot
            ? subdivisionVoiceSources
            : countingVoiceSources;

    public override void AddListeners(ChangeAction action)
    {
        soundToggle = gameObject.AddComponent<ToggleGroup>();
        for (var i = 0; i < OneshotCounts; i++)
        {
            // Each handler needs its own copy: the loop variable is shared, and all the buttons
            // would select index 10 once the loop has ended.
            var index = i;
            var button = UI.ToolToggle(transform, $"{i + 1}", soundToggle);
            button.gameObject.AddComponent<ClickReport>().onClick = () => SelectCount(index);
        }
        soundInput = PropertyControl_SoundInput.Make(transform, width);
        soundInput.onEdited = sound =>
        {
            // The event has the list until it is saved.
            sounds = [.. sounds];
            sounds[selectedSoundIndex] = soundInput.soundData;
            action(null, sound);
        };
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        voices = VoicesFor(levelEvent.row);
        sounds = SoundsOf(levelEvent);
        // The chosen number survives a switch to another event where it can. Going from ten sounds
        // to seven, index 9 becomes 6.
        selectedSoundIndex = Math.Min(selectedSoundIndex, sounds.Length - 1);
        PlaceButtons(sounds.Length);
        ShowCount();
    }

    /// <summary>
    /// Saves a copy, so the event and this control don't share the array afterwards.
    /// </summary>
    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, sounds.ToArray());

    /// <summary>With a voice of the author's own, the level counts as the panel shows it from now on.</summary>
    public override void OnPanelSaved(LevelEvent_Base levelEvent)
    {
        if (((LevelEvent_SetCountingSound)levelEvent).EnableSoundsIf())
            SetEventValue(levelEvent, SoundsOf(levelEvent));
    }

    /// <summary>The event's sounds. If their number doesn't fit the row, they are those of the first voice.</summary>
    private SoundDataStruct[] SoundsOf(LevelEvent_Base levelEvent)
    {
        var offered = VoicesFor(levelEvent.row);
        // Compares references, not contents, so VoicesFor must not return a copy.
        var count = offered == subdivisionVoiceSources ? OneshotCounts : ClassicCounts;
        var known = (SoundDataStruct[])GetEventValue(levelEvent)!;
        // If seven sounds are stored for a oneshot row, the result is ten new ones, from
        // QoruCountEnglish with the numbers 1 to 10. The event itself isn't changed here.
        return known.Length == count
            ? known
            : [.. Enumerable.Range(1, count).Select(number => new SoundDataStruct(FileOf(offered[0], number)))];
    }

    private void SelectCount(int index)
    {
        ZVEditorBase.LevelEditorPlaySound("sndButtonClick", MixerPath.LevelEditorInspectorPanel);
        ZVEditorBase.editor.popups.HideAll();
        selectedSoundIndex = index;
        ShowCount();
        // Comes after ShowCount, which gives the input the sound of the new number; before it, the
        // previous one would be played.
        soundInput.PlaySoundOnEdit();
    }

    /// <summary>The list offers this number in each voice.</summary>
    private void ShowCount()
    {
        var number = selectedSoundIndex + 1;
        soundToggle.toggles[selectedSoundIndex].SetSilently(true);
        // File names end in the number, so the list has to be rebuilt for each number. With index
        // 2, it holds the third file of each voice.
        soundInput.UpdateUI(
            sounds[selectedSoundIndex],
            Array.ConvertAll(voices, voice => FileOf(voice, number)),
            voices.Select(voice => $"{ZVString.GetEnumValue(voice)} - {number}")
        );
    }

    private void PlaceButtons(int count)
    {
        // Goes through all ten buttons, so those that an earlier event hid can come back. Button 8
        // stands in the second line, at x = 1 * 22 and y = -16.
        for (var i = 0; i < OneshotCounts; i++)
        {
            var button = soundToggle.toggles[i];
            button.gameObject.SetActive(i < count);
            button.rectTransform.Put(
                Corner.UpperLeft,
                i % ClassicCounts * Step,
                -(i / ClassicCounts) * ButtonHeight,
                Step - 2,
                UI.FieldHeight
            );
        }
        // Rounds up to full lines of buttons: 7 counts take one line and put the input at 18,
        // while 10 take two and put it at 34.
        var y = (count + ClassicCounts - 1) / ClassicCounts * ButtonHeight + 2;
        ((RectTransform)soundInput.transform).anchoredY = -y;
        SetPropertyControlHeight(y + UI.FieldHeight);
    }

    private static string FileOf(CountingVoiceSource voice, int number) =>
        GC.GetCountingSoundFilename(voice, useInternalFilename: false) + number;
}
