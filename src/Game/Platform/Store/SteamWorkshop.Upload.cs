/*
 * Publishes a level to the workshop and follows how far the upload has got. UploadToWorkshop runs
 * as a routine: it checks the input, shortens the texts, creates an item if it was given no id,
 * then fills an update and submits it, waiting for the store's answer to each request. Failures
 * are gathered in one list, which is put back into errors once the answers are in, while shortened
 * texts are noted in warnings. CheckUploadInfo is polled alongside and reads the progress from the
 * updateHandle that the routine has set.
 */
namespace Zomvara;

public static partial class SteamWorkshop
{
    // What the store accepts.
    private const int MaxTitleBytes = 127;
    private const int MaxTagBytes = 64;
    private const int MaxDescriptionLength = 1000;
    private const long MinPreviewBytes = 17;
    private const long MaxPreviewBytes = 999_999;

    public enum Warnings
    {
        TitleTruncated,
        DescriptionTruncated,
        TagsTruncated,
    }

    /// <summary>What the last upload had to shorten.</summary>
    public static HashSet<Warnings> warnings = [];
    /// <summary>
    /// Holds 0 while a new item is being created, and keeps that 0 if the store refuses.
    /// ShowLastUploadedItemOnWorkshop opens the page of this id.
    /// </summary>
    public static ulong lastUploadId;

    /// <summary>The running upload.</summary>
    public static IStoreItemUpdate? updateHandle;
    public static ulong lastBytesProcessed;

    /// <summary>From 0 to 1.</summary>
    public static float itemUploadProgress;

    /// <summary>Publishes a level, or a new version of one. What went wrong stands in <see cref="errors"/> afterwards.</summary>
    /// <param name="updateId">The item that gets the new version. 0 makes a new item.</param>
    public static IEnumerator<Wait> UploadToWorkshop(
        string? title,
        string contentPath,
        string previewPath,
        string? description,
        string[] tags,
        ulong updateId
    )
    {
        // At first both names mean the same list. Another operation may put its own list into
        // errors during a wait, so this routine and its callbacks add to found.
        var found = errors = [];
        warnings = [];
        itemUploadProgress = 0;
        lastBytesProcessed = 0;
        CheckInput(title, contentPath, previewPath, found);
        if (found.Count > 0)
            yield break;
        if (store is not { } client)
        {
            found.Add(updateId == 0 ? Error.CreateItemFailed : Error.InvalidUpdateHandle);
            yield break;
        }
        // CheckInput has already turned away a null or empty title, which is what makes the !
        // valid.
        title = Shorten(title!, MaxTitleBytes, Warnings.TitleTruncated);
        // The trimmed and shortened tags are written back into the caller's array.
        for (var i = 0; i < tags.Length; i++)
            tags[i] = Shorten(tags[i].Trim(), MaxTagBytes, Warnings.TagsTruncated);
        if (description?.Length > MaxDescriptionLength)
            description = Shorten(description, MaxDescriptionLength, Warnings.DescriptionTruncated);

        lastUploadId = updateId;
        if (updateId == 0)
        {
            var isAnswered = false;
            client.CreateItem(
                (answer, id, mustAccept) =>
                {
                    // Set before the result is looked at, so that a refusal ends the wait as well.
                    isAnswered = true;
                    if (answer.succeeded)
                    {
                        lastUploadId = id;
                        return;
                    }
                    found.Add(Error.CreateItemFailed);
                    Log.Warning($"The workshop didn't take \"{title}\": {answer}{Agreement(mustAccept)}");
                }
            );
            yield return Wait.Until(() => isAnswered);
            errors = found;
            if (found.Count > 0)
                yield break;
        }

        // A local copy, because the static field can change during the next wait, while the log
        // line and the deletion must still mean this item.
        var item = lastUploadId;
        var update = updateHandle = client.StartUpdate(item);
        // The chain stops at the first setter that returns false, and then nothing is submitted.
        // An empty description or an empty list of tags is skipped and doesn't count as a refusal.
        var isAccepted =
            update.SetTitle(title)
            && update.SetContent(contentPath)
            && update.SetPreview(previewPath)
            && (string.IsNullOrEmpty(description) || update.SetDescription(description))
            && (tags.Length == 0 || update.SetTags(tags))
            && update.SetPublic();
        if (isAccepted)
        {
            var isAnswered = false;
            update.Submit(
                (answer, mustAccept) =>
                {
                    isAnswered = true;
                    if (answer.succeeded)
                        return;
                    found.Add(Error.UpdateItemFailed);
                    Log.Warning($"The workshop didn't take the files of item {item}: {answer}{Agreement(mustAccept)}");
                }
            );
            yield return Wait.Until(() => isAnswered);
        }
        else
            found.Add(Error.InvalidUpdateHandle);
        // This must come before the deletion: DeleteItem takes its list from errors when it
        // starts, so a failed deletion is added to the errors of this upload.
        errors = found;
        // An item without its level is of no use to anybody.
        if (found.Count > 0 && updateId == 0)
            for (var deletion = DeleteItem(item); deletion.MoveNext(); )
                yield return deletion.Current;
    }

    /// <summary>Follows the progress of the running upload. Whoever shows it calls this in every frame.</summary>
    public static void CheckUploadInfo()
    {
        if (store is null || updateHandle is null)
            return;
        updateHandle.GetProgress(out var processed, out var total);
        // Passing this test means 0 < processed < total, so the division never meets a total of 0.
        // With 250 of 1000 bytes the progress becomes 0.25; a report of 1000 of 1000 changes
        // nothing here.
        if (processed == 0 || processed >= total || processed == lastBytesProcessed)
            return;
        lastBytesProcessed = processed;
        itemUploadProgress = (float)((double)processed / total);
    }

    private static string Agreement(bool mustAccept) => mustAccept ? "; its conditions must be accepted first" : "";

    private static void ResetUpload()
    {
        warnings = [];
        lastUploadId = lastBytesProcessed = 0;
        updateHandle = null;
        itemUploadProgress = 0;
    }

    /// <summary>Finds everything that is wrong, so that the player can mend it at once.</summary>
    private static void CheckInput(string? title, string contentPath, string previewPath, List<Error> found)
    {
        if (string.IsNullOrEmpty(title))
            found.Add(Error.LevelNameNullOrEmpty);
        // The length is read only when the file exists, as FileInfo.Length throws for a missing
        // one. Both limits are inclusive: 17 and 999,999 bytes pass, 16 and 1,000,000 don't.
        if (!File.Exists(previewPath))
            found.Add(Error.PreviewImageNotFound);
        else if (new FileInfo(previewPath).Length is var bytes and (< MinPreviewBytes or > MaxPreviewBytes))
        {
            found.Add(Error.PreviewImageInvalidSize);
            Log.Warning($"The preview picture has {bytes} bytes; the workshop takes {MinPreviewBytes} to {MaxPreviewBytes}: {previewPath}");
        }
        if (!Directory.Exists(contentPath))
            found.Add(Error.ItemDirectoryNotFound);
    }

    /// <summary>
    /// Since warnings is a set, several shortened tags leave a single TagsTruncated.
    /// </summary>
    private static string Shorten(string text, int maxBytes, Warnings warning) =>
        text.TruncateAnyEncoding(maxBytes, () => warnings.Add(warning));
}
