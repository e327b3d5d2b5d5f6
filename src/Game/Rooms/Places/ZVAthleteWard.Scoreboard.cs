/*
 * Counts points, runs, balls, strikes and outs, and draws them on digits and lamps that are made
 * when usingLights is first set to true. UpdateScoreboard turns a hit or miss into an Add method,
 * which raises its counter and then draws through Refresh. Digits written from a text end in
 * SetScoreboardLightWithChar and counted lamps in SetLamp; both do nothing while usingLights is
 * false, so the counters can run without a display. With two players, AdvanceScoreboardInning
 * turns points into runs and moves on to the next inning. BuildStadium has to set scoreboardLights
 * and lightsOrder before usingLights is touched.
 */
using System.Numerics;

namespace Zomvara;

// The stadium's scoreboard: two rows of digits, and lamps for balls, strikes and outs.
public sealed partial class ZVAthleteWard
{
    public enum Winner
    {
        Home,
        Guest,
        Tie,
    }

    private const float blinkDur = 0.2f;
    private const int blinkLoopCount = 3;
    private const float glitchDur = 0.3846f;

    // The digits of each row: nine innings, two for the runs, two for the score, one for errors
    private const int LAST_INNING_LIGHT_INDEX = 8;
    private const int RUN_LIGHTS_INDEX = 9;
    private const int HIT_LIGHTS_INDEX = 11;
    private const int ERR_LIGHT_INDEX = 13;
    /// <summary>
    /// Seven bits, each on or off, give 128 patterns. This is the upper bound for random ones and
    /// is itself never drawn, so they run from 0 to 127.
    /// </summary>
    private const int AllSegments = 128;
    private const int LampsTop = 22;
    private const int SmallLampRadius = 5;
    private const int BigLampRadius = 7;

    /// <summary>What the lamps count: how many lamps there are, where they begin, and how many make it full.</summary>
    private static readonly (int Lamps, int First, int Full)[] counts = [(3, 0, 4), (2, 3, 3), (2, 5, 3)];

    /// <summary>The upper left corners of the lamps, in pixels from the picture's. They hang over the seven beats.</summary>
    private static readonly int[] lampCorners = [61, 85, 109, 133, 157, 181, 244];

    public SevSegLight[] homeLights = [];
    public SevSegLight[] guestLights = [];
    public GameObject[] otherLights = [];
    /// <summary>
    /// With two players these points belong to the current inning, and AdvanceScoreboardInning sets
    /// both sides back to zero.
    /// </summary>
    public int currentHomeScore;
    public int currentHomeRuns;
    public int currentGuestScore;
    public int currentGuestRuns;
    /// <summary>
    /// Runs from 0 to 8 and is the digit that the next finished inning will fill.
    /// </summary>
    public int currentInningIndex;
    /// <summary>
    /// The three counts below keep growing when their lamps are full. The display takes the
    /// remainder, so 5 balls light one lamp.
    /// </summary>
    public int ballCount;
    public int strikeCount;
    public int outCount;

    /// <summary>
    /// One tween for each kind of lamp, at the same index as in counts, so a new ball stops only
    /// the blinking of the balls.
    /// </summary>
    private readonly Tween?[] lightBlinkingTweens = new Tween?[3];
    private Transform scoreboardLights = null!;
    private int lightsOrder;
    private Tween? glitchTween;
    private bool _trackingScore;
    private bool _usingLights;
    private bool _glitchyLights;

    /// <summary>Shows the running score.</summary>
    public bool trackingScore
    {
        get => _trackingScore;
        set
        {
            _trackingScore = value;
            if (value && !usingLights)
            {
                // Must come before the clearing, which reaches the digits only while the lights
                // are in use.
                usingLights = true;
                ClearAllLights();
            }
            UpdateScoreboardToCurrentScore();
        }
    }

