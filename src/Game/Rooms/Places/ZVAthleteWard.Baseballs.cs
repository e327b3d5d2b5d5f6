/*
 * Throws baseballs at patients in time with their oneshots and sends them flying when they are
 * hit. BuildPerspective must run first, since it makes the room, the markers and the templates
 * that the rest uses. PrepareBaseballs then makes hidden balls and schedules Throw for each;
 * HitBaseball replaces a running throw with the flight that baseballTrajectory asks for. Both ways
 * end in DestroyBaseball, which clears the beat from the two dictionaries they share. Custom balls
 * and rain bypass those dictionaries.
 */
using System.Numerics;

namespace Zomvara;

// Each oneshot can throw a baseball at its patient, who knocks it away with a good hit.
public sealed partial class ZVAthleteWard
{
    public enum BaseballTrajectoryType
    {
        /// <summary>Over the field, in another direction each time.</summary>
        Field,

        /// <summary>Into the player's screen.</summary>
        Screen,
        /// <summary>
        /// Ends near baseballEndMarker, up to 20 units off in height and 10 in depth.
        /// </summary>
        Foul,
    }

    /// <summary>
    /// With both speeds at 1, a throw starts 0.39 seconds before the beat's chakTimeAbs and lasts
    /// 0.455, so the ball is still in the air at that moment and lands 0.065 seconds later.
    /// </summary>
    private const float SecondsBeforeHit = 0.39f;
    private const float ThrowSeconds = 0.455f;
    private const float FieldSeconds = 0.5f;
    private const float ThrowHeight = 40;
    private const float BounceHeight = 4;
    private const float BounceSeconds = 0.25f;
    private const float FadeSeconds = 0.5f;
    /// <summary>
    /// Spins are in degrees over the whole movement: 1800 is five turns, and a negative value turns
    /// the other way.
    /// </summary>
    private const float ThrowSpin = 1800;
    private const float FieldSpin = -2880;
    private const float ScreenSpin = -300;

    /// <summary>Two balls in a row go in directions that differ by this share of the range.</summary>
    private const float LeastTurn = 0.33f;
    private const float FieldTurn = 140;
    private const float FieldHeight = 100;

    public Perspective2DRoom perspective2DRoom = null!;
    public Template baseballPrefab = null!;

    /// <summary>Another ball, for levels that throw one themselves.</summary>
    public Template specialBaseballPrefab = null!;

    /// <summary>Their positions and scales are places and sizes on the picture: the pitcher's hand, and where fouls and hits into the screen end.</summary>
    public Transform baseballStartMarker = null!;
    public Transform baseballEndMarker = null!;
    public Transform baseballScreenMarker = null!;
    public Transform baseballHolder = null!;
    /// <summary>
    /// The balls that belong to a beat, from their preparation until DestroyBaseball. A beat found
    /// here doesn't get a second one.
    /// </summary>
    public readonly Dictionary<Beat, Transform> baseballDict = [];
    /// <summary>
    /// The latest movement of each beat's ball, first the throw and then the flight. It is kept so
    /// that a hit can stop the throw.
    /// </summary>
    public readonly Dictionary<Beat, Tween> sequenceDict = [];

    /// <summary>The range of directions in which balls fly over the field, in degrees.</summary>
    public float baseballAngleMin = 225;
    public float baseballAngleMax = 275;
    public float prevBaseballAngle;
    /// <summary>
    /// Read at the moment of the hit, so a change affects only balls that are hit later.
    /// </summary>
    public BaseballTrajectoryType baseballTrajectory;
    public BaseballRainSpawner rain = null!;
    public Color stormTint = Color.Rgb(0x9290c8);

    private bool isStormy;

