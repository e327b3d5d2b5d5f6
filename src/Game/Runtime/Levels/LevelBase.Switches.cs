namespace Zomvara;

// The switches and numbers that authors of levels set: in code, by words in the level's settings, or by calls while it plays.
public partial class LevelBase
{
    // Presses and mistakes

    /// <summary>A press outside a beat's margin counts for that beat even when the next beat is close enough to be meant.</summary>
    [LevelCall]
    public bool noSmartJudgment;

    /// <summary>The press that starts a held beat counts as a hit of its own.</summary>
    [LevelCall]
    public bool countHeldPresses;

    /// <summary>A seventh beat that stands alone is a bomb: whoever presses on it makes a mistake.</summary>
    [LevelCall]
    public bool bombBeats;

    /// <summary>The player's press plays the sound of the seventh beat and sets its time.</summary>
    [LevelCall]
    public bool playerDrives7thBeat;

    /// <summary>Makes the time in which a press counts longer or shorter.</summary>
    [LevelCall]
    public float hitMarginMultiplier = 1;

    /// <summary>How many mistakes a missed beat counts for.</summary>
    [LevelCall]
    public float mistakeWeight = 1;

    /// <summary>After a miss, how much the other parts of the same subdivided oneshot still count, from 0 to 1.</summary>
    [LevelCall]
    public float subdivisionMissWeight;

    /// <summary>When two play, a mistake in a row that both have counts in full instead of half.</summary>
    [LevelCall]
    public bool noShadowRowWeighting;

    // Hearts and health

    /// <summary>So many misses break a heart. In boss levels this is the length of the health bars.</summary>
    [LevelCall]
    public float missesToCrackHeart = 5;

    /// <summary>A broken heart doesn't end a boss level.</summary>
    [LevelCall]
    public bool noBossFail;

    /// <summary>Misses don't change how a heart looks; the level shows cracks itself.</summary>
    [LevelCall]
    public bool manualHeartCrack;

    /// <summary>Players who use narration are told how much health is left.</summary>
    [LevelCall]
    public bool narrateHP = true;

    /// <summary>When hearts burst after a hit, and whether several bursts gather on one beat.</summary>
    public HeartExplodeType heartExplodeType = HeartExplodeType.GatherAndCeil;

    /// <summary>Beats from a hit to the burst of the heart.</summary>
    [LevelCall]
    public float crotchetsToExplode = 1;

    /// <summary>Volume of the burst, where 1 is the sound's own.</summary>
    [LevelCall]
    public float heartExplodeMultiplier = 0.6f;

    // Beats and counting in

    /// <summary>The song waits for one beat before each seventh beat.</summary>
    [LevelCall]
    public bool pauseOn7thBeat;

    /// <summary>Syncopated beats sound lower before the shift and higher after it.</summary>
    [LevelCall]
    public bool useSyncoPitchShift;

    /// <summary>A voice counts in the oneshots that have a cue.</summary>
    [LevelCall]
    public bool shouldQoruSayOneshot = true;

    /// <summary>Events that count in ("ready, get, set, go") stay silent and show nothing.</summary>
    [LevelCall]
    public bool noGetSet;

    // Rows

    /// <summary>At the start the rows show only their characters.</summary>
    [LevelCall]
    public bool charsOnlyOnStart;

    /// <summary>At the start the rows are there at once, without their entrance.</summary>
    [LevelCall]
    public bool noRowAnimsOnStart;

    /// <summary>In a level with one room, a player without rows gets no empty place among them.</summary>
    [LevelCall]
    public bool dontAddEmptyStripsForPlayers;

    /// <summary>Rows don't flash before they change to another player.</summary>
    [LevelCall]
    public bool disableRowChangeWarningFlashes;

    /// <summary>When two play, the second player gets the computer's rows.</summary>
    [LevelCall]
    public bool cpuIsP2On2P;

    /// <summary>A character's expression also plays in the rows that copy its row.</summary>
    [LevelCall]
    public bool shadowRowsCopyExpressions;

    /// <summary>The rows' characters are hidden.</summary>
    [LevelCall]
    public bool invisibleChars;

    /// <summary>The rows' hearts are hidden.</summary>
    [LevelCall]
    public bool invisibleHeart;