    /// <summary>While this is false, the scoreboard stays dark whatever is written on it.</summary>
    public bool usingLights
    {
        get => _usingLights;
        set
        {
            _usingLights = value;
            // The lights are made once. The length of homeLights tells whether that has happened,
            // so switching off and on again keeps the same objects.
            if (value && homeLights.Length == 0)
                MakeLights();
            scoreboardLights.gameObject.SetActive(value);
        }
    }

    /// <summary>Shows nonsense that changes again and again.</summary>
    public bool glitchyLights
    {
        get => _glitchyLights;
        set
        {
            _glitchyLights = value;
            // Stops the earlier change first, so that setting true twice doesn't leave two tweens
            // running. After false, the last pattern stays until something else is written.
            glitchTween?.Kill();
            if (!value)
                return;
            // RandomizeLights returns at once while the lights aren't in use, so this has to come
            // first.
            usingLights = true;
            // Who asked for less flashing gets one pattern that stays.
            if (game.reducedFlash)
                RandomizeLights();
            else
                glitchTween = Sequence.Play(s => s.Callback(RandomizeLights).Interval(glitchDur), new() { loops = -1, target = this });
        }
    }

    /// <summary>Counts a hit as a point, a miss by far as a ball, and another miss as a strike.</summary>
    public void UpdateScoreboard(HitType hitType, Beat beat, bool home)
    {
        if (hitType == HitType.BigMiss)
            AddBall();
        else if (hitType == HitType.JustMiss)
            AddStrike();
        else if (hitType == HitType.Hit)
            AddScore(home);
    }

    public void AddScore(bool home)
    {
        (home ? ref currentHomeScore : ref currentGuestScore)++;
        // The counter has already risen, so a point made while the lights glitch isn't lost, only
        // not drawn yet.
        Refresh(UpdateScoreboardToCurrentScore);
    }

    /// <summary>
    /// The counter rises with one player too, but UpdateScoreboardToCurrentRuns draws it only for
    /// two.
    /// </summary>
    public void AddRun(bool home)
    {
        (home ? ref currentHomeRuns : ref currentGuestRuns)++;
        Refresh(UpdateScoreboardToCurrentRuns);
    }

    public void AddBall()
    {
        ballCount++;
        Refresh(() => UpdateScoreboardToCurrentValue(0));
    }

    public void AddStrike()
    {
        strikeCount++;
        Refresh(() => UpdateScoreboardToCurrentValue(1));
    }

    public void AddOut()
    {
        outCount++;
        Refresh(() => UpdateScoreboardToCurrentValue(2));
    }

    public void UpdateScoreboardToCurrentScore() => WriteBoth(currentHomeScore, currentGuestScore, HIT_LIGHTS_INDEX);

    /// <summary>Only two players have runs.</summary>
    public void UpdateScoreboardToCurrentRuns()
    {
        if (GC.twoPlayerMode)
            WriteBoth(currentHomeRuns, currentGuestRuns, RUN_LIGHTS_INDEX);
    }

    /// <param name="valMode">0 for balls, 1 for strikes, 2 for outs.</param>
    public void UpdateScoreboardToCurrentValue(int valMode)
    {
        var (lamps, first, full) = counts[valMode];
        var count = valMode switch
        {
            0 => ballCount,
            1 => strikeCount,
            _ => outCount,
        };
        // Blinking that still runs would go on switching these lamps and overwrite the new count.
        lightBlinkingTweens[valMode]?.Kill();
        // Each row has one lamp fewer than its full count, so the fourth ball or the third strike
        // is shown by blinking. Zero also has no remainder, hence the check for more than 0.
        if (count > 0 && count % full == 0)
        {
            // Each round ends with the lamps off, which matches a remainder of 0. Three rounds of
            // 0.4 seconds take 1.2 seconds.
            lightBlinkingTweens[valMode] = Sequence.Play(
                s =>
                    s.Callback(() => SetAllOf(valMode, on: true))
                        .Interval(blinkDur)
                        .Callback(() => SetAllOf(valMode, on: false))
                        .Interval(blinkDur),
                new() { loops = blinkLoopCount, target = this }
            );
            // A full row of strikes makes an out, so drawing the strikes can also change outCount.
            if (valMode == 1)
                AddOut();
            return;
        }
        // With 5 strikes the remainder is 2, so lamps 3 and 4 are both lit; with 4 only lamp 3 is.
        for (var i = 0; i < lamps; i++)
            SetLamp(first + i, i < count % full);
    }

