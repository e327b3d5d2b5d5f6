using System.Numerics;

namespace Zomvara;

/// <summary>Sets up two plain outlines, one across and one upwards. Builders call it; in a running game it does nothing.</summary>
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
