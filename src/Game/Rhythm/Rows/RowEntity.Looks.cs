namespace Zomvara;

// Changes to the looks of a row: heart, character, colours, effects and drawing order.
public sealed partial class RowEntity
{
    private const float ComputerBlack = 0.5f;

    /// <summary>How far the feet of the bed are below the row's middle.</summary>
    private const float FloorDepth = 21;

    /// <summary>Two rows that are less apart stand side by side.</summary>
    private const float LeastRowDistance = 4;

    private const int ParticleOrder = 50;
    private const int ShadowOrder = -1;

    private bool keepsColors;
    private int reflectionFrame = -1;
    private float reflectionEnd;

    public Tween? overlayTween;

    public Tween? noiseTween;
    public GameObject[] smokes = [];
    private float tFreezeAnim = -1;
    private bool isFrozen;

    /// <summary>Shows who plays the row now.</summary>
    public void UpdatePlayerSprites() => marker.Refresh();

    /// <summary>The computer presses, and the sign that stands for it moves once.</summary>
    public void PlayMarkerPress() => marker.PlayPress();

    /// <summary>The computer's rows are grey. Whoever lies in this one helps the others, and keeps their colours.</summary>
    public void KeepColors()
    {
        keepsColors = true;
        TintIfCPU(isEntrance: false);
    }

    public void TintIfCPU(bool isEntrance)
    {
        if (row.cpuControlled && !keepsColors)
        {
            SetBlack(ComputerBlack);
            row.isFlashing = false;
        }
        else if (!isEntrance)
            shaderData.black = playerBox.shaderData.black = 0;
    }

    /// <summary>The height at which the next row of the room stands before this one's reflection.</summary>
    internal float reflectionEndsAt
    {
        get
        {
            if (reflectionFrame == ZVTime.currentFrame)
                return reflectionEnd;
            reflectionFrame = ZVTime.currentFrame;
            reflectionEnd = float.NegativeInfinity;
            var own = transform.position.Y - LeastRowDistance;
            foreach (var other in game.rows)
                if (
                    other.room == row.room
                    && other.ent is { appearance: not RowVisibilityMode.Hidden } next
                    && next.transform.position.Y < own
                )
                    reflectionEnd = MathF.Max(reflectionEnd, next.transform.position.Y + LeastRowDistance);
            return reflectionEnd;
        }
    }

    /// <summary>Mirrors the patient, the bed and the boxes in the floor. The patient comes first.</summary>
    internal IEnumerable<SpriteReflection> MakeReflections()
    {
        yield return Reflect(character.sprite, characterContainer, FloorDepth + characterContainer.y);
        SheetSprite[] unseen =
        [
            character.sprite,
            furniture.shadow,
            characterMarker,
            holdBar.sprite,
            holdBar.border,
            classicRowController.scanLine.sprite,
        ];
        foreach (var piece in GetComponentsInChildren<SheetSprite>(includeInactive: true))
            if (!unseen.Contains(piece))
                yield return Reflect(piece, transform, FloorDepth);

        SpriteReflection Reflect(SheetSprite piece, Transform standing, float height) =>
            SpriteReflection.Make(piece, standing, height, this);
    }

    public void SetRowMarkerCorner(bool right) => characterMarker.transform.x = right ? 7 : -9;

    public void SetHeart(ZVHeartType type, bool smooth)
    {
        if (smooth && type != ZVHeartType.Infected)
            ShowRowSmokes();
        hideHeart = type == ZVHeartType.None;
        heart.visible = !hideHeart && rowIsVisible;
        switch (type)
        {
            case ZVHeartType.Default:
                heart.Reset();
                break;
            case ZVHeartType.Infected when smooth:
                heart.InfectAnimation();
                break;
            case ZVHeartType.Infected:
                heart.QuickInfect();
                break;
            case ZVHeartType.Cracked:
                heart.ChangeSprite("Heart_Joined");
                break;
            case ZVHeartType.SplitLeft:
                heart.ChangeSprite("Heart_Left");
                break;
            case ZVHeartType.SplitRight:
                heart.ChangeSprite("Heart_Right");
                break;
            case ZVHeartType.Halloween:
                heart.ChangeSprite("HeartPumpkin");
                break;
            case ZVHeartType.Undaunted:
                heart.ChangeSprite("HeartUndaunted");
                break;
        }
    }

    public void SetEffect(RowEffect effect)
    {
        if (this.effect == effect)
            return;
        this.effect = effect;
        ShowElectricity();
        foreach (var box in classicRowController.beatboxes)
            box.ShowSmoke(effect == RowEffect.Smoke);
    }

    /// <summary>The electricity is visible only as long as the row is.</summary>
    internal void ShowElectricity()
    {
        foreach (var smoke in smokes)
            smoke.SetActive(effect == RowEffect.Electric && lineLeft.visible);
    }

    public void ChangeCharacter(Character c, bool showParticles) => ChangeCharacter(c, "", showParticles);

    public void ChangeCharacterCustom(string name, bool showParticles) => ChangeCharacter(Character.Custom, name, showParticles);

    public void ChangeCharacterRandom()
    {
        var all = Enum.GetValues<Character>();
        ChangeCharacter(all[Random.Shared.Next(all.Length)], "", showParticles: false);
    }

    /// <summary>Copies colours and effects to the row and its press box.</summary>
    public void SetMaterial(bool usesOwnShaderData, ZVShaderProperties material)
    {
        playerBox.shaderData.CopyFrom(material);
        shaderData.CopyFrom(material);
        // Rows that the computer plays stay dark, whatever colours they get.
        TintIfCPU(isEntrance: true);
    }

