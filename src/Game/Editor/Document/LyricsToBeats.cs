/*
 * Pairs classic beats with floating texts by index, and moves text i and six events that advance
 * it onto the seven beats of beat i. Sync reuses the blocks that BlocksOf finds and creates only
 * what is lacking. Its local Place then sets the position and line of each.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Gives each classic beat a line of lyrics that begins with it and goes on with each of its beats.</summary>
public static class LyricsToBeats
{
    /// <summary>The line appears on the first of the seven beats, and its parts on the others.</summary>
    private const int PartCount = 6;

    public static void Sync(EditorModel editor)
    {
        var document = editor.document;
        var beats = document
            .eventControls_rows.SelectMany(static row => row)
            .Select(static block => block.levelEvent)
            .OfType<LevelEvent_AddClassicBeat>()
            .ToArray();
        if (beats.Length == 0)
        {
            editor.Play("sndEditorErrorSmall");
            return;
        }
        // Opened after the check above, so a level without classic beats gets no undo step.
        using var step = new SaveStateScope(editor.history);
        var texts = BlocksOf<LevelEvent_FloatingText>(document);
        // Texts beyond the number of beats stay where they are.
        while (texts.Count < beats.Length)
        {
            var text = new LevelEvent_FloatingText { id = editor.events.NewTextId() };
            texts.Add(editor.events.CreateEventControl(text, Tab.Actions));
        }
        // An id without advances gives an empty group here, so all six are created below.
        var parts = BlocksOf<LevelEvent_AdvanceText>(document).ToLookup(static block => ((LevelEvent_AdvanceText)block.levelEvent).id);
        for (var i = 0; i < beats.Length; i++)
        {
            var text = (LevelEvent_FloatingText)texts[i].levelEvent;
            Place(texts[i], beats[i], 0);
            var known = parts[text.id].ToArray();
            // With four known advances, parts 5 and 6 are created; a seventh known one isn't
            // moved.
            for (var part = 1; part <= PartCount; part++)
                Place(
                    known.ElementAtOrDefault(part - 1) ?? editor.events.CreateEventControl(FloatingTexts.MakeNext(text), Tab.Actions),
                    beats[i],
                    part
                );
        }
        document.Tell(EditorChange.Timing | EditorChange.Blocks);

        void Place(LevelEventControl_Base block, LevelEvent_AddClassicBeat beat, int part)
        {
            // With swing, every second beat comes later.
            var late = part % 2 == 1 && beat.swing != 0 ? beat.tick - beat.swing : 0;
            editor.events.Change(
                block,
                levelEvent =>
                {
                    // Beat 1, tick 0.5 and swing 0.25 put part 1 on 1 + 0.5 + 0.25 = 1.75, and
                    // part 2 on 2. The sum can pass the end of the bar, hence Fix.
                    levelEvent.barAndBeat = document.bars.Fix(new BarAndBeat(beat.bar, beat.beat + beat.tick * part + late));
                    levelEvent.y = beat.row;
                }
            );
        }
    }

    private static List<LevelEventControl_Base> BlocksOf<T>(EditorDocument document)
        where T : LevelEvent_Base => document.eventControls_actions.FindAll(static block => block.levelEvent is T);
}
