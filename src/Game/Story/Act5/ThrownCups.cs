/*
 * Prepare makes a hidden cup for a beat and schedules Throw early enough that the cup reaches the
 * patient around the moment of the press. Throw plays the flight, the landing and the fade, while
 * Hit breaks that off and sends the cup away. Both dictionaries are keyed by the beat: cupDict
 * holds the cup from Prepare on, cupSeqDict its current animation from Throw on. Either animation
 * ends in Remove, which clears both entries.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Cups that a barista throws at a patient, one for each oneshot. A perfect press sends the cup off the picture.</summary>
public sealed class ThrownCups(ZVCoffeeShop shop, scrChar barista) : ZVClass
{
    /// <summary>
    /// The cup leaves the hand AirSeconds before the beat and lands LandSeconds after it. With both
    /// speeds at 1 it flies for 0.455 seconds, and the beat falls at 0.39.
    /// </summary>
    private const float AirSeconds = 0.39f;
    private const float LandSeconds = 0.065f;

    private const float JumpHeight = 40;
    private const float ThrowSpin = 720;
    private const float HitSpin = -2880;
    private const float FlyOffSeconds = 0.5f;
    private const float Scatter = 2;
    private const int Order = 30;

    // From the rows of the barista and of the patient
    private static readonly Vector3 hand = new(-15, 16, 0);
    private static readonly Vector3 lands = new(11, -14, 0);
    private static readonly Vector3 bat = new(26, 5, 0);

    private readonly Dictionary<Beat, SheetSprite> cupDict = [];
    private readonly Dictionary<Beat, Tween> cupSeqDict = [];

    /// <param name="baristaThrows">The barista is seen to throw. One throw serves two players.</param>
    public void Prepare(BeatOneshot beat, RowEntity patient, bool baristaThrows)
    {
        // A second call for the same beat does nothing, so the first cup isn't lost from the
        // dictionary.
        if (cupDict.ContainsKey(beat) || barista.GetComponentInParent<RowEntity>() is not { } from)
            return;
        var cup = new GameObject("Thrown Cup", game.rooms[0].transform).AddComponent<SheetSprite>();
        cup.sprite = shop.cups_4[0].sprite;
        cup.sortingOrder = Order;
        cup.gameObject.AddComponent<SpeedTrail>(static trail =>
        {
            trail.length = 10;
            trail.enabled = false;
        });
        cup.gameObject.SetActive(false);
        cupDict[beat] = cup;
        scrExecuteOnCertainTime.Add(
            () =>
            {
                if (baristaThrows)
                    barista.PlayExpression("throw");
                Throw(beat, cup, from, patient);
            },
            beat.chakTimeAbs - CupStack.LeavesHandAfterSeconds - AirSeconds / ZVTime.speed
        );
    }

    public void Hit(Beat beat, RowEntity patient)
    {
        // Until Throw has run there is no animation for the beat, and a press leaves the cup
        // alone.
        if (!cupDict.TryGetValue(beat, out var cup) || !cupSeqDict.TryGetValue(beat, out var flight))
            return;
        // Otherwise two sequences would move the same cup, and the first could remove it on its
        // way out.
        flight.Kill();
        var flying = cup.transform;
        // A press during the opening interval finds the cup still hidden, and the killed sequence
        // can't show it any more.
        cup.gameObject.SetActive(true);
        flying.position = patient.transform.position + bat;
        cup.gameObject.GetComponent<SpeedTrail>()!.enabled = true;
        var seconds = FlyOffSeconds / ZVTime.speed;
        var target = new Vector3(360 + RXRandom.Range(0f, 40f), 200, RXRandom.Range(0f, 40f));
        cupSeqDict[beat] = Sequence.Play(
            s =>
                s.Append(flying.TweenMove(target, seconds * game.visualSpeed, new() { ease = Ease.Linear }))
                    .Join(flying.TweenRotateBy(HitSpin, seconds, new() { ease = Ease.Linear })),
            new() { target = cup, onComplete = () => Remove(beat) }
        );
    }

    private void Throw(Beat beat, SheetSprite cup, RowEntity from, RowEntity patient)
    {
        // This runs later than Prepare, and the cup or a row may be gone by then.
        if (!cup.Exists() || !from.Exists() || !patient.Exists())
            return;
        var flying = cup.transform;
        flying.position = from.transform.position + hand;
        flying.angle = RXRandom.Range(0f, 360f);
        var scatter = new Vector3(RXRandom.Range(-Scatter, Scatter), 0, RXRandom.Range(-Scatter, Scatter));
        // The room's position is taken off, so the target is measured from the room that holds the
        // cup.
        var target = patient.transform.position - game.rooms[0].transform.position + lands + scatter;
        var seconds = (AirSeconds + LandSeconds) / ZVTime.speed * game.visualSpeed;
        cupSeqDict[beat] = Sequence.Play(
            s =>
                s.Interval(CupStack.LeavesHandAfterSeconds * game.visualSpeed)
                    .Callback(() => cup.gameObject.SetActive(true))
                    .Append(flying.TweenJump(target, JumpHeight, 1, seconds, new() { ease = Ease.Linear }))
                    .Join(flying.TweenRotateBy(ThrowSpin, seconds, new() { ease = Ease.InOutCubic }))
                    .Append(flying.TweenShakePosition(0.2f, Vector3.One, o: new() { snap = true }))
                    .Append(cup.TweenAlpha(0, 0.5f, new() { ease = Ease.Linear })),
            new() { target = cup, onComplete = () => Remove(beat) }
        );
    }

    private void Remove(Beat beat)
    {
        if (cupDict.Remove(beat, out var cup) && cup.Exists())
            cup.gameObject.Destroy();
        cupSeqDict.Remove(beat);
    }
}
