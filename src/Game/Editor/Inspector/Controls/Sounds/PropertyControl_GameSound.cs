using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>One of the sounds that replace those of the game.</summary>
public sealed class PropertyControl_GameSound : ZVEditorBase
{
    private Toggle box = null!;
    private Text label = null!;
    private ZVColorHoverEventTrigger light = null!;
    private PropertyControl_SoundInput soundInput = null!;

    /// <summary>Called with the changed sound and the sound that the widget makes.</summary>
    public Action<SoundDataStruct, string?>? onEdited;

    public static PropertyControl_GameSound Make(Transform parent, float width, float labelHeight) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make("GameSound", parent);
            return root.gameObject.AddComponent<PropertyControl_GameSound>(row =>
            {
                row.box = UI.CheckBox(root, "");
                row.box.rectTransform.Put(Corner.UpperLeft, 0, 0, width, labelHeight);
                row.box.canBeSelected = false;
                row.box.onValueChanged = _ => row.SwitchUsed();
                // The label has colours of its own.
                row.label = (Text)row.box.words!;
                row.box.words = null;
                row.light = row.box.gameObject.AddComponent<ZVColorHoverEventTrigger>(trigger =>
                    (trigger.graphic, trigger.enterColor) = (row.label, EditorLook.ShadeOf(Tab.Song))
                );
                row.soundInput = PropertyControl_SoundInput.Make(root, width);
                row.soundInput.onEdited = sound => row.onEdited?.Invoke(row.soundInput.soundData, sound);
            });
        });

    /// <param name="sound">The event's sound. An empty name stands for the game's own.</param>
    /// <param name="type">Which sound of the game it replaces.</param>
    /// <param name="labelText">Empty for a sound that stands alone. It is always on.</param>
    /// <param name="mixerPath">Where it is tried out.</param>
    public void UpdateUI(SoundDataStruct sound, GameSoundType type, string labelText, string mixerPath)
    {
        box.gameObject.SetActive(labelText != "");
        box.SetSilently(sound.used);
        label.text = sound.used ? labelText : labelText + ZVString.colon + ZVString.Get("editor.off");
        light.Rest(sound.used ? Theme.Ink : Theme.Faded);
        soundInput.gameObject.SetActive(sound.used || labelText == "");
        ((RectTransform)soundInput.transform).anchoredY = labelText == "" ? 0 : -box.rectTransform.height;
        soundInput.mixerPath = mixerPath;
        soundInput.overrideSoundFilename = ZVGameSounds.defaultSounds.GetValueOrDefault(type).filename;
        soundInput.allowsOffset =
            type
                is not (
                    GameSoundType.SmallMistake
                    or GameSoundType.BigMistake
                    or GameSoundType.Hand1PopSound
                    or GameSoundType.Hand2PopSound
                );
        soundInput.UpdateUI(sound, [], []);
    }

    private void SwitchUsed()
    {
        var sound = soundInput.soundData;
        onEdited?.Invoke(sound.WithNewUsed(!sound.used), sound.used ? "sndButtonClick" : "sndButtonClickOn");
    }
}
