/*
 * Builds a still scene once, before bar 1: SetUp starts the song, makes a row for each patient and
 * dresses the rooms. After that only the table of bars acts, showing all four rooms at bar 1 and
 * advancing the rank at bars 32 and 33.
 */
namespace Zomvara;

/// <summary>A test bed for four rooms at once, each with a row, a background and a colour of its own. It lays no beats.</summary>
public sealed class Level_FinalRemix : LevelBase
{
    private const float BPM = 200;
    private const float RainSpeed = 100_000;

    /// <summary>
    /// The place in this list gives the row number and Room the room, so the two differ: the girl
    /// in room 0 has row 3.
    /// </summary>
    private static readonly (Character Patient, int Room)[] patients =
    [
        (Character.Samurai, 2),
        (Character.Boy, 1),
        (Character.Girl, 0),
        (Character.Samurai, 3),
    ];

    private readonly BarTable bars = new();

    public override void Init()
    {
        songsUsed = ["sndLeanOn"];
        heartExplodeType = HeartExplodeType.Instant;
        multiroom = true;
        bars.Before(1, SetUp);
        bars.At(1, static () => Vfx.ShowRooms("0,1,2,3"));
        bars.At([32, 33], StoryStage.AdvanceRank);
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    private void SetUp()
    {
        conductor.SetBPM(BPM);
        PlayMusic(songsUsed![0]);
        for (var i = 0; i < patients.Length; i++)
            game.MakeRow(
                RowType.Classic,
                i + 1,
                1,
                patients[i].Patient,
                multiplayer: ZVPlayer.BOTH,
                shadowOrHostRow: 2,
                room: patients[i].Room
            );
        Vfx.AddBg("IntimateRain", RainSpeed, RainSpeed, room: 1).SetAlpha(0.2f);
        Vfx.AddBg("Sakura/5", 0, 0, room: 3);
        Vfx.AddBg("Sakura/5", 0, 0);
        // Three layers with speeds 1, 2 and 3, so that they slide past each other.
        for (var i = 0; i < 3; i++)
            Vfx.AddBg($"Matrix/{i}", 0, i + 1, room: 2);
        Vfx.BgColor(0xFF0000FF, 1);
        Vfx.BgColor(0xFFCD661D, 2);
        Vfx.BgColor(0xFF6495ED, 3);
    }
}
