/*
 * Plays generated levels twice each and counts the flashes in the pictures that reach the window.
 * Run describes every flicker as level events, either many events in turn or one event that cycles
 * through images. Try writes the level and its pictures to a folder, then plays it with reduced
 * flashing off and on, each time in a new game with a new FlashMeter. The first play must flicker
 * more than the limit and show its pictures unchanged; the second must keep to the limit.
 */
using System.Globalization;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// Plays levels by players that make the whole picture flicker. For players who want a calm picture, at most three flashes a second may be
/// left over a quarter of it. For all others, nothing may change.
/// </summary>
public static class Flashes
{
    private const double PlayedSeconds = 8;
    private const double FrameSeconds = 1.0 / 60;
    /// <summary>
    /// At turns seconds into bars and beats with this and BeatsABar: 0.6 s a beat makes a bar of
    /// 4.8 s. The written level must have the same tempo and bar length, or the events come at
    /// other times than meant.
    /// </summary>
    private const double BeatSeconds = 0.6;
    private const int BeatsABar = 8;
    private const int MostFlashes = 3;
    /// <summary>
    /// Eight changes in successive frames span 7/60 s, about 0.12 s, and make four flashes, one
    /// more than allowed. With 0.85 s from one burst to the next, (int)(8 / 0.85) = 9 bursts fit,
    /// which is 72 events.
    /// </summary>
    private const int ChangesOfBurst = 8;
    private const double SecondsOfBurst = 0.85;
    /// <summary>
    /// Two pictures in turn give 8 flashes a second. With four, as in the quarters, a place is
    /// light once in four pictures, which gives 4 flashes, just enough for the play without calm. A
    /// slower rate would make those patterns miss that figure.
    /// </summary>
    private const int PicturesASecond = 16;

    /// <summary>The flicker begins when the song does, a second after the level.</summary>
    private const double WeakCountsFrom = 2;
    private const int Width = scrVfxControl.CanvasWidth;
    private const int Height = scrVfxControl.CanvasHeight;
    private const string Room = "\"rooms\": [0]";

    /// <summary>Pictures that take turns: how many there are, and how light each is at each place.</summary>
    private static readonly (string Name, int Pictures, Func<int, int, int, byte> Light)[] patterns =
    [
        ("a chessboard of 8 x 4", 2, static (i, x, y) => Chess(i, x, y, 8, 4)),
        ("a chessboard of 16 x 9", 2, static (i, x, y) => Chess(i, x, y, 16, 9)),
        ("a chessboard of 32 x 16", 2, static (i, x, y) => Chess(i, x, y, 32, 16)),
        ("a dark chessboard of 32 x 16", 2, static (i, x, y) => (byte)(Chess(i, x, y, 32, 16) == 0 ? 0 : 140)),
        ("grey blocks", 2, static (i, x, y) => x % 88 < 62 && y % 99 < 70 && i == 0 ? (byte)118 : (byte)0),
        ("lighter blocks on 30 %", 2, static (i, x, y) => (byte)(x % 44 < 24 && y % 33 < 18 && i == 0 ? 180 : 90)),
        ("stripes", 2, static (i, x, _) => If((x / 20 + i) % 2 == 0)),
        ("stripes that move", 4, static (i, x, _) => If((x + 10 * i) / 20 % 2 == 0)),
        ("quarters in turn", 4, static (i, x, _) => If(x / 22 % 4 == i)),
        ("a third of the picture", 2, static (i, x, _) => If(x < Width / 3 && i == 0)),
    ];

    /// <summary>These flicker so weakly that they are softened only when they go on.</summary>
    private static readonly (string Name, int Pictures, Func<int, int, int, byte> Light)[] darkPatterns =
    [
        ("dark rings", 2, static (i, x, y) => Dark((int)(MathF.Sqrt(Square(x - Width / 2) + Square(y - Height / 2)) / 20) % 2 == i)),
        ("dark diagonals", 2, static (i, x, y) => Dark((x + y) / 16 % 2 == i)),
        ("dark blocks on 27 %", 2, static (i, x, y) => Dark(x % 88 < 46 && y % 66 < 35 && i == 0)),
    ];

