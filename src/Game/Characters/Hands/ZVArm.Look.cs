/*
 * Gives an arm its look: hand sheet, palette, sleeve, button style, pose and place in the drawing
 * order. SetUpLook, reached through SetUp, makes the materials that SetSkin later writes to, so it
 * has to run first. SetToCharacter goes through Become, which settles who may press the arm before
 * it picks skin and button, because the gold button depends on that. Pose changes end in
 * PlaceDrawing, which derives the sleeve's place from drawingPos, isCatching and whether the hand
 * is down.
 */
using System.Numerics;

namespace Zomvara;

// Whose arm it is, and how hard its button.
public sealed partial class ZVArm
{
    public const string GenericPrefix = "HandGrey_Hand_Indexed";
    public const string RivarPrefix = "HandRivar";
    public const string VuzuzPrefix = "HandVuzuz";

    /// <summary>Where a renderer stands between the others.</summary>
    public readonly record struct VisibilityProperties(int layer, SortingLayer sortingLayer, int renderQueue);

    private const string CatchSuffix = "_catch";

    private const string NervousSuffix = "_nervous";
    private const float SleeveShade = 0.4f;

    public Vector2 drawingPos;
    public Vector2 drawingCatchOffset = new(-10, 1);

    /// <summary>Ends the names of the hand's clips.</summary>
    public string armAnimSuffix = "";
    public Material handMat = null!;

    public void ToggleCatching(bool on)
    {
        // Set before SetSuffix, since PlaceDrawing reads it to choose the sleeve's offset.
        isCatching = on;
        SetSuffix(on ? CatchSuffix : "");
    }

    /// <summary>
    /// For an owner other than Vuzuz, switching on has the same effect as switching off: an empty
    /// suffix.
    /// </summary>
    public void ToggleNervous(bool on) => SetSuffix(on && cpuOwner == Character.Vuzuz ? NervousSuffix : "");

    /// <summary>Before the game starts the hands lie over the curtain; later over the rooms, or in their own.</summary>
    public void SetHandsInFront(bool inFront, bool beforeGameStart)
    {
        // beforeGameStart overrides the layer alone; sorting layer and render queue still follow
        // inFront.
        var layer = inFront ? GC.GameHUDLayer : 0;
        var place = new VisibilityProperties(
            beforeGameStart ? ZVLayer.HandsOnTop : layer,
            inFront ? SortingLayer.Foreground : SortingLayer.Default,
            inFront ? 3000 : 2000
        );
        foreach (var sprite in allSprites)
            SetRendererProperties(sprite.sprite, place);
        SetRendererProperties(drawing, place);
    }

    /// <summary>
    /// A renderer without a material still gets its layer and sorting layer; just the queue is
    /// skipped.
    /// </summary>
    public static void SetRendererProperties(Renderer renderer, VisibilityProperties props)
    {
        renderer.gameObject.layer = props.layer;
        renderer.sortingLayer = props.sortingLayer;
        if (renderer.material is { } material)
            material.renderQueue = props.renderQueue;
    }

    public void SetDefibMode(DefibMode defibMode)
    {
        SetButton(
            defibMode switch
            {
                DefibMode.Hard => "Hard",
                DefibMode.Normal => playerCanUse && Persistence.GetGameCompletion().percentCompletion >= 100 ? "Gold" : "Normal",
                _ => "Easy",
            }
        );
        game?.LoadPlayerHandPopSounds();
    }

    /// <summary>None for arms that bring their own colours.</summary>
    public void SetSkin(ArmSkin? armSkin)
    {
        // Null switches the palette off and hides the sleeve, then returns early, so the earlier
        // palette texture and sleeve tones stay set.
        handMat.SetInt("_UsesPalette", armSkin is null ? 0 : 1);
        drawing.visible = armSkin is not null;
        if (armSkin is null)
            return;
        drawing.material!.SetTexture("_Drawing", armSkin.drawing ?? gc.emptyTexture);
        var look = drawing.look ??= new SpriteLook();
        look.lightTone = armSkin.sleeveColor;
        look.darkTone = Color.Lerp(armSkin.sleeveColor, RowTones.Ink, SleeveShade);
        handMat.SetTexture("_PaletteTex", HandPalette.Of(armSkin));
    }