    public void SetScoreboardLightWithChar(bool home, int index, char value)
    {
        // An index outside 0 to 13 is ignored, so a text that is too long is cut off at the right
        // end.
        if (usingLights && index is >= 0 and <= ERR_LIGHT_INDEX)
            Row(home)[index].SetLightWithChar(value);
    }

    /// <summary>Shows a digit from 0 to 7; other values change nothing.</summary>
    public void SetScoreboardLightWithInt(bool home, int index, int value)
    {
        if (value is >= 0 and <= 7)
            SetScoreboardLightWithChar(home, index, (char)('0' + value));
    }

    public void SetScoreboardLightsWithString(bool home, string value, int startIndex = 0, bool eraseLightsToRight = true)
    {
        for (var i = 0; i < value.Length; i++)
            SetScoreboardLightWithChar(home, startIndex + i, value[i]);
        // Writing "07" from digit 11 fills 11 and 12 and blanks 13. Runs written from digit 9
        // blank the score as well.
        for (var i = startIndex + value.Length; eraseLightsToRight && i <= ERR_LIGHT_INDEX; i++)
            SetScoreboardLightWithChar(home, i, ' ');
    }

    public void SetBallLight(int index, bool on) => SetLampOf(0, index, on);

    public void SetStrikeLight(int index, bool on) => SetLampOf(1, index, on);

    public void SetOutLight(int index, bool on) => SetLampOf(2, index, on);

    public void SetAllBallLights(bool on) => SetAllOf(0, on);

    public void SetAllStrikeLights(bool on) => SetAllOf(1, on);

    public void SetAllOutLights(bool on) => SetAllOf(2, on);

    /// <summary>The side with more points gets a run, and the next inning begins at nothing. Only two players have innings.</summary>
    public void AdvanceScoreboardInning()
    {
        if (!GC.twoPlayerMode)
            return;
        var winner = currentHomeScore.CompareTo(currentGuestScore) switch
        {
            > 0 => Winner.Home,
            < 0 => Winner.Guest,
            _ => Winner.Tie,
        };
        // A tie passes this check and the next one, so both sides get a run.
        if (winner != Winner.Guest)
            AddRun(home: true);
        if (winner != Winner.Home)
            AddRun(home: false);
        SetInningLights(winner);
        // The points may be cleared only after the winner is known. The score is drawn last
        // because drawing the runs has blanked its digits.
        currentHomeScore = currentGuestScore = 0;
        UpdateScoreboardToCurrentScore();
    }

    public void SetInningLights(Winner winner)
    {
        SetScoreboardLightWithInt(home: true, currentInningIndex, winner == Winner.Guest ? 0 : 1);
        SetScoreboardLightWithInt(home: false, currentInningIndex, winner == Winner.Home ? 0 : 1);
        // After the ninth inning the index returns to 0, and later innings overwrite the old
        // digits one by one.
        currentInningIndex = currentInningIndex == LAST_INNING_LIGHT_INDEX ? 0 : currentInningIndex + 1;
    }

    public void RandomizeLights()
    {
        if (!usingLights)
            return;
        foreach (var digit in homeLights)
            digit.SetLight(RXRandom.Range(0, AllSegments));
        foreach (var digit in guestLights)
            digit.SetLight(RXRandom.Range(0, AllSegments));
        // Each bit stands for one lamp: 5 is 101 in binary and lights lamps 0 and 2. The shift is
        // done before the mask.
        var lamps = RXRandom.Range(0, AllSegments);
        for (var i = 0; i < otherLights.Length; i++)
            otherLights[i].SetActive((lamps >> i & 1) != 0);
    }

