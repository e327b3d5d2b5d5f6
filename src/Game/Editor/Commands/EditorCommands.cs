using static Zomvara.CommandKeys;

namespace Zomvara;

/// <summary>All that keys, buttons and menus of the editor do, in one table.</summary>
public sealed class EditorCommands
{
    private readonly EditorCommand[] all;

    public EditorCommands(scnEditor editor)
    {
        var model = editor.model;
        all =
        [
            new("open", Key.O, Control, () => editor.files.OpenFile()),
            new("save", Key.S, Control, () => editor.files.SaveFile()),
            new("saveAs", Key.S, Control | Shift, () => editor.files.SaveFileAs()),
            new("smaller", Key.Minus, Control, () => editor.ChangeSize(-1)),
            new("larger", Key.Equals, Control, () => editor.ChangeSize(1)),
            new("undo", Key.Z, Control, model.history.Undo),
            new("redo", Key.Y, Control, model.history.Redo),
            new("redo", Key.Z, Control | Shift, model.history.Redo),
            new("copy", Key.C, Control, () => model.clipboard.Copy()),
            new("cut", Key.X, Control, model.clipboard.Cut),
            new("paste", Key.V, Control, () => model.clipboard.Paste()),
            new("pasteAfter", Key.V, Control | Shift, () => model.clipboard.Paste(onNextBar: true)),
            new("duplicate", Key.D, Control, () => model.clipboard.Clone()),
            new("delete", Key.Delete, None, model.events.DeleteEventClick),
            new("delete", Key.Backspace, None, model.events.DeleteEventClick),
            new("deselect", Key.Escape, None, () => model.selection.DeselectAllEventControls(sound: true)),
        ];
    }

    private static CommandKeys held =>
        (Input.control || Input.command ? Control : None) | (Input.shift ? Shift : None) | (Input.alt ? Alt : None);

    public void Run(string id) => Array.Find(all, command => command.Id == id).Run();

    /// <summary>Runs the commands whose keys went down in this frame. While the author types, keys are letters.</summary>
    public void RunKeys()
    {
        if (!Input.anyKeyDown || EventSystem.isTyping)
            return;
        foreach (var command in all)
            if (Input.GetKeyDown(command.Key) && command.With == held)
                command.Run();
    }
}
