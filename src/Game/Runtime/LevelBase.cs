using Zomvara.Engine;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>The level that plays: its document, its switches, and the hooks that story levels fill.</summary>
public partial class LevelBase : ZVClass
{
    public const float DefaultBPM = 100;
    public const int DefaultCrotchetsPerBar = 8;

    /// <summary>None for a level that is written in code alone.</summary>
    public ZVLevelData? data;
    public Dictionary<string, List<LevelEvent_Base>> taggedEvents = [];
    public LevelType levelType = LevelType.Regular;

    // Presentation and play
    public bool noHitFlashBorder, showHitstripOnlyOnActiveBeats, noHitStrips, wobblyLines, pauseOn7thBeat, noSmartJudgment, bombBeats;
    public bool doublePulse = true, narrateHP = true, shouldQoruSayOneshot = true;
    public bool invisibleChars, invisibleHeart, noBananaBeats, noOneshotShadows, noRowAnimsOnStart, charsOnlyOnStart, rowReflections;
    public bool playerDrives7thBeat, noPopHitstrips, noShadowRowWeighting, noHitParticles, classicHitParticles, useSyncoPitchShift;
    public bool oldSubdivFriendBehavior, countHeldPresses, forceNoFrameOffsets, noFreezeshotExplosion, earlyFreezeshotExplosion;
    public bool noBossFail, manualHeartCrack;

    // Numbers of play
    public float statusSignWidth = -1;
    public float subdivisionMissWeight, crotchetsToExplode = 1, mistakeWeight = 1, hitMarginMultiplier = 1, missesToCrackHeart = 5;
    public float heartExplodeMultiplier = 0.6f;
    public HeartExplodeType heartExplodeType = HeartExplodeType.GatherAndCeil;

    // What happened
    public int buttonPressCount;
    public OffsetType lastHeldPress, lastHeldRelease;

    /// <summary>Boss levels show health; in all others the hearts crack with the level's mistakes.</summary>
    public virtual bool shouldMakeHealthBar => levelType == LevelType.Boss;

    public float numMistakes => game.mistakesManager.mistakes;

    /// <summary>One more miss breaks the heart.</summary>
    public bool Is1HP => game.rows[1].ent is { } drawn && missesToCrackHeart == drawn.rowMisses + 1;

    /// <summary>Whether this is that story level.</summary>
    public bool IsClassOf(Level level)
    {
        for (var type = GetType(); type is not null; type = type.BaseType)
            if (type.Name == GC.LevelPrefix + level) return true;
        return false;
    }

    public virtual void BeepGet(float beepPeriod, bool fromTop = false, int[]? rooms = null) { }
    public virtual void BeepSet(float beepPeriod, bool fromTop = false, int[]? rooms = null) { }
    public virtual void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null) { }
    public virtual void OnMistake(RowEntity? ent) { }
    public virtual void OnHit(HitType hitType, Beat beat) { }
    public virtual void OnHeldPress(HitType hitType, Beat beat) { }
    public virtual void OnHeartBeat() { }
    public virtual void OnEnterLowHealth() { }
    public virtual void OnExitLowHealth() { }

    /// <summary>A held beat was let go.</summary>
    public void OnHit(OffsetType offsetType, Beat beat) => OnHit(Math.Abs((int)offsetType) switch
    {
        2 => HitType.MissCompletely,
        1 => HitType.JustMiss,
        _ => HitType.Hit,
    }, beat);

    /// <summary>Runs the events of every tag that contains all these texts.</summary>
    public virtual void RunTagContaining(bool legacy, params string[] tags) => RunTagContainingGeneric(taggedEvents, legacy, tags);

    public virtual void RunTagContainingGeneric(Dictionary<string, List<LevelEvent_Base>> dict, bool legacy, params string[] tags)
    {
        foreach (var (tag, events) in dict)
            if (Array.TrueForAll(tags, t => tag.Contains(t, StringComparison.Ordinal)))
                foreach (var levelEvent in events) levelEvent.Run();
    }
}
