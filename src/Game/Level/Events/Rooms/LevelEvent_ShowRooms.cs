/*
 * Shows the chosen rooms and shares the screen's height out among them. Prepare turns the room
 * list into shown and order, which Run needs, so it has to come first. Run then passes the order
 * and the heights from ProcessHeights to Vfx and has the rows and strips repositioned.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Chooses which rooms are seen, and how high each one is.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRooms)]
public sealed class LevelEvent_ShowRooms : LevelEvent_Base, IDurationHaver
{
    /// <summary>The height of each room, in percent of the screen. Rooms with 0 share the space that the others leave.</summary>
    [JsonProperty, FixedLength(ZVEditorConstants.RoomCount), ShowRooms]
    public int[] heights { get; set; } = [0, 0, 0, 0];

    [JsonProperty("transitionTime"), InputField("beats")]
    public float duration { get; set; } = 1;

    [JsonProperty]
    public Ease ease { get; set; } = Ease.InOutSine;

    private int[] shown = [];
    private string order = "";

    public override IEnumerator<Wait> Prepare()
    {
        shown = [.. Enumerable.Range(0, ZVEditorConstants.RoomCount).Where(rooms.Contains)];
        // Hidden rooms stay in the list, marked with a d: showing rooms 0 and 2 gives 0,1d,2,3d.
        order = string.Join(',', Enumerable.Range(0, ZVEditorConstants.RoomCount).Select(r => shown.Contains(r) ? $"{r}" : $"{r}d"));
        if (rooms.Length == 0)
            Log.Warning("Show Rooms event has no rooms to be shown.");
        return base.Prepare();
    }

    public override void Run() =>
        RunOnBeat(() =>
        {
            // ProcessHeights reads shown[0], so it can't take an empty list.
            if (shown.Length == 0)
                return;
            Vfx.roomsAnimationDuration = Seconds(duration);
            Vfx.ShowRooms(order, ProcessHeights(shown, [.. heights.Select(static h => (float)h)]), ease);
            game.RepositionRowsAndStrips(instant: false);
        });

    /// <summary>Works out each room's share of the screen. Together the rooms fill it.</summary>
    public static float[] ProcessHeights(int[] shown, float[] wished)
    {
        var result = new float[ZVEditorConstants.RoomCount];
        foreach (var room in shown)
            result[room] = MathF.Max(0, wished[room]);
        var sum = 0f;
        foreach (var room in shown)
            sum += result[room];
        var open = shown.Count(room => result[room] == 0);
        foreach (var room in shown)
        {
            // Heights 30, 0 and 0 leave 70, so the two open rooms get 35 each. Heights 150 and 50
            // shrink to 75 and 25. With no open room, every shown height is above 0, so the
            // division by sum can't be by 0.
            if (open == 0 || sum > 100)
                result[room] = 100 / sum * result[room];
            else if (result[room] == 0)
                result[room] = (100 - sum) / open;
        }
        // Rounding can leave the total just under 100; the first shown room takes the rest.
        var total = result[0] + result[1] + result[2] + result[3];
        if (total < 100)
            result[shown[0]] += 100 - total;
        return Array.ConvertAll(result, static h => h * 0.01f);
    }
}
