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
    private const int LongestQuote = 60;

    // A patient whom nobody ever meets
    private const string Hidden = "3-B1";

    private readonly Headless game = new(GameStart.Options with { resourceFolder = BuiltContent.Folder }, false, AudioMode.NotesOnly, []);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_patient_has_words_that_fit()
    {
        var faults = new List<string>();
        var talk = Story.FromJson(Resources.LoadText(DialogueFiles.DialoguesBasePath + "diaLevelSelect_English")!)!;
        var note = Text.Make(Canvas.Make("Canvas").transform, "Note", "", TextAnchor.UpperLeft, Color.white);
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
            if (GC.levelMetadata[level].type != LevelType.Boss)
                foreach (var letter in "FDCBAS")
                    CheckQuote($"{level}.{letter}");
        }
        Assert.Empty(faults);

        void CheckNote(Level level, string state, float width)
        {
            var key = $"levelSelect.{level}.{state}";
            note.rectTransform.SetSize(width, 100);
            note.text = ZVString.GetWithCheck(key, out var exists).Replace("[bestScore]", "64");
            if (!exists || note.lineCount > NoteLines)
                faults.Add(key);
        }

        void CheckQuote(string key)
        {
            if (ZVString.GetWithCheck(key, out var exists).Length > LongestQuote || !exists)
                faults.Add(key);
        }
    }
}
