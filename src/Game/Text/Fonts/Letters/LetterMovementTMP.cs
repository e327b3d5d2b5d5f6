namespace Zomvara;

/// <summary>Moves the letters of a rich text by the offsets of their controller. Letters are counted without tags.</summary>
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
