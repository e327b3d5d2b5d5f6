/*
 * Passes the calls of a level on to the running game, mostly by looking up a row in game.rows and
 * acting on its ent or its playerBox; a row that lacks the part is passed over. When two play, the
 * calls that add beats repeat them for the row paired through shadowOrHostID. Pair writes that
 * link, so rows have to be paired before their beats are added. Lengths given in beats go through
 * Seconds at the moment of the call, and names of eases through EaseOf.
 */
namespace Zomvara;

// Calls for beats and rows. Their names and parameters are part of the level format.
public partial class LevelBase
{
    /// <summary>
    /// The tick handed to game when a call gives none. Nothing here calculates with it.
    /// </summary>
    private const float RowTick = 999;
    private const int StrongestRowShake = 25;

    /// <summary>By how many seconds a clumsy computer player presses early or late, for clumsiness -2 to 2.</summary>
    private static readonly float[] clumsyTimings = [-0.4f, -0.2f, 0, 0.08f, 0.2f];

    /// <summary>
    /// Only in this style does a call for the host have to make the shadow's beat too. Pair then
    /// keeps the shadow's index on the host, where AddBeatOneshot and OnBeatClassic look it up.
    /// </summary>
    private static bool HostsMakeShadows => GC.twoPlayerMode && game.shadowRowStyle == ShadowRowStyle.HostToShadowIf2P;

    [LevelCall]
    public void OnBeat(int id)
    {
        // The second call uses the same shift that OnBeatClassic adds to the id of a paired beat.
        // OffBeat does likewise, so all three must keep to one offset.
        game.OnBeat(id);
        if (GC.twoPlayerMode)
            game.OnBeat(id + game.shadowIdBeatOffset);
    }

    [LevelCall]
    public void OffBeat(int i)
    {
        game.OffBeat(i);
        if (GC.twoPlayerMode)
            game.OffBeat(i + game.shadowIdBeatOffset);
    }

    [LevelCall]
    public void AddBeat(
        int rowID,
        float startBeat,
        float tick = RowTick,
        SwingBeatType beatType = SwingBeatType.Normal,
        float customSwing = 0,
        float holdTime = 0
    )
    {
        game.AddBeat(rowID, startBeat, tick, beatType, customSwing, holdTime);
        // Pair writes -1 where there is no partner, hence the test for 0 or more. With a
        // shadowOrHostID of 5 on row 2, the beat goes to rows 2 and 5; with -1 it goes to row 2
        // alone.
        if (GC.twoPlayerMode && game.rows[rowID].shadowOrHostID is >= 0 and var paired)
            game.AddBeat(paired, startBeat, tick, beatType, customSwing, holdTime);
    }

    /// <summary>Adds a oneshot to a row, and when two play also to the row that is paired with it.</summary>
    [LevelCall]
    public (BeatOneshot? Own, BeatOneshot? Paired) AddBeatOneshot(
        int rowID,
        float startBeat,
        float tick = RowTick,
        OneshotPulseType pulseType = OneshotPulseType.Wave,
        string customHitSound = "",
        float delay = 0,
        float delayBeatOffset = 0,
        float visualFreezeBeatOverride = 0,
        int subdivCount = 1,
        int subdivIndex = 0,
        bool isBurnshot = false,
        float holdDuration = 0,
        float holdCueOffset = 0
    )
    {
        var own = Add(rowID);
        // Paired is null when hosts don't make shadows or the row has no partner, so callers must
        // check it.
        return (own, HostsMakeShadows && game.rows[rowID].shadowOrHostID is >= 0 and var paired ? Add(paired) : null);

        // Both rows get their oneshot through this one function, so that they differ in nothing
        // but the row.
        BeatOneshot? Add(int row) =>
            game.AddBeatOneshot(
                row,
                startBeat,
                tick,
                pulseType,
                customHitSound,
                delay,
                delayBeatOffset,
                visualFreezeBeatOverride,
                subdivCount,
                subdivIndex,
                isBurnshot,
                holdDuration,
                holdCueOffset
            );
    }

    [LevelCall]
    public void OnBeatClassic(
        int i,
        int rowID,
        float startBeat,
        float tick = RowTick,
        int cycleFreq = 1,
        SwingBeatType beatType = SwingBeatType.Normal,
        bool offOtherBeats = false,
        float customSwing = 0
    )
    {
        game.OnBeatClassic(i, rowID, startBeat, tick, cycleFreq, beatType, offOtherBeats, customSwing);
        // The copy gets a shifted id, so that it can be told apart from the beat of the host.
        if (HostsMakeShadows && game.rows[rowID].shadowOrHostID is >= 0 and var paired)
            game.OnBeatClassic(i + game.shadowIdBeatOffset, paired, startBeat, tick, cycleFreq, beatType, offOtherBeats, customSwing);
    }

