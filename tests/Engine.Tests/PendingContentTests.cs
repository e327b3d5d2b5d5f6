/*
 * Checks how the game waits for a sound that is listed but not yet rendered. The constructor makes
 * a content folder with an index line and an empty ledger but no sound file, and starts a game on
 * it. Builder holds the lock file that tells the game that a builder is at work. With the lock a
 * load waits for the file or for Escape, and without it the load fails.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

/// <summary>A game that was started before all sounds were built.</summary>
public sealed class PendingContentTests : IDisposable
{
    private const string Song = "Music/sndLate.ogg";

    private readonly string content = Directory.CreateTempSubdirectory("zomvara").FullName;
    private readonly Headless game;

    public PendingContentTests()
    {
        // The folder must exist already, since the first test moves the finished song into it and
        // a move makes no folders.
        Directory.CreateDirectory(Path.Combine(content, "Music"));
        File.WriteAllText(Path.Combine(content, SoundIndex.FileName), $"sndLate\t{Song}\t1000\t1\t48000\n");
        File.WriteAllText(Path.Combine(content, PendingContent.LedgerName), "");
        game = new Headless(
            new AppOptions
            {
                title = "Test",
                folderName = "test",
                resourceFolder = content,
                start = static () =>
                {
                    Scenes.Register("Empty", static () => { });
                    Scenes.LoadNow("Empty");
                },
            }
        );
    }

    public void Dispose()
    {
        // The game goes first, so that it no longer uses the folder when that is deleted.
        game.Dispose();
        Headless.DeleteFolder(content);
    }

    [Fact]
    public async Task The_game_stands_still_until_a_sound_is_rendered()
    {
        using var builder = Builder();
        var clip = SoundLibrary.Load("sndLate")!;
        var loading = clip.Load();
        game.Frame();
        var frame = Time.frameCount;
        game.Frames(3);
        // Three frames were asked for and none was counted: game time stands while the sound is
        // awaited.
        Assert.Equal(frame, Time.frameCount);
        // The request appears some time after the load began, so the test polls for it. A timeout
        // shows in the next assertion.
        SpinWait.SpinUntil(() => PendingContent.Wanted(content).Length > 0, TimeSpan.FromSeconds(20));
        Assert.Equal([Song], PendingContent.Wanted(content));

        // Written under another name and then moved, so the waiting game never finds a
        // half-written song.
        using (var song = File.Create(Path.Combine(content, "fresh")))
            VorbisWriter.Write(song, [new float[1000]], 48000);
        File.Move(Path.Combine(content, "fresh"), Path.Combine(content, Song));
        await loading;
        Assert.Equal(AudioLoadState.Loaded, clip.LoadState);
        game.Frame();
        Assert.Equal(frame + 1, Time.frameCount);
        Assert.Empty(PendingContent.TakeLost());
    }

    [Fact]
    public async Task A_sound_whose_builder_has_ended_is_reported_and_the_game_goes_on()
    {
        var clip = SoundLibrary.Load("sndLate")!;
        await clip.Load();
        Assert.Equal(AudioLoadState.Failed, clip.LoadState);
        Assert.False(PendingContent.isAwaited);
        Assert.Contains(game.Lines, line => line.StartsWith("Error") && line.Contains(Song));
        Assert.Equal([Song], PendingContent.TakeLost());
    }

    [Fact]
    public async Task Whoever_presses_Escape_goes_on_without_the_sound()
    {
        using var builder = Builder();
        var clip = SoundLibrary.Load("sndLate")!;
        var loading = clip.Load();
        game.Frame();
        InputFeed.KeyDown(Key.Escape);
        game.Frame();
        await loading.WaitAsync(TimeSpan.FromSeconds(20));
        // Asking for the sound again after giving it up must not make the game wait once more.
        _ = SoundLibrary.Load("sndLate");
        Assert.False(PendingContent.isAwaited);
        Assert.Equal([Song], PendingContent.TakeLost());
        game.Frame();
        // The press that ended the waiting must not also reach the game as input.
        Assert.False(Input.GetKeyDown(Key.Escape), "the key had its effect");
    }

    /// <summary>
    /// FileShare.None keeps others from opening the file until the stream is disposed, so a test
    /// plays a running builder for as long as it holds this.
    /// </summary>
    private FileStream Builder() =>
        new(Path.Combine(content, PendingContent.LockName), FileMode.Create, FileAccess.ReadWrite, FileShare.None);
}
