namespace Zomvara;

/// <summary>An art class under a tree. Whoever makes a stroke paints leaves onto it.</summary>
public sealed class Level_ArtExercise(ZVLevelData data) : LevelBase(data)
{
    private PaintedTree? tree;

    public override void preactions()
    {
        if (conductor.barNumber != 1 || tree is not null)
            return;
        // The place has a tree of its own, which grows wild.
        if (game.rooms[0].proceduralTree is { } wild)
            wild.HideTree();
        tree = new PaintedTree();
    }

    public override void OnHit(HitType hitType, Beat beat)
    {
        if (hitType == HitType.Hit)
            Paint(beat.rowID);
    }

    /// <summary>The chart calls it for the teacher, whose strokes the computer makes.</summary>
    [LevelCall]
    public void Paint(int row)
    {
        if (game.rows.ElementAtOrDefault(row)?.ent is { character.character: var painter })
            tree?.Paint(painter);
    }

    /// <summary>The class goes on by lamplight.</summary>
    [LevelCall]
    public void SetEvening(bool evening) => tree?.SetEvening(evening);
}
