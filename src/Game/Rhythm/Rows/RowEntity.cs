using System.Numerics;

namespace Zomvara;

/// <summary>
/// A row as it is seen: a patient in a bed that is as long as the music, with boxes or a living line, the press, and the heart at its end.
/// All parts share its look. x counts from the row's origin, y from its middle line.
/// </summary>
public sealed partial class RowEntity : InvisibleEntity
{
    private const float StepWidth = GC.PlayerboxWidth;
    private const int DebugTextOrder = 500;

    /// <summary>The cloth before the first box, and behind the hit line.</summary>
    /// <summary>The cloth before the first box, and behind the hit line.</summary>
    public const float StartWidth = 19;

    /// <summary>The cloth before the first box, and behind the hit line.</summary>
    public const float EndWidth = 12;

    /// <summary>Sprites of who plays a row, by name; those that move are numbered from 1.</summary>
    public static Dictionary<string, Sprite> markersDict = [];

    // Parts, set by the template
    public ClassicRowController classicRowController = null!;
    public OneshotRowController oneshotRowController = null!;
    public ParticleSystem playerParticle = null!;
    public Transform pivotTransform = null!;
    public Transform rowContainer = null!;
    public scrHeart heart = null!;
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

    /// <summary>Where it turns around, as a share of the row's width.</summary>
    public float pivot;
    public float hitlineWidth = 106;

    /// <summary>The row whose patient shows this one's moods.</summary>
    public RowEntity targetCharacterRowEnt = null!;
    public Row row = null!;
    public RowVisibilityMode appearance;
    public RowEffect effect;

    /// <summary>Weighted misses of this row.</summary>
    public float rowMisses;

    /// <summary>Somebody placed it by hand: the layout leaves it alone.</summary>
    public bool customPosition;

    /// <summary>Oneshots that were cued and not hit yet.</summary>
    public int beatsLeftToHit;
    public int sortDepth;
    public bool hideHitFX;
    public bool hideHeart;
    public float visualRowLength = 7;
    public List<InvisibleEntity> tintableEntities = [];
    public RowTones tones { get; private set; }

    private int lastFrameExplosion;
    private double lastTimeLoweredHealth;
    private int flashTimer;
    private Sprite[] markerFrames = [];
    private float markerTime = -1;
    private List<SheetSprite> printed = [];
    private TextMesh? debugText;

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
        TakeOwnIce();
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
        PrintInTones();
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
            Blacken(++flashTimer % 4 is 1 or 2 ? 0.3f : 0.6f);
        StepFreezeAnimation();
        StepMarker();
        ShowDebugText();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        UpdateShaderDataSource();
        PrintInTones();
        characterMarker.visible = (GC.twoPlayerMode || row.cpuControlled) && heart.visible;
        characterMarker.color = characterMarker.color.WithAlpha(heart.sprite.color.a);
        characterMarker.flipX = characterMarker.transform.lossyScale.X < 0;
        if (beatsLeftToHit > 0 && character.IsCurrentExpression(GC.NeutralExpression) && character.ExpressionExists(GC.PrehitExpression))
            character.PlayExpression(GC.PrehitExpression);
        pivotTransform.x = -(GetRowWidth() * pivot);
    }

    /// <summary>The room may show a number over a box, or over the press.</summary>
    public void ShowCount(int number) => ShowCount(number, hitstripCenter.position);

    public void ShowCount(int number, Vector3 at) => room?.BeatboxPulsed(at, number);

    /// <summary>For developers: the row's number and who plays it.</summary>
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

    /// <summary>The whole bed follows the row's look; only the marker stays plain.</summary>
    private void CollectTintable() =>
        tintableEntities = [
            .. GetComponentsInChildren<InvisibleEntity>(includeInactive: true)
                .Where(e => e is ZVWaveRenderer { isShadow: false } || e is Entity drawn && drawn.sprite != characterMarker),
        ];

    /// <summary>Cloth, boxes and press take the tones of the patient or of the player.</summary>
    private void PrintInTones()
    {
        var now = RowTones.Of(row, character.character);
        if (now == tones)
            return;
        tones = now;
        if (printed.Count == 0)
            printed = GetComponentsInChildren<SheetSprite>(includeInactive: true)
                .FindAll(s => s != character.sprite && s != holdBar.sprite);
        foreach (var piece in printed)
        {
            var look = piece.look ??= new SpriteLook();
            look.lightTone = now.Light;
            look.darkTone = now.Shade;
        }
        target.SetCloth(now);
        blanket.sprite.sprite = Resources.FindSheet("Row/Blanket/" + character.character)?.frames[0] ?? lineLeft.sprite.sprite;
        furniture.feetSheet = Resources.LoadSheet("Row/Feet/" + now.Skin);
        heart.UseRim(now.IsRed);
    }
}