    /// <summary>The floor reflects every row for the whole level: events can't change it.</summary>
    [LevelCall]
    public bool rowReflections;

    /// <summary>Reflections move against their character when it jumps.</summary>
    [LevelCall]
    public bool rowReflectionsJumping;

    /// <summary>Rows whose reflections do so although <see cref="rowReflectionsJumping"/> is off.</summary>
    public List<int> rowReflectionJumpOverrides = [];

    // Pulses and waves

    /// <summary>Two or three beats on the same box show a double or triple pulse.</summary>
    [LevelCall]
    public bool doublePulse = true;

    /// <summary>Pulses don't bend.</summary>
    [LevelCall]
    public bool noBananaBeats;

    /// <summary>A hit makes the whole line of a oneshot row wobble instead of flattening its wave.</summary>
    [LevelCall]
    public bool wobblyLines;

    /// <summary>Waves of oneshots cast no shadows.</summary>
    [LevelCall]
    public bool noOneshotShadows;

    /// <summary>The ice of a frozen oneshot vanishes without a burst.</summary>
    [LevelCall]
    public bool noFreezeshotExplosion;

    /// <summary>The burst of a frozen oneshot's ice skips its first moments.</summary>
    [LevelCall]
    public bool earlyFreezeshotExplosion;

    // Answers to presses

    /// <summary>No strips light up behind the rows.</summary>
    [LevelCall]
    public bool noHitStrips;

    /// <summary>Strips light up for beats only, and not for a press on nothing.</summary>
    [LevelCall]
    public bool showHitstripOnlyOnActiveBeats;

    /// <summary>A press on nothing lights up no strips.</summary>
    [LevelCall]
    public bool noPopHitstrips;

    /// <summary>The border of the screen doesn't flash after hits and mistakes.</summary>
    [LevelCall]
    public bool noHitFlashBorder;

    /// <summary>Hits throw no particles.</summary>
    [LevelCall]
    public bool noHitParticles;

    /// <summary>Words over the rows can say how a press was.</summary>
    [LevelCall]
    public bool flashTextEnabled;

    /// <summary>Players can't have the offsets of their presses shown as numbers.</summary>
    [LevelCall]
    public bool forceNoFrameOffsets;

    // Hands

    /// <summary>There are no hands on the screen.</summary>
    [LevelCall]
    public bool noHands;

    /// <summary>The hands are hidden when the level begins.</summary>
    [LevelCall]
    public bool hideHandsOnStart;

    /// <summary>The hands are hidden when the level begins. Levels without a class of their own and those from files have it on.</summary>
    [LevelCall]
    public bool hideHandsAfterStart;

    // Picture and effects

    /// <summary>Rooms are drawn in full resolution, whatever the player's settings say.</summary>
    [LevelCall]
    public bool fullResolutionRenderTextures;

    /// <summary>Shakes of the screen are smooth instead of jittery.</summary>
    [LevelCall]
    public bool smoothShake;

    /// <summary>Shakes of the screen turn it instead of moving it.</summary>
    [LevelCall]
    public bool rotateShake;

    /// <summary>The bass drop leaves a band across the middle sharp, so that a good press is seen: half its height, of a picture of height 1.</summary>
    public float? sharpBand;

    /// <summary>The bass drop distorts the screen less.</summary>
    [LevelCall]
    public bool gentleBassDrop;

    /// <summary>The matrix effect shows its other set of backgrounds.</summary>
    [LevelCall]
    public bool alternativeMatrix;

    /// <summary>Size of shock waves.</summary>
    [LevelCall]
    public float shockwaveSizeMultiplier = 1;

    /// <summary>How far shock waves distort the screen.</summary>
    [LevelCall]
    public float shockwaveDistortionMultiplier = 1;

    /// <summary>How long shock waves last.</summary>
    [LevelCall]
    public float shockwaveDurationMultiplier = 1;

    /// <summary>Floating texts without a font of their own use that of flashing texts.</summary>
    [LevelCall]
    public bool useFlashFontForFloatingText;

    /// <summary>Lyrics stay transparent until the level fades them in.</summary>
    [LevelCall]
    public bool manualLyricAlpha;

