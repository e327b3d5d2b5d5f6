using System.Numerics;

namespace Zomvara;

/// <summary>Somebody who walks through a ward with the player and stands beside whoever is selected. Lucky goes from charm to charm.</summary>
public sealed class WalkingSelectableCharacter : Component
{
    /// <summary>Nearer than this, the walker has arrived.</summary>
    private const float ArrivalDistance = 14;
    private const float SecondsToTire = 4;
    private const float SecondsToRest = 6;
    private const float StepAside = 40;

    /// <summary>A place to which somebody walks.</summary>
    public sealed class Destination
    {
        /// <summary>The entity. Without a ward, an object of the scene.</summary>
        public string id = "";

        /// <summary>The face on arrival, by how far the player got with the level.</summary>
        public CharacterExpressionGroup expressions = new(
            GC.NeutralExpression,
            GC.NeutralExpression,
            GC.NeutralExpression,
            GC.HappyExpression
        );

        /// <summary>Looks to the left on arrival.</summary>
        public bool flipSprite;

        /// <summary>Whoever lies there stays visible.</summary>
        public bool keepSpriteVisible;

        /// <summary>Whoever lies there fades as the walker comes near.</summary>
        public bool fadeSprite;

        /// <summary>Whoever lies there steps back.</summary>
        public bool moveSprite;

        /// <summary>The walker goes to the free place with the highest number when nobody on the list is selected. Below 0 never.</summary>
        public int priority;
        public Vector2 offset;

        /// <summary>The walker goes there also when it is only the next best place.</summary>
        public bool preferred;

        private SelectableEntity? _destEnt;

        public SelectableEntity? destEnt => _destEnt ??= Find();

        public bool IsLocked(Difficulty shift) => destEnt is SelectableCharacter patient && ZVUtils.Locked(patient.levels[shift]);

        private SelectableEntity? Find()
        {
            if (scnLevelSelect.instance is { } ward)
                return ward.GetSelectableEntity(id);
            if (GameObject.Find(id) is not { } place)
                return null;
            return new SelectableCharacter
            {
                id = id,
                gameObject = place,
                animation = place.GetComponent<scrChar>(),
                levels = new() { [Difficulty.Normal] = Level.Freezeshot },
            };
        }
    }

    public WardPerson person = null!;
    public Character character;
    public float walkDuration = 2;
    public string walkingExpression = GC.NeutralExpression;
    public string walkingExpressionLeftOnly = "";

    /// <summary>The face of a rest on the way. Empty for those who never tire.</summary>
    public string tiredExpression = "";
    public List<Destination> dayDestinations = [];
    public List<Destination> nightDestinations = [];
    public Destination? currentDestination;
    public Destination? previousDestination;
    public Tween? walkTween;

    /// <summary>Seconds of the current walk.</summary>
    public float walkTime;
    public bool isWalking;
    public bool isTired;

    /// <summary>The face at the current destination. It changes only with the level there.</summary>
    private string? arrivalExpression;

    public scrChar entity => person.body;

    public static WalkingSelectableCharacter Make(Transform parent, Character who, Action<WalkingSelectableCharacter> setUp)
    {
        // The card of the patient on the left stands where the walker stops. It must not cover a face.
        var person = WardPerson.Make(parent, who + "Walker", who, WardLook.Cards + 1);
        person.Outline(Theme.Ink);
        return person.gameObject.AddComponent<WalkingSelectableCharacter>(walker =>
        {
            walker.person = person;
            walker.character = who;
            setUp(walker);
        });
    }

    /// <summary>Goes to the selected one, if it is on the list of this shift and open; else to the best free place.</summary>
    public void UpdateCharacter(string destinationId, bool instant, bool day)
    {
        foreach (var place in dayDestinations.Concat(nightDestinations))
            if (place.destEnt is SelectableCharacter { animation: { } hidden })
                hidden.visible = true;
        var shift = day ? Difficulty.Normal : Difficulty.Hard;
        var list = day ? dayDestinations : nightDestinations;
        var choice = list.Find(d => d.id == destinationId && !d.IsLocked(shift));
        var isPreferred = choice is not null;
        if (choice is null)
        {
            var best = -1;
            foreach (var place in list)
                if (place.priority > best && (choice is null || !place.IsLocked(shift)))
                {
                    choice = place;
                    best = place.priority;
                }
            isPreferred = choice is { preferred: true };
        }
        if (instant)
            isTired = false;
        if (instant || isPreferred && choice != currentDestination)
            MoveCharacter(choice, instant);
        else
            ChooseArrivalExpression();
    }

