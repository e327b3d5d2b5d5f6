using System.Diagnostics;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Runtime;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>
/// Measures a large level like those of players: four rooms on the screen, sixteen rows, many decorations, and events on every beat.
/// </summary>
public static class LevelPlay
{
    private const int Rooms = 4;
    private const int Rows = 16;
    private const int Sprites = 200;
    private const int Events = 2000;
    private const int ManyEvents = 10_000;
    private const int Rounds = 2;

    /// <summary>The seconds in which the engine's lists may still grow to the size of the level.</summary>
    private const int GrowingSeconds = 8;
    private const int BeatsABar = 8;
    private const int Bars = 15;
    private const int FramesASecond = 60;
    private const int Seconds = 60;
    private const float BPM = 120;
    private const string Song = "sndSeventhBeat";

    /// <summary>
    /// Measures the time of a frame up to its finished draw list, and its memory. The same minute is played several times, and the fastest
    /// time of each frame counts, because it is the least disturbed by other programs.
    /// </summary>
    public static void RunPictures()
    {
        var times = new double[Seconds * FramesASecond];
        Array.Fill(times, double.MaxValue);
        var quiet = 0;
        var most = 0L;
        for (var round = 0; round < Rounds; round++)
            (quiet, most) = PlayMinute(times);
        Array.Sort(times);
        Figure.AtMost("play: median frame to its draw list", times[times.Length / 2], 2, "ms");
        Figure.AtMost("play: worst frame of a minute", times[^1], 8, "ms");
        Figure.AtMost("play: memory of a quiet frame", most, 0, "bytes");
        Figure.AtLeast("play: quiet frames", 100.0 * quiet / times.Length, 50, "%");
    }

    private static (int Quiet, long Most) PlayMinute(double[] times)
    {
        using var play = Start(pictures: true);
        var quiet = 0;
        var most = 0L;
        var last = Happened(play);
        var wasQuiet = false;
        for (var frame = 0; frame < times.Length; frame++)
        {
            var before = System.GC.GetAllocatedBytesForCurrentThread();
            var began = Stopwatch.GetTimestamp();
            play.Frame();
            times[frame] = Math.Min(times[frame], (Stopwatch.GetElapsedTime(began).TotalSeconds - GraphicsDevice.drawSeconds) * 1000);
            var bytes = System.GC.GetAllocatedBytesForCurrentThread() - before;
            var now = Happened(play);
            // The frame after an event may still do work for it.
            var isQuiet = now == last;
            if (isQuiet && wasQuiet)
            {
                quiet++;
                if (frame > GrowingSeconds * FramesASecond)
                    most = Math.Max(most, bytes);
            }
            last = now;
            wasQuiet = isQuiet;
        }
        return (quiet, most);
    }

    /// <summary>Measures the speed without graphics and sound, at 60 frames a second of the song.</summary>
    public static void RunFast()
    {
        var best = double.MaxValue;
        for (var round = 0; round < 2 * Rounds; round++)
        {
            using var play = Start(pictures: false);
            var clock = Stopwatch.StartNew();
            for (var frame = 0; frame < Seconds * FramesASecond; frame++)
                play.Frame();
            best = Math.Min(best, clock.Elapsed.TotalSeconds);
        }
        Figure.AtLeast("play: headless, against the song's own time", Seconds / best, 50, "x");
    }

    /// <summary>Measures the time from the request for a level until it is ready to start, with its song decoded.</summary>
    public static void RunLoading()
    {
        var file = Path.Combine(Directory.CreateTempSubdirectory("level").FullName, "main.zvlevel");
        File.WriteAllText(file, MakeLevel(ManyEvents, Song + ".ogg"));
        // The song lies in the level's folder, as players' songs do.
        File.Copy(Path.Combine(BuiltContent.Folder, "Music", Song + ".ogg"), Path.Combine(Path.GetDirectoryName(file)!, Song + ".ogg"));
        using var play = new Play(MakeLevel(20), sound: AudioMode.Offline);
        var best = double.MaxValue;
        var longest = double.MaxValue;
        for (var round = 0; round < Rounds + 1; round++)
        {
            var (seconds, frame) = Load(play, file);
            best = Math.Min(best, seconds);
            longest = Math.Min(longest, frame);
        }
        Figure.AtMost("play: 10,000 events ready to start", best, 1.5, "s");
        Figure.AtMost("play: longest frame while they load", longest, 100, "ms");
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }

