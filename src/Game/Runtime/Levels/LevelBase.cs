using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The level that plays: its document, its switches, and the hooks that story levels fill. The gameplay scene makes one for each play.
/// </summary>
public partial class LevelBase : ZVClass
{
    public const float DefaultBPM = 100;
    public const int DefaultCrotchetsPerBar = 8;

    private static AudioGroup? songs;

    /// <summary>None for a level that is written in code alone.</summary>
    public ZVLevelData? data;

    /// <summary>False only for the empty level that the editor shows when a text could not be read.</summary>
    public bool loadingSuccessful = true;

    // Identity
    public int levelToSkipTo;
    public LevelType levelType = LevelType.Regular;
    public int bossActNum = -1;

    /// <summary>Four rooms on the screen instead of one.</summary>
    public bool multiroom;

    // Presentation and play
    public bool noHitFlashBorder,
        showHitstripOnlyOnActiveBeats,
        noHitStrips,
        activeDialogues,
        activeDialoguesImmediately,
        wobblyLines;
    public bool doublePulse = true,
        narrateHP = true,
        shouldQoruSayOneshot = true,
        skippableRankScreen = true;
    public bool pauseOn7thBeat,
        fullResolutionRenderTextures,
        dontAddEmptyStripsForPlayers,
        noSmartJudgment,
        bombBeats,
        smoothShake,
        rotateShake;
    public bool invisibleChars,
        invisibleHeart,
        disableRowChangeWarningFlashes,
        instantRowChange,
        dogMode,
        noBananaBeats,
        noOneshotShadows;
    public bool hideHandsOnStart,
        noHands,
        noRowAnimsOnStart,
        charsOnlyOnStart,
        subdivisions,
        rowReflections,
        rowReflectionsJumping;
    public List<int> rowReflectionJumpOverrides = [];
    public bool cpuIsP2On2P,
        shadowRowsCopyExpressions,
        skipRankText,
        useScore,
        alternativeMatrix,
        playerDrives7thBeat;
    public bool useFlashFontForFloatingText,
        manualLyricAlpha,
        flashTextEnabled,
        noCutsceneLetterbox,
        alwaysSkippableCutscene,
        noPopHitstrips;
    public bool noShadowRowWeighting,
        noHitParticles,
        cutsceneLevel,
        useSyncoPitchShift,
        oldRoomBlending,
        oldBassDrop,
        oldSubdivFriendBehavior;
    public bool classicHitParticles,
        booleansDefaultToTrue,
        runTaggedEventsWhileScrubbing,
        legacyTaggedEvents,
        oldVFXEasing,
        startImmediately;
    public bool noGetSet,
        gentleBassDrop,
        dialogTickerSounds,
        countHeldPresses,
        hideHandsAfterStart,
        PanExplodeSound,
        forceNoFrameOffsets;
    public bool noFreezeshotExplosion,
        earlyFreezeshotExplosion,
        noBossFail,
        manualHeartCrack,
        skippable,
        runFirstActionBarInPreactions;
    public bool keepHandsInFront,
        delayRankVoice,
        zariVuzoVazorur,
        loadedHeldBeatSounds,
        dontKillWindowDanceOnGameOverUntilExit,
        glitchObstructionOnGameOverExit;

    // Numbers of play
    public float statusSignWidth = -1;
    public float subdivisionMissWeight,
        crotchetsToExplode = 1,
        mistakeWeight = 1,
        hitMarginMultiplier = 1,
        missesToCrackHeart = 5;
    public float shockwaveSizeMultiplier = 1,
        shockwaveDistortionMultiplier = 1,
        shockwaveDurationMultiplier = 1;
    public float heartExplodeMultiplier = 0.6f;
    public HeartExplodeType heartExplodeType = HeartExplodeType.GatherAndCeil;
    public int score;
    public float deltaTime;

    /// <summary>The visual speed that comes back after a fake pause.</summary>
    public float specialSpeedHack;

