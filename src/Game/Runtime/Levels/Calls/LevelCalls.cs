using System.Reflection;

namespace Zomvara;

/// <summary>
/// Every name that a level file may call or set: of the level, of the screen effects ("vfx.") and of a room ("room1."). Level files come
/// from strangers, so nothing is found by its name alone: what is not listed here does not exist for them.
/// </summary>
public static class LevelCalls
{
    /// <summary>Known, but not for level files: it would break what is running, or change the player's window and settings.</summary>
    private const char Refused = '!';

    private const string OfLevel = """
        OnBeat(int) OffBeat(int) AddBeat(int,float,float,int,float,float)
        AddBeatOneshot(int,float,float,int,string,float,float,float,int,int,bool,float,float)
        OnBeatClassic(int,int,float,float,int,int,bool,float) StopAllBeats() SetBPM(float)
        SetShadowRow(int,int) UnsetShadowRow(int,int) SetClumsyRow(int,int) RowGetsBeat(int,int,string)
        EnableRowReflections(int) DisableRowReflections(int) ToggleRowReflectionRoom(int,bool) ToggleSingleRowReflections(int,int,bool)
        ToggleRowReflection(int,bool) ToggleRowReflectionJumpOverride(int,bool) ToggleRowHitFX(int,bool)
        TweenRowPulseBend(int,int,float,float,string) TweenOneshotPositionOverride(int,float,float,string)
        TweenOneshotPositionOverrideLerp(int,float,float,string) SetOneshotType(int,string)
        SetRowLength(int,int) SetRowLengthTimed(int,int,float) ShakeRow(int,int,float)
        ChangeCharacter(string,int) ChangeCharacterSmooth(string,int) ChangeCharacterCustom(string,int,bool) ShakeSprite(string,float,int,float,bool)

        DamageHeart(int,float) HealHeart(int,float) CrackAllHearts() UpdateAllHearts() SetHeartMistakes(int,float) InfectHeart(int,bool)
        SetHeartCracked(int) SetHeartCrackedLeft(int) SetHeartCrackedRight(int) SetHeartUndaunted(int) SetHeartPumpkin(int) ResetHeart(int)
        Mistake() MistakeSilent() MistakeOrHeal(float) MistakeOrHealP1(float) MistakeOrHealP2(float)
        MistakeOrHealSilent(float) MistakeOrHealP1Silent(float) MistakeOrHealP2Silent(float) Hit() HitIncorrect()
        ResetHitHistory() ResetHitHistoryP1() ResetHitHistoryP2() ClearMistakes() ClearMistakesP1() ClearMistakesP2()
        SetForceTrueHeldOffset(int,bool) ForceHeldBeatRelease(int) ForceHeldBeatHold(int) UnforceHeldBeatHold(int)
        IgnoreInput(bool) ShowHealth(bool,float) ShowVirusBar(bool) ShowMarginError(bool)
        TweenHitMarginMultiplier(float,float,string) TweenFloat(int,float,float,string)

        ToggleHands(bool,bool) ShowHandsInRoom(int,bool,bool) SetHandToZir(int,bool) SetHandToVuzuz(int,bool) SetHandToPolitician(int,bool)
        SetHandToP1(int,bool) SetHandToP2(int,bool) SetHandToPlayer(int,bool) SetHandsBorderColor(int,float,float,float,float,int)
        SetAllHandsBorderColor(float,float,float,float,int) TintHandsWithInts(int,float,float,float,float) SetCPUHand(int,bool)
        SetHandsCPUCanUse(int,bool,bool) SetHandsPlayersCanUse(int,bool,bool) LimitCPUHandRoomTo(int,bool,bool) HideHandsInstant(int)
        ShowPlayerHand(int,bool,bool,bool) ShowShortHand(int,bool) AlignHandsWithRoom(int,bool) SummonHands()

        SetKaleidoscopeColor(int,float,float,float,float,float,float) SyncKaleidoscopes(int,int) SetKaleidoscopeRepeat(int,int)
        SetKaleidoscopeOffset(int,float,float,string) SetKaleidoscopeRoll(int,float,float,string) SetKaleidoscopeSymmetry(int,bool)
        SetWavyRowsSpeed(int,float) SetWavyRowsAmplitude(int,float)
        ShowSpotlight(int,bool) ExpandSpotlight(float) HideSpotlight() FadeLyric(int,float,float) MoveLyric(int,float,float)
        SetWindowDanceTimeShift(int,float,float,string) ToggleWindowDanceWrap(int,bool,bool)
        StopDialogue() StopDialogueInstant() SetDialogueAnchor(float) SetDialogueRoom(int) NarrateDescription(string)

        SetCutsceneSkippable(bool) SetSkippableLabelAnchor(string) SetSkippableLabelAnchorCustom(string,float,float) SetSkippableLabelRoom(int)
        OneSongAtATime(bool) SkipLevel() StopEverything() ChallengeModeFakePause() ChallengeModeFakeResume() BeatShake()
        PlayBeepAnimations(int,float) LoadLevelAsset(string) LoadPublicPrefab(string)
        Test(string) TestSound(string) print(string) OnLowHealthRowEveryPrebar(int) OnEnterLowHealth() OnExitLowHealth()
        RunTag(string) RunTagWithType(string,int) RunRandomTagWithType(string,int) RunEventWithTag(string)
        RunEventsWithTag(string,float,bool,bool,int,bool) EnableTag(string) DisableTag(string) EnableTagsContaining(string) DisableTagsContaining(string)
        EnableTagContaining(string) DisableTagContaining(string)
        SetRankMargin(string,int) IsPassingRank(int) GetRankFromMistakes() SetMistakeWeight(int,float) SetMistakeWeightInstant(int,float)
        RefreshMistakeWeight() SetUpFlashMarginFeedback(int,float,bool) MarginFlashFeedback(bool,bool)
        PlayMusic(string) FadeOutMusic(float) StopSong(float) StopCurrentSong(float) CurrentSongVol(float,float) PreviousSongVol(float,float)
        SongVol(string,float,float) StopAmbiences(float) StartAmbiences(float)
        SetNextBar(int) SetNextBarRelative(int) SetNextBarImmediately(int) SetNextBarExtraImmediately(int) SetPlayStyle(string)
        GoToLevel(string) GoToLevelInstantly(string) GoToLevelWithWarning(string,bool)
        ShowThemeBackgrounds(int,int,bool,bool,bool,bool,bool,int) PreloadTheme(int,int,int) DisableThemeFX(int,int)
        !Init() !Update() !preactions() !actions() !basePreactions() !baseActions() !OnLevelStartedBase() !PrepareMusic() !GameOverExit()
        """;

