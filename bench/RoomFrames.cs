using System.Diagnostics;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// Measures whole frames of levels with rooms, until their drawing is finished, in a window with three pixels for each unit. Figures are
/// ratios to a plain frame in the same run, because the processor may be doing the drawing.
/// </summary>
public static class RoomFrames
{
    /// <summary>
    /// What the ward and the ward in four bands took when these figures were set, in milliseconds. They are drawn faster now, which must not make
    /// all others count as slower.
    /// </summary>
    private const double WardThen = 2.5;
    private const double BandsThen = 3.3;

    private const string OnTwoProcessors = "rooms on two processors";
    private const int PixelsAUnit = 3;
    private const int Rounds = 20;
    private const int FramesARound = 12;
    private const int WarmUpFrames = 10;

    private static readonly string text = """
        { "settings": { "version": 67, "song": "Rooms", "rankMaxMistakes": [20, 15, 10, 5], "rankDescription": ["", "", "", "", "", ""] },
        "rows": [ROWS], "decorations": [],
        "events": [{ "bar": 1, "y": 0, "type": "PlaySong", "song": { "filename": "sndTutorial" }, "bpm": 120 }],
        "conditionals": [], "bookmarks": [], "colorPalette": [] }
        """.Replace(
        "ROWS",
        string.Join(
            ',',
            Enumerable
                .Range(0, GC.RoomsCount)
                .Select(static i =>
                    $$"""{ "rooms": [{{i}}], "row": {{i}}, "rowType": "Classic", "player": "P1", "character": "Samurai", "pulseSound": "Shaker" }"""
                )
        )
    );

    public static void Run()
    {
        // Two processors spend most of a frame on drawing. With more of them, the work that isn't shared counts more.
        Figure.AtMost("rooms: four as bands, against one, on two processors", Child.Run(OnTwoProcessors, processors: 2)[0], 1.4, "x");
        Figure.AtMost("rooms: bloom on four, against none", MeasureBands().Bloom, 1.5, "x");
    }

    /// <summary>Measures the four bands if the argument asks for that.</summary>
    public static bool RunChild(string argument)
    {
        if (argument != OnTwoProcessors)
            return false;
        Child.Answer(MeasureBands().Bands);
        return true;
    }

    /// <summary>
    /// Four rooms as bands, against one room that fills the screen with as many pixels, and bloom on all four against none.
    /// </summary>
    private static (double Bands, double Bloom) MeasureBands()
    {
        using var play = Start();
        foreach (var room in play.Scene.rooms)
            room.ShowThemeBackgrounds(ZVTheme.HospitalWard);
        var (one, bands, glowing) = (double.MaxValue, double.MaxValue, double.MaxValue);
        // The processor's speed changes between the rounds, so each one is compared with itself.
        var ratios = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
        {
            Show("0,1d,2d,3d");
            var oneNow = Measure(play);
            Show("0,1,2,3");
            var bandsNow = Measure(play);
            ratios[round] = bandsNow / oneNow;
            one = Math.Min(one, oneNow);
            bands = Math.Min(bands, bandsNow);
            foreach (var room in play.Scene.rooms)
                room.AddThemeFX(ZVThemeFX.Bloom, effectIntensity: 0.02f, extra: 0.3f);
            glowing = Math.Min(glowing, Measure(play));
            foreach (var room in play.Scene.rooms)
                room.DisableThemeFX(ZVThemeFX.Bloom);
        }
        Console.WriteLine($"rooms: one {one:0.00} ms, four bands {bands:0.00} ms, with bloom {glowing:0.00} ms");
        Array.Sort(ratios);
        return (ratios[Rounds / 2], glowing / Math.Max(bands, BandsThen));

        void Show(string order)
        {
            ZVBase.Vfx.roomsAnimationDuration = 0;
            ZVBase.Vfx.ShowRooms(order);
        }
    }

    /// <summary>Each theme against the ward by day.</summary>
    public static void RunThemes()
    {
        using var play = Start();
        var room = play.Scene.rooms[0];
        foreach (var theme in Enum.GetValues<ZVTheme>())
            Compare(play, "theme " + theme, () => room.ShowThemeBackgrounds(theme), () => room.ShowThemeBackgrounds(ZVTheme.HospitalWard));
        Figure.PrintMet("themes: ");
    }