    /// <summary>Gives the row colours and effects of its own. Null lets it use those of all rows again.</summary>
    public void Wear(ZVShaderProperties? look)
    {
        usesOwnShaderData = playerBox.usesOwnShaderData = look is not null;
        if (look is not null)
            SetMaterial(usesOwnShaderData: true, look);
        if (row.cpuControlled)
            TintIfCPU(isEntrance: false);
    }

    public void SetOverrideAdditiveColor(Color c)
    {
        shaderData.additiveColor = c;
        foreach (var part in tintableEntities)
        {
            part.shaderData.additiveColor = c;
            part.shaderDataSource = this;
        }
    }

    public void FlashChildren(float duration, float alpha)
    {
        foreach (var part in tintableEntities)
            if (part is Entity entity)
                SpriteFX.Flash(entity.sprite, duration, alpha);
    }

    public void FadeOutRowExceptChar(float alpha, float duration) => Fade(duration, part => part == character ? alpha : 0);

    public void FadeInRow(float duration) => Fade(duration, static _ => 1);

    /// <summary>Sets the drawing order. Rows with a higher number are in front of the others.</summary>
    public void SetSortOrder(int depth, bool exactDepth)
    {
        var step = exactDepth ? 1 : 10;
        var by = (depth - sortDepth) * step;
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.sortingOrder += by;
        playerParticle.sortingOrder = 16 * step + ParticleOrder;
        // The shadow of a bed and the rays of a call are behind all rows. Otherwise they could fall on the head of another patient.
        furniture.shadow.sortingOrder = subdivisionSpotlightController.quad.sortingOrder = ShadowOrder;
        sortDepth = depth;
    }

    public void SetSortLayer(SortingLayer layer)
    {
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.sortingLayer = layer;
    }

    public void SetOverlayTextureAsFreezeshot(int frame) => shaderData.overlayTexture = gc.freezeshot_textures.ElementAtOrDefault(frame);

    public void PlayFreezeAnimation(float power)
    {
        tFreezeAnim = 0;
        SetOverlayTexturePower(power, killTween: true);
    }

    public void SetOverlayTexturePower(float power, bool killTween)
    {
        if (killTween)
            overlayTween?.Kill();
        UseOwnLook(this);
        shaderData.overlayTexturePower = power;
    }

    public void SetNoiseTexturePower(float power, bool killTween)
    {
        if (killTween)
            noiseTween?.Kill();
        UseOwnLook(this);
        shaderData.noiseTexture ??= RowPrints.Embers;
        shaderData.noiseTexturePower = power;
    }

    public void TweenOverlayTexturePower(float power, float duration)
    {
        overlayTween?.Kill();
        overlayTween = Tween.To(
            () => shaderData.overlayTexturePower,
            v => shaderData.overlayTexturePower = v,
            power,
            duration,
            new() { target = this }
        );
    }

    public void TweenNoiseTexturePower(float power, float duration)
    {
        noiseTween?.Kill();
        noiseTween = Tween.To(
            () => shaderData.noiseTexturePower,
            v => shaderData.noiseTexturePower = v,
            power,
            duration,
            new() { target = this }
        );
    }

    public void ShowIceBlock(bool show)
    {
        if (iceBlock is not { } ice)
            return;
        if (show)
            freezeshotIceController.SetupBasic();
        else if (ice.visible)
            freezeshotIceController.Explode();
        isFrozen = show;
        ShowIceWithPatient();
        if (ZVShaderProperties.LookOf(character.sprite) is { } look)
            look.hideOutline = show;
    }

    /// <summary>A frozen patient who is hidden and comes back is still in the ice.</summary>
    private void ShowIceWithPatient()
    {
        if (iceBlock is { } ice)
            ice.visible = isFrozen && character.visible && !game.currentLevel.invisibleChars;
    }

    /// <summary>Custom characters can have a block of ice of their own.</summary>
    private void UseOwnIce()
    {
        freezeshotIceController.usesCustomSpriteCollection = false;
        if (character.character == Character.Custom && character.customAnimation.data.ownIce is { } ice)
            freezeshotIceController.Setup(ice);
    }

    private void SetBlack(float black)
    {
        foreach (var part in (ReadOnlySpan<InvisibleEntity>)[this, playerBox])
        {
            UseOwnLook(part);
            part.shaderData.black = black;
        }
    }

    /// <summary>Lets a part use colours of its own. They start as those that it has shared with all rows.</summary>
    private static void UseOwnLook(InvisibleEntity part)
    {
        if (part.shaderDataSource == part)
            return;
        part.usesOwnShaderData = true;
        if (Vfx is { } vfx)
            part.shaderData.CopyFrom(vfx.globalShaderData);
    }

    private void ChangeCharacter(Character c, string customName, bool showParticles)
    {
        character.ChangeCharacter(c, customName);
        UseOwnIce();
        if (showParticles)
            ShowRowSmokes();
    }

    private void Fade(float duration, Func<InvisibleEntity, float> alphaOf)
    {
        foreach (var part in tintableEntities)
            if (part is Entity entity)
                entity.sprite.TweenAlpha(alphaOf(part), duration);
    }

    private void StepFreezeAnimation()
    {
        if (tFreezeAnim < 0)
            return;
        tFreezeAnim += Time.deltaTime;
        var frame = (int)MathF.Round(tFreezeAnim * gc.freezeshot_animationFPS);
        if (frame < gc.freezeshot_textures.Length)
        {
            SetOverlayTextureAsFreezeshot(frame);
            return;
        }
        tFreezeAnim = -1;
        SetOverlayTextureAsFreezeshot(1);
    }
}
