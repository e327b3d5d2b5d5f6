using System.Numerics;

namespace Zomvara;

/// <summary>How a patient of the ward looks: who stands there, the card with the rank, and the pulse on the wall.</summary>
public sealed class WardPatient : ZVBase
{
    private const float UnlockSeconds = 1;
    private const float PulseX = -44;
    private const float PulseHeight = 68;
    private const float CircleRadius = 16;
    private const float CrowdRadius = 34;
    /// <summary>
    /// Squeezes the circle's height, so that it looks like a ring on the floor seen at a slant.
    /// </summary>
    private const float CircleFlatness = 0.6f;
    private const int LargestCircle = 3;

    /// <summary>The first of a queue stands at its left, and must not cover the card of the patient there.</summary>
    private const float RoomForCard = 9;

    /// <summary>The shelf with the letters R to V, from the place where the two stand later.</summary>
    private const float HidingX = -38;
    private const float HidingHeight = 80;
    private static readonly Vector2 queueStep = new(11, 4);

    private SelectableCharacter entity = null!;
    /// <summary>
    /// In the order of the characters: figure i shows character i. Number 0 is made once and never
    /// removed, since the entity's animation is its body.
    /// </summary>
    private readonly List<WardPerson> people = [];
    private SpriteRenderer card = null!;
    private SpriteRenderer pulse = null!;
    private SpriteRenderer? emptyChair;
    private SpriteRenderer? hiddenDuet;
    private IReadOnlyList<Sprite> pulseFrames = [];
    /// <summary>
    /// Goes on counting when the sheet changes, so a new pulse starts at the current beat and not
    /// at its first frame.
    /// </summary>
    private int beats;

    public static WardPatient Make(SelectableCharacter entity)
    {
        var patient = entity.gameObject!.AddComponent<WardPatient>();
        patient.entity = entity;
        patient.pulse = WardLook.Layer(patient.transform, "pulse_locked", PulseX, PulseHeight, WardLook.Pulse);
        patient.card = WardLook.Card(patient.transform, "rank_locked");
        // Samurai only fills the place until the first refresh.
        patient.people.Add(WardPerson.Make(patient.transform, "Patient", Character.Samurai, WardLook.Patients));
        entity.animation = patient.people[0].body;
        return patient;
    }

    public WardPerson first => people[0];

    public void OnBeat()
    {
        beats++;
        if (pulseFrames.Count > 0)
            pulse.sprite = pulseFrames[beats % pulseFrames.Count];
    }

    /// <param name="isLevelUnlock">The level has just been opened: the patient fades into colour.</param>
    /// <param name="refresh">Makes the characters anew, after a change of the shift. Else only their looks follow.</param>
    public void ChangeAppearance(Difficulty shift, bool isSelected, bool isHalloween, bool isLevelUnlock, bool refresh)
    {
        var level = entity.levels[shift];
        var (state, rank) = (Persistence.GetStateFromLevel(level), Persistence.GetLevelRank(level));
        var isThere = entity.IsEnabled(shift) && entity.isPresent;
        // Comes before Arrange, which needs the number of characters to add or remove figures.
        var characters = WhoStandsHere(shift, level, state, isHalloween);
        if (!entity.isPresent && entity.Holds(Level.Diduza))
            emptyChair ??= WardLook.EmptyChair(transform);
        if (!entity.isPresent && entity.Holds(Level.VododiDuet))
            hiddenDuet ??= WardLook.Layer(transform, "hiddenDuet", HidingX, HidingHeight, WardLook.Things);
        // The picture is made at the first absence and from then on only shown or hidden. Before
        // that it is null and nothing happens.
        hiddenDuet?.visible = !entity.isPresent;
        if (refresh)
            Arrange(characters);
        // Both bounds are needed. Without a refresh the figures keep their old number, while a
        // level just passed may already ask for more or fewer characters.
        for (var i = 0; i < people.Count && i < characters.Length; i++)
        {
            // Asked for even if no face is played below, because it also sets the body's neutral
            // animation.
            var expression = ExpressionOf(characters[i], level, state, rank, people[i].body);
            if (refresh)
                people[i].Become(characters[i], expression);
            else if (isSelected && !people[i].body.IsCurrentExpression(expression))
                people[i].body.PlayExpression(expression);
            // The first character decides about the rim for the whole group.
            Print(people[i], isThere, state, shift, isLevelUnlock, hasRim: characters[0] != Character.Cranky);
            people[i].shadow.visible = isThere;
            people[i].shadow.color = WardLook.ShadowOf(entity.group, shift == Difficulty.Hard);
        }
        ShowRank(isThere, state, rank);
    }