    private static (double Seconds, double MaxFrame) Load(Play play, string file)
    {
        var before = play.Scene;
        var worst = 0.0;
        var last = 0.0;
        AudioManager.Instance!.FlushData();
        var clock = Stopwatch.StartNew();
        scnBase.GoToLevel(file);
        while (play.Scene == before || play.Scene is not { levelFinishedLoading: true } || !SongIsThere())
        {
            play.Game.Frame(waitForTasks: false);
            worst = Math.Max(worst, clock.Elapsed.TotalMilliseconds - last);
            // With a display, there is time for other threads between two frames.
            Thread.Sleep(5);
            last = clock.Elapsed.TotalMilliseconds;
        }
        return (clock.Elapsed.TotalSeconds, worst);

        static bool SongIsThere() =>
            AudioManager.Instance!.audioLib.GetValueOrDefault(Song + ".ogg" + Zomvara.GC.ExternalSoundSuffix)
                is { LoadState: AudioLoadState.Loaded };
    }

    private static Play Start(bool pictures)
    {
        // The window has one pixel for each unit, and so do the textures of the rooms.
        var options = GameStart.Options with
        {
            width = scrVfxControl.CanvasWidth,
            height = scrVfxControl.CanvasHeight,
        };
        var play = new Play(options, MakeLevel(Events), pictures, AudioMode.NotesOnly, []);
        DebugSettings.instance.Debug = false;
        DebugSettings.instance.Auto = true;
        play.Begin();
        return play;
    }

    /// <summary>
    /// A value that changes when a bar is prepared or begins, a beat sounds or is judged, an event runs, a key changes, or a sound's object
    /// is made or removed.
    /// </summary>
    public static (int, int, int, int, int, int, int) Happened(Play play)
    {
        var clock = play.Clock;
        var sounds = AudioManager.Instance!;
        var events = 0;
        foreach (var levelEvent in play.Scene.currentLevel.levelEvents)
            events += levelEvent.timesRun;
        foreach (var beat in play.Scene.beats)
            if (beat is BeatClassic classic)
                events += classic.currentBeatbox << 16;
        var keys = (ZVInput.p1Press ? 1 : 0) + (ZVInput.p1IsPressed ? 2 : 0);
        return (
            HashCode.Combine(clock.barNumber, clock.barNumberUpdateOnBar, clock.lastOnBeatFrame),
            play.Scene.beats.Count,
            play.Scene.allHitOffsets.Count,
            HashCode.Combine(clock.executes.Count, events),
            keys,
            sounds.liveSources.Count,
            sounds.transform.childCount
        );
    }

    /// <summary>Makes a level with a song, four rooms, a beat for each row in turn, and random other events.</summary>
    public static string MakeLevel(int events, string song = Song)
    {
        var random = new Random(7);
        var level = new ZVLevelData { colorPalette = [.. ZVEditorConstants.defaultColorPalette] };
        for (var i = 0; i < Rows; i++)
            level.rows.Add(
                new LevelEvent_MakeRow
                {
                    row = i,
                    rooms = [i % Rooms],
                    player = ZVPlayer.P1,
                    character = Character.Samurai + i,
                }
            );
        for (var i = 0; i < Sprites; i++)
            level.sprites.Add(
                new LevelEvent_MakeSprite
                {
                    spriteId = $"sprite{i}",
                    rooms = [i % Rooms],
                    character = Character.Samurai + i % Rows,
                    depth = i,
                }
            );
        level.levelEvents.Add(
            new LevelEvent_PlaySong
            {
                bar = 1,
                song = new SoundDataStruct(song),
                bpm = BPM,
            }
        );
        level.levelEvents.Add(
            new LevelEvent_ShowRooms
            {
                bar = 1,
                rooms = [0, 1, 2, 3],
                duration = 0,
            }
        );
        var bars = Math.Max(Bars, events / 200);
        for (var i = 2; i < events; i++)
        {
            var bar = 1 + i * bars / events;
            LevelEvent_Base made = (i % 10) switch
            {
                0 => new LevelEvent_AddClassicBeat { row = i / 10 % Rows },
                1 or 2 or 3 => new LevelEvent_Move
                {
                    target = Sprite(),
                    spritePosition = new(random.Next(100), random.Next(100)),
                    duration = 2,
                },
                4 => new LevelEvent_Tint
                {
                    target = Sprite(),
                    opacity = random.Next(100),
                    duration = 1,
                },
                5 => new LevelEvent_MoveRow
                {
                    row = random.Next(Rows),
                    rowPosition = new(random.Next(40), random.Next(100)),
                    duration = 2,
                },
                6 => new LevelEvent_TintRows
                {
                    row = random.Next(Rows),
                    opacity = 50 + random.Next(50),
                    duration = 1,
                },
                7 => new LevelEvent_PlayAnimation { target = Sprite(), expression = GC.HappyExpression },
                8 => new LevelEvent_PulseCamera { rooms = [random.Next(Rooms)] },
                _ => new LevelEvent_MoveCamera { rooms = [random.Next(Rooms)] },
            };
            made.barAndBeat = new BarAndBeat(bar, made is LevelEvent_AddClassicBeat ? 1 : 1 + random.Next(BeatsABar * 4) / 4f);
            level.levelEvents.Add(made);
        }
        return level.Encode();

        string Sprite() => $"sprite{random.Next(Sprites)}";
    }
}
