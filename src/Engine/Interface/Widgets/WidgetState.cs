/*
 * Numbers widget states 0 to 4 as indexes into WidgetLook's five-element arrays.
 */
namespace Zomvara.Engine;

public enum WidgetState
{
    /// <summary>
    /// Must stay 0, because WidgetLook.Set falls back to words[0].
    /// </summary>
    Normal,
    Highlighted,
    Pressed,
    Selected,
    Disabled,
}