    /// <summary>Each effect in the ward against the ward without any.</summary>
    public static void RunEffects()
    {
        using var play = Start();
        var room = play.Scene.rooms[0];
        room.ShowThemeBackgrounds(ZVTheme.HospitalWard);
        foreach (var fx in Enum.GetValues<ZVThemeFX>())
            if (fx is not (ZVThemeFX.DisableAll or ZVThemeFX.CutsceneMode or ZVThemeFX.MiawMiaw))
                Compare(play, "effect " + fx, () => room.AddThemeFX(fx, 1, 1, 0.5f, 0.5f), () => room.DisableThemeFX(fx));
        Figure.PrintMet("effects: ");
    }

    /// <summary>Four windows that circle on the desktop that the game draws, against the same level on the plain screen.</summary>
    public static void RunWindows()
    {
        const string Dance =
            """, { "bar": 1, "tab": "Windows", "y": 3, "type": "NewWindowDance", "preset": "Ellipse", "amplitudeVector": [20, 20], "speed": 10 }""";
        using var play = Start(text.Replace("\"bpm\": 120 }", "\"bpm\": 120 }" + Dance));
        foreach (var room in play.Scene.rooms)
            room.ShowThemeBackgrounds(ZVTheme.HospitalWard);
        var windows = play.Scene.windowChoreographer!;
        foreach (var dancer in windows.dancers)
            dancer.SetVisible(true);
        Compare(play, "windows: four with one picture", () => Show(true, apart: false), () => Show(false, apart: false));
        Compare(play, "windows: four with a room each", () => Show(true, apart: true), () => Show(false, apart: false));
        Figure.PrintMet("windows: ");

        void Show(bool show, bool apart)
        {
            for (var i = 0; i < windows.dancers.Length; i++)
                windows.SetWindowContentToRoom(i, apart ? i : scrVfxControl.AllRooms);
            windows.setup = show;
            play.Scene.simulateWD!.gameObject.SetActive(show);
        }
    }

    private static void Compare(Play play, string name, Action change, Action back)
    {
        const double most = 2;
        var (plain, changed, bytes) = (double.MaxValue, double.MaxValue, long.MaxValue);
        double Ratio() => changed / Math.Max(plain, WardThen);
        // On a busy machine a single slow round says nothing.
        for (var round = 0; round < 2 || round < Rounds && (Ratio() > most || bytes > 0); round++)
        {
            back();
            plain = Math.Min(plain, Measure(play));
            change();
            changed = Math.Min(changed, Measure(play));
            bytes = Math.Min(bytes, Allocated(play));
        }
        back();
        Figure.AtMost(name, Ratio(), most, "x", onlyShort: true);
        Figure.AtMost(name + ": memory of a frame", bytes, 0, "bytes", onlyShort: true);
    }

    /// <summary>The milliseconds of the fastest frame.</summary>
    private static double Measure(Play play)
    {
        for (var i = 0; i < WarmUpFrames; i++)
            play.Frame();
        var best = double.MaxValue;
        for (var i = 0; i < FramesARound; i++)
        {
            GraphicsDevice.Finish();
            var began = Stopwatch.GetTimestamp();
            play.Frame();
            GraphicsDevice.Finish();
            best = Math.Min(best, Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        }
        return best;
    }

    /// <summary>The least memory that one of some frames takes. Beats and events may need some.</summary>
    private static long Allocated(Play play)
    {
        var least = long.MaxValue;
        for (var i = 0; i < FramesARound; i++)
        {
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            play.Frame();
            least = Math.Min(least, System.GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }

    private static Play Start(string? level = null)
    {
        var options = GameStart.Options with
        {
            width = PixelsAUnit * scrVfxControl.CanvasWidth,
            height = PixelsAUnit * scrVfxControl.CanvasHeight,
        };
        var play = new Play(options, level ?? text, pictures: true, AudioMode.NotesOnly, []);
        DebugSettings.instance.Debug = false;
        DebugSettings.instance.Auto = true;
        play.Begin();
        return play;
    }
}
