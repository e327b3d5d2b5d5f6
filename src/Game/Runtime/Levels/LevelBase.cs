using System.Runtime.InteropServices;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>
/// The level that plays: its document, its switches, and the hooks that story levels fill. The gameplay scene makes one for each play.
/// </summary>
public partial class LevelBase : ZVClass
{
    public const float DefaultBPM = 100;
    public const int DefaultCrotchetsPerBar = 8;

    /// <summary>Events whose beats are closer than this part of a beat count as simultaneous.</summary>
    private const int MomentsInBeat = 16;

    private static AudioGroup? songs;

    /// <summary>The level's document. Null for a level that is written in code alone.</summary>
    public ZVLevelData? data;

    /// <summary>False only for the empty level that the editor shows when a text could not be read.</summary>
    public bool loadingSuccessful = true;

    public LevelType levelType = LevelType.Regular;

    /// <summary>The <see cref="Level"/> that a tutorial leads to.</summary>
    [LevelCall]
    public int levelToSkipTo;

    /// <summary>The act whose words the rank screen uses after a boss level; -1 for those of every boss.</summary>
    [LevelCall]
    public int bossActNum = -1;

    /// <summary>The level has four rooms instead of one.</summary>
    [LevelCall]
    public bool multiroom;

    /// <summary>Checkpoints: bars from which the level can be resumed after a failure, the last one first.</summary>
    public int[] checkpointBarsDesc = [];

    /// <summary>
    /// The bar behind the last press of a boss. Whoever leaves in the scene that begins here has won, and comes back to it. 0: there is none.
    /// </summary>
    public int wonBar;

    /// <summary>First and last bars of the cutscenes.</summary>
    public (int start, int end)[] cutsceneBarsDesc = [];

    /// <summary>Songs to load before the level begins.</summary>
    public string[]? songsUsed;

    /// <summary>The player failed, and the level runs no more bars.</summary>
    public bool failedLevel;

    /// <summary>The player missed a beat since the level began.</summary>
    public bool missedAny;

    /// <summary>Characters that the level brings, by the names that its file gives them.</summary>
    public Dictionary<string, CustomAnimationData> customCharacterData = [];

    /// <summary>Those of them whose sounds are loaded too.</summary>
    internal readonly HashSet<string> charactersWithSounds = [];

    /// <summary>Decorations by their ids.</summary>
    public Dictionary<string, CustomSprite> sprites = [];

    /// <summary>Sounds of the level's folder that its events have made ready.</summary>
    public Dictionary<string, AudioClip> preparedAudioClips = [];

    /// <summary>What the level's files take up so far.</summary>
    public readonly LevelBudget budget = new();

    private readonly LevelEventRunner eventRunner;
    private readonly LevelTags tagGroups;
    private readonly LevelFormulas formulas;
    public readonly MarginFeedback marginFeedback = new();

    public LevelBase()
    {
        eventRunner = new LevelEventRunner(this);
        tagGroups = new LevelTags(this);
        formulas = new LevelFormulas(this);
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
        // Several rows can have the same number.
        var rows = 0;
        if (data.rows.RemoveAll(made => made.row is < 0 or >= GC.MaxRowCount || ++rows > GC.MaxRowCount) is > 0 and var tooMany)
        {
            levelEvents.RemoveAll(e => e is LevelEvent_MakeRow made && !data.rows.Contains(made));
            Log.Warning($"[LevelBase] A level has {GC.MaxRowCount} rows; {tooMany} more are left out.");
        }
        var decorations = 0;
        if (levelEvents.RemoveAll(e => e is LevelEvent_MakeSprite && ++decorations > LevelBudget.MaxDecorations) is > 0 and var more)
            Log.Warning($"[LevelBase] A level has {LevelBudget.MaxDecorations} decorations; {more} more are left out.");
        // First, so that the following steps don't take long.
        LeaveOutCrowds();
        levelEvents.RemoveAll(static e => !e.HasPlace());
        // Conditions ask this level, not the one that played before it.
        Conditional.level = this;
        data.IndexConditionals();
        levelEvents.RemoveAll(static e => !e.CheckConditionals(checkConstantOnly: true));
        foreach (var levelEvent in levelEvents)
            if (!string.IsNullOrEmpty(levelEvent.tag))
                tagGroups.Add(levelEvent.tag, levelEvent);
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
        LevelMods.Apply(this);
    }