    [LevelCall, ListedMethod]
    public void StopAllBeats() => game.StopBeats(killHalfwayPlayingSounds: true, -1);

    [LevelCall]
    public void SetBPM(float bpm) => conductor.SetBPM(bpm);

    // Shadows and computer players

    [LevelCall, ListedMethod]
    public void SetShadowRow(int target, int source) => Pair(target, source, shadow: true);

    /// <summary>
    /// Needs the same two rows and the same shadowRowStyle as the SetShadowRow call it undoes. The
    /// style decides which of the rows has its link cleared, and nobody checks that the link
    /// pointed to the other one.
    /// </summary>
    [LevelCall, ListedMethod]
    public void UnsetShadowRow(int target, int source) => Pair(target, source, shadow: false);

    [LevelCall, ListedMethod]
    public void SetClumsyRow(int target, int clumsiness)
    {
        // Adding 2 turns -2 to 2 into an index: 1 becomes index 3, which is 0.08 seconds. A value
        // outside the range, such as 3, finds no element and gives 0, a press without any shift.
        if (game.rows[target].playerBox is { } box)
            box.clumsyCPUTiming = clumsyTimings.ElementAtOrDefault(clumsiness + 2);
    }

    // Reflections. Most of these calls do nothing in levels that switch on reflections for all rows.

    [LevelCall]
    public void EnableRowReflections(int room = -1) => ReflectRoom(room, enabled: true);

    [LevelCall]
    public void DisableRowReflections(int room = -1) => ReflectRoom(room, enabled: false);

    [LevelCall, ListedMethod]
    public void ToggleRowReflectionRoom(int room, bool enabled) => ReflectRoom(room, enabled);

    [LevelCall]
    public void ToggleSingleRowReflections(int room, int rowIndex, bool enable)
    {
        // rowIndex counts only the drawn rows of the room and is no index into game.rows. If rows
        // 0 and 1 are in room 0 and rows 2 and 3 in room 1, room 1 with rowIndex 1 means row 3. An
        // index that doesn't exist changes nothing.
        if (!rowReflections)
            RowsIn(room).ElementAtOrDefault(rowIndex)?.ToggleReflections(enable);
    }

    /// <summary>
    /// Takes an index into game.rows and works also in levels that switch on reflections for all
    /// rows.
    /// </summary>
    [LevelCall, ListedMethod]
    public void ToggleRowReflection(int row, bool enabled) => game.rows[row].ToggleReflections(enabled);

    [LevelCall]
    public void ToggleRowReflectionJumpOverride(int row, bool canJump)
    {
        // Removing first keeps a repeated call with canJump from entering the row twice.
        rowReflectionJumpOverrides.Remove(row);
        if (canJump)
            rowReflectionJumpOverrides.Add(row);
    }

    // Looks

    [LevelCall, ListedMethod]
    public void ToggleRowHitFX(int row, bool on)
    {
        if (game.rows[row].ent is { } drawn)
            drawn.hideHitFX = !on;
    }

    /// <summary>
    /// For a row without ent, nothing behind the question mark is evaluated, so even an unknown
    /// ease name goes unnoticed. For a drawn row, EaseOf throws before the tween begins.
    /// </summary>
    [LevelCall, ListedMethod]
    public void TweenRowPulseBend(int row, int pulse, float amount, float durationBeats, string easeStr) =>
        game.rows[row].ent?.classicRowController.beatboxes[pulse].TweenBend(amount, Seconds(durationBeats), EaseOf(easeStr));

    [LevelCall, ListedMethod]
    public void TweenOneshotPositionOverride(int row, float overridePosition, float durationBeats, string easeStr) =>
        game.rows[row].ent?.oneshotRowController.waveManager.SetPositionOverride(overridePosition, Seconds(durationBeats), EaseOf(easeStr));

    [LevelCall, ListedMethod]
    public void TweenOneshotPositionOverrideLerp(int row, float overridePercent, float durationBeats, string easeStr) =>
        game.rows[row]
            .ent?.oneshotRowController.waveManager.SetPositionOverrideLerp(overridePercent, Seconds(durationBeats), EaseOf(easeStr));

    [LevelCall]
    public void SetOneshotType(int row, string type)
    {
        // TryParse also accepts numbers, so "99" would pass as a WaveType without the check by
        // IsDefined. A missing row or an unknown name leaves the wave as it was.
        if (game.rows.ElementAtOrDefault(row)?.ent is { } drawn && Enum.TryParse<WaveType>(type, out var wave) && Enum.IsDefined(wave))
            drawn.oneshotRowController.waveManager.waveType = wave;
    }

