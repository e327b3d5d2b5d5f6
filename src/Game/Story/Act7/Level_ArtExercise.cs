namespace Zomvara;

/// <summary>An art class under a tree. It grows a spurt with each press, in the colour of whoever has pressed.</summary>
public sealed class Level_ArtExercise(ZVLevelData data) : LevelBase(data)
{
    /// <summary>Between two presses the tree only breathes.</summary>
    private const float RestingSpeed = 0.02f;
    private const float SpurtSpeed = 3;
    private const float SpurtSeconds = 0.6f;

    private static ZVProceduralTree? tree => game.rooms[0].proceduralTree;

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (tree is not { } growing || hitType != HitType.Hit || game.rows[beat.rowID].ent is not { character.character: var painter })
            return;
        growing.restColor = RowTones.Patient(painter).Light;
        growing.iterationsPerSecond = SpurtSpeed;
        growing.Edit(nameof(growing.iterationsPerSecond), RestingSpeed, SpurtSeconds, Ease.InQuad);
    }

    public override void preactions()
    {
        if (conductor.barNumber == 1)
            tree?.iterationsPerSecond = RestingSpeed;
    }
}