    /// <summary>
    /// Starts from the entity's list for the shift and replaces it where the story depends on the
    /// level's state. DistantDuet, for one, shows a single person until it is passed, then the
    /// entity's own list.
    /// </summary>
    private Character[] WhoStandsHere(Difficulty shift, Level level, LevelState state, bool isHalloween)
    {
        // Who has no night level only becomes invisible by night.
        var isOnNightShift = shift == Difficulty.Hard && level != Level.None;
        var characters = isOnNightShift ? entity.charactersHard : entity.charactersNormal;
        if (state == LevelState.Passed && level == Level.RizodovozsTango)
            characters = [Character.MrRizodovozTango];
        else if (state == LevelState.Passed && level == Level.VododiDuet)
            characters = [Character.Boy, Character.Girl];
        else if (state != LevelState.Passed && level == Level.RivarRave)
            characters = [Character.Rivar];
        else if (state != LevelState.Passed && level == Level.DistantDuet)
            // Her husband is stuck in the lift.
            characters = [Character.MrsRizodovoz];
        // ConvertAll fills a new array, so the entity's own list keeps its Samurai for the time
        // after Halloween.
        if (isHalloween && entity.Holds(Level.OrientalTechno))
            characters = Array.ConvertAll(characters, static who => who == Character.Samurai ? Character.SamuraiPirate : who);
        return characters;
    }

    /// <summary>Up to three people stand in a circle, more of them in a queue.</summary>
    private void Arrange(Character[] characters)
    {
        // Runs backwards so that RemoveAt shifts no figure still to be checked. It stops at 1, so
        // the first figure outlives even an empty list.
        for (var i = people.Count - 1; i >= Math.Max(1, characters.Length); i--)
        {
            people[i].gameObject.Destroy();
            people.RemoveAt(i);
        }
        while (people.Count < characters.Length)
            people.Add(WardPerson.Make(transform, "Patient" + people.Count, characters[people.Count], WardLook.Patients));
        var isCrowd = entity.Holds(Level.HelpingHands);
        var radius = isCrowd ? CrowdRadius : CircleRadius;
        // The card stands beside the last of them.
        card.transform.x = WardLook.CardX + (people.Count > 1 ? radius : 0);
        entity.childAnimations = [.. people.Skip(1).Select(static person => person.body)];
        for (var i = 0; i < people.Count; i++)
        {
            var (offset, order) = (Vector2.Zero, 0);
            if (people.Count > 1 && (isCrowd || people.Count <= LargestCircle))
            {
                // Spreads them evenly from the right. Two stand at x 16 and -16; three at (16, 0),
                // (-8, 8) and (-8, -8), with orders 0, -8 and 8, so whoever stands lower is drawn
                // in front.
                var angle = 2 * MathF.PI / people.Count * i;
                offset = radius * new Vector2(MathF.Cos(angle), MathF.Sin(angle) * CircleFlatness);
                order = -(int)MathF.Round(offset.Y);
            }
            else if (people.Count > 1)
            {
                // Centres the queue roughly, then shifts it right by the room for the card. Of
                // four, the first stands at (-13, -8) and the last at (20, 4), each one behind the
                // one before.
                offset = queueStep * i - queueStep * people.Count / 2 + new Vector2(RoomForCard, 0);
                order = -i;
            }
            people[i].transform.localPosition = new(MathF.Round(offset.X), MathF.Round(offset.Y), 0);
            // Even the crowd's circle moves the order by 20 at most, so it stays between 40 and
            // 80: above the light and below the cards.
            people[i].SetOrder(WardLook.Patients + order);
            // A queue darkens towards its end: 1, 0.875, 0.75 and 0.625 for four. Everybody else
            // gets 1, which also clears the grey of an earlier queue.
            var grey = people.Count > LargestCircle && !isCrowd ? 1 - 0.5f * i / people.Count : 1;
            people[i].body.sprite.color = people[i].legs.color = new Color(grey, grey, grey);
        }
    }

