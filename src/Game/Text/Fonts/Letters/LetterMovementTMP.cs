namespace Zomvara;

/// <summary>The same for a rich text. Letters are counted as they are read, without tags, and moved in place.</summary>
public sealed class LetterMovementTMP : Component
{
    public LetterMovementController movementController = null!;

    private RichText text = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        text = GetComponent<RichText>()!;
        text.ForceMeshUpdate();
    }

    public void UpdateGraphic()
    {
        if (text.text.Length == 0)
            return;
        text.ForceMeshUpdate();
        foreach (var (index, offset) in movementController.charOffsets)
            if (index >= 0 && index < text.characterInfo.Count && text.characterInfo[index] is { isVisible: true } letter)
                text.MoveCharacter(letter, offset);
        text.ApplyVertices();
    }
}
