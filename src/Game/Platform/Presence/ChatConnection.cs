/*
 * Looks for the chat program's pipe, greets it and keeps it told of the player's status until
 * either side ends. The constructor starts Run in the background, which connects, sends the
 * handshake and then lets Read and SendStatus work side by side on the one pipe. Show only stores
 * the newest status and signals the semaphore that SendStatus waits for. Nothing is sent as a
 * status until Greet has set the user. A connection is used once: after isLost turns true, a new
 * object is needed.
 */
using System.Buffers.Binary;
using System.IO.Pipes;
using System.Text;
using System.Text.Json;

namespace Zomvara;

/// <summary>
/// Talks to the chat program on this computer, over its local pipe: a handshake, then the player's status whenever it changes. All of this
/// runs on other threads, so a chat program that hangs costs no frame.
/// </summary>
public sealed class ChatConnection : IDisposable
{
    /// <summary>
    /// The numeric values go over the pipe, Handshake as 0 up to Pong as 4, so the order of these
    /// names must stay.
    /// </summary>
    private enum Opcode
    {
        Handshake,
        Frame,
        Close,
        Ping,
        Pong,
    }

    private const int Pipes = 10;
    /// <summary>
    /// The limit holds for each place, not for the whole search: ten pipes that never answer take
    /// about two seconds.
    /// </summary>
    private const int ConnectMilliseconds = 200;
    private const int HeaderBytes = 8;
    private const int MaxMessageBytes = 64 * 1024;

    private readonly CancellationTokenSource stop = new();
    /// <summary>
    /// Counts signals, not statuses. Both Show and Greet raise it, and SendStatus drains it.
    /// </summary>
    private readonly SemaphoreSlim statusChanged = new(0);
    /// <summary>
    /// Lets one message at a time onto the pipe, since Read answers pings while SendStatus may be
    /// writing.
    /// </summary>
    private readonly SemaphoreSlim writing = new(1);
    private readonly string applicationId;
    /// <summary>
    /// Raw JSON, or null for no status. The caller's thread writes it and the sending task reads
    /// it, hence volatile.
    /// </summary>
    private volatile string? activity;
    private volatile ChatUser? user_;
    private volatile bool isLost_;

    /// <param name="folders">Where the pipe may lie; null for the usual folders of the system.</param>
    public ChatConnection(string applicationId, IEnumerable<string>? folders = null)
    {
        this.applicationId = applicationId;
        var places = (folders ?? Folders()).SelectMany(static folder =>
            Enumerable.Range(0, Pipes).Select(i => folder + "discord-ipc-" + i)
        );
        // The list of places is lazy and is spread out inside the task, so the constructor returns
        // without waiting for the search.
        _ = Task.Run(() => Run([.. places]));
    }

    /// <summary>Known when the chat program has answered.</summary>
    public ChatUser? user => user_;

    /// <summary>The connection could not be made, or has ended.</summary>
    public bool isLost => isLost_;

    /// <summary>Shows this status as soon as possible. Null clears it.</summary>
    public void Show(string? newActivity)
    {
        // The status must be stored before the signal, or the sender could wake and send the old
        // one.
        activity = newActivity;
        statusChanged.Release();
    }

    /// <summary>
    /// Only asks for the end. The waits in Run's tasks are cancelled, and Run then closes the pipe
    /// and sets isLost.
    /// </summary>
    public void Dispose() => stop.Cancel();

    /// <summary>
    /// Each result is put directly before the pipe's name, so it ends with a slash, or is empty on
    /// Windows. Trimming first lets Distinct see that "/tmp" and "/tmp/" are the same folder.
    /// </summary>
    private static IEnumerable<string> Folders()
    {
        if (OperatingSystem.IsWindows())
            return [""];
        string[] variables = ["XDG_RUNTIME_DIR", "TMPDIR", "TMP", "TEMP"];
        return variables
            .Select(Environment.GetEnvironmentVariable)
            .Append("/tmp")
            .OfType<string>()
            .Select(static f => f.TrimEnd('/') + "/")
            .Distinct();
    }

    private async Task Run(string[] places)
    {
        try
        {
            await using var pipe = await Connect(places);
            await Write(pipe, Opcode.Handshake, JsonSerializer.SerializeToUtf8Bytes(new { v = 1, client_id = applicationId }));
            // The first loop to end decides: Unwrap passes on its exception, or returns normally
            // after a Close message. Cancelling below then stops the other loop.
            await Task.WhenAny(Read(pipe), SendStatus(pipe)).Unwrap();
        }
        catch (Exception e)
            when (e is IOException or OperationCanceledException or TimeoutException or UnauthorizedAccessException or JsonException)
        {
            // Whoever uses the connection sees that it is lost, and tries again later.
        }
        finally
        {
            // Runs after a normal end as well as after a failure, so the owner can rely on isLost
            // to notice both.
            isLost_ = true;
            await stop.CancelAsync();
        }
    }

