namespace Zomvara;

/// <summary>A change of an item in the workshop. Nothing is sent before <see cref="Submit"/>. What the store refuses returns false.</summary>
public interface IStoreItemUpdate
{
    bool SetTitle(string title);
    bool SetContent(string folder);
    bool SetPreview(string file);
    bool SetDescription(string description);
    bool SetTags(IReadOnlyList<string> tags);
    bool SetPublic();

    /// <summary>The answer also says whether the player still has to accept the store's agreement.</summary>
    void Submit(Action<StoreAnswer, bool> onAnswer);

    /// <summary>Returns the step that the store is at.</summary>
    string GetProgress(out ulong processedBytes, out ulong totalBytes);
}
