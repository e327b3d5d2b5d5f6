using System.Numerics;

namespace Zomvara;

/// <summary>Adds a horizontal and a vertical outline when a builder calls <see cref="SetUp"/>.</summary>
public sealed class DoubleOutline : Component
{
    public Color color = Color.black;
    public float distance = 2;

    public void SetUp()
    {
        while (gameObject.GetComponents<Outline>().Count < 2)
            gameObject.AddComponent<Outline>();
        var first = true;
        foreach (var outline in gameObject.GetComponents<Outline>())
        {
            outline.effectColor = color;
            outline.effectDistance = first ? new Vector2(distance, 0) : new Vector2(0, distance);
            first = false;
        }
    }
}
