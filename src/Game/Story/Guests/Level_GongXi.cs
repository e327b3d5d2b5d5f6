using ZVLevelEditor;

namespace Zomvara;

/// <summary>Chinese New Year: Rozuv and Vododi are the two ends of a lion, and come out of the dark in the second bar.</summary>
public sealed class Level_GongXi(ZVLevelData data) : LevelBase(data)
{
    private readonly BarTable bars = new();

    public override void Init()
    {
        songsUsed = ["gongxirag2"];
        bars.Before(1, () => Vfx.GetRoomOverlay(0).SetColor(Color.black));
        bars.Before(2, () => Vfx.GetRoomOverlay(0).SetColor(Color.clear));
        bars.At(1, () => game.rooms[0].showTextAboveBeatboxes = game.rooms[1].showTextAboveBeatboxes = true);
    }

    /// <summary>Both lie in their beds from the start, wherever the chart makes the rows.</summary>
    public override IEnumerator<Wait> LoadBigAssets()
    {
        foreach (var row in levelEvents.OfType<LevelEvent_MakeRow>())
        {
            row.executionTime = LevelEventExecutionTime.OnBar;
            row.bar = 1;
        }
        yield break;
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();
}
