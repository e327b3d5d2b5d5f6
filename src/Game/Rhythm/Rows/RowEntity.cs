using System.Numerics;

namespace Zomvara;

/// <summary>
/// A row as the player sees it: a patient in a bed, then boxes or a wave line, then the place of the press, and the heart at the end. The
/// bed is as long as the pattern of beats. Places count from the left end of the row and from the middle of its height.
/// </summary>
public sealed partial class RowEntity : InvisibleEntity
{
    private const float StepWidth = GC.PlayerboxWidth;
    private const int DebugTextOrder = 500;

    /// <summary>Where words stand whose row has another one above it.</summary>
    private const float BelowRow = -27;

    /// <summary>Where they stand if there is no room below the row: close above it, between its target and that of the next one.</summary>
    private const float BetweenRows = 21;

    /// <summary>Words that stand lower would lie under the hands.</summary>
    private const float LowestWord = 39;

    /// <summary>The width of the cloth before the first box.</summary>
    public const float StartWidth = 19;

    /// <summary>The width of the cloth behind the place of the press.</summary>
    public const float EndWidth = 12;

    /// <summary>The signs that show who plays a row, by name. The sprites of signs that move are numbered from 1.</summary>
    public static Dictionary<string, Sprite> markersDict = [];

    // The parts of the row. Its template sets them.
    public ClassicRowController classicRowController = null!;
    public OneshotRowController oneshotRowController = null!;
    public ParticleSystem playerParticle = null!;
    public Transform pivotTransform = null!;
    public Transform rowContainer = null!;
    public scrHeart heart = null!;

    /// <summary>The end of the row, where the heart is unless an event has moved it.</summary>
    public Transform heartPlace = null!;

    /// <summary>Brings the heart in. Its container is free for events.</summary>
    public Transform heartFlight = null!;
    public Transform heartContainer = null!;
    public scrChar character = null!;
    public Transform characterContainer = null!;
    public scrPlayerbox playerBox = null!;
    public scrHoldBar holdBar = null!;
    public Entity lineLeft = null!;
    public Entity lineHitLeftGreen = null!;
    public Entity lineHitLeft = null!;
    public Entity lineHitRight = null!;
    public Entity lineHitRightGreen = null!;
    public Entity blanket = null!;
    public Entity sheetOverLap = null!;
    public Entity clothEnd = null!;
    public Transform hitstripCenter = null!;
    public Transform lineHitContainer = null!;
    public LivingLine lineEntrance = null!;
    public HitTarget target = null!;
    public RowFurniture furniture = null!;
    public SheetSprite characterMarker = null!;
    public SubdivisionSpotlightController subdivisionSpotlightController = null!;
    public FreezeshotIceController freezeshotIceController = null!;
    public SpinningRows? spinningRowsController;

    /// <summary>The point around which the row turns, from 0 at its left end to 1 at its right end.</summary>
    public float pivot;
    public float hitlineWidth = 106;

    /// <summary>The row whose patient shows the expressions for this row. Usually it is this row itself.</summary>
    public RowEntity targetCharacterRowEnt = null!;
    public Row row = null!;
    public RowVisibilityMode appearance;
    public RowEffect effect;

    /// <summary>The sum of the weights of all mistakes on this row.</summary>
    public float rowMisses;

    /// <summary>A level has placed this row itself, so it doesn't move when other rows come or go.</summary>
    public bool customPosition;

    /// <summary>How many oneshots have been announced and not been hit yet.</summary>
    public int beatsLeftToHit;
    public int sortDepth;
    public bool hideHitFX;
    public bool hideHeart;
    public float visualRowLength = 7;
    public List<InvisibleEntity> tintableEntities = [];
    public RowTones tones { get; private set; }

    /// <summary>Whose blanket lies on the bed, where the patient's own would be lost on the ground or look like his neighbour's.</summary>
    public Character? borrowedBlanket;

    private int lastFrameExplosion;
    private double lastTimeLoweredHealth;
    private int flashTimer;
    private readonly PlayerMarker marker;
    private List<SheetSprite> tonedSprites = [];
    private TextMesh? debugText;

    public RowEntity()
    {
        marker = new(this);
        entrance = new(this);
    }

    public int rowID => row.id;
    public bool cpuControlled => row.cpuControlled;
    public bool heartHasCracked => rowMisses >= game.currentLevel.missesToCrackHeart;
    public bool rowIsVisible => appearance is RowVisibilityMode.Visible or RowVisibilityMode.OnlyRow;
    public Entity? iceBlock => freezeshotIceController.iceBlock;
    public ZVRoom? room => game.rooms.ElementAtOrDefault(row.room);

    public float GetRowWidth() => playerBox.HitlineWidth + (visualRowLength - 1) * StepWidth + StartWidth + EndWidth;

    public float GetLeftmostPivot() => 0;

    public float GetRightmostPivot() => GetRowWidth();

