using System.Numerics;

namespace Zomvara.Engine;

/// <summary>A text whose letters can be counted without their tags and moved in place.</summary>
public sealed class RichText : Text
{
    private readonly List<RichCharacter> characters = [];

    /// <summary>The shown characters without tags, as of the last <see cref="ForceMeshUpdate"/>.</summary>
    public IReadOnlyList<RichCharacter> characterInfo => characters;

    public static new RichText Make(
        Transform? parent,
        string name,
        string text = "",
        TextAnchor alignment = TextAnchor.UpperLeft,
        Color? color = null
    ) => RectTransform.Make(name, parent).gameObject.AddComponent<RichText>(t => t.SetUp(text, alignment, color));

    /// <summary>Builds the letters again, each at its own position.</summary>
    public void ForceMeshUpdate()
    {
        BuildShape();
        var laid = layout;
        characters.Clear();
        var line = 0;
        for (var c = 0; c < laid.characterCountVisible; c++)
        {
            while (line + 1 < laid.lines.Count && laid.lines[line + 1].startCharIndex <= c)
                line++;
            if (laid.IsTagLetter(c))
                continue;
            var visible = laid.characters[c].width > 0 && !char.IsWhiteSpace(text[c]);
            characters.Add(new RichCharacter(text[c], c, c * TextLayout.VerticesPerCharacter, line, visible));
        }
    }

    /// <summary>Moves a character. Call <see cref="ApplyVertices"/> after the last one.</summary>
    public void MoveCharacter(in RichCharacter character, Vector3 by)
    {
        var all = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Shape);
        if (character.vertexIndex + TextLayout.VerticesPerCharacter > all.Length)
            return;
        foreach (ref var v in all.Slice(character.vertexIndex, TextLayout.VerticesPerCharacter))
            v.position += by;
    }

    public void ApplyVertices() => ShapeWasEdited();
}