    private const string OfScreenEffects = """
        SetOverlayToAlpha(float,int) Strobe(int,float,float,int,float) BlackoutSingleStrobe(int,float,float) ReverseFlash(float,int)
        ReverseFlashBg(float,int) BlackScreenOn(int) BlackScreenOff(int) GreenScreenOn(int) GreenScreenOff(int) DarkenBackgrounds(int,float,float)
        FlashBg(int,float,float) LightenBackgrounds(int,float) ShoutEffect() CycleOverlayColor(int) GetRandomColor() InvertScreenColors(bool,int)
        ShakeCam(int,int,int) ShakeCamSmooth(float,float,int) StopShakeCam(int) ShakeCamRotate(float,float,int)
        AddObstruction(string,float,float,bool) ShowLetterbox(bool,float) SetSpotLightAlpha(float) SetSpotlightY(float)
        SpotlightInstantOff(bool,bool,bool) SpotlightInstantOn() AddMatrixBackgrounds(int,float,float) GetForegroundTextureLayer(int)
        SetFlipScreenX(bool,int) SetFlipScreenY(bool,int) ZoomScreen(float,float,float,int) ZoomBackToNormal()
        SpawnParticles(string,int,string,string,float) ShowParticlePreset(string,float,int) PlayBassDropEffect(int) BassDropNew(int,float,float,float,int)
        AdvanceLyricsText(int) ShowMaskedText(string,int,float,bool) HideMaskedText() FlashText(string,float,float,bool,int)
        KillFlashTextUIAnimations() FlashTextUI(string,float,float,int,bool) FlashTextUIInstant(string,int,bool)
        SetVignette(bool,int) SetVignetteAlpha(float,int) SetHorizontalStripsVisible(bool)
        TurnOnPixelPerfect() GetCamera(int) GetRoomOverlay(int) GetRoomBackgroundOverlay(int) ScaleIsFullResolution(int) GetResolutionForScale(int)
        GetHighestResolution() set_matrixMode(bool) set_infiniteZoom(bool) set_invertScreen(bool) set_spriteGlowPower(float)
        !LoadGameEffects() !ResetEffects() !FlushCustomLevelData() !CheckKeyComboForResolutionChange() !CycleWindowResolutions() !SetFullscreen(bool)
        !SetDefaultFullscreenResolution(bool) !CheckForWindowDanceChanges()
        """;

