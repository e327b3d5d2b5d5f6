/*
 * Connects a ColorPicker to a colour property. The picker holds the colour as text, and its
 * colorOrPalette converts in both directions, so UpdateUI and Save pass the event's value through
 * it.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>A colour of the author's own or one of the level's palette.</summary>
public sealed class PropertyControl_Color : PropertyControl
{
    public ColorPicker colorPicker = null!;

    public override GameObject controlObject => colorPicker.gameObject;

    public override void AddListeners(ChangeAction action)
    {
        colorPicker = ColorPicker.Make(transform, "Color");
        // Has to be set before the first UpdateUI, as the picker uses it to encode and show the
        // colour.
        colorPicker.storesAlpha = ((ColorPropertyInfo)underlying).hasAlpha;
        var side = ((ColorAttribute)propertyInfo.controlAttribute).alignToLeft ? Corner.MiddleLeft : Corner.MiddleRight;
        ((RectTransform)colorPicker.transform).Put(side, 0, 0, ColorPicker.Width, UI.FieldHeight);
        // The new text isn't needed here, because Save reads the colour from the picker.
        colorPicker.onEndEdit = _ => action(null, "sndEditorValueChange");
    }

    public override void UpdateUI(LevelEvent_Base levelEvent) => colorPicker.colorOrPalette = (ColorOrPalette)GetEventValue(levelEvent)!;

    public override void Save(LevelEvent_Base levelEvent) => SetEventValue(levelEvent, colorPicker.colorOrPalette);
}
