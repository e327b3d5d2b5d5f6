namespace Zomvara;

/// <summary>
/// The place on a row where the presses land. It finds the beat that the player meant, judges how early or late the press was, and lets
/// everything react to it.
/// </summary>
public sealed partial class scrPlayerbox : Entity
{
    /// <summary>As a time, this number stands for the current time.</summary>
    private const double Now = 999;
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
    /// The time lies within the beat's window, which is this wide unless the kind of beat has one of its own. 999 stands for the current time.
    /// </summary>
    public bool HitCheckBeat(float margin, Beat? beat, double positiontouse) =>
        beat is not null && (beat.ownWindow ?? new(margin, margin, margin)).Reaches(TimeOf(positiontouse) - beat.inputTime);

    public static bool hitCheckTimeWithinMargin(float margin, double beattime, double positiontouse) =>
        Math.Abs(TimeOf(positiontouse) - beattime) < margin;

    /// <summary>The player of this row presses now, for this row alone.</summary>
    public void SpaceBarEvent(bool CPUTriggered)
    {
        if (Take(PlayerPress.At(conductor.audioPos, player), CPUTriggered))
            game.spacebarOnNothing = false;
    }

    /// <summary>The player of this row presses. Returns true if the press means a beat of this row.</summary>
    public bool Take(PlayerPress press, bool CPUTriggered)
    {
        if (row.dead)
            return false;
        var now = press.Time;
        var who = player;
        if (CPUTriggered)
        {
            game.hitStripManager.ShowHitstrip(ZVPlayer.CPU, null);
            if (clumsyCPUTiming == 0)
                ent.PlayMarkerPress();
        }
        var usual = HitWindow.Of(who);
        var meansBeat = false;

        for (var i = game.beats.Count - 1; i >= 0; i--)
        {
            // A judged beat can take others out of the list.
            if (i >= game.beats.Count || game.beats[i] is not { } beat || beat.row != row)
                continue;
            // Autoplay never presses into nothing, however early or late it is.
            if (who is ZVPlayer.P1 or ZVPlayer.P2 && ZVInput.emuStates[(int)who].GetKey(ZVInput.PlayerEmuKey.Down))
                meansBeat = true;
            var input = beat.inputTime;
            var offset = now - input;
            var window = beat.WindowFor(who);
            // On drums, a stroke that comes too early to hit the beat is no mistake.
            var isNear = scnGame.drumMode && offset < 0 ? window.Hits(offset) : window.Reaches(offset);
            if (!isNear || Math.Abs(input - press.Target) >= SameTimeMargin || beat.dead)
                continue;
            meansBeat = true;
            var timeOffset = (float)offset;
            var transfers = beat.specialRowToTransferHitTo != -1;
            var box = transfers ? game.rows[beat.specialRowToTransferHitTo].playerBox : this;
            if (transfers)
                box?.Pulse(timeOffset, beat, CPUTriggered, bomb: false);
            else
            {
                if (!beat.bomb && usual.Hits(timeOffset))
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
            if (CPUTriggered ? clumsyCPUTiming == 0 : debugSettings.Auto || beat.WindowFor(who).Hits(now - beat.inputTime))
                beat.Create8thBeat();
        }
        if (currentHoldBeat is not null && holder == who && who is ZVPlayer.P1 or ZVPlayer.P2)
            game.playerCaughtHoldBeat[(int)who] = currentHoldBeat;
        return meansBeat;
    }

    /// <summary>How a release would be judged now.</summary>
    public OffsetType releaseOffsetType => JudgeRelease(conductor.audioPos);

    /// <summary>How a release at this time is judged.</summary>
    public OffsetType JudgeRelease(double time)
    {
        if (currentHoldBeat is not { } held)
            return OffsetType.Perfect;
        var who = holder;
        var mode = who == ZVPlayer.P1 ? scnGame.p1DefibMode : scnGame.p2DefibMode;
        var judged = forceTrueOffset || who != ZVPlayer.CPU && !debugSettings.Auto && mode > DefibMode.Unmissable;
        if (!judged)
            return OffsetType.Perfect;
        var offset = time - held.releaseTime;
        var margin = scnGame.GetReleaseMargin(who);
        if (offset < -margin)
            return OffsetType.SlightlyEarly;
        return offset > margin ? OffsetType.SlightlyLate : OffsetType.Perfect;
    }

    private static double TimeOf(double position) => position == Now ? scrConductor.instance.audioPos : position;

    private static void RecordHitTime(ZVPlayer who, float offset)
    {
        if (who == ZVPlayer.P2)
            scnGame.p2HitTimes.Add(offset);
        else if (who == ZVPlayer.P1)
            scnGame.p1HitTimes.Add(offset);
    }
}