    public void MoveCharacter(Destination? destination, bool instant)
    {
        previousDestination = currentDestination;
        currentDestination = destination;
        ChooseArrivalExpression();
        if (destination?.destEnt is not { } place)
            return;
        isWalking = !instant;
        if (isTired)
            return;
        walkTween?.Kill();
        var target = place.gamePosition + destination.offset;
        if (instant)
            transform.position = new Vector3(target, transform.position.Z);
        else
            walkTween = transform.TweenMove(new(target, transform.position.Z), walkDuration, new() { ease = Ease.OutSine });
        Step(previousDestination, 0, instant ? 0 : 1);
        Step(destination, StepAside, instant ? 0 : 2);
        var isToTheRight = target.X > transform.position.X;
        Play(isToTheRight || walkingExpressionLeftOnly == "" ? walkingExpression : walkingExpressionLeftOnly);
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        person.body.visible = person.legs.visible = person.shadow.visible = currentDestination?.destEnt is not null;
        Tire();
        person.isWalking = walkTween is { isActive: true };
        if (currentDestination is { destEnt: { } place } destination)
            Face(destination, place);
        else
            isWalking = false;
    }

    /// <summary>A long walk has one rest.</summary>
    private void Tire()
    {
        if (tiredExpression != "" && walkTime >= SecondsToRest && isTired)
        {
            isTired = false;
            MoveCharacter(currentDestination, instant: false);
        }
        else if (tiredExpression != "" && walkTime is >= SecondsToTire and < SecondsToRest)
        {
            Play(tiredExpression);
            isTired = true;
            walkTween?.Kill();
        }
        walkTime = isWalking ? walkTime + Time.deltaTime : 0;
    }

    private void Face(Destination destination, SelectableEntity place)
    {
        var target = place.gamePosition + destination.offset;
        var way = target - new Vector2(transform.position.X, transform.position.Y);
        var distance = way.Length();
        var hasArrived = distance < ArrivalDistance;
        var isLeft = hasArrived ? destination.flipSprite : way.X < 0 && walkingExpressionLeftOnly == "";
        if (!isTired)
            person.Face(isLeft);
        if (place is SelectableCharacter { animation: { } sprite })
        {
            if (!destination.keepSpriteVisible)
                sprite.visible = !hasArrived;
            else if (destination.fadeSprite)
                sprite.shaderData.opacity = Math.Clamp((distance - 4) / 21, 0, 1) * 0.5f + 0.5f;
        }
        if (!hasArrived || arrivalExpression is null || entity.IsCurrentExpression(arrivalExpression))
            return;
        Play(arrivalExpression);
        isWalking = false;
    }

    /// <summary>Doors and machines count as passed with an A.</summary>
    private void ChooseArrivalExpression()
    {
        var shift = scnLevelSelect.instance?.currentDifficulty ?? Difficulty.Normal;
        var (state, rank) = (LevelState.Passed, new Rank(Rank.A));
        if (currentDestination?.destEnt is SelectableCharacter { animation: not null } patient)
            (state, rank) = (Persistence.GetStateFromLevel(patient.levels[shift]), Persistence.GetLevelRank(patient.levels[shift]));
        arrivalExpression = currentDestination?.expressions.GetExpression(state, rank);
    }

    private static void Step(Destination? destination, float up, float seconds)
    {
        if (destination is not { moveSprite: true, destEnt: SelectableCharacter { animation: { } sprite, gamePosition: var home } })
            return;
        Tweens.Kill(sprite.transform);
        sprite.transform.TweenY(home.Y + up, seconds);
    }

    private void Play(string expression)
    {
        if (!entity.IsCurrentExpression(expression))
            entity.PlayExpression(expression);
    }
}
