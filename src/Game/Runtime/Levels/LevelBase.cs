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

    // Presentation and play
    public bool noHitFlashBorder;

    // Presentation and play
    public bool showHitstripOnlyOnActiveBeats;

    // Presentation and play
    public bool noHitStrips;

    // Presentation and play
    public bool activeDialogues;

    // Presentation and play
    public bool activeDialoguesImmediately;

    // Presentation and play
    public bool wobblyLines;
    public bool doublePulse = true;
    public bool narrateHP = true;
    public bool shouldQoruSayOneshot = true;
    public bool skippableRankScreen = true;
    public bool pauseOn7thBeat;
    public bool fullResolutionRenderTextures;
    public bool dontAddEmptyStripsForPlayers;
    public bool noSmartJudgment;
    public bool bombBeats;
    public bool smoothShake;
    public bool rotateShake;
    public bool invisibleChars;
    public bool invisibleHeart;
    public bool disableRowChangeWarningFlashes;
    public bool instantRowChange;
    public bool dogMode;
    public bool noBananaBeats;
    public bool noOneshotShadows;
    public bool hideHandsOnStart;
    public bool noHands;
    public bool noRowAnimsOnStart;
    public bool charsOnlyOnStart;
    public bool subdivisions;
    public bool rowReflections;
    public bool rowReflectionsJumping;
    public List<int> rowReflectionJumpOverrides = [];
    public bool cpuIsP2On2P;
    public bool shadowRowsCopyExpressions;
    public bool skipRankText;
    public bool useScore;
    public bool alternativeMatrix;
    public bool playerDrives7thBeat;
    public bool useFlashFontForFloatingText;
    public bool manualLyricAlpha;
    public bool flashTextEnabled;
    public bool noCutsceneLetterbox;
    public bool alwaysSkippableCutscene;
    public bool noPopHitstrips;
    public bool noShadowRowWeighting;
    public bool noHitParticles;
    public bool cutsceneLevel;
    public bool useSyncoPitchShift;
    public bool oldRoomBlending;
    public bool oldBassDrop;
    public bool oldSubdivFriendBehavior;
    public bool classicHitParticles;
    public bool booleansDefaultToTrue;
    public bool runTaggedEventsWhileScrubbing;
    public bool legacyTaggedEvents;
    public bool oldVFXEasing;
    public bool startImmediately;
    public bool noGetSet;
    public bool gentleBassDrop;
    public bool dialogTickerSounds;
    public bool countHeldPresses;
    public bool hideHandsAfterStart;
    public bool PanExplodeSound;
    public bool forceNoFrameOffsets;
    public bool noFreezeshotExplosion;
    public bool earlyFreezeshotExplosion;
    public bool noBossFail;
    public bool manualHeartCrack;
    public bool skippable;
    public bool runFirstActionBarInPreactions;
    public bool keepHandsInFront;
    public bool delayRankVoice;
    public bool zariVuzoVazorur;
    public bool loadedHeldBeatSounds;
    public bool dontKillWindowDanceOnGameOverUntilExit;
    public bool glitchObstructionOnGameOverExit;

    // Numbers of play
    public float statusSignWidth = -1;
    public float subdivisionMissWeight;
    public float crotchetsToExplode = 1;
    public float mistakeWeight = 1;
    public float hitMarginMultiplier = 1;
    public float missesToCrackHeart = 5;
    public float shockwaveSizeMultiplier = 1;
    public float shockwaveDistortionMultiplier = 1;
    public float shockwaveDurationMultiplier = 1;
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
