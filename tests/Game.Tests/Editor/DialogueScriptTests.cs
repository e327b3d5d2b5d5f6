/*
 * Checks that exporting dialogues and floating texts numbers them by their place in the level, not
 * by the order in which they were added. The tests pass the later event first to EditedLevel.Open,
 * export with andReplace set, and compare the returned text with the reference that replaces the
 * event's own text.
 */
using Xunit;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

public class DialogueScriptTests
{
    [Fact]
    public void Dialogues_become_a_script_in_their_order_and_one_undo_brings_the_texts_back()
    {
        var late = EditedLevel.At<LevelEvent_ShowDialogue>(3, 1);
        late.text = "Zir: Good night.";
        var early = EditedLevel.At<LevelEvent_ShowDialogue>(2, 1);
        early.text = "Zir: Hello.\nQoru: Hello!";
        var off = EditedLevel.At<LevelEvent_ShowDialogue>(1, 1);
        // The inactive dialogue comes first in time, so if it counted it would take dia1 and push
        // the others on.
        off.active = false;
        var model = EditedLevel.Open(late, early, off);
        var script = DialogueScript.Export(model, "Ward", andReplace: true);
        Assert.Equal("*dia1*\nZir: Hello.\nQoru: Hello!\n-> END\n\n*dia2*\nZir: Good night.\n-> END", script);
        Assert.Equal("[[ink:diaWard,\ndia2]]", late.text);
        model.history.Undo();
        // The texts are read from the document again, so the check doesn't rely on late still
        // being the event it holds.
        var texts = model.document.EventsOf<LevelEvent_ShowDialogue>().Select(dialogue => dialogue.text);
        Assert.Contains("Zir: Good night.", texts);
    }

    [Fact]
    public void Floating_texts_get_keys_in_their_order()
    {
        var late = EditedLevel.At<LevelEvent_FloatingText>(3, 1);
        late.text = "Good night";
        var early = EditedLevel.At<LevelEvent_FloatingText>(2, 1);
        early.text = "Hello/there";
        var model = EditedLevel.Open(late, early);
        Assert.Equal(
            "level.Ward.lyrics1\t\"Hello/there\"\nlevel.Ward.lyrics2\t\"Good night\"",
            model.texts.Export("Ward", andReplace: true)
        );
        Assert.Equal("[[level.Ward.lyrics2]]", late.text);
    }
}