    /// <summary>Prepares a ball for each oneshot of a bar that can be hit. It is thrown in time for the hit.</summary>
    /// <param name="isWanted">Only these beats get a ball; without it, all of them.</param>
    public void PrepareBaseballs(int bar, Predicate<Beat>? isWanted = null)
    {
        foreach (var beat in game.beats)
        {
            // Skips beats that already have a ball, so calling this twice for a bar doesn't double
            // them.
            if (beat is not BeatOneshot { unhittable: false } oneshot || beat.bar != bar || baseballDict.ContainsKey(beat))
                continue;
            if (isWanted is not null && !isWanted(beat))
                continue;
            var ball = MakeBall(baseballPrefab, "Baseball");
            ball.gameObject.SetActive(false);
            baseballDict[beat] = ball.transform;
            // The lead shrinks as the game runs faster: at speed 2 the throw is scheduled 0.195
            // seconds ahead.
            scrExecuteOnCertainTime.Add(() => Throw(oneshot, ball), oneshot.chakTimeAbs - SecondsBeforeHit / ZVTime.speed);
        }
    }

    /// <summary>Throws a ball at a patient. It falls to the floor there and fades, unless it is hit.</summary>
    public Sequence ThrowBaseball(Perspective2DSprite ball3D, RowEntity targetCharacter, float duration, Action? onComplete = null)
    {
        const float catchX = 17;
        const float catchY = -13;
        const float athleteCatchY = -16;
        var isAthlete = targetCharacter.character.character is Character.Athlete or Character.AthleteAlt;
        ball3D.position = OnPicture(ball3D, baseballStartMarker);
        ball3D.transform.angle = RXRandom.Range(0f, 360f);
        // The aim is a point beside the patient, set lower for the athletes, and then shifted by
        // up to 2 units in width and depth so that throws differ.
        var target = At(ball3D, targetCharacter, new Vector2(catchX, isAthlete ? athleteCatchY : catchY));
        target += new Vector3(RXRandom.Range(-2f, 2f), 0, RXRandom.Range(-2f, 2f));
        var seconds = duration / ZVTime.speed * game.visualSpeed;
        // The jump and the spin run together, then come a small bounce and the fade. Only the jump
        // and the spin follow the speed; the last two always add 0.75 seconds. onComplete waits
        // for all of it.
        return Sequence.Play(
            s =>
                s.Append(ball3D.DOJump(target, ThrowHeight, 1, seconds))
                    .Join(ball3D.transform.TweenRotateBy(ThrowSpin, seconds, new() { ease = Ease.Linear }))
                    .Append(ball3D.DOJump(target + new Vector3(-8, 0, 20), BounceHeight, 1, BounceSeconds, ease: Ease.OutBounce))
                    .Append(ball3D.sprite.TweenAlpha(0, FadeSeconds, new() { ease = Ease.Linear })),
            new() { target = ball3D, onComplete = onComplete }
        );
    }

    /// <summary>A good hit knocks the beat's ball away.</summary>
    public void HitBaseball(HitType hittype, Beat beat)
    {
        if (hittype != HitType.Hit)
            return;
        // The grass and the bird react to every good hit, even if the beat has no ball.
        AnimateGrass();
        AnimateBird();
        if (!baseballDict.TryGetValue(beat, out var ball) || beat.row.ent is not { } batter)
            return;
        ball.gameObject.SetActive(true);
        ball.gameObject.GetComponent<SpeedTrail>()!.enabled = true;
        var ball3D = ball.gameObject.GetComponent<Perspective2DSprite>()!;
        // The ball must be moved to the batter before Flight is called, because a flight over the
        // field is reckoned from the ball's position.
        ball3D.position = At(ball3D, batter, new Vector2(13, -4));
        var (target, spin, seconds) = Flight(ball3D, beat);
        // Remembered now, as the trajectory may be changed while the ball is flying.
        var intoScreen = baseballTrajectory == BaseballTrajectoryType.Screen;
        // Without this the throw would go on moving the same ball against the new flight, and
        // later fade it.
        sequenceDict.GetValueOrDefault(beat)?.Kill();
        sequenceDict[beat] = Sequence.Play(
            s => s.Append(ball3D.DOMove(target, seconds)).Join(ball.TweenRotateBy(spin, seconds, new() { ease = Ease.Linear })),
            new()
            {
                target = ball3D,
                onComplete = () =>
                {
                    DestroyBaseball(beat);
                    if (intoScreen)
                        game.currentLevel.RunTag("hitScreen");
                },
            }
        );
    }

    public void SetBaseballAngleRange(float minAngle, float maxAngle)
    {
        baseballAngleMin = minAngle;
        baseballAngleMax = maxAngle;
    }

