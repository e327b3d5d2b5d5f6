namespace Zomvara;

/// <summary>A test bed for held beats: a short one in each bar, and a slower one for the second player. It has no end.</summary>
public sealed class Level_djtest : LevelBase
{
    private const float BPM = 65;

    public override void preactions()
    {
        if (conductor.barNumber != 1)
            return;
        conductor.SetBPM(BPM);
        PlayMusic("sndMurmurs");
        Vfx.AddBg("many_notes_tile_filled", 1, 1);
        game.MakeRow(RowType.Hold, 1, 1, Character.Politician);
        game.MakeRow(RowType.Hold, 2, 1, Character.Farmer, multiplayer: ZVPlayer.P2);
        game.OnBeatHold(1, 1, 0, 1);
        game.OnBeatHold(2, 2, 0, 2);
    }
}
