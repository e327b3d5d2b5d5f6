/*
 * Puts together the tree of objects that a row and its hit strip consist of, and registers a
 * template for each. Build makes the root, the pivot and the row container, then calls one method
 * for each group of parts; these lean on Place, Piece, Cloth and Sparks. The order counts: the
 * waves need the character and heart containers, and the passes for borders and frost work on what
 * exists when they run. Parts get only their first places and pictures here; classes such as
 * RowFurniture and scrBeatbox change them while the game runs.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>
/// Builds a row for seven beats. Places count from the left end of the row. Each row has ten numbers of the drawing order for its parts.
/// </summary>
public static class RowTemplate
{
    /// <summary>
    /// A higher number is drawn over a lower one: the patient (2) lies over the cloth (1) and under
    /// the sheet (6). Parts that share a number are drawn in the order in which they are made, so
    /// moving a call in Build can change the picture.
    /// </summary>
    private const int FurnitureOrder = 0;
    private const int ClothOrder = 1;
    private const int PatientOrder = 2;
    private const int PressOrder = 4;
    private const int HitLineOrder = 5;
    private const int SheetOrder = 6;
    private const int BoxOrder = 7;
    private const int TargetOrder = 8;
    private const int HeartOrder = 9;

    /// <summary>The height of the cloth, without half a unit at each edge.</summary>
    private const float HiddenByCloth = 23;
    private const float Step = GC.PlayerboxWidth;
    private const float Start = RowEntity.StartWidth;
    /// <summary>
    /// The blanket covers six steps from Start, and the hit line begins where it ends. The same 6,
    /// and its half 3, stand in Build, BuildCloth and BuildWaves, so they have to change together.
    /// </summary>
    private const float HitStart = Start + 6 * Step;
    /// <summary>
    /// This and the next two count from the left edge of the hit line, not of the row. The middle
    /// is 106 / 2 = 53, and the heart sits EndWidth to the right of 106.
    /// </summary>
    private const float HitWidth = 106;
    private const float HitMiddle = HitWidth / 2;
    private const float HeartX = HitWidth + RowEntity.EndWidth;

    /// <summary>The middle of the patient's sprite. It puts the head above the pillow and the waist under the sheet.</summary>
    private static readonly Vector2 Seat = new(-11, 14);

    /// <summary>So the lines of a call are solid for nearly their whole life.</summary>
    private const float SolidAlpha = 4;

    /// <summary>
    /// Static fields get their values in the order of the text. Seat stands above this line, so it
    /// is set before Register receives Build.
    /// </summary>
    public static readonly Template OfRow = Templates.Register("RowEntity", Build);
    public static readonly Template OfHitStrip = Templates.Register("Hitstrip", BuildHitStrip);

    public static ZVHitStrip MakeHitStrip(Transform parent, string name) => OfHitStrip.Make<ZVHitStrip>(parent, name);

    /// <summary>Makes an entity with a sprite and animations. It shows one frame, or the start of an animation.</summary>
    public static Entity Piece(Transform parent, string name, string? sheet, int order, string? frame = null, float x = 0, float y = 0) =>
        Piece<Entity>(parent, name, sheet, order, frame, x, y);

    /// <summary>
    /// Adds the sprite and the animator before T, so both are on the object when the entity
    /// arrives. Without a sheet there is no picture yet, as for the patient and the feet. With a
    /// sheet but no frame, the first frame is shown, so the sheet must have at least one.
    /// </summary>
    private static T Piece<T>(Transform parent, string name, string? sheet, int order, string? frame = null, float x = 0, float y = 0)
        where T : Entity, new()
    {
        var at = new GameObject(name, parent);
        at.transform.localPosition = new Vector3(x, y, 0);
        var sprite = at.AddComponent<SheetSprite>();
        var animator = at.AddComponent<SpriteAnimator>();
        sprite.sortingOrder = order;
        if (sheet is not null)
        {
            animator.sheet = Resources.LoadSheet(sheet);
            sprite.sprite = frame is null ? animator.sheet.frames[0] : animator.sheet.Find(frame);
        }
        return at.AddComponent<T>();
    }

    /// <summary>
    /// The position is local, so whatever is built under the new place counts from it. That is why
    /// the parts of the hit line start again at 0.
    /// </summary>
    private static Transform Place(Transform parent, string name, float x = 0, float y = 0)
    {
        var place = new GameObject(name, parent).transform;
        place.localPosition = new Vector3(x, y, 0);
        return place;
    }

    private static void Build(GameObject root)
    {
        // This writes the same four colours to a shared table, so repeating it for another row
        // changes nothing.
        RowTones.SetUpDarkPrint();
        var constants = ZVBase.gc;
        // The frost pictures belong to the shared constants, not to the row. They are made only
        // while the array is empty, so later rows use the same ones.
        if (constants.freezeshot_textures.Length == 0)
            constants.freezeshot_textures = RowPrints.Frost();
        var row = root.AddComponent<RowEntity>();
        // The pivot carries both the row container and the character. Turning it moves both, while
        // moving the row container alone leaves the patient in place.
        row.pivotTransform = Place(root.transform, "Pivot");
        var body = row.rowContainer = Place(row.pivotTransform, "Row");
        // The border is made first, so that it is drawn behind everything that has the same number in the drawing order.
        var border = Place(body, "Border").gameObject.AddComponent<CommonBorder>();
        border.sortingOrder = FurnitureOrder;
        row.furniture = BuildFurniture(body, row);
        BuildCloth(body, row);
        row.characterContainer = Place(row.pivotTransform, "Character", Seat.X, Seat.Y);
        row.character = Piece<scrChar>(row.characterContainer, "Char", null, PatientOrder);
        row.freezeshotIceController = BuildIce(row.characterContainer);
        // Has to come before BuildWaves, which hangs sparks on the heart container that is made
        // here.
        BuildHitLine(row);
        row.classicRowController = BuildBoxes(body);
        row.oneshotRowController = BuildWaves(body, row);
        row.sheetOverLap = Piece(body, "Sheet", "Row/Line", SheetOrder, "sheet");
        // The bed has one border around all of its parts. The patient, the place of the press and the heart have borders of their own.
        row.furniture.shadow.leavesBorder = true;
        // Takes the sprites that the body has at this moment, inactive ones too; a sprite added
        // later gets no border here. The patient and the ice hang on the pivot, outside the body,
        // so they are not found.
        foreach (var part in body.gameObject.GetComponentsInChildren<SheetSprite>(includeInactive: true))
            if (!part.leavesBorder && part != row.playerBox.GetComponent<SheetSprite>() && part != row.heart.GetComponent<SheetSprite>())
                border.Add(part, IsOnCloth(part) ? HiddenByCloth : 0);
        // Frost covers only the blanket. The heart and the wave must stay easy to read, and on stretched cloth the frost would be stretched
        // too.
        foreach (var part in row.pivotTransform.gameObject.GetComponentsInChildren<Renderer>(includeInactive: true))
            if (part != row.blanket.sprite && ZVShaderProperties.LookOf(part) is { } look)
                look.refusesOverlayTexture = true;
        // The loop before this one also refused the overlay for the ice, because the ice hangs
        // under the pivot. This one takes that back, so it has to run second.
        foreach (var part in row.freezeshotIceController.GetComponentsInChildren<SheetSprite>(includeInactive: true))
            part.look!.refusesOverlayTexture = false;
        // Hangs on the root, not on the pivot, so the call does not turn with the row.
        row.subdivisionSpotlightController = BuildCall(root.transform);
        // The first strip covers the six steps of the blanket around its middle, the second the
        // 106 units of the hit line around 53.
        row.smokes =
        [
            BuildElectricity(body, row, "ElectricLine", Start + 3 * Step, 6 * Step),
            BuildElectricity(body, row, "ElectricHitLine", HitStart + HitMiddle, HitWidth),
        ];

        // A box's X hangs on its box and not directly on the controller, so it fails the first
        // test and gets 0 instead of 23. A new part on the cloth has to be added to this list.
        bool IsOnCloth(SheetSprite part) =>
            part.transform.parent == row.classicRowController.transform
            || part.transform == row.target.frame.transform
            || part == row.furniture.rail
            || part == row.lineLeft.sprite
            || part == row.blanket.sprite
            || part == row.lineHitLeft.sprite
            || part == row.lineHitRight.sprite
            || part == row.lineHitLeftGreen.sprite
            || part == row.lineHitRightGreen.sprite;
    }

    private static void BuildCloth(Transform body, RowEntity row)
    {
        row.lineLeft = Cloth(body, "LineLeft", "left", ClothOrder, 0, Start);
        row.blanket = Piece(body, "Blanket", "Row/Line", ClothOrder, "left", Start + 3 * Step);
        var cloth = row.blanket.GetComponent<SheetSprite>()!;
        // Tiling repeats the picture instead of stretching it, so frost on the blanket keeps its
        // proportions. With its middle at Start + 3 steps and a width of 6, the blanket reaches
        // from Start to HitStart.
        cloth.mode = SpriteMode.Tiled;
        cloth.size = new Vector2(6 * Step, Step);
        row.lineEntrance = Place(body, "LineEntrance").gameObject.AddComponent<LivingLine>();
        row.lineEntrance.sortingOrder = ClothOrder;
    }

    private static void BuildHitLine(RowEntity row)
    {
        var hit = row.lineHitContainer = Place(row.rowContainer, "HitLine", HitStart);
        // Goes from 0 to 0, so it begins with no width at all. Its partner fills the stretch
        // between the line's right edge and the heart.
        row.lineHitLeftGreen = Cloth(hit, "LineHitLeftGreen", "left", ClothOrder, 0, 0);
        row.lineHitRightGreen = Cloth(hit, "LineHitRightGreen", "left", ClothOrder, HitWidth, HeartX);
        row.clothEnd = Piece(hit, "ClothEnd", "Row/Line", SheetOrder, "end", HeartX);
        row.playerBox = Piece<scrPlayerbox>(hit, "Playerbox", "Row/Press", PressOrder, null, HitMiddle);
        row.playerBox.ent = row;
        // The two halves, 0 to 53 and 53 to 106, meet in the middle of the line.
        row.lineHitLeft = Cloth(hit, "LineHitLeft", "hit", HitLineOrder, 0, HitMiddle);
        row.lineHitRight = Cloth(hit, "LineHitRight", "hit", HitLineOrder, HitMiddle, HitWidth);

        row.hitstripCenter = Place(hit, "HitstripCenter", HitMiddle);
        row.target = row.hitstripCenter.gameObject.AddComponent<HitTarget>();
        row.target.burst = Piece(row.hitstripCenter, "Burst", "Row/Burst", TargetOrder).GetComponent<SpriteAnimator>()!;
        // Piece shows the first frame of a sheet when no frame is named. The burst must not be
        // seen before its animation plays, so the sprite is cleared again.
        row.target.burst.GetComponent<SheetSprite>()!.sprite = null;
        row.target.frame = Piece(row.hitstripCenter, "Frame", "Row/Target", TargetOrder, "rest").GetComponent<SpriteAnimator>()!;
        row.playerParticle = Sparks(hit, "HitParticles", TargetOrder, HitMiddle, ["confetti1", "confetti2", "confetti3"], 260);

        // The bar starts at 53 - 15 = 38. Its border has the same place but the lower number 8, so
        // the bar (9) is drawn over it.
        row.holdBar = Piece<scrHoldBar>(hit, "HoldBar", "Row/Hold", HeartOrder, "bar", HitMiddle - 15, 20);
        row.holdBar.transform.localScale = new Vector3(30, 1, 1);
        row.holdBar.GetComponent<SheetSprite>()!.color = Color.Rgb(0xf45aa5);
        row.holdBar.border = Piece(hit, "HoldBarBorder", "Row/Hold", TargetOrder, "border", HitMiddle - 15, 20)
            .GetComponent<SheetSprite>()!;

        // The nested places let several moves of the heart add up without overwriting each other.
        // The marker hangs on the outermost one, so it stays behind when the inner ones move.
        row.heartPlace = Place(hit, "HeartPlace", HeartX);
        row.heartFlight = Place(row.heartPlace, "HeartFlight");
        row.heartContainer = Place(row.heartFlight, "Heart");
        row.heart = Piece<scrHeart>(row.heartContainer, "Heart", "Row/Heart", HeartOrder);
        row.heart.ent = row;
        row.characterMarker = Piece(row.heartPlace, "Marker", "Row/Mark", HeartOrder, null, 9, 12).GetComponent<SheetSprite>()!;
    }

    private static ClassicRowController BuildBoxes(Transform body)
    {
        var boxes = Place(body, "Classic", Start).gameObject.AddComponent<ClassicRowController>();
        boxes.beatboxes = new scrBeatbox[Row.BeatboxCount];
        for (var i = 0; i < boxes.beatboxes.Length; i++)
        {
            // The controller stands at Start, so the first box has its middle half a step after it
            // and the second one and a half steps. The box still lacks its index, row and entity,
            // which scrBeatbox.Setup stores.
            var box = boxes.beatboxes[i] = Piece<scrBeatbox>(
                boxes.transform,
                "Beatbox" + (i + 1),
                "Row/Beat",
                BoxOrder,
                "flat",
                i * Step + Step / 2
            );
            box.GetComponent<SheetSprite>()!.useBend = true;
            // As a child of the box, the X moves and scales with it. Setup hides it.
            box.beatSkip = Piece(box.transform, "Skip", "Row/Beat", BoxOrder);
        }
        // Made after the boxes, so that it is drawn on top of them.
        boxes.scanLine = Piece(boxes.transform, "ScanLine", "Row/Line", BoxOrder, "scan");
        // The scan line is a direct child of the controller, so without this Build would give it a
        // border like a part on the cloth.
        boxes.scanLine.GetComponent<SheetSprite>()!.leavesBorder = true;
        return boxes;
    }

    private static OneshotRowController BuildWaves(Transform body, RowEntity row)
    {
        var oneshot = Place(body, "Oneshot", Start).gameObject.AddComponent<OneshotRowController>();
        oneshot.rowEntity = row;
        oneshot.waveManager = WaveTemplate.Build(oneshot.transform, row, BoxOrder);
        oneshot.waveshadowContainer = Place(oneshot.transform, "Shadows");
        oneshot.skipshotIndicator = Piece(oneshot.transform, "Skipshot", "Row/Skip", BoxOrder);
        oneshot.skipshotIndicator.GetComponent<SheetSprite>()!.visible = false;
        string[] sparks = ["spark1", "spark2", "spark3"];
        oneshot.charSparks = Sparks(row.characterContainer, "CharSparks", HeartOrder, 0, sparks, 40);
        oneshot.lineSparks = Sparks(oneshot.transform, "LineSparks", HeartOrder, 3 * Step, sparks, 40);
        // The sparks come from a flat box six steps wide around step 3, so they rise along the
        // whole line instead of from one point.
        oneshot.lineSparks.shape = EmitShape.Box;
        oneshot.lineSparks.shapeSize = new Vector3(6 * Step, 4, 0);
        oneshot.heartSparks = Sparks(row.heartContainer, "HeartSparks", HeartOrder, 0, sparks, 40);
        return oneshot;
    }

    private static RowFurniture BuildFurniture(Transform body, RowEntity row)
    {
        var bed = Place(body, "Bed").gameObject.AddComponent<RowFurniture>();
        bed.ent = row;
        bed.shadow = Of("Shadow");
        bed.rail = Of("Rail");
        bed.head = Of("Head");
        bed.foot = Of("Foot");
        bed.castor = Of("Castor");
        // RowFurniture picks the picture from feetSheet. Its FitToRow also sets the x of the feet,
        // the foot and the castor from the row, so their 0 is only a start.
        bed.feet = Piece(bed.transform, "Feet", null, FurnitureOrder, null, 0, -6).GetComponent<SheetSprite>()!;
        return bed;

        // The name serves twice: "Shadow" names the object and, in lower case, the frame "shadow"
        // in the sheet.
        SheetSprite Of(string name) =>
            Piece(bed.transform, name, "Row/Bed", FurnitureOrder, name.ToLowerInvariant()).GetComponent<SheetSprite>()!;
    }

    private static FreezeshotIceController BuildIce(Transform parent)
    {
        // Cancels the height of the seat: -14 - 12 = -26 under the character is -12 as seen from
        // the pivot. A change of Seat.Y therefore leaves the ice at its height.
        var ice = Place(parent, "Ice", 0, -Seat.Y - 12).gameObject.AddComponent<FreezeshotIceController>();
        ice.iceBlock = Hidden(Piece(ice.transform, "IceBlock", "Row/Ice", PatientOrder, "block"));
        // The block stands on its lower edge, and it bursts from its middle.
        var middle = Place(ice.transform, "Middle", 0, 27);
        // The second block of ice is the first one mirrored.
        ice.spriteCollections = [Collection(mirrored: false), Collection(mirrored: true)];
        return ice;

        EntityCollection Collection(bool mirrored)
        {
            // Slot 0 holds the whole block and slots 1 to 6 the shards of the same numbers. The
            // block shares the patient's number, while the shards have 9 and fly over the boxes
            // and the sheet.
            var parts = new Entity[7];
            parts[0] = Hidden(Piece(ice.transform, "Whole", "Row/Ice", PatientOrder, "block"));
            for (var i = 1; i < parts.Length; i++)
                parts[i] = Hidden(Piece(middle, "Shard" + i, "Row/Shard", HeartOrder, "shard" + i));
            foreach (var part in parts)
                part.GetComponent<SheetSprite>()!.flipX = mirrored;
            return new EntityCollection(parts);
        }

        static Entity Hidden(Entity piece)
        {
            piece.GetComponent<SheetSprite>()!.visible = false;
            return piece;
        }
    }

    /// <summary>
    /// A note circles around the patient's head for each part of the cue, between short lines that fly off. Wide rays would look torn here,
    /// because the beds and the edge of the picture hide most of them.
    /// </summary>
    private static SubdivisionSpotlightController BuildCall(Transform parent)
    {
        var call = BuildSpotlights(parent);
        // The same offset as that of the character, so the notes circle the patient while the
        // pivot rests at its origin.
        call.transform.localPosition = new Vector3(Seat, 0);
        // Replaces the ray that BuildSpotlights set for both pictures.
        call.lightPicture = Resources.LoadSprite("Effects/CallNote");
        call.rayPicture = Resources.LoadSprite("Effects/CallLine");
        call.raysAlpha = SolidAlpha;
        return call;
    }

    internal static SubdivisionSpotlightController BuildSpotlights(Transform parent)
    {
        var lights = Place(parent, "Spotlights").gameObject.AddComponent<SubdivisionSpotlightController>();
        lights.quad = lights.gameObject.AddComponent<SheetSprite>();
        lights.quad.size = new Vector2(120, 120);
        lights.quad.sortingOrder = FurnitureOrder;
        lights.lightPicture = lights.rayPicture = Resources.LoadSprite("Effects/Ray");
        lights.lightsContainer = Place(lights.transform, "Lights");
        lights.cam = Place(lights.lightsContainer, "Camera").gameObject.AddComponent<Camera>();
        lights.cam.transform.z = -100;
        lights.cam.backgroundColor = Color.clear;
        // The camera starts switched off, so it draws nothing until it is enabled.
        lights.cam.enabled = false;
        return lights;
    }

    private static void BuildHitStrip(GameObject root)
    {
        var strip = root.AddComponent<ZVHitStrip>();
        strip.quad = root.AddComponent<SheetSprite>();
        // Copies the frames, so that the new anchor does not alter those of the sheet. A frame of
        // 20 by 10 gets its anchor at (10, 5), its middle.
        strip.frames =
        [
            .. Resources
                .LoadSheet("Row/HitStrip")
                .frames.Select(static f => new Sprite
                {
                    name = f.name,
                    texture = f.texture,
                    x = f.x,
                    y = f.y,
                    width = f.width,
                    height = f.height,
                    anchor = new Vector2(f.width, f.height) / 2,
                }),
        ];
        strip.quad.mode = SpriteMode.Tiled;
        strip.quad.size = new Vector2(Step, Step);
        strip.leftParticles = Sparks(root.transform, "Left", 500, 0, ["spark1", "spark2"], 60);
        strip.rightParticles = Sparks(root.transform, "Right", 500, 0, ["spark1", "spark2"], 60);
    }

    /// <summary>
    /// The speed sets the start and the fall: 260 gives a start between about 87 and 260, and a
    /// gravity of -520. Callers replace the shape, the gravity or the colour on the result where
    /// they need others.
    /// </summary>
    private static ParticleSystem Sparks(Transform parent, string name, int order, float x, string[] frames, float speed)
    {
        var particles = Place(parent, name, x).gameObject.AddComponent<ParticleSystem>();
        particles.sprites = Array.ConvertAll(frames, static f => Resources.LoadSprite("Row/Spark", f));
        particles.sortingOrder = order;
        particles.capacity = 400;
        particles.shape = EmitShape.Circle;
        particles.shapeSize = new Vector3(Step / 2, Step / 2, 0);
        particles.startSpeed = (speed / 3, speed);
        particles.lifetime = (0.2f, 0.6f);
        particles.gravity = new Vector3(0, -2 * speed, 0);
        // The particles appear only after they have left the heart.
        particles.sizeOverLife = AnimationCurve.Lines((0, 0), (0.14f, 0), (0.15f, 1), (1, 1));
        return particles;
    }

    /// <summary>Sparks on the cloth of an electric row.</summary>
    private static GameObject BuildElectricity(Transform parent, RowEntity row, string name, float x, float width)
    {
        var sparks = Sparks(parent, name, HeartOrder, x, ["spark1", "spark2", "spark3"], 15);
        sparks.shape = EmitShape.Box;
        sparks.shapeSize = new Vector3(width, Step, 0);
        sparks.gravity = Vector3.Zero;
        sparks.startColor = Color.Rgb(0x9fe8ff);
        // The rate grows with the width, so both strips look equally dense: 106 units give about
        // 35.
        sparks.rate = width / 3;
        sparks.gameObject.AddComponent<ZVChangeParticleAlpha>(f => f.rowEntity = row);
        sparks.gameObject.AddComponent<ZVChangeParticleColor>(f => f.rowEntity = row);
        sparks.gameObject.SetActive(false);
        return sparks.gameObject;
    }

    /// <summary>Makes a piece of cloth between two places. All columns of its texture are the same, so it can be stretched.</summary>
    private static Entity Cloth(Transform parent, string name, string frame, int order, float from, float to)
    {
        // A piece is placed by its middle, and its scale is its length in steps. From 53 to 106, x
        // is 79.5 and the scale 53 / Step.
        var cloth = Piece(parent, name, "Row/Line", order, frame, (from + to) / 2);
        cloth.transform.localScale = new Vector3((to - from) / Step, 1, 1);
        return cloth;
    }
}