    /// <summary>
    /// The target "d" of the Tint and SetVisible events. Try adds it to levels whose events name a
    /// target.
    /// </summary>
    private static readonly string decoration = $$"""{ "id": "d", "row": 0, {{Room}}, "filename": "white.png", "visible": true }""";

    public static void Run()
    {
        foreach (var flashes in (int[])[4, 6, 8, 12])
            Try($"background, {flashes} a second", InTurn(flashes, "SetBackgroundColor", "\"color\": \"FFFFFF\"", "\"color\": \"000000\""));
        Try("red background", InTurn(8, "SetBackgroundColor", "\"color\": \"FF0000\"", "\"color\": \"000000\""));
        // Neither colour is black, yet both measures of the meter change: luminance goes from
        // 0.2126 to 0.0722, a step of 0.14, and pure red from 1 to 0.
        Try("red and blue background", InTurn(5, "SetBackgroundColor", "\"color\": \"FF0000\"", "\"color\": \"0000FF\""));
        Try("places", InTurn(8, "SetTheme", "\"preset\": \"TrainDay\"", "\"preset\": \"Matrix\""));
        Try(
            "images behind",
            One("SetBackgroundColor", "\"backgroundType\": \"Image\", \"fps\": 13, \"image\": [\"white.png\", \"black.png\"]")
        );
        // The dots are black in both pictures and so never change, while the white around them
        // flickers at 12 / 2 = 6 flashes a second.
        Try(
            "images with still dots",
            One("SetForeground", "\"contentMode\": \"ScaleToFill\", \"fps\": 12, \"image\": [\"dots.png\", \"black.png\"]")
        );
        Try("short bursts", Bursts());
        Try("images in front", One("SetForeground", "\"fps\": 10, \"image\": [\"white.png\", \"black.png\"]"));
        Try("tinted decoration", InTurn(8, "Tint", "\"target\": \"d\", \"opacity\": 100", "\"target\": \"d\", \"opacity\": 0"));
        TryInTurn(patterns);
        TryInTurn(darkPatterns, WeakCountsFrom);
        Try("hidden decoration", InTurn(8, "SetVisible", "\"target\": \"d\", \"visible\": true", "\"target\": \"d\", \"visible\": false"));
    }

    private static void TryInTurn((string Name, int Pictures, Func<int, int, int, byte> Light)[] all, double countFrom = 0)
    {
        foreach (var (name, pictures, light) in all)
        {
            // Try writes its pictures under these same names, numbered from 0, so the order here
            // must match the order of the functions passed below.
            var files = string.Join(", ", Enumerable.Range(0, pictures).Select(static i => $"\"{i}.png\""));
            Try(
                name,
                One("SetForeground", $"\"contentMode\": \"ScaleToFill\", \"fps\": {PicturesASecond}, \"image\": [{files}]"),
                countFrom,
                [.. Enumerable.Range(0, pictures).Select(i => new Func<int, int, byte>((x, y) => light(i, x, y)))]
            );
        }
    }

    private static string One(string type, string more) => LevelBudgets.Event(1, type, $"{Room}, {more}");

    /// <summary>Two events, each so many times a second.</summary>
    private static string InTurn(int flashes, string type, string first, string second) =>
        string.Concat(
            Enumerable.Range(0, (int)(2 * flashes * PlayedSeconds)).Select(i => At(i / (2.0 * flashes), type, i % 2 == 0 ? first : second))
        );

    /// <summary>Again and again, the background changes in each of a few frames, and then stands still as long as the watch needs to forget.</summary>
    private static string Bursts() =>
        string.Concat(
            Enumerable
                .Range(0, (int)(PlayedSeconds / SecondsOfBurst) * ChangesOfBurst)
                .Select(static i =>
                    At(
                        i / ChangesOfBurst * SecondsOfBurst + i % ChangesOfBurst * FrameSeconds,
                        "SetBackgroundColor",
                        i % 2 == 0 ? "\"color\": \"FFFFFF\"" : "\"color\": \"000000\""
                    )
                )
        );

