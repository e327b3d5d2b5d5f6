using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Zomvara.Engine;

/// <summary>A kind of file that a dialog offers: its name, and its extensions without dots ("zvlevel;zip"). "*" allows all files.</summary>
public readonly record struct FileKind(string name, string extensions);

/// <summary>
/// Asks the player for files or a folder, with the system's dialog or, where the system has none, with our own. The answer comes later: a
/// routine waits with <c>Wait.Until(() => dialog.isDone)</c>.
/// </summary>
public sealed unsafe class FileDialog
{
    internal enum Mode
    {
        Open,
        Save,
        Folder,
    }

    private static readonly ConcurrentDictionary<nint, FileDialog> asked = [];
    private static readonly ConcurrentQueue<(FileDialog Dialog, string[]? Files, int Kind)> answers = [];
    private static int lastId;

    /// <summary>A dialog of the system needs a moment to appear, in which the game still hears a second press of the same key.</summary>
    private const double SecondsForSecondPress = 1;

    private static double lastAskedAt;

    private readonly int id = ++lastId;
    private readonly List<nint> nativeMemory = [];

    /// <summary>Tests set this to answer in place of the player.</summary>
    public static Func<FileDialog, string[]>? Stand { get; set; }

    /// <summary>What the game's own dialog says. It is asked for at each opening, since players change the language.</summary>
    public static Func<FileWords> Words { get; set; } = static () => new();

    /// <summary>Whether the player uses a pad now. The system's dialogs don't listen to pads, but the game's own one does.</summary>
    public static Func<bool> IsUsedByPad { get; set; } = static () => false;

    /// <summary>The game's own dialog is open.</summary>
    public static bool isOpen => FileList.isOpen;

    /// <summary>Closes the game's own dialog, as if the player had cancelled it.</summary>
    public static void Cancel() => FileList.Cancel();

    public string title { get; private init; } = "";
    public bool isDone { get; private set; }

    /// <summary>The chosen files or folders. Empty when the player cancelled.</summary>
    public IReadOnlyList<string> paths { get; private set; } = [];

    public string? path => paths.Count > 0 ? paths[0] : null;

    internal Mode mode { get; private init; }
    internal bool many { get; private init; }
    internal FileKind[] kinds { get; private init; } = [];

    /// <summary>The folder that is shown first, or the suggested file.</summary>
    public string? start { get; private set; }

    /// <summary>What the game's own dialog suggests as the name of a file in a folder that the player has just made for it.</summary>
    public string? nameInNewFolder { get; set; }

    public static FileDialog OpenFile(string title, string? folder = null, bool many = false, params FileKind[] kinds) =>
        Ask(
            new()
            {
                title = title,
                mode = Mode.Open,
                start = folder,
                many = many,
                kinds = kinds,
            }
        );

    /// <summary>Asks where to save a file. The answer has an extension of its kind, and the player has agreed if the file exists.</summary>
    public static FileDialog SaveFile(string title, string? suggestion = null, params FileKind[] kinds) =>
        Ask(
            new()
            {
                title = title,
                mode = Mode.Save,
                start = suggestion,
                kinds = kinds,
            }
        );

    public static FileDialog OpenFolder(string title, string? folder = null, bool many = false) =>
        Ask(
            new()
            {
                title = title,
                mode = Mode.Folder,
                start = folder,
                many = many,
            }
        );

    /// <summary>Adds the kind's first extension to a name that has none of them.</summary>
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

    /// <summary>Takes the answers once a frame, because the system may answer at any time and on any thread.</summary>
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
        Words = static () => new();
        IsUsedByPad = static () => false;
        answers.Clear();
        asked.Clear();
    }

    private static FileDialog Ask(FileDialog dialog)
    {
        var now = Time.realtimeSinceStartup;
        if (Stand is { } answer)
            dialog.Finish(answer(dialog));
        else if (FileList.isOpen || !answers.IsEmpty || !asked.IsEmpty && now - lastAskedAt < SecondsForSecondPress)
            // Whoever pressed twice wants only one dialog.
            dialog.Finish([]);
        else if (App.window is { } window && !IsUsedByPad())
            dialog.AskSystem(window);
        else
            answers.Enqueue((dialog, null, -1));
        lastAskedAt = now;
        return dialog;
    }

    private void AskSystem(GameWindow window)
    {
        asked[id] = this;
        var settings = SDL_CreateProperties();
        SDL_SetStringProperty(settings, SDL_PROP_FILE_DIALOG_TITLE_STRING, title);
        // Without a separator at its end, some systems take a folder for the name of a file.
        if (!string.IsNullOrEmpty(start))
            SDL_SetStringProperty(
                settings,
                SDL_PROP_FILE_DIALOG_LOCATION_STRING,
                Directory.Exists(start) && !Path.EndsInDirectorySeparator(start) ? start + Path.DirectorySeparatorChar : start
            );
        SDL_SetPointerProperty(settings, SDL_PROP_FILE_DIALOG_WINDOW_POINTER, (nint)window.Handle);
        SDL_SetBooleanProperty(settings, SDL_PROP_FILE_DIALOG_MANY_BOOLEAN, many);
        if (kinds.Length > 0)
        {
            SDL_SetPointerProperty(settings, SDL_PROP_FILE_DIALOG_FILTERS_POINTER, Filters());
            SDL_SetNumberProperty(settings, SDL_PROP_FILE_DIALOG_NFILTERS_NUMBER, kinds.Length);
        }
        SDL_ShowFileDialogWithProperties(
            mode switch
            {
                Mode.Open => SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE,
                Mode.Save => SDL_FileDialogType.SDL_FILEDIALOG_SAVEFILE,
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
            // Some dialogs answer with an empty name when the player cancels.
            if (Marshal.PtrToStringUTF8((nint)files[i]) is { Length: > 0 } path)
                paths.Add(path);
        answers.Enqueue((dialog, files == null ? null : [.. paths], kind));
    }

    private void Take(string[]? files, int kind)
    {
        foreach (var text in nativeMemory)
            Marshal.FreeHGlobal(text);
        nativeMemory.Clear();
        if (files is null)
        {
            FileList.Open(this);
            return;
        }
        if (
            mode == Mode.Save
            && files is [var name]
            && Complete(name, kinds.ElementAtOrDefault(Math.Max(0, kind))) is var whole
            && whole != name
        )
        {
            // The system's dialog saw the name without its extension, so it hasn't asked whether this file may be replaced.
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

    /// <summary>The filters as the system reads them. They must stay in memory until it has answered.</summary>
    private nint Filters()
    {
        var filters = (SDL_DialogFileFilter*)Allocate(sizeof(SDL_DialogFileFilter) * kinds.Length);
        for (var i = 0; i < kinds.Length; i++)
            filters[i] = new SDL_DialogFileFilter { name = Text(kinds[i].name), pattern = Text(kinds[i].extensions) };
        return (nint)filters;
    }

    private byte* Text(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text + "\0");
        var copy = Allocate(bytes.Length);
        Marshal.Copy(bytes, 0, copy, bytes.Length);
        return (byte*)copy;
    }

    private nint Allocate(int size)
    {
        nativeMemory.Add(Marshal.AllocHGlobal(size));
        return nativeMemory[^1];
    }
}
