namespace Zomvara;

/// <summary>
/// The box on a row's hit line that the press lands on. It finds the beat that a press means, says how far off it was, and sees to all that
/// follows; then it lies where the press was: in its frame, or beside it.
/// </summary>
public sealed partial class scrPlayerbox : Entity
{
    /// <summary>In place of a time: now.</summary>
    private const double Now = 999;
    private const float BombMargin = 0.08f;
    private const float CountedMargin = GC.GAME_MARGIN_COUNTED;
    private const double SameTimeMargin = 0.01;

    public int rowID;
    public RowEntity ent = null!;

    /// <summary>The row comes in: nothing may move the box.</summary>
    public bool doingEntranceAnimation;

    /// <summary>The beat that is being held on this row.</summary>
    public Beat? currentHoldBeat;

    /// <summary>The end of the hold was shown, though the key may still be down.</summary>
    public bool beatReleased;

    /// <summary>Holds end by themselves; the player's release is ignored.</summary>
    public bool holdAssist;

    /// <summary>Releases are judged where they would pass otherwise.</summary>
    public bool forceTrueOffset;

    /// <summary>How late the computer presses; other than 0, it is judged like a player.</summary>
    public float clumsyCPUTiming;

    public Row row => ent.row;
    public ZVPlayer player => row.GetCurrentPlayer();
    public scrHoldBar holdBar => ent.holdBar;

    /// <summary>The player boxes of all rows, in their order.</summary>
    public static List<scrPlayerbox> ListAll()
    {
        var all = new List<scrPlayerbox>();
        foreach (var row in scnGame.instance?.rows ?? [])
            if (row.playerBox is { } box)
                all.Add(box);
        return all;
    }

    public static string MistakeGroupPath(ZVPlayer player) =>
        player switch
        {
            ZVPlayer.P1 => "PlayerOneMistakes",
            ZVPlayer.P2 => "PlayerTwoMistakes",
            _ => "MistakesParent",
        };

    public string GetMistakeGroupPathFor2P() => MistakeGroupPath(player);

    /// <summary>Whether a time (999: now) lies in the beat's window. What lies exactly on the edge is outside.</summary>
    public bool HitCheckBeat(float margin, Beat? beat, double positiontouse)
    {
        if (positiontouse == Now)
            positiontouse = conductor.audioPos;
        if (beat is null)
            return false;
        var offset = positiontouse - beat.inputTime;
        if (beat.bomb)
            margin = BombMargin;
        else if (beat.isLenientMargins)
        {
            if (beat.playerDrives7thBeat)
                return offset > 0;
            margin = CountedMargin;
        }
        return Math.Abs(offset) < margin;
    }

    public static bool hitCheckTimeWithinMargin(float margin, double beattime, double positiontouse) =>
        Math.Abs((positiontouse == Now ? scrConductor.instance.audioPos : positiontouse) - beattime) < margin;

    /// <summary>One press of this box's player.</summary>
    public void SpaceBarEvent(bool CPUTriggered)
    {
        if (row.dead)
            return;
        var now = conductor.audioPos;
        var who = player;
        if (CPUTriggered)
        {
            game.hitStripManager.ShowHitstrip(ZVPlayer.CPU, null);
            if (clumsyCPUTiming == 0)
                ent.PlayMarkerPress();
        }
        var margin = scnGame.GetHitMargin(who);
        var target = FindTarget(who, now, margin, out var earliest);

        for (var i = game.beats.Count - 1; i >= 0; i--)
        {
            // Judging a beat may take others out of the list.
            if (i >= game.beats.Count || game.beats[i] is not { } beat || beat.row != row)
                continue;
            if (who is ZVPlayer.P1 or ZVPlayer.P2 && ZVInput.emuStates[(int)who].GetKey(ZVInput.PlayerEmuKey.Down))
                game.spacebarOnNothing = false;
            var input = beat.inputTime;
            var window =
                beat.bomb ? BombMargin
                : scnGame.drumMode && input > now ? margin
                : CountedMargin;
            if (!HitCheckBeat(window, beat, now) || Math.Abs(input - target) >= SameTimeMargin || beat.dead)
                continue;
            game.spacebarOnNothing = false;
            var timeOffset = (float)(now - input);
            var transfers = beat.specialRowToTransferHitTo != -1;
            var box = transfers ? game.rows[beat.specialRowToTransferHitTo].playerBox : this;
            if (transfers)
                box?.Pulse(timeOffset, beat, CPUTriggered, bomb: false);
            else
            {
                if (earliest is not null && !beat.bomb && Math.Abs(timeOffset) < margin)
                    NoteHitTime(who, Math.Abs(timeOffset));
                if (currentHoldBeat is null)
                {
                    if (beat.playerDrives7thBeat)
                        beat.playerDriven7thBeatHitTime = now;
                    Pulse(timeOffset, beat, CPUTriggered, beat.bomb);
                }
            }
            // The heart of a held beat explodes after its release.
            if (currentHoldBeat is not null || box?.currentHoldBeat == beat)
                continue;
            if (CPUTriggered ? clumsyCPUTiming == 0 : HitCheckBeat(debugSettings.Auto ? CountedMargin : margin, beat, now))
                beat.Create8thBeat();
        }
        if (currentHoldBeat is not null && who is ZVPlayer.P1 or ZVPlayer.P2)
            game.playerCaughtHoldBeat[(int)who] = currentHoldBeat;
    }

    /// <summary>Of a release made now.</summary>
    public OffsetType releaseOffsetType
    {
        get
        {
            if (currentHoldBeat is not { } held)
                return OffsetType.Perfect;
            var mode = player == ZVPlayer.P1 ? scnGame.p1DefibMode : scnGame.p2DefibMode;
            var judged = forceTrueOffset || !row.cpuControlled && !debugSettings.Auto && mode > DefibMode.Unmissable;
            if (!judged)
                return OffsetType.Perfect;
            var offset = conductor.audioPos - held.releaseTime;
            var margin = scnGame.GetReleaseMargin(player);
            return offset < -margin ? OffsetType.SlightlyEarly
                : offset > margin ? OffsetType.SlightlyLate
                : OffsetType.Perfect;
        }
    }

    /// <summary>
    /// The time that the press means: the player's earliest beat, or, if that is out of reach, the next one within it. A beat that this very press
    /// has hit on another row still counts, or each row would be sent on to a later one.
    /// </summary>
    private double FindTarget(ZVPlayer who, double now, float margin, out Beat? earliest)
    {
        earliest = null;
        var target = double.MaxValue;
        for (var i = game.beats.Count - 1; i >= 0; i--)
        {
            var beat = game.beats[i];
            if (beat.unhittable || beat.player != who || beat.inputTime >= target)
                continue;
            earliest = beat;
            target = beat.inputTime;
        }
        if (game.currentLevel.noSmartJudgment || HitCheckBeat(margin, earliest, now))
            return target;
        var next = double.MaxValue;
        foreach (var beat in game.beats)
            if (beat.inputTime > target && beat.inputTime < next && Math.Abs(now - beat.inputTime) < margin)
                next = beat.inputTime;
        return next == double.MaxValue ? target : next;
    }

    private static void NoteHitTime(ZVPlayer who, float offset)
    {
        if (who == ZVPlayer.P2)
            scnGame.p2HitTimes.Add(offset);
        else if (who == ZVPlayer.P1)
            scnGame.p1HitTimes.Add(offset);
    }
}
