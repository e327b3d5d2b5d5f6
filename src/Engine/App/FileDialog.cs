using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>A kind of file that a dialog offers: its name and its extensions without points ("zvlevel;zip").</summary>
public readonly record struct FileKind(string name, string extensions);

/// <summary>
/// A dialog of the system that asks for files or a folder. It answers later: a routine waits with <c>Wait.Until(() => dialog.isDone)</c>.
/// </summary>
public sealed unsafe class FileDialog
{
    private static readonly List<FileDialog> open = [];
    private static int lastId;

    private readonly int id = ++lastId;
    private readonly List<nint> texts = [];
    private volatile bool answered;

    /// <summary>Answers in place of the system: for tests, and where there are no dialogs.</summary>
    public static Func<FileDialog, string[]>? Stand { get; set; }

    public string title { get; private init; } = "";
    public bool isDone => answered;

    /// <summary>What the player chose; empty when it was closed.</summary>
    public IReadOnlyList<string> paths { get; private set; } = [];

    public string? path => paths.Count > 0 ? paths[0] : null;

    /// <summary>What went wrong, where the system could show no dialog.</summary>
    public string? error { get; private set; }

    public static FileDialog OpenFile(string title, string? folder = null, bool many = false, params FileKind[] kinds) =>
        Show(title, d => SDL_ShowOpenFileDialog(&Answer, d.id, App.window!.Handle, d.Filters(kinds), kinds.Length, d.Text(folder), many));

    public static FileDialog SaveFile(string title, string? suggestion = null, params FileKind[] kinds) =>
        Show(title, d => SDL_ShowSaveFileDialog(&Answer, d.id, App.window!.Handle, d.Filters(kinds), kinds.Length, d.Text(suggestion)));

    public static FileDialog OpenFolder(string title, string? folder = null) =>
        Show(title, d => SDL_ShowOpenFolderDialog(&Answer, d.id, App.window!.Handle, d.Text(folder), false));

    private static FileDialog Show(string title, Action<FileDialog> show)
    {
        var dialog = new FileDialog { title = title };
        if (Stand is { } answer) dialog.Finish(answer(dialog), null);
        else if (App.window is null) dialog.Finish([], "There is no window to show a dialog in");
        else
        {
            lock (open) open.Add(dialog);
            show(dialog);
        }
        return dialog;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Answer(nint id, byte** files, int filter)
    {
        FileDialog? dialog;
        lock (open) dialog = open.Find(d => d.id == id);
        if (dialog is null) return;
        lock (open) open.Remove(dialog);
        var paths = new List<string>();
        for (var i = 0; files != null && files[i] != null; i++) paths.Add(Marshal.PtrToStringUTF8((nint)files[i])!);
        dialog.Finish([.. paths], files == null ? SDL_GetError() : null);
    }

    private void Finish(string[] chosen, string? why)
    {
        foreach (var text in texts) Marshal.FreeHGlobal(text);
        (paths, error) = (chosen, why);
        if (why is not null) Log.Warning($"The dialog \"{title}\" could not be shown: {why}");
        answered = true;
    }

    /// <summary>The system reads these until it has answered.</summary>
    private SDL_DialogFileFilter* Filters(FileKind[] kinds)
    {
        var filters = (SDL_DialogFileFilter*)Marshal.AllocHGlobal(sizeof(SDL_DialogFileFilter) * Math.Max(1, kinds.Length));
        texts.Add((nint)filters);
        for (var i = 0; i < kinds.Length; i++) filters[i] = new SDL_DialogFileFilter { name = Text(kinds[i].name), pattern = Text(kinds[i].extensions) };
        return filters;
    }

    private byte* Text(string? text)
    {
        if (text is null) return null;
        var bytes = Encoding.UTF8.GetBytes(text + "\0");
        var copy = Marshal.AllocHGlobal(bytes.Length);
        Marshal.Copy(bytes, 0, copy, bytes.Length);
        texts.Add(copy);
        return (byte*)copy;
    }
}
