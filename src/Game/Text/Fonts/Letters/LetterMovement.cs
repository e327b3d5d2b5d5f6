using System.Runtime.InteropServices;

namespace Zomvara;

/// <summary>
/// Moves the letters of a plain text by the offsets of their controller. Letters are counted in the string, with its tags.
/// </summary>
public sealed class LetterMovement : MeshEffect
{
    public LetterMovementController movementController = null!;

    public void UpdateGraphic() => MarkDirty();

    public override void ModifyMesh(List<UIVertex> vertices)
    {
        if (GetComponent<Text>() is not { } text)
        {
            Log.Warning("LetterMovement: Missing Text component");
            return;
        }
        var all = CollectionsMarshal.AsSpan(vertices);
        foreach (var (index, offset) in movementController.charOffsets)
        {
            var first = index * TextLayout.VerticesPerCharacter;
            if (index < 0 || index >= text.text.Length || first + TextLayout.VerticesPerCharacter > all.Length)
                continue;
            foreach (ref var v in all.Slice(first, TextLayout.VerticesPerCharacter))
                v.position += offset;
        }
    }
}
