namespace Zomvara.Engine;

/// <summary>A widget's tint in each state. Change one with <c>colors = colors with { normal = ... }</c>.</summary>
public readonly record struct ColorSet(Color normal, Color highlighted, Color pressed, Color selected, Color disabled)
{
    /// <summary>No tint. Only the sprites show the state.</summary>
    public static readonly ColorSet White = All(Color.white);

    public static ColorSet All(Color color) => new(color, color, color, color, color);

    public Color this[WidgetState state] =>
        state switch
        {
            WidgetState.Highlighted => highlighted,
            WidgetState.Pressed => pressed,
            WidgetState.Selected => selected,
            WidgetState.Disabled => disabled,
            _ => normal,
        };
}
