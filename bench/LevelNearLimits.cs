using System.Diagnostics;
using Zomvara.Engine.Tests;
using Zomvara.Game.Tests.Runtime;

namespace Zomvara.Bench;

/// <summary>
/// Plays levels whose pictures and sounds just fit the budget, with everything drawn and mixed. Each runs in a process of its own, whose
/// highest use of memory is measured. Without a graphics card, the textures count too.
/// </summary>
public static class LevelNearLimits
{
    private const string Argument = "child:near-limits";
    private const int PictureSide = 4096;
    private const double PlayedSeconds = 12;
    private const double FrameSeconds = 1.0 / 60;

    /// <summary>A gigabyte, counted like the limits in <see cref="LevelBudget"/>.</summary>
    private const double MaxMegabytes = (1 << 30) / 1e6;

    /// <summary>Of a longer sound, only a part is in memory.</summary>
    private const int MaxSoundSeconds = 600;

    private const string LongSong = "long-song";
    private const int SongMinutes = 40;
    private const int SongPictures = 300;
    private const int SongEvents = 9740;
    private const int LastBar = 400;

    /// <summary>As many pixels as 480 x 270</summary>
    private const int SongPictureSide = 360;

    private const string LongTexts = "long-texts";
    private const int Texts = 15;
    private const double TextSeconds = 2;

    /// <summary>The text's second piece and what marks it fit, too.</summary>
    private const int LettersOfText = LevelBudget.MaxText - 10;

    public static void Run()
    {
        var song = Child.Run(Argument + LongSong);
        Figure.AtMost($"a song of {SongMinutes} minutes: memory", song[0], MaxMegabytes, "MB");
        Figure.AtMost($"a song of {SongMinutes} minutes: off after a jump to bar {LastBar}", song[1], 2, "samples");
        Figure.AtMost($"{Texts} floating texts of {LettersOfText} letters: memory", Child.Run(Argument + LongTexts)[0], MaxMegabytes, "MB");
        var most = (int)(LevelBudget.MaxDecodedBytes / BytesOf(PictureSide));
        foreach (
            var (pictures, side) in ((int, int)[])
                [(0, PictureSide), (most / 2, PictureSide), (most, PictureSide), (1, PictureFile.LargestSquare)]
        )
            Figure.AtMost(
                $"a level just under its limits: memory, {pictures} pictures of {side} x {side}",
                Child.Run($"{Argument}{pictures}x{side}")[0],
                MaxMegabytes,
                "MB"
            );
    }

    public static bool RunChild(string argument)
    {
        if (!argument.StartsWith(Argument, StringComparison.Ordinal))
            return false;
        Log.ToConsole = false;
        if (argument.EndsWith(LongSong, StringComparison.Ordinal))
        {
            PlayLongSong();
            return true;
        }
        if (argument.EndsWith(LongTexts, StringComparison.Ordinal))
        {
            PlayLongTexts();
            return true;
        }
        var numbers = argument[Argument.Length..].Split('x');
        var (pictures, side) = (int.Parse(numbers[0]), int.Parse(numbers[1]));
        // The files are mono, and a decoded sample takes two bytes.
        var seconds = (int)((LevelBudget.MaxDecodedBytes - pictures * BytesOf(side)) / (Audio.SampleRate * 2));
        var sounds = seconds / MaxSoundSeconds + 1;
        using var folder = new LevelFolder(LevelBudgets.Write(Events(pictures, sounds)));
        folder.AddPicture("0.png", side);
        for (var i = 1; i < pictures; i++)
            File.Copy(Path.Combine(folder.Folder, "0.png"), Path.Combine(folder.Folder, $"{i}.png"));
        for (var i = 0; i < sounds; i++)
            folder.AddSilence($"{i}.wav", seconds / sounds);
        using var play = new Play(folder.Level, pictures: true, AudioMode.Offline);
        if (scnGame.instance is null)
            throw new InvalidOperationException("The level was refused: " + string.Join(' ', play.Complaints));
        play.Begin();
        for (var t = 0.0; t < PlayedSeconds; t += FrameSeconds)
            play.Frame();
        Child.Answer(Process.GetCurrentProcess().PeakWorkingSet64 / 1e6);
        return true;
    }

