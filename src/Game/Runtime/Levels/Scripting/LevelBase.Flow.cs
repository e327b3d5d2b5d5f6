/*
 * Gives levels their calls for skipping, stopping, the spotlight, wavy rows, shaking sprites and
 * test messages, and a timer for delayed actions. The calls mostly set a field or forward to game,
 * conductor or Vfx. AfterInLevel starts WaitInLevel as a routine on game, which counts down frame
 * by frame and then runs the action. ShowSpotlight aims at the character of a row, ExpandSpotlight
 * then opens the light over some beats, and HideSpotlight takes it away at once.
 */
using System.Numerics;

namespace Zomvara;

// Calls for skipping and stopping, for the spotlight, and for tests.
public partial class LevelBase
{
    private const float SpotlightAlpha = 0.5f;

    /// <summary>Does something after so many seconds, whatever the speed of the level. While the game is paused, they stand still.</summary>
    public static void AfterInLevel(float seconds, Action action) => game.StartRoutine(WaitInLevel(seconds, action));

    /// <summary>
    /// False sets Handmode whatever the state was before; an earlier state is not remembered.
    /// </summary>
    [LevelCall]
    public void SetCutsceneSkippable(bool cutscene) => game.gameState = cutscene ? GameState.CutsceneSkippable : GameState.Handmode;

    [LevelCall]
    public void SetSkippableLabelAnchor(string anchorStr) => SetSkippableLabelAnchorCustom(anchorStr, 0, 0);

    [LevelCall]
    public void SetSkippableLabelAnchorCustom(string anchorStr, float x, float y) =>
        game.rankscreen.SetSkippableLabelAnchor(LevelCalls.Choice<TextAnchor>(anchorStr), x, y);

    [LevelCall]
    public void SetSkippableLabelRoom(int room) => game.rankscreen.skippableTextRoom = room;

    [LevelCall, ListedMethod]
    public void OneSongAtATime(bool enabled) => conductor.oneSongAtATime = enabled;

    [LevelCall]
    public void SkipLevel() => game.SkipLevel();

    [LevelCall, ListedMethod]
    public void StopEverything() => game.FailLevelLite();

    private static IEnumerator<Wait> WaitInLevel(float seconds, Action then)
    {
        // With 0.05 seconds and frames of 0.02, left goes 0.05, 0.03, 0.01, -0.01, so the action
        // runs after three waits and slightly late. With 0 or less there is no wait.
        for (var left = seconds; left > 0; left -= ZVTime.deltaTimeIndependentPauseAffected)
            yield return Wait.Frame;
        then();
    }

    // The spotlight

    [LevelCall, ListedMethod]
    public void ShowSpotlight(int row, bool playAudio)
    {
        // A row that has no ent gets no spotlight, but the row number itself must exist. The sound
        // is left out while scrubbing.
        if (game.rows[row].ent is { } drawn)
            Vfx.SpotlightFocusFromCenter(
                ZVRoom.XInPicture(drawn.character.transform, drawn.row.room),
                SpotlightAlpha,
                playAudio && !conductor.isScrubbing,
                ZVUtils.GetMixerGroup("FeedbackSoundsParent"),
                1
            );
    }

    [LevelCall, ListedMethod]
    public void ExpandSpotlight(float durationBeats) => Vfx.SpotlightOpenAllTheWay(Seconds(durationBeats), playSwitchSound: false, null);

    [LevelCall, ListedMethod]
    public void HideSpotlight() => Vfx.SpotlightInstantOff(darkenScene: false, playSwitchSound: false, noSound: true);

    // Rooms

    [LevelCall]
    public void SetWavyRowsSpeed(int room, float speed) => game.rooms[room].wavyRowsFrequency = speed;

    [LevelCall]
    public void SetWavyRowsAmplitude(int room, float amplitude) => game.rooms[room].wavyRowsAmplitude = amplitude;

    [LevelCall]
    public void ShakeSprite(string target, float amp, int freq, float secs, bool fadeOut)
    {
        // An unknown name is ignored. The 0 for z keeps the shake flat, with the same strength
        // across and up.
        if (sprites.TryGetValue(target, out var sprite))
            sprite.transform.TweenShakePosition(secs, new Vector3(amp, amp, 0), freq, 90, fadeOut);
    }

    // For authors who test their level

    [LevelCall]
    public void Test(string msg) => Log.Info(msg);

    [LevelCall]
    public void TestSound(string msg)
    {
        Log.Info(msg);
        scrConductor.PlayImmediatelyLevelEditor("sndKickRupture", ZVUtils.GetMixerGroup("MasterPrivate"));
    }

    [LevelCall]
    public static void print(string message) => Log.Info(message);

    [LevelCall]
    public void OnLowHealthRowEveryPrebar(int rowID) { }
}
