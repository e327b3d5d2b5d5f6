namespace Zomvara;

/// <summary>An art class under a tree. It grows a spurt with each press, in the colour of whoever has pressed.</summary>
public sealed class Level_ArtExercise(ZVLevelData data) : LevelBase(data)
{
    /// <summary>Between two presses the tree only breathes.</summary>
    private const float RestingSpeed = 0.02f;
    private const float SpurtSpeed = 3;
    private const float SpurtSeconds = 0.6f;

    /// <summary>The newest branches grow above the beds.</summary>
    private const float Raised = 0.26f;

    private static ZVProceduralTree? tree => game.rooms[0].proceduralTree;

    public override void preactions()
    {
        if (conductor.barNumber != 1 || tree is not { } young)
            return;
        young.iterationsPerSecond = RestingSpeed;
        young.raised = Raised;
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (hitType == HitType.Hit)
            Grow(beat.rowID);
    }

    /// <summary>The chart calls it for the teacher, whose strokes the computer draws.</summary>
    [LevelCall]
    public void Grow(int row)
    {
        if (tree is not { } growing || game.rows.ElementAtOrDefault(row)?.ent is not { character.character: var painter })
            return;
        var tones = RowTones.Patient(painter);
        growing.restColor = tones.Light;
        growing.pulseColor = tones.Shade;
        growing.iterationsPerSecond = SpurtSpeed;
        growing.Edit(nameof(growing.iterationsPerSecond), RestingSpeed, SpurtSeconds, Ease.InQuad);
    }
}