    private const string OfRoom = """
        EditKaleidoscopeColor(bool,string,float,string) EditKaleidoscopeSpeed(float,float,string) EditKaleidoscopeRate(float)
        EditKaleidoscopeColors(float,float,float,float,float,float) SyncKaleidoscopes(int) EditKaleidoscopeRepeat(int)
        EditKaleidoscopeOffset(float,float,string) EditKaleidoscopeRoll(float,float,string) ToggleKaleidoscopeSymmetry(bool)
        EditTree(string,float,float,string) EditTreeColor(bool,string,float,string)
        FadeCafeFG(float,float) CafeLight(int) CafeLightColor(string,float,float) CafeDoor(bool) ZadiLight(int) VuzuzDoor(bool) AbandonedDoor(bool)
        AbandonedElevator(bool) SpaceCloseup(bool) SpaceStars(bool) SamuraiDoor(bool,bool,bool) SamuraiLanterns(bool,float,string)
        SamuraiTransparentBG(bool) EnableTypingZir(bool) PhysioRivar(bool) PhysioLights(bool) StadiumBaseballRain(float) StadiumLightning(bool)
        StadiumGlitchyLights(bool) SetWardScroll(float,float,string) IncrementWardScrollOffset(float,float,string)
        SetWardScrollOffsetSmooth(float,float,float,float) ParentRowToWard(int,bool) ParentSpriteToWard(int,bool) SetWardSeamless(bool) ToggleWardTVs(bool)
        PopBalloons(float) SetBalloonsSpawnDelay(float) SetBalloonsSortingOrder(int,int) FlowingDiamonds(float,float)
        SpawnParticle(string,float,float,float) ShowBossStageText(float,float,string) DarkenedRollerdisco(bool) SetScrollSpeed(float,float,string)
        SetScrollOffset(float,float,string) SetRollerdiscoScrollSpeed(float,float,string) SetRollerdiscoScrollOffset(float,float,string)
        TintRecordsRoom(bool,string,float,float,string) SetEyesVerticalShift(bool,float) SetEyesColor(bool,bool,string,float,float,string)
        SetEyesBackgroundColor(bool,string,float,float,string) SetEyesFocus(bool,float,float,float,string) SetEyesFocusRow(bool,int)
        EyesBlink(bool,float) EyesToggle(bool,float,bool)
        SetVignette(bool) SetVignetteAlpha(float) SetRowContainerY(float,float) SetRowContainerX(float) SetRoomMask(int) SetMaskAlphaMode(bool)
        SetPremultiplyAlpha(bool) SetUsingMask(bool) SetUsingChromakey(bool) RepositionRowsAndStrips(bool) RepositionHorizontalStrips(int,int,int,int,bool)
        SetHorizontalStripsVisible(bool) SetShakeIntensityOnHit(int,int) SetCustomBackgroundDepth(int) KillAnimation(bool)
        DisableThemeGeneralEffects(bool) ResetScroll(float) SetMoveRoomEnd() ResetMoveRoomProperties() FinishScrubbing() FinishAnimation()
        UpdateVertices() PeekWindowModeUpdate() EnableRenderingDependingOnRoomSize() HideAllThemeBackgrounds() TryResetScroll() PreloadFX()
        DisableAllThemeFX() PreloadEmbers() LoadLightStrip()
        set_wavyRows(bool) set_showTextAboveBeatboxes(bool) set_beatboxVerticalStrip(bool) set_enableSyncText(bool) set_colorfulShockwaves(bool)
        !Setup(int,bool)
        """;

    private const string FieldsOfScreenEffects = """
        roomsAnimationDuration scrollXMultiplier scrollYMultiplier hiResVideoBloom hiResShockwaves flashIntensity backgroundDimming debugText
        ScaleBackgroundsAndRows lastBackgroundOrder !firstFrame
        """;

    private const string FieldsOfRoom = """
        customTransform roomMovedByLevelEvent followedByWindow yOffset verticalRowSpacing rowSeparationTiedToRoomHeight yPlayerStripBottom
        yPlayerStripMiddle yPlayerStripTop xPlayerStrip donutFlash angle windowPeekIndex moveRoomPositionXUsed moveRoomPositionYUsed
        moveRoomScaleXUsed moveRoomScaleYUsed moveRoomAngleUsed moveRoomPivotUsed moveRoomAngle finalAngle _peekWindowMode customPeekScale
        bloomThreshold bloomIntensity mKaleidoscopeModeCross mKaleidoscopeModeEmbers mSpaceMode wavyRowsFrequency wavyRowsAmplitude
        customWavyRowsFrequencyMult customWavyRowsAmplitudeMult !index
        """;

    private static readonly Dictionary<Type, Dictionary<string, LevelMember>> members = new()
    {
        [typeof(LevelBase)] = Read(
            typeof(LevelBase),
            OfLevel,
            [
                .. typeof(LevelBase)
                    .GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
                    .Where(static f => LevelMember.IsPlain(f.FieldType))
                    .Select(static f => f.Name),
            ]
        ),
        [typeof(scrVfxControl)] = Read(typeof(scrVfxControl), OfScreenEffects, Words(FieldsOfScreenEffects)),
        [typeof(ZVRoom)] = Read(typeof(ZVRoom), OfRoom, Words(FieldsOfRoom)),
    };

    /// <summary>The member of the level, the screen effects or a room that level files know by this name.</summary>
    public static LevelMember? Find(Type owner, string name) => members[owner].GetValueOrDefault(name);

    /// <summary>All of them, for whoever offers them to authors.</summary>
    public static IEnumerable<LevelMember> AllOf(Type owner) => members[owner].Values;

    private static Dictionary<string, LevelMember> Read(Type owner, string methods, string[] fields)
    {
        var read = new Dictionary<string, LevelMember>();
        foreach (var word in Words(methods))
        {
            var open = word.IndexOf('(');
            Add(word[..open], word[(open + 1)..^1].Split(',', StringSplitOptions.RemoveEmptyEntries));
        }
        foreach (var field in fields)
            Add(field, null);
        return read;

        void Add(string name, string[]? parameters)
        {
            var refused = name[0] == Refused;
            name = name.TrimStart(Refused);
            read[name] = new LevelMember(owner, name, parameters, refused);
        }
    }

    private static string[] Words(string text) => text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
}
