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
    [LevelCall]
    public int levelToSkipTo;
    public LevelType levelType = LevelType.Regular;

    [LevelCall]
    public int bossActNum = -1;

    /// <summary>Four rooms on the screen instead of one.</summary>
    [LevelCall]
    public bool multiroom;

    // Presentation and play

    // Presentation and play
    [LevelCall]
    public bool noHitFlashBorder;

    // Presentation and play
    [LevelCall]
    public bool showHitstripOnlyOnActiveBeats;

    // Presentation and play
    [LevelCall]
    public bool noHitStrips;

    // Presentation and play
    [LevelCall]
    public bool activeDialogues;

    // Presentation and play
    [LevelCall]
    public bool activeDialoguesImmediately;

    // Presentation and play
    [LevelCall]
    public bool wobblyLines;

    [LevelCall]
    public bool doublePulse = true;

    [LevelCall]
    public bool narrateHP = true;

    [LevelCall]
    public bool shouldQoruSayOneshot = true;

    [LevelCall]
    public bool skippableRankScreen = true;

    [LevelCall]
    public bool pauseOn7thBeat;

    [LevelCall]
    public bool fullResolutionRenderTextures;

    [LevelCall]
    public bool dontAddEmptyStripsForPlayers;

    [LevelCall]
    public bool noSmartJudgment;

    [LevelCall]
    public bool bombBeats;

    [LevelCall]
    public bool smoothShake;

    [LevelCall]
    public bool rotateShake;

    [LevelCall]
    public bool invisibleChars;

    [LevelCall]
    public bool invisibleHeart;

    [LevelCall]
    public bool disableRowChangeWarningFlashes;

    [LevelCall]
    public bool instantRowChange;

    [LevelCall]
    public bool dogMode;

    [LevelCall]
    public bool noBananaBeats;

    [LevelCall]
    public bool noOneshotShadows;

    [LevelCall]
    public bool hideHandsOnStart;

    [LevelCall]
    public bool noHands;

    [LevelCall]
    public bool noRowAnimsOnStart;

    [LevelCall]
    public bool charsOnlyOnStart;

    [LevelCall]
    public bool subdivisions;

    [LevelCall]
    public bool rowReflections;

    [LevelCall]
    public bool rowReflectionsJumping;
    public List<int> rowReflectionJumpOverrides = [];

    [LevelCall]
    public bool cpuIsP2On2P;

    [LevelCall]
    public bool shadowRowsCopyExpressions;

    [LevelCall]
    public bool skipRankText;

    [LevelCall]
    public bool useScore;

    [LevelCall]
    public bool alternativeMatrix;

    [LevelCall]
    public bool playerDrives7thBeat;

    [LevelCall]
    public bool useFlashFontForFloatingText;

    [LevelCall]
    public bool manualLyricAlpha;

    [LevelCall]
    public bool flashTextEnabled;

    [LevelCall]
    public bool noCutsceneLetterbox;

    [LevelCall]
    public bool alwaysSkippableCutscene;

    [LevelCall]
    public bool noPopHitstrips;

    [LevelCall]
    public bool noShadowRowWeighting;

    [LevelCall]
    public bool noHitParticles;

    [LevelCall]
    public bool cutsceneLevel;

    [LevelCall]
    public bool useSyncoPitchShift;

    [LevelCall]
    public bool oldRoomBlending;

    [LevelCall]
    public bool oldBassDrop;

    [LevelCall]
    public bool oldSubdivFriendBehavior;

    [LevelCall]
    public bool classicHitParticles;

    [LevelCall]
    public bool booleansDefaultToTrue;

    [LevelCall]
    public bool runTaggedEventsWhileScrubbing;

    [LevelCall]
    public bool legacyTaggedEvents;

    [LevelCall]
    public bool oldVFXEasing;

    [LevelCall]
    public bool startImmediately;

    [LevelCall]
    public bool noGetSet;

    [LevelCall]
    public bool gentleBassDrop;

    [LevelCall]
    public bool dialogTickerSounds;

    [LevelCall]
    public bool countHeldPresses;

    [LevelCall]
    public bool hideHandsAfterStart;

    [LevelCall]
    public bool PanExplodeSound;

    [LevelCall]
    public bool forceNoFrameOffsets;

    [LevelCall]
    public bool noFreezeshotExplosion;

    [LevelCall]
    public bool earlyFreezeshotExplosion;

    [LevelCall]
    public bool noBossFail;

    [LevelCall]
    public bool manualHeartCrack;

    [LevelCall]
    public bool skippable;

    [LevelCall]
    public bool runFirstActionBarInPreactions;

    [LevelCall]
    public bool keepHandsInFront;

    [LevelCall]
    public bool delayRankVoice;

    [LevelCall]
    public bool zariVuzoVazorur;
    public bool loadedHeldBeatSounds;

    [LevelCall]
    public bool dontKillWindowDanceOnGameOverUntilExit;

    [LevelCall]
    public bool glitchObstructionOnGameOverExit;

    // Numbers of play
    [LevelCall]
    public float statusSignWidth = -1;

    [LevelCall]
    public float subdivisionMissWeight;

    [LevelCall]
    public float crotchetsToExplode = 1;

    [LevelCall]
    public float mistakeWeight = 1;

    [LevelCall]
    public float hitMarginMultiplier = 1;

    [LevelCall]
    public float missesToCrackHeart = 5;

    [LevelCall]
    public float shockwaveSizeMultiplier = 1;

    [LevelCall]
    public float shockwaveDistortionMultiplier = 1;

    [LevelCall]
    public float shockwaveDurationMultiplier = 1;

    [LevelCall]
    public float heartExplodeMultiplier = 0.6f;
    public HeartExplodeType heartExplodeType = HeartExplodeType.GatherAndCeil;

    [LevelCall]
    public int score;

    [LevelCall]
    public float deltaTime;

    /// <summary>The visual speed that comes back after a fake pause.</summary>
    [LevelCall]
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