    /// <summary>Takes the player's colours and button.</summary>
    public void BelongTo(ZVPlayer owner)
    {
        // Comes first because OwnMode and OwnSkin choose by this field.
        player = owner;
        SetDefibMode(OwnMode);
        SetSkin(OwnSkin);
    }

    public void SetToCharacter(Character character)
    {
        // A character without a case keeps the arm's owner, skin and button; it loses just the
        // suffix.
        switch (character)
        {
            case Character.Vuzuz:
                Become(VuzuzPrefix, null, DefibMode.Easy, character);
                break;
            case Character.Zir:
                Become(GenericPrefix, gc.armSkin_zir, DefibMode.Hard, character);
                break;
            case Character.Politician:
                // Owned by Zuda, so the controller's ArmsOf does not find this arm, although
                // cpuCanUse becomes true.
                Become(GenericPrefix, gc.armSkin_politician, OwnMode, Character.Zuda);
                break;
            case Character.Rivar:
                Become(RivarPrefix, null, DefibMode.Normal, character);
                break;
            case Character.Player:
                Become(GenericPrefix, OwnSkin, OwnMode, Character.Zuda, byPlayer: true);
                break;
        }
        SetSuffix("");
    }

    private DefibMode OwnMode => player == ZVPlayer.P2 ? scnGame.p2DefibMode : scnGame.p1DefibMode;
    private ArmSkin OwnSkin => player == ZVPlayer.P2 ? Persistence.p2Skin : Persistence.p1Skin;

    private void SetUpLook()
    {
        // Read before ShowPose moves the sleeve, because later places are offsets from this one.
        drawingPos = new Vector2(drawing.transform.x, drawing.transform.y);
        handMat = new Material("Palette");
        handMat.SetInt("_UsesPalette", 1);
        handMat.SetTexture("_PaletteTex", HandPalette.Base);
        hand.sprite.material = handMat;
        drawing.material = new Material("Sleeve");
        SetHand(GenericPrefix);
        SetDefibMode(OwnMode);
        ShowPose();
    }

    private void Become(string prefix, ArmSkin? skin, DefibMode mode, Character owner, bool byPlayer = false)
    {
        // The two flags exclude each other here: the arm answers to the player or to computer
        // rows.
        cpuCanUse = !byPlayer;
        playerCanUse = byPlayer;
        cpuOwner = owner;
        SetHand(prefix);
        SetSkin(skin);
        SetDefibMode(mode);
    }

    private void SetHand(string prefix)
    {
        hand.animPrefixName = prefix;
        hand.animator.sheet = Resources.LoadSheet("Hands/" + prefix);
    }

    private void SetButton(string look)
    {
        button.animPrefixName = "HandGreyButton_" + look;
        buttonEffect.animPrefixName = "HandGreyButtonEffect_" + look;
        // The effect is not played here; its new look appears with the next press.
        button.PlayAnim(NotPressAnimation);
    }

    /// <summary>
    /// Shows the resting pose whatever handPressed says, and leaves that flag alone. ShowPose is
    /// the one that follows it.
    /// </summary>
    private void SetSuffix(string suffix)
    {
        armAnimSuffix = suffix;
        hand.PlayAnim(NotPressAnimation + suffix);
        PlaceDrawing(pressed: false);
    }

    private void ShowPose()
    {
        hand.PlayAnim((handPressed ? PressAnimation : NotPressAnimation) + armAnimSuffix);
        PlaceDrawing(handPressed);
    }

    private void PlaceDrawing(bool pressed)
    {
        // A catching arm ignores the press offset. From drawingPos (x, y) a pressed sleeve goes to
        // (x, y + 1), a catching one to (x - 10, y + 1) in both poses. Starting from drawingPos
        // each time keeps the offsets from adding up.
        var pressOffset = pressed ? Vector2.UnitY : default;
        var place = drawingPos + (isCatching ? drawingCatchOffset : pressOffset);
        drawing.transform.x = place.X;
        drawing.transform.y = place.Y;
    }
}
