namespace Zomvara;

/// <summary>
/// The place on a row where the presses land. It finds the beat that the player meant, judges how early or late the press was, and lets
/// everything react to it.
/// </summary>
public sealed partial class scrPlayerbox : Entity
{
    /// <summary>As a time, this number stands for the current time.</summary>
    private const double Now = 999;
    private const float BombMargin = 0.08f;
    private const float CountedMargin = GC.GAME_MARGIN_COUNTED;
    private const double SameTimeMargin = 0.01;

    public int rowID;
    public RowEntity ent = null!;

    /// <summary>The row is just appearing, and nothing else may move the box.</summary>
    public bool doingEntranceAnimation;

    /// <summary>The beat that the player holds on this row.</summary>
    public Beat? currentHoldBeat;

    /// <summary>The end of the held beat has been shown. The key may still be down.</summary>
    public bool beatReleased;

    /// <summary>Held beats end by themselves, whenever the player releases the key.</summary>
    public bool holdAssist;

    /// <summary>Releases are judged even where they always count as in time otherwise.</summary>
    public bool forceTrueOffset;

    /// <summary>How many seconds the computer presses too late. Unless this is 0, its presses are judged as those of a player.</summary>
    public float clumsyCPUTiming;

    private ZVPlayer heldBy;

    public Row row => ent.row;
    public ZVPlayer player => row.GetCurrentPlayer();

    /// <summary>
    /// Who ends the held beat: whoever began it, even if the row has got another player since. Only the computer takes over what others hold.
    /// </summary>
    public ZVPlayer holder => currentHoldBeat is null || row.cpuControlled ? player : heldBy;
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

    /// <summary>The colour of everything that a press of this player lights up.</summary>
    public static Color ColorOf(ZVPlayer player) =>
        player switch
        {
            ZVPlayer.CPU => gc.playerboxCPUColor,
            ZVPlayer.P1 => gc.playerboxP1Color,
            _ => gc.playerboxP2Color,
        };

    public static string MistakeGroupPath(ZVPlayer player) =>
        player switch
        {
            ZVPlayer.P1 => "PlayerOneMistakes",
            ZVPlayer.P2 => "PlayerTwoMistakes",
            _ => "MistakesParent",
        };

    public string GetMistakeGroupPathFor2P() => MistakeGroupPath(player);

    /// <summary>
    /// A press at this time would hit the beat, or would be close enough to count as a miss. 999 stands for the current time.
    /// </summary>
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

    /// <summary>The player of this row presses.</summary>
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
            // A judged beat can take others out of the list.
            if (i >= game.beats.Count || game.beats[i] is not { } beat || beat.row != row)
                continue;
            if (who is ZVPlayer.P1 or ZVPlayer.P2 && ZVInput.emuStates[(int)who].GetKey(ZVInput.PlayerEmuKey.Down))
                game.spacebarOnNothing = false;
            var input = beat.inputTime;
            var window = scnGame.drumMode && input > now ? margin : CountedMargin;
            if (beat.bomb)
                window = BombMargin;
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
                    RecordHitTime(who, Math.Abs(timeOffset));
                if (currentHoldBeat is null)
                {
                    if (beat.playerDrives7thBeat)
                        beat.playerDriven7thBeatHitTime = now;
                    Pulse(timeOffset, beat, CPUTriggered, beat.bomb);
                }
            }
            // After a held beat, the heart explodes only when the beat is released.
            if (currentHoldBeat is not null || box?.currentHoldBeat == beat)
                continue;
            var explosionMargin = debugSettings.Auto ? CountedMargin : margin;
            if (CPUTriggered ? clumsyCPUTiming == 0 : HitCheckBeat(explosionMargin, beat, now))
                beat.Create8thBeat();
        }
        if (currentHoldBeat is not null && holder == who && who is ZVPlayer.P1 or ZVPlayer.P2)
            game.playerCaughtHoldBeat[(int)who] = currentHoldBeat;
    }

    /// <summary>How a release would be judged now.</summary>
    public OffsetType releaseOffsetType
    {
        get
        {
            if (currentHoldBeat is not { } held)
                return OffsetType.Perfect;
            var who = holder;
            var mode = who == ZVPlayer.P1 ? scnGame.p1DefibMode : scnGame.p2DefibMode;
            var judged = forceTrueOffset || who != ZVPlayer.CPU && !debugSettings.Auto && mode > DefibMode.Unmissable;
            if (!judged)
                return OffsetType.Perfect;
            var offset = conductor.audioPos - held.releaseTime;
            var margin = scnGame.GetReleaseMargin(who);
            if (offset < -margin)
                return OffsetType.SlightlyEarly;
            return offset > margin ? OffsetType.SlightlyLate : OffsetType.Perfect;
        }
    }

    /// <summary>
    /// The time of the beat that the player meant: the earliest one, or if that is too far away, the next one that is close enough. Beats
    /// that this press has already hit on another row count too. Otherwise each row would choose a later beat than the one before it.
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

    private static void RecordHitTime(ZVPlayer who, float offset)
    {
        if (who == ZVPlayer.P2)
            scnGame.p2HitTimes.Add(offset);
        else if (who == ZVPlayer.P1)
            scnGame.p1HitTimes.Add(offset);
    }
}