    private async Task<NamedPipeClientStream> Connect(string[] places)
    {
        foreach (var place in places)
        {
            // A name without a folder is a pipe of Windows.
            if (place.Contains('/') && !File.Exists(place))
                continue;
            var pipe = new NamedPipeClientStream(".", place, PipeDirection.InOut, PipeOptions.Asynchronous);
            try
            {
                await pipe.ConnectAsync(ConnectMilliseconds, stop.Token);
                // The pipe stays open here and now belongs to Run, which disposes it. Attempts
                // that fail are disposed in the catch block.
                return pipe;
            }
            catch (Exception e) when (e is IOException or TimeoutException or UnauthorizedAccessException)
            {
                await pipe.DisposeAsync();
            }
        }
        throw new IOException("No chat program is running");
    }

    private async Task Read(Stream pipe)
    {
        var header = new byte[HeaderBytes];
        while (true)
        {
            // If the other side closes the pipe, this throws EndOfStreamException, which is an
            // IOException, so Run treats it as a lost connection.
            await pipe.ReadExactlyAsync(header, stop.Token);
            var length = BinaryPrimitives.ReadInt32LittleEndian(header.AsSpan(4));
            // The length is checked before the array is allocated. 65536 is still accepted; 65537
            // or a negative number ends the connection.
            if (length is < 0 or > MaxMessageBytes)
                throw new IOException("The chat program sent a message of impossible length");
            var body = new byte[length];
            await pipe.ReadExactlyAsync(body, stop.Token);
            switch ((Opcode)BinaryPrimitives.ReadInt32LittleEndian(header))
            {
                case Opcode.Frame:
                    Greet(body);
                    break;
                case Opcode.Ping:
                    await Write(pipe, Opcode.Pong, body);
                    break;
                case Opcode.Close:
                    return;
            }
        }
    }

    /// <summary>The first answer says who the player is. From then on the status can be sent.</summary>
    private void Greet(byte[] body)
    {
        // Anything but a complete READY event is ignored, and so is a second one. ToString lets
        // the id be a JSON string or a number.
        using var message = JsonDocument.Parse(body);
        if (
            user_ is not null
            || !message.RootElement.TryGetProperty("evt", out var kind)
            || kind.ValueKind != JsonValueKind.String
            || kind.GetString() != "READY"
            || !message.RootElement.TryGetProperty("data", out var data)
            || !data.TryGetProperty("user", out var user)
            || !user.TryGetProperty("id", out var id)
            || !long.TryParse(id.ToString(), out var number)
        )
            return;
        user_ = new ChatUser(number, user.TryGetProperty("username", out var name) ? name.ToString() : "");
        // Wakes the sender again, because a status shown before this answer had its signal used up
        // without being sent. The user must be set first, since the sender checks it.
        statusChanged.Release();
    }

    private async Task SendStatus(Stream pipe)
    {
        while (true)
        {
            await statusChanged.WaitAsync(stop.Token);
            // Only the newest status counts.
            while (statusChanged.CurrentCount > 0)
                await statusChanged.WaitAsync(stop.Token);
            if (user_ is null)
                continue;
            // The status is inserted without escaping, so Show must be given valid JSON.
            var arguments = activity is { } shown
                ? $"{{\"pid\":{Environment.ProcessId},\"activity\":{shown}}}"
                : $"{{\"pid\":{Environment.ProcessId}}}";
            var command = $"{{\"cmd\":\"SET_ACTIVITY\",\"args\":{arguments},\"nonce\":\"{Guid.NewGuid()}\"}}";
            await Write(pipe, Opcode.Frame, Encoding.UTF8.GetBytes(command));
        }
    }

    private async Task Write(Stream pipe, Opcode opcode, byte[] body)
    {
        // Header and body go out in one write. A body of 5 bytes gives 13: the opcode in bytes 0
        // to 3, the length 5 in bytes 4 to 7, then the body.
        var message = new byte[HeaderBytes + body.Length];
        BinaryPrimitives.WriteInt32LittleEndian(message, (int)opcode);
        BinaryPrimitives.WriteInt32LittleEndian(message.AsSpan(4), body.Length);
        body.CopyTo(message, HeaderBytes);
        await writing.WaitAsync(stop.Token);
        try
        {
            await pipe.WriteAsync(message, stop.Token);
        }
        finally
        {
            writing.Release();
        }
    }
}
