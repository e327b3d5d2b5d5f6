using System.Runtime.InteropServices;

namespace Zomvara;

/// <summary>
/// Hides the letters of a text that are not typed yet. They keep their places, so no word jumps to the next line while it is typed.
/// </summary>
public sealed class TypedLetters : MeshEffect
{
    private const uint WithoutAlpha = 0x00FFFFFF;

    private int begin;
    private int end = int.MaxValue;

    /// <summary>Shows the text up to this character, counted with its tags.</summary>
    public void ShowUpTo(int character)
    {
        end = character;
        MarkDirty();
    }

    /// <summary>Hides what stands before this character: earlier pages of the text.</summary>
    public void ShowFrom(int character)
    {
        begin = character;
        MarkDirty();
    }

    public override void ModifyMesh(List<UIVertex> vertices)
    {
        var all = CollectionsMarshal.AsSpan(vertices);
        Hide(all[..IndexOf(begin, all.Length)]);
        Hide(all[IndexOf(end, all.Length)..]);
    }

    private static int IndexOf(int character, int length) => (int)Math.Min((long)character * TextLayout.VerticesPerCharacter, length);

    private static void Hide(Span<UIVertex> vertices)
    {
        foreach (ref var vertex in vertices)
            vertex.color &= WithoutAlpha;
    }
}