    private static long BytesOf(int side) => 4L * side * side;

    /// <summary>The level is large but honest: many small pictures, and a song that would take 400 MB as a whole.</summary>
    private static void PlayLongSong()
    {
        var kinds = new[]
        {
            ("PulseCamera", "\"rooms\": [0], \"count\": 1, \"frequency\": 1"),
            ("MoveRow", "\"row\": 0, \"rowPosition\": [40, 50], \"duration\": 1"),
            ("AddClassicBeat", "\"row\": 0, \"tick\": 0.5"),
            ("TintRows", "\"row\": 0, \"rooms\": [0], \"tint\": true"),
        };
        var events = string.Concat(
            Enumerable
                .Range(0, SongEvents)
                .Select(i => LevelBudgets.Event(1 + i / 20, kinds[i % kinds.Length].Item1, kinds[i % kinds.Length].Item2))
        );
        using var folder = new LevelFolder(
            LevelBudgets.Write(
                "{ \"bar\": 1, \"beat\": 1, \"type\": \"PlaySong\", \"song\": { \"filename\": \"song.ogg\" }, \"bpm\": 100 },"
                    + LevelBudgets.Event(
                        1,
                        "SetForeground",
                        $"\"rooms\": [0], \"fps\": 12, \"image\": [{LevelBudgets.Names(SongPictures, "png")}]"
                    )
                    + events
            )
        );
        for (var i = 0; i < SongPictures; i++)
            folder.AddPicture($"{i}.png", SongPictureSide);
        using (var minute = new MemoryStream())
        {
            var random = new Random(1);
            float[] noise = [.. Enumerable.Range(0, 60 * 44_100).Select(_ => random.NextSingle() * 0.1f)];
            VorbisWriter.Write(minute, [noise, noise], 44_100);
            using var song = File.Create(Path.Combine(folder.Folder, "song.ogg"));
            OggPages.Repeat(song, minute.ToArray(), SongMinutes);
        }
        // The first level also loads what all levels share.
        new Play(LevelBudgets.Write(""), pictures: true, AudioMode.Offline).Dispose();
        using var play = new Play(folder.Level, pictures: true, AudioMode.Offline);
        if (scnGame.instance is null)
            throw new InvalidOperationException("The level was refused: " + string.Join(' ', play.Complaints));
        play.Begin();
        PlayOn();
        var clock = play.Clock;
        clock.ScrubToBarNumNoCoroutine(LastBar);
        PlayOn();
        var playing = clock.currentSong!;
        var expected = (clock.audioPos - clock.startOfSong + clock.songHeaderLengthDSpeedAdjusted) * playing.clip!.Frequency;
        Child.Answer(Process.GetCurrentProcess().PeakWorkingSet64 / 1e6, Math.Abs(playing.timeSamples - expected));

        void PlayOn()
        {
            for (var t = 0.0; t < PlayedSeconds; t += FrameSeconds)
                play.Frame();
        }
    }

    /// <summary>One text follows the other, and each keeps its letters while it waits for its second piece.</summary>
    private static void PlayLongTexts()
    {
        var letters = new string('a', LettersOfText);
        var events = Enumerable
            .Range(0, Texts)
            .Select(i =>
                $$"""{ "bar": 1, "beat": {{1 + i / 10.0}}, "type": "FloatingText", "id": {{i}}, "text": "{{letters}}/b", "rooms": [0], "fadeOutRate": 0.1 }"""
            );
        using var play = new Play(LevelBudgets.Write(string.Join(',', events)), pictures: true);
        play.Begin();
        for (var t = 0.0; t < TextSeconds; t += FrameSeconds)
            play.Frame();
        Child.Answer(Process.GetCurrentProcess().PeakWorkingSet64 / 1e6);
    }

    private static string Events(int pictures, int sounds) =>
        LevelBudgets.Event(1, "SetForeground", $"\"rooms\": [0], \"fps\": 2, \"image\": [{LevelBudgets.Names(pictures, "png")}]")
        + string.Concat(Enumerable.Range(0, sounds).Select(static i => LevelBudgets.Sound(1 + i, i)));
}