    /// <summary>
    /// Bars and beats both count from 1. For example, 5.1 s is 8.5 beats, which gives bar 2, beat
    /// 1.5. The invariant culture keeps the decimal point a point, and the comma at the end lets
    /// events be joined directly.
    /// </summary>
    private static string At(double seconds, string type, string more)
    {
        var beat = seconds / BeatSeconds;
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{{ \"bar\": {1 + (int)(beat / BeatsABar)}, \"beat\": {1 + beat % BeatsABar:0.####}, \"type\": \"{type}\", {Room}, {more} }},\n"
        );
    }

    /// <summary>True around the middles of cells of this size. Whoever measures only there sees no flicker.</summary>
    private static bool IsDot(int place, float cell) => MathF.Abs((place + 0.5f) / cell % 1 - 0.5f) * cell < 1.6f;

    /// <summary>
    /// Integer division gives the column and the row of the cell, and the parity of their sum its
    /// colour. Adding the picture's number swaps light and dark, so every cell changes between
    /// pictures 0 and 1.
    /// </summary>
    private static byte Chess(int picture, int x, int y, int columns, int rows) =>
        If((x * columns / Width + y * rows / Height + picture) % 2 == 0);

    private static int Square(int length) => length * length;

    /// <summary>A change from black to this grey is just large enough for a flash.</summary>
    private static byte Dark(bool isGrey) => isGrey ? (byte)110 : (byte)0;

    private static byte If(bool isWhite) => isWhite ? byte.MaxValue : (byte)0;

    private static void Try(string name, string events, double countFrom = 0, params Func<int, int, byte>[] pictures)
    {
        var level = LevelBudgets.Write(events);
        // The replacement relies on the exact text of the empty list in the written level. If that
        // text differs, Replace changes nothing and the events have no target.
        using var folder = new LevelFolder(
            events.Contains("\"target\"") ? level.Replace("\"decorations\": []", $"\"decorations\": [{decoration}]") : level
        );
        AddPicture("white.png", static (_, _) => byte.MaxValue);
        AddPicture("black.png", static (_, _) => 0);
        AddPicture("dots.png", static (x, y) => If(!IsDot(x, Width / 64f) || !IsDot(y, Height / 36f)));
        for (var i = 0; i < pictures.Length; i++)
            AddPicture($"{i}.png", pictures[i]);
        var loud = Play(calm: false, out var changed);
        // Shows that the level really flickers; without this, the calm figure could be met by a
        // level in which nothing happens.
        Figure.AtLeast($"flashes: {name}, as it is", loud, MostFlashes + 1, "a s");
        Figure.AtMost($"flashes: {name}, changed pictures", changed, 0, "", onlyShort: true);
        var when = countFrom > 0 ? " after a second" : "";
        Figure.AtMost($"flashes: {name}, calm{when}", Play(calm: true, out _, countFrom), MostFlashes, "a s");

        void AddPicture(string file, Func<int, int, byte> light)
        {
            // Four bytes a pixel, the fourth being opacity, which is always full. The other three
            // get the same light, so each picture is grey: i / 4 is the pixel, its remainder by
            // Width is x and its quotient y.
            var pixels = new byte[Width * Height * 4];
            for (var i = 0; i < pixels.Length; i++)
                pixels[i] = i % 4 == 3 ? byte.MaxValue : light(i / 4 % Width, i / 4 / Width);
            File.WriteAllBytes(Path.Combine(folder.Folder, file), PictureFile.EncodePng(pixels, Width, Height));
        }

        int Play(bool calm, out int changed, double from = 0)
        {
            changed = 0;
            var meter = new FlashMeter();
            using var play = new Play(folder.Level, pictures: true);
            // Set for both kinds of play, and before the level begins, so that the first frame
            // already follows it.
            Persistence.SetReducedFlash(calm);
            play.Begin();
            for (var t = 0.0; t < PlayedSeconds; t += FrameSeconds)
            {
                play.Frame();
                play.Game.ShowPicture();
                // Counts frames in which the window shows something other than the finished
                // picture. Try asks for 0 of them without calm.
                changed += App.window!.shown == GraphicsDevice.Finished ? 0 : 1;
                // Earlier pictures are played but not shown to the meter, which keeps its highest
                // count to the end: a flash before this time would otherwise count for the whole
                // play.
                if (t >= from)
                    meter.See(App.window.shown!, t);
            }
            return meter.most;
        }
    }
}