    private static string ExpressionOf(Character who, Level level, LevelState state, Rank rank, scrChar body)
    {
        var faces = GC.characterExpressions[who];
        // Reset first, or the face that the perfect tango sets below would remain on a body that
        // is used again.
        body.neutralAnimName = GC.NeutralExpression;
        switch (level)
        {
            case Level.Unreachable:
                faces = new(GC.BarelyExpression, GC.BarelyExpression, "jammin", "jammin");
                break;
            case Level.Murmurs when who == Character.ZadiGuitar:
                return "guitar";
            case Level.FreezeshotH:
                return "cast_neutral";
            case Level.RizodovozsTango when rank.perfected:
                body.neutralAnimName = faces.expressionPassed ?? GC.NeutralExpression;
                break;
        }
        return faces.GetExpression(state, rank) ?? GC.NeutralExpression;
    }

    /// <summary>Locked patients are flat, and those of the other shift aren't seen.</summary>
    private static void Print(WardPerson person, bool isThere, LevelState state, Difficulty shift, bool isLevelUnlock, bool hasRim)
    {
        var isLocked = state == LevelState.NotAvailable;
        // The clear overlay keeps the ink's hue, so an unlock fades only the alpha and passes
        // through no other colour.
        var overlay = isLocked ? WardLook.LockedInk : WardLook.LockedInk.WithAlpha(0);
        var rimOfShift = shift == Difficulty.Hard ? WardLook.NightRim : Theme.Ink;
        // Locked patients have a rim even where hasRim is false. Whoever isn't there has none.
        var rim = (isLocked ? WardLook.LockedRim : rimOfShift).WithAlpha(isThere && (isLocked || hasRim) ? 1 : 0);
        var opacity = isThere ? 1 : 0;
        var look = person.body;
        if (isLevelUnlock)
        {
            look.TweenTint(overlay, UnlockSeconds, Ease.OutQuad);
            look.TweenBorder(rim, UnlockSeconds, Ease.OutQuad);
            look.TweenOpacity(opacity, UnlockSeconds, Ease.OutQuad);
            // Setting the values directly as well would jump to the end of the fade.
            return;
        }
        look.SetBorderColor(rim, outline: true);
        look.shaderData.overlayColor = overlay;
        look.shaderData.opacity = opacity;
    }

    /// <summary>
    /// A locked level overrides whatever rank is stored. Open but without a normal rank gives "new"
    /// for both sheets; with one, the card shows its letter and the pulse is "perfect" or "passed".
    /// </summary>
    private void ShowRank(bool isThere, LevelState state, Rank rank)
    {
        card.visible = pulse.visible = isThere;
        var isPlayed = rank.isNormalRank;
        var sign = isPlayed ? rank.ToNormal().ToString() : "new";
        var kind = rank.perfected ? "perfect" : "passed";
        if (state == LevelState.NotAvailable)
            sign = kind = "locked";
        else if (!isPlayed)
            kind = "new";
        card.sprite = WardLook.Frames("rank_" + sign)[0];
        pulseFrames = WardLook.Frames("pulse_" + kind);
        pulse.sprite = pulseFrames[beats % pulseFrames.Count];
    }
}
