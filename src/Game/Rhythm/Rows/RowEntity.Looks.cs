namespace Zomvara;

// Markers, hearts, effects, colours and drawing order.
public sealed partial class RowEntity
{
    private const float MarkerFrameSeconds = 0.12f;
    private const float ComputerBlack = 0.5f;
    private const int ParticleOrder = 50;
    private const int ShadowOrder = -1;

    public Tween? overlayTween;

    public Tween? noiseTween;
    public GameObject[] smokes = [];
    private float tFreezeAnim = -1;

    /// <summary>Shows who plays the row, where that isn't plain.</summary>
    public void UpdatePlayerSprites()
    {
        markerFrames = [];
        markerTime = -1;
        if (!GC.twoPlayerMode && !row.cpuControlled)
        {
            characterMarker.visible = false;
            return;
        }
        characterMarker.visible = true;
        var name = row.cpuControlled ? row.cpuCharacter.ToString() : row.GetCurrentPlayer().ToString();
        if (markersDict.TryGetValue(name, out var still))
        {
            characterMarker.sprite = still;
            return;
        }
        var frames = new List<Sprite>();
        while (markersDict.TryGetValue(name + (frames.Count + 1), out var frame))
            frames.Add(frame);
        markerFrames = [.. frames];
        if (frames.Count > 0)
            characterMarker.sprite = frames[0];
    }

    /// <summary>The computer presses: its marker moves once.</summary>
    public void PlayMarkerPress()
    {
        if (markerFrames.Length > 0)
            markerTime = 0;
    }

    public void TintIfCPU(bool isEntrance)
    {
        if (row.cpuControlled)
        {
            Blacken(ComputerBlack);
            row.isFlashing = false;
        }
        else if (!isEntrance)
            shaderData.black = playerBox.shaderData.black = 0;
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
    }

    /// <summary>Only on a row that is there.</summary>
    private void ShowElectricity()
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

    /// <summary>Copies a look into the row and its box.</summary>
    public void SetMaterial(bool usesOwnShaderData, ZVShaderProperties material)
    {
        playerBox.shaderData.CopyFrom(material);
        shaderData.CopyFrom(material);
        // Whose row it is stays plain.
        TintIfCPU(isEntrance: true);
    }

    /// <summary>A look of its own, or (none) the shared one. What the computer plays stays cold in either.</summary>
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

    /// <summary>Rows with a higher depth lie before the others.</summary>
    public void SetSortOrder(int depth, bool exactDepth)
    {
        var step = exactDepth ? 1 : 10;
        var by = (depth - sortDepth) * step;
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
            renderer.sortingOrder += by;
        playerParticle.sortingOrder = 16 * step + ParticleOrder;
        // With two players, rows do not lie in the order of their numbers: no bed may throw its shadow on a head.
        furniture.shadow.sortingOrder = ShadowOrder;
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
        ice.visible = show && character.visible;
        if (!show)
            freezeshotIceController.Explode();
        if (ZVShaderProperties.LookOf(character.sprite) is { } look)
            look.hideOutline = show;
    }

    /// <summary>Characters of levels may bring the block that they freeze in.</summary>
    private void TakeOwnIce()
    {
        freezeshotIceController.usesCustomSpriteCollection = false;
        if (character.character == Character.Custom && character.customAnimation.data.ownIce is { } ice)
            freezeshotIceController.Setup(ice);
    }

    private void Blacken(float black)
    {
        foreach (var part in (ReadOnlySpan<InvisibleEntity>)[this, playerBox])
        {
            UseOwnLook(part);
            part.shaderData.black = black;
        }
    }

    /// <summary>Begins as it was seen so far.</summary>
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
        TakeOwnIce();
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

    private void StepMarker()
    {
        if (markerTime < 0)
            return;
        markerTime += ZVTime.deltaTimeIndependentPauseAffected;
        var frame = (int)(markerTime / MarkerFrameSeconds);
        if (frame >= markerFrames.Length)
            markerTime = -1;
        characterMarker.sprite = markerFrames[frame % markerFrames.Length];
    }
}
