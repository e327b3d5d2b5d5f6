using System.Text;

namespace Zomvara;

/// <summary>A save file on its way to the disk.</summary>
internal sealed class SaveWriting(PlayerPrefsJson prefs, string path, Dictionary<string, object?> values, string text, int lastChange)
{
    public readonly PlayerPrefsJson prefs = prefs;
    public readonly string path = path;
    public readonly Dictionary<string, object?> values = values;
    public readonly string text = text;

    /// <summary>The last change of this copy of the game that is in the text.</summary>
    public readonly int lastChange = lastChange;

    public bool isDone;

    /// <summary>Why the disk didn't take the text, or null.</summary>
    public string? problem;
}

/// <summary>
/// Writes save files one after the other while the game goes on. Until the last one is written, no other copy of the game can save, so each
/// file still holds what the game knows of it when its turn comes.
/// </summary>
internal sealed class SaveQueue
{
    private static readonly UTF8Encoding utf8WithMark = new(encoderShouldEmitUTF8Identifier: true);

    /// <summary>In the order in which they are written. It is also the lock for all fields here.</summary>
    private readonly Queue<SaveWriting> writings = new();

    private Task last = Task.CompletedTask;

    /// <summary>Keeps other copies of the game from saving.</summary>
    private FileLock? turn;

    /// <summary>How many writings, and callers of <see cref="TryBegin"/>, need the turn.</summary>
    private int users;

    public bool isBusy => !last.IsCompleted;

    /// <summary>Keeps other copies of the game from saving until <see cref="End"/>. False if one of them is saving now.</summary>
    public bool TryBegin(string lockPath)
    {
        lock (writings)
        {
            if (users == 0 && (turn = FileLock.Take(lockPath)) is null)
                return false;
            users++;
            return true;
        }
    }

    public void End()
    {
        lock (writings)
            if (--users == 0)
                turn!.Dispose();
    }

    /// <summary>Must be called between <see cref="TryBegin"/> and <see cref="End"/>.</summary>
    public void Add(SaveWriting writing)
    {
        lock (writings)
        {
            users++;
            writings.Enqueue(writing);
            last = last.ContinueWith(_ => Write(writing), TaskScheduler.Default);
        }
    }

    /// <summary>What the file will hold when everything is written, or null if it stays as it is.</summary>
    public Dictionary<string, object?>? ValuesFor(PlayerPrefsJson prefs)
    {
        lock (writings)
            return writings.LastOrDefault(writing => writing.prefs == prefs)?.values;
    }

    /// <summary>Hands over the oldest writing if it is done.</summary>
    public bool TryTakeDone(out SaveWriting done)
    {
        lock (writings)
            return writings.TryPeek(out done!) && done.isDone && writings.TryDequeue(out done!);
    }

    public void Wait() => last.GetAwaiter().GetResult();

    private void Write(SaveWriting writing)
    {
        string? problem = null;
        try
        {
            SafeFile.Write(writing.path, [.. utf8WithMark.GetPreamble(), .. utf8WithMark.GetBytes(writing.text)]);
        }
        // Whatever it is, the values wait for the next attempt.
        catch (Exception e)
        {
            problem = e.Message;
        }
        lock (writings)
        {
            writing.problem = problem;
            writing.isDone = true;
            End();
        }
    }
}
