namespace Zomvara;

/// <summary>Hands files that are dropped on the window to whoever wants them, while it is enabled.</summary>
public sealed class FileDragAndDrop : ZVBase
{
    public delegate void SendStringList(string[] paths);

    public SendStringList? OnFilesDropped;

    protected override void OnEnable()
    {
        base.OnEnable();
        Input.FilesDropped += OnFiles;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Input.FilesDropped -= OnFiles;
    }

    private void OnFiles(IReadOnlyList<string> paths)
    {
        Log.Info($"Dropped {paths.Count} files:\n{string.Join('\n', paths)}");
        OnFilesDropped?.Invoke([.. paths]);
    }
}
