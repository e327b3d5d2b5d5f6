/*
 * Runs a headless game on the built content and checks that the words of the ward exist and fit
 * their places. Both tests walk the patients of the level sequence, leave out the hidden one and
 * empty levels, and gather faulty keys in a list which must be empty at the end, so one run names
 * every fault it found. The first measures the notes and quotes in the language of the start, the
 * second sets the notes in each available language. The language is set statically, so Dispose
 * turns it back.
 */
using Xunit;
using Zomvara.Ink;

namespace Zomvara.Game.Tests.Menus;

/// <summary>Whoever lies in the ward has something to say, and it fits the chart.</summary>
public sealed class WardTextTests : IDisposable
{
    // The note on the chart, alone and beside a rank
    private const float NoteWidth = 98;
    private const float NoteWidthWithRank = 56;
    private const int NoteLines = 3;
    /// <summary>
    /// Only the test of all languages uses this height. The other one gives the note a height of
    /// 100 and counts lines instead.
    /// </summary>
    private const float NoteHeight = 39;
    private const int LongestQuote = 60;

    // A patient whom nobody ever meets
    private const string Hidden = "3-B1";

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so each test has a game of its own,
    /// which exists before its first line loads anything.
    /// </summary>
    private readonly Headless game = new(GameStart.Options with { resourceFolder = BuiltContent.Folder }, false, AudioMode.NotesOnly, []);

    public void Dispose()
    {
        // The test of all languages ends in the last one of the list, so English comes back before
        // the game goes.
        ZVString.ChangeLanguage(SystemLanguage.English, setLanguageForVoice: false);
        game.Dispose();
    }

    [Fact]
    public void Every_patient_has_words_that_fit()
    {
        var faults = new List<string>();
        var talk = Story.FromJson(Resources.LoadText(DialogueFiles.DialoguesBasePath + "diaLevelSelect_English")!)!;
        var note = Text.Make(Canvas.Make("Canvas").transform, "Note", "", TextAnchor.UpperLeft, Color.white);
        // Without wrapping the width would have no effect on lineCount.
        note.wrap = true;
        note.font = Fonts.Plain;
        foreach (var patient in LevelSequence.Load().OfType<SelectableCharacter>().Where(static p => p.id != Hidden))
        foreach (var level in patient.levels.Values.Where(static l => l != Level.None))
        {
            CheckNote(level, "notPassed", NoteWidth);
            CheckNote(level, "passed", NoteWidthWithRank);
            // The Hand never talks.
            if (!patient.portraitsNormal.Contains(Character.Player))
                foreach (var state in (ReadOnlySpan<string>)["notPassed", "passed"])
                    CheckQuote($"levelSelect.{level}.patient.{state}");
            if (!talk.HasPath($"Level_{level}_Passed"))
                faults.Add($"{level} has no words after the cure");
            // Bosses are asked for no words about single ranks.
            if (GC.levelMetadata[level].type != LevelType.Boss)
                foreach (var letter in "FDCBAS")
                    CheckQuote($"{level}.{letter}");
        }
        Assert.Empty(faults);

        void CheckNote(Level level, string state, float width)
        {
            var key = $"levelSelect.{level}.{state}";
            note.rectTransform.SetSize(width, 100);
            // A number of two digits takes the place of the longer placeholder, so the text is
            // measured as a player would see it.
            note.text = ZVString.GetWithCheck(key, out var exists).Replace("[bestScore]", "64");
            if (!exists || note.lineCount > NoteLines)
                faults.Add(key);
        }

        void CheckQuote(string key)
        {
            // The call sets exists before it is read. Exactly 60 letters pass, 61 are a fault, and
            // so is a missing key, however short the text returned for it.
            if (ZVString.GetWithCheck(key, out var exists).Length > LongestQuote || !exists)
                faults.Add(key);
        }
    }

    [Fact]
    public void The_notes_on_the_chart_keep_their_letters_in_all_languages()
    {
        var smaller = new List<string>();
        var canvas = Canvas.Make("Canvas").transform;
        var note = MenuWords.Make(canvas, "Note", 0, 0, NoteWidth, Color.white, height: NoteHeight);
        var noteBesideRank = MenuWords.Make(canvas, "NoteBesideRank", 0, 0, NoteWidthWithRank, Color.white, height: NoteHeight);
        var levels = LevelSequence
            .Load()
            .OfType<SelectableCharacter>()
            .Where(static p => p.id != Hidden)
            .SelectMany(static p => p.levels.Values);
        foreach (var level in levels.Where(static l => l != Level.None).ToArray())
        foreach (var language in ZVString.AvailableLanguages)
        {
            // The language has to change before the checks, as Get is given only the key.
            ZVString.ChangeLanguage(language, setLanguageForVoice: false);
            Check(note, $"levelSelect.{level}.notPassed");
            Check(noteBesideRank, $"levelSelect.{level}.passed");

            void Check(Text text, string key)
            {
                if (!MenuWords.Set(text, ZVString.Get(key).Replace("[bestScore]", "64"), bold: false))
                    smaller.Add($"{language}: {key}");
            }
        }
        Assert.Empty(smaller);
    }
}