    /// <summary>An unknown name means the field.</summary>
    public void SetBaseballTrajectory(string trajectoryString) =>
        baseballTrajectory = Enum.TryParse<BaseballTrajectoryType>(trajectoryString, out var known) ? known : BaseballTrajectoryType.Field;

    public void DestroyBaseball(Beat beat)
    {
        // The object may already be gone, so it is checked first. A second call for the same beat
        // finds no entry and does nothing.
        if (baseballDict.Remove(beat, out var ball) && ball.gameObject.Exists())
            ball.gameObject.Destroy();
        sequenceDict.Remove(beat);
    }

    /// <summary>Lets a ball jump from one point of the perspective room to another.</summary>
    public void CustomBaseball(
        Vector3 startPos,
        Vector3 endPos,
        float height,
        float rotation,
        float baseballAlpha,
        float duration,
        string easeString
    )
    {
        // The name must match in case; one that isn't known gives Ease.Unset.
        var ease = Enum.TryParse<Ease>(easeString, out var known) ? known : Ease.Unset;
        // This ball belongs to no beat, so hits can't reach it. It destroys itself when its jump
        // is over, and its duration is used as given, without regard to the speed.
        var ball = MakeBall(baseballPrefab, "Custom Baseball");
        ball.sprite.color = ball.sprite.color.WithAlpha(baseballAlpha);
        ball.position = startPos;
        ball.transform.angle = RXRandom.Range(0f, 360f);
        ball.transform.TweenRotateBy(rotation, duration);
        Sequence.Play(
            s => s.Append(ball.DOJump(endPos, height, 1, duration)),
            new()
            {
                ease = ease,
                target = ball,
                onComplete = () => ball.gameObject.Destroy(),
            }
        );
    }

    public void SetRain(float baseballsPerSecond) => rain.ballsPerSecond = baseballsPerSecond;

    /// <summary>Removes the balls that are falling. New ones come as long as the rate isn't 0.</summary>
    public void KillRain() => rain.Kill();

    private void BuildPerspective(PlaceBuilder place, Transform stadium)
    {
        // The perspective room counts from the picture's lower left corner.
        baseballHolder = place.Group("Baseballs", stadium);
        baseballHolder.y = -scrVfxControl.ZVHeight;
        // Balls are handed this room when they are built, so it has to exist before a template
        // makes the first one.
        perspective2DRoom = baseballHolder.gameObject.AddComponent<Perspective2DRoom>();
        baseballStartMarker = Marker("Pitcher", 176, 134, 1 / 3f);
        baseballEndMarker = Marker("Foul", 340, 178, 1 / 3f);
        baseballScreenMarker = Marker("Screen", 176, 99, 6);
        baseballPrefab = new Template("Baseball", ball => BuildBall(ball, "Baseball"));
        specialBaseballPrefab = new Template("SpecialBaseball", ball => BuildBall(ball, "SpecialBaseball"));
        rain = baseballHolder.gameObject.AddComponent<BaseballRainSpawner>(r =>
        {
            r.baseballHolder = baseballHolder;
            r.baseballPrefab = new Template(
                "RainBall",
                ball =>
                {
                    BuildBall(ball, "Baseball");
                    var sprite = ball.GetComponent<Perspective2DSprite>()!;
                    // The colour is chosen when the builder runs, not when the template is set up.
                    sprite.sprite.color = isStormy ? stormTint : Color.white;
                    ball.AddComponent<FallingBaseball>(f => f.perspective2DSprite = sprite);
                }
            );
        });

        Transform Marker(string name, float x, float y, float scale) =>
            new GameObject(name, baseballHolder)
            {
                transform = { localPosition = new Vector3(x, y, 0), localScale = new Vector3(scale, scale, 1) },
            }.transform;
    }