    public void Setup(int id, Character character, bool animate, bool customPosition, string customCharacter, bool present)
    {
        targetCharacterRowEnt ??= this;
        row = game.rows[id];
        row.ent = this;
        CollectTintable();
        SetSortOrder(id, exactDepth: false);
        name = $"Row {id}";
        appearance = RowVisibilityMode.Visible;
        heart.Setup();
        this.character.Setup(character, GC.NeutralExpression, customCharacter);
        UseOwnIce();
        scrChar.namedCharacters["rowChar" + id] = this.character;
        this.character.name = character == Character.Custom ? $"Char: {customCharacter} (Custom)" : $"Char: {character}";
        playerBox.Setup(id);
        rowMisses = 0;
        for (var i = 0; i < Row.BeatboxCount; i++)
            classicRowController.beatboxes[i].Setup(i, id, animate, this);
        playerParticle.inWorldSpace = game.currentLevel.classicHitParticles;
        oneshotRowController.Setup();
        subdivisionSpotlightController.Init(lineLeft, id);
        foreach (var part in tintableEntities)
            part.shaderDataSource = this;
        ApplyTones();
        if (present)
            Present(animate);
        if (!customPosition)
        {
            transform.y = scrVfxControl.ZVHeight / 2;
            game.RepositionRowsAndStrips(instant: false);
        }
        game.hitStripManager.PingRow(row);
        TintIfCPU(isEntrance: true);
        UpdatePlayerSprites();
        if (game.currentLevel.rowReflections)
            row.ToggleReflections(enable: true);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var level = game.currentLevel;
        if (level.invisibleChars)
            character.visible = false;
        if (level.invisibleHeart)
            heart.visible = false;
        if (row.isFlashing)
            SetBlack(++flashTimer % 4 is 1 or 2 ? 0.3f : 0.6f);
        StepFreezeAnimation();
        marker.Update();
        ShowDebugText();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        UpdateShaderDataSource();
        ApplyTones();
        marker.FollowHeart();
        // A level can let the calm face stand for the other one. It would begin anew in each frame.
        if (
            beatsLeftToHit > 0
            && character.IsCurrentExpression(GC.NeutralExpression)
            && !character.IsCurrentExpression(GC.PrehitExpression)
            && character.ExpressionExists(GC.PrehitExpression)
        )
            character.PlayExpression(GC.PrehitExpression);
        pivotTransform.x = -(GetRowWidth() * pivot);
    }

    /// <summary>Shows the number of a beat over the row, if the room has this switched on.</summary>
    public void ShowCount(int number) => ShowCount(number, hitstripCenter.position);

    public void ShowCount(int number, Vector3 at)
    {
        var height = WordHeight;
        room?.hits.BeatboxPulsed(at with { Y = at.Y + height - RoomHits.CountHeight }, number, hangsBelow: height < 0);
    }

    /// <summary>How far from the middle of the row numbers and words stand: above it, or below it if another row lies there.</summary>
    public float WordHeight
    {
        get
        {
            var others = 0;
            var hasRowAbove = false;
            foreach (var other in game.rows)
                if (other != row && other.room == row.room && other.ent is { rowIsVisible: true } drawn)
                {
                    others++;
                    hasRowAbove |= drawn.yGlobal - yGlobal is > 1 and < RoomHits.CountHeight + StepWidth;
                }
            if (others > 1 || hasRowAbove && yGlobal + BelowRow < LowestWord + HiddenBelow)
                return BetweenRows;
            return hasRowAbove ? BelowRow : RoomHits.CountHeight;
        }
    }

    /// <summary>How much of the room's lower part isn't in the picture, because other rooms need the place.</summary>
    private float HiddenBelow => room is null ? 0 : (1 - room.quad.finalHeight) / 2 * scrVfxControl.ZVHeight;

    /// <summary>Shows the number of the row and its player to developers.</summary>
    private void ShowDebugText()
    {
        if (debugSettings.Debug)
        {
            debugText ??= TextMesh.Make(lineHitContainer, "DebugText", "", TextAnchor.MiddleLeft);
            debugText.sortingOrder = DebugTextOrder;
            debugText.text = $"{rowID}/{row.GetCurrentPlayer()}";
        }
        if (debugText is not null)
            debugText.visible = debugSettings.Debug && rowIsVisible;
    }

    /// <summary>Everything takes the colours of the row, except the sign that shows its player.</summary>
    private void CollectTintable() =>
        tintableEntities = [
            .. GetComponentsInChildren<InvisibleEntity>(includeInactive: true)
                .Where(e => e is ZVWaveRenderer { isShadow: false } || e is Entity drawn && drawn.sprite != characterMarker),
        ];

    /// <summary>Gives cloth and boxes the two colours that belong to the patient or to the player.</summary>
    private void ApplyTones()
    {
        var blanketOwner = borrowedBlanket ?? character.character;
        var now = RowTones.Of(row, character.character, blanketOwner);
        if (now == tones)
            return;
        tones = now;
        if (tonedSprites.Count == 0)
            tonedSprites = FindTonedSprites();
        foreach (var piece in tonedSprites)
        {
            var look = piece.look ??= new SpriteLook();
            look.lightTone = now.Light;
            look.darkTone = now.Shade;
        }
        target.SetCloth(now);
        blanket.sprite.sprite = Resources.FindSheet("Row/Blanket/" + blanketOwner)?.frames[0] ?? lineLeft.sprite.sprite;
        furniture.feetSheet = Resources.LoadSheet("Row/Feet/" + now.Skin);
        heart.UseRim(now.IsRed);
    }

    private List<SheetSprite> FindTonedSprites()
    {
        var ice = freezeshotIceController.GetComponentsInChildren<SheetSprite>(includeInactive: true);
        return GetComponentsInChildren<SheetSprite>(includeInactive: true)
            .FindAll(s => s != character.sprite && s != holdBar.sprite && !ice.Contains(s));
    }
}