    /// <summary>Width of the status sign's background; -1 fits it to the text.</summary>
    [LevelCall]
    public float statusSignWidth = -1;

    /// <summary>The speed of everything on the screen after a fake pause.</summary>
    [LevelCall]
    public float specialSpeedHack = 1;

    // Dialogue and cutscenes

    /// <summary>From the next bar on, the level waits until a dialogue has ended.</summary>
    [LevelCall]
    public bool activeDialogues;

    /// <summary>The level waits at once until a dialogue has ended.</summary>
    [LevelCall]
    public bool activeDialoguesImmediately;

    /// <summary>Formulas of the level ask for it by the name <see cref="dialogueTickerSounds"/>.</summary>
    [LevelCall]
    public bool dialogTickerSounds;

    /// <summary>The whole level is a cutscene.</summary>
    [LevelCall]
    public bool cutsceneLevel;

    /// <summary>Cutscenes can be skipped by players who see them for the first time.</summary>
    [LevelCall]
    public bool alwaysSkippableCutscene;

    /// <summary>Cutscenes have no black bars above and below.</summary>
    [LevelCall]
    public bool noCutsceneLetterbox;

    // Start and end

    /// <summary>The level begins without its loading screen.</summary>
    [LevelCall]
    public bool startImmediately;

    /// <summary>Events on the very first beat run before the bar begins.</summary>
    [LevelCall]
    public bool runFirstActionBarInPreactions;

    /// <summary>The player may skip the whole level.</summary>
    [LevelCall]
    public bool skippable;

    /// <summary>A press takes the rank screen to its next step.</summary>
    [LevelCall]
    public bool skippableRankScreen = true;

    /// <summary>The rank is saved and not shown.</summary>
    [LevelCall]
    public bool skipRankText;

    /// <summary>The voice says the rank after its description has appeared.</summary>
    [LevelCall]
    public bool delayRankVoice;

    /// <summary>Another voice praises a level without mistakes.</summary>
    [LevelCall]
    public bool zariVuzoVazorur;

    /// <summary>The variable <see cref="i1"/> is saved as the level's score.</summary>
    [LevelCall]
    public bool useScore;

    /// <summary>The texts are for a dog, and no rank is saved.</summary>
    [LevelCall]
    public bool dogMode;

    /// <summary>After a failure the screen is disturbed for a beat, then black.</summary>
    [LevelCall]
    public bool glitchObstructionOnGameOverExit;

    /// <summary>After a failure the windows dance on until the level is left.</summary>
    [LevelCall]
    public bool dontKillWindowDanceOnGameOverUntilExit;

    // As it was in older versions: levels of that time count on it

    /// <summary>The variables b0 to b9 begin as true.</summary>
    [LevelCall]
    public bool booleansDefaultToTrue;

    /// <summary>Particles of hits stay where they are when their row moves.</summary>
    [LevelCall]
    public bool classicHitParticles;

    /// <summary>Events of a tag are spaced by their beats within the bar alone.</summary>
    [LevelCall]
    public bool legacyTaggedEvents;

    /// <summary>Events with a tag run by themselves while the level is wound forward to a later bar.</summary>
    [LevelCall]
    public bool runTaggedEventsWhileScrubbing;

    /// <summary>Effects that appear for the first time start from the value that they happen to have.</summary>
    [LevelCall]
    public bool oldVFXEasing;

    /// <summary>Rooms are laid over each other without regard for what is half transparent in them.</summary>
    [LevelCall]
    public bool oldRoomBlending;

    /// <summary>The bass drop is the first version of this effect.</summary>
    [LevelCall]
    public bool oldBassDrop;

    /// <summary>Subdivided oneshots that fall together with others each have a wave of their own.</summary>
    [LevelCall]
    public bool oldSubdivFriendBehavior;

    // Part of the level format, without effect

    [LevelCall]
    public bool instantRowChange;

    [LevelCall]
    public bool subdivisions;

    [LevelCall]
    public bool PanExplodeSound;

    [LevelCall]
    public bool keepHandsInFront;

    [LevelCall]
    public int score;

    [LevelCall]
    public float deltaTime;

    public bool loadedHeldBeatSounds;
}
