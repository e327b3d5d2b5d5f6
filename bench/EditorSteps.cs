/*
 * Measures the editor's model without running a game and hands the results to Figure. Run edits,
 * undoes and looks up blocks on one large level, and its steps build on each other: the undo needs
 * the edits before it, and the memory is measured from an emptied history. RunRandom leaves the
 * edits to RandomEdits and reports whether a difference came back.
 */
using Zomvara.Game.Tests.Editor;
using ZVLevelEditor;

namespace Zomvara.Bench;

/// <summary>Measures the editor's model with 20,000 events: opening, edits, undo, and what the timeline looks up in each frame.</summary>
public static class EditorSteps
{
    private const int Edits = 100;
    private const int RandomEditCount = 5000;

    public static void Run()
    {
        Log.ToConsole = false;
        var text = LevelDocuments.MakeLevel().Encode();
        Figure.AtMost(
            "Level opened in the editor, against reading it",
            Measure.Ratio(() => new EditorModel().Open(ZVLevelData.Read(text)), () => ZVLevelData.Read(text), 20),
            5,
            "x"
        );

        var model = new EditorModel();
        model.Open(ZVLevelData.Read(text));
        var block = model.document.eventControls[10_000];
        Figure.AtMost("Edit with its undo step", Measure.Best(() => Edit(model, block)), 16, "ms");
        // Undo followed by redo leaves the model where it was, so the pair can be repeated.
        Figure.AtMost(
            "Undo and redo",
            Measure.Best(() =>
            {
                model.history.Undo();
                model.history.Redo();
            }),
            100,
            "ms"
        );

        model.history.Clear();
        var open = System.GC.GetTotalMemory(forceFullCollection: true);
        for (var i = 0; i < Edits; i++)
            Edit(model, block);
        var steps = System.GC.GetTotalMemory(forceFullCollection: true) - open;
        // The text counts two bytes a character, so the limit allows a step a tenth of the text's
        // size on average.
        Figure.AtMost("Memory of 100 undo steps, against the text", (double)steps / (text.Length * sizeof(char)), 10, "x");

        var small = new EditorModel();
        small.Open(LevelDocuments.MakeLevel(400));
        Figure.AtMost("Blocks found for a frame, against 400 events", Measure.Ratio(() => Look(model), () => Look(small)), 1.5, "x");
        Log.ToConsole = true;
    }

    /// <summary>Undo and redo lead back to exactly the same level, whatever the author does.</summary>
    public static void RunRandom()
    {
        Log.ToConsole = false;
        var difference = new RandomEdits((int)LongPlay.Setting("PLAY_SEED", 67)).Run(RandomEditCount);
        Log.ToConsole = true;
        if (difference is not null)
            Console.WriteLine(difference);
        Figure.AtMost($"editor: differences after undo in {RandomEditCount} random edits", difference is null ? 0 : 1, 0, "");
    }

    private static void Edit(EditorModel model, LevelEventControl_Base block)
    {
        // The scope ends with the method, so the step covers both the new bar and UpdateUI.
        using var step = new SaveStateScope(model.history);
        // Goes from 1 to 400 and round again: 399 becomes 400, and 400 becomes 1. Each edit thus
        // changes the bar.
        block.bar = 1 + block.bar % 400;
        block.UpdateUI();
    }

    /// <summary>
    /// One list serves all 100 lookups, so its growth weighs little against the search.
    /// </summary>
    private static void Look(EditorModel model)
    {
        var found = new List<LevelEventControl_Base>();
        for (var i = 0; i < 100; i++)
        {
            found.Clear();
            model.document.FindBlocks(Tab.Actions, 0, 40, found);
        }
    }
}
