/*
 * Plays a song on a single row through a table of bars that Init fills and preactions and actions
 * run. Each section ends the loop of the one before with OffBeat, then sets boxes, sound or bar
 * length and starts its own loop. An entry that moves must take its OffBeat with it, or two loops
 * would share the row.
 */
namespace Zomvara;

/// <summary>A test bed: one row whose beats, boxes and sound change with the song.</summary>
public sealed class Level_Lean : LevelBase
{
    private const float BPM = 98;
    private const string Credit = "\"Don't Watch\", played by the house band";

    private readonly BarTable bars = new();

    /// <summary>
    /// Looked up anew on each use. SetUp already gives it a sound before bar 1, while MakeRow
    /// follows before bar 2.
    /// </summary>
    private static Row bed => game.rows[1];

    public override void Init()
    {
        songsUsed = ["sndLeanOn"];
        bars.Before(1, SetUp);
        bars.Before(2, static () => game.MakeRow(RowType.Classic, 1, 1));
        bars.Before(2, static () => Skip("-x-x-x"));
        bars.Before(3, static () => LEDSign.status = "Press space on the clap!");
        bars.Before(5, () => OnBeatClassic(1, 1, 0, 0.375f));

        bars.Before(13, static () => scrExecuteOnEveryHB.Add(Shake));
        bars.Before(13, () => OffBeat(1));
        // Bars 13 and 14 are 8 crotchets long; the next ChangeBed, before bar 15, goes back to 4.
        bars.Before(13, static () => ChangeBed(8, "------", "sndKick"));
        bars.Before(13, () => OnBeatClassic(2, 1, 0));

        bars.Before(15, static () => ChangeBed(4, "-xx-xx", "sndStick"));
        bars.Before(15, () => OffBeat(2));
        // Loop 3 is laid twice, at beats 0 and 2, which fills the bar of 4 crotchets with two
        // quick counts.
        bars.Before(15, () => OnBeatClassic(3, 1, 0, 0.25f));
        bars.Before(15, () => OnBeatClassic(3, 1, 2, 0.25f));

        bars.Before(18, () => OffBeat(3));
        bars.Before(18, static () => Skip("------"));
        bars.Before(18, () => OnBeatClassic(4, 1, 0, 0.5f));
        bars.Before(19, static () => bed.rowSound = "sndKick");
        bars.Before(19, () => OffBeat(4));
        bars.Before(19, () => OnBeatClassic(5, 1, 0, 0.5f, beatType: SwingBeatType.SwingSimpleThird));

        bars.Before(23, () => OffBeat(5));
        bars.Before(23, static () => ChangeBed(4, "-xx-xx", "sndStick"));
        // Loop 3 keeps its beats from bar 15, so OnBeat needs only its number. Its boxes and sound
        // belong to the row and had to be set again above. Loop 4 returns the same way at bar 26.
        bars.Before(23, () => OnBeat(3));
        bars.Before(26, () => OffBeat(3));
        bars.Before(26, static () => Skip("------"));
        bars.Before(26, () => OnBeat(4));
        bars.Before(27, () => OffBeat(4));

        bars.At([27, 28, 29], StoryStage.AdvanceRank);
        bars.At(27, Shake);
    }

    public override void preactions() => bars.StartPrebar();

    public override void actions() => bars.StartBar();

    private void SetUp()
    {
        Vfx.SetSpriteMode(scrVfxControl.SpriteMode.Glow, Color.white, scrVfxControl.AllRooms, 1, resetOverrides: false);
        LEDSign.status = Credit;
        conductor.SetBPM(BPM);
        PlayMusic(songsUsed![0]);
        conductor.crotchetsPerBar = 4;
        Vfx.BgColor(Color.black, 0);
        Vfx.SetVignette(true, 0);
        Vfx.AddBg("many_notes_tile", 2, 2);
        // The faster a layer moves, the lower its order: speeds 1, 2 and 3 get 4, 3 and 2.
        for (var i = 0; i < 3; i++)
            Vfx.AddBg($"Matrix/{i}", 0, i + 1).SetBackgroundOrder(4 - i);
        bed.rowSound = "sndStick";
    }

    private static void ChangeBed(int crotchetsPerBar, string boxes, string sound)
    {
        conductor.crotchetsPerBar = crotchetsPerBar;
        Skip(boxes);
        bed.rowSound = sound;
    }

    private static void Skip(string boxes) => bed.SetBeatSkipsLegacy(boxes, 0);

    private static void Shake() => Vfx.ShakeCamSmooth(0.3f, 2, 0);
}
