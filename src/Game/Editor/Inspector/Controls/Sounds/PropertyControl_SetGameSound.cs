using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>
/// The sounds that take the place of one that the game plays by itself: one, or one for each member of a group. A click on the name of a
/// member leaves its sound as it is.
/// </summary>
public sealed class PropertyControl_SetGameSound : PropertyControl
{
    private const int LabelHeight = 14;
    private const int Gap = 4;

    /// <summary>More than any group has. A file can name any number, and the event keeps them.</summary>
    private const int MostShown = 20;

    private readonly List<PropertyControl_GameSound> gameSounds = [];
    private ChangeAction onChange = null!;
    private Button setForAll = null!;
    private GameSoundType soundType;
    private SoundDataStruct[] sounds = [];

    public override GameObject controlObject => gameObject;

    private bool isGroup => sounds.Length > 1;
    private static SoundSettingsPopup popup => ZVEditorBase.editor.popups.Get<SoundSettingsPopup>();

    public override void AddListeners(ChangeAction action)
    {
        onChange = action;
        setForAll = UI.ToolButton(transform, ZVString.Get("editor.SetGameSound.setForAll"), ShowSoundSettings);
    }

    public override void UpdateUI(LevelEvent_Base levelEvent)
    {
        sounds = (SoundDataStruct[])GetEventValue(levelEvent)!;
        soundType = ((LevelEvent_SetGameSound)levelEvent).soundType;
        // Files may have fewer sounds than the group has members.
        var missing = MembersOf(soundType) - sounds.Length;
        if (missing > 0)
            sounds = [.. sounds, .. Enumerable.Repeat(new SoundDataStruct(""), missing)];
        UpdateGameSoundsUI();
        if (popup.IsFor(setForAll.rectTransform))
            popup.UpdateData(Common());
    }

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, sounds.ToArray());

    /// <summary>The event got another type. With it come other sounds, which at first are those of the game.</summary>
    public override void OnPanelSaved(LevelEvent_Base levelEvent)
    {
        var type = ((LevelEvent_SetGameSound)levelEvent).soundType;
        if (type == soundType)
            return;
        soundType = type;
        sounds = [.. Enumerable.Repeat(new SoundDataStruct(""), MembersOf(type))];
        SetEventValue(levelEvent, sounds.ToArray());
        UpdateGameSoundsUI();
    }

    private static int MembersOf(GameSoundType type) => ZVEditorConstants.gameSoundGroups.GetValueOrDefault(type)?.Length ?? 1;

    private void UpdateGameSoundsUI()
    {
        var shown = Math.Min(sounds.Length, MostShown);
        while (gameSounds.Count < shown)
            gameSounds.Add(MakeRow(gameSounds.Count));
        var members = ZVEditorConstants.gameSoundGroups.GetValueOrDefault(soundType);
        var y = 0f;
        setForAll.gameObject.SetActive(isGroup);
        if (isGroup)
        {
            setForAll.rectTransform.Put(Corner.UpperLeft, 0, 0, width, UI.FieldHeight);
            y = UI.FieldHeight + Gap;
        }
        for (var i = 0; i < gameSounds.Count; i++)
        {
            gameSounds[i].gameObject.SetActive(i < shown);
            if (i >= shown)
                continue;
            var member = members?.ElementAtOrDefault(i) ?? soundType;
            gameSounds[i].UpdateUI(sounds[i], member, isGroup ? ZVString.GetEnumValue(member) : "", GetMixerPath(soundType));
            var height = !isGroup ? UI.FieldHeight : LabelHeight + (sounds[i].used ? UI.FieldHeight : 0);
            ((RectTransform)gameSounds[i].transform).Put(Corner.UpperLeft, 0, -y, width, height);
            y += height + Gap;
        }
        SetPropertyControlHeight(Math.Max(0, y - Gap));
    }

    private PropertyControl_GameSound MakeRow(int index)
    {
        var row = PropertyControl_GameSound.Make(transform, width, LabelHeight);
        row.onEdited = (sound, widgetSound) =>
        {
            // The event has the list until it is saved.
            sounds = [.. sounds];
            sounds[index] = sound;
            onChange(null, widgetSound);
            UpdateGameSoundsUI();
        };
        return row;
    }

    /// <summary>The volume, pitch and side that all sounds have. Where they differ, it is the usual one.</summary>
    private SoundDataStruct Common()
    {
        var common = new SoundDataStruct("");
        if (Array.TrueForAll(sounds, sound => sound.volume == sounds[0].volume))
            common = common.WithNewVolume(sounds[0].volume);
        if (Array.TrueForAll(sounds, sound => sound.pitch == sounds[0].pitch))
            common = common with { pitch = sounds[0].pitch };
        if (Array.TrueForAll(sounds, sound => sound.pan == sounds[0].pan))
            common = common with { pan = sounds[0].pan };
        return common;
    }

    /// <summary>Changes the volume, pitch and side of all sounds at once.</summary>
    private void ShowSoundSettings() =>
        popup.Toggle(
            setForAll.rectTransform,
            Common(),
            showOffset: false,
            (all, widgetSound) =>
            {
                sounds = Array.ConvertAll(sounds, sound => sound with { volume = all.volume, pitch = all.pitch, pan = all.pan });
                onChange(null, widgetSound);
                UpdateGameSoundsUI();
            }
        );

    private static string GetMixerPath(GameSoundType type) =>
        type switch
        {
            GameSoundType.SmallMistake or GameSoundType.BigMistake => "MistakesParent",
            GameSoundType.Hand1PopSound => "PlayerOneHandPops",
            GameSoundType.Hand2PopSound => "PlayerTwoHandPops",
            GameSoundType.HeartExplosion => "HeartExplosion00",
            GameSoundType.HeartExplosion2 => "HeartExplosion01",
            GameSoundType.HeartExplosion3 => "HeartExplosion02",
            GameSoundType.ClapSoundHold => "PlayerOneClapHoldStart",
            GameSoundType.ClapSoundHoldP2 => "PlayerTwoClapHoldStart",
            GameSoundType.PulseSoundHold or GameSoundType.PulseSoundHoldP2 => "BeatsoundsParent",
            GameSoundType.FreezeshotSound or GameSoundType.BurnshotSound or GameSoundType.Skipshot or GameSoundType.HoldshotSound =>
                "SpecialOneshotCues",
            _ => "GameplaySoundsParent",
        };
}
