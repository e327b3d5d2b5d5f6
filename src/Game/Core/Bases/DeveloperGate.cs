/*
 * Compares the current chat account, store account and branch with the known lists each time
 * IsOpen is read. Only the parsed lists are kept between reads; Read builds them on first use, and
 * ResetStatics drops them so that the next check parses the resource again.
 */
namespace Zomvara;

/// <summary>
/// Decides who counts as a developer. The lists of accounts come from the text resource "developers"; without it they are empty.
/// </summary>
internal static class DeveloperGate
{
    private static Lists? lists;

    private sealed record Lists(HashSet<long> ChatIds, HashSet<ulong> StoreIds, string InternalBranchWord, HashSet<string> Branches);

    internal static void ResetStatics() => lists = null;

    public static bool IsOpen
    {
        get
        {
            // This setting comes before all other checks, so it closes the gate even in a
            // development build.
            if (DebugSettings.instance.NoPro)
                return false;
            var known = lists ??= Read();
            if (ZVRichPresence.UserId is { } chat && known.ChatIds.Contains(chat))
                return true;
            if (known.StoreIds.Contains(SteamIntegration.userSteamID))
                return true;
            if (BuildKind.IsDevelopment || ZVC.booth)
                return true;
            // The length check matters because every string contains the empty one: without it, a
            // missing word would let in any branch.
            return GC.steamBranchName is { } branch
                && (
                    known.InternalBranchWord.Length > 0 && branch.Contains(known.InternalBranchWord, StringComparison.Ordinal)
                    || known.Branches.Contains(branch)
                );
        }
    }

    /// <summary>Reads lines of the form "kind value". The kinds are chat, store, word and branch.</summary>
    private static Lists Read()
    {
        var read = new Lists([], [], "", []);
        foreach (
            var line in (Resources.LoadText("developers") ?? "").Split(
                '\n',
                StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries
            )
        )
        {
            // Only the first space splits, so "branch my test" gives the value "my test". A line
            // without a space gets an empty value.
            var (kind, value) = line.Split(' ', 2) is [var k, var v] ? (k, v.Trim()) : (line, "");
            // An id that is no number matches no kind and is skipped. Of several word lines the
            // last one counts, while the other kinds add up.
            if (kind == "chat" && long.TryParse(value, out var chat))
                read.ChatIds.Add(chat);
            else if (kind == "store" && ulong.TryParse(value, out var store))
                read.StoreIds.Add(store);
            else if (kind == "word")
                read = read with { InternalBranchWord = value };
            else if (kind == "branch")
                read.Branches.Add(value);
        }
        return read;
    }
}
