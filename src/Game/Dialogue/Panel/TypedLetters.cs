using System.Runtime.InteropServices;

namespace Zomvara;

/// <summary>
/// Hides the letters of a text that are not typed yet. They keep their places, so no word jumps to the next line while it is typed.
/// </summary>
public sealed class TypedLetters : MeshEffect
{
    private const uint WithoutAlpha = 0x00FFFFFF;

    private int end = int.MaxValue;

    /// <summary>Shows the text up to this character, counted with its tags.</summary>
    public void ShowUpTo(int character)
    {
        end = character;
        MarkDirty();
    }

    public override void ModifyMesh(List<UIVertex> vertices)
    {
        var all = CollectionsMarshal.AsSpan(vertices);
        var first = (long)end * TextLayout.VerticesPerCharacter;
        if (first < all.Length)
            foreach (ref var vertex in all[(int)first..])
                vertex.color &= WithoutAlpha;
    }
}