    /// <summary>Bars at which the level can be taken up again, the last one first.</summary>
    public int[] checkpointBarsDesc = [];
    public (int start, int end)[] cutsceneBarsDesc = [];

    /// <summary>Songs that a story level wants to have ready.</summary>
    public string[]? songsUsed;
    public bool failedLevel;
    public bool missedAny;

    public LevelBase()
    {
        if (GC.levelMetadata.TryGetValue(ZVUtils.ParseEnum(GetType().Name.Replace(GC.LevelPrefix, ""), Level.None), out var metadata))
            levelType = metadata.type;
        Init();
    }

    public LevelBase(ZVLevelData? data)
        : this()
    {
        if (data is null)
            return;
        this.data = data;
        levelEvents = data.levelEvents;
        if (levelEvents.RemoveAll(static e => e is LevelEvent_MakeRow { row: < 0 or >= GC.MaxRowCount }) is > 0 and var tooMany)
            Log.Warning($"[LevelBase] A level has {GC.MaxRowCount} rows; {tooMany} more are left out.");
        levelEvents.RemoveAll(static e => !e.CheckConditionals(checkConstantOnly: true));
        foreach (var levelEvent in levelEvents)
            if (!string.IsNullOrEmpty(levelEvent.tag))
                taggedEvents.GetOrAdd(levelEvent.tag).Add(levelEvent);
        multiroom = true;

        var fromFile = scnGame.levelToLoadSource == LevelSource.ExternalPath;
        if (fromFile)
            UseRankDescriptions(data.settings.rankDescription!);
        rankLowerBounds = data.settings.rankLowerBounds;
        missesToCrackHeart = rankLowerBounds[Rank.B];
        if (game is { } scene)
            scene.multiplayerAppearance = data.settings.multiplayerAppearance;
        if (fromFile || GetType() == typeof(LevelBase))
            hideHandsAfterStart = true;
        if (conductor.Exists())
            conductor.externalSoundData = [];
        ApplyMods();
    }

    /// <summary>The group of the level's music.</summary>
    public static AudioGroup? musicGroup => songs ??= ZVUtils.GetMixerGroup("LevelMusic");

    public static void ResetStatics() => songs = null;

    // What story levels fill

    /// <summary>The last step of construction: before the document is there.</summary>
    public virtual void Init() { }

    /// <summary>A bar is prepared.</summary>
    public virtual void preactions() { }

    /// <summary>A bar begins.</summary>
    public virtual void actions() { }

    public virtual void Update() { }

    public virtual void LevelEventWasRun(LevelEvent_Base levelEvent) { }

    public virtual IEnumerator<Wait> LoadBigAssets()
    {
        yield break;
    }

    public virtual void OnMistake(RowEntity? ent) { }

    public virtual void OnHit(HitType hitType, Beat beat) { }

    public virtual void OnHeldPress(HitType hitType, Beat beat) { }

    public virtual void OnLowHealthEveryPrebar() { }

    public virtual void OnHeartBeat() { }

    /// <summary>True when the level plays its own failure.</summary>
    public virtual bool FailLevel(RowEntity? ent) => false;

    /// <summary>A held beat was let go.</summary>
    public void OnHit(OffsetType offsetType, Beat beat) =>
        OnHit(
            Math.Abs((int)offsetType) switch
            {
                2 => HitType.MissCompletely,
                1 => HitType.JustMiss,
                _ => HitType.Hit,
            },
            beat
        );

    /// <summary>Whether this is that story level.</summary>
    public bool IsClassOf(Level level)
    {
        for (var type = GetType(); type is not null; type = type.BaseType)
            if (type.Name == GC.LevelPrefix + level)
                return true;
        return false;
    }

    /// <summary>Play begins.</summary>
    public void OnLevelStartedBase()
    {
        scrExecuteOnHit.Add(() => missedAny = true, HitType.AnyMiss, persistent: true, overwrite: false);
        ZVStartup.levelTries[GetType()] = ZVStartup.levelTries.GetValueOrDefault(GetType()) + 1;
    }
}