    /// <summary>The scoreboard goes dark, or is there to be written on.</summary>
    public void ToggleScoreboardLights(bool on)
    {
        usingLights = on;
        if (on)
            ClearAllLights();
    }

    public void ClearScoreboardLights(bool home) => SetScoreboardLightsWithString(home, "");

    /// <summary>
    /// Changes only what is shown; the counters keep their values.
    /// </summary>
    public void ClearAllLights()
    {
        ClearScoreboardLights(home: true);
        ClearScoreboardLights(home: false);
        foreach (var lamp in otherLights)
            lamp.SetActive(false);
    }

    private SevSegLight[] Row(bool home) => home ? homeLights : guestLights;

    private void Refresh(Action display)
    {
        if (!glitchyLights)
            display();
    }

    private void WriteBoth(int home, int guest, int firstDigit)
    {
        SetScoreboardLightsWithString(home: true, $"{home % 100:00}", firstDigit);
        // With one player the guest row is left as it is, not blanked.
        if (GC.twoPlayerMode)
            SetScoreboardLightsWithString(home: false, $"{guest % 100:00}", firstDigit);
    }

    private void SetLampOf(int kind, int index, bool on)
    {
        // Without this check, strike lamp 2 would be lamp 5, which is the first one for the outs.
        if (index >= 0 && index < counts[kind].Lamps)
            SetLamp(counts[kind].First + index, on);
    }

    private void SetAllOf(int kind, bool on)
    {
        for (var i = 0; i < counts[kind].Lamps; i++)
            SetLampOf(kind, i, on);
    }

    private void SetLamp(int lamp, bool on)
    {
        if (usingLights)
            otherLights[lamp].SetActive(on);
    }

    private void MakeLights()
    {
        const int homeTop = 31;
        const int guestTop = 46;
        homeLights = Digits(homeTop);
        guestLights = Digits(guestTop);
        otherLights = new GameObject[lampCorners.Length];
        for (var i = 0; i < otherLights.Length; i++)
        {
            var isLast = i == otherLights.Length - 1;
            var lamp = new GameObject("Lamp", scoreboardLights)
            {
                transform = { localPosition = new Vector3(lampCorners[i], (isLast ? BigLampRadius : SmallLampRadius) - LampsTop, 0) },
            };
            lamp.AddComponent<SheetSprite>(s =>
            {
                s.sprite = Resources.LoadSprite(PlaceBuilder.Folder + (isLast ? "ScoreboardLamp_Big" : "ScoreboardLamp_Small"));
                s.sortingLayer = SortingLayer.Background;
                s.sortingOrder = lightsOrder;
            });
            lamp.SetActive(false);
            otherLights[i] = lamp;
        }
    }

    private SevSegLight[] Digits(int top)
    {
        var digits = new SevSegLight[ERR_LIGHT_INDEX + 1];
        for (var i = 0; i < digits.Length; i++)
        {
            digits[i] = SevSegLight.Make(scoreboardLights, lightsOrder);
            digits[i].transform.localPosition = new Vector3(DigitX(i), -top, 0);
        }
        return digits;
    }

    /// <summary>There is a gap before the runs, the score and the errors.</summary>
    private static int DigitX(int digit)
    {
        const int first = 59;
        const int step = 15;
        const int gap = 4;
        // Each group adds one more gap: digit 8 stands at 179, digit 9 at 198, digit 11 at 232 and
        // digit 13 at 266.
        var gaps = (digit >= RUN_LIGHTS_INDEX ? 1 : 0) + (digit >= HIT_LIGHTS_INDEX ? 1 : 0) + (digit >= ERR_LIGHT_INDEX ? 1 : 0);
        return first + step * digit + gap * gaps;
    }
}
