/*
 * Checks what status is chosen for the player and how it reaches a chat program. The first test
 * calls Choose directly with set values. The second plays the chat program itself, on a named pipe
 * in a temporary folder, with Read and Write speaking its framed messages. There the order is
 * fixed: greeting, READY, status, then pings and new statuses. The handler is driven through
 * Updated while the test waits, and it must find the program again after the pipe was closed.
 */
using System.Buffers.Binary;
using System.IO.Pipes;
using System.Text;
using System.Text.Json;
using Xunit;

namespace Zomvara.Game.Tests.Core;

/// <summary>The status at the chat service, and a small chat program to talk to.</summary>
public sealed class PresenceTests : IDisposable
{
    /// <summary>
    /// Ends in a slash because the pipe's name is simply added to it.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("chat").FullName + "/";
    private readonly Headless game = new(GameStart.Options with { resourceFolder = BuiltContent.Folder }, false, AudioMode.NotesOnly, []);

    public void Dispose()
    {
        game.Dispose();
        Headless.DeleteFolder(folder);
    }

    /// <summary>
    /// The mode takes away the state and leaves the details: with NoCustom, a custom level gives an
    /// empty state but still "defibrillating", while any other level shows its name. Cutscenes are
    /// reported as the level select.
    /// </summary>
    [Theory]
    [InlineData(PresencePlace.Level, DiscordPresence.NoCustom, LevelType.Regular, true, "", "defibrillating")]
    [InlineData(PresencePlace.Level, DiscordPresence.NoCustom, LevelType.Regular, false, "Bless You", "defibrillating")]
    [InlineData(PresencePlace.Level, DiscordPresence.Never, LevelType.Regular, false, "", "defibrillating")]
    [InlineData(PresencePlace.Level, DiscordPresence.Full, LevelType.Cutscene, false, "", "inLevelSelect")]
    [InlineData(PresencePlace.Level, DiscordPresence.Full, LevelType.Tutorial, false, "Tutorial", "")]
    [InlineData(PresencePlace.Editor, DiscordPresence.NoEditor, LevelType.Regular, false, "", "inLevelEditor")]
    [InlineData(PresencePlace.Editor, DiscordPresence.Full, LevelType.Regular, false, "Editing Drip", "inLevelEditor")]
    [InlineData(PresencePlace.MainMenu, DiscordPresence.Full, LevelType.Regular, false, "", "inMainMenu")]
    public void The_status_says_no_more_than_the_player_wants(
        PresencePlace place,
        DiscordPresence mode,
        LevelType type,
        bool isCustom,
        string state,
        string details
    )
    {
        Persistence.SetDiscordPresence(mode);
        var presence = new GameObject("Presence").AddComponent<ZVRichPresence>();
        // Song and level name differ so that a mix-up shows: the editor tells the song, a level
        // tells its name.
        presence.cachedSong = "Drip";
        presence.cachedLevelName = "Bless You";
        presence.cachedLevelType = type;
        presence.isCustomLevel = isCustom;
        Assert.Equal((state, details), presence.Choose(place, new ZVRichPresence_Discord("1", [folder])));
    }

    [Fact]
    public void A_chat_program_is_greeted_gets_the_newest_status_and_may_come_back()
    {
        var handler = new ZVRichPresence_Discord("42", [folder]);
        handler.Setup();
        handler.SetPresence("", "inMainMenu");
        game.Until(() => handler.UserId == -1 && Updated(handler), 7);
        // Round two starts with no new SetPresence before the connection. The handler has to send
        // the last status of round one by itself, which is why each round ends by setting
        // "inMainMenu" again.
        for (var round = 0; round < 2; round++)
        {
            using (
                var server = new NamedPipeServerStream(folder + "discord-ipc-0", PipeDirection.InOut, 1, default, PipeOptions.Asynchronous)
            )
            {
                var connected = server.WaitForConnectionAsync();
                // Updated stands first so that the handler is updated on each try, also while
                // nobody has connected yet.
                Assert.True(game.Until(() => Updated(handler) && connected.IsCompleted, 20));
                // The greeting comes with opcode 0 and has to be read before READY is sent; the
                // status follows with opcode 1.
                Assert.Equal("42", Read(server, 0).GetProperty("client_id").GetString());
                Write(server, 1, """{"evt":"READY","data":{"user":{"id":"77","username":"pip"}}}""");
                var shown = Read(server, 1).GetProperty("args").GetProperty("activity");
                // The handler was given the key "inMainMenu"; what arrives is the text for it.
                Assert.Equal("In the hall", shown.GetProperty("details").GetString());
                Assert.True(game.Until(() => handler.UserId == 77, 5));
                // A ping, to be answered with opcode 4. No Update is called between the two, so
                // the answer can't depend on one.
                Write(server, 3, "{}");
                Read(server, 4);
                // A hundred letters of two bytes each make 200 bytes in UTF-8. The state has to
                // arrive shortened, with dots at its end.
                handler.SetPresence(new string('ä', 100), "");
                Assert.EndsWith("...", Read(server, 1).GetProperty("args").GetProperty("activity").GetProperty("state").GetString());
                handler.SetPresence("", "inMainMenu");
                Read(server, 1);
            }
            // Clears the pipe's name away so that the next round can create its server under the
            // same one.
            File.Delete(folder + "discord-ipc-0");
        }
        handler.Dispose();
    }

    /// <summary>
    /// Returns true whatever happens, so that it can stand inside a condition and do its work
    /// there.
    /// </summary>
    private static bool Updated(ZVRichPresence_Discord handler)
    {
        handler.Update();
        // The other side runs in real time.
        Thread.Sleep(1);
        return true;
    }

    /// <summary>
    /// A message is the opcode and the length, four bytes each with the lowest first, then the
    /// text. The length counts bytes, not letters: "{}" with opcode 3 starts 3 0 0 0 2 0 0 0.
    /// </summary>
    private static void Write(Stream pipe, int opcode, string text)
    {
        var body = Encoding.UTF8.GetBytes(text);
        var header = new byte[8];
        BinaryPrimitives.WriteInt32LittleEndian(header, opcode);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(4), body.Length);
        pipe.Write([.. header, .. body]);
    }

    /// <summary>
    /// Waits until a whole message is there and throws if the pipe ends early. Messages must be
    /// read in the order they were sent, as another opcode than the expected one fails the test.
    /// </summary>
    private static JsonElement Read(Stream pipe, int opcode)
    {
        var header = new byte[8];
        pipe.ReadExactly(header);
        Assert.Equal(opcode, BinaryPrimitives.ReadInt32LittleEndian(header));
        var body = new byte[BinaryPrimitives.ReadInt32LittleEndian(header.AsSpan(4))];
        pipe.ReadExactly(body);
        return JsonDocument.Parse(body).RootElement;
    }
}