    /// <summary>
    /// Thousands of events at the same time would make the song stand still. Rows, decorations and events that wait for their tag don't count.
    /// </summary>
    private void LeaveOutCrowds()
    {
        if (levelEvents.Count <= LevelBudget.MaxEventsAtOnce)
            return;
        var counts = new Dictionary<(int Bar, int Moment), int>();
        var tooMany = levelEvents.RemoveAll(e =>
            e is not (LevelEvent_MakeRow or LevelEvent_MakeSprite)
            && !e.waitsForTag
            && ++CollectionsMarshal.GetValueRefOrAddDefault(counts, (e.bar, (int)(e.beat * MomentsInBeat)), out _)
                > LevelBudget.MaxEventsAtOnce
        );
        if (tooMany > 0)
            Log.Warning($"[LevelBase] {LevelBudget.MaxEventsAtOnce} events can begin at the same time; {tooMany} more are left out.");
    }

    /// <summary>The group of the level's music.</summary>
    public static AudioGroup? musicGroup => songs ??= ZVUtils.GetMixerGroup("LevelMusic");

    public static void ResetStatics() => songs = null;

    /// <summary>Whether the level's file has that word among its mods, in any case and with blanks around it.</summary>
    public bool ModExists(string mod) =>
        data?.settings.mods?.Exists(m => string.Equals(m.Trim(), mod, StringComparison.OrdinalIgnoreCase)) ?? false;

    // Hooks that story levels override

    /// <summary>The sprites of all hearts when they are made. "Undaunted" has "HeartUndaunted".</summary>
    public virtual string heartSprites => scrHeart.HeartAnimPrefix;

    /// <summary>In a room with a single row, the strip of its player lies behind that row, and the other strip is hidden, as in "Diduza".</summary>
    public virtual bool stripsFollowSingleRows => false;

    /// <summary>Presses show at the hit strip and make their sounds, also when the game is played on a drum.</summary>
    public virtual bool ignoresDrumMode => false;

    /// <summary>The curtain closes the game's one window, although other windows will dance later.</summary>
    public virtual bool beginsInOneWindow => false;

    /// <summary>The player has lost, so whoever pauses now wants to try again.</summary>
    public virtual bool isDefeat => failedLevel || game.failedLevel;

    /// <summary>What the help key says while the level plays, before it names the key that pauses.</summary>
    public virtual string instructions => "";

    /// <summary>
    /// From where in the picture somebody speaks: in the story from his bed, or from where he stands. Null gives him a portrait.
    /// </summary>
    public virtual SpeakerPlace? PlaceOf(Character speaker)
    {
        // Players' levels were made with portraits.
        if (game.levelSource == LevelSource.ExternalPath)
            return null;
        foreach (var row in game.rows)
            if (SpeakerPlaces.Of(speaker, row.ent?.character) is { } bed)
                return bed;
        foreach (var figure in sprites.Values)
            if (SpeakerPlaces.Of(speaker, figure) is { } place)
                return place;
        return null;
    }

    /// <summary>What the player reads before the first press if his computer could spoil the level, as can happen in "AthleteFinale".</summary>
    public virtual string? warning => null;

    /// <summary>Runs at the end of the constructor. The document isn't there yet.</summary>
    public virtual void Init() { }

    /// <summary>Runs a latency ahead of each bar, when its sounds are scheduled.</summary>
    public virtual void preactions() { }

    /// <summary>Runs as each bar begins.</summary>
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

    /// <summary>The player has failed. A level that shows the failure itself returns true.</summary>
    public virtual bool FailLevel(RowEntity? ent) => false;

    /// <summary>A held beat was released, so early or late.</summary>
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

    /// <summary>Runs once, when the player starts the level.</summary>
    public void OnLevelStartedBase()
    {
        scrExecuteOnHit.Add(() => missedAny = true, HitType.AnyMiss, persistent: true, overwrite: false);
        marginFeedback.explainsMistakes = game.isUncuredPatient;
        ZVStartup.levelTries[GetType()] = ZVStartup.levelTries.GetValueOrDefault(GetType()) + 1;
    }
}
