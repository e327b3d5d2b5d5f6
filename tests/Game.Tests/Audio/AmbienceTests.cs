/*
 * Checks when ambient sounds play, fade and fall silent, in a game with two registered scenes that
 * each hold a listener. The game starts in the level select scene, and one test moves on to the
 * other. Build makes a place with one sound in its container, then the tests move the sound, stop
 * or start the place, and step frames. Results are read from the audio source, the active state of
 * the container and the list of notes.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests;

public sealed class AmbienceTests : IDisposable
{
    private readonly Headless game = new(
        new AppOptions
        {
            title = "Test",
            folderName = "test",
            width = 704,
            height = 396,
            start = () =>
            {
                Conventions.ResetAll();
                // The listener is 10 in front of the sounds, so a sound at x = 100 is about 100.5
                // away and within the 200 of Build, while one at x = 300 is out of reach.
                Scenes.Register(
                    GC.SceneLevelSelect,
                    () => new GameObject("ears").AddComponent<AudioListener>().transform.position = new Vector3(0, 0, -10)
                );
                Scenes.Register("elsewhere", () => new GameObject("ears").AddComponent<AudioListener>());
                Scenes.LoadNow(GC.SceneLevelSelect);
            },
        }
    );

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Calls setUp after its own settings, so a test can override any of them before the sound gets
    /// its position.
    /// </summary>
    private static (ZVEnvironment Place, ZVAmbienceAudioSource Sound) Build(float x, Action<ZVAmbienceAudioSource>? setUp = null) =>
        GameObject.Assemble(() =>
        {
            var place = new GameObject("place").AddComponent<ZVEnvironment>();
            place.ambientSoundsContainer = new GameObject("sounds", place.transform);
            var sound = new GameObject("hum", place.ambientSoundsContainer.transform).AddComponent<ZVAmbienceAudioSource>(s =>
            {
                s.sounds = [.. "abc".Select(n => AudioClip.Create(n.ToString(), 4800, 1, 48000))];
                s.volume = 0.5f;
                s.minDistance = 50;
                s.maxDistance = 200;
                setUp?.Invoke(s);
            });
            sound.transform.position = new Vector3(x, 0, 0);
            return (place, sound);
        });

    [Fact]
    public void It_plays_while_the_listener_is_near()
    {
        var (_, sound) = Build(300);
        game.Frames(5);
        Assert.False(sound.amb.isPlaying);
        sound.transform.x = 100;
        game.Frames(30);
        Assert.True(sound.amb.isPlaying);
        Assert.Equal(0.5f, sound.amb.volume);
        sound.transform.x = 300;
        // A single frame is enough to stop it, without a fade.
        game.Frame();
        Assert.False(sound.amb.isPlaying);
    }

    [Fact]
    public void A_start_during_a_stop_keeps_it_going()
    {
        var (place, sound) = Build(0);
        game.Frames(5);
        place.StopAmbiences(2);
        // One second, so the fade of two seconds is only half done when the start comes. The 120
        // frames after it go past the moment at which that stop would have switched the container
        // off.
        game.Frames(60);
        place.StartAmbiences(0.2f);
        game.Frames(120);
        Assert.True(sound.amb.isPlaying);
        Assert.True(place.ambientSoundsContainer!.activeSelf);

        place.StopAmbiences(0.5f);
        game.Frames(60);
        Assert.False(place.ambientSoundsContainer.activeSelf);
    }

    [Fact]
    public void Shots_never_repeat_the_last_clip()
    {
        Build(
            0,
            s =>
            {
                s.mode = ZVAmbienceAudioSource.AmbienceMode.DynamicShots;
                s.minInterval = 0.05f;
                s.maxInterval = 0.1f;
            }
        );
        game.Frames(600);
        var names = Audio.Notes.Select(n => n.Name).ToArray();
        // With three clips, blind picks would repeat about every third time, so more than 20 notes
        // make it very unlikely that the next check passes by luck.
        Assert.True(names.Length > 20);
        Assert.All(names.Zip(names.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void Other_scenes_are_quiet_and_a_place_without_sounds_switches_itself_off()
    {
        Scenes.LoadNow("elsewhere");
        // At x = 0 the sound would be near enough to play, so only the scene can be what keeps it
        // quiet.
        var (place, _) = Build(0);
        var empty = new GameObject("empty").AddComponent<ZVEnvironment>();
        game.Frames(5);
        Assert.False(place.ambientSoundsContainer!.activeSelf);
        Assert.False(empty.enabled);
        Assert.Empty(Audio.Notes);
    }
}
