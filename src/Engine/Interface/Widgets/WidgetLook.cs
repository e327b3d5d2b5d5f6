namespace Zomvara.Engine;

/// <summary>The look of a widget in each state: its sprite, the colour of its label, and how far the label moves up.</summary>
public sealed class WidgetLook
{
    private readonly Sprite?[] sprites = new Sprite?[5];
    private readonly Color[] words = new Color[5];
    private readonly float[] rises = new float[5];

    /// <summary>States that are not set look like the normal one.</summary>
    public WidgetLook(Sprite? normal, Color wordColor)
    {
        Array.Fill(sprites, normal);
        Array.Fill(words, wordColor);
    }

    public WidgetLook Set(WidgetState state, Sprite? sprite, Color? wordColor = null, float rise = 0)
    {
        sprites[(int)state] = sprite;
        words[(int)state] = wordColor ?? words[0];
        rises[(int)state] = rise;
        return this;
    }

    public Sprite? SpriteOf(WidgetState state) => sprites[(int)state];

    public Color WordColor(WidgetState state) => words[(int)state];

    public float Rise(WidgetState state) => rises[(int)state];
}
