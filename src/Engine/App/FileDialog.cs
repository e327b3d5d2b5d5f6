using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>A kind of file that a dialog offers: its name and its extensions without points ("zvlevel;zip"); "*" takes all.</summary>
public readonly record struct FileKind(string name, string extensions);

/// <summary>
/// Asks the player for files or a folder: with the system's dialog, or with our own list where the system has none. It answers later: a
/// routine waits with <c>Wait.Until(() => dialog.isDone)</c>.
/// </summary>
public sealed unsafe class FileDialog
{
    internal enum Wish
    {
        Open,
        Save,
        Folder,
    }

    private static readonly ConcurrentDictionary<nint, FileDialog> asked = [];
    private static readonly ConcurrentQueue<(FileDialog Dialog, string[]? Files, int Kind)> answers = [];
    private static int lastId;

    private readonly int id = ++lastId;
    private readonly List<nint> texts = [];

    /// <summary>Answers in place of the player, for tests.</summary>
    public static Func<FileDialog, string[]>? Stand { get; set; }

    public string title { get; private init; } = "";
    public bool isDone { get; private set; }

    /// <summary>What the player chose; empty when it was closed.</summary>
    public IReadOnlyList<string> paths { get; private set; } = [];

    public string? path => paths.Count > 0 ? paths[0] : null;

    internal Wish wish { get; private init; }
    internal bool many { get; private init; }
    internal FileKind[] kinds { get; private init; } = [];

    /// <summary>Where it begins: a folder, or the file that is suggested.</summary>
    internal string? start { get; private set; }

    public static FileDialog OpenFile(string title, string? folder = null, bool many = false, params FileKind[] kinds) =>
        Ask(
            new()
            {
                title = title,
                wish = Wish.Open,
                start = folder,
                many = many,
                kinds = kinds,
            }
        );

    /// <summary>The answer has an extension of its kind, and the player was asked before a file is replaced.</summary>
    public static FileDialog SaveFile(string title, string? suggestion = null, params FileKind[] kinds) =>
        Ask(
            new()
            {
                title = title,
                wish = Wish.Save,
                start = suggestion,
                kinds = kinds,
            }
        );

    public static FileDialog OpenFolder(string title, string? folder = null, bool many = false) =>
        Ask(
            new()
            {
                title = title,
                wish = Wish.Folder,
                start = folder,
                many = many,
            }
        );

    /// <summary>The name with the extension that it lacks.</summary>
    internal static string Complete(string name, FileKind kind) =>
        string.IsNullOrEmpty(kind.extensions) || Fits(name, kind) ? name : $"{name}.{kind.extensions.Split(';')[0]}";

    internal static bool Fits(ReadOnlySpan<char> name, FileKind kind)
    {
        if (string.IsNullOrEmpty(kind.extensions))
            return true;
        foreach (var range in kind.extensions.AsSpan().Split(';'))
        {
            var extension = kind.extensions.AsSpan()[range];
            if (extension is "*" || name.EndsWith(extension, StringComparison.OrdinalIgnoreCase) && name[..^extension.Length].EndsWith('.'))
                return true;
        }
        return false;
    }

    /// <summary>Once a frame: the system answers whenever it likes, on any thread.</summary>
    internal static void TakeAnswers()
    {
        while (!FileList.isOpen && answers.TryDequeue(out var answer))
            answer.Dialog.Take(answer.Files, answer.Kind);
    }

    internal void Finish(string[] chosen)
    {
        paths = chosen;
        isDone = true;
    }

    internal static void Reset()
    {
        FileList.ResetStatics();
        Stand = null;
        answers.Clear();
        asked.Clear();
    }

    private static FileDialog Ask(FileDialog dialog)
    {
        if (Stand is { } answer)
            dialog.Finish(answer(dialog));
        else if (App.window is null)
            answers.Enqueue((dialog, null, -1));
        else
            dialog.AskSystem(App.window);
        return dialog;
    }

    private void AskSystem(GameWindow window)
    {
        asked[id] = this;
        var settings = SDL_CreateProperties();
        SDL_SetStringProperty(settings, SDL_PROP_FILE_DIALOG_TITLE_STRING, title);
        if (!string.IsNullOrEmpty(start))
            SDL_SetStringProperty(settings, SDL_PROP_FILE_DIALOG_LOCATION_STRING, start);
        SDL_SetPointerProperty(settings, SDL_PROP_FILE_DIALOG_WINDOW_POINTER, (nint)window.Handle);
        SDL_SetBooleanProperty(settings, SDL_PROP_FILE_DIALOG_MANY_BOOLEAN, many);
        if (kinds.Length > 0)
        {
            SDL_SetPointerProperty(settings, SDL_PROP_FILE_DIALOG_FILTERS_POINTER, Filters());
            SDL_SetNumberProperty(settings, SDL_PROP_FILE_DIALOG_NFILTERS_NUMBER, kinds.Length);
        }
        SDL_ShowFileDialogWithProperties(
            wish switch
            {
                Wish.Open => SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE,
                Wish.Save => SDL_FileDialogType.SDL_FILEDIALOG_SAVEFILE,
                _ => SDL_FileDialogType.SDL_FILEDIALOG_OPENFOLDER,
            },
            &Answer,
            id,
            settings
        );
        SDL_DestroyProperties(settings);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Answer(nint id, byte** files, int kind)
    {
        if (!asked.TryRemove(id, out var dialog))
            return;
        if (files == null)
            Log.Info($"The system has no dialog for \"{dialog.title}\": {SDL_GetError()}");
        var paths = new List<string>();
        for (var i = 0; files != null && files[i] != null; i++)
            // Some dialogs answer with an empty name when they are closed.
            if (Marshal.PtrToStringUTF8((nint)files[i]) is { Length: > 0 } path)
                paths.Add(path);
        answers.Enqueue((dialog, files == null ? null : [.. paths], kind));
    }

    private void Take(string[]? files, int kind)
    {
        foreach (var text in texts)
            Marshal.FreeHGlobal(text);
        texts.Clear();
        if (files is null)
        {
            FileList.Open(this);
            return;
        }
        if (
            wish == Wish.Save
            && files is [var name]
            && Complete(name, kinds.ElementAtOrDefault(Math.Max(0, kind))) is var whole
            && whole != name
        )
        {
            // The system asked for the name without its ending: another file may be meant that nobody has given up yet.
            if (File.Exists(whole))
            {
                start = whole;
                FileList.Open(this);
                return;
            }
            files = [whole];
        }
        Finish(files);
    }

    /// <summary>The system reads these until it has answered.</summary>
    private nint Filters()
    {
        var filters = (SDL_DialogFileFilter*)Keep(sizeof(SDL_DialogFileFilter) * kinds.Length);
        for (var i = 0; i < kinds.Length; i++)
            filters[i] = new SDL_DialogFileFilter { name = Text(kinds[i].name), pattern = Text(kinds[i].extensions) };
        return (nint)filters;
    }

    private byte* Text(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text + "\0");
        var copy = Keep(bytes.Length);
        Marshal.Copy(bytes, 0, copy, bytes.Length);
        return (byte*)copy;
    }

    private nint Keep(int size)
    {
        texts.Add(Marshal.AllocHGlobal(size));
        return texts[^1];
    }
}
