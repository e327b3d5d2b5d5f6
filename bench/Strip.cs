/*
 * Plays a level or a cutscene frame by frame and writes chosen frames as sheets of labelled
 * pictures, or prints what the frames cost. Make turns the words of the command into bars, shape,
 * language and switches, and gives them to a Recording, which serves for one run. Its loop decides
 * before each frame whether to draw it, lets the players press, and afterwards counts the frame or
 * keeps its picture. Kept pictures gather in a list until a sheet is full or the run ends, and
 * Save then writes and empties it. The bar and line last seen are remembered between frames, so
 * the order of the checks matters.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using SkiaSharp;
using Zomvara.Game.Tests;
using Zomvara.Game.Tests.Runtime;
using Zomvara.Published.Tests;

namespace Zomvara.Bench;

/// <summary>
/// Makes a strip of 12 pictures a second of a level that simulated players play, each key being down for a moment. It shows what stills and
/// a level without presses hide: "dotnet run -c Release --project bench -- strip Garden 16-20 two calm".
/// </summary>
public static class Strip
{
    public const string Command = "strip";

    private const string Usage = """
        strip LEVEL [FIRST-LAST] [two] [calm] [lesson] [loose] [idle] [loud] [large] [sparse] [talks] [cost] [6x10] [German]
          FIRST-LAST  these bars (16-20, or 16); without them, the whole level
          two         two players
          calm        with a calm picture; the number of softened pictures follows, and of the flashes that are left
          lesson      the lesson before the level
          loose       presses come too early, exactly and too late in turn
          idle        nobody presses
          loud        with sound, for what follows the loudness of the music
          large       two pixels for each unit instead of one
          sparse      one picture a bar, at its first press or in its middle; of a cutscene, one every two seconds
          talks       one picture for each line that somebody says
          cost        no pictures, but what makes the frames slow
          6x10        so many columns and rows in a file (3x5)
          German      in this language
        """;

    /// <summary>
    /// Words that are still left once bars, shape and language are taken out must be among these,
    /// or the usage is printed.
    /// </summary>
    private static readonly string[] known = ["two", "calm", "lesson", "loose", "idle", "loud", "large", "sparse", "talks", "cost"];

    // A smaller window would cut the picture.
    private const int Width = 2 * scrVfxControl.CanvasWidth;
    private const int Height = 2 * scrVfxControl.CanvasHeight;

    private const int FramesASecond = 60;
    /// <summary>
    /// 60 frames a second and one picture in 5 frames make the 12 pictures a second.
    /// </summary>
    private const int FramesAPicture = 5;

    /// <summary>A cutscene stands in its first bar while people talk, so a sparse strip of it counts frames and not bars.</summary>
    private const int FramesASceneStill = 2 * FramesASecond;

    /// <summary>So long after a line has begun, the panel and the face stand still.</summary>
    private const int FramesIntoLine = FramesASecond / 2;
    private const int Margin = 4;
    private const int LabelHeight = 12;
    private const int CostsShown = 30;

    /// <summary>The bars before the first picture in which everything is drawn, because some effects show earlier frames.</summary>
    private const int BarsDrawnBefore = 1;
    private const double SecondsToRead = 2.5;
    private const double LongestLevelSeconds = 500;
    private const double SecondsToLoad = 30;

    /// <summary>
    /// Expects the level first and the other words in any order. Returns 1 after printing the usage
    /// and 0 after a run.
    /// </summary>
    public static int Make(string[] wanted)
    {
        var words = wanted.Skip(1).ToHashSet();
        // A range is looked for before a single number: "16-20" gives bars 16 to 20, "16" gives 16
        // to 16, and no number gives the whole level.
        var bars = TakePair('-') ?? TakePair(' ') ?? (0, int.MaxValue);
        var shape = TakePair('x') ?? (3, 5);
        // The search also removes the word it finds. It stops at the first language, so a second
        // one stays among the words and leads to the usage.
        var language = ZVString.AvailableLanguages.FirstOrDefault(language => words.Remove(language.ToString()), SystemLanguage.English);
        if (wanted.Length == 0 || words.Except(known).Any())
        {
            Console.WriteLine(Usage);
            return 1;
        }
        new Recording(wanted[0], bars, shape, words, language).Run();
        return 0;

        // One number alone counts for both.
        (int, int)? TakePair(char between)
        {
            // A blank as separator stands for a word without one, since no range or shape may then
            // match by accident: "6x10" stays whole and isn't a number.
            foreach (var word in words)
                if (
                    word.Split(between) is { Length: 1 or 2 } parts
                    && (between == ' ') == (parts.Length == 1)
                    && int.TryParse(parts[0], out var first)
                    && int.TryParse(parts[^1], out var last)
                )
                {
                    // Taken words must go, or the check against the known ones would refuse them.
                    // The loop is left at once, so the set doesn't change under a running search.
                    words.Remove(word);
                    return (first, last);
                }
            return null;
        }
    }

    private sealed class Recording(
        string level,
        (int First, int Last) bars,
        (int Columns, int Rows) shape,
        HashSet<string> words,
        SystemLanguage language
    )
    {
        /// <summary>
        /// Owns the bitmaps from Keep until Save has drawn and disposed them.
        /// </summary>
        private readonly List<(SKBitmap Picture, string Label, bool Down1, bool Down2)> pictures = [];
        private readonly SimulatedPlayer[] players =
        [
            new(ZVPlayer.P1, static isDown => Press(Play.P1, isDown), words.Contains("loose")),
            new(ZVPlayer.P2, static isDown => Press(Play.P2, isDown), words.Contains("loose")),
        ];
        private readonly bool isSparse = words.Contains("sparse");
        private readonly bool countsCost = words.Contains("cost");
        private readonly bool showsTalks = words.Contains("talks");
        private string lastLine = "";
        private int framesOfLine;
        private int files;
        /// <summary>
        /// The divisor of all averages. While it is 0, the measuring of steps hasn't begun, and
        /// ShowCosts prints nothing.
        /// </summary>
        private int framesCounted;
        private double listSeconds;
        private double drawSeconds;
        private int drawCalls;
        /// <summary>
        /// The bar of the last picture in a sparse strip. It starts below 0 so that bar 0 counts as
        /// new.
        /// </summary>
        private int lastBar = -1;
        private int shown;
        private int softened;
        private readonly FlashMeter flashes = new();

        public void Run()
        {
            // Levels read these settings as they load.
            using var saves = new TestFolder();
            // The settings are stored before the game starts, and its options name the same
            // folder, so that it finds them there.
            using (saves.Play())
            {
                Persistence.SetReducedFlash(words.Contains("calm"));
                ZVString.ChangeLanguage(language, setLanguageForVoice: false);
            }
            // What frames cost counts in a window of the usual size.
            var (width, height) = countsCost ? (1280, 720) : (Width, Height);
            var options = GameStart.Options with { width = width, height = height, dataFolder = saves.Path };
            string[] settings =
            [
                "switcherTwoPlayer=" + (words.Contains("two") ? 1 : 0),
                "switcherLoadTutorial=" + (words.Contains("lesson") ? 1 : 0),
            ];
            // The game can't start with a cutscene, so it loads a short level first.
            var isCutscene = Resources.ReadText(scnBase.PathForCutscene(level)) is not null;
            var sound = words.Contains("loud") ? AudioMode.Offline : AudioMode.NotesOnly;
            using var play = new Play(options, isCutscene ? nameof(Level.MyLevel) : level, pictures: true, sound, settings);
            if (isCutscene)
            {
                scnBase.GoToCutscene(level);
                // The short level has a scene too, so the source is checked as well as the start.
                play.Game.Until(
                    () => scnGame.instance is { startTheGameCalled: true, levelSource: LevelSource.CutscenesPath },
                    SecondsToLoad
                );
            }
            DebugSettings.instance.Debug = false;
            // Whole lines show where they break.
            DebugSettings.instance.InstantDialogue = showsTalks;
            if (!play.Scene.startTheGameCalled)
                play.Begin();
            // Taken after a cutscene has replaced the short level, because the loop ends as soon
            // as the current scene is another one.
            var scene = play.Scene;
            var nextAnswer = play.Now + SecondsToRead;
            for (var frame = 0; frame < LongestLevelSeconds * FramesASecond && scnGame.instance == scene; frame++)
            {
                // Read before the frame, and used for all decisions of this pass. The label in
                // Keep reads the clock again after it.
                var bar = play.Clock.barNumberUpdateOnBar;
                if (bar > bars.Last)
                    break;
                // Of a sparse strip, only what may be kept is drawn.
                play.Game.draws =
                    showsTalks ? IsInLine()
                    : isSparse ? bar != lastBar && frame % FramesAPicture == 0
                    : bar >= bars.First - BarsDrawnBefore;
                // Both players press even in a level for one.
                if (!words.Contains("idle"))
                    foreach (var player in players)
                        player.Play(scene, 1.0 / FramesASecond);
                // One level pretends to have stopped until somebody presses.
                if (scnGame.pauseBlocked && frame % FramesASecond == 0)
                    play.Tap(Play.P1);
                // While nothing is asked, the time of the next answer moves along with the clock,
                // so the wait counts from the question. Before the first wanted bar there is no
                // wait: with 16-20, a question in bar 3 is answered in the next frame or so, one
                // in bar 17 after 2.5 s.
                if (!Play.IsAsked)
                    nextAnswer = play.Now + (bar < bars.First ? 0 : SecondsToRead);
                else if (play.Now > nextAnswer)
                {
                    play.Tap(Play.P1);
                    nextAnswer = play.Now + (bar < bars.First ? 0 : SecondsToRead);
                }
                // Begins right before the first counted frame, so that loading and earlier bars
                // don't enter the costs.
                if (countsCost && framesCounted == 0 && bar >= bars.First)
                    StepCosts.Begin();
                play.Frame();
                // Comes before Keep, which reads the picture that this puts into the window. It
                // runs for each drawn frame and not just for kept ones, as flashes between two
                // pictures count too.
                if (words.Contains("calm") && play.Game.draws)
                    Soften(play);
                if (countsCost)
                    CountFrame(bar);
                else if (
                    bar >= bars.First
                    && play.Game.draws
                    && (
                        showsTalks
                        || frame % FramesAPicture == 0 && (!isSparse || (isCutscene ? frame % FramesASceneStill == 0 : IsFirstOfBar(play)))
                    )
                )
                    Keep(play);
            }
            // Writes the last sheet, which may be partly filled.
            Save();
            ShowCosts();
            // Pictures are counted in calm runs alone, so other runs print nothing here.
            if (shown > 0)
                Console.WriteLine($"{softened} of {shown} pictures are softened, and at most {flashes.most} flashes a second are left");
            foreach (var line in play.Complaints.Distinct())
                Console.WriteLine(line);
        }

        private static void Press(Key key, bool isDown)
        {
            if (isDown)
                InputFeed.KeyDown(key);
            else
                InputFeed.KeyUp(key);
        }

        /// <summary>
        /// Lets the window choose its picture and compares it to the finished one: if they differ,
        /// it was softened.
        /// </summary>
        private void Soften(Play play)
        {
            play.Game.ShowPicture();
            shown++;
            if (App.window!.shown != GraphicsDevice.Finished)
                softened++;
            // The number of pictures serves as the clock, 30 of them being 0.5 s. Without the
            // cast, whole division would turn that into 0.
            flashes.See(App.window.shown!, (double)shown / FramesASecond);
        }

        /// <summary>
        /// Adds up what the device reports for the frame just drawn, from the first wanted bar on.
        /// </summary>
        private void CountFrame(int bar)
        {
            if (bar < bars.First)
                return;
            framesCounted++;
            listSeconds += GraphicsDevice.listSeconds;
            drawSeconds += GraphicsDevice.drawSeconds;
            drawCalls += GraphicsDevice.drawCalls;
        }

        private void ShowCosts()
        {
            if (framesCounted == 0)
                return;
            // Whole division drops the rest: 1000 calls in 300 frames are shown as 3.
            Console.WriteLine($"{framesCounted} frames; for each, on average, {drawCalls / framesCounted} draw calls and:");
            Show("to draw", drawSeconds, 0);
            Show("to list what is drawn", listSeconds, 0);
            foreach (var (name, seconds, bytes) in StepCosts.End().Take(CostsShown))
                Show(name, seconds, bytes);

            // Turns a sum over the run into an average: 0.6 s in 300 frames are 2.000 ms. The
            // bytes are rounded down.
            void Show(string what, double seconds, long bytes) =>
                Console.WriteLine(
                    string.Create(
                        CultureInfo.InvariantCulture,
                        $"{seconds * 1000 / framesCounted, 9:0.000} ms {bytes / framesCounted, 9} bytes  {what}"
                    )
                );
        }

        /// <summary>True once for each line of a dialogue.</summary>
        private bool IsInLine()
        {
            // Has to run exactly once a frame, because it counts frames. The loop therefore stores
            // its result in draws and reads it there again after the frame. Without a dialogue the
            // line is empty.
            var panel = ZVInk.mainDialogue is { isPlaying: true } ink ? ink.customPortrait.GetComponentInParent<DialoguePanel>() : null;
            var line = panel?.dialogueText ?? "";
            // Compared before lastLine is replaced. A new line starts at 0 and gives its picture
            // 30 frames later; one that is gone sooner gives none.
            framesOfLine = line == lastLine ? framesOfLine + 1 : 0;
            lastLine = line;
            return line != "" && framesOfLine == FramesIntoLine;
        }

        /// <summary>The first press in this bar, or its middle if there was none until then.</summary>
        private bool IsFirstOfBar(Play play)
        {
            var bar = play.Clock.barNumberUpdateOnBar;
            // The bar is passed over if it has its picture, or if no key is down and less than 0.6
            // of it has gone by.
            if (bar == lastBar || !players.Any(static player => player.isDown) && play.Clock.progressOnCurrentBar < 0.6f)
                return false;
            // Uses up the bar, so this check must stay the last one before Keep. It also stops the
            // drawing for the rest of the bar.
            lastBar = bar;
            return true;
        }

        private void Keep(Play play)
        {
            var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
            var seen = words.Contains("calm") ? GraphicsDevice.ReadBack(App.window!.shown!) : play.Picture;
            // The copy needs a picture of exactly this size with 4 bytes a pixel. A cost run has a
            // smaller window, but it keeps no pictures.
            Marshal.Copy(seen, 0, bitmap.GetPixels(), Width * Height * 4);
            // Beats are shown from 1, and times before the first beat are held at 0.
            var label = string.Create(
                CultureInfo.InvariantCulture,
                $"bar {play.Clock.barNumberUpdateOnBar}, beat {Math.Max(play.Clock.currentBeat + 1, 0):0.00}"
            );
            if (words.Contains("calm") && App.window!.shown != GraphicsDevice.Finished)
                label += "  [softened]";
            // The keys are noted now, since the sheet is drawn later, when they may have changed.
            pictures.Add((bitmap, label, players[0].isDown, players[1].isDown));
            if (pictures.Count == shape.Columns * shape.Rows)
                Save();
        }

        /// <summary>
        /// Lays the waiting pictures out row by row, writes them as one file and empties the list.
        /// With nothing waiting it does nothing, as after a last sheet that was exactly full.
        /// </summary>
        private void Save()
        {
            if (pictures.Count == 0)
                return;
            // The window has two pixels for each unit, so half its size gives one.
            var size = words.Contains("large") ? new SKSizeI(Width, Height) : new SKSizeI(Width / 2, Height / 2);
            var (wide, high) = (size.Width + Margin, size.Height + LabelHeight + Margin);
            // Rows are rounded up: 7 pictures in 3 columns need (7 + 2) / 3 = 3 rows. A last sheet
            // is therefore no higher than its pictures need.
            using var sheet = new SKBitmap(shape.Columns * wide, (pictures.Count + shape.Columns - 1) / shape.Columns * high);
            using var canvas = new SKCanvas(sheet);
            using var font = new SKFont(SKTypeface.Default, LabelHeight - 2);
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            var smooth = new SKSamplingOptions(SKFilterMode.Linear);
            canvas.Clear(SKColors.Black);
            for (var i = 0; i < pictures.Count; i++)
            {
                var (picture, label, down1, down2) = pictures[i];
                // Counts columns first: in 3 columns, picture 4 stands in the second column of the
                // second row.
                var (x, y) = (i % shape.Columns * wide, i / shape.Columns * high);
                canvas.DrawBitmap(picture, SKRect.Create(new SKPoint(x, y + LabelHeight), size), smooth);
                picture.Dispose();
                var keys = (down1 ? "  [key 1 down]" : "") + (down2 ? "  [key 2 down]" : "");
                paint.Color = keys == "" ? SKColors.White : SKColors.Yellow;
                canvas.DrawText(label + keys, x + 2, y + LabelHeight - 2, SKTextAlign.Left, font, paint);
            }
            pictures.Clear();
            var folder = Path.Combine(Publishing.Top, "build", "strips");
            Directory.CreateDirectory(folder);
            // The words are sorted, so their order in the command doesn't change the name: Garden
            // with two and calm gives "Garden-English-calm-two-01.png". Bars and shape aren't part
            // of it, so a run that differs in these alone writes over the earlier files.
            var name = string.Join(
                '-',
                [Path.GetFileNameWithoutExtension(level), language.ToString(), .. words.Order(), $"{++files:00}.png"]
            );
            var file = Path.Combine(folder, name);
            using (var data = sheet.Encode(SKEncodedImageFormat.Png, 100))
                File.WriteAllBytes(file, data.ToArray());
            Console.WriteLine(file);
        }
    }
}
