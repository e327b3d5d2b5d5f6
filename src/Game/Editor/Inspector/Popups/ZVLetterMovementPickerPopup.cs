/*
 * Shows one button per movement type in a single column and gives the clicked type to the picker.
 * ShowLetterMovementTypes makes the buttons anew at each call and then opens the popup at the
 * height they need; SelectLetterMovementType sets the type, reports it and hides the popup.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Lists ways in which letters move. Each name moves in its own way.</summary>
public sealed class ZVLetterMovementPickerPopup : EditorPopup
{
    private const int Width = 84;
    private const int LineHeight = 20;
    /// <summary>
    /// The first line sounds 3 semitones lower, the fourth isn't shifted, and those below rise.
    /// </summary>
    private const int HoverPitch = 3;

    private readonly List<LetterMovementButton> letterMovementButtons = [];
    private LetterMovementPicker letterMovementPicker = null!;

    protected override bool closesAtOnce => true;

    public void ShowLetterMovementTypes(LetterMovementPicker picker, IReadOnlyList<LetterMovementType> types)
    {
        letterMovementPicker = picker;
        foreach (var button in letterMovementButtons)
            button.gameObject.Destroy();
        letterMovementButtons.Clear();
        for (var i = 0; i < types.Count; i++)
        {
            // Copies for the callbacks, which would otherwise all see the final value of i.
            var (type, line) = (types[i], i);
            var button = LetterMovementButton.Make(panel, type, () => SelectLetterMovementType(type));
            ((RectTransform)button.transform).Put(Corner.UpperLeft, Margin, -Margin - i * LineHeight, Width, LineHeight - 2);
            button.onPointed = () =>
                LevelEditorPlaySound(
                    "sndListHover",
                    MixerPath.LevelEditorInspectorPanel,
                    pitch: ZVUtils.PitchSemitonesToPercent(line - HoverPitch)
                );
            letterMovementButtons.Add(button);
        }
        // The last line needs no gap below it, so 5 types take 98.
        Open((RectTransform)picker.transform, Width, types.Count * LineHeight - 2);
    }

    public void SelectLetterMovementType(LetterMovementType type)
    {
        LevelEditorPlaySound("sndListClick", MixerPath.LevelEditorInspectorPanel);
        // The picker has the new type before onEndEdit tells others about it.
        letterMovementPicker.SetLetterMovementType(type);
        letterMovementPicker.onEndEdit?.Invoke(type);
        Hide();
    }

    /// <summary>
    /// Nothing to prepare, as the buttons depend on the types passed at each opening.
    /// </summary>
    protected override void Build() { }
}
