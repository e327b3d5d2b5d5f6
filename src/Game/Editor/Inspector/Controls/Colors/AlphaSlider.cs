/*
 * Ties a slider to the alpha of a colour wheel in both directions. A move of the slider gives the
 * wheel's colour a new alpha, and at the end of a frame the slider takes over the alpha that the
 * wheel then has.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Sets how clear the colour of a colour wheel is.</summary>
public sealed class AlphaSlider : ZVEditorBase
{
    public CUIColorPicker cuiColorPicker = null!;
    public Slider slider = null!;

    public static AlphaSlider Make(Transform parent, CUIColorPicker wheel) =>
        GameObject.Assemble(() =>
        {
            var slider = UI.Slider(parent, "Alpha", 0, 1, 1);
            return slider.gameObject.AddComponent<AlphaSlider>(a =>
            {
                a.cuiColorPicker = wheel;
                a.slider = slider;
                slider.onValueChanged = _ => a.UpdateResultAlpha();
            });
        });

    /// <summary>
    /// The Color setter also updates the wheel's result and, if the colour differs, calls its
    /// callback.
    /// </summary>
    public void UpdateResultAlpha() => cuiColorPicker.Color = cuiColorPicker.Color.WithAlpha(slider.value);

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        slider.SetSilently(cuiColorPicker.Color.a);
    }
}