    /// <summary>
    /// Lengths are kept from 1 to 7, so 0 becomes 1 and 9 becomes 7. The last argument stands where
    /// SetRowLengthTimed passes seconds, so it doesn't follow the tempo.
    /// </summary>
    [LevelCall, ListedMethod]
    public void SetRowLength(int row, int length) => game.rows[row].ent?.SetRowLength(Math.Clamp(length, 1, 7), 1);

    [LevelCall, ListedMethod]
    public void SetRowLengthTimed(int row, int length, float durationBeats) =>
        game.rows[row].ent?.SetRowLength(Math.Clamp(length, 1, 7), Seconds(durationBeats));

    [LevelCall, ListedMethod]
    public void ShakeRow(int rowID, int amount, float duration)
    {
        if (game.rows[rowID].ent is not { } drawn)
            return;
        // The amount is widened to long because Math.Abs throws for the smallest int. An amount of
        // 40 is cut to 25, while 10 stays 10.
        var strength = Math.Abs((long)amount) > StrongestRowShake ? StrongestRowShake : amount;
        foreach (var part in (Transform[])[drawn.heart.transform, drawn.character.transform])
            part.TweenShakePosition(Seconds(duration), new(strength, strength, 0));
    }

    [LevelCall]
    public void ChangeCharacter(string character, int rowID) =>
        game.rows[rowID].ent?.ChangeCharacter(LevelCalls.Choice<Character>(character), showParticles: false);

    [LevelCall]
    public void ChangeCharacterSmooth(string character, int rowID) =>
        game.rows[rowID].ent?.ChangeCharacter(LevelCalls.Choice<Character>(character), showParticles: true);

    [LevelCall]
    public void ChangeCharacterCustom(string cc, int rowID, bool smooth) => game.rows[rowID].ent?.ChangeCharacterCustom(cc, smooth);

    // Held beats

    [LevelCall]
    public void SetForceTrueHeldOffset(int row, bool forceOn)
    {
        if (game.rows[row].playerBox is { } box)
            box.forceTrueOffset = forceOn;
    }

    [LevelCall]
    public void ForceHeldBeatRelease(int row)
    {
        // Both players are released, because nothing here looks up who is holding the row.
        game.rows[row].playerBox?.SpaceBarReleased(ZVPlayer.P1, cpuTriggered: true);
        game.rows[row].playerBox?.SpaceBarReleased(ZVPlayer.P2, cpuTriggered: true);
    }

    [LevelCall]
    public void ForceHeldBeatHold(int row)
    {
        if (game.rows[row].playerBox is { } box)
            box.holdAssist = true;
    }

    [LevelCall]
    public void UnforceHeldBeatHold(int row)
    {
        if (game.rows[row].playerBox is { } box)
            box.holdAssist = false;
        // Comes after the assist is switched off, so that both releases already find holdAssist
        // false.
        ForceHeldBeatRelease(row);
    }

    /// <summary>How many seconds so many beats last, beginning now.</summary>
    private static float Seconds(float beats) => conductor.DurationBeatsToTime(beats);

    /// <summary>Finds an ease by its exact name. Throws for other texts, so call it before changing anything.</summary>
    private static Ease EaseOf(string name) => LevelCalls.Choice<Ease>(name);

    /// <summary>
    /// Room -1 stands for all rooms. Rows without ent are left out, so callers needn't check for
    /// it.
    /// </summary>
    private static IEnumerable<Row> RowsIn(int room) => game.rows.Where(r => r.ent is not null && (room == -1 || r.room == room));

    private void ReflectRoom(int room, bool enabled)
    {
        if (rowReflections)
            return;
        foreach (var row in RowsIn(room))
            row.ToggleReflections(enabled);
    }

    /// <summary>
    /// The target becomes the shadow and the source its host.
    /// </summary>
    private static void Pair(int target, int source, bool shadow)
    {
        // Both must exist before anything changes.
        var (copy, host) = (game.rows[target], game.rows[source]);
        // The mark is always on the shadow, but the link is kept on one side only. For target 3
        // and source 1, ShadowToHost writes 1 on row 3; any other style writes 3 on row 1.
        copy.isShadow = shadow;
        if (game.shadowRowStyle == ShadowRowStyle.ShadowToHost)
            copy.shadowOrHostID = shadow ? source : -1;
        else
            host.shadowOrHostID = shadow ? target : -1;
    }
}
