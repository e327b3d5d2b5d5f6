namespace Zomvara;

/// <summary>How a request to the store ended, with the store's own numbers.</summary>
public enum StoreResult
{
    OK = 1,
    Fail = 2,
    NoConnection = 3,
    InvalidParam = 8,
    FileNotFound = 9,
    Busy = 10,
    AccessDenied = 15,
    Timeout = 16,
    LimitExceeded = 25,
}

/// <summary>The end of a request.</summary>
/// <param name="ioFailure">The answer was lost on its way.</param>
public readonly record struct StoreAnswer(StoreResult result, bool ioFailure = false)
{
    public bool succeeded => result == StoreResult.OK && !ioFailure;
}