    private void BuildBall(GameObject ball, string sheet)
    {
        var sprite = Drawn(ball, sheet);
        var shadow = Drawn(new GameObject("Shadow", ball.transform), "Baseball_Shadow");
        ball.AddComponent<Perspective2DSprite>(p =>
        {
            p.room = perspective2DRoom;
            p.sprite = sprite;
            p.shadow = shadow;
            // Half the picture's height below its middle, so a ball 16 high gets -8. The sprite
            // must have its picture by now.
            p.spritePivot = new Vector3(0, -sprite.sprite!.height / 2f, 0);
            p.renderShadow = !isStormy;
        });
        // The trail stays off during the throw; HitBaseball switches it on.
        ball.AddComponent<SpeedTrail>(static t => t.enabled = false);

        static SheetSprite Drawn(GameObject on, string sheet)
        {
            var drawn = on.AddComponent<SheetSprite>();
            drawn.sprite = Resources.LoadSheet(PlaceBuilder.Folder + sheet).frames[0];
            return drawn;
        }
    }

    private Perspective2DSprite MakeBall(Template template, string name) => template.Make<Perspective2DSprite>(baseballHolder, name);

    private void Throw(BeatOneshot beat, Perspective2DSprite ball)
    {
        // Time has passed since the ball was prepared, so the ball or the patient may be gone.
        if (!ball.Exists() || beat.row.ent is not { } patient)
            return;
        ball.gameObject.SetActive(true);
        sequenceDict[beat] = ThrowBaseball(ball, patient, ThrowSeconds, () => DestroyBaseball(beat));
    }

    private (Vector3 Target, float Spin, float Seconds) Flight(Perspective2DSprite ball, Beat beat)
    {
        var seconds = FieldSeconds / ZVTime.speed * game.visualSpeed;
        // A ball into the screen takes its time from the conductor instead of the fixed field
        // time.
        if (baseballTrajectory == BaseballTrajectoryType.Screen)
            return (OnPicture(ball, baseballScreenMarker), ScreenSpin, conductor.unscaledCrotchet);
        if (baseballTrajectory == BaseballTrajectoryType.Foul)
            return (
                OnPicture(ball, baseballEndMarker) + new Vector3(0, RXRandom.Range(-20f, 20f), RXRandom.Range(-10f, 10f)),
                FieldSpin,
                seconds
            );
        prevBaseballAngle = NextAngle(beat);
        // The default range of 225 to 275 becomes 5 to 55 degrees after the turn, measured from
        // the depth axis towards the right. The ball covers one picture width along the ground
        // whatever the angle.
        var (sin, cos) = MathF.SinCos((prevBaseballAngle + FieldTurn) * MathF.PI / 180);
        return (ball.position + new Vector3(scrVfxControl.ZVWidth * sin, FieldHeight, scrVfxControl.ZVWidth * cos), FieldSpin, seconds);
    }

    /// <summary>The balls of one oneshot fan out. Others go by chance, but never twice in nearly the same direction.</summary>
    private float NextAngle(Beat beat)
    {
        var range = baseballAngleMax - baseballAngleMin;
        // With four parts and the default range, the first ball goes at 237.5 degrees and the last
        // at 275. The previous angle plays no role here.
        if (beat is BeatOneshot { subdivCount: >= 3 } several)
            return baseballAngleMin + range * Math.Clamp((several.subdivIndex + 1f) / several.subdivCount, 0, 1);
        float next;
        // At the default range a new angle must be at least 16.5 degrees from the last. LeastTurn
        // has to stay below 0.5: with the last angle in the middle, a larger share would rule out
        // the whole range and the loop wouldn't end. A range of 0 passes at once.
        do next = RXRandom.Range(baseballAngleMin, baseballAngleMax);
        while (MathF.Abs(next - prevBaseballAngle) < LeastTurn * MathF.Abs(range));
        return next;
    }

    /// <summary>
    /// The markers are children of the object that holds the room, so their local positions are
    /// already the room's picture coordinates.
    /// </summary>
    private Vector3 OnPicture(Perspective2DSprite ball, Transform marker) =>
        perspective2DRoom.GetProjectedPosition(ball, marker.localPosition, marker.localScale);

    /// <summary>The place in the perspective room of a point beside a patient.</summary>
    private Vector3 At(Perspective2DSprite ball, RowEntity patient, Vector2 beside) =>
        perspective2DRoom.GetProjectedPosition(
            ball,
            patient.character.transform.position - perspective2DRoom.transform.position + new Vector3(beside, 0),
            Vector3.One
        );
}
